#include "client/model/Auction.h"

#include "client/model/CacheAuctions.h"
#include "client/protocol/MessageBody.h"
#include "runtime/Clock.h"

namespace zantalia {

Auction::Auction(Long idAuction, int idCurrency, int valueBidMinimum, Date dateCreated, Date dateEnd, int itemid)
    : idAuction_(idAuction),
      idCurrency_(idCurrency),
      valueBidMinimum_(valueBidMinimum),
      dateCreated_(dateCreated),
      dateEnd_(dateEnd),
      itemid_(itemid) {}

Ref<Auction> Auction::fromRecord(const AuctionRecord& record) {
    auto auction = runtime::make<Auction>(
        record.auctionid, record.currency, record.minimum, record.start, record.end, record.itemid);
    auction->updateData(record.bid, record.bidid, Kaucstatus::fromValue(record.status), record.bidder, record.bidDate);
    return auction;
}

void Auction::updateData(int valueBidHighest, Long idBid, const Kaucstatus& kaucstatus, int useridBidHighest,
                         std::optional<Date> dateBidHighest) {
    valueBidHighest_ = valueBidHighest;
    idBid_ = idBid;
    kaucstatus_ = &kaucstatus;
    useridBidHighest_ = useridBidHighest;
    dateBidHighest_ = dateBidHighest;
    changed();
}

void Auction::setKaucstatus(const Kaucstatus& status) {
    kaucstatus_ = &status;
    changed();
}

void Auction::setValueBidHighestMe(int value) {
    valueBidHighestMe_ = value;
    changed();
}

bool Auction::isFinished() const {
    return kaucstatus_->value() >= Kaucstatus::EndedWithWinner.value() &&
           kaucstatus_->value() <= Kaucstatus::EndedWinnerPaid.value();
}

double Auction::getMillisecondsLeft() const {
    const double seconds = std::floor((runtime::Clock::now() - CacheAuctions::msStart()) / 1000);
    return double(dateEnd_ - CacheAuctions::dateNow()) - seconds * 1000;
}

}  // namespace zantalia
