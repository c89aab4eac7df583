#include "client/ui/TouchClickHacker.h"

#include "client/ui/ScrollGuard.h"
#include "client/ui/SpriteStage2d.h"
#include "runtime/Clock.h"
#include "runtime/InputEvents.h"

namespace zantalia {

using namespace runtime;

constexpr double kLongestTap = 500, kWaitForClick = 10;  // ms
constexpr int kFirst = 0x7FFFFFFF;

void TouchClickHacker::enable() {
    if (std::exchange(fEnabled_, true)) return;
    stage2d()->addEventListener("mouseDown", {this, &TouchClickHacker::onPress});
    stage2d()->addEventListener("mouseUp", {this, &TouchClickHacker::onRelease});
    stage2d()->addEventListener("click", {this, &TouchClickHacker::onClick}, true, kFirst);
    stage2d()->addEventListener("click", {this, &TouchClickHacker::onClick}, false, kFirst);
}

void TouchClickHacker::note(const std::string& text) const {
    if (debug_) debug_(text);
}

void TouchClickHacker::onPress(Event& event) {
    pressed_ = Weak<DisplayObject>(event.targetAs<DisplayObject>());
    pressedAt_ = Clock::now();
    note("* Got move");
}

void TouchClickHacker::onRelease(Event& event) {
    if (!pressed_) return;
    double passed = Clock::now() - pressedAt_;
    if (event.target() != pressed_.get() && passed >= kLongestTap) {
        note("Sorry not fast enough: " + std::to_string(int(passed)));
        pressed_ = nullptr;
        return;
    }
    note("* Considering fake");
    std::shared_ptr<Event> release = event.clone();
    Delayer::call(kWaitForClick,
                  {this, [this, release] {
                       Ref<DisplayObject> object = std::exchange(pressed_, nullptr).lock();
                       if (!object || !object->stage() || ScrollGuard::endsDrag(object.get())) return;
                       note("* Faking mouseClick");
                       auto& from = static_cast<MouseEvent&>(*release);
                       object->dispatchEvent(MouseEvent("click", true, from.stagePosition(), from.modifiers()));
                   }});
}

void TouchClickHacker::onClick() {
    if (pressed_) note("* Cancel fake");
    pressed_ = nullptr;
}

}  // namespace zantalia
