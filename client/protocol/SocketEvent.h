/*
 * Events that carry a message, which may be null, and the names of the connection events.
 */
#pragma once
#include "client/protocol/Message.h"
#include "runtime/Event.h"

namespace zantalia {

// An event about one message, or none.
class MessageEvent : public runtime::Event {
public:
    explicit MessageEvent(runtime::EventType type, Ref<Message> message = nullptr)
        : Event(type), message_(std::move(message)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<MessageEvent>(*this); }

    const Ref<Message>& getMessage() const { return message_; }

private:
    Ref<Message> message_;
};

// What a game-server connection does.
class SocketEvent : public MessageEvent {
public:
    using MessageEvent::MessageEvent;
    // Overridden again so that the copy is a SocketEvent, too; the inherited clone() would make a
    // plain MessageEvent, and a listener's cast to SocketEvent would fail.
    std::unique_ptr<Event> clone() const override { return std::make_unique<SocketEvent>(*this); }
    const Ref<Message>& msg() const { return getMessage(); }

    static constexpr const char* CONNECTING = "connecting";
    static constexpr const char* ACCEPTED = "accepted";
    static constexpr const char* SEND = "send";
    static constexpr const char* RECEIVE = "receive";
};

}  // namespace zantalia
