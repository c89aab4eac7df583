#include "client/ads/AdInterface.h"
#include "client/ads/FeaturedOffers.h"
#include "client/boot/Kenv.h"
#include "client/boot/TownMemory.h"
#include "client/core/PlayerReset.h"
#include "client/model/NativeProperties.h"
#include "client/model/Pcache.h"
#include "client/model/Player.h"
#include "client/shell/partner/PartnerPage.h"
#include "client/shell/tests/ShellFixture.h"

namespace zantalia {
namespace {

// What of each offer matters: id, gems, whether it may be shown.
std::string told(const std::optional<OfferList>& offers) {
    if (!offers) return "unreadable";
    std::string text;
    for (const Ref<Offer>& offer : *offers) {
        text += offer->oid + " " + std::to_string(offer->numGems) + (offer->valid ? "" : " invalid") + "; ";
    }
    return text;
}

struct FeaturedOffersTest : ShellTest {
    FeaturedOffersTest() { FeaturedOffers::reset(); }
    ~FeaturedOffersTest() override {
        FeaturedOffers::reset();
        AdProviders::reset();
        NativeProperties::reset();
    }
    static Ref<Offer> promotion(int id, int teaser, const std::string& country = "all") {
        return FeaturedOffers::readPromoServiceOffer(
            Xml::parse(
                "<row><r><col name='message_id' value='" + std::to_string(id) +
                "'/><col name='active' value='true'/><col name='country' value='" + country +
                "'/><col name='teaser_type' value='" + std::to_string(teaser) +
                "'/><col name='gems' value='9'/><col name='offer_URL' value='http://x/?${USERID}&amp;${USERID}'/>"
                "</r></row>"),
            {.userid = 7});
    }
};

TEST_F(FeaturedOffersTest, EveryPartnersAnswerIsRead) {
    const std::tuple<int, const char*, const char*> answers[] = {
        {26,
         R"([{"offer_id": "a", "callback_url": "http:\\/\\/x/%3Fq=1&amp;r=2", "title": "A", "image_url": "i", "cpa": "3"},
                 {"offer_id": "b", "cpa": 2}])",
         "b 2 invalid; a 3; "},
        {26, "no list", "unreadable"},
        {17, "<r><errorCode>1</errorCode><offer><amount>4</amount></offer></r>", ""},
        {29, R"({"offers": [{"title": "t", "amount": 5, "link": "l", "images": [{"url": "u"}]}]})", "gw1 5; "},
        {21, R"({"response": {"offers": [{"offerId": 8, "rewards": 2}]}})", "SS-8 2 invalid; "},
        {18, "1", "jun 3; "},
        {18, "0", ""},
        {35, R"({"data": {"status": "OK", "offers": [{"campaignId": 9, "title": "t", "offerImg": "i", "url": "u",
                 "reward": 1}]}})",
         "vi9 1; "},
        {56, R"(displayActivities([{"Id": 4, "SBAmount": 6}]))", "EC-4 6; "},
        {56, "displayActivities([])", ""},
    };
    for (const auto& [partner, reply, expected] : answers) {
        EXPECT_EQ(told(OfferFeed::of(partner)->read(reply)), expected) << partner;
    }
    const std::optional<OfferList> matomy = OfferFeed::of(17)->read(
        "<r><errorCode>0</errorCode><offer><title>{amount}!</title><description>Get {amount}</description>"
        "<instructions>now</instructions><amount>40</amount></offer></r>");
    EXPECT_EQ(matomy->front()->title, "40!");
    EXPECT_EQ(matomy->front()->body, "Get 40\nnow");
}

TEST_F(FeaturedOffersTest, TheBestPaidFirstAndFewPromotions) {
    FeaturedOffers& offers = FeaturedOffers::getInstance();
    for (int i = 0; i < 6; ++i) FeaturedOffers::rgOffers().push_back(promotion(i, Offer::kTeaserTypeGemCentral));
    FeaturedOffers::rgOffers().push_back(promotion(9, Offer::kTeaserTypeEmail));
    for (int gems = 1; gems <= 5; ++gems) {
        auto offer = make<Offer>();
        offer->oid = "o" + std::to_string(gems);
        offer->numGems = gems;
        offer->valid = true;
        FeaturedOffers::rgOffers().push_back(offer);
    }
    int called = 0;
    offers.getNOffers(8, {this, [&] { ++called; }});
    EXPECT_EQ(called, 1);
    EXPECT_EQ(told(offers.getFeaturedOffers()), "promo0 9; promo1 9; promo2 9; promo3 9; o5 5; o4 4; o3 3; o2 2; ");
    offers.getNOffers(2, {this, [&] { ++called; }}, true);
    EXPECT_EQ(told(offers.getFeaturedOffers()), "o5 5; o4 4; ");
    offers.viewOffer(offers.getFeaturedOffers().front());
    EXPECT_EQ(told(offers.getFeaturedOffers()), "o4 4; o3 3; ");
}

TEST_F(FeaturedOffersTest, PartnersAreAskedInTurnAndOnlyWhereTheirHostIsSet) {
    const std::string web = Interface::hostPathOffset();
    NativeProperties::init(Xml::parse(
        "<properties><gambit feed='{hostpath}silent/'/><virool feed='{hostpath}v/' "
        "campaignID='c'/><offerwall mode='1'/></properties>"));
    std::string asked;
    world->on("/silent/json", [&](const HttpQuery&) {
        asked += "gambit ";
        HttpReply late(200, "[]");
        late.delay = 60000;
        return late;
    });
    world->on("/v/api/v1/offers/c/all", [&](const HttpQuery& query) {
        asked += "virool " + query.variable("ipAddress") + " ";
        return HttpReply(200, R"({"data": {"status": "OK", "offers": [{"campaignId": 1, "title": "t", "offerImg": "i",
                                  "url": "u", "reward": 4}]}})");
    });
    AdProviders::init("us", "/10.1.1.1", true);
    FeaturedOffers& offers = FeaturedOffers::getInstance();
    int called = 0;
    offers.begin({26});
    offers.getNOffers(8, {this, [&] { ++called; }});
    step(500);
    EXPECT_EQ(asked, "gambit ");
    step(FeaturedOffers::kPatience + 1000);
    EXPECT_EQ(asked, "gambit virool 10.1.1.1 ");
    EXPECT_GT(called, 0);
    EXPECT_FALSE(offers.getFeaturedOffers().empty());
}

// The country is asked for once, and one partner is asked by way of the page; nobody waits for ever for either.
TEST_F(FeaturedOffersTest, TheGameServerTellsTheCountryAndThePageAPartnersOffers) {
    const std::string web = Interface::hostPathOffset();
    NativeProperties::init(Xml::parse("<properties><virool feed='{hostpath}v/' campaignID='c'/></properties>"));
    std::string asked;
    world->on("/v/api/v1/offers/c/all", [&](const HttpQuery& query) {
        asked += "virool " + query.variable("country") + " ";
        return HttpReply(200, "{}");
    });
    for (const char* country : {"nz", ""}) {
        world->on(MsgTag::kTagMessageCountryLookup, [&](localworld::Connection& by, const Message& question) {
            asked += "country ";
            by.answer(question, AdProvidersReply{country});
        });
        PartnerPage::play([&](const std::string& function, const Json&) {
            asked += "page ";
            EXPECT_EQ(function, "brandConnectTestOffers");
            if (!*country) return;  // it never answers
            PartnerPage::answer(
                "onBCResponseCallback", Json::parse(R"([[{"callToAction": "A film", "offerId": "f", "rewards": 2}]])"));
        });
        FeaturedOffers::reset();
        AdProviders::reset();  // which knows the player's address
        AdInterface::reload();
        int called = 0;
        FeaturedOffers::getInstance().begin({});
        FeaturedOffers::getInstance().getNOffers(8, {this, [&] { ++called; }});
        step(500);
        const std::string offers = told(FeaturedOffers::rgOffers());
        EXPECT_EQ(offers.find("f 2;") != offers.npos, *country != 0) << offers;
        step(FeaturedOffers::kPatience + 500);
        EXPECT_GT(called, 0);
    }
    EXPECT_EQ(asked, "country page virool nz country page virool  ");
    PartnerPage::play(nullptr);
}

TEST_F(FeaturedOffersTest, PromotionsAreForWhomTheyAreMeant) {
    FeaturedOffers& offers = FeaturedOffers::getInstance();
    const Player& me = *Pcache::playerMe();
    EXPECT_EQ(promotion(3, 1)->offerUrl, "http://x/?7x3&7x3");
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"US", "us", true}, {"english", "gb", true}, {"english", "us", false},
        {"all", "", true},  {"us", "", false},       {"test", "us", false}};
    for (const auto& [wanted, country, fMeant] : cases) {
        EXPECT_EQ(offers.testPromo(*promotion(1, 1, wanted), me, country), fMeant) << wanted << " " << country;
    }
    Ref<Offer> done = promotion(4, 1);
    offers.viewOffer(done);
    EXPECT_FALSE(offers.testPromo(*done, me, "us"));
    EXPECT_TRUE(offers.testPromo(*promotion(4, Offer::kTeaserTypeGCPersistant), me, "us"));

    // The next run still knows. In another town his number is somebody else's.
    const auto begin = [this]() -> FeaturedOffers& {
        FeaturedOffers::reset();
        FeaturedOffers::getInstance().begin({});
        step(500);
        return FeaturedOffers::getInstance();
    };
    TownMemory::setTown("http://theirs.test", "http://his.test");
    EXPECT_TRUE(begin().testPromo(*done, me, "us"));
    TownMemory::setTown("", "");
    EXPECT_FALSE(begin().testPromo(*done, me, "us"));
    ASSERT_TRUE(begin().getEmailPromo());
    begin().viewOffer(FeaturedOffers::getInstance().getEmailPromo());
    EXPECT_FALSE(begin().getEmailPromo());
    runtime::Clock::advance(24 * 3600000);
    EXPECT_TRUE(begin().getEmailPromo()) << "the next day has others";
}

// Or another language, chosen at the front page, would begin them for nobody, and the next player had these.
TEST_F(FeaturedOffersTest, WhoSignsOutLeavesNoNetworks) {
    ASSERT_TRUE(AdProviders::getInstance());
    PlayerReset::run();
    EXPECT_FALSE(AdProviders::getInstance());
}

TEST_F(FeaturedOffersTest, PromotionsThatDidNotComeAreAskedForAgain) {
    int asked = 0;
    world->on("/members/promoservice", [&](const HttpQuery&) {
        return ++asked == 1 ? HttpReply(503, "") : HttpReply(200, "<promotions/>");
    });
    FeaturedOffers::getInstance().begin({});
    step(500);
    EXPECT_EQ(asked, 1);
    step(120000);
    EXPECT_EQ(asked, 2);
}

}  // namespace
}  // namespace zantalia
