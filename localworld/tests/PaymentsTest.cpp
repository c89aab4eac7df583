#include "client/model/FriendMessages.h"
#include "client/model/Player.h"
#include "client/payment/PropsData.h"
#include "localworld/Dates.h"
#include "localworld/Memberships.h"
#include "localworld/Rates.h"
#include "localworld/World.h"
#include "localworld/answers/Boosts.h"
#include "localworld/answers/Collectors.h"
#include "localworld/answers/Payments.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Json.h"
#include "runtime/Xml.h"

namespace localworld {
namespace {

using runtime::Xml;

constexpr int kPocketMoney = 58, kCard = 16, kGiftCard = 22, kNetwork = 32;
constexpr char kTestCard[] = "4111 1111 1111 1111";

struct PaymentsTest : TownTest {
    PaymentsTest() { welcome({&mia, &tom}); }
    Xml order(const Visitor& by, int product, int way, int recipient = 0) {
        return Xml::parse(
            by.page("members/initiatePayment",
                    {{"productID", std::to_string(product)},
                     {"paymentMethodID", std::to_string(way)},
                     {"recipientUserID", std::to_string(recipient)}})
                .body);
    }
    std::string pay(const Visitor& by, const std::string& path, const Xml& order, runtime::FormVariables with) {
        with.emplace_back("orderID", order.child("orderID").text());
        return Xml::parse(by.page(path, with).body).child("status").text();
    }
    int gems(const Visitor& of) const { return world->account(of.id)->gems; }
    // What a newcomer has who has bought these packs.
    static int with(std::initializer_list<int> packs) {
        int gems = rates().newcomers.gems;
        for (int id : packs) gems += int(zantalia::PropsData::product(id)["gems"].integer());
        return gems;
    }

    Visitor mia{world}, tom{world, "his"};
};

TEST_F(PaymentsTest, TheNetworkTakesOnlyWhatIsPaidThere) {
    const auto status = [&](const Visitor& by, const Xml& bought) {
        const std::string id = bought.child("merchantOrderID").text();
        return runtime::Json::parse(by.page("social/payments", {{"orderID", id}}).body)["status"].text();
    };
    EXPECT_EQ(status(mia, order(mia, 21, kCard)), "failed");
    const Xml there = order(mia, 21, kNetwork);
    EXPECT_EQ(status(tom, there), "failed") << "somebody else's";
    EXPECT_EQ(gems(mia), with({}));
    EXPECT_EQ(status(mia, there), "completed");
    EXPECT_EQ(status(mia, there), "failed") << "once is enough";
    EXPECT_EQ(gems(mia), with({21}));
}

TEST_F(PaymentsTest, APortalAsksFirstAndItsReceiptCountsOnce) {
    const auto call = [&](const Visitor& by, const Xml& bought, const char* agreed) {
        const runtime::Json purchase = runtime::Json::object({{"data", bought.child("orderID").integer()}});
        return runtime::Json::parse(
            by.page("portal/",
                    {{"function", "drummockPurchaseItems"}, {"argument", purchase.write()}, {"agreed", agreed}})
                .body);
    };
    const char* path = "members/completeDrummockPayment";
    const Xml there = order(mia, 21, 39);
    EXPECT_FALSE(call(tom, there, "true")["answers"][0]["argument"]["success"].flag()) << "somebody else's";
    EXPECT_TRUE(call(mia, there, "").has("title"));
    EXPECT_EQ(pay(mia, path, there, {}), "2") << "nothing was paid yet";
    EXPECT_TRUE(call(mia, there, "true")["answers"][0]["argument"]["success"].flag());
    EXPECT_EQ(gems(mia), with({21})) << "also when the answer gets lost";
    for (int i = 0; i < 2; ++i) EXPECT_EQ(pay(mia, path, there, {}), "1");
    EXPECT_EQ(gems(mia), with({21}));
}

TEST_F(PaymentsTest, TheHostedPhoneCompanyTakesSignedOrdersOnly) {
    const Xml there = order(mia, 13, 31);
    const auto prepare = [&](const std::string& secret) {
        runtime::FormVariables query = {
            {"action", "prepare"}, {"consumer-id", std::to_string(mia.id)}, {"param", there.child("orderID").text()}};
        std::string text;
        for (const auto& [name, value] : query) text += name + value;
        query.emplace_back("sig", runtime::md5(text + secret));
        return Xml::parse(mia.page("billing/request", query).body).child("buy-url").text();
    };
    EXPECT_EQ(prepare("guessed"), "");
    runtime::HttpQuery browser;
    browser.url = prepare(phoneSecret());
    EXPECT_NE(world->answer(browser).body.find("<form"), std::string::npos);
    EXPECT_EQ(gems(mia), with({}));
    browser.method = runtime::HttpMethod::Post;
    for (int i = 0; i < 2; ++i) world->answer(browser);
    EXPECT_EQ(gems(mia), with({13}));
}

TEST_F(PaymentsTest, WhatIsOnThePhoneBillComesThoughTheProgramNeverHearsOfIt) {
    const Xml there = order(mia, 4, 21);
    const auto code = [&](const Visitor& by, const std::string& password) {
        const runtime::FormVariables typed = {{"orderID", there.child("orderID").text()}, {"password", password}};
        return Xml::parse(by.page("phone", typed).body).child("status").child("code").text();
    };
    const Xml page = Xml::parse(mia.page("phone", {{"orderID", there.child("orderID").text()}}).body);
    const std::string step = page.child("flow").child("step_1").text(), password = step.substr(step.size() - 4);
    const char* path = "members/finance/completeTxtNationPayment";
    EXPECT_EQ(code(mia, "1"), "5");
    EXPECT_EQ(code(tom, password), "") << "somebody else's";
    EXPECT_EQ(pay(mia, path, there, {{"transactionID", password}}), "2") << "nothing was paid yet";
    for (int i = 0; i < 2; ++i) EXPECT_EQ(code(mia, password), "4") << "also when the answer gets lost";
    EXPECT_EQ(gems(mia), with({4}));
    EXPECT_EQ(pay(mia, path, there, {{"transactionID", password}}), "1");
    EXPECT_EQ(gems(mia), with({4}));
}

TEST_F(PaymentsTest, PocketMoneyLastsAWeekAndGrowsOnce) {
    const auto status = [&](int product) { return order(mia, product, kPocketMoney).child("statusCode").text(); };
    EXPECT_EQ(status(21), "1");
    EXPECT_EQ(status(6), "4");
    EXPECT_EQ(gems(mia), with({21}));
    for (int i = 0; i < 2; ++i) mia.page("members/requestLimitIncrease", {{"productID", "6"}});
    EXPECT_EQ(status(6), "1");
    EXPECT_EQ(status(6), "1");
    EXPECT_EQ(status(26), "4") << "50 dollars a week, however often one asks";
    runtime::Clock::advance(double(kWeeks));
    EXPECT_EQ(status(6), "1");
    EXPECT_EQ(status(26), "4");
}

TEST_F(PaymentsTest, OnlyTheTestCardPaysAndOnlyOnce) {
    const Xml open = order(mia, 26, kCard);
    const char* path = "members/finance/completeCreditCardPayment";
    EXPECT_EQ(gems(mia), with({}));
    EXPECT_EQ(pay(mia, path, open, {{"ccNumber", "5500005555555559"}, {"keepCard", "true"}}), "2");
    EXPECT_EQ(pay(tom, path, open, {{"ccNumber", kTestCard}}), "2") << "it is her order";
    EXPECT_EQ(pay(mia, path, open, {{"ccNumber", kTestCard}, {"keepCard", "true"}}), "1");
    EXPECT_EQ(pay(mia, path, open, {{"ccNumber", kTestCard}}), "1") << "no answer came: it is paid";
    EXPECT_EQ(pay(tom, path, open, {{"ccNumber", kTestCard}}), "2");
    EXPECT_EQ(gems(mia), with({26}));
    const std::string facts = world->account(mia.id)->facts.write();
    EXPECT_NE(facts.find("1111"), std::string::npos);
    EXPECT_EQ(facts.find("41111"), std::string::npos) << "no more than the end is kept";
}

TEST_F(PaymentsTest, AReceiptCountsOnceHoweverOftenItComes) {
    const Xml open = order(mia, 26, 47);
    const char* path = "completeGooglePlayPayment";
    const auto store = [&](const Visitor& by, runtime::FormVariables variables) {
        variables.emplace_back("orderID", open.child("orderID").text());
        return runtime::Json::parse(by.page("members/testStore", variables).body);
    };
    EXPECT_TRUE(store(tom, {{"operation", "buy"}}).has("error")) << "it is her order";
    const std::string receipt = store(mia, {{"operation", "buy"}})["token"].text();
    EXPECT_EQ(pay(mia, path, open, {{"purchaseToken", "made up"}}), "2");
    EXPECT_EQ(pay(tom, path, open, {{"purchaseToken", receipt}}), "2");
    for (int i = 0; i < 2; ++i) EXPECT_EQ(pay(mia, path, open, {{"purchaseToken", receipt}}), "1");
    EXPECT_EQ(gems(mia), with({26}));
    EXPECT_EQ(store(mia, {{"operation", "open"}})["open"].size(), 1u);
    store(mia, {{"operation", "finish"}, {"receipt", receipt}});
    EXPECT_EQ(store(mia, {{"operation", "open"}})["open"].size(), 0u);
}

// The most that a week has is 50 dollars.
TEST_F(PaymentsTest, NoWayLeadsAroundTheWeeksLimit) {
    constexpr int kStore = 47, kTen = 21;
    std::vector<std::pair<Xml, std::string>> receipts;
    for (int i = 0; i < 12; ++i) {
        const Xml open = order(mia, kTen, kStore);
        const std::string id = open.child("orderID").text();
        const auto sold =
            runtime::Json::parse(mia.page("members/testStore", {{"operation", "buy"}, {"orderID", id}}).body);
        if (!sold.has("error")) receipts.emplace_back(open, sold["token"].text());
    }
    for (const auto& [open, receipt] : receipts)
        pay(mia, "completeGooglePlayPayment", open, {{"purchaseToken", receipt}});
    const int bought = gems(mia);
    EXPECT_LE(bought, with({kTen, kTen, kTen, kTen, kTen}));

    // A kept card pays what was ordered by card only.
    pay(tom, "members/finance/completeCreditCardPayment", order(tom, 26, kCard),
        {{"ccNumber", kTestCard}, {"keepCard", "true"}, {"ccExpirationYY", "99"}});
    const int before = gems(tom);
    for (int i = 0; i < 3; ++i) {
        pay(tom, "members/finance/quickBuy", order(tom, 4, kGiftCard),
            {{"method", "completePayment"}, {"ccCVV2", "123"}});
    }
    EXPECT_EQ(gems(tom), before);
}

TEST_F(PaymentsTest, AGiftCardPaysOneSmallPack) {
    const char* path = "members/completeBlackhawkPayment";
    EXPECT_EQ(order(mia, 6, kGiftCard).child("statusCode").text(), "2");
    const Xml first = order(mia, 4, kGiftCard), second = order(mia, 26, kGiftCard);
    EXPECT_EQ(pay(mia, path, first, {{"PIN", "LAMP"}}), "2");
    for (int i = 0; i < 2; ++i) EXPECT_EQ(pay(mia, path, first, {{"PIN", "Lamp-2204"}}), "1") << "as phones write it";
    EXPECT_EQ(pay(mia, path, second, {{"PIN", "LAMP-2204"}}), "2");
    EXPECT_EQ(gems(mia), with({4}));
}

TEST_F(PaymentsTest, AKeptCardPaysUntilItIsOver) {
    const auto said = [](const runtime::HttpReply& reply) {
        return Xml::parse(reply.body).child("statusMessage").text();
    };
    const auto pays = [&] {
        const std::string id = order(mia, 26, kCard).child("orderID").text();
        const runtime::FormVariables typed = {{"method", "completePayment"}, {"ccCVV2", "123"}, {"orderID", id}};
        return !runtime::Json::parse(mia.page("members/finance/quickBuy", typed).body).has("errors");
    };
    const runtime::FormVariables now = {{"ccExpirationMM", "12"}, {"ccExpirationYY", "25"}},
                                 later = {{"ccExpirationMM", "12"}, {"ccExpirationYY", "27"}};
    runtime::FormVariables card = now;
    card.insert(card.end(), {{"ccNumber", kTestCard}, {"keepCard", "true"}});
    EXPECT_EQ(pay(mia, "members/finance/completeCreditCardPayment", order(mia, 26, kCard), card), "1");
    EXPECT_TRUE(pays());
    runtime::Clock::advance(40.0 * kDays);
    EXPECT_FALSE(pays());
    const char* renew = "members/finance/adyenUpdateStoredDetails";
    mia.page(renew, later);
    EXPECT_TRUE(pays());
    mia.page("members/finance/quickBuy", {{"method", "deleteProfile"}});
    EXPECT_EQ(said(mia.page(renew, later)), "You keep no card here any more.") << "the letter about it is still there";
}

TEST_F(PaymentsTest, TheCardFormKnowsWhatThePlayerHasTold) {
    world->accounts().saveLogin(account(mia), "mia@example.com", "lamps");
    for (const auto& [country, code] : {std::pair(276, "DE"), std::pair(0, "null")}) {
        account(mia).setProperty(Tag::kDBCountry, country);
        const std::string id = order(mia, 26, kCard).child("orderID").text();
        const Xml known = Xml::parse(mia.page("getCustomerDetails", {{"orderID", id}}).body);
        EXPECT_EQ(known.child("userEmail").text(), "mia@example.com");
        EXPECT_EQ(known.child("countryCode").text(), code);
    }
}

TEST_F(PaymentsTest, PresentsGoToOthersAndMembershipsPayEachMonth) {
    EXPECT_EQ(order(mia, 26, kPocketMoney, tom.id).child("statusCode").text(), "1");
    EXPECT_EQ(gems(mia), with({}));
    EXPECT_EQ(order(tom, 58, kPocketMoney).child("statusCode").text(), "1");
    const int monthly = zantalia::FriendRecord{.fMember = true}.gemsForCrew();
    EXPECT_EQ(gems(tom), with({26}) + monthly);
    EXPECT_TRUE(world->account(tom.id)->isResident());
    runtime::Clock::advance(double(31 * kDays));
    tom.signIn(tom.id);
    tom.enter();
    EXPECT_EQ(gems(tom), with({26}) + 2 * monthly) << "it goes on until he cancels it";
    tom.page("members/requestSubscriptionCancel", {});
    EXPECT_TRUE(world->account(tom.id)->isResident()) << "what is paid for stays";
    runtime::Clock::advance(double(60 * kDays));
    tom.signIn(tom.id);
    tom.enter();
    EXPECT_EQ(gems(tom), with({26}) + 2 * monthly);
    EXPECT_FALSE(world->account(tom.id)->isResident());
    const auto countTold = [&] {
        return world->store().one("SELECT COUNT(*) FROM letters WHERE receiver = ? AND meta LIKE '%<renew%'", {tom.id});
    };
    EXPECT_EQ(countTold().number(), 1);
    tom.enter();
    EXPECT_EQ(countTold().number(), 1);
}

TEST_F(PaymentsTest, EachMonthThatRenewsItselfIsPaid) {
    const auto buys = [&](int product) { return order(mia, product, kPocketMoney).child("statusCode").text() == "1"; };
    EXPECT_TRUE(buys(58));
    for (const std::int64_t days : {30, 23, 353}) {  // a month later, two, and fourteen
        runtime::Clock::advance(double(days * kDays));
        EXPECT_FALSE(buys(6)) << "20 dollars, of which 10 went for the month";
        runtime::Clock::advance(double(kWeeks));
        EXPECT_TRUE(buys(6));
    }
}

TEST_F(PaymentsTest, MonthsInTheClubAreMonthsAsAResident) {
    constexpr int kClubMonth = 19;
    mia.page("members/requestLimitIncrease", {});
    EXPECT_EQ(order(mia, kClubMonth, kPocketMoney).child("statusCode").text(), "1");
    EXPECT_EQ(boostOf(*world->person(mia.id)), 30) << "more than other residents";
    runtime::Clock::advance(40.0 * kDays);
    mia.signIn(mia.id);
    mia.enter();
    mia.ask(*zantalia::Message::makeMessage(MsgTag::kTagMessageMyDetails));
    const auto me = runtime::make<zantalia::Player>();
    me->readFromMessage(*mia.last(MsgTag::kTagMessageMyDetails)->getBody().getChild(0));
    EXPECT_EQ(me->consecutiveMonthsAsResident(), 1);
    mia.page("members/requestSubscriptionCancel", {});
    EXPECT_TRUE(world->account(mia.id)->isInClub()) << "the second month is paid, too";
}

TEST_F(PaymentsTest, APresentNeitherBeginsNorEndsARenewal) {
    const auto residentIn = [&](std::int64_t days) {
        runtime::Clock::advance(double(days * kDays));
        return world->account(tom.id)->isResident();
    };
    order(mia, 58, kPocketMoney, tom.id);
    EXPECT_FALSE(residentIn(63));
    order(tom, 58, kPocketMoney);
    order(mia, 58, kPocketMoney, tom.id);
    EXPECT_TRUE(residentIn(200));
}

TEST_F(PaymentsTest, WhatAMembershipOwesWhoIsAwayOutlivesAPresent) {
    tom.page("members/requestLimitIncrease", {{"productID", "2"}});
    EXPECT_EQ(order(tom, 2, kPocketMoney).child("statusCode").text(), "1");
    runtime::Clock::advance(400.0 * kDays);
    EXPECT_EQ(order(mia, 58, kPocketMoney, tom.id).child("statusCode").text(), "1");
    EXPECT_EQ(gems(tom), with({}) + (12 + 1) * zantalia::FriendRecord{.fMember = true}.gemsForCrew());
}

TEST_F(PaymentsTest, WhoIsAResidentByAPassGetsTheGemsOfAPaidMonthAtOnce) {
    extendMembership(*world, account(tom), Membership::Resident, 1, 0);
    EXPECT_EQ(gems(tom), with({}));
    EXPECT_EQ(order(tom, 58, kPocketMoney).child("statusCode").text(), "1");
    EXPECT_EQ(gems(tom), with({}) + zantalia::FriendRecord{.fMember = true}.gemsForCrew());
}

TEST_F(PaymentsTest, WhoPlaysWhenHisMonthTurnsGetsItsGemsThen) {
    order(tom, 58, kPocketMoney);
    const int before = gems(tom);
    world->accounts().change(account(tom), [](Account& changed) {
        runtime::Json monthly = changed.facts["residentGems"];
        monthly.set("next", runtime::Clock::date() + 10000);
        changed.facts.set("residentGems", monthly);
    });
    step(60000);
    EXPECT_EQ(gems(tom), before + zantalia::FriendRecord{.fMember = true}.gemsForCrew());
}

TEST_F(PaymentsTest, WhatWasPromisedComesThoughTheWeekendEndsMeanwhile) {
    while (!gemCampaignEnds()) runtime::Clock::advance(double(kHours));
    runtime::Clock::advance(double(gemCampaignEnds() - runtime::Clock::date() - kMinutes));
    const Xml promised = order(mia, 26, kCard);
    runtime::Clock::advance(2.0 * kMinutes);
    const Xml chosenBefore = order(mia, 26, kCard);
    runtime::Clock::advance(double(kHours));
    const Xml plain = order(mia, 26, kCard);
    const int usual = with({26}) - with({});
    const char* path = "members/finance/completeCreditCardPayment";
    for (const Xml& one : {promised, chosenBefore}) {
        const int before = gems(mia);
        EXPECT_EQ(pay(mia, path, one, {{"ccNumber", kTestCard}}), "1");
        EXPECT_GT(gems(mia), before + usual);
    }
    const int between = gems(mia);
    EXPECT_EQ(pay(mia, path, plain, {{"ccNumber", kTestCard}}), "1");
    EXPECT_EQ(gems(mia), between + usual);
}

TEST_F(PaymentsTest, WhoseMembershipEndsWhileHePlaysIsNoMemberForAnybody) {
    world->accounts().change(account(mia), [](Account& changed) {
        changed.setMember(Membership::Resident, runtime::Clock::date() + 10000);
    });
    mia.heard.clear();
    tom.heard.clear();
    step(60000);
    EXPECT_TRUE(mia.last(MsgTag::kTagMessageMyDetails));
    ASSERT_TRUE(tom.last(MsgTag::kTagMessagePlayerInfo));
    EXPECT_EQ(tom.last<zantalia::PersonInfo>(MsgTag::kTagMessagePlayerInfo).fMember, false);
}

}  // namespace
}  // namespace localworld
