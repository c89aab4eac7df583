/*
 * Delivers property changes to registered listeners one change at a time. A change goes straight
 * out, waits in pending_ if a delivery is running, or is merged into paused_ while dispatch is
 * paused; resuming sends the merged ones through the same firing methods. The delivering flag is
 * what tells a nested change to queue.
 */
#include "client/gpu/core/Listeners.h"

#include <typeinfo>

#include "client/core/helpers/HelperStackTrace.h"
#include "client/core/time/FrameTick.h"
#include "client/diag/Output.h"

namespace zantalia {

static const char kBusy[] = "Sorry we don't currently support this while calling our listeners.";

static void checkProperty(int prop) {
    if (prop >= 0) {
        throw std::out_of_range("Prop is out of range.  Most likely a non-prop has been passed in by mistake.");
    }
}

void Listeners::fireChange(int prop, Value valueOld, Value valueNew) {
    checkProperty(prop);
    if (valueOld == valueNew) return;
    Change change{prop, std::move(valueOld), std::move(valueNew)};
    // Checked before the empty list, so a change made while paused is kept for listeners that are
    // added before the resume.
    if (pauseCount_ > 0) return keepWhilePaused(std::move(change));
    if (entries_.list().length() == 0) return;
    if (fDelivering_) {
        pending_.push_back(std::move(change));
        return;
    }
    // Holds the owner until the queue has been worked off, in case a listener lets go of the last
    // other reference to it.
    runtime::Ref<Shared> keep(owner_);
    deliver(change);
    deliverPending();
}

void Listeners::fireGlobalRefresh() {
    if (pauseCount_ > 0) return keepWhilePaused({propGlobal, {}, {}, true});
    if (entries_.list().length() == 0) return;
    if (fDelivering_) throw std::logic_error("Sorry but this case isn't handled yet.");
    runtime::Ref<Shared> keep(owner_);
    deliver({propGlobal, {}, {}, true});
    deliverPending();
}

void Listeners::deliver(const Change& change) {
    // Clears the flag on every way out, exceptions included; left set, later changes would only
    // queue up.
    struct Delivering {
        bool& flag;
        explicit Delivering(bool& f) : flag(f) { flag = true; }
        ~Delivering() { flag = false; }
    } delivering(fDelivering_);
    PropertyChange heard{owner_, change.prop, change.valueOld, change.valueNew};
    entries_.walk([&](const auto& entry) {
        // A refresh skips detailed listeners, as it has no old or new value to give them. An
        // ordinary change reaches the global listeners and those of its own property.
        bool fHears = change.fGlobalRefresh ? entry.id == propGlobal && !entry.fDetailed
                                            : entry.id == propGlobal || entry.id == change.prop;
        if (fHears) FrameTick::callSafely([&] { entry.function(heard); });
    });
}

void Listeners::deliverPending() {
    while (!pending_.empty() && pauseCount_ == 0) {
        Change change = std::move(pending_.front());
        pending_.pop_front();
        deliver(change);
    }
}

void Listeners::keepWhilePaused(Change change) {
    for (Change& kept : paused_) {
        if (kept.prop == change.prop && kept.fGlobalRefresh == change.fGlobalRefresh) {
            // The first old value stays and the newest new value wins: 1 to 2, then 2 to 5, is
            // resumed as 1 to 5. A return to 1 becomes 1 to 1, which fireChange drops.
            kept.valueNew = std::move(change.valueNew);
            return;
        }
    }
    paused_.push_back(std::move(change));
}

void Listeners::addFunction(int prop, Function function, bool fDetailed, bool fFireListener) {
    checkProperty(prop);
    // Looks across all properties: a function must be plain everywhere or detailed everywhere.
    if (entries_.has([&](const auto& e) { return e.function == function && e.fDetailed != fDetailed; })) {
        throw std::logic_error("fDetailedCallback mismatch for function");
    }
    entries_.add({prop, function, fDetailed});
    if (fFireListener) function({owner_, prop, {}, {}});
}

bool Listeners::removeFunction(int prop, const Function& function) {
    checkProperty(prop);
    return entries_.remove(prop, function);
}

void Listeners::pauseDispatch() {
    if (pauseCount_ == 0 && fDelivering_) throw std::logic_error(kBusy);
    ++pauseCount_;
}

void Listeners::resumeDispatch() {
    if (pauseCount_ <= 0) throw std::logic_error("pauseDispatch/resumeDispatch mismatch");
    if (--pauseCount_ > 0) return;
    for (Change& change : std::exchange(paused_, {})) {
        if (change.fGlobalRefresh) {
            fireGlobalRefresh();
        } else {
            fireChange(change.prop, std::move(change.valueOld), std::move(change.valueNew));
        }
    }
}

void Listeners::debugTrace() const {
    auto nameOf = [](const Shared* object) { return object ? readableName(typeid(*object).name()) : "nobody"; };
    std::string text = "Listeners for " + nameOf(owner_);
    for (const auto& entry : entries_.list().values()) {
        const std::string prop = entry.id == propGlobal ? "all" : std::to_string(entry.id);
        text += "\n" + prop + ": " + (entry.function ? nameOf(entry.owner()) : "gone");
    }
    Output::trace(text);
}

void Listeners::dispose() {
    entries_.dispose();
    // If a listener calls this during a delivery, the deliverPending loop finds nothing more to
    // send.
    pending_.clear();
}

}  // namespace zantalia
