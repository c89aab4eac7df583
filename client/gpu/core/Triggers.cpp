/*
 * Runs the listeners of one trigger as soon as it fires; unlike a property change, a fire from
 * within a listener is not queued but runs nested.
 */
#include "client/gpu/core/Triggers.h"

#include "client/core/time/FrameTick.h"

namespace zantalia {

static void checkTrigger(int trig) {
    if (trig >= 0) {
        throw std::out_of_range("Trigger is out of range.  Most likely a non-trigger has been passed in by mistake.");
    }
}

void Triggers::fire(int trig) {
    checkTrigger(trig);
    // Keeps the owner alive for the walk, as listeners are handed a reference to it.
    runtime::Ref<Shared> keep(owner_);
    entries_.walk([&](const auto& entry) {
        if (entry.id == trig) FrameTick::callSafely([&] { entry.function(*owner_); });
    });
}

void Triggers::addFunction(int trig, Function listener, bool fFireListener) {
    checkTrigger(trig);
    if (entries_.add({trig, listener}) && fFireListener) listener(*owner_);
}

bool Triggers::removeFunction(int trig, const Function& listener) {
    checkTrigger(trig);
    return entries_.remove(trig, listener);
}

// An entry whose listener has died does not count, though it may still be in the list.
bool Triggers::fHasTrigListener(int trig) const {
    return entries_.has([&](const auto& entry) { return entry.id == trig && entry.function; });
}

}  // namespace zantalia
