#include "client/shell/SretvalRoomFull.h"

namespace zantalia {

SretvalRoomFull::SretvalRoomFull(const MessageBody& body)
    : kserror(body.getKserror()),
      cplayerCurrent(body.getInteger(Tag::kDBCount)),
      cplayerTotal(body.getInteger(Tag::kDBTotal)),
      fhostPresent(body.getBoolean(Tag::kDBHost)) {
    const MessageBody* asked = body.getChildByTag(Tag::kDBUserEvents);
    if (!asked) {
        kserror = Kserror::UnexpectedError;
        return;
    }
    eventidRequested = asked->getLong(Tag::kDBEventID);
    placeidRequested = asked->getInteger(Tag::kDBPlaceID);
    owneridRequested = asked->getInteger(Tag::kDBOwnerID);
}

}  // namespace zantalia
