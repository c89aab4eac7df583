#pragma once
#include <limits>

#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// The viewer chose a page, or switched between pages and one long list.
class PaginationEvent : public runtime::Event {
public:
    PaginationEvent(runtime::EventType type, int newPageIndex, bool isScrollMode = false)
        : Event(type), newPageIndex(newPageIndex), isScrollMode(isScrollMode) {}
    std::unique_ptr<Event> clone() const override {
        return std::make_unique<PaginationEvent>(type(), newPageIndex, isScrollMode);
    }
    const int newPageIndex;
    const bool isScrollMode;
};

// Links to the pages of a list: arrows and a few numbers, and one that shows all at once. Of more than `mostAtOnce`,
// that has pages, too. Raises "pageChange" and "remove".
class PageLinks : public runtime::Sprite {
public:
    explicit PageLinks(int itemsPerPage, int mostAtOnce = std::numeric_limits<int>::max(), int numbers = 7)
        : itemsPerPage_(std::max(itemsPerPage, 1)), mostAtOnce_(mostAtOnce), numbers_(numbers) {}
    void update(bool fPaged, int currentPage, int totalItems);

private:
    void addLink(const std::string& text, std::function<void()> onClick);

    const int itemsPerPage_, mostAtOnce_, numbers_;
    double x_ = 0;
};

}  // namespace zantalia
