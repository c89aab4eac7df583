#include "client/directory/CoverFlow.h"

#include "client/directory/ListItem.h"
#include "client/ui/Drag.h"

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
    Drag::follow(*strip_,
                 {.begin = {this, &CoverFlow::onDrag}, .move = {this, &CoverFlow::onMove}, .reach = Drag::kReach});
}

CoverFlow::~CoverFlow() = default;

void CoverFlow::renderPlane(int position) {
    auto item = make<ListItem>(entry(position));
    item->addEventListener(
        "click", {this, [this, position] { dispatchEvent(CoverFlowEvent(CoverFlowEvent::ITEM_CLICK, position)); }});
    item->setX(kStep * position);
    items_[position] = strip_->addChild(item);
}

void CoverFlow::removePlane(int position) {
    if (const auto item = items_.extract(position)) item.mapped()->removeFromParent();
}

void CoverFlow::shiftToItem(int position, bool) {
    strip_->setX(-kStep * position);
}

// --- by hand ---

static constexpr double kWayForOne = 90;

// The first step comes with the drag, each further one after some way.
void CoverFlow::onDrag(MouseEvent& press) {
    held_ = mouseX();
    setPosition(position() + (held_ < globalToLocal(press.stagePosition()).x ? 1 : -1));
}

void CoverFlow::onMove() {
    const int steps = int((held_ - mouseX()) / kWayForOne);
    if (!steps) return;
    held_ -= steps * kWayForOne;
    setPosition(position() + steps);
}

}  // namespace zantalia
