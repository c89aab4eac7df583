#pragma once
#include <set>
#include <vector>

#include "client/menus/ActionButton.h"

namespace zantalia {

// What the player does most, in the bottom bar itself. Remembered for him on this device. Raises "use" with the button
// that was tapped.
class ActionFavorites : public runtime::Sprite {
public:
    ActionFavorites(double width, int slots);
    void resize(double width, int slots);  // then it has to be filled again

    // The items that may stand here, in the order in which they fill what is empty. Once they are counted, what is
    // used up goes, and things that he has just got take a place at the end, before the flower, unless he has arranged
    // them himself.
    void update(const std::vector<Ref<ActionItem>>& items, bool fCounted);
    int getNumFavorites() const { return int(slots_.size()); }
    bool hasFavoriteAt(int slot) const { return slots_.at(slot).itemID != 0; }
    int getReplacementTarget(const DisplayObject& dragged) const;  // the slot below it, or -1
    void replaceFavorite(int slot, const Ref<ActionItem>& item);
    void glow(bool fOn);
    // Those that may not be used here are pale.
    void enable(bool fOn);
    void enableThrowing(bool fOn);
    void reset();

    double width() const override { return width_; }
    double height() const override { return 46; }

private:
    struct Slot {
        int itemID = 0;
        Ref<ActionButton> button;
    };
    bool isAllowed(const ActionItem& item) const;
    void put(int slot, const Ref<ActionItem>& item);
    bool restore(const char* name);  // false: nothing was stored
    void store(const char* name) const;
    std::vector<Slot>::iterator leastMissed(bool fPresents);

    double width_ = 0;
    std::vector<Slot> slots_;
    std::set<int> known_;  // those of the last update
    bool fEnabled_ = true, fThrowing_ = true, fArranged_ = false, fCounted_ = false;
    Ref<DisplayObject> glow_;
};

class EventFavorite : public runtime::Event {
public:
    explicit EventFavorite(Ref<ActionItem> item) : Event("use"), item(std::move(item)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventFavorite>(item); }
    const Ref<ActionItem> item;
};

}  // namespace zantalia
