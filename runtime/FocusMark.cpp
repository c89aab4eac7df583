#include "runtime/FocusMark.h"

#include "runtime/Stage.h"

namespace runtime {

void FocusMark::show(DisplayObject& key) {
    auto mark = make<FocusMark>(key);
    key.stage()->setPopup(mark);
    mark->tick();
}

FocusMark::FocusMark(DisplayObject& key) : key_(&key) {
    setTouchable(false);
    setTicking(true);
}

// Follows the key. A bright line within a dark one is seen on any ground.
void FocusMark::tick() {
    const Ref<FocusMark> keep(this);
    const Ref<DisplayObject> key(key_.get());
    Stage* shownOn = stage();
    if (!shownOn) return setTicking(false);
    if (!key || shownOn->focus() != key.get()) return shownOn->setPopup(nullptr);
    const Rect box = key->bounds(nullptr).intersected({5, 5, shownOn->stageWidth() - 10, shownOn->stageHeight() - 10});
    if (box == box_) return;
    box_ = box;
    Graphics& g = graphics();
    g.clear();
    for (const auto& [width, color] : {std::pair(6, 0x1C1338u), std::pair(3, 0x35D0C5u)}) {
        g.lineStyle(width, color);
        g.drawRoundRect(box.x - 3, box.y - 3, box.width + 6, box.height + 6, 20, 20);
    }
}

}  // namespace runtime
