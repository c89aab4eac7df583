#include "client/profile/FamilyRequests.h"

#include "client/boot/Interface.h"
#include "client/model/CacheFamily.h"
#include "client/protocol/PlainMessages.h"
#include "client/shell/ServerNews.h"

namespace zantalia {

constinit const KfamilyAction KfamilyAction::Unknown{-1};
constinit const KfamilyAction KfamilyAction::SendingRequest{1};
constinit const KfamilyAction KfamilyAction::ReplyYes{2};
constinit const KfamilyAction KfamilyAction::ReplyNo{3};
constinit const KfamilyAction KfamilyAction::DropChild{4};
constinit const KfamilyAction KfamilyAction::DropParent{5};

const KfamilyAction& KfamilyAction::fromDbvalue(int dbvalue) {
    return lookup<KfamilyAction>(dbvalue, {&Unknown, &SendingRequest, &ReplyYes, &ReplyNo, &DropChild, &DropParent});
}

SreqChangeMark::SreqChangeMark(int useridFrom, int useridTo, int ktagmark, bool fSet)
    : SreqFor(MsgTag::kTagMessageChangeMark, Ksocket::Info, fSet ? Repeat::Never : Repeat::UntilSent) {
    write(ChangeMark(useridFrom, useridTo, ktagmark, fSet));
}

// Whoever asks or says yes waits for the answer, and hears at once when he can't have it.
static bool fAwaits(const KfamilyAction& action) {
    return &action == &KfamilyAction::SendingRequest || &action == &KfamilyAction::ReplyYes;
}

SreqChildRequest::SreqChildRequest(int useridOther, const KfamilyAction& kfamilyaction)
    : SreqFor(
          MsgTag::kTagMessageChildRequest, Ksocket::Info, fAwaits(kfamilyaction) ? Repeat::Never : Repeat::UntilSent) {
    write(ChildRequest(useridOther, kfamilyaction.dbvalue()));
}

SreqGetFamily::SreqGetFamily(int userid)
    : SreqFor(MsgTag::kTagMessageGetFamily, Ksocket::Info, Repeat::AfterReconnect) {
    write(GetFamily(userid));
}

// A letter may tell that somebody has joined.
static const ServerNews::Entry kLetter(MsgTag::kTagMessageInbox, [](Shell&, const MessageBody&) {
    CacheFamily::removeFamily(Interface::userID());
});

SretvalGetFamily::SretvalGetFamily(Sreq& sreq, const MessageBody& body) : SretvalOf(sreq, body) {
    CacheFamily::add(userid, Ref<Sretval>(this));
}

}  // namespace zantalia
