/*
 * Holds the state of a single auction and lays out the records that auctions and bids are read
 * from. CacheAuctions turns an unknown record into an Auction through fromRecord and hands later
 * records with the same id to updateData. The player's own highest bid and bid count come from a
 * separate BidList.
 */
#pragma once
#include <optional>

#include "client/core/time/Time.h"
#include "client/model/ItemRecord.h"
#include "client/model/Kaucstatus.h"
#include "runtime/EventDispatcher.h"

namespace zantalia {

class MessageBody;
using runtime::Ref;

RECORD(AuctionRecord, (Long, auctionid, kDBAuctionID), (int, currency, kDBCurrency), (int, minimum, kDBMinimum),
       (Date, start, kDBStart), (Date, end, kDBEnd), (int, itemid, kDBItemID), (int, status, kDBStatus),
       (int, bid, kDBCurrentBid), (int, bidder, kDBUserId), (Long, bidid, kDBBidID, ifSet),
       (std::optional<Date>, bidDate, kDBCreated, time))
RECORD(AuctionRecords, (std::vector<AuctionRecord>, list, kTagItem, anyTag))
RECORD(AuctionList, (Long, now, kTagTime), (AuctionRecords, all, kTagAll, first))
RECORD(BidRecord, (int, userid, kDBUserId), (Long, auctionid, kDBAuctionID), (int, most, kDBMaxBid))
RECORD(BidList, (std::vector<BidRecord>, bids, kTagItem, anyTag))
RECORD(AuctionBidReply, (Kserror, kserror, kTagStatus), (Long, auctionid, kDBAuctionID),
       (int, valueBidHighest, kDBCurrentBid), (int, useridBidHighest, kDBUserId))
constexpr int kUpcomingAuctions = 8;  // that everybody may see
RECORD(UpcomingItems, (Goods, all, kTagAll, first))

// One auction. Raises "change" when its bids or its state change.
class Auction : public runtime::EventDispatcher {
public:
    // A plain enum, so its values compare directly with the int idCurrency_. A currency other than
    // 1 or 2 makes both isCoinAuction() and isGemAuction() false.
    enum Currency { Coins = 1, Gems = 2 };

    Auction(Long idAuction, int idCurrency, int valueBidMinimum, Date dateCreated, Date dateEnd, int itemid);
    static Ref<Auction> fromRecord(const AuctionRecord& record);

    void updateData(int valueBidHighest, Long idBid, const Kaucstatus& kaucstatus, int useridBidHighest,
                    std::optional<Date> dateBidHighest);

    Long idAuction() const { return idAuction_; }
    int idCurrency() const { return idCurrency_; }
    int valueBidMinimum() const { return valueBidMinimum_; }
    Date dateCreated() const { return dateCreated_; }
    Date dateEnd() const { return dateEnd_; }
    int itemid() const { return itemid_; }
    const Kaucstatus& kaucstatus() const { return *kaucstatus_; }
    void setKaucstatus(const Kaucstatus& status);
    void setFinished() { setKaucstatus(Kaucstatus::EndedWithWinner); }
    int valueBidHighest() const { return valueBidHighest_; }
    int useridBidHighest() const { return useridBidHighest_; }
    std::optional<Date> dateBidHighest() const { return dateBidHighest_; }
    // The signed-in player's own highest bid, -1 without one, and how many he made.
    int valueBidHighestMe() const { return valueBidHighestMe_; }
    void setValueBidHighestMe(int value);
    int cBid() const { return cBid_; }
    // Raises no "change": CacheAuctions sets the count to 0 and builds it up again with each bid
    // list.
    void setCBid(int count) { cBid_ = count; }

    bool isCoinAuction() const { return idCurrency_ == Coins; }
    bool isGemAuction() const { return idCurrency_ == Gems; }
    bool hasStarted() const { return *kaucstatus_ == Kaucstatus::Started; }
    bool isFinished() const;
    bool fIHaveBid() const { return valueBidHighestMe_ != -1; }
    double getMillisecondsLeft() const;  // by the server's clock; below 0 after the end
    // Strictly more: false with exactly kHours left, and false for the negative time after the
    // end.
    bool moreThanOneHourLeft() const { return getMillisecondsLeft() > kHours; }

private:
    void changed() { dispatchEvent(runtime::Event("change")); }

    Long idAuction_;
    int idCurrency_, valueBidMinimum_;
    Date dateCreated_, dateEnd_;
    int itemid_;
    // Held by pointer, so a status must outlive the auction. It starts at a real one, which lets
    // kaucstatus() and hasStarted() dereference it without a check.
    const Kaucstatus* kaucstatus_ = &Kaucstatus::NotStartedYet;
    Long idBid_;
    int valueBidHighest_ = 0, useridBidHighest_ = 0;
    std::optional<Date> dateBidHighest_;
    // The -1 marks that he has no bid, so fIHaveBid() would count even a bid of 0.
    int valueBidHighestMe_ = -1, cBid_ = 0;
};

}  // namespace zantalia
