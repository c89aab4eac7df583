/*
 * Draws one of three display objects according to pointer state, acting as a button. Pointer
 * listeners set in the constructor feed show(), which records the current look and calls
 * changed(); drawing and bounds then go through shown(). The looks are referenced without being
 * attached as children, so tick() polls the visible one.
 */
#include "runtime/StateButton.h"

#include "runtime/Recorder.h"

namespace runtime {

StateButton::StateButton(Ref<DisplayObject> up, Ref<DisplayObject> over, Ref<DisplayObject> down,
                         Ref<DisplayObject> hitTest)
    : up_(std::move(up)), over_(std::move(over)), down_(std::move(down)), hitTest_(std::move(hitTest)) {
    setButtonMode(true);
    listen("rollOver", this, [this] { show(fPressed_ ? Look::Down : Look::Over); });
    listen("rollOut", this, [this] { show(Look::Up); });
    listen("mouseDown", this, [this] {
        fPressed_ = true;
        show(Look::Down);
    });
    listen("pressEnd", this, [this] {
        fPressed_ = false;
        // A release after rollOut finds the look already Up and leaves it there.
        if (look_ == Look::Down) show(Look::Over);
    });
    listen("pressLost", this, [this] { show(Look::Up); });
    setTicking(true);
}

void StateButton::show(Look look) {
    // Runs before the early return, so going Up drops the press even if Up is already showing:
    // press, roll out, roll back in gives Over, not Down.
    if (look == Look::Up) fPressed_ = false;
    if (look == look_) return;
    look_ = look;
    changed();
}

void StateButton::setUpState(Ref<DisplayObject> look) {
    up_ = std::move(look);
    changed();
}

void StateButton::setOverState(Ref<DisplayObject> look) {
    over_ = std::move(look);
    changed();
}

void StateButton::setDownState(Ref<DisplayObject> look) {
    down_ = std::move(look);
    changed();
}

void StateButton::setEnabled(bool fEnabled) {
    fEnabled_ = fEnabled;
    setMouseEnabled(fEnabled);
    // Also forgets a press in progress.
    if (!fEnabled) show(Look::Up);
}

const Ref<DisplayObject>& StateButton::shown() const {
    return look_ == Look::Up ? up_ : look_ == Look::Over ? over_ : down_;
}

// The looks hang nowhere: nobody else tells that one of them moves.
void StateButton::tick() {
    if (stage() && shown() && shown()->isChanged()) changed();
}

void StateButton::draw(Recorder& recorder) const {
    if (shown()) recorder.object(*shown());
}

Rect StateButton::ownBounds(const Matrix& to) const { return shown() ? to * shown()->bounds(nullptr) : Rect(); }

bool StateButton::ownHit(Point local) const {
    // Without a hitTest_ the clickable area follows the shown look and can change with state; if
    // both are null, nothing hits.
    const DisplayObject* area = hitTest_ ? hitTest_.get() : shown().get();
    return area && area->hitTestPoint(local, true);
}

}  // namespace runtime
