#pragma once
#include "runtime/Event.h"

namespace zantalia {

// The player chose between the two styles of chat.
class EventChatStyleChanged : public runtime::Event {
public:
    static constexpr const char* ST_USE_ALTERNATE_STYLE = "useAlternateStyle";

    EventChatStyleChanged(runtime::EventType type, bool fAlternateChat)
        : Event(type), fAlternateChat_(fAlternateChat) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventChatStyleChanged>(*this); }
    bool fAlternateChat() const { return fAlternateChat_; }

private:
    bool fAlternateChat_;
};

}  // namespace zantalia
