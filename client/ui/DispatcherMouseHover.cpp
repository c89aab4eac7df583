#include "client/ui/DispatcherMouseHover.h"

#include <algorithm>

#include "runtime/Timer.h"

namespace zantalia {

using namespace runtime;

namespace {

class HoverWatch : public Shared {
public:
    HoverWatch(DisplayObject& target, Listener listener, double delay, DispatcherMouseHover::Tell tell)
        : target_(&target),
          listener_(std::move(listener)),
          rest_(make<Timer>(delay, 1, Listener(this, &HoverWatch::onRest))),
          tell_(tell) {
        target.listen("rollOver", this, [this] { begin(); });
        target.listen("mouseMove", this, [this] {
            if (rest_->isRunning() || tell_ == Tell::AfterEachRest) begin();
        });
        for (const char* end : {"rollOut", "mouseDown", "removedFromStage"}) {
            target.listen(end, this, [this] { rest_->reset(); });
        }
    }

    bool isFor(const DisplayObject* target) const { return target_.get() == target; }
    bool isFor(const DisplayObject* target, const Listener& listener) const {
        return isFor(target) && listener_ == listener;
    }
    void setDelay(double delay) { rest_->setDelay(delay); }
    Ref<DisplayObject> target() const { return Ref<DisplayObject>(target_.get()); }

private:
    using Tell = DispatcherMouseHover::Tell;

    void begin() {
        rest_->reset();
        rest_->start();
    }
    void onRest() {
        const Ref<DisplayObject> hold = target();
        if (!hold) return;
        Event hover(DispatcherMouseHover::HOVER_OVER);
        listener_(hover);
        hold->dispatchEvent(hover);
    }

    Weak<DisplayObject> target_;
    Listener listener_;
    Ref<Timer> rest_;
    Tell tell_;
};

std::vector<Ref<HoverWatch>>& hoverWatches() {
    static std::vector<Ref<HoverWatch>> watches;
    return watches;
}

}  // namespace

void DispatcherMouseHover::addHoverEventListener(DisplayObject& target, const Listener& listener, double delay,
                                                 Tell tell) {
    auto& watches = hoverWatches();
    std::erase_if(watches, [](const Ref<HoverWatch>& watch) { return watch->isFor(nullptr); });
    for (const Ref<HoverWatch>& watch : watches) {
        if (watch->isFor(&target, listener)) return watch->setDelay(delay);
    }
    watches.push_back(make<HoverWatch>(target, listener, delay, tell));
}

std::vector<Ref<DisplayObject>> DispatcherMouseHover::targets() {
    std::vector<Ref<DisplayObject>> result;
    for (const Ref<HoverWatch>& watch : hoverWatches()) {
        if (auto target = watch->target()) result.push_back(target);
    }
    return result;
}

}  // namespace zantalia
