#include "client/protocol/Reconnector.h"

#include <algorithm>
#include <cmath>

#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace zantalia {

bool Reconnector::wait(bool fNobodyLooks) {
    constexpr double kLongest = 8;
    constexpr int kSlowFrom = 3;
    stop();
    if (fNobodyLooks) tried_ = std::min(tried_, kSlowFrom);
    if (tried_ >= tries_) return false;
    const double seconds = std::min(kLongest, std::exp2(++tried_));
    call_ = runtime::Loop::get().callAt(runtime::Clock::now() + 1000 * seconds, {this, &Reconnector::due});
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
    tried_ = 0;
}

}  // namespace zantalia
