#pragma once
#include "client/protocol/Fields.h"

namespace zantalia {
inline namespace messages {

// Who may do something to the player: numbers of Player.
RECORD(RightChange, (int, permission, kTagCategory), (int, access, kTagValue))
RECORD(UserRightsWish, (std::string, password, kTagPassword), (int, userid, kTagUser),
       (std::optional<RightChange>, change, kTagUpdate))
RECORD(NameReply, (bool, fAccepted, kTagStatus), (int, result, kTagResult))
RECORD(CouponReply, (bool, fAccepted, kTagStatus), (std::string, message, kTagText))  // for the player, as it is
RECORD(SecretQuestion, (int, action, kTagAction), (std::string, question, kDBQuestion),
       (std::string, answer, kDBAnswer))

}  // namespace messages
}  // namespace zantalia
