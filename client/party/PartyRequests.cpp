#include "client/party/PartyRequests.h"

#include "client/diag/Output.h"

namespace zantalia {

SreqHostParty::SreqHostParty(Action kaction, Long eventid, bool fGemsRequired)
    : SreqFor(MsgTag::kTagMessageHostParty, Ksocket::Town, repeatIf(kaction == KactionStartHosting)) {
    HostPartyWish wish{int(kaction)};
    if (kaction == KactionStartHosting) {
        wish.eventid = eventid;
    } else {
        wish.fGemsRequired = fGemsRequired;
    }
    write(wish);
}

const Kpartyroom* SretvalPartyBouncer::kpartyroom() const {
    if (type == kMainRoom) return &Kpartyroom::Main;
    if (type == kOtherRoom) return &Kpartyroom::fromValue(room);
    if (type != 0) Output::error("Could not properly parse party room");
    return nullptr;
}

SreqPartyBouncer::SreqPartyBouncer(Action kaction, std::optional<int> gemPrice)
    : SreqFor(MsgTag::kTagMessagePartyBouncer, Ksocket::Town, Repeat::AfterReconnect) {  // he pays once
    write(BouncerWish(int(kaction), gemPrice));
}

SreqUserEventList::SreqUserEventList(int cpartyinfoMaxToReturn)
    : SreqFor(MsgTag::kTagMessageUserEventList, Ksocket::Info, Repeat::AfterReconnect) {
    write(UserEventList(cpartyinfoMaxToReturn));
}

}  // namespace zantalia
