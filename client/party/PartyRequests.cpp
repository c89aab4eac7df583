#include "client/party/PartyRequests.h"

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
    return type == kMainRoom ? &Kpartyroom::Main : type == kOtherRoom ? &Kpartyroom::fromValue(room) : nullptr;
}

SreqPartyBouncer::SreqPartyBouncer(Action kaction, std::optional<int> gemPrice)
    : SreqFor(MsgTag::kTagMessagePartyBouncer, Ksocket::Town, Repeat::AfterReconnect) {  // he pays once
    write(BouncerWish(int(kaction), gemPrice));
}

SreqUserEventList::SreqUserEventList(std::int32_t cpartyinfoMaxToReturn)
    : SreqFor(MsgTag::kTagMessageUserEventList, Ksocket::Info, Repeat::AfterReconnect) {
    write(UserEventList(cpartyinfoMaxToReturn));
}

}  // namespace zantalia
