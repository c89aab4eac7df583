#include "client/payment/partners/PartnerPayments.h"

#include <gtest/gtest.h>

#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/core/PlayerReset.h"
#include "client/core/helpers/NamedValues.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/LString.h"
#include "client/diag/Output.h"
#include "client/diag/tests/LogCapture.h"
#include "client/payment/Kpayid.h"
#include "client/payment/partners/DrummockHelper.h"
#include "client/shell/partner/PartnerPage.h"
#include "client/shell/partner/WorldPartnerPage.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"
#include "runtime/Network.h"
#include "runtime/Script.h"
#include "runtime/Stage.h"

namespace zantalia {
namespace {

using runtime::Json;
using runtime::Loop;

struct PartnerPaymentsTest : testing::Test {
    PartnerPaymentsTest() {
        runtime::Clock::useTestTime();
        Interface::reset();
        Interface::init(NamedValues{{"main", "http://web/"}, {"sslmain", "http://web/"}});
        SpriteStage2d::init(stage.get(), true);
        stage->addChild(stage2d());
        server = runtime::Server::http(
            runtime::Reach::Here, "web", 80,
            [this](const runtime::HttpQuery& query, const runtime::HttpAnswer& answer) {
                if (query.path().find("complete") != std::string::npos) {
                    completed = query.path() + " " + query.variable("orderID") + query.variable("orderId");
                }
                answer({200, "<r><status>" + status + "</status></r>"});
            });
    }
    ~PartnerPaymentsTest() override {
        PartnerPage::play(nullptr);
        Kenv::use(Kenv::Home);
        Loop::get().reset();
        SpriteStage2d::reset();
        Interface::reset();
        runtime::Clock::useRealTime();
    }
    void pay(int kpayid) {
        const auto prod = runtime::make<Prod>();
        prod->idprod = 4;
        EXPECT_TRUE(payAtPartner(kpayid, 9, *prod));
        for (int i = 0; i < 3; ++i) Loop::get().step(500);
    }
    bool shows(const char* key) { return runtime::Script::find(*stage, LS(key).toString()).has_value(); }

    LogCapture log;
    Ref<runtime::Stage> stage = runtime::make<runtime::Stage>(990, 658);
    Ref<runtime::Server> server;
    std::string status = "1", completed;
};

TEST_F(PartnerPaymentsTest, AHotelsPageInPlaceOfThePartnersIsNoAnswer) {
    const auto page = runtime::make<WorldPartnerPage>("http://web/portal/");
    PartnerPage::play([page](const std::string& function, const Json& argument) { page->call(function, argument); });
    pay(Kpayid::Ostrel);
    EXPECT_TRUE(shows("paymentchoice.checkout_error.unreached"));
}

TEST_F(PartnerPaymentsTest, WithoutAPageThePlayerHearsSoAtOnce) {
    pay(Kpayid::Thimbleck);
    EXPECT_TRUE(shows("paymentchoice.checkout_error.not_here"));
    EXPECT_FALSE(shows("paymentchoice.popup_processing"));
    EXPECT_FALSE(payAtPartner(Kpayid::PayPal, 9, *runtime::make<Prod>()));
}

TEST_F(PartnerPaymentsTest, ThePagesAnswerEndsThePurchase) {
    std::string item;
    PartnerPage::play([&](const std::string& function, const Json& argument) {
        if (function == "farrowlineShowItem") {
            item = argument["siteName"].text() + " " + argument["item"].text();
            PartnerPage::answer("farrowlineRedeemCode", Json::object({{"quilletCode", "abc"}}));
        }
        if (function == "thimbleckBuy") PartnerPage::answer("thimbleckPaymentCallback", Json::object());
    });
    pay(Kpayid::FarrowlineCoins);
    EXPECT_EQ(item, "zantalia_v1 4");
    EXPECT_EQ(completed, "/members/completeFarrowlineQuilletPayment 9");
    EXPECT_FALSE(shows("paymentchoice.checkout_error.unknown"));
    status = "2";
    pay(Kpayid::FarrowlineCoins);
    EXPECT_TRUE(shows("paymentchoice.checkout_error.unknown"));
    pay(Kpayid::Thimbleck);
    EXPECT_TRUE(shows("purchase_center.quickbuy.success.text"));
}

TEST_F(PartnerPaymentsTest, DrummockCountsOnlyWhomItKnows) {
    std::string counted;
    PartnerPage::play([&](const std::string& function, const Json& argument) {
        if (function == "drummockSubmitStat") counted += argument["name"].text() + argument["value"].text() + " ";
        if (function != "drummockConnect") return;
        PartnerPage::answer("drummockConnected", Json::object({{"username", "Ann"}, {"gameAuthToken", "token"}}));
    });
    DrummockHelper::sendStat(DrummockStat::levelAchieved, 3);
    DrummockHelper::connect();
    DrummockHelper::sendStat(DrummockStat::levelAchieved, 4);
    EXPECT_EQ(counted, "initialized1 Level4 ");
    EXPECT_EQ(DrummockHelper::userName(), "Ann");
    EXPECT_EQ(Output::withoutSecrets(DrummockHelper::userToken()), "(hidden)");
    PlayerReset::run();
}

// Both sell only once their own services have begun.
TEST_F(PartnerPaymentsTest, WhoBuysTooSoonWaitsBehindANotice) {
    const struct {
        const Kenv& env;
        const char *purchase, *service;
        Json answer;
    } partners[] = {{Kenv::Yarrick, "yarrickStartTransaction", "yarrickSession", Json::object({{"sessionId", "s"}})},
                    {Kenv::TollimarSallowmere, "sallowmereStartPurchase", "sallowmereAnswer",
                     Json::object({{"method", "getWrappingID"}, {"data", Json::object({{"wrappingID", "w"}})}})}};
    for (const auto& partner : partners) {
        Kenv::use(partner.env);
        std::string sold;
        PartnerPage::play([&](const std::string& function, const Json& argument) {
            if (function == partner.purchase) sold += argument.write();
        });
        pay(Kpayid::PayPal);
        EXPECT_TRUE(sold.empty() && shows("paymentchoice.popup_processing")) << partner.purchase;
        PartnerPage::answer(partner.service, partner.answer);
        EXPECT_FALSE(sold.empty() || shows("paymentchoice.popup_processing")) << partner.purchase;
        PlayerReset::run();
        pay(Kpayid::PayPal);  // and now they never do
        for (int i = 0; i < 50; ++i) Loop::get().step(500);
        EXPECT_TRUE(shows("paymentchoice.checkout_error.not_here")) << partner.purchase;
        PlayerReset::run();
    }
}

}  // namespace
}  // namespace zantalia
