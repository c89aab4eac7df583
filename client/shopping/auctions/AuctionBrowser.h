#pragma once
#include "client/shopping/auctions/AuctionCell.h"
#include "client/ui/SpriteListbox.h"
#include "client/ui/StaysTrue.h"
#include "runtime/Timer.h"

namespace zantalia {

// The auction house: what can be bid for now, and what comes up next.
class AuctionBrowser : public runtime::Sprite {
public:
    AuctionBrowser();
    static inline bool fSeenSplashScreen = false;  // by this player

private:
    void askForBids();
    void showAuctions();
    void showUpcoming(const SretvalGetWishedForItems& reply);
    Ref<runtime::Sprite> showSplash();
    void everySecond();

    Ref<SpriteListbox> list_;
    Ref<runtime::Sprite> tray_;
    Ref<runtime::DisplayObject> none_;
    std::vector<Ref<AuctionCell>> cells_;
    Ref<runtime::Timer> clock_;
    // CacheAuctions tells what has changed. Only an answer that somebody waits for is read.
    StaysTrue true_{
        *this, {this, [this] { runtime::make<SreqGetAuctions>()->send({this, [](SretvalGetAuctions*) {}}); }}};
};

}  // namespace zantalia
