#include "client/assets/LoadAgain.h"

#include "client/core/helpers/Delayer.h"
#include "client/protocol/ClientSocket.h"

namespace zantalia {

bool LoadAgain::later(const runtime::Callback<void()>& load) {
    constexpr double kPause = 1000;
    const ClientSocket* line = ClientSocket::getInfoMaster();
    if (!line || line->getState() == ClientSocket::ACCEPTED) return false;
    Delayer::call(kPause, load);
    return true;
}

}  // namespace zantalia
