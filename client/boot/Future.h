#pragma once

namespace zantalia {

// The developer and tester switch, off in normal play. Fixed once the host description has been read.
class Future {
public:
    static bool fEnabled() { return fEnabled_; }
    static bool fFixed() { return fFixed_; }
    // Start-up only; without effect once the switch is fixed.
    static void setFEnabled(bool fEnabled) {
        if (!fFixed_) fEnabled_ = fEnabled;
    }
    static void fix() { fFixed_ = true; }
    static void reset() { fEnabled_ = fFixed_ = false; }

private:
    static inline bool fEnabled_ = false;
    static inline bool fFixed_ = false;
};

}  // namespace zantalia
