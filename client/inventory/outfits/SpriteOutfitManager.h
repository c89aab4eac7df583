#pragma once
#include "client/inventory/outfits/Outfitter.h"
#include "client/ui/ScrollableTabPane.h"

namespace zantalia {

class ClothingManager;
class Player;
class SpriteInventory2;

// The outfits that a player has kept, the newest first, with pictures. He saves what he wears, puts them on and deletes
// them.
class SpriteOutfitManager : public ScrollableTabPane {
public:
    SpriteOutfitManager(int dxWidth, int dyHeight, Ref<Player> player, SpriteInventory2& browser);

    void setPersonAndClothingManager(const Ref<Person>& person, const Ref<ClothingManager>& clothingmanager);
    void refresh();
    void saveCurrentOutfit();

private:
    void showOutfits(SretvalGetOutfitNames* names);
    void save(const std::string& name);
    void onSaved(SretvalSaveOutfit& reply, const std::string& name);
    void wear(int islot);
    void onWorn(int islot, const std::vector<OutfitEntry>& items);
    void takePicture(int islot);
    void onClothesComplete();
    void onDelete(int islot);

    const Ref<Player> player_;
    SpriteInventory2& browser_;
    const OutfitWords words_;
    Ref<Outfitter> outfitter_;
    Ref<ClothingManager> clothes_;
    Ref<Person> person_;
    Ref<SpriteActiveSlots> spriteSlots_;
    bool fRefreshing_ = false;
    int islotToPhotograph_ = -1;  // when its clothes are on
};

}  // namespace zantalia
