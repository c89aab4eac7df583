#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "runtime/Callback.h"
#include "runtime/Event.h"

namespace runtime {

using Listener = Callback<void(Event&)>;

// Raises events by their type: first down from the topmost parent (capture), then at the target, then, when the event
// bubbles, up again. Listeners are called by priority, then in the order they were added; they end with their object.
class EventDispatcher : public Shared {
public:
    virtual void addEventListener(EventType type, Listener listener, bool fCapture = false, int priority = 0);
    virtual void removeEventListener(EventType type, const Listener& listener, bool fCapture = false);
    bool hasEventListener(EventType type) const;
    // listen("click", this, [this] { … }), or with a method: it ends with the object.
    template <class Object, class Function>
    void listen(EventType type, Object&& object, Function&& function) {
        addEventListener(type, Listener(std::forward<Object>(object), std::forward<Function>(function)));
    }

    // False when a listener cancelled the default action.
    bool dispatchEvent(Event& event);
    bool dispatchEvent(Event&& event) { return dispatchEvent(event); }

protected:
    // Whose listeners see this object's events in the capture and bubble phases.
    virtual EventDispatcher* eventParent() const { return nullptr; }
    // Told when the first listener for a type comes and when the last one goes.
    virtual void listening(EventType, bool /*fAny*/) {}

private:
    struct Entry {
        EventType type;
        bool fCapture;
        int priority;
        std::uint64_t id;
        Listener listener;
    };
    using Entries = std::vector<Entry>;

    void call(Event& event, EventPhase phase);
    Entries& changeable();

    std::shared_ptr<Entries> entries_;  // replaced, not changed, while an event walks it
};

}  // namespace runtime
