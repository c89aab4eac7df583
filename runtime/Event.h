#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "runtime/Ref.h"

namespace runtime {

class EventDispatcher;

// The type text of an event, kept once for the whole program: comparing two costs nothing.
class EventType {
public:
    EventType(std::string_view text);
    EventType(const char* text) : EventType(std::string_view(text)) {}
    EventType(const std::string& text) : EventType(std::string_view(text)) {}

    const std::string& text() const { return *text_; }
    bool operator==(const EventType& other) const { return text_ == other.text_; }

private:
    const std::string* text_;
};

enum class EventPhase { None, Capture, Target, Bubble };

class Event {
public:
    explicit Event(EventType type, bool fBubbles = false, bool fCancelable = false)
        : type_(type), fBubbles_(fBubbles), fCancelable_(fCancelable) {}
    virtual ~Event() = default;

    // A fresh event with the same fields, to be raised again. A class with fields of its own overrides it.
    virtual std::unique_ptr<Event> clone() const;

    EventType type() const { return type_; }
    bool bubbles() const { return fBubbles_; }
    bool cancelable() const { return fCancelable_; }
    EventPhase phase() const { return phase_; }
    EventDispatcher* target() const { return target_.get(); }
    EventDispatcher* currentTarget() const { return currentTarget_; }
    // The target as a class of the caller's, or none.
    template <class T>
    T* targetAs() const {
        return dynamic_cast<T*>(target_.get());
    }

    void stopPropagation() { fStopped_ = true; }
    void stopImmediatePropagation() { fStopped_ = fStoppedAtOnce_ = true; }
    void preventDefault() { fPrevented_ = fPrevented_ || fCancelable_; }

protected:
    // Copies what the maker of an event gave it, not what happened to it since.
    Event(const Event& other) : Event(other.type_, other.fBubbles_, other.fCancelable_) {}

private:
    friend class EventDispatcher;

    EventType type_;
    bool fBubbles_;
    bool fCancelable_;
    bool fStopped_ = false;
    bool fStoppedAtOnce_ = false;
    bool fPrevented_ = false;
    EventPhase phase_ = EventPhase::None;
    Ref<EventDispatcher> target_;
    EventDispatcher* currentTarget_ = nullptr;
};

}  // namespace runtime
