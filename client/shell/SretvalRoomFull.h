#pragma once
#include "client/protocol/MessageBody.h"

namespace zantalia {

// Whether a room has space left. Read from a reply that the shell asked for itself.
struct SretvalRoomFull {
    explicit SretvalRoomFull(const MessageBody& body);

    Kserror kserror;
    std::int32_t cplayerCurrent, cplayerTotal;
    bool fhostPresent;
    Long eventidRequested;
    std::int32_t placeidRequested = 0, owneridRequested = 0;
};

}  // namespace zantalia
