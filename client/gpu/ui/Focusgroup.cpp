/*
 * Keeps a list of weakly held inputs, moves the focus on from one to the next and takes it from
 * the others. add and remove go through index, which compares addresses, so adding a member twice
 * or removing a stranger does nothing. A member is told only after the list has changed.
 */
#include "client/gpu/ui/Focusgroup.h"

namespace zantalia {

int Focusgroup::index(const Focusable* focusable) const {
    auto found = std::find_if(members_.begin(), members_.end(), [&](const auto& m) { return m == focusable; });
    return found == members_.end() ? -1 : int(found - members_.begin());
}

void Focusgroup::add(Focusable& focusable) {
    if (index(&focusable) >= 0) return;
    std::erase_if(members_, [](const auto& member) { return !member; });
    members_.emplace_back(&focusable);
    focusable.onAddedToFocusgroup(*this);
}

void Focusgroup::remove(Focusable& focusable) {
    const int i = index(&focusable);
    if (i < 0) return;
    members_.erase(members_.begin() + i);
    focusable.onRemovedFromFocusgroup(*this);
}

void Focusgroup::notifyPendingFocus(Focusable& focusable) {
    // Looping over a copy keeps the loop valid if setFFocused changes the group.
    for (const auto& member : std::vector(members_)) {
        if (member && !(member == &focusable) && member->fFocused()) member->setFFocused(false);
    }
}

void Focusgroup::focusNext() {
    const int count = int(members_.size());
    int from = 0;
    while (from < count && !(members_[from] && members_[from]->fFocused())) ++from;
    for (int step = 1; step < count; ++step) {
        if (const Ref<Focusable> next = members_[(from + step) % count].lock()) return next->setFFocused(true);
    }
}

}  // namespace zantalia
