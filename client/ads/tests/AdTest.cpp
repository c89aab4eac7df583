#include "client/ads/AdDisplay.h"
#include "client/ads/AdInterface.h"
#include "client/ads/FeaturedOffers.h"
#include "client/ads/HelperAdPixels.h"
#include "client/ads/ZantaliaAd.h"
#include "client/shell/partner/PartnerPage.h"
#include "client/shell/tests/ShellFixture.h"

namespace zantalia {
namespace {

Ref<AdProviders> read(const AdTable& table) {
    auto providers = AdProviders::init("US", "10.0.0.1", true);
    providers->take(table);
    return providers;
}
AdNetwork network(int id, int weight, int count) {
    return {.id = id, .count = count, .weight = weight, .fGuests = true, .fResidents = true};
}

struct AdTest : ShellTest {
    AdTest() {
        AdProviders::random = [] { return 0.0; };
        FeaturedOffers::rgOffers().clear();
        AdInterface::reload();
        AdInterface::enabled = true;
        ZantaliaAd::reset();
    }
    ~AdTest() override {
        AdProviders::random = nullptr;
        AdProviders::reset();
        AdInterface::setWrapper(nullptr);
        AdInterface::reload();
        AdInterface::enabled = true;
        FeaturedOffers::rgOffers().clear();
    }
    static Ref<Offer> collect(int provider) {
        auto offer = make<Offer>();
        offer->provider = provider;
        return FeaturedOffers::rgOffers().emplace_back(offer);
    }
};

constexpr AdAudience kAnybody{.isGuest = false, .isResident = false, .isYoung = false};
constexpr AdAudience kResident{.isGuest = false, .isResident = true, .isYoung = false};
constexpr AdAudience kYoung{.isGuest = false, .isResident = false, .isYoung = true};

TEST_F(AdTest, TheServersTableDecides) {
    const Ref<AdProviders> providers = read(
        {{{"default", {network(27, 5, 5)}},
          {"us",
           {network(26, 0, 1), network(32, 0, 2), network(17, 0, 1), network(30, 7, 0), network(99, 1, 1),
            network(38, 0, 9)}},
          {"english", {network(28, 5, 5)}}},
         {{17, 1}, {26, 1}, {32, 1}}});
    EXPECT_EQ(providers->getSortedProviderIDList(kAnybody), (std::vector{17, 26, 32, 38}));
    EXPECT_EQ(providers->getSortedProviderIDList(kYoung), (std::vector{26, 32, 38}));

    // The walk ends at 32, whose place is before what comes later; a fresh offer wins before it.
    EXPECT_EQ(providers->getProviderID(kYoung), 32);
    Ref<Offer> offer = collect(26);
    EXPECT_EQ(providers->getProviderID(kYoung), 26);
    EXPECT_EQ(providers->getSelectedOffer(), offer);
    EXPECT_EQ(providers->getWhySelected(), AdReasonShown::kTopExpectedRevenue);
    EXPECT_EQ(providers->getProviderInfo(26)->count, 0);
    EXPECT_EQ(providers->getProviderID(kYoung), 32);  // 26 has had its showing

    EXPECT_EQ(providers->getProviderID(kResident), 26);
    offer->shownDuringRoomLoad = true;
    EXPECT_EQ(providers->getProviderID(kResident), 30);  // by weight alone
    EXPECT_EQ(providers->getWhySelected(), AdReasonShown::kCPMAd);
    EXPECT_EQ(providers->getAlternateProviderID(30, kResident), 25);
    EXPECT_EQ(providers->getProviderInfo(30)->probability, 7);
}

struct TestWrapper : AdWrapper {
    bool showAd(const Order& order) override {
        shown.push_back(order.provider);
        return fListens;
    }
    void killAd() override { ++killed; }
    std::vector<int> shown;
    bool fListens = true;
    int killed = 0;
};

TEST_F(AdTest, TheWrapperPlaysOrTheHouseDoes) {
    read({{{"us", {network(27, 1, 9)}}}});
    std::vector<std::string> reports;
    const auto hear = [&](localworld::Connection&, const localworld::Question<OfferReport>& report) {
        reports.push_back(std::to_string(report.partner) + " because of " + std::to_string(report.reason) +
                          (report.fFirst ? " first" : ""));
    };
    world->on(MsgTag::kTagMessageOfferDisplayed, hear);
    auto place = stage2d()->addChild(make<Sprite>());
    AdInterface& ads = AdInterface::getInstance();
    ads.startAd(*place, AdType::kExternal);  // nobody plays it
    EXPECT_TRUE(ads.isZantaliaAd() && ads.isFinished());
    EXPECT_EQ(ads.getType(), AdType::kInternal);

    TestWrapper wrapper;
    AdInterface::setWrapper(&wrapper);
    ads.startAd(*place, AdType::kExternal);
    step(7500);
    EXPECT_NEAR(ads.getPercentComplete(), 0.5, 0.01);
    ads.adStarted({.providerID = 27, .lengthMs = 9000});
    ads.adFinished();
    EXPECT_TRUE(ads.isFinished());
    ads.startAd(*place, AdType::kExternal);
    ads.adStarted({.providerID = 28});
    ads.adFinished();
    step(200);
    EXPECT_EQ(reports, (std::vector<std::string>{"27 because of 2 first", "28 because of 4"}));
    EXPECT_EQ(AdProviders::getInstance()->getProviderInfo(27)->count, 0);

    // The fifth time that nothing comes, the networks are let go.
    for (int i = 0; i < 5; ++i) {
        EXPECT_TRUE(AdInterface::enabled) << i;
        ads.startAd(*place, AdType::kExternal, &AdProvider::Perrowby);
        step(AdInterface::kAdStartTimeout + 100);
    }
    EXPECT_EQ(wrapper.killed, 5);
    EXPECT_FALSE(AdInterface::enabled);
}

TEST_F(AdTest, OneWaitsForAPictureAndNeverForATip) {
    int complete = 0;
    const auto start = [&] {
        auto ad = stage2d()->addChild(make<AdDisplay>());
        ad->listen("complete", this, [&] { ++complete; });
        ad->startAd(AdType::kInternal);
        step(1000);
        return ad;
    };
    Ref<AdDisplay> tip = start();  // the first of a run
    EXPECT_EQ(complete, 1);
    tip->removeAd();
    AdProviders::random = [] { return 0.99; };
    Ref<AdDisplay> picture = start();
    EXPECT_FALSE(picture->isAdFinished() || picture->isShowingAd());
    EXPECT_GT(picture->getPercentComplete(), 0.2);
    step(2500);
    EXPECT_EQ(complete, 2);
}

TEST_F(AdTest, APageLoadsPixelsAndWithoutOneTheyAreNot) {
    std::string report;
    world->on("/adPartnerPixels", [&](const HttpQuery& query) {
        if (query.body.find("action=2") == std::string::npos) {
            return HttpReply(200, R"({"pixels": [{"id": "17", "url": "a.example/x"}, {"id": 4, "url": "b"}]})");
        }
        report = formDecode(query.body);
        return HttpReply(200, "");
    });
    int ended = 0;
    std::string loaded;
    for (bool fPage : {false, true}) {
        PartnerPage::play(nullptr);
        if (fPage) PartnerPage::play([&](const std::string&, const Json& event) { loaded += event.write(); });
        HelperAdPixels::run(5, {this, [&](int userid) { ended += userid; }});
        step(500);
        EXPECT_NE(report.find(R"("id":17)"), std::string::npos) << report;
        EXPECT_EQ(report.find(R"("state":1)") != std::string::npos, fPage) << report;
    }
    EXPECT_EQ(ended, 10);
    EXPECT_EQ(loaded, R"(["TriggerPixel","http://a.example/x"]["TriggerPixel","http://b"])");
    PartnerPage::play(nullptr);
}

}  // namespace
}  // namespace zantalia
