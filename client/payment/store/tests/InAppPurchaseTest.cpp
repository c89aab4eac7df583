#include <gtest/gtest.h>

#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/core/PlayerReset.h"
#include "client/core/helpers/NamedValues.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/diag/tests/LogCapture.h"
#include "client/model/Props.h"
#include "client/payment/CheckoutDialogs.h"
#include "client/payment/IAPEvent.h"
#include "client/payment/PropsData.h"
#include "client/payment/store/InAppPurchase.h"
#include "client/payment/store/StoreRoad.h"
#include "runtime/Clock.h"
#include "runtime/DeviceServices.h"
#include "runtime/Loop.h"
#include "runtime/Network.h"
#include "runtime/Script.h"
#include "runtime/Stage.h"

namespace zantalia {
namespace {

using runtime::DeviceService;
using runtime::DeviceServices;
using runtime::Json;
using runtime::Loop;

// A device with a store, and a web server that can fall silent.
struct InAppPurchaseTest : testing::Test {
    InAppPurchaseTest() {
        runtime::Clock::useTestTime();
        Interface::reset();
        Interface::init(NamedValues{{"main", "http://web/"}, {"sslmain", "http://web/"}, {"sessionID", "s-secret-17"}});
        Plat::init(PlatDevice::Android);
        Plat::current().setParameters(NamedValues());
        Props::AppStore::setLookup(&PropsData::lookup);
        SpriteStage2d::init(stage.get(), true);
        stage->addChild(stage2d());
        server = runtime::Server::http(
            runtime::Reach::Here, "web", 80,
            [this](const runtime::HttpQuery& query, const runtime::HttpAnswer& answer) {
                if (query.path().ends_with("initiatePayment")) return answer({200, order});
                if (!query.path().ends_with("completeGooglePlayPayment")) return answer({200, ""});
                receipts.push_back(query.variable("purchaseToken"));
                fToldToWait = ProcessingNotice::isShown();
                answer({silent-- > 0 ? 500 : 200, "<r><status>1</status></r>"});
            });
        DeviceServices::provide(DeviceService::Store, [this](const DeviceServices::Call& call, const auto& answer) {
            const Json paid = Json::object({{"order", 5}, {"receipt", "r"}, {"token", "t5"}});
            if (call.operation == "buy") {
                fOpen = purchase.isNull();
                return answer(fOpen ? paid : purchase);
            }
            if (call.operation == "finish") fOpen = false;
            Json reply = Json::object({{"products", Json::list()}, {"open", Json::list()}});
            for (const Json& id : call.arguments["ids"]) {
                Json products = reply["products"];
                products.append(Json::object({{"id", id}, {"price", "3 coins"}}));
                reply.set("products", products);
            }
            if (fOpen) {
                Json open = Json::list();
                open.append(paid);
                reply.set("open", open);
            }
            answer(reply);
        });
    }
    ~InAppPurchaseTest() override {
        DeviceServices::provide(DeviceService::Store, nullptr);
        Loop::get().reset();
        SpriteStage2d::reset();
        Interface::reset();
        Props::AppStore::setLookup(nullptr);
        runtime::Clock::useRealTime();
    }
    // What came of it.
    std::string buy() {
        auto shop = runtime::make<InAppPurchase>();
        std::string events;
        for (const char* type :
             {IAPEvent::ON_PRODUCTS_LOADED, IAPEvent::ON_PRODUCT_DETAILS_FAILED, IAPEvent::ON_PURCHASE_SUCCESS,
              IAPEvent::ON_PURCHASE_FAILED, IAPEvent::ON_PURCHASE_USER_CANCELLED, IAPEvent::ON_FULFILLMENT_FAILED}) {
            shop->listen(type, shop, [&events](IAPEvent& event) {
                events += event.type().text() + " " + std::to_string(event.idOrder) + ";";
            });
        }
        shop->start();
        Loop::get().step(500);
        if (shop->productInfo.empty()) return "nothing to buy";
        events.clear();
        shop->purchase(shop->productInfo.back());
        for (int i = 0; i < 140; ++i) Loop::get().step(500);
        return events;
    }

    LogCapture log;
    Ref<runtime::Stage> stage = runtime::make<runtime::Stage>(990, 658);
    Ref<runtime::Server> server;
    std::string order = "<r><statusCode>1</statusCode><orderID>5</orderID></r>";
    Json purchase;  // instead of a payment
    std::vector<std::string> receipts;
    int silent = 0;  // so often the server says nothing
    bool fOpen = false;
    bool fToldToWait = false;
};

TEST_F(InAppPurchaseTest, EveryEndIsToldOnce) {
    EXPECT_EQ(buy(), "onPurchaseSuccess 5;");
    EXPECT_EQ(receipts, std::vector<std::string>{"t5"});
    EXPECT_FALSE(fOpen);
    purchase = Json::object({{"cancelled", true}});
    EXPECT_EQ(buy(), "onPurchaseUserCancelled 5;");
    purchase = Json::object({{"error", "The card is at home."}});
    EXPECT_EQ(buy(), "onPurchaseFailed 5;");
    EXPECT_TRUE(runtime::Script::find(*stage, "The card is at home."));
    order = "<r><statusCode>2</statusCode><statusMessage>Not today.</statusMessage></r>";
    EXPECT_EQ(buy(), "onPurchaseFailed 0;");
    EXPECT_TRUE(runtime::Script::find(*stage, "Not today."));
    EXPECT_EQ(receipts.size(), 1u);
    EXPECT_FALSE(log.has("s-secret-17")) << "the session is the player's whole credential";
}

TEST_F(InAppPurchaseTest, WhatIsPaidIsHandedInUntilTheServerHasIt) {
    silent = 2;
    EXPECT_EQ(buy(), "onPurchaseSuccess 5;");
    EXPECT_EQ(receipts, (std::vector<std::string>{"t5", "t5", "t5"}));
    EXPECT_TRUE(fToldToWait);
    EXPECT_FALSE(ProcessingNotice::isShown());
    silent = 1000;
    EXPECT_EQ(buy(), "onFulfillmentFailed 5;");
    EXPECT_TRUE(fOpen);
    silent = 0;
    StoreRoad::open();  // with the next start
    for (int i = 0; i < 4; ++i) Loop::get().step(500);
    EXPECT_FALSE(fOpen);
    // Either the server has been silent since, or already the store.
    for (const Json& told : {Json(), Json::object({{"error", "No answer"}})}) {
        purchase = told;
        silent = 1000;
        const NamedValues chosen{{"prod", IStore::knownProducts().back()}};
        stage2d()->dispatchEvent(PayloadEvent(ProductEvent::PURCHASE, runtime::make<NamedValues>(chosen)));
        for (int i = 0; i < 140; ++i) Loop::get().step(500);
        fOpen = true;
        silent = 0;
        StoreRoad::open();  // back in the network
        for (int i = 0; i < 4; ++i) Loop::get().step(500);
        EXPECT_FALSE(fOpen) << told.write();
    }
    PlayerReset::run();
}

}  // namespace
}  // namespace zantalia
