#include "client/shopping/auctions/AuctionBrowser.h"

#include "client/model/CacheAuctions.h"
#include "client/shell/tests/ShellFixture.h"
#include "runtime/Clock.h"

namespace zantalia {
namespace {

// What was told while he was away comes once he is back, with the time that it was then.
TEST_F(ShellTest, AuctionsSoonTellTheTrueTimeLeftAfterAnOldList) {
    const auto hall = stage2d()->addChild(make<AuctionBrowser>());
    step(1000);
    ASSERT_TRUE(CacheAuctions::rgauction());
    const Ref<Auction> auction = CacheAuctions::rgauction()->front();
    const double end = Clock::now() + auction->getMillisecondsLeft();

    constexpr std::int64_t kAway = 60000;
    AuctionList old{.now = Long::from64(CacheAuctions::dateNow() - kAway)};
    old.all.list.push_back({.auctionid = auction->idAuction(), .status = Kaucstatus::Started.value()});
    CacheAuctions::updateAuctionsFromMessage(messageWith(MsgTag::kTagMessageGetAuctions, old)->getBody());
    EXPECT_GT(auction->getMillisecondsLeft(), end - Clock::now() + kAway / 2);
    step(11000);
    EXPECT_NEAR(auction->getMillisecondsLeft(), end - Clock::now(), 2000);
}

}  // namespace
}  // namespace zantalia
