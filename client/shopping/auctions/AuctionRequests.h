#pragma once
#include "client/model/CacheAuctions.h"
#include "client/model/Item.h"
#include "client/protocol/PlainMessages.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

// The answers fill CacheAuctions.
class SretvalGetAuctions : public Sretval {
public:
    SretvalGetAuctions(Sreq& sreq, const MessageBody& body) : Sretval(sreq) {
        CacheAuctions::updateAuctionsFromMessage(body);
    }
};
class SreqGetAuctions : public SreqFor<SretvalGetAuctions> {
public:
    SreqGetAuctions() : SreqFor(MsgTag::kTagMessageGetAuctions, Ksocket::Info, Repeat::AfterReconnect) {}
};

class SretvalGetPlayersBids : public Sretval {
public:
    SretvalGetPlayersBids(Sreq& sreq, const MessageBody& body) : Sretval(sreq) {
        CacheAuctions::updateAuctionBids(body);
    }
};
class SreqGetPlayersBids : public SreqFor<SretvalGetPlayersBids> {
public:
    SreqGetPlayersBids() : SreqFor(MsgTag::kTagMessageGetPlayersBids, Ksocket::Info, Repeat::AfterReconnect) {}
};

// What comes up next.
using SretvalGetWishedForItems = SretvalOf<UpcomingItems>;
class SreqGetWishedForItems : public SreqFor<SretvalGetWishedForItems> {
public:
    SreqGetWishedForItems() : SreqFor(MsgTag::kTagMessageGetWishedForItems, Ksocket::Info, Repeat::AfterReconnect) {}
};

using SretvalAuctionBid = SretvalOf<AuctionBidReply>;
// Bids up to that much.
class SreqAuctionBid : public SreqFor<SretvalAuctionBid> {
public:
    SreqAuctionBid(int valueBid, Long idAuction, int idCurrency)
        : SreqFor(MsgTag::kTagMessageAuctionBid, Ksocket::Info) {
        write(AuctionBid(valueBid, idAuction, idCurrency));
    }
};

}  // namespace zantalia
