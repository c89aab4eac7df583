/*
 * Runs a countdown and draws the time left as a shrinking pie. start() fixes the end on the clock,
 * and each tick redraws, raises the events and plans the next one. The time left is worked out
 * from that end, so late ticks do not add up to an error.
 */
#include "client/ui/ClockTimer.h"

#include <numbers>

#include "client/assets/ArtLibrary.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;

ClockTimer::ClockTimer(const Face& face) : face_(face) {
    addChild(ArtLibrary::create(face.art));
    gold_ = addChild(make<Sprite>());
    gold_->setPosition(face.middle.x, face.middle.y);
}

void ClockTimer::start(double duration, double updateInterval) {
    stop();
    running_ = true;
    duration_ = std::max(duration, 0.0);
    interval_ = std::max(updateInterval, 1.0);
    end_ = Clock::now() + duration_;
    showTimeLeft();
    planTick();
}

void ClockTimer::stop() {
    if (!running_) return;
    // Has to come before running_ is cleared, because getTimeLeft() then returns left_ itself.
    left_ = getTimeLeft();
    running_ = false;
    if (const auto next = std::exchange(next_, nullptr)) next->cancel();
}

void ClockTimer::decrement(double time) {
    if (!running_) return;
    end_ -= time;
    // onTick() plans a tick of its own, so the pending one must go, or two chains would run side
    // by side.
    if (next_) next_->cancel();
    onTick();
}

double ClockTimer::getTimeLeft() const { return running_ ? std::max(end_ - Clock::now(), 0.0) : left_; }

// Ticks fall on whole intervals of the time left, however late the last one was.
void ClockTimer::planTick() {
    // With 4300 ms left and an interval of 1000 the next tick comes in 300 ms, at 4000. A
    // remainder below 2 ms means that a tick has just fallen, so a whole interval is waited.
    const double beyond = std::fmod(getTimeLeft(), interval_);
    next_ = Delayer::call(beyond < 2 ? interval_ : beyond, {this, &ClockTimer::onTick});
}

void ClockTimer::onTick() {
    // A listener may drop the last reference to this clock while the events are raised.
    const Ref<ClockTimer> keep(this);
    const bool fOver = getTimeLeft() <= 0;
    if (fOver) stop();
    showTimeLeft();
    dispatchEvent(Event("update"));
    if (fOver) {
        dispatchEvent(Event("timer"));
    } else if (running_) {
        planTick();
    }
}

void ClockTimer::showTimeLeft() {
    const double share = duration_ > 0 ? std::min(getTimeLeft() / duration_, 1.0) : 0;
    constexpr double kTurn = 2 * std::numbers::pi;
    Graphics& g = gold_->graphics();
    g.clear();
    if (share > 0) {
        g.beginFill(Colors::Gold);
        // The start angle gives way as the arc grows, so one edge stays at three quarters of a
        // turn. A share of 0.25 is a quarter turn that begins at half a turn.
        DrawUtils::drawPie(g, 0, 0, face_.radius, kTurn * share, kTurn * (0.75 - share));
        g.endFill();
    }
    DrawUtils::fillCircle(g, 0, 0, face_.radius / 9, face_.nail);
}

}  // namespace zantalia
