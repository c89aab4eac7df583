#include "client/menus/ActionFavorites.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/core/text/HelperString.h"
#include "client/shell/ShellLocalStorage.h"
#include "client/shellui/SpriteBottomBar.h"
#include "client/ui/DrawUtils.h"

namespace zantalia {

using namespace runtime;

static constexpr char kArranged[] = "favorites", kFilled[] = "favorites.filled";  // by him, or by itself
static constexpr double kSmallest = 29, kLargest = 40, kGap = 1;

static std::vector<std::string> storedIDs(const char* name) {
    return HelperString::split(ShellLocalStorage::read(name).text(), ',');
}

ActionFavorites::ActionFavorites(double width, int slots) : glow_(ArtLibrary::create("ActionFavorites_Glow")) {
    setName("favorites");
    setMouseEnabled(false);
    glow_->setTouchable(false);
    resize(width, slots);
}

void ActionFavorites::resize(double width, int slots) {
    reset();
    slots_.assign(slots, {});
    width_ = width;
    glow_->setWidth(width);
    fArranged_ = restore(kArranged);
    if (fArranged_ || (storedIDs(kFilled).size() == slots_.size() && restore(kFilled))) return;
    // With more or less room it fills itself anew.
    known_.clear();
    fCounted_ = false;
}

bool ActionFavorites::restore(const char* name) {
    const std::vector<std::string> stored = storedIDs(name);
    for (std::size_t i = 0; i < std::min(slots_.size(), stored.size()); ++i) {
        slots_[i].itemID = int(HelperString::toWholeNumber(stored[i]).value_or(0));
    }
    return std::ranges::any_of(slots_, &Slot::itemID);
}

void ActionFavorites::put(int slot, const Ref<ActionItem>& item) {
    Slot& place = slots_.at(slot);
    if (place.button) place.button->removeFromParent();
    place.button.reset();
    place.itemID = item ? item->getItemID() : 0;
    if (!item) return;
    const double pitch = width_ / double(slots_.size());
    const double size = std::clamp(pitch - kGap, kSmallest, kLargest);
    place.button = addChild(make<ActionButton>(item, size));
    place.button->setPosition(slot * pitch + (pitch - size) / 2, (SpriteBottomBar::kHeight + 1 - size) / 2);
    place.button->enable(isAllowed(*item));
    place.button->listen("click", this, [this, item] { dispatchEvent(EventFavorite(item)); });
}

void ActionFavorites::update(const std::vector<Ref<ActionItem>>& items, bool fCounted) {
    auto find = [&](int id) {
        auto found = std::ranges::find_if(items, [=](const auto& item) { return item->getItemID() == id; });
        return found == items.end() ? Ref<ActionItem>() : *found;
    };
    for (int i = 0; i < getNumFavorites(); ++i) {
        Slot& slot = slots_[i];
        if (slot.itemID == 0) continue;
        if (Ref<ActionItem> item = find(slot.itemID); !item || !slot.button) {
            // One that is not known yet keeps its place.
            if (item || fCounted) put(i, item);
        } else {
            slot.button->updateCount();
        }
    }
    const bool fCountedBefore = std::exchange(fCounted_, fCounted);  // else most presents are those of other days
    const std::set<int> before = std::exchange(known_, {});
    for (const Ref<ActionItem>& item : items) {
        known_.insert(item->getItemID());
        auto isHere = [&](const Slot& slot) { return slot.itemID == item->getItemID(); };
        const bool fOfTheMoment = item->getItemID() >= ActionItem::kMiniQuestItem;  // only the player puts it here
        if (fOfTheMoment || std::ranges::any_of(slots_, isHere)) continue;
        auto empty = std::ranges::find(slots_, 0, &Slot::itemID);
        const bool fKnown = fCountedBefore && before.contains(item->getItemID());
        const bool fGot = fCounted && item->hasFiniteQuantity() && !fKnown;
        if (empty == slots_.end() && fGot && !fArranged_) empty = leastMissed(fCountedBefore);
        if (empty != slots_.end()) put(int(empty - slots_.begin()), item);
    }
    if (fCounted && !fArranged_) store(kFilled);
}

// The last one that is no move and that he wasn't given, then the last one, if it may be a present. But not the flower:
// people ask for one, and say that it is here.
std::vector<ActionFavorites::Slot>::iterator ActionFavorites::leastMissed(bool fPresents) {
    const auto isMissed = [](const Slot& slot) {
        const Ref<ActionItem> item = slot.button ? slot.button->getActionItem() : nullptr;
        return !item || item->isMove() || item->hasFiniteQuantity() || slot.itemID == ActionItem::kFlower;
    };
    const auto other = std::ranges::find_if_not(slots_.rbegin(), slots_.rend(), isMissed);
    if (other != slots_.rend()) return other.base() - 1;
    if (!fPresents) return slots_.end();
    const bool fFlower = slots_.size() > 1 && slots_.back().itemID == ActionItem::kFlower;
    return slots_.end() - (fFlower ? 2 : 1);
}

int ActionFavorites::getReplacementTarget(const DisplayObject& dragged) const {
    const Rect at = dragged.bounds(this);
    const Point middle{at.x + at.width / 2, at.y + at.height / 2};
    if (middle.x < 0 || middle.x >= width_ || middle.y < -10 || middle.y > height() + 10) return -1;
    return int(middle.x / (width_ / double(slots_.size())));
}

void ActionFavorites::replaceFavorite(int slot, const Ref<ActionItem>& item) {
    auto before = std::ranges::find(slots_, item->getItemID(), &Slot::itemID);
    // What is here already trades places.
    if (before != slots_.end() && slots_[slot].button)
        put(int(before - slots_.begin()), slots_[slot].button->getActionItem());
    put(slot, item);
    fArranged_ = true;
    store(kArranged);
}

void ActionFavorites::store(const char* name) const {
    std::vector<std::string> ids;
    if (fArranged_) ids = storedIDs(name);  // there may be room for more of them in a larger window
    ids.resize(std::max(ids.size(), slots_.size()));
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        const std::string id = std::to_string(slots_[i].itemID);
        std::ranges::replace(ids, id, std::string("0"));
        ids[i] = id;
    }
    ShellLocalStorage::write(name, HelperString::join(ids, ","));
}

void ActionFavorites::glow(bool fOn) {
    glow_->removeFromParent();
    if (fOn) addChildAt(glow_, 0);
}

bool ActionFavorites::isAllowed(const ActionItem& item) const {
    return fEnabled_ && (fThrowing_ || !item.isThrowable());
}

void ActionFavorites::enable(bool fOn) {
    fEnabled_ = fOn;
    for (const Slot& slot : slots_) {
        if (slot.button) slot.button->enable(isAllowed(*slot.button->getActionItem()));
    }
}

void ActionFavorites::enableThrowing(bool fOn) {
    fThrowing_ = fOn;
    enable(fEnabled_);
}

void ActionFavorites::reset() {
    for (int i = 0; i < getNumFavorites(); ++i) put(i, nullptr);
}

}  // namespace zantalia
