#include "client/profile/ProfileMessageHandler.h"

#include "client/protocol/ClientSocket.h"

namespace zantalia {

ProfileMessageHandler::ProfileMessageHandler(Profile& profile, Accepted onAcceptedConnection)
    : InfoMessageHandler(nullptr, std::move(onAcceptedConnection)), profile(profile) {}

void ProfileMessageHandler::close() {
    if (getSocket()) getSocket()->quit();
}

}  // namespace zantalia
