#pragma once
#include "client/inventory/outfits/Outfitter.h"

namespace zantalia {

class Player;

// A player's kept outfits of one kind, in the slots that he has; more are locked. He saves what he wears now, and puts
// on what he kept.
class SpriteOutfitSlots : public runtime::Sprite {
public:
    struct Options {
        int dxWidth = 0, dyHeight = 0;
        int cslotAvailable = 0, cslotLocked = 0;
        Koutfit koutfit = Koutfit::Clothing;
        Ref<Player> player;
        Ref<Outfitter> outfitter;
        Ref<Person> person = {};  // to be photographed
    };
    explicit SpriteOutfitSlots(Options options);

    void refresh();  // they are kept elsewhere, too
    // Asks for a name for the first free slot and gives its number; -1 when there is none.
    int saveOutfit();
    void term();

    static inline int cOutfits = 0;  // with a picture, as they were last listed

private:
    void showOutfits(SretvalGetOutfitNames* names);
    void showOutfit(const SavedOutfit& outfit);
    void save(int islot, const std::string& name);
    void onSaved(int islot, SretvalSaveOutfit& reply, const std::string& name);
    void wear(int islot);

    const Options options_;
    const OutfitWords words_;
    Ref<SpriteSlots> slots_;  // none until the outfits are known
    Ref<Sreq> asked_;
};

}  // namespace zantalia
