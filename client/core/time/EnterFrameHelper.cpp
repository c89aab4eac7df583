/*
 * Keeps lists of functions to run on each frame tick and lets them change while they run. Adding
 * starts the frame tick, which later calls run on each list. Removal only empties a slot, and run
 * sweeps out the empty ones at its end.
 */
#include "client/core/time/EnterFrameHelper.h"

#include "client/core/time/FrameTick.h"
#include "client/diag/Output.h"

namespace zantalia {

void FrameFunctions::addListener(const Function& function, bool fGiveWarning) {
    FrameTick::start();
    // A function already in the list is not added again, so it runs once per tick however often it
    // is registered.
    if (function && std::find(functions_.begin(), functions_.end(), function) == functions_.end()) {
        functions_.push_back(function);
    } else if (fGiveWarning) {
        Output::warn("EnterFrameHelper::addListener() was passed a function that is already registered");
    }
}

void FrameFunctions::removeListener(const Function& function, bool fGiveWarning) {
    auto found = function ? std::find(functions_.begin(), functions_.end(), function) : functions_.end();
    if (found != functions_.end()) {
        *found = nullptr;
    } else if (fGiveWarning && function) {  // one whose owner is going leaves by itself
        Output::warn("EnterFrameHelper::removeListener() was passed a function that is not in the list of listeners");
    }
}

// Keeps the slots, because a listener may call this while run is walking over them by index.
void FrameFunctions::clear() { std::fill(functions_.begin(), functions_.end(), nullptr); }

void FrameFunctions::run() {
    // The walk goes down from the size at the start, so a listener added meanwhile lands behind it
    // and first runs on the next tick.
    for (std::size_t i = functions_.size(); i-- > 0;) {
        if (!functions_[i]) continue;
        // The copy is needed because the call may empty this slot or make the vector reallocate.
        Function function = functions_[i];
        FrameTick::callSafely([&] { function(); }, true);
    }
    // Also drops callbacks that became empty because their owner is gone.
    std::erase_if(functions_, [](const Function& function) { return !function; });
}

FrameFunctions& EnterFrameHelper::functions() {
    static FrameFunctions functions;
    return functions;
}

FrameFunctions& HelperEnterFrame::functions() {
    static FrameFunctions functions;
    return functions;
}

}  // namespace zantalia
