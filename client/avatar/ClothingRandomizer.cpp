#include "client/avatar/ClothingRandomizer.h"

#include <algorithm>

#include "client/avatar/ClothingHelper.h"
#include "client/avatar/ClothingManager.h"
#include "runtime/Chance.h"

namespace zantalia {

// Instead of a top and a bottom.
const ClothingRandomizer::Locations ClothingRandomizer::kOnePieceLocations = {"full", "cost", "big", "belu", "belb"};
const ClothingRandomizer::Locations ClothingRandomizer::kMustHaveLocations = {"sock", "hair", "hand", "shoe"};
const ClothingRandomizer::Locations ClothingRandomizer::kOptionalLocations = {
    "coat", "belt", "mask", "hats", "wril", "wrir", "wrib", "neck", "scar", "hdec", "tail", "wing", "canh", "cane",
    "cans", "potg", "pots", "goat", "mous", "midd", "pixi", "holr", "holl", "misc", "broo", "fore", "bags", "ta01"};
const ClothingRandomizer::Locations ClothingRandomizer::kVehicleLocations = {"hove", "boar", "vehi", "scoo", "jetp"};

static double outfitChance() {
    return ClothingRandomizer::random ? ClothingRandomizer::random() : runtime::Chance::part();
}

static Ref<Item> pickOutfitItem(const Item::List& items) {
    return items[std::min(std::size_t(outfitChance() * double(items.size())), items.size() - 1)];
}

ClothingRandomizer::ClothingRandomizer(Ref<ClothingManager> clothing) : clothingmanager_(std::move(clothing)) {}
ClothingRandomizer::~ClothingRandomizer() = default;

// What is worn already counts only when there is nothing else.
Item::List ClothingRandomizer::candidates(const ItemList& items, const Locations& locations, int levelMax) const {
    Item::List found;
    Ref<Item> worn;
    for (auto i = items.items().rbegin(); i != items.items().rend(); ++i) {
        const Item& item = **i;
        const std::string& location = item.getLocation();
        const bool fBare = item.isUnderwear() && (location == "top" || location == "bott");
        if (fBare || item.isSold() || item.isInMarket() || item.getDurationInSeconds() != 0) continue;
        if (item.getMinimumLevel() > levelMax || std::ranges::count(locations, location) == 0) continue;
        if (clothingmanager_->isWearing(item.getBaseURL())) {
            worn = *i;
        } else {
            found.push_back(*i);
        }
    }
    if (found.empty() && worn) found.push_back(worn);
    return found;
}

// A one-piece, or a top and a bottom. Who owns only one of these two keeps what covers him.
void ClothingRandomizer::selectCover(const ItemList& items, int levelMax) {
    onePiece_.clear();
    for (const std::string& location : kOnePieceLocations) {
        if (clothingmanager_->getClothingItemWornAtLocation(location, true)) onePiece_ = location;
    }
    const Item::List bottoms = candidates(items, {"bott"}, levelMax);
    Locations locations = kOnePieceLocations;
    if (!bottoms.empty() && !candidates(items, {"top"}, levelMax).empty()) locations.push_back("top");
    const Item::List covers = candidates(items, locations, levelMax);
    if (covers.empty()) return;
    rgitemOutfit_.push_back(pickOutfitItem(covers));
    onePiece_ = rgitemOutfit_.back()->getLocation();
    if (onePiece_ != "top") return;
    onePiece_.clear();
    rgitemOutfit_.push_back(pickOutfitItem(bottoms));
}

// What is put on there takes the costume off, as a coat does; so does taking something off there.
bool ClothingRandomizer::takesOffCover(const std::string& location) const {
    return ClothingHelper::compareLocations(onePiece_, location);
}

const Item::List& ClothingRandomizer::selectRandomOutfit(const ItemList& items, int levelMax) {
    rgitemOutfit_.clear();
    selectCover(items, levelMax);
    for (const std::string& location : kMustHaveLocations) {
        const Item::List found = candidates(items, {location}, levelMax);
        if (!found.empty() && !takesOffCover(location)) rgitemOutfit_.push_back(pickOutfitItem(found));
    }
    for (const std::string& location : kOptionalLocations) {
        Item::List found = candidates(items, {location}, levelMax);
        if (found.empty() || takesOffCover(location)) continue;
        found.push_back(nullptr);  // perhaps nothing there
        if (const Ref<Item> item = pickOutfitItem(found)) rgitemOutfit_.push_back(item);
    }
    if (outfitChance() > 0.5) {
        const Item::List vehicles = candidates(items, kVehicleLocations, levelMax);
        if (!vehicles.empty()) rgitemOutfit_.push_back(pickOutfitItem(vehicles));
    }
    return rgitemOutfit_;
}

bool ClothingRandomizer::isOutfitDifferentFromCurrent(int minChanges) const {
    return std::count_if(rgitemOutfit_.begin(), rgitemOutfit_.end(), [&](const Ref<Item>& item) {
               return !clothingmanager_->isWearing(item->getBaseURL());
           }) >= minChanges;
}

void ClothingRandomizer::wearOutfit(const runtime::Callback<void()>& onComplete) {
    onComplete_ = onComplete;
    for (const Ref<Item>& item : rgitemOutfit_) clothingmanager_->wearItem(item, false);
    for (const Locations* locations : {&kOptionalLocations, &kVehicleLocations}) {
        for (const std::string& location : *locations) {
            const bool fChosen = std::ranges::count(rgitemOutfit_, location, &Item::getLocation);
            if (!fChosen && !takesOffCover(location)) clothingmanager_->removeClothesAtLocation(location, false);
        }
    }
    const auto isShown = [&](const Ref<Item>& item) {
        const std::vector<std::string> shown = clothingmanager_->getWornItems();
        return std::find(shown.begin(), shown.end(), item->getBaseURL()) != shown.end();
    };
    const bool fShown = std::all_of(rgitemOutfit_.begin(), rgitemOutfit_.end(), isShown);
    if (fShown && clothingmanager_->isAllWornItemsLoaded()) return onChangeComplete();
    clothingmanager_->listen("changeComplete", this, &ClothingRandomizer::onChangeComplete);
}

void ClothingRandomizer::onChangeComplete() {
    clothingmanager_->removeEventListener("changeComplete", {this, &ClothingRandomizer::onChangeComplete});
    const auto complete = std::exchange(onComplete_, nullptr);
    complete();
}

void ClothingRandomizer::wearRandomOutfit(const ItemList& items, const runtime::Callback<void()>& onComplete) {
    selectRandomOutfit(items, 100);
    wearOutfit(onComplete);
}

}  // namespace zantalia
