#include "client/ads/incentives/BannerViews.h"
#include "client/ads/incentives/IncentiveBanners.h"
#include "client/core/localization/Klocalefont.h"
#include "client/core/web/SystemLink.h"
#include "client/shell/tests/ShellFixture.h"
#include "client/shellui/IncentiveStand.h"
#include "client/ui/Kpopnotify.h"
#include "runtime/DeviceServices.h"

namespace zantalia {
namespace {

TEST(IncentiveFile, DescribesWhatABannerShows) {
    const std::vector<BannerData> banners = BannerData::readAll(
        Json::parse(R"({"banners": [
        {"bannerId": "Friends", "fAutoSelect": "False", "elements": [
            {"title": "a.title", "world": "QV"},
            {"title": "b.title", "font": "LT65 Bold", "align": "Justify"},
            {"message": "first"}, {"message": "named", "instance": "other"}, {"message": "second", "showComma": false},
            {"button": "CLOSE", "actionId": 3}, {"button": "Go.There", "actionId": -2, "sysLink": "menu/places"},
            {"x": 4}]},
        {"bannerId": "own", "type": "movie", "moviePath": "i/own.svg", "scale": 2}]})"),
        "zt");
    ASSERT_EQ(banners.size(), 2u);
    EXPECT_EQ(banners[0].bannerId, "friends");
    EXPECT_FALSE(banners[0].fAutoSelect);
    EXPECT_TRUE(banners[1].fAutoSelect);
    EXPECT_EQ(banners[1].moviePath, "i/own.svg");
    std::string read;
    for (const ElementData& element : banners[0].elements) {
        read += element.instance + "=" + element.key + " " + std::to_string(element.actionId) + "; ";
    }
    EXPECT_EQ(read,
              "title=b.title 0; message_0=first 0; other=named 0; message_1=second 0; close=close -1; "
              "button_0=go.there -2; = 0; ");
    EXPECT_FALSE(banners[0].elements[0].text.align);
    EXPECT_EQ(banners[0].elements[0].text.font, Klocalefont::BOLD);
}

// The module alone, with a server that says what a test wants.
struct IncentiveBannersTest : ShellTest {
    IncentiveBannersTest() {
        const auto answer = [this](localworld::Connection& by, const localworld::Question<IncentiveWish>& asked) {
            heard += std::to_string(asked.action) + ":" + std::to_string(asked.id) + " ";
            by.answer(asked, due);
        };
        world->on(MsgTag::kTagMessageIncentiveActions, answer);
        place->set("stFrameSuffix", "zt");
        place->set("stCurrentPlace", "cafe");
        place->set("rgBarredPlaces", Value::List{"game"});
        banners->initComponent(place);
        stage2d()->addChild(banners);
        SystemLink::reset();
        SystemLink::addHandler({this, [this](const std::string& link, const LinkParameter&) {
                                    links += link + " ";
                                    return true;
                                }});
        step(2000);
    }
    ~IncentiveBannersTest() override {
        banners->removeFromParent();
        SystemLink::reset();
    }
    std::string texts() const { return textsIn(*banners); }
    void ask(Incentive incentive) {
        due = std::move(incentive);
        banners->showIncentiveBanner();
        step(1000);
    }

    Incentive due{.kserror = Kserror::Missing};
    std::string heard, links;
    Ref<NamedValues> place = make<NamedValues>();
    Ref<IncentiveBanners> banners = make<IncentiveBanners>();
};

TEST_F(IncentiveBannersTest, ShowsWhatIsDueAndLeadsThere) {
    EXPECT_EQ(heard, "1:0 ");
    EXPECT_EQ(banners->numChildren(), 0);
    ask({.longIncentiveId = 7, .bannerId = "nobody knows it", .actionId = 5});
    EXPECT_EQ(banners->numChildren(), 0);
    ask({.longIncentiveId = 7, .bannerId = "FIND_friends", .actionId = 5, .coins = 1500});
    EXPECT_NE(texts().find("1,500 coins"), std::string::npos) << texts();
    heard.clear();
    banners->bannerAccepted(9);  // not what the server offers
    step(100);
    EXPECT_EQ(heard, "");
    EXPECT_EQ(banners->numChildren(), 1);
    banners->bannerAccepted(5);
    EXPECT_EQ(banners->numChildren(), 0);  // before the server answers
    step(100);
    EXPECT_EQ(heard, "2:7 ");
    EXPECT_EQ(links, "profile/friends.invite?track=ActionBarInvite ");

    place->set("stCurrentPlace", "game");
    ask({.longIncentiveId = 8, .bannerId = "find_friends", .actionId = 5});
    EXPECT_EQ(heard, "2:7 ");
}

TEST_F(IncentiveBannersTest, OffersEndAndSomeNeedNoBanner) {
    const std::int64_t end = Clock::date() + 62000;
    ask({.longIncentiveId = 3, .bannerId = "buy_gems", .actionId = 8, .expireDate = end});
    EXPECT_NE(texts().find("1 minute."), std::string::npos) << texts();
    banners->hideSaveBanner();
    EXPECT_EQ(banners->numChildren(), 1);
    step(61000);
    EXPECT_EQ(banners->numChildren(), 0);
    ask({.longIncentiveId = 3, .bannerId = "buy_gems", .actionId = 8});
    EXPECT_NE(texts().find("Only for a short time"), std::string::npos) << texts();
    banners->hideCharmPartyBanner();
    EXPECT_EQ(banners->numChildren(), 0);

    heard.clear();
    ask({.longIncentiveId = 4, .bannerId = "upgrade", .actionId = 2, .showing = Incentive::kJumpDirectly});
    EXPECT_EQ(heard, "1:0 2:4 ");
    EXPECT_EQ(links, "payment/upgrade ");

    due = {.kserror = Kserror::Missing};
    heard.clear();
    banners->showIncentiveReward(5, 100);
    banners->onRewardSeen();
    step(1000);
    EXPECT_NE(texts().find("100 coins for you"), std::string::npos) << texts();
    banners->hideIncentiveBanner();
    step(IncentiveStand::kAgainAfter);
    EXPECT_EQ(heard, "1:0 ");
}

TEST_F(IncentiveBannersTest, AnOfferThatNobodyHasSeenEndsWithTheRoom) {
    const auto stand = stage2d()->addChild(make<IncentiveStand>());
    stand->setPlace(nullptr, 0);
    step(IncentiveStand::kAgainAfter);
    for (const bool fSeen : {false, true}) {
        due = {.longIncentiveId = 5, .bannerId = "find_friends", .actionId = 5};
        step(IncentiveStand::kAgainAfter);
        stand->onRoomSeen();
        step(1000);
        ASSERT_FALSE(stand->isEmpty());
        Kpopnotify::notifyRoomLoad(
            Xml::parse(fSeen ? "<room/>" : "<room><UI><AllowActionPrompt enable='false'/></UI></room>"));
        stand->show(true);
        due = {.kserror = Kserror::Missing};
        stand->onRoomSeen();
        step(1000);
        EXPECT_EQ(stand->isEmpty(), !fSeen);
    }
}

TEST_F(IncentiveBannersTest, ADevicePassesOverWhatItDoesntSell) {
    DeviceServices::provide(DeviceService::Store, [](const DeviceServices::Call&, const auto&) {});
    heard.clear();
    ask({.longIncentiveId = 2, .bannerId = "upgrade", .actionId = 2});
    EXPECT_EQ(heard, "1:0 3:2 1:0 ") << "a server that insists isn't asked for ever";
    EXPECT_EQ(banners->numChildren(), 0);
    DeviceServices::provide(DeviceService::Store, nullptr);
}

}  // namespace
}  // namespace zantalia
