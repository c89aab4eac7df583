/*
 * Keeps the auctions the server last listed and merges each new list into them. Known auctions are
 * updated in place, new ones added and unlisted ones dropped, with events telling watchers about
 * it. Bid lists are applied separately and need the auctions to be there first, since a bid for an
 * unknown auction is logged and skipped.
 */
#include "client/model/CacheAuctions.h"

#include "client/boot/Interface.h"
#include "client/core/PlayerReset.h"
#include "client/diag/Output.h"
#include "client/protocol/MessageBody.h"
#include "runtime/Clock.h"

namespace zantalia {

namespace {

struct AuctionCache {
    std::vector<Ref<Auction>> auctions;
    bool fLoaded = false;
    Date dateNow = 0;
    double msStart = 0;
    Ref<runtime::EventDispatcher> events = runtime::make<runtime::EventDispatcher>();
};

AuctionCache& auctionCache() {
    static auto& cache = *new AuctionCache;
    return cache;
}

const PlayerReset::Entry kForgetAuctions(&CacheAuctions::reset);

}  // namespace

const std::vector<Ref<Auction>>* CacheAuctions::rgauction() {
    return auctionCache().fLoaded ? &auctionCache().auctions : nullptr;
}

Auction* CacheAuctions::getAuction(Long idAuction) {
    for (const Ref<Auction>& auction : auctionCache().auctions) {
        if (auction->idAuction() == idAuction) return auction.get();
    }
    return nullptr;
}

Date CacheAuctions::dateNow() { return auctionCache().dateNow; }
double CacheAuctions::msStart() { return auctionCache().msStart; }
runtime::EventDispatcher& CacheAuctions::events() { return *auctionCache().events; }

void CacheAuctions::updateAuctionsFromMessage(const MessageBody& msg) {
    AuctionCache& cache = auctionCache();
    const auto list = readRecord<AuctionList>(msg);
    // A list without a time leaves the old pair alone. Both values are taken together, so the
    // server's time can be carried forward by how far the clock has moved past msStart.
    if (list.now != Long()) {
        cache.dateNow = list.now.to64();
        cache.msStart = runtime::Clock::now();
    }
    // Everything in the first list is new, so neither event is raised for it.
    const bool fFirst = !std::exchange(cache.fLoaded, true);
    for (const AuctionRecord& record : list.all.list) {
        // Searches what this loop has added, too: an id listed twice updates one auction instead
        // of making a second.
        Auction* known = getAuction(record.auctionid);
        if (!known) {
            cache.auctions.push_back(Auction::fromRecord(record));
            if (!fFirst) cache.events->dispatchEvent(runtime::Event(NEW_AUCTION));
            continue;
        }
        // What is over never begins again.
        const Kaucstatus& status = known->isFinished() ? known->kaucstatus() : Kaucstatus::fromValue(record.status);
        known->updateData(record.bid, record.bidid, status, record.bidder, record.bidDate);
    }
    // An empty list drops every auction. A plain pointer from getAuction may end here, so keep a
    // Ref across lists.
    std::erase_if(cache.auctions, [&](const Ref<Auction>& one) {
        return !std::ranges::count(list.all.list, one->idAuction(), &AuctionRecord::auctionid);
    });
    if (!fFirst) cache.events->dispatchEvent(runtime::Event("change"));
}

void CacheAuctions::updateAuctionBids(const MessageBody& msg) {
    for (const Ref<Auction>& auction : auctionCache().auctions) auction->setCBid(0);
    for (const BidRecord& one : readRecord<BidList>(msg).bids) {
        if (one.userid != Interface::userID()) continue;
        Auction* auction = getAuction(one.auctionid);
        if (!auction) {
            Output::error("Auction doesn't exist for this bid, possibly need to request auctions first");
            continue;
        }
        // From -1, own bids of 50 and 80 leave a highest bid of 80 and a count of 2; a lower bid
        // is counted but does not replace the highest.
        if (one.most > auction->valueBidHighestMe()) auction->setValueBidHighestMe(one.most);
        auction->setCBid(auction->cBid() + 1);
    }
}

void CacheAuctions::reset() {
    auctionCache().auctions.clear();
    auctionCache().fLoaded = false;
}

}  // namespace zantalia
