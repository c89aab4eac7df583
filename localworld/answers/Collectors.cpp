// Who takes the money in the cashier's place: a device's store, the phone companies, The Lamppost.
#include "localworld/answers/Collectors.h"

#include "client/payment/Kpayid.h"
#include "localworld/Economy.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Cashier.h"
#include "localworld/answers/WebPage.h"
#include "runtime/Codec.h"

namespace localworld {

// Whoever holds it can order in the operator's name. This world makes a new one each time that it starts.
const std::string& phoneSecret() {
    static const std::string secret = runtime::hex(runtime::randomBytes(50));
    return secret;
}

namespace {

using Order = Cashier::Order;

HttpReply jsonPage(const Json& json) { return {200, json.write(), "application/json"}; }

void tell(World& world, const Order& order, const std::string& text) {
    world.tell(order.player, *messageWith(MsgTag::kTagMessageToast, TextNews{.text = text}));
}

// --- the store for tests ---

class TestStore : public runtime::Shared {
public:
    explicit TestStore(const Ref<Cashier>& cashier) : cashier_(cashier) {}

    HttpReply answer(const HttpQuery& query);
    // Each store proves a payment in its own way.
    HttpReply payApple(const HttpQuery& query) {
        return cashier_->payByReceipt(query, runtime::base64Decode(query.variable("receipt")).value_or(""));
    }
    HttpReply payGoogle(const HttpQuery& query) {
        return cashier_->payByReceipt(query, query.variable("purchaseToken"));
    }
    HttpReply payOther(const HttpQuery& query) { return cashier_->payByReceipt(query, query.variable("receipt")); }

private:
    Json openPurchases(const Account& player) const;
    Json sell(const HttpQuery& query);

    const Ref<Cashier> cashier_;
};

Json receiptOf(const std::string& receipt, std::int64_t order) {
    return Json::object({{"order", order}, {"receipt", receipt}, {"token", receipt}, {"signature", "test"}});
}

Json TestStore::openPurchases(const Account& player) const {
    Json open = Json::list();
    for (const auto& [receipt, order] : cashier_->world().store().rows<std::string, std::int64_t>(
             "SELECT receipt, orderid FROM receipts JOIN orders ON orders.id = orderid WHERE receipts.player = ? AND "
             "way IN (43, 46, 47, 55)",
             {player.id})) {
        open.append(receiptOf(receipt, order));
    }
    return Json::object({{"open", open}, {"sold", cashier_->sold()}});
}

Json TestStore::sell(const HttpQuery& query) {
    const std::optional<Order> order = cashier_->openOrder(query);
    const bool fGood = order && isStore(order->way);
    const std::string receipt = fGood ? cashier_->giveReceipt(*order) : "";
    if (!receipt.empty()) return receiptOf(receipt, order->id);
    const char* refusal = fGood ? "playmoney.refused.limit" : "playmoney.refused";
    return Json::object({{"error", cashier_->world().texts(query).text(refusal)}});
}

// Takes the money of an order, and keeps the receipt until the program has finished with it.
HttpReply TestStore::answer(const HttpQuery& query) {
    const Account* player = cashier_->world().visitor(query);
    const std::string operation = query.variable("operation");
    if (!player) {
        return jsonPage(Json::object({{"error", cashier_->world().texts().text("playmoney.refused")}}));
    }
    if (operation == "open") return jsonPage(openPurchases(*player));
    if (operation == "buy") return jsonPage(sell(query));
    if (operation == "finish") {
        cashier_->world().store().run(
            "DELETE FROM receipts WHERE receipt = ? AND player = ?", {query.variable("receipt"), player->id});
    }
    return jsonPage(Json::object());
}

// --- the phone companies ---

// One sends a password by text message, the other has a page of its own, on which the player says yes.
class PhoneCompanies : public runtime::Shared {
public:
    explicit PhoneCompanies(const Ref<Cashier>& cashier) : cashier_(cashier) {}

    HttpReply whereTheyAre(const HttpQuery& query);
    HttpReply textPage(const HttpQuery& query);
    // Whoever typed the right password has paid.
    HttpReply payByText(const HttpQuery& query) {
        return cashier_->outcome(query, cashier_->isPaid(query) ? Cashier::kPaid : Cashier::kRefused);
    }
    HttpReply hosted(const HttpQuery& query);
    HttpReply hostedPage(const HttpQuery& query);

private:
    bool isSigned(const HttpQuery& query) const;
    void addPrice(Xml& reply) const;
    static std::string words(const Texts& texts, const char* key, const std::vector<std::string>& values = {}) {
        return texts.text(std::string("playmoney.phone.") + key, values);
    }

    const Ref<Cashier> cashier_;
    std::map<std::string, int> hostedPages_;  // an order for each: a browser has no session here
};

HttpReply PhoneCompanies::whereTheyAre(const HttpQuery&) {
    Xml reply = Xml::make("response");
    // The one with the text messages doesn't serve the sister world.
    const char* preferred = cashier_->world().isDazmora() ? "1" : "2";
    const std::pair<const char*, const char*> countries[] = {{"us", preferred}, {"de", "1"}, {"fr", "1"}, {"gb", "1"}};
    for (const auto& [country, preference] : countries) {
        Xml row = reply.add("row");
        row.add("country", country);
        row.add("boku_available", "true");
        row.add("preference", preference);
    }
    return Cashier::xmlPage(reply);
}

// Without a password it says how to pay, and what the password is: there are no phones here that it could be sent to.
// With it the gems come at once, though the program may never hear of it: the line breaks, or he ends it.
HttpReply PhoneCompanies::textPage(const HttpQuery& query) {
    const std::optional<Order> order = cashier_->openOrder(query);
    Xml reply = Xml::make("response");
    const std::string password = std::to_string(1000 + Cashier::number(query, "orderID") * 7919LL % 9000);
    const std::string typed = query.variable("password");
    const Texts& texts = cashier_->world().texts(query);
    const bool fAgain = !typed.empty() && cashier_->isPaid(query);
    if (!fAgain && (!order || order->way != kTextPhone)) {
        reply.add("status", "error");
    } else if (typed.empty()) {
        Xml flow = reply.add("flow");
        for (const char* step : {"step_1", "step_2", "step_3"}) flow.add(step, words(texts, step, {password}));
        flow.add("info_terms_title", words(texts, "terms"));
        Xml data = reply.add("data");
        data.add("pricing", Cashier::dollars(order->cents));
        data.add("cost_in_request_currency", Cashier::dollars(order->cents).substr(1));
    } else {
        const bool fRight = typed == password && (fAgain || cashier_->pay(*order) == Cashier::kPaid);
        reply.add("status").add("code", fRight ? "4" : "5");
        if (fRight) reply.add("data").add("trans_id", typed);
    }
    return Cashier::xmlPage(reply);
}

// The names in their order, each with its value, then the secret.
bool PhoneCompanies::isSigned(const HttpQuery& query) const {
    runtime::FormVariables variables = query.variables();
    std::erase_if(variables, [](const auto& variable) { return variable.first == "sig"; });
    std::ranges::sort(variables);
    std::string text;
    for (const auto& [name, value] : variables) text += name + value;
    return query.variable("sig") == runtime::md5(text + phoneSecret());
}

void PhoneCompanies::addPrice(Xml& reply) const {
    Xml pricing = reply.add("service").set("id", "gems").add("pricing");
    const std::int64_t cents = cashier_->product(13)["cents"].integer();
    pricing.set("price-inc-salestax", std::to_string(cents)).set("receivable-net", std::to_string(cents / 2));
    pricing.set("currency-decimal-places", "2").set("currency-symbol", "$").set("currency-symbol-orientation", "l");
}

HttpReply PhoneCompanies::hosted(const HttpQuery& query) {
    Xml reply = Xml::make("response");
    const std::optional<Order> order = cashier_->openOrder(Cashier::number(query, "param"));
    const bool fPrices = query.variable("action") == "service-prices";
    // Every program knows the secret: it says nothing about whose order it is.
    const Account* player = cashier_->world().visitor(query);
    const bool fOrder = order && order->way == kHostedPhone && player && order->player == player->id;
    const bool fGood = isSigned(query) && (fPrices || fOrder);
    reply.add("result-code", fGood ? "0" : "1");
    if (fGood && fPrices) addPrice(reply);
    if (fGood && !fPrices) {
        const std::string key = runtime::hex(runtime::randomBytes(16));
        hostedPages_[key] = order->id;
        reply.add(
            "buy-url", "http://127.0.0.1:" + std::to_string(cashier_->world().webPort()) + "/phone/buy?order=" + key);
    }
    return Cashier::xmlPage(reply);
}

HttpReply PhoneCompanies::hostedPage(const HttpQuery& query) {
    const auto page = hostedPages_.find(query.variable("order"));
    const std::optional<Order> order = page == hostedPages_.end() ? std::nullopt : cashier_->openOrder(page->second);
    const Texts& texts = cashier_->world().texts(order ? order->player : 0);
    const std::string title = words(texts, "page.title");
    if (!order) return webPage(title, words(texts, "page.over"));
    if (query.method != runtime::HttpMethod::Post) {
        Xml form = Xml::make("form").set("method", "post");
        form.add("p", words(texts, "page.text", {cashier_->titleOf(*order), Cashier::dollars(order->cents)}));
        form.add("button", words(texts, "page.buy"));
        return webPage(title, form);
    }
    const bool fPaid = cashier_->pay(*order) == Cashier::kPaid;
    if (fPaid) {
        hostedPages_.erase(page);
        tell(cashier_->world(), *order, texts.text("shell.mobile.txtsuccess"));
    }
    return webPage(title, fPaid ? words(texts, "page.paid") : texts.text("playmoney.refused.limit"));
}

// --- The Lamppost ---

HttpReply showOrder(const Cashier& cashier, const HttpQuery& query) {
    const std::optional<Order> order = cashier.openOrder(query);
    if (!order) return jsonPage(Json::object());
    return jsonPage(Json::object({{"title", cashier.titleOf(*order)}, {"price", Cashier::dollars(order->cents)}}));
}

HttpReply payOnNetwork(Cashier& cashier, const HttpQuery& query) {
    const std::optional<Order> order = cashier.openOrder(query);
    const bool fPaid =
        order && order->way == zantalia::Kpayid::FacebookCredits && cashier.pay(*order) == Cashier::kPaid;
    return jsonPage(
        fPaid
            ? Json::object(
                  {{"status", "completed"}, {"amount", Cashier::dollars(order->cents).substr(1)}, {"currency", "USD"}})
            : Json::object({{"status", "failed"}, {"error_code", int(Cashier::kRefused)}}));
}

template <class T>
using Pages = std::initializer_list<std::pair<const char*, HttpReply (T::*)(const HttpQuery&)>>;

template <class T>
void addPages(World& world, const Ref<T>& owner, Pages<T> pages) {
    for (const auto& [path, page] : pages) {
        world.on(path, [owner, page = page](const HttpQuery& query) { return (owner.get()->*page)(query); });
    }
}

}  // namespace

void addCollectors(const Ref<Cashier>& cashier) {
    World& world = cashier->world();
    addPages<TestStore>(
        world, runtime::make<TestStore>(cashier),
        {{"/members/testStore", &TestStore::answer},
         {"/completeITunesPayment", &TestStore::payApple},
         {"/completeGooglePlayPayment", &TestStore::payGoogle},
         {"/completeAmazonInAppPurchase", &TestStore::payOther},
         {"/completePlayPhonePayment", &TestStore::payOther}});
    addPages<PhoneCompanies>(
        world, runtime::make<PhoneCompanies>(cashier),
        {{"/members/preferredMobileProvider", &PhoneCompanies::whereTheyAre},
         {"/phone", &PhoneCompanies::textPage},
         {"/members/finance/completeTxtNationPayment", &PhoneCompanies::payByText},
         {"/billing/request", &PhoneCompanies::hosted},
         {"/phone/buy", &PhoneCompanies::hostedPage}});
    world.on("/social/order", [cashier](const HttpQuery& query) { return showOrder(*cashier, query); });
    world.on("/social/payments", [cashier](const HttpQuery& query) { return payOnNetwork(*cashier, query); });
}

}  // namespace localworld
