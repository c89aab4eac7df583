// Partners' portals: the pages around the program, each with a purchase window of its own. This world plays them all,
// and every one of them takes the same play money.
#include "client/payment/Kpayid.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Cashier.h"
#include "localworld/answers/WebPage.h"

namespace localworld {
namespace {

using Order = Cashier::Order;
using zantalia::Kpayid;

// The page calls a function of the program.
Json call(const char* name, const Json& argument = {}) {
    return Json::object({{"name", name}, {"argument", argument}});
}

// What a window hands back to the program.
struct Window {
    const char* function;  // that opens it
    int way;
    const char* order;  // where the argument names it; empty: it is the argument; none: the latest one
    bool fReceipt;      // the program takes it to the web server; otherwise the partner tells that himself
    Json (*paid)(const std::string& receipt);
    Json (*givenUp)(const Texts& texts);
};

const Window kWindows[] = {
    {"thimbleckBuy", Kpayid::Thimbleck, "kvOrderID", false,
     [](const std::string&) { return call("thimbleckPaymentCallback", Json::object()); },
     [](const Texts&) {
         return call("thimbleckPaymentCallback", Json::object({{"errors", "paymentchoice.checkout_error.given_up"}}));
     }},
    {"ostrelBuy", Kpayid::Ostrel, "", false, [](const std::string&) { return call("ostrelPaymentSuccessCallback"); },
     [](const Texts&) { return call("ostrelPaymentCancelCallback"); }},
    {"brackwellBuy", Kpayid::Brackwell, "transactionid", false,
     [](const std::string&) { return call("brackwellPaymentCallback", Json::object()); },
     [](const Texts& texts) {
         return call("brackwellPaymentCallback", Json::object({{"errors", texts.text("playmoney.given_up")}}));
     }},
    {"sallowmereStartPurchase", Kpayid::Sallowmere, nullptr, true,
     [](const std::string& receipt) {
         return call("sallowmereAnswer",
                     Json::object({{"method", "purchaseComplete"},
                                   {"data", Json::object({{"receipt", receipt}, {"sku", "gems"}})}}));
     },
     [](const Texts&) { return call("sallowmereError", Json::object({{"method", "startPurchase"}})); }},
    {"farrowlineShowItem", Kpayid::FarrowlineCoins, nullptr, true,
     [](const std::string& receipt) { return call("farrowlineRedeemCode", Json::object({{"quilletCode", receipt}})); },
     [](const Texts&) { return call("farrowlineClosed"); }},
    {"drummockPurchaseItems", Kpayid::DrummockCredits, "data", true,
     [](const std::string&) { return call("drummockPurchaseResult", Json::object({{"success", true}})); },
     [](const Texts&) { return call("drummockPurchaseResult", Json::object({{"success", false}})); }},
    {"yarrickStartTransaction", Kpayid::Yarrick, nullptr, true,
     [](const std::string& receipt) {
         return call("yarrickTransactionEnded",
                     Json::object({{"statusCode", 200}, {"data", Json::object({{"orderId", receipt}})}}));
     },
     [](const Texts&) { return call("yarrickTransactionEnded", Json::object({{"statusCode", 475}})); }},
};

class Portals : public runtime::Shared {
public:
    explicit Portals(const Ref<Cashier>& cashier) : cashier_(cashier), world_(cashier->world()) {}

    HttpReply answer(const HttpQuery& query);
    HttpReply complete(const HttpQuery& query);

private:
    Json service(Account& player, const std::string& function, const Json& argument);
    std::optional<Order> orderFor(const Window& window, const Account& player, const Json& argument) const;
    Json open(const Window& window, const Order& order) const;
    Json pay(const Window& window, const Order& order);
    std::string address(const std::string& path) const {
        return "http://127.0.0.1:" + std::to_string(world_.webPort()) + path;
    }

    const Ref<Cashier> cashier_;
    World& world_;
};

Json answers(const Json& one) { return Json::object({{"answers", Json::list({one})}}); }

// What the portals do besides selling.
Json Portals::service(Account& player, const std::string& function, const Json& argument) {
    const std::string id = std::to_string(player.id);
    if (function == "drummockConnect") {
        return answers(call(
            "drummockConnected",
            Json::object(
                {{"isGuest", false}, {"username", player.name}, {"userId", "d" + id}, {"gameAuthToken", "play"}})));
    }
    if (function == "drummockSubmitStat") {
        world_.accounts().change(player, [&](Account& changed) {
            constexpr int kMost = 50;
            Json stats = changed.facts["drummock"];
            const std::string name = upTo(kMost, argument["name"].text());
            if (stats.has(name) || int(stats.size()) < kMost) stats.set(name, argument["value"].integer());
            changed.facts.set("drummock", stats);
        });
    }
    if (function == "drummockShowCreditPurchaseDialog") {
        return Json::object({{"open", address(argument.text() == "offers" ? "/offers/" : "/portal/")}});
    }
    if (function == "yarrickBeginGameSession") {
        return answers(call(
            "yarrickSession",
            Json::object({{"sdkVersion", "1"},
                          {"sessionId", "y" + id},
                          {"playerId", id},
                          {"microtransactionsSupported", true}})));
    }
    if (function == "sallowmereConnect") return answers(call("sallowmereAnswer", Json::object({{"method", "init"}})));
    if (function == "sallowmereGetWrappingID") {
        return answers(call(
            "sallowmereAnswer",
            Json::object({{"method", "getWrappingID"}, {"data", Json::object({{"wrappingID", "w" + id}})}})));
    }
    if (function == "brandConnectTestOffers") {
        const Json film = Json::object(
            {{"callToAction", world_.texts(player.id).text("offers.film")}, {"offerId", "film"}, {"rewards", 1}});
        return answers(call("onBCResponseCallback", Json::list({Json::list({film})})));
    }
    return Json::object();
}

std::optional<Order> Portals::orderFor(const Window& window, const Account& player, const Json& argument) const {
    const int id =
        !window.order
            ? int(world_.store()
                      .one("SELECT MAX(id) FROM orders WHERE player = ? AND way = ? AND state = 0",
                           {player.id, window.way})
                      .number())
            : int((*window.order ? argument[window.order] : argument).integer());
    const std::optional<Order> order = cashier_->openOrder(id);
    return order && order->player == player.id && order->way == window.way ? order : std::nullopt;
}

// Asks first.
Json Portals::open(const Window& window, const Order& order) const {
    const Texts& texts = world_.texts(order.player);
    return Json::object(
        {{"title", texts.text("network.pay.title", {texts.text("playmoney.way." + std::to_string(window.way))})},
         {"text", cashier_->titleOf(order) + ": " + texts.text("network.pay.text", {Cashier::dollars(order.cents)})},
         {"yes", texts.text("network.pay.button")},
         {"givenUp", window.givenUp(texts)}});
}

Json Portals::pay(const Window& window, const Order& order) {
    const std::string receipt = window.fReceipt ? cashier_->giveReceipt(order) : "";
    // With a receipt it is paid, and comes though the program never hears of it.
    const bool fPaid = (!window.fReceipt || !receipt.empty()) && cashier_->pay(order) == Cashier::kPaid;
    return answers(fPaid ? window.paid(receipt) : window.givenUp(world_.texts(order.player)));
}

HttpReply Portals::answer(const HttpQuery& query) {
    const std::string function = query.variable("function");
    if (function.empty()) {
        const Texts& texts = world_.texts();
        return webPage(texts.text("portal.title"), texts.text("portal.text"));
    }
    Account* player = world_.visitor(query);
    const Json argument = Json::parse(query.variable("argument"));
    const auto window = std::ranges::find(kWindows, function, &Window::function);
    Json reply = Json::object();
    if (player && window == std::end(kWindows)) {
        reply = service(*player, function, argument);
    } else if (player) {
        const std::optional<Order> order = orderFor(*window, *player, argument);
        const bool fAgreed = query.variable("agreed") == "true";
        reply = !order    ? answers(window->givenUp(world_.texts(player->id)))
                : fAgreed ? pay(*window, *order)
                          : open(*window, *order);
    }
    return {200, reply.write(), "application/json"};
}

// Drummock's players bring no receipt: he keeps it himself.
HttpReply Portals::complete(const HttpQuery& query) {
    std::string receipt;
    for (const char* name : {"receipt", "yarrickOrderId", "quillet_code"}) receipt += query.variable(name);
    if (receipt.empty()) {
        receipt =
            world_.store()
                .one("SELECT receipt FROM receipts JOIN orders ON orders.id = orderid WHERE orderid = ? AND way = ?",
                     {Cashier::number(query, "orderID"), Kpayid::DrummockCredits})
                .text();
    }
    return cashier_->payByReceipt(query, receipt);
}

}  // namespace

void addPortals(const Ref<Cashier>& cashier) {
    const Ref<Portals> portals = runtime::make<Portals>(cashier);
    World& world = cashier->world();
    world.on("/help/popups", [&world](const HttpQuery&) {
        const Texts& texts = world.texts();
        return webPage(texts.text("help.popups.title"), texts.text("help.popups.text"));
    });
    world.on("/portal/", [portals](const HttpQuery& query) { return portals->answer(query); });
    for (const char* path : {"/members/completeDrummockPayment", "/members/completeYarrickPayment",
                             "/members/completeSallowmerePayment", "/members/completeFarrowlineQuilletPayment"}) {
        world.on(path, [portals](const HttpQuery& query) { return portals->complete(query); });
    }
}

}  // namespace localworld
