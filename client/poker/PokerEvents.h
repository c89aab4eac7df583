/*
 * Five event types for a card table, each bound to one type string that its constructor passes to
 * the base Event. The payload is set at construction and is const, so one listener cannot alter
 * what the next one reads. Every constructor works without arguments, and clone returns a full
 * copy of the same type.
 */
#pragma once
#include "runtime/Event.h"

namespace zantalia {

// What the gateway of a card table raises.

class PokerMessageReceivedEvent : public runtime::Event {
public:
    static constexpr char MESSAGE[] = "message";
    explicit PokerMessageReceivedEvent(std::string contents = {})
        : Event(MESSAGE), messageContents(std::move(contents)) {}
    // Copies through the concrete type, so the contents survive when only an Event is at hand. A
    // class derived from this one must override it again, or its clones lose what it added.
    std::unique_ptr<Event> clone() const override { return std::make_unique<PokerMessageReceivedEvent>(*this); }
    const std::string messageContents;
};

class PokerDebugMessageEvent : public runtime::Event {
public:
    static constexpr char DEBUG[] = "debugmessage";
    explicit PokerDebugMessageEvent(std::string contents = {}) : Event(DEBUG), messageContents(std::move(contents)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<PokerDebugMessageEvent>(*this); }
    const std::string messageContents;
};

class PokerRoomReadyEvent : public runtime::Event {
public:
    static constexpr char READY[] = "ready";
    PokerRoomReadyEvent() : Event(READY) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<PokerRoomReadyEvent>(*this); }
};

class ZantaliaUserEnterEvent : public runtime::Event {
public:
    static constexpr char ENTER[] = "enter";
    // Without arguments the ID is -1 and the name is empty.
    explicit ZantaliaUserEnterEvent(int userid = -1, std::string userName = {})
        : Event(ENTER), userID(userid), userName(std::move(userName)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<ZantaliaUserEnterEvent>(*this); }
    const int userID;
    const std::string userName;
};

class ZantaliaUserExitEvent : public runtime::Event {
public:
    static constexpr char EXIT[] = "exit";
    explicit ZantaliaUserExitEvent(int userid = -1) : Event(EXIT), userID(userid) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<ZantaliaUserExitEvent>(*this); }
    const int userID;
};

}  // namespace zantalia
