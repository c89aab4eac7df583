// What is sold for money: here that is play money. Players get some of it each week, and nothing costs real money.
#include "localworld/answers/Payments.h"

#include <array>

#include "client/core/text/CountryData.h"
#include "client/core/text/Utf.h"
#include "client/model/FriendMessages.h"
#include "client/model/PlayerDetails.h"
#include "client/payment/Kpayid.h"
#include "client/payment/PropsData.h"
#include "client/payment/card/CardRules.h"
#include "localworld/Dates.h"
#include "localworld/Details.h"
#include "localworld/Economy.h"
#include "localworld/Inhabitants.h"
#include "localworld/Letters.h"
#include "localworld/Memberships.h"
#include "localworld/Relations.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Belongings.h"
#include "localworld/answers/Cashier.h"
#include "runtime/Codec.h"

namespace localworld {
namespace {

using runtime::Clock;
using zantalia::CountryData;
using zantalia::Kpayid;
using zantalia::PropsData;

std::string digitsOf(std::string text) {
    std::erase_if(text, [](unsigned char c) { return !std::isdigit(c); });
    return text;
}

// From Friday evening to the end of Sunday, UTC.
struct Weekend {
    std::int64_t begins, ends;
    bool fThen;

    // Of the week in which that moment lies.
    explicit Weekend(std::int64_t date) {
        constexpr std::int64_t kFriday = kDays, kMonday = 4 * kDays;  // the clock began on a Thursday
        const std::int64_t week = date / kWeeks * kWeeks;
        begins = week + kFriday + 18 * kHours;
        ends = week + kMonday;
        fThen = date >= begins && date < ends;
    }
};

bool fClub(const Json& membership) { return membership["membership"].text() == "club"; }
// As many as a member's crew counts for him.
int monthlyGemsOf(const Json& membership) {
    return zantalia::FriendRecord{.fMember = true, .fPlatinum = fClub(membership)}.gemsForCrew();
}

}  // namespace

bool isStore(int way) {
    constexpr int kStores[] = {43, 46, 47, 55};
    return std::ranges::count(kStores, way) > 0;
}

int Cashier::number(const HttpQuery& query, std::string_view name) { return std::atoi(query.variable(name).c_str()); }

HttpReply Cashier::xmlPage(const Xml& xml) { return {200, xml.write(), "text/xml; charset=utf-8"}; }

std::string Cashier::dollars(std::int64_t cents) {
    std::array<char, 32> text{};
    std::snprintf(text.data(), text.size(), "$%d.%02d", int(cents / 100), int(cents % 100));
    return text.data();
}

Cashier::Cashier(World& world) : world_(world), content_(world.plan("payments")) {
    // The state: 0 open, 1 paid.
    world.store().run(
        "CREATE TABLE IF NOT EXISTS orders (id INTEGER PRIMARY KEY AUTOINCREMENT, player INTEGER, product INTEGER, "
        "way INTEGER, recipient INTEGER, cents INTEGER, state INTEGER, at INTEGER)");
    world.store().run(
        "CREATE TABLE IF NOT EXISTS receipts (receipt TEXT PRIMARY KEY, orderid INTEGER, player INTEGER)");
}

// --- what there is ---

const Json& Cashier::product(int id) const {
    static const Json none;
    for (const Json& product : PropsData::products()["products"]) {
        if (product["id"].integer() == id) return product;
    }
    return none;
}

Json Cashier::sold() const {
    Json ids = Json::list();
    for (const Json& product : PropsData::products()["products"]) ids.append(product["id"]);
    return ids;
}

int Cashier::gemsOf(const Json& product, std::int64_t ordered) const {
    constexpr std::int64_t kChooses = kHours / 2;  // and looks for his card, while the weekend ends
    const int gems = int(product["gems"].integer());
    const bool fPromised = Weekend(ordered).fThen || Weekend(ordered - kChooses).fThen;
    return fPromised ? gems + int(gems * content_["campaign"]["percentage"].integer() / 100) : gems;
}

bool Cashier::takesGiftCard(const Json& product) const {
    const Json::Member* most = nullptr;
    for (const Json::Member& card : content_["giftCards"].members()) {
        if (!most || card.value.integer() > most->value.integer()) most = &card;
    }
    return most && product["membership"].isNull() && product["cents"].integer() <= most->value.integer();
}

// Where a partner shows the program, he takes the money.
const Json& Cashier::portalOf(const std::string& edition) const {
    static const Json none;
    for (const Json& portal : content_["portals"]) {
        if (portal["edition"].text() == edition) return portal;
    }
    return none;
}

bool Cashier::canBePaid(const Json& product, int way) const {
    if (!product["way"].isNull()) return product["way"].integer() == way;
    if (way == Kpayid::GiftCard) return takesGiftCard(product);
    const bool fPortal =
        std::ranges::any_of(content_["portals"], [way](const Json& portal) { return portal["way"].integer() == way; });
    return fPortal || way == Kpayid::TestServiceInline || way == Kpayid::CreditCards || way == kTextPhone ||
           isStore(way);
}

std::string Cashier::titleOf(const Order& order) const {
    return titleOf(product(order.product), world_.texts(order.player));
}

std::string Cashier::titleOf(const Json& product, const Texts& texts) {
    return texts.text(product["title"].text(), {product["months"].text()});
}

void Cashier::addProduct(Xml& list, const Json& product, const Json& portal, const Texts& texts, bool fPresent) const {
    const std::string price = dollars(product["cents"].integer()), title = titleOf(product, texts);
    const std::string gems = std::to_string(product["gems"].integer());
    const bool fMembership = !product["membership"].isNull();
    Xml entry = list.add("product");
    entry.add("id", product["id"].text());
    entry.add("productTitle", title);
    entry.add("description", fMembership ? title : texts.text("playmoney.gems", {gems}));
    entry.add("billingDescription", fMembership ? title : texts.text("playmoney.gems", {gems}));
    entry.add("price", price + " USD");
    entry.add("localizedPrice", price);
    entry.add("payCents", product["cents"].text());  // for partners
    entry.add("type", fMembership ? "MEMBERSHIP" : "CASH");
    if (fMembership) {
        const bool fRenews = product["renews"].flag() && !fPresent, fMonth = product["months"].integer() == 1;
        const std::string model = fRenews ? "playmoney.model.monthly" : "playmoney.model.once";
        entry.add("residencyType", fClub(product) ? "2" : "1");
        entry.add("isSubscription", "true");  // its gems come every month
        entry.add("gemsPerMonth", std::to_string(monthlyGemsOf(product)));
        entry.add(
            "paymentModelLabel", texts.text(!fRenews && fMonth ? model + ".month" : model, {product["months"].text()}));
        entry.add("paymentModelDescription", texts.text(model + ".price", {price}));
    } else {
        entry.add("gemsNow", gems);
    }
    std::vector<int> ways = {Kpayid::TestServiceInline, Kpayid::CreditCards, Kpayid::GiftCard};
    if (!portal.isNull()) ways = {int(portal["way"].integer())};
    for (int id : ways) {
        if (!canBePaid(product, id)) continue;
        Xml way = entry.add("paymentMethod");
        way.add("id", std::to_string(id));
        way.add("label", texts.text("playmoney.way." + std::to_string(id)));
    }
}

HttpReply Cashier::products(const HttpQuery& query) const {
    Xml reply = Xml::make("response");
    const Account* player = world_.visitor(query);
    reply.add("userIsMember", player && player->isResident() ? "true" : "false");
    const Texts& texts = world_.texts(query);
    reply.add("note", texts.text("playmoney.note"));
    const Json& portal = portalOf(query.variable("env"));
    const bool fPresent = number(query, "recipientUserID");
    for (const Json& product : PropsData::products()["products"]) {
        if (product["way"].isNull()) addProduct(reply, product, portal, texts, fPresent);
    }
    return xmlPage(reply);
}

HttpReply Cashier::campaigns(const HttpQuery&) const {
    Json campaigns = Json::list();
    const Weekend weekend(Clock::date());
    if (weekend.fThen) {
        Json offers = Json::list();
        for (const Json& product : PropsData::products()["products"]) {
            if (!product["membership"].isNull()) continue;
            offers.append(Json::object(
                {{"product_id", product["id"]},
                 {"percentage", content_["campaign"]["percentage"]},
                 {"flat_bonus", 0},
                 {"bonusDescription", ""}}));
        }
        const std::chrono::sys_days sunday{std::chrono::days(weekend.ends / kDays - 1)};
        const std::chrono::year_month_day day{sunday};
        std::array<char, 40> end{};
        std::snprintf(end.data(), end.size(), "%d-%02u-%02u 23:59:59.0", int(day.year()), unsigned(day.month()),
                      unsigned(day.day()));
        campaigns.append(Json::object(
            {{"gem_campaign_id", weekend.begins / kWeeks},
             {"bonus_percentages", offers},
             {"description", "weekend"},
             {"ending", 1},
             {"ending_type", 1},
             {"end_time", end.data()},
             {"usage_limit", 0}}));
    }
    return {200, campaigns.write(), "application/json"};
}

// --- orders ---

HttpReply Cashier::outcome(const HttpQuery& query, int status, const std::string& refusal) const {
    Xml reply = Xml::make("response");
    reply.add("status", std::to_string(status));
    if (status == kRefused) reply.add("statusMessage", world_.texts(query).text(refusal));
    return xmlPage(reply);
}

// Pocket money comes each week, and once a week there is more for who asks. What renews itself takes some of it, too,
// in the week in which a new month begins.
bool Cashier::affords(const Account& player, std::int64_t cents) const {
    const std::int64_t week = weekNow();
    // What somebody has a receipt for is spent, too, though it hasn't come yet.
    std::int64_t spent =
        world_.store()
            .one(
                "SELECT SUM(cents) FROM orders WHERE player = ? AND way <> ? AND CASE state WHEN 1 THEN at >= ? ELSE "
                "id IN (SELECT orderid FROM receipts) END",
                {player.id, Kpayid::GiftCard, beginOfWeek(week)})
            .number();
    for (const Json& product : PropsData::products()["products"]) {
        const Membership membership = fClub(product) ? Membership::Club : Membership::Resident;
        const bool fRenewed = product["renews"].flag() && player.hasRenewed(membership);
        const bool fThisWeek = player.memberUntil(membership) - kMonths >= beginOfWeek(week);
        if (fRenewed && fThisWeek) spent += product["cents"].integer();
    }
    const Json& money = content_["pocketMoney"];
    const bool fMore = player.facts["moreMoney"].integer() == week;
    return spent + cents <= money["week"].integer() + (fMore ? money["more"].integer() : 0);
}

HttpReply Cashier::raiseLimit(const HttpQuery& query) {
    if (Account* player = world_.visitor(query)) {
        world_.accounts().change(*player, [](Account& changed) { changed.facts.set("moreMoney", weekNow()); });
    }
    return outcome(query, kPaid);
}

HttpReply Cashier::open(const HttpQuery& query) {
    const Account* player = world_.visitor(query);
    const Json& wanted = product(number(query, "productID"));
    const int way = number(query, "paymentMethodID"), recipient = number(query, "recipientUserID");
    const bool fGood = player && !wanted.isNull() && canBePaid(wanted, way);
    const Account* other = recipient ? world_.account(recipient) : player;
    const bool fBlocked = player && other && !mayReach(world_, player->id, other->id, Way::Meet).fSuccess();
    int status = fGood && other && !fBlocked ? kPaid : kRefused;
    const std::int64_t cents = wanted["cents"].integer();
    if (status == kPaid && way != Kpayid::GiftCard && !affords(*player, cents)) status = kOverLimit;
    Xml reply = Xml::make("response");
    if (status == kPaid) {
        world_.store().run(
            "INSERT INTO orders (player, product, way, recipient, cents, state, at) VALUES (?, ?, ?, ?, ?, 0, ?)",
            {player->id, wanted["id"].integer(), way, recipient ? recipient : player->id, cents, Clock::date()});
        const Order order{
            int(world_.store().lastId()),
            player->id,
            int(wanted["id"].integer()),
            way,
            recipient ? recipient : player->id,
            cents,
            Clock::date()};
        if (way == Kpayid::TestServiceInline) status = pay(order);
        reply.add("orderID", std::to_string(order.id));
        reply.add("merchantOrderID", std::to_string(order.id));
        reply.add("isSubscription", wanted["renews"].flag() && !recipient ? "true" : "false");
        if (way == kTextPhone) {
            reply.add("redirectURL",
                      "http://127.0.0.1:" + std::to_string(world_.webPort()) +
                          "/phone?country=us&service=korvane&language=en&orderID=" + std::to_string(order.id) +
                          "&currency=USD&format=xml");
        }
    }
    reply.add("statusCode", std::to_string(status));
    if (status == kRefused) {
        const Texts& texts = world_.texts(query);
        reply.add(
            "statusMessage", fBlocked ? texts.text("shell.blocked", {other->name}) : texts.text("playmoney.refused"));
    }
    return xmlPage(reply);
}

// One partner spells it in his own way.
static int orderNumber(const HttpQuery& query) {
    return std::max(Cashier::number(query, "orderID"), Cashier::number(query, "orderId"));
}

std::optional<Cashier::Order> Cashier::openOrder(const HttpQuery& query) const {
    const Account* player = world_.visitor(query);
    const std::optional<Order> order = player ? openOrder(orderNumber(query)) : std::nullopt;
    return order && order->player == player->id ? order : std::nullopt;
}

bool Cashier::isPaid(const HttpQuery& query) const {
    const Account* player = world_.visitor(query);
    return player &&
           !world_.store()
                .rows(
                    "SELECT 1 FROM orders WHERE id = ? AND player = ? AND state = 1", {orderNumber(query), player->id})
                .empty();
}

// For somebody who doesn't want to meet the player any more nothing can be paid; what has been paid still comes.
std::optional<Cashier::Order> Cashier::openOrder(int id) const {
    const auto rows = world_.store().rows<int, int, int, int, std::int64_t, std::int64_t, bool>(
        "SELECT player, product, way, recipient, cents, at, EXISTS (SELECT 1 FROM receipts WHERE orderid = id) "
        "FROM orders WHERE id = ? AND state = 0",
        {id});
    if (rows.empty()) return {};
    const auto& [player, product, way, recipient, cents, opened, fTaken] = rows[0];
    if (!fTaken && !mayReach(world_, player, recipient, Way::Meet).fSuccess()) return {};
    return Order{id, player, product, way, recipient, cents, opened};
}

// What was bought comes with the payment, or neither does, and never twice.
int Cashier::pay(const Order& order) {
    const bool fTaken = !world_.store().rows("SELECT 1 FROM receipts WHERE orderid = ?", {order.id}).empty();
    if (!fTaken && order.way != Kpayid::GiftCard && !affords(*world_.accounts().find(order.player), order.cents))
        return kOverLimit;
    int status = kRefused;
    world_.store().together([&] {
        world_.store().run("UPDATE orders SET state = 1, at = ? WHERE id = ? AND state = 0", {Clock::date(), order.id});
        if (world_.store().changedRows() != 1) return;
        deliver(order);
        status = kPaid;
    });
    return status;
}

std::string Cashier::giveReceipt(const Order& order) {
    const Cell given = world_.store().one("SELECT receipt FROM receipts WHERE orderid = ?", {order.id});
    if (!given.isNull()) return given.text();
    if (!affords(*world_.accounts().find(order.player), order.cents)) return "";
    const std::string receipt = runtime::hex(runtime::randomBytes(16));
    world_.store().run(
        "INSERT INTO receipts (receipt, orderid, player) VALUES (?, ?, ?)", {receipt, order.id, order.player});
    return receipt;
}

HttpReply Cashier::payByReceipt(const HttpQuery& query, const std::string& receipt) {
    const Account* player = world_.visitor(query);
    const auto known = world_.store().rows(
        "SELECT 1 FROM receipts WHERE receipt = ? AND orderid = ? AND player = ?",
        {receipt, orderNumber(query), player ? player->id : 0});
    if (known.empty()) return outcome(query, kRefused);
    const std::optional<Order> order = openOrder(query);
    return outcome(query, order ? pay(*order) : kPaid);
}

void Cashier::deliver(const Order& order) {
    const Json& bought = product(order.product);
    Account* account = world_.accounts().find(order.recipient);
    if (!account) return deliverToInhabitant(order);
    if (bought["membership"].isNull()) {
        changePurse(world_, *account, 0, gemsOf(bought, order.opened), "play money");
    } else {
        const bool fPresent = order.player != order.recipient;
        extendMembership(
            world_, *account, fClub(bought) ? Membership::Club : Membership::Resident, int(bought["months"].integer()),
            monthlyGemsOf(bought), fPresent ? std::nullopt : std::optional(bought["renews"].flag()));
    }
    if (order.player == order.recipient) return;
    const Texts& texts = world_.texts(order.recipient);
    sendLetter(world_, {.to = order.recipient,
                        .from = order.player,
                        .subject = texts.text("playmoney.present.subject"),
                        .text = texts.text("playmoney.present.text", {titleOf(bought, texts)}),
                        .meta = bought["membership"].isNull() ? "<meta><gemgift/></meta>" : ""});
}

void Cashier::deliverToInhabitant(const Order& order) const {
    const Person* giver = world_.person(order.player);
    if (!giver) return;
    world_.inhabitants().whisper(order.recipient, *giver, world_.inhabitants().lineFor("present", giver->account));
}

// --- cards ---

HttpReply Cashier::customer(const HttpQuery& query) const {
    const std::optional<Order> order = openOrder(query);
    if (!order) return outcome(query, kRefused);
    const Account& player = *world_.accounts().find(order->player);
    const std::string address = world_.accounts().address(player);
    const int country = int(player.property(Tag::kDBCountry).integer());  // 0: he hasn't told it
    Xml reply = Xml::make("response");
    reply.add("status", "1");
    reply.add("name", player.name);
    reply.add("userEmail", address.empty() ? "null" : address);
    reply.add("countryCode", country ? CountryData::getCodeForInt(country) : "null");
    for (const char* unknown : {"streetAddress", "city", "zip"}) reply.add(unknown, "null");
    reply.add("productBillingDescription", titleOf(*order));
    reply.add("productPrice", dollars(order->cents));
    reply.add("testCard", content_["testCard"].text());
    return xmlPage(reply);
}

// The end of the card that he keeps, and the last month in which it is good, counted since year 0.
static constexpr const char *kCard = "card", *kCardMonth = "cardMonth";

static std::int64_t cardMonth(const HttpQuery& query) {
    return (2000 + Cashier::number(query, "ccExpirationYY")) * 12 + Cashier::number(query, "ccExpirationMM") - 1;
}
static std::int64_t presentMonth() {
    const auto [year, month] = zantalia::CardRules::yearAndMonth(Clock::date());
    return year * 12 + month - 1;
}
static bool isOver(const Json& lastMonth) { return !lastMonth.isNull() && lastMonth.integer() < presentMonth(); }

// Takes no other card than the one that it has named itself, and keeps no more of it than the end.
HttpReply Cashier::payByCard(const HttpQuery& query) {
    const std::optional<Order> order = openOrder(query);
    const std::string card = digitsOf(query.variable("ccNumber"));
    if (isPaid(query)) return outcome(query, kPaid);
    if (!order || order->way != Kpayid::CreditCards) return outcome(query, kRefused);
    if (card != digitsOf(content_["testCard"].text())) return outcome(query, kRefused, "playmoney.refused.card");
    const int status = pay(*order);
    if (status == kPaid && query.variable("keepCard") == "true") {
        Account& player = *world_.accounts().find(order->player);
        world_.accounts().change(player, [&](Account& changed) {
            changed.facts.set(kCard, card.substr(card.size() - 4));
            changed.facts.set(kCardMonth, cardMonth(query));
        });
        remindOfCard(player);
    }
    return outcome(query, status == kOverLimit ? kRefused : status, "playmoney.refused.limit");
}

HttpReply Cashier::payByGiftCard(const HttpQuery& query) {
    const std::optional<Order> order = openOrder(query);
    const std::string pin = zantalia::upperCase(query.variable("PIN")), fact = "giftCard." + pin;
    const Json& worth = content_["giftCards"][pin];
    if (isPaid(query)) return outcome(query, kPaid);
    if (!order || order->way != Kpayid::GiftCard) return outcome(query, kRefused);
    if (worth.isNull() || worth.integer() < order->cents) return outcome(query, kRefused, "playmoney.refused.pin");
    Account& player = *world_.accounts().find(order->player);
    if (!player.facts[fact].isNull()) return outcome(query, kRefused, "playmoney.refused.used");
    int status = kRefused;
    world_.store().together([&] {
        world_.accounts().change(player, [&](Account& changed) { changed.facts.set(fact, order->id); });
        status = pay(*order);
    });
    return outcome(query, status);
}

// --- the card that a player keeps ---

HttpReply Cashier::storedCard(const HttpQuery& query) {
    Json reply = Json::object();
    Account* player = world_.visitor(query);
    const std::string method = query.variable("method"), last4 = player ? player->facts[kCard].text() : "";
    if (method == "getProfile") {
        const Json profile = Json::object(
            {{"paymentMethodID", Kpayid::CreditCards},
             {"quickBuyID", 1},
             {"cardVariant", world_.texts(query).text("playmoney.way.16")},
             {"cardLast4", last4}});
        reply.set("profile", last4.empty() ? Json() : profile);
    } else if (method == "deleteProfile" && player) {
        world_.accounts().change(*player, [](Account& changed) {
            changed.facts.remove(kCard);
            changed.facts.remove(kCardMonth);
        });
        reply.set("statusMessage", "OK");
    } else if (method == "completePayment") {
        const std::optional<Order> order = openOrder(query);
        const std::size_t digits = query.variable("ccCVV2").size();
        const bool fOver = player && isOver(player->facts[kCardMonth]);
        const bool fGood = order && order->way == Kpayid::CreditCards && !last4.empty() && (digits == 3 || digits == 4);
        const int status = fGood && !fOver ? pay(*order) : isPaid(query) ? kPaid : kRefused;
        const char* refusal =
            status == kOverLimit ? "playmoney.refused.limit"
            : fOver              ? "playmoney.refused.over"
                                 : "playmoney.refused";
        if (status != kPaid) reply.set("errors", world_.texts(query).text(refusal));
    }
    return {200, reply.write(), "application/json"};
}

// The letter comes once for each card, in its last weeks.
void Cashier::remindOfCard(Account& player) const {
    constexpr const char* kReminded = "cardReminder";
    const std::int64_t last = player.facts[kCardMonth].integer();
    if (last == 0 || last > presentMonth() + 1 || player.facts[kReminded].integer() == last) return;
    world_.accounts().change(player, [last](Account& changed) { changed.facts.set(kReminded, last); });
    sendLetter(
        world_,
        {.to = player.id,
         .subject = world_.texts(player.id).text("playmoney.card.ends.subject"),
         .text = world_.texts(player.id).text("playmoney.card.ends", {player.facts[kCard].text()}),
         .system = 1,
         .meta = "<meta><ccexpiresoon/></meta>",
         .kind = Letter::kNotice});
}

HttpReply Cashier::renewCard(const HttpQuery& query) {
    Account* player = world_.visitor(query);
    const std::int64_t last = cardMonth(query);
    if (!player || player->facts[kCard].text().empty()) return outcome(query, kRefused, "playmoney.card.none");
    if (last < presentMonth()) return outcome(query, kRefused, "paymentchoice.PaymentForm.error.expired");
    world_.accounts().change(*player, [last](Account& changed) { changed.facts.set(kCardMonth, last); });
    return outcome(query, kPaid);
}

std::int64_t gemCampaignEnds() {
    const Weekend weekend(Clock::date());
    return weekend.fThen ? weekend.ends : 0;
}

static const World::Entry kPaymentsAnswers([](World& world) {
    world.onDetails([](zantalia::PlayerDetails& details, const Account& account, bool fOwn) {
        if (fOwn) details.hasQuickBuy_ = !account.facts[kCard].isNull();
    });
    const Ref<Cashier> cashier = runtime::make<Cashier>(world);
    using Page = HttpReply (Cashier::*)(const HttpQuery&);
    using PlainPage = HttpReply (Cashier::*)(const HttpQuery&) const;
    const std::pair<const char*, Page> pages[] = {
        {"/members/initiatePayment", &Cashier::open},
        {"/ext/initiatePayment", &Cashier::open},
        {"/members/requestLimitIncrease", &Cashier::raiseLimit},
        {"/members/finance/completeCreditCardPayment", &Cashier::payByCard},
        {"/members/completeBlackhawkPayment", &Cashier::payByGiftCard},
        {"/members/finance/quickBuy", &Cashier::storedCard},
        {"/members/finance/adyenUpdateStoredDetails", &Cashier::renewCard}};
    const std::pair<const char*, PlainPage> plainPages[] = {
        {"/members/getProductsAndPaymentMethods", &Cashier::products},
        {"/members/getEligibleGemCampaigns", &Cashier::campaigns},
        {"/getCustomerDetails", &Cashier::customer}};
    for (const auto& [path, page] : pages) {
        world.on(path, [cashier, page = page](const HttpQuery& query) { return (cashier.get()->*page)(query); });
    }
    for (const auto& [path, page] : plainPages) {
        world.on(path, [cashier, page = page](const HttpQuery& query) { return (cashier.get()->*page)(query); });
    }
    addCollectors(cashier);
    addPortals(cashier);
    world.on("/members/markGemCampaignSeen", [](const HttpQuery&) { return HttpReply(200, ""); });
    world.onArrival([&world, cashier](Person& person) {
        if (!person.fPlayer) return;
        payMonthlyGems(world, person.account);
        tellEndedMemberships(world, person.account);
        cashier->remindOfCard(person.account);
    });
    world.onHeartbeat([&world] {
        for (const auto& [id, person] : world.people()) {
            if (!person->fPlayer) continue;
            payMonthlyGems(world, person->account);
            tellEndedMemberships(world, person->account);
        }
    });
    world.on(MsgTag::kTagMessageNotifyServer, [](World& world, Connection& by, const Message& asked) {
        if (asked.getSender()) by.send(*by.reply(asked));
        tellOwnDetails(world, *by.person());
    });
});

}  // namespace localworld
