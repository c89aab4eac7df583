#include "client/assets/LoadAgain.h"

#include <utility>

#include "client/core/helpers/Delayer.h"
#include "client/protocol/ClientSocket.h"
#include "runtime/HttpRequest.h"

namespace zantalia {

bool LoadAgain::later(const runtime::Callback<void()>& load, bool fOnceMore) {
    constexpr double kPause = 1000;
    const ClientSocket* line = ClientSocket::getInfoMaster();
    if (!line || (!fOnceMore && line->getState() == ClientSocket::ACCEPTED)) return false;
    Delayer::call(kPause, load);
    return true;
}

bool LoadAgain::later(const runtime::HttpRequest& failed, const runtime::Callback<void()>& load) {
    return later(load, failed.status() == 0 && !std::exchange(fTriedTwice_, true));
}

}  // namespace zantalia
