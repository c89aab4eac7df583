// Who has been outbid may be anywhere in town, and can still bid again.
#include <set>

#include "client/core/PlayerReset.h"
#include "client/model/CacheAuctions.h"
#include "client/model/Mcache.h"
#include "client/model/Pcache.h"
#include "client/protocol/MessageBody.h"
#include "client/shell/ServerNews.h"
#include "client/shell/Shell.h"
#include "client/shell/Toast.h"

namespace zantalia {

// The auctions at which the player bids the most.
static std::set<Long>& leads() {
    static auto& auctions = *new std::set<Long>;
    return auctions;
}
static const PlayerReset::Entry kForgetLeads([] { leads().clear(); });

static void tellOutbid(Shell& shell, const AuctionRecord& auction) {
    const auto isTrue = [id = auction.auctionid] {
        const Auction* now = CacheAuctions::getAuction(id);
        return now && now->getMillisecondsLeft() > 0 && !leads().contains(id);
    };
    Mcache::getItemInfo({auction.itemid}, {&shell, [&shell, isTrue](ParamsGetItemInfo* info) {
                                               if (!info || !info->item()) return;
                                               shell.showToasterMessage(
                                                   {.text = LS("toaster.outbid", info->item()->getName()),
                                                    .link = "shop/auction",
                                                    .priority = 1,
                                                    .isTrue = isTrue});
                                           }});
}

static const ServerNews::Entry kBids(MsgTag::kTagMessageGetAuctions, [](Shell& shell, const MessageBody& body) {
    for (const AuctionRecord& one : readRecord<AuctionList>(body).all.list) {
        if (one.bidder == Pcache::useridMe()) {
            leads().insert(one.auctionid);
        } else if (leads().erase(one.auctionid) && one.status == Kaucstatus::Started.value()) {
            tellOutbid(shell, one);
        }
    }
});

}  // namespace zantalia
