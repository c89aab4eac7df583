#pragma once

namespace zantalia::gpu {

// The developer switch as the GPU side sees it. The shell copies it from the one of the start-up.
class Future {
public:
    static bool fEnabled() { return fEnabled_; }
    static bool fInit() { return fInit_; }
    static void setEnabledDoNotCall(bool fEnabled) {
        fEnabled_ = fEnabled;
        fInit_ = true;
    }
    static void reset() { fEnabled_ = fInit_ = false; }

private:
    static inline bool fEnabled_ = false;
    static inline bool fInit_ = false;
};

}  // namespace zantalia::gpu
