#pragma once
#include "client/core/helpers/Kenum.h"
#include "client/model/FriendMessages.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

class KfamilyAction : public Kenum {
public:
    constexpr KfamilyAction(int dbvalue) : Kenum(std::int64_t(dbvalue)) {}
    static const KfamilyAction Unknown, SendingRequest, ReplyYes, ReplyNo, DropChild, DropParent;
    static const KfamilyAction& fromDbvalue(int dbvalue);
    int dbvalue() const { return int(number()); }
};

using SretvalChangeMark = SretvalOf<StatusReply>;
using SretvalChildRequest = SretvalOf<StatusReply>;

// Gives somebody a mark (1 is the heart), or takes it back.
class SreqChangeMark : public SreqFor<SretvalChangeMark> {
public:
    SreqChangeMark(int useridFrom, int useridTo, int ktagmark, bool fSet = true);
};

// Asks somebody to be one's child, or answers that.
class SreqChildRequest : public SreqFor<SretvalChildRequest> {
public:
    SreqChildRequest(int useridOther, const KfamilyAction& kfamilyaction);
};

// The cache keeps it.
class SretvalGetFamily : public SretvalOf<Family> {
public:
    SretvalGetFamily(Sreq& sreq, const MessageBody& body);
};
class SreqGetFamily : public SreqFor<SretvalGetFamily> {
public:
    explicit SreqGetFamily(int userid);
};

}  // namespace zantalia
