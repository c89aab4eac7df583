#include "client/directory/CoverFlow.h"

#include "client/directory/ListItem.h"

namespace zantalia {

using namespace runtime;

static constexpr int D_VISIBLE_ITEMS = 5, kStep = ListItem::WIDTH + ListItem::SPACING;
static constexpr int PANE_X = 240, PANE_Y = 56, PANE_WIDTH = D_VISIBLE_ITEMS * kStep - ListItem::SPACING;

CoverFlow::CoverFlow()
    : CoverFlowPages(D_VISIBLE_ITEMS, PANE_X, PANE_WIDTH, "directory.noprofiles"), strip_(make<Sprite>()) {
    auto frame = addChildAt(make<Sprite>(), 0);
    frame->setPosition(PANE_X, PANE_Y);
    frame->setClipRect(Rect{0, 0, PANE_WIDTH, 480});
    frame->addChild(strip_);
    addDragArea(*strip_);
}

CoverFlow::~CoverFlow() = default;

void CoverFlow::renderPlane(int position) {
    auto item = make<ListItem>(entry(position));
    item->listen(
        "click", this, [this, position] { dispatchEvent(CoverFlowEvent(CoverFlowEvent::ITEM_CLICK, position)); });
    item->setX(kStep * position);
    items_[position] = strip_->addChild(item);
}

void CoverFlow::removePlane(int position) {
    if (const auto item = items_.extract(position)) item.mapped()->removeFromParent();
}

void CoverFlow::shiftToItem(int position, bool) { strip_->setX(-kStep * position); }

}  // namespace zantalia
