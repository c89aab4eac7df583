#pragma once
#include <vector>

#include "client/model/Auction.h"

namespace zantalia {

// The running auctions with the signed-in player's bids, and the server's time of the last list.
class CacheAuctions {
public:
    static constexpr const char* NEW_AUCTION = "new_auction";

    // None before the first list was read.
    static const std::vector<Ref<Auction>>* rgauction();
    static bool fAuctionsLoaded() { return rgauction(); }
    static Auction* getAuction(Long idAuction);
    static Date dateNow();
    static double msStart();  // on the program's clock, when that was the time

    static void updateAuctionsFromMessage(const MessageBody& msg);
    static void updateAuctionBids(const MessageBody& msg);

    // Raises "new_auction" for each new one, and "change" after a list.
    static runtime::EventDispatcher& events();
    static void reset();
};

}  // namespace zantalia
