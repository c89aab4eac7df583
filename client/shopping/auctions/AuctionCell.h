#pragma once
#include "client/core/localization/LString.h"
#include "client/model/Auction.h"
#include "client/model/CacheInventory.h"
#include "client/model/Item.h"
#include "client/shopping/auctions/AuctionRequests.h"
#include "runtime/Sprite.h"

namespace zantalia {

class LocaleTextField;

// One auction: the thing, the highest bid, the time that is left, and how the player stands. Raises "close" when he
// begins to bid here, so that he does nowhere else.
class AuctionCell : public runtime::Sprite {
public:
    static constexpr int kWidth = 846, kHeight = 104;
    explicit AuctionCell(const Ref<Auction>& auction);

    Long getAuctionID() const { return auction_->idAuction(); }
    void closeConfirmBid();
    void updateTime();

private:
    void redraw();
    void drawThing();
    void flash(runtime::DisplayObject& amount);
    void drawBar(double left);
    void drawPanel();
    void drawBidEntry();
    void onBidClick();
    void onSend();
    void send(int value);
    void onBid(SretvalAuctionBid& reply, int value);
    void standing(bool fHighest);
    void limit(const char* key, double y);
    Ref<runtime::DisplayObject> currencyIcon() const;
    void line(const char* key, double size, std::uint32_t color, double y);
    void button(const char* key, const char* name, double y, runtime::Callback<void()> what, int width = 130);
    FString currency() const;

    Ref<Auction> auction_;
    Ref<Item> item_;
    const Ref<CacheInventory> mine_ = runtime::make<CacheInventory>();
    Ref<runtime::Sprite> thing_, panel_;
    Ref<LocaleTextField> time_, input_;
    Ref<runtime::Sprite> bar_;
    int shown_ = 0;  // of the highest bid
    bool fBidClicked_ = false, fWasFinished_ = false;
};

}  // namespace zantalia
