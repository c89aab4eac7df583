#include "client/core/tweening/Steps.h"

#include "client/core/time/FrameTick.h"
#include "runtime/Clock.h"

namespace zantalia {

static std::vector<runtime::Ref<Stepping>>& runningSteps() {
    static std::vector<runtime::Ref<Stepping>> running;  // an empty one ended during a walk
    return running;
}

void Steps::start(Stepping* stepping) {
    FrameTick::start();
    if (!isRunning(stepping)) runningSteps().emplace_back(stepping);
}

void Steps::stop(Stepping* stepping) {
    for (runtime::Ref<Stepping>& running : runningSteps()) {
        if (running == stepping) {
            runtime::Ref<Stepping> last = std::exchange(running, nullptr);
            return;
        }
    }
}

bool Steps::isRunning(const Stepping* stepping) {
    return std::any_of(runningSteps().begin(), runningSteps().end(), [&](auto& r) { return r.get() == stepping; });
}

void Steps::runAll() {
    double now = runtime::Clock::now();
    // What starts during the walk takes its first step on the next tick.
    std::size_t count = runningSteps().size();
    for (std::size_t i = 0; i < count; ++i) {
        runtime::Ref<Stepping> stepping = runningSteps()[i];
        if (!stepping) continue;
        bool fGoesOn = false;
        FrameTick::callSafely([&] { fGoesOn = stepping->step(now); });
        // It may have started anew at the end of its run: then it stands there again.
        if (!fGoesOn && i < runningSteps().size() && runningSteps()[i] == stepping) runningSteps()[i] = nullptr;
    }
    std::erase(runningSteps(), nullptr);
}

void Steps::reset() { auto running = std::exchange(runningSteps(), {}); }

}  // namespace zantalia
