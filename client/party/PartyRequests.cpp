#include "client/party/PartyRequests.h"

#include "client/diag/Output.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

SreqHostParty::SreqHostParty(Action kaction, Long eventid, bool fGemsRequired)
    : SreqFor(MsgTag::kTagMessageHostParty, Ksocket::Town) {
    msg().addInteger(Tag::kTagAction, int(kaction));
    if (kaction == KactionStartHosting) {
        msg().addLong(Tag::kDBEventID, eventid);
    } else {
        msg().addBoolean(Tag::kDBGemsRequired, fGemsRequired);
    }
}

static const Kpartyroom* readPartyRoom(const MessageBody& body) {
    constexpr int kMain = 1, kOther = 2;
    if (!body.fHasField(Tag::kDBType)) return nullptr;
    const int type = body.getInteger(Tag::kDBType);
    if (type == kMain) return &Kpartyroom::Main;
    if (type == kOther) return &Kpartyroom::fromValue(body.getInteger(Tag::kDBRoom));
    Output::error("Could not properly parse party room");
    return nullptr;
}

SretvalPartyBouncer::SretvalPartyBouncer(Sreq& sreq, MessageBody& body)
    : Sretval(sreq),
      kaction(body.getInteger(Tag::kTagAction)),
      kserror(body.getKserror()),
      kpartyroom(readPartyRoom(body)),
      gemEntryFee(body.getInteger(Tag::kDBGems)),
      cPartyPasses(body.getInteger(Tag::kDBCount)),
      gemPartyPassTotal(body.getInteger(Tag::kDBPartyPasses)) {
    const MessageBody* fee = body.getChildByTag(Tag::kDBItems);
    if (gemEntryFee <= 0 || !fee) return;
    itemidEntryFee = fee->getInteger(Tag::kDBItemID);
    citemEntryFee = fee->getInteger(Tag::kDBCount);
    nameEntryFee = LS(fee->getString(Tag::kDBName));
    urlEntryFee = fee->getString(Tag::kDBItemURL);
}

SreqPartyBouncer::SreqPartyBouncer(Action kaction, std::int32_t gemPrice)
    : SreqFor(MsgTag::kTagMessagePartyBouncer, Ksocket::Town, repeatIf(kaction == KactionWantsToEnter)) {
    msg().addInteger(Tag::kTagAction, int(kaction));
    if (kaction == KactionAgreesToFee) msg().addInteger(Tag::kDBGems, gemPrice);
}

SretvalUserEventList::SretvalUserEventList(Sreq& sreq, MessageBody& body)
    : Sretval(sreq),
      dateNow(body.getDate(Tag::kTagTime).value_or(0)),
      gemPartyPassPlayer(body.getInteger(Tag::kDBPartyPasses)) {
    for (MessageBody* child : body.children()) rgpartyinfo.push_back(child->share());
}

SreqUserEventList::SreqUserEventList(std::int32_t cpartyinfoMaxToReturn)
    : SreqFor(MsgTag::kTagMessageUserEventList, Ksocket::Info, Repeat::AfterReconnect) {
    write(UserEventList(cpartyinfoMaxToReturn));
}

}  // namespace zantalia
