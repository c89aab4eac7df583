#pragma once

namespace zantalia {

// Switches of the GPU side's diagnostics.
class Debugging {
public:
    // In developer mode faults raise errors, and errors of callbacks are not caught.
    static bool fDevDebugMode();
    static bool fThrowExceptionOnOutputError() { return fDevDebugMode(); }
    static bool fDisableFinallyAndCatchStatements() { return fDevDebugMode(); }
    static bool fEnableCallstackLocationTracking() { return fDevDebugMode() && fAllowCallstackLocationTracking; }

    static inline bool fAllowCallstackLocationTracking = false;
    static inline bool fEnableAssertsOnFutureFlagFalse = true;
    static inline bool fLogLoading = false;
    static inline bool fLogHttpRequests = true;
};

}  // namespace zantalia
