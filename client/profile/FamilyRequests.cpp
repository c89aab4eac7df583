#include "client/profile/FamilyRequests.h"

#include "client/boot/Interface.h"
#include "client/model/CacheFamily.h"
#include "client/protocol/PlainMessages.h"
#include "client/shell/ServerNews.h"

namespace zantalia {

using runtime::make;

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
    : SreqFor(MsgTag::kTagMessageChangeMark, Ksocket::Info) {
    write(ChangeMark(useridFrom, useridTo, ktagmark, fSet));
}

SreqChildRequest::SreqChildRequest(int useridOther, const KfamilyAction& kfamilyaction)
    : SreqFor(MsgTag::kTagMessageChildRequest, Ksocket::Info) {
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

static void addChildren(const MessageBody& body, Friend::List& children) {
    for (const MessageBody* child : body.children()) {
        if (child->getTag() != Tag::kDBChild) continue;
        children.push_back(make<Friend>(readRecord<FriendRecord>(*child)));
    }
}

SretvalGetFamily::SretvalGetFamily(Sreq& sreq, const MessageBody& body)
    : Sretval(sreq), userid(body.getInteger(Tag::kDBUserId)) {
    addChildren(body, rgfriendChildren);
    if (const MessageBody* parent = body.getChildByTag(Tag::kDBParent)) {
        useridParent = parent->getInteger(Tag::kDBUserId);
        addChildren(*parent, rgfriendParentChildren);
    }
    if (const MessageBody* spouse = body.getChildByTag(Tag::kDBSpouse)) {
        useridSpouse = spouse->getInteger(Tag::kDBUserId);
        addChildren(*spouse, rgfriendSpouseChildren);
        if (const MessageBody* parent = spouse->getChildByTag(Tag::kDBParent)) {
            useridSpouseParent = parent->getInteger(Tag::kDBUserId);
            addChildren(*parent, rgfriendSpouseParentChildren);
        }
    }
    CacheFamily::add(userid, Ref<Sretval>(this));
}

}  // namespace zantalia
