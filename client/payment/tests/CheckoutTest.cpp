#include <gtest/gtest.h>

#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/core/helpers/NamedValues.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/LString.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/tests/LogCapture.h"
#include "client/model/Pcache.h"
#include "client/payment/HelperProductCheckout.h"
#include "client/payment/Kpayid.h"
#include "client/payment/PaymentPage.h"
#include "client/shell/ShellSettings.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"
#include "runtime/Network.h"
#include "runtime/Script.h"
#include "runtime/Stage.h"

namespace zantalia {
namespace {

using runtime::Loop;
using runtime::Script;

struct CheckoutTest : testing::Test {
    CheckoutTest() {
        runtime::Clock::useTestTime();
        Interface::reset();
        Interface::init(NamedValues{{"main", "http://web/"}, {"sslmain", "http://web/"}, {"image", "http://web/"}});
        SpriteStage2d::init(stage.get(), true);
        stage->addChild(stage2d());
        URLHelper::setOpener([this](const std::string& address) { opened = address; });
        server = runtime::Server::http(
            runtime::Reach::Here, "web", 80,
            [this](const runtime::HttpQuery& query, const runtime::HttpAnswer& answer) {
                if (query.path().ends_with("quickBuy")) return answer({stored.empty() ? 500 : 200, stored});
                if (query.path() == "/where" && query.variable("recipientID") == "0") return answer({200, page});
                if (!query.path().ends_with("initiatePayment")) return answer({200, ""});
                ++orders;
                answer({order.empty() ? 500 : 200, order});
            });
    }
    ~CheckoutTest() override {
        Loop::get().reset();
        URLHelper::setOpener(nullptr);
        SpriteStage2d::reset();
        Interface::reset();
        runtime::Clock::useRealTime();
    }
    void buy(HelperProductCheckout::Purchase purchase) {
        purchase.prod = runtime::make<Prod>();
        runtime::make<HelperProductCheckout>(*stage2d(), purchase)->checkout();
        Loop::get().step(500);
    }
    // A text, or the key of one.
    bool shows(const std::string& text) { return Script::find(*stage, LS(text).toString()).has_value(); }
    void tap(const std::string& text) {
        const auto target = Script::find(*stage, text);
        ASSERT_TRUE(target) << text;
        stage->click(target->at);
        Loop::get().step(500);
    }

    LogCapture log;
    Ref<runtime::Stage> stage = runtime::make<runtime::Stage>(990, 658);
    Ref<runtime::Server> server;
    std::string order, stored, page, opened;
    int orders = 0;
};

TEST_F(CheckoutTest, EveryOutcomeIsShownAsWhatItIs) {
    const std::string open = "<r><statusCode>1</statusCode><orderID>5</orderID>";
    const struct {
        std::string order;
        int kpayid;
        const char* text;
    } cases[] = {
        {open + "</r>", Kpayid::TestServiceInline, "purchase_center.quickbuy.success.text"},
        {open + "</r>", Kpayid::Thimbleck, "paymentchoice.checkout_error.not_here"},
        {open + "<redirectURL>http://pay/5</redirectURL></r>", Kpayid::PayPal,
         "paymentchoice.popup_processing.browser"},
        {"<r><statusCode>2</statusCode><statusMessage>No.</statusMessage></r>", Kpayid::PayPal, "No."},
        {"", Kpayid::TestServiceInline, "paymentchoice.checkout_error.unknown"},
        {"?", Kpayid::PayPal, "paymentchoice.checkout_error.unknown"}};
    for (const auto& one : cases) {
        order = one.order;
        buy({.kpayid = one.kpayid});
        EXPECT_TRUE(shows(one.text)) << one.text;
        EXPECT_FALSE(shows("Placing your order...") && opened.empty());
        tap("Close");
        EXPECT_FALSE(shows(one.text));
    }
    EXPECT_EQ(opened, "http://pay/5");
}

TEST_F(CheckoutTest, TheStoredCardPaysUnlessTheServerSaysNo) {
    order = "<r><statusCode>1</statusCode><orderID>5</orderID></r>";
    const std::pair<const char*, const char*> replies[] = {
        {"{}", "purchase_center.quickbuy.success.text"},
        {R"({"errors": "Stolen."})", "Stolen."},
        {"null", "paymentchoice.checkout_error.unknown"}};
    for (const auto& [reply, text] : replies) {
        stored = reply;
        buy({.kpayid = Kpayid::CreditCards, .quickBuyID = 1, .cvv2 = "123"});
        EXPECT_TRUE(shows(text)) << text;
        tap("Close");
    }
}

TEST_F(CheckoutTest, ACardThatIsToldOfAfterASignOutIsForgotten) {
    Kworld::set(Kworld::Dazmora);
    std::string known;
    const QuickBuyInfo::Function see(server, [&](const Ref<QuickBuyInfo>& card) { known = card->last4Digits; });
    stored = R"({"profile": {"cardLast4": "1111"}})";
    QuickBuyInfo::getQuickBuyInfo(see);
    QuickBuyInfo::clearQuickBuyInfo();
    Loop::get().step(500);
    stored = R"({"profile": {"cardLast4": "2222"}})";
    QuickBuyInfo::getQuickBuyInfo(see);
    Loop::get().step(500);
    EXPECT_EQ(known, "2222");
}

TEST_F(CheckoutTest, ACardIsAskedForAgainWhenNoAnswerCame) {
    Kworld::set(Kworld::Dazmora);
    std::string known;
    const QuickBuyInfo::Function see(server, [&](const Ref<QuickBuyInfo>& card) { known = card->last4Digits; });
    for (const char* reply : {"", "<p>Agree to our terms</p>", R"({"profile": {"cardLast4": "1111"}})"}) {
        stored = reply;
        QuickBuyInfo::getQuickBuyInfo(see);
        Loop::get().step(500);
    }
    EXPECT_EQ(known, "1111");
}

TEST_F(CheckoutTest, APresentIsAskedAboutFirst) {
    buy({.kpayid = Kpayid::PayPal, .useridGiftPayment = 7, .nameGiftPayment = "Ann"});
    EXPECT_TRUE(shows("You pay, and Ann gets it."));
    tap("Cancel");
    EXPECT_EQ(orders, 0);

    // Nobody knows whether it is paid, but Ann sees whether it came.
    Pcache::hold(runtime::make<Player>(7, "Ann"));
    buy({.kpayid = Kpayid::TestServiceInline, .useridGiftPayment = 7, .nameGiftPayment = "Ann"});
    tap("Go on");
    EXPECT_TRUE(shows(LS("paymentchoice.checkout_error.ask", "Ann").toString()));
    Pcache::reset();
}

TEST_F(CheckoutTest, APartnersOwnPageOpensAndNobodyReadsTheSessionThere) {
    const std::string asks = R"(url="{hostpath}payment.jsp" getPaymentURL="{hostpath}where")";
    const struct {
        std::string partner, answer, address;
    } cases[] = {
        {R"(url="{hostpath}payment.jsp")", "", "http://web/payment.jsp"},
        {R"(url="{hostpath}loginRedirect.jsp")", "", "http://web/loginRedirect.jsp?env=home&navigateTo=payment"},
        {asks, "<r><status>1</status><paymentURL>http://pay/7</paymentURL></r>", "http://pay/7"},
        {asks, "<r><status>2</status><paymentURL>http://pay/7</paymentURL></r>", ""},
        {asks, "<r><status>1</status><paymentURL>file:///home</paymentURL></r>", ""},
        {asks, "", ""}};
    for (const auto& one : cases) {
        opened.clear();
        page = one.answer;
        openPaymentPage(ShellSettings(
            runtime::Xml::parse("<s><environments><default><upsell " + one.partner + "/></default></environments></s>"),
            "home"));
        Loop::get().step(500);
        EXPECT_EQ(opened, one.address);
        EXPECT_EQ(shows("paymentchoice.checkout_error.unreached"), one.address.empty()) << one.answer;
        tap("Close");
    }
}

}  // namespace
}  // namespace zantalia
