#include "runtime/InputEvents.h"

#include "runtime/DisplayObject.h"

namespace runtime {

MouseEvent::MouseEvent(EventType type, bool fBubbles, Point stage, Modifiers modifiers)
    : Event(type, fBubbles), stage_(stage), modifiers_(modifiers) {}
MouseEvent::MouseEvent(const MouseEvent&) = default;
MouseEvent::~MouseEvent() = default;

std::unique_ptr<Event> MouseEvent::clone() const { return std::unique_ptr<Event>(new MouseEvent(*this)); }

FocusEvent::FocusEvent(EventType type, DisplayObject* related) : Event(type, true), related_(related) {}
FocusEvent::FocusEvent(const FocusEvent&) = default;
FocusEvent::~FocusEvent() = default;

std::unique_ptr<Event> FocusEvent::clone() const { return std::unique_ptr<Event>(new FocusEvent(*this)); }

}  // namespace runtime
