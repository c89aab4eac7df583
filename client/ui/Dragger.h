#pragma once
#include "runtime/EventDispatcher.h"
#include "runtime/InputEvents.h"

namespace zantalia {

using runtime::Ref;

// How far an object has been dragged from where it stood in its parent.
class EventDrag : public runtime::Event {
public:
    static constexpr char DRAG[] = "event_drag";
    EventDrag(Ref<runtime::DisplayObject> dragged, double x, double y, int right, int down, bool fReleased)
        : Event(DRAG), sprite(std::move(dragged)), xStart(x), yStart(y), dx(right), dy(down), fDone(fReleased) {}
    std::unique_ptr<Event> clone() const override {
        return std::make_unique<EventDrag>(sprite, xStart, yStart, dx, dy, fDone);
    }

    const Ref<runtime::DisplayObject> sprite;
    const double xStart, yStart;
    const int dx, dy;
    const bool fDone;  // the pointer was released
};

// Lets an object be dragged: raises EventDrag, and whoever hears it moves the object. The limits are in stage2d, -1
// for none; its bounds stay inside them.
class Dragger : public runtime::EventDispatcher {
public:
    explicit Dragger(runtime::DisplayObject& sprite, int left = -1, int top = -1, int right = -1, int bottom = -1);

private:
    void onBegin(runtime::MouseEvent& press);
    void onMove(runtime::MouseEvent& event);
    void raise(bool fDone);

    const runtime::Weak<runtime::DisplayObject> sprite_;
    const int left_, top_, right_, bottom_;
    runtime::Point anchor_, start_;
    runtime::Rect bounds_;
    int dx_ = 0, dy_ = 0;
};

}  // namespace zantalia
