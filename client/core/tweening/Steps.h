#pragma once
#include "runtime/Ref.h"

namespace zantalia {

// Something that moves with time, a step each frame tick.
class Stepping {
public:
    virtual ~Stepping() = default;
    // False when it has ended.
    virtual bool step(double now) = 0;
};

// What moves at present, kept alive until it has ended.
class Steps {
public:
    // Milliseconds that sums of times may be off: what is due on a tick comes on that tick.
    static constexpr double rounding = 1e-6;
    static void start(Stepping* stepping);
    static void stop(Stepping* stepping);
    static bool isRunning(const Stepping* stepping);
    static void runAll();
    static void reset();
};

}  // namespace zantalia
