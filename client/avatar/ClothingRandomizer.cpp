#include "client/avatar/ClothingRandomizer.h"

#include <algorithm>

#include "client/avatar/ClothingHelper.h"
#include "client/avatar/ClothingManager.h"
#include "runtime/Chance.h"

namespace zantalia {

const ClothingRandomizer::Locations ClothingRandomizer::kMustHaveLocations = {
    "top", "bott", "sock", "hair", "hand", "shoe"};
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

ClothingRandomizer::ClothingRandomizer(Ref<ClothingManager> clothing) : m_clothingmanager(std::move(clothing)) {}
ClothingRandomizer::~ClothingRandomizer() = default;

// What is worn already counts only when there is nothing else.
Item::List ClothingRandomizer::candidates(const ItemList& items, const std::string& location, int levelMax) const {
    const bool fUnderwear = location != "bott" && location != "top";
    Item::List found;
    Ref<Item> worn;
    for (auto i = items.items().rbegin(); i != items.items().rend(); ++i) {
        const Item& item = **i;
        if ((item.isUnderwear() && !fUnderwear) || item.isSold() || item.getDurationInSeconds() != 0) continue;
        if (item.getMinimumLevel() > levelMax) continue;
        if (!ClothingHelper::compareLocations(item.getLocation(), location) && item.getLocation() != location) continue;
        if (m_clothingmanager->isWearing(item.getBaseURL())) {
            worn = *i;
        } else {
            found.push_back(*i);
        }
    }
    if (found.empty() && worn) found.push_back(worn);
    return found;
}

const Item::List& ClothingRandomizer::selectRandomOutfit(const ItemList& items, int levelMax) {
    m_rgitemOutfit.clear();
    for (const std::string& location : kMustHaveLocations) {
        const Item::List found = candidates(items, location, levelMax);
        if (!found.empty()) m_rgitemOutfit.push_back(pickOutfitItem(found));
    }
    for (const std::string& location : kOptionalLocations) {
        Item::List found = candidates(items, location, levelMax);
        if (found.empty()) continue;
        found.push_back(nullptr);  // perhaps nothing there
        if (const Ref<Item> item = pickOutfitItem(found)) m_rgitemOutfit.push_back(item);
    }
    if (outfitChance() > 0.5) {
        Item::List vehicles;
        for (const std::string& location : kVehicleLocations) {
            const Item::List found = candidates(items, location, levelMax);
            vehicles.insert(vehicles.end(), found.begin(), found.end());
        }
        if (!vehicles.empty()) m_rgitemOutfit.push_back(pickOutfitItem(vehicles));
    }
    return m_rgitemOutfit;
}

bool ClothingRandomizer::isOutfitDifferentFromCurrent(int minChanges) const {
    return std::count_if(m_rgitemOutfit.begin(), m_rgitemOutfit.end(), [&](const Ref<Item>& item) {
               return !m_clothingmanager->isWearing(item->getBaseURL());
           }) >= minChanges;
}

void ClothingRandomizer::wearAt(const std::string& location, bool fMustHave) {
    const auto item = std::find_if(m_rgitemOutfit.begin(), m_rgitemOutfit.end(), [&](const Ref<Item>& one) {
        return one->getLocation() == location;
    });
    if (item != m_rgitemOutfit.end()) {
        m_clothingmanager->wearItem(*item, false);
    } else if (!fMustHave) {
        m_clothingmanager->removeClothesAtLocation(location, false);
    }
}

void ClothingRandomizer::wearOutfit(const runtime::Callback<void()>& onComplete) {
    m_functionComplete = onComplete;
    for (const std::string& location : kMustHaveLocations) wearAt(location, true);
    for (const std::string& location : kOptionalLocations) wearAt(location, false);
    for (const std::string& location : kVehicleLocations) wearAt(location, false);
    const auto isShown = [&](const Ref<Item>& item) {
        const std::vector<std::string> shown = m_clothingmanager->getWornItems();
        return std::find(shown.begin(), shown.end(), item->getBaseURL()) != shown.end();
    };
    const bool fShown = std::all_of(m_rgitemOutfit.begin(), m_rgitemOutfit.end(), isShown);
    if (fShown && m_clothingmanager->isAllWornItemsLoaded()) return onChangeComplete();
    m_clothingmanager->listen("changeComplete", this, &ClothingRandomizer::onChangeComplete);
}

void ClothingRandomizer::onChangeComplete() {
    m_clothingmanager->removeEventListener("changeComplete", {this, &ClothingRandomizer::onChangeComplete});
    const auto complete = std::exchange(m_functionComplete, nullptr);
    complete();
}

void ClothingRandomizer::wearRandomOutfit(const ItemList& items, const runtime::Callback<void()>& onComplete) {
    selectRandomOutfit(items, 100);
    wearOutfit(onComplete);
}

}  // namespace zantalia
