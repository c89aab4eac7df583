#include "client/assets/LoadAgain.h"

#include "client/core/helpers/Delayer.h"
#include "client/protocol/ClientSocket.h"

namespace zantalia {

bool LoadAgain::isAway() {
    const ClientSocket* line = ClientSocket::getInfoMaster();
    return line && line->getState() != ClientSocket::ACCEPTED;
}

bool LoadAgain::later(const runtime::Callback<void()>& load) {
    constexpr double kPause = 1000;
    if (!isAway()) return false;
    Delayer::call(kPause, load);
    return true;
}

}  // namespace zantalia
