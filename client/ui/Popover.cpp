#include "client/ui/Popover.h"

#include "client/core/helpers/SpriteStage2d.h"
#include "client/ui/SpriteHelper.h"

namespace zantalia {

using namespace runtime;

Popover::Popover(DisplayObject& open, DisplayObject& owner, Function close)
    : open_(&open), owner_(&owner), close_(std::move(close)) {
    open.listen("escape", this, [this] { close_(); });
    owner.listen("removedFromStage", this, [this] { close_(); });
    stage2d()->listen(kCloseAll, this, [this] { close_(); });
    // First of all: what lies beside may keep the press to itself, and what is inside may go with it.
    for (const char* type : {"mouseDown", "mouseWheel"}) {
        stage2d()->addEventListener(type, {this, &Popover::onPress}, true);
    }
}

void Popover::closeAll() { stage2d()->dispatchEvent(Event(kCloseAll)); }

void Popover::onPress(Event& event) {
    const auto at = event.targetAs<DisplayObject>();
    const bool fPress = event.type() == EventType("mouseDown");
    if (SpriteHelper::isOrHasAncestor(at, open_.get())) return;
    if (fPress && SpriteHelper::isOrHasAncestor(at, owner_.get())) return;
    close_();
}

}  // namespace zantalia
