#pragma once
#include <map>
#include <string>
#include <vector>

#include "client/model/ItemList.h"
#include "runtime/Callback.h"

namespace zantalia {

class ClothingManager;

// Puts together an outfit at random from what somebody owns.
class ClothingRandomizer : public runtime::Shared {
public:
    using Locations = std::vector<std::string>;
    static const Locations kOnePieceLocations, kMustHaveLocations, kOptionalLocations, kVehicleLocations;
    // From 0 to below 1. Tests give numbers of their own.
    static inline double (*random)() = nullptr;

    explicit ClothingRandomizer(Ref<ClothingManager> clothing);
    ~ClothingRandomizer() override;

    const Item::List& selectRandomOutfit(const ItemList& items, int levelMax);
    bool isOutfitDifferentFromCurrent(int minChanges = 3) const;
    void wearOutfit(const runtime::Callback<void()>& onComplete);  // once it can be seen
    void wearRandomOutfit(const ItemList& items, const runtime::Callback<void()>& onComplete);

private:
    Item::List candidates(const ItemList& items, const Locations& locations, int levelMax) const;
    void selectCover(const ItemList& items, int levelMax);
    bool takesOffCover(const std::string& location) const;
    void onChangeComplete();

    Ref<ClothingManager> clothingmanager_;
    runtime::Callback<void()> onComplete_;
    Item::List rgitemOutfit_;
    std::string onePiece_;  // the place of the one that he is to wear; empty: it will be a top and a bottom
};

}  // namespace zantalia
