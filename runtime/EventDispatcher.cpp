/*
 * Keeps listeners in one list sorted by priority and walks it for each phase of an event.
 * dispatchEvent fixes the route of parents first, then calls down, at the target and up again
 * until a listener stops it. Listeners may add and remove others meanwhile: call holds a second
 * pointer to the list, which makes changeable copy it before a change. Changes must therefore go
 * through changeable.
 */
#include "runtime/EventDispatcher.h"

#include <unordered_set>

#include "runtime/Log.h"

namespace runtime {

EventType::EventType(std::string_view text) {
    struct Hash {
        using is_transparent = void;
        std::size_t operator()(std::string_view t) const { return std::hash<std::string_view>()(t); }
    };
    // Elements of this set keep their address when it grows, and none is erased, so equal texts
    // share one pointer for good.
    static std::unordered_set<std::string, Hash, std::equal_to<>> texts;
    auto found = texts.find(text);
    text_ = &*(found != texts.end() ? found : texts.emplace(text).first);
}

// make_unique couldn't reach the protected copy constructor.
std::unique_ptr<Event> Event::clone() const { return std::unique_ptr<Event>(new Event(*this)); }

EventDispatcher::Entries& EventDispatcher::changeable() {
    if (!entries_) {
        entries_ = std::make_shared<Entries>();
    } else if (entries_.use_count() > 1) {
        entries_ = std::make_shared<Entries>(*entries_);
    }
    return *entries_;
}

void EventDispatcher::addEventListener(EventType type, Listener listener, bool fCapture, int priority) {
    if (!listener) throw std::invalid_argument("No listener for \"" + type.text() + "\"");
    static std::uint64_t lastId = 0;
    Entries& entries = changeable();
    // Listeners that have ended are cleared out here, not when their object goes.
    std::erase_if(entries, [](const Entry& e) { return !e.listener; });
    bool fFirst = !hasEventListener(type);
    for (const Entry& e : entries) {
        // Adding the same listener again changes nothing, not even its priority.
        if (e.type == type && e.fCapture == fCapture && e.listener == listener) return;
    }
    // Goes in before the first lower priority and so behind its equals: 3 added to 5, 3, 0 becomes
    // the third.
    auto after = std::find_if(entries.begin(), entries.end(), [&](const Entry& e) { return e.priority < priority; });
    entries.insert(after, {type, fCapture, priority, ++lastId, std::move(listener)});
    if (fFirst) listening(type, true);
}

void EventDispatcher::removeEventListener(EventType type, const Listener& listener, bool fCapture) {
    if (!entries_) return;
    auto matches = [&](const Entry& e) { return e.type == type && e.fCapture == fCapture && e.listener == listener; };
    // Checked first, so that a removal without a match doesn't copy the list.
    if (std::none_of(entries_->begin(), entries_->end(), matches)) return;
    std::erase_if(changeable(), matches);
    if (!hasEventListener(type)) listening(type, false);
}

bool EventDispatcher::hasEventListener(EventType type) const {
    return entries_ && std::any_of(entries_->begin(), entries_->end(), [&](const Entry& e) {
               return e.type == type && e.listener;
           });
}

void EventDispatcher::call(Event& event, EventPhase phase) {
    std::shared_ptr<Entries> entries = entries_;
    if (!entries) return;
    event.phase_ = phase;
    event.currentTarget_ = this;
    for (const Entry& e : *entries) {
        // Capture listeners are called in the capture phase only, so those on the target itself
        // are passed over.
        if (!(e.type == event.type_) || e.fCapture != (phase == EventPhase::Capture)) continue;
        // The list was replaced during the walk. Ids decide, so a listener removed and added again
        // counts as new and waits for the next event, like others added meanwhile.
        if (entries != entries_ &&
            std::none_of(entries_->begin(), entries_->end(), [&](const Entry& now) { return now.id == e.id; })) {
            continue;  // removed by a listener before it
        }
        try {
            e.listener(event);
        } catch (const std::exception& error) {
            // A standard exception ends only the listener that threw it; the next ones are still
            // called.
            logError("Listener for \"" + event.type_.text() + "\": " + error.what());
        }
        if (event.fStoppedAtOnce_) return;
    }
}

bool EventDispatcher::dispatchEvent(Event& event) {
    // The route is fixed now and keeps its objects: one that a listener removes still gets the event.
    Ref<EventDispatcher> keep(this);
    std::vector<Ref<EventDispatcher>> parents;
    for (EventDispatcher* p = eventParent(); p; p = p->eventParent()) {
        if (p->entries_) parents.emplace_back(p);
    }
    event.target_ = keep;
    // Cleared here so that one event object can be dispatched again.
    event.fStopped_ = event.fStoppedAtOnce_ = event.fPrevented_ = false;
    // The nearest parent is first in the list, so capture runs through it backwards.
    for (std::size_t i = parents.size(); i-- > 0 && !event.fStopped_;) parents[i]->call(event, EventPhase::Capture);
    if (!event.fStopped_) call(event, EventPhase::Target);
    for (std::size_t i = 0; event.fBubbles_ && i < parents.size() && !event.fStopped_; ++i) {
        parents[i]->call(event, EventPhase::Bubble);
    }
    event.phase_ = EventPhase::None;
    event.currentTarget_ = nullptr;
    return !event.fPrevented_;
}

}  // namespace runtime
