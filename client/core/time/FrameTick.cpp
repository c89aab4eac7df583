/*
 * Drives the client's frame work from a single callback of the runtime loop. Each tick runs the
 * delayed calls first, then the steps, then the two lists of frame functions, with callSafely as
 * the shared guard around single calls.
 */
#include "client/core/time/FrameTick.h"

#include "client/core/time/Delayer.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/core/tweening/Steps.h"
#include "client/diag/Debugging.h"
#include "client/diag/Output.h"
#include "runtime/Loop.h"

namespace zantalia {

void FrameTick::start() {
    static bool fStarted = false;
    // Callers may start this repeatedly; only the first call registers the tick.
    if (std::exchange(fStarted, true)) return;
    runtime::Loop::get().setTick(run);
}

void FrameTick::run() {
    // The batch comes first, so whatever a later stage queues for the next frame does wait for it.
    Delayer::runBatch();
    Delayer::runDue();
    Steps::runAll();
    EnterFrameHelper::functions().run();
    HelperEnterFrame::functions().run();
}

bool FrameTick::callSafely(const std::function<void()>& function, bool fLogOnce) {
    if (Debugging::fDisableFinallyAndCatchStatements()) {
        function();
        return true;
    }
    try {
        function();
        return true;
    } catch (const std::exception& error) {
        Output::warn(error.what(), false, fLogOnce);
        return false;
    }
}

// Empties the stores but leaves the loop's tick in place, so work added afterwards runs without a
// new registration.
void FrameTick::reset() {
    Delayer::reset();
    Steps::reset();
    EnterFrameHelper::reset();
    HelperEnterFrame::functions().clear();
}

}  // namespace zantalia
