#include "client/protocol/Reconnector.h"

#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace zantalia {

bool Reconnector::wait() {
    static constexpr double seconds[] = {2, 4, 8, 16, 30};
    stop();
    if (tries_ >= int(std::size(seconds))) return false;
    call_ = runtime::Loop::get().callAt(runtime::Clock::now() + 1000 * seconds[tries_++], {this, &Reconnector::due});
    return true;
}

void Reconnector::due() {
    call_ = 0;
    tryAgain_();
}

void Reconnector::stop() {
    if (call_) runtime::Loop::get().cancel(std::exchange(call_, 0));
}

void Reconnector::reset() {
    stop();
    tries_ = 0;
}

}  // namespace zantalia
