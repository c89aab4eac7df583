/*
 * Decides whether a failed request gets another try, and schedules it. With a working line, or
 * none, the first failure starts a span: failing first at 5000, a file is tried again at 24000 but
 * given up at 25000.
 */
#include "client/assets/LoadAgain.h"

#include "client/core/time/Delayer.h"
#include "client/protocol/ClientSocket.h"
#include "runtime/Clock.h"

namespace zantalia {

bool LoadAgain::later(int status, const runtime::Callback<void()>& load) {
    constexpr double kPause = 1000, kUnnoticed = 20000;
    const ClientSocket* line = ClientSocket::getInfoMaster();
    if (line && line->getState() != ClientSocket::ACCEPTED) {
        failedAt_.reset();
    } else {
        const double now = runtime::Clock::now();
        if (!failedAt_) failedAt_ = now;
        const bool fRefused = status >= 400 && status < 500;
        if (fRefused || now - *failedAt_ >= kUnnoticed) return false;
    }
    Delayer::call(kPause, load);
    return true;
}

}  // namespace zantalia
