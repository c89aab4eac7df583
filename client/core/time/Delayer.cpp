/*
 * Holds functions until a later frame tick, in two stores shared by the whole process: a queue for
 * the next tick and a map ordered by due time. Adding to either starts the frame tick, which then
 * calls runBatch and runDue. Both take an entry out of its store before calling it, so a function
 * may queue more work or reset everything.
 */
#include "client/core/time/Delayer.h"

#include <deque>

#include "client/core/text/HelperNumber.h"
#include "client/core/time/FrameTick.h"
#include "client/core/tweening/Steps.h"
#include "client/diag/Output.h"
#include "runtime/Clock.h"

namespace zantalia {

namespace {

struct PendingCall : runtime::Shared, Cancellable {
    explicit PendingCall(std::function<void()> f) : function(std::move(f)) {}
    // Cancelling empties the function and frees what it holds; the entry itself stays in the map
    // until due, when runDue skips it.
    void cancel() override { function = nullptr; }
    std::function<void()> function;
};

std::deque<std::function<void()>>& nextBatch() {
    static std::deque<std::function<void()>> batch;
    return batch;
}

// Keyed by due time in milliseconds. Entries with the same time keep the order in which they were
// added.
std::multimap<double, Ref<PendingCall>>& pendingCalls() {
    static std::multimap<double, Ref<PendingCall>> calls;
    return calls;
}

}  // namespace

bool Delayer::accepts(bool fFunction) {
    if (!fFunction) Output::warn("Delayer.nextFrame() told to add a Function that's not a Function. funct = null");
    return fFunction;
}

// Whose owner has gone is left out; one that never was is a mistake.
void Delayer::nextFrame(const Callback<void()>& function) {
    // The first test refuses a callback that was never given and warns; the second silently drops
    // one whose owner is gone.
    if (accepts(function != nullptr) && function) queue(function);
}

Ref<Cancellable> Delayer::call(double dtick, const Callback<void()>& function) {
    return accepts(function != nullptr) && function ? queueAt(dtick, function) : nullptr;
}

void Delayer::queue(std::function<void()> function) {
    FrameTick::start();
    nextBatch().push_back(std::move(function));
}

Ref<Cancellable> Delayer::queueAt(double dtick, std::function<void()> function) {
    if (dtick < 0) Output::error("Delayer received a dtick of < 0. dtick = " + HelperNumber::toText(dtick));
    // Written as a negation so that NaN also goes to the next frame instead of becoming a key that
    // breaks the map's order. A negative delay is reported but still runs.
    if (!(dtick > 1)) {
        queue(std::move(function));
        return nullptr;
    }
    FrameTick::start();
    auto call = runtime::make<PendingCall>(std::move(function));
    pendingCalls().emplace(runtime::Clock::now() + dtick, call);
    return call;
}

void Delayer::runBatch() {
    // The count is fixed at the start, so functions queued during the batch wait for the next
    // tick. The test for empty is needed because a function may call reset.
    for (std::size_t count = nextBatch().size(); count > 0 && !nextBatch().empty(); --count) {
        std::function<void()> function = std::move(nextBatch().front());
        nextBatch().pop_front();
        FrameTick::callSafely(function);
    }
}

void Delayer::runDue() {
    auto& calls = pendingCalls();
    // Read once, so time spent in the calls does not make further entries due in this pass.
    double now = runtime::Clock::now();
    while (!calls.empty() && calls.begin()->first <= now + Steps::rounding) {
        Ref<PendingCall> call = calls.begin()->second;
        calls.erase(calls.begin());
        // Emptying the shared call makes a later cancel do nothing, and the local copy keeps the
        // function alive if it cancels itself while running.
        std::function<void()> function = std::exchange(call->function, nullptr);
        if (function) FrameTick::callSafely(function);
    }
}

void Delayer::reset() {
    nextBatch().clear();
    pendingCalls().clear();
}

}  // namespace zantalia
