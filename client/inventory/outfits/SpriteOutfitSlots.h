#pragma once
#include "client/inventory/outfits/KeptOutfits.h"
#include "client/ui/StaysTrue.h"

namespace zantalia {

class Player;

// A player's kept outfits of one kind, in the slots that he has; more are locked. He saves what he wears now, and puts
// on what he kept.
class SpriteOutfitSlots : public runtime::Sprite {
public:
    struct Options {
        int width = 0, height = 0;
        int cslotAvailable = 0, cslotLocked = 0;
        Koutfit koutfit = Koutfit::Clothing;
        Ref<Player> player;
        Ref<Outfitter> outfitter;
        Ref<Person> person = {};  // to be photographed
    };
    explicit SpriteOutfitSlots(Options options);

    // Asks for a name for the first free slot and gives its number; -1 when there is none.
    int saveOutfit();

private:
    void build();
    void showOutfits();

    const Options options_;
    const OutfitWords words_;
    const Ref<KeptOutfits> kept_;
    Ref<SpriteSlots> slots_;  // none until the outfits are known
    std::vector<SavedOutfit> shown_;
    StaysTrue true_{*this, {kept_.get(), &KeptOutfits::refresh}};  // a crew has several who keep them
};

}  // namespace zantalia
