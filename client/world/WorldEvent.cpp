/*
 * Copies an event with its type, message, user and sound, and hands out the one stored dialog only
 * through the getter that fits the event's type.
 */
#include "client/world/WorldEvent.h"

namespace zantalia {

std::unique_ptr<runtime::Event> WorldEvent::clone() const {
    auto copy = std::make_unique<WorldEvent>(type(), getMessage());
    copy->userid_ = userid_;
    copy->sound_ = sound_;
    return copy;
}

runtime::DisplayObject* WorldEvent::getDialog() const {
    return type() == GROUP_INVITE || type() == CARD ? dialog_.get() : nullptr;
}
runtime::DisplayObject* WorldEvent::getChatBubble() const { return type() == CHAT ? dialog_.get() : nullptr; }

}  // namespace zantalia
