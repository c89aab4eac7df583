#pragma once
#include "client/inventory/outfits/KeptOutfits.h"
#include "client/ui/ScrollableTabPane.h"

namespace zantalia {

class ClothingManager;
class Player;

// The outfits that a player has kept, the newest first, with pictures. He saves what he wears, puts them on and deletes
// them.
class SpriteOutfitManager : public ScrollableTabPane {
public:
    SpriteOutfitManager(int width, int height, const Player& player);

    void setPersonAndClothingManager(const Ref<Person>& person, const Ref<ClothingManager>& clothingmanager);
    void refresh() { kept_->refresh(); }
    void saveCurrentOutfit();

private:
    void showOutfits();
    void wear(int islot);

    const OutfitWords words_;
    const Ref<KeptOutfits> kept_;
    KeptOutfits::Wearer wearer_;
    Ref<SpriteActiveSlots> spriteSlots_;
};

}  // namespace zantalia
