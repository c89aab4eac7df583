/*
 * Drives a PaymentCenterContext against a web server that lives in the same process, under a clock
 * that moves when the loop is stepped. The fixture answers campaign queries at once but keeps the
 * queries for products in a list, so a test decides when, in what order and whether they are
 * answered. A test calls load(), then answer() with products written by pack(), and compares what
 * the model holds and which events it raised. The clock, Interface, the stage and the campaign
 * data are shared by the whole process, so the destructor puts them back for the next test.
 */
#include <gtest/gtest.h>

#include "client/boot/Interface.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/diag/tests/LogCapture.h"
#include "client/payment/PaymentHelper.h"
#include "client/payment/center/PaymentCenterContext.h"
#include "client/payment/center/ProductTabEnum.h"
#include "client/payment/center/ProductsContainer.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"
#include "runtime/Network.h"
#include "runtime/Stage.h"

namespace zantalia {
namespace {

using runtime::Clock;
using runtime::Loop;

// A web server that answers when it is told to.
struct PaymentModelTest : testing::Test, runtime::Shared {
    PaymentModelTest() {
        Clock::useTestTime();
        Interface::reset();
        Interface::init(NamedValues{{"main", "http://web/"}});
        SpriteStage2d::init(stage.get(), true);
        server = runtime::Server::http(
            runtime::Reach::Here, "web", 80,
            [this](const runtime::HttpQuery& query, const runtime::HttpAnswer& answer) {
                // The text is read when the query comes in, so a test has to set campaigns before
                // it calls load().
                if (query.path().ends_with("GemCampaigns")) return answer({200, campaigns});
                if (!query.path().ends_with("PaymentMethods")) return answer({200, ""});
                waiting.push_back(answer);
            });
        // Events other than these four never reach heard, so the comparisons with it say nothing
        // about them.
        for (const char* event :
             {PaymentCenterEvent::PRODUCTS_AND_PAYMENTS_LOADED, PaymentCenterEvent::EMPTY_PRODUCTS_RESPONSE,
              PaymentCenterEvent::NO_PRODUCTS_RESPONSE, ProductCampaignEvent::EXPIRED}) {
            context->listen(event, this, [this](runtime::Event& raised) { heard.push_back(raised.type().text()); });
        }
    }
    ~PaymentModelTest() override {
        for (const runtime::HttpAnswer& late : waiting) late({503, ""});  // a request lives until its answer
        // Carries the late answers to their requests before the loop is reset and the things they
        // use are torn down.
        Loop::get().step(100);
        Loop::get().reset();
        PaymentHelper::clearCampaignData();
        SpriteStage2d::reset();
        Interface::reset();
        Clock::useRealTime();
    }
    // The step gives the request time to reach the server; without it waiting would still be empty
    // when a test calls answer(0, ...).
    void load() {
        context->payments->loadProductsAndPaymentData();
        Loop::get().step(100);
    }
    // Requests count from 0 in the order they came in. Answered ones stay in the list, so numbers
    // don't shift, and at() throws for a request that was never made.
    void answer(std::size_t request, const std::string& products) {
        waiting.at(request)({200, "<response>" + products + "</response>"});
        Loop::get().step(100);
    }
    // Each label carries the id of the product, not of the way to pay, which shows later from
    // which product a label was taken. No type is written, and such a product counts as gems.
    static std::string pack(int id, int gems, const std::vector<int>& ways) {
        std::string text =
            "<product><id>" + std::to_string(id) + "</id><gemsNow>" + std::to_string(gems) + "</gemsNow>";
        for (int way : ways) {
            text += "<paymentMethod><id>" + std::to_string(way) + "</id><label>" + std::to_string(id) +
                    "</label></paymentMethod>";
        }
        return text + "</product>";
    }
    // Every id is followed by a blank, the last one too, hence the blank at the end of the
    // expected texts.
    std::string ways(int product) const {
        std::string text;
        for (const PaymentData& data : context->payments->paymentDatasForProduct(product)) {
            text += std::to_string(data.id) + " ";
        }
        return text;
    }

    LogCapture log;
    Ref<runtime::Stage> stage = runtime::make<runtime::Stage>(990, 658);
    Ref<runtime::Server> server;
    std::string campaigns = "[]";
    std::vector<runtime::HttpAnswer> waiting;
    // Members are made before the constructor's body runs, so this context exists before the test
    // clock and Interface are set up.
    Ref<PaymentCenterContext> context = runtime::make<PaymentCenterContext>();
    std::vector<std::string> heard;
};

TEST_F(PaymentModelTest, SlowWaysToPayGoWhenThereAreManyOthers) {
    load();
    answer(0, pack(1, 10, {59, 16, 13, 22, 58, 10}) + pack(2, 70, {13, 16, 22, 58, 10}) +
                  pack(3, 30, {10, 11, 12, 14, 15}) + "<product><id>4</id><type>MEMBERSHIP</type></product>");
    EXPECT_EQ(heard, std::vector<std::string>{PaymentCenterEvent::PRODUCTS_AND_PAYMENTS_LOADED});
    // Of 59, 16, 13, 22, 58 and 10 the ways 59 and 13 go, and the others keep their order.
    EXPECT_EQ(ways(1), "16 22 58 10 ");
    EXPECT_EQ(ways(2), "16 22 58 10 ");
    EXPECT_EQ(ways(3), "10 11 12 14 15 ") << "none of them is slow";
    const auto gems = context->payments->getProductsByTab(ProductTabEnum::GEMS.id);
    // Product 4 is a membership and stays out of this tab, which leaves three. With 70, 30 and 10
    // gems they come as 2, 3, 1.
    ASSERT_EQ(gems.size(), 3u);
    EXPECT_TRUE(gems[0]->idprod == 2 && gems[2]->idprod == 1) << "most gems first";
    gems[0]->rgkpayid.clear();
    EXPECT_EQ(ways(2), "16 22 58 10 ") << "only copies are given away";
    // Way 16 is the first that is left, and both product 1 and product 2 offer it with their own
    // label.
    EXPECT_EQ(context->payments->paymentDatas()[0].label, "1") << "the first label counts";
}

TEST_F(PaymentModelTest, MorePacksThanFitTurnLikePages) {
    load();
    std::string packs;
    // Gems fall as ids rise, from 998 for pack 2 to 974 for pack 26, so sorting by most gems keeps
    // the packs in the order of their ids.
    for (int id : {2, 4, 6, 19, 21, 26}) packs += pack(id, 1000 - id, {16});
    answer(0, packs);
    auto shelf = stage->addChild(runtime::make<ProductsContainer>(*context));
    shelf->setPosition(10, 85);
    shelf->setProductOptions(context->payments->getProductsByTab(ProductTabEnum::GEMS.id));
    const auto inView = [&] {
        std::string ids;
        for (const Ref<ProductOption>& card : shelf->products()) {
            // Measured on the stage, which is 990 wide: a card counts as in view when its middle
            // lies within it.
            const double middle = card->bounds(nullptr).center().x;
            if (middle > 0 && middle < 990) ids += std::to_string(card->id()) + " ";
        }
        return ids;
    };
    const auto turn = [&](double x) {
        stage->click({x, 550});
        // The cards need time to slide; asked at once, inView() could still find the old page.
        Loop::get().step(1000);
        return inView();
    };
    constexpr double kNext = 935, kBack = 30;
    Loop::get().step(2000);  // they slide in
    EXPECT_EQ(inView(), "2 4 6 19 ");
    // Six cards at four a page: the second page starts at the third card, not the fifth, so two
    // cards are seen on both.
    EXPECT_EQ(turn(kNext), "6 19 21 26 ") << "the last page is full, too";
    EXPECT_EQ(turn(kBack), "2 4 6 19 ");
}

TEST_F(PaymentModelTest, AskedFourTimesAndTheFirstAnswerCounts) {
    load();
    Loop::get().step(25000);
    // No answer came for 25 seconds, so a second request went out while the first was still open.
    ASSERT_EQ(waiting.size(), 2u);
    answer(0, pack(1, 10, {16}));
    // The empty reply to the second request must neither raise another event nor remove product 1.
    answer(1, "");
    EXPECT_EQ(heard, std::vector<std::string>{PaymentCenterEvent::PRODUCTS_AND_PAYMENTS_LOADED});
    EXPECT_TRUE(context->payments->getProductById(1));

    // The events of the second round are compared on their own.
    heard.clear();
    load();
    for (int i = 0; i < 10; ++i) Loop::get().step(10000);
    EXPECT_EQ(heard, std::vector<std::string>{PaymentCenterEvent::NO_PRODUCTS_RESPONSE});
    answer(waiting.size() - 1, pack(5, 10, {16}));
    EXPECT_FALSE(context->payments->getProductById(5)) << "it comes too late";
}

TEST_F(PaymentModelTest, ABonusCountsForItsOwnProductUntilItEnds) {
    campaigns = R"([{"gem_campaign_id": 7, "end_time": "2025-12-22 18:00:05.0", "bonus_percentages": [
                     {"product_id": -1, "percentage": 10}, {"product_id": 4, "percentage": 50}]}])";
    load();
    const auto gems = [&](int product) {
        const auto offer = context->campaign->getOfferForProductId(product);
        // 0 stands for no offer at all, as an offer without any bonus would still give the 100.
        return offer ? offer->offerData.gemsWith(100) : 0;
    };
    EXPECT_EQ(gems(4), 150);
    // Product 26 has no entry of its own and gets the 10 percent of -1. Product 4 gets its own 50
    // and not both, which would make 160.
    EXPECT_EQ(gems(26), 110);
    // Ten seconds take the clock past the campaign's end time.
    for (int i = 0; i < 10; ++i) Loop::get().step(1000);
    EXPECT_EQ(heard, std::vector<std::string>{ProductCampaignEvent::EXPIRED});
    EXPECT_EQ(gems(4), 0) << "the server pays none any more";
    context->payments->giftPaymentUserId = 5;
    context->campaign->updateCampaignData();
    // Reading the campaigns again, now for a gift, must not bring back one that has ended.
    EXPECT_EQ(gems(4), 0);
}

}  // namespace
}  // namespace zantalia
