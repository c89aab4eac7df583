#pragma once
#include "client/protocol/InfoMessageHandler.h"

namespace zantalia {

class Profile;

// What the profile says to the game server, and hears from it.
class ProfileMessageHandler : public InfoMessageHandler {
public:
    ProfileMessageHandler(Profile& profile, Accepted onAcceptedConnection);

    void close();

private:
    Profile& profile;
};

}  // namespace zantalia
