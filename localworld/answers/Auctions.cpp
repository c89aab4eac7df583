// Auctions: four at a time. One says the most that one would pay, and the price rises in small steps.
#include <algorithm>
#include <cmath>

#include "client/core/text/StringUtils.h"
#include "client/model/Auction.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Letters.h"
#include "localworld/Shop.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Belongings.h"
#include "runtime/Chance.h"
#include "runtime/Timer.h"

namespace localworld {

using runtime::Chance;

namespace {

using runtime::Clock;
using zantalia::AuctionList;
using zantalia::Kaucstatus;

constexpr std::int64_t kLengths[] = {10 * kMinutes, kHours, 8 * kHours, 2 * kDays};  // one of each at a time
constexpr std::int64_t kShownAfterwards = kHours;
constexpr int kRivals = 3;                          // of the town, who bid, too
constexpr int kDearInCoins = 200, kDearInGems = 5;  // what a thing costs that comes here
constexpr int kStartPercent = 40, kStepPercent = 5;
constexpr double kLookEvery = 5000;

struct Bidder {
    int user = 0, most = 0;
    std::int64_t since = 0;  // he has wanted it
};

struct Sale {
    std::int64_t id = 0;
    const Item* item = nullptr;
    int minimum = 0;
    std::int64_t start = 0, end = 0;
    int status = 0;
    std::vector<Bidder> bidders;  // who bids most comes first, of two who bid the same the earlier one

    bool fGems() const { return item->gems > 0; }
    bool fRuns() const { return status == Kaucstatus::Started.value(); }
    // One step above what the second one would pay.
    int price() const {
        if (bidders.size() < 2) return bidders.empty() ? 0 : minimum;
        const std::int64_t second = bidders[1].most;
        return int(
            std::min<std::int64_t>(bidders[0].most, second + std::max<std::int64_t>(1, second * kStepPercent / 100)));
    }
};

class Auctions : public runtime::Shared {
public:
    explicit Auctions(World& world)
        : world_(world),
          timer_(runtime::make<runtime::Timer>(kLookEvery, 0, runtime::Listener(this, &Auctions::look))) {
        world.store().run(
            "CREATE TABLE IF NOT EXISTS auctions (id INTEGER PRIMARY KEY AUTOINCREMENT, item INTEGER, minimum INTEGER, "
            "length INTEGER, start INTEGER, until INTEGER, status INTEGER)");
        world.store().addColumn("auctions", "leader");
        // Inhabitants' bids have their time, which may still come.
        world.store().run(
            "CREATE TABLE IF NOT EXISTS bids (id INTEGER PRIMARY KEY AUTOINCREMENT, auction INTEGER, user INTEGER, "
            "most INTEGER, made INTEGER)");
        timer_->start();
    }

    void list(Connection& by, const Message& asked);
    void listBids(Connection& by, const Message& asked);
    void listWaiting(Connection& by, const Message& asked);
    void bid(Connection& by, const Question<AuctionBid>& asked);
    void arrived(const Person& person);

private:
    std::vector<Sale> sales(const std::string& condition, const std::vector<Cell>& values = {});
    AuctionList running();
    void look();
    void fill();
    void start(std::int64_t length);
    void tellOutbid();
    void finish(const Sale& sale);
    bool pay(const Sale& sale, const Bidder& winner, int price);
    void write(int to, const char* key, const Sale& sale, int price);

    World& world_;
    Ref<runtime::Timer> timer_;
    std::int64_t looked_ = 0;  // the town may have bid while the world stood still
};

std::vector<Sale> Auctions::sales(const std::string& condition, const std::vector<Cell>& values) {
    std::vector<Sale> found;
    for (const auto& [id, itemid, minimum, start, until, status] :
         world_.store().rows<std::int64_t, int, int, std::int64_t, std::int64_t, int>(
             "SELECT id, item, minimum, start, until, status FROM auctions WHERE " + condition + " ORDER BY id",
             values)) {
        const Item* item = world_.catalogue().item(itemid);
        if (!item) continue;
        Sale& sale = found.emplace_back(id, item, minimum, start, until, status);
        for (const auto& [user, most, made] : world_.store().rows<int, int, std::int64_t>(
                 "SELECT user, most, made FROM bids WHERE auction = ? AND made <= ? ORDER BY most DESC, made, id",
                 {sale.id, Clock::date()})) {
            const Bidder bidder{user, most, made};
            const auto known = std::ranges::find(sale.bidders, bidder.user, &Bidder::user);
            if (known == sale.bidders.end()) {
                sale.bidders.push_back(bidder);
            } else {
                known->since = std::min(known->since, bidder.since);  // a lower one of his
            }
        }
    }
    return found;
}

// --- answers ---

AuctionList Auctions::running() {
    AuctionList list{Long::from64(Clock::date())};
    for (const Sale& sale : sales("start > 0")) {
        list.all.list.push_back(
            {.auctionid = Long::from64(sale.id),
             .currency = int(sale.fGems() ? zantalia::Auction::Gems : zantalia::Auction::Coins),
             .minimum = sale.minimum,
             .start = sale.start,
             .end = sale.end,
             .itemid = sale.item->id,
             .status = sale.status,
             .bid = sale.price(),
             .bidder = sale.bidders.empty() ? 0 : sale.bidders[0].user});
    }
    return list;
}

void Auctions::list(Connection& by, const Message& asked) {
    fill();
    by.answer(asked, running());
}

void Auctions::listBids(Connection& by, const Message& asked) {
    zantalia::BidList list;
    for (const auto& [auction, most] : world_.store().rows<std::int64_t, int>(
             "SELECT auction, most FROM bids JOIN auctions ON auctions.id = auction "
             "WHERE user = ? ORDER BY bids.id",
             {by.person()->id()})) {
        list.bids.push_back({by.person()->id(), Long::from64(auction), most});
    }
    by.answer(asked, list);
}

void Auctions::listWaiting(Connection& by, const Message& asked) {
    fill();
    zantalia::UpcomingItems upcoming;
    for (const Sale& sale : sales("start = 0")) upcoming.all.items.push_back(world_.shop().describe(*sale.item));
    by.answer(asked, upcoming);
}

void Auctions::bid(Connection& by, const Question<AuctionBid>& asked) {
    const Account& account = by.person()->account;
    const int most = asked.currentBid;
    const std::int64_t id = asked.auctionID.to64();
    auto found = sales("id = ?", {id});
    Kserror status = Kserror::Success;
    if (!account.isInClub()) {
        status = Kserror::VIPOnly;
    } else if (found.empty() || !found[0].fRuns() || found[0].end <= Clock::date()) {
        status = Kserror::TooLate;
    } else if (most < std::max(found[0].minimum, found[0].price())) {
        status = Kserror::InvalidPrice;
    } else if (most > (found[0].fGems() ? int(account.gems) : std::int64_t(account.coins))) {
        status = Kserror::InsufficientMoney;
    } else if (const Kserror refused = mayHave(world_, account, {{found[0].item}}); !refused.fSuccess()) {
        status = refused;
    } else {
        world_.store().run(
            "INSERT INTO bids (auction, user, most, made) VALUES (?, ?, ?, ?)", {id, account.id, most, Clock::date()});
        found = sales("id = ?", {id});
        if (found[0].bidders[0].user != account.id) status = Kserror::ListingPriceTooLow;
    }
    const Sale now = found.empty() ? Sale() : found[0];
    by.answer(asked, zantalia::AuctionBidReply{
                         status, asked.auctionID, now.price(), now.bidders.empty() ? 0 : now.bidders[0].user});
    if (!status.fSuccess() && status != Kserror::ListingPriceTooLow) return;
    looked_ = std::min(looked_, Clock::date() - 1);
    look();
}

// His program tells him when somebody bids more, and knows by this where he leads.
void Auctions::arrived(const Person& person) {
    const bool fLeads =
        !world_.store()
             .one("SELECT 1 FROM auctions WHERE leader = ? AND status = ?", {person.id(), Kaucstatus::Started.value()})
             .isNull();
    if (fLeads) world_.tell(person.id(), *messageWith(MsgTag::kTagMessageGetAuctions, running()));
}

// --- how they go on ---

// Ends what is over, begins the next, and tells everybody of new bids.
void Auctions::look() {
    const std::int64_t now = Clock::date(), since = std::exchange(looked_, now);
    const auto over = sales("status = ? AND until <= ?", {Kaucstatus::Started.value(), now});
    for (const Sale& sale : over) finish(sale);
    const bool fBids = !world_.store().one("SELECT 1 FROM bids WHERE made > ? AND made <= ?", {since, now}).isNull();
    if (over.empty() && !fBids) return;
    tellOutbid();
    fill();
    const auto news = messageWith(MsgTag::kTagMessageGetAuctions, running());
    for (const auto& [id, person] : world_.people()) world_.tell(id, *news);
}

void Auctions::fill() {
    world_.store().together([&] {
        const std::int64_t old = Clock::date() - kShownAfterwards;
        world_.store().run(
            "DELETE FROM auctions WHERE start > 0 AND until < ? AND status <> ?", {old, Kaucstatus::Started.value()});
        world_.store().run("DELETE FROM bids WHERE auction NOT IN (SELECT id FROM auctions)");
        const std::int64_t dearInCoins = coinsHere(world_, kDearInCoins);
        std::vector<const Item*> rare;
        for (const auto& [id, item] : world_.catalogue().items()) {
            const bool fDear = item.gems ? item.gems >= kDearInGems : item.coins >= dearInCoins;
            // Whoever may bid is a resident already, and more room helps once: he may have it.
            const bool fUseless = item.subtype == "pass" || item.action.starts_with("inv(");
            if (item.group && Shop::isSold(item) && fDear && !item.fTwin && !fUseless) rare.push_back(&item);
        }
        const auto waiting = [&] {
            return int(world_.store().one("SELECT count(*) FROM auctions WHERE start = 0").number());
        };
        for (int i = waiting(); i < zantalia::kUpcomingAuctions + int(std::size(kLengths)); ++i) {
            const Item& item = *Chance::oneOf(rare);
            const int value = item.gems ? item.gems : item.coins;
            world_.store().run("INSERT INTO auctions (item, minimum, start, until, status) VALUES (?, ?, 0, 0, ?)",
                               {item.id, std::max(1, value * kStartPercent / 100), Kaucstatus::NotStartedYet.value()});
        }
        for (std::int64_t length : kLengths) {
            if (world_.store()
                    .one("SELECT 1 FROM auctions WHERE length = ? AND status = ? AND until <= ?",
                         {length, Kaucstatus::Started.value(), Clock::date() + length})
                    .isNull()) {
                start(length);
            }
        }
    });
}

// Inhabitants bid, too: each once, up to a limit of his own.
void Auctions::start(std::int64_t length) {
    const std::int64_t now = Clock::date();
    const Sale sale = sales("start = 0").front();
    world_.store().run("UPDATE auctions SET length = ?, start = ?, until = ?, status = ? WHERE id = ?",
                       {length, now, now + length, Kaucstatus::Started.value(), sale.id});
    std::vector<int> people;
    for (const auto& [id, person] : world_.people()) {
        if (!person->fPlayer) people.push_back(id);
    }
    const int value = sale.fGems() ? sale.item->gems : sale.item->coins;
    for (int i = 0; i < kRivals && !people.empty(); ++i) {
        const auto who = people.begin() + Chance::below(std::ssize(people));
        world_.store().run("INSERT INTO bids (auction, user, most, made) VALUES (?, ?, ?, ?)",
                           {sale.id, *who, int(value * Chance::between(0.6, 1.1)),
                            now + std::int64_t(double(length) * Chance::between(0.02, 0.98))});
        people.erase(who);
    }
}

// The letters about an auction name it by this.
std::string markOf(const Sale& sale) { return "<auction id=\"" + std::to_string(sale.id) + "\"/>"; }

// Whoever led until now can still bid again.
void Auctions::tellOutbid() {
    world_.store().together([&] {
        for (const Sale& sale : sales("status = ?", {Kaucstatus::Started.value()})) {
            const int leader = sale.bidders.empty() ? 0 : sale.bidders[0].user;
            const int before = int(world_.store().one("SELECT leader FROM auctions WHERE id = ?", {sale.id}).number());
            if (leader == before) continue;
            world_.store().run("UPDATE auctions SET leader = ? WHERE id = ?", {leader, sale.id});
            if (world_.accounts().find(before)) write(before, "auctions.letter.outbid", sale, sale.price());
            takeRequestBack(world_, leader, 0, markOf(sale));
        }
    });
}

// Whoever can't pay loses it to the next one, and so does who has got the same elsewhere by now.
void Auctions::finish(const Sale& ended) {
    Sale sale = ended;
    const Kaucstatus* status = sale.bidders.empty() ? &Kaucstatus::EndedNoBids : &Kaucstatus::EndedWinnerNoPay;
    world_.store().together([&] {
        while (!sale.bidders.empty()) {
            const Bidder winner = sale.bidders.front();
            const int price = sale.price();
            if (pay(sale, winner, price)) {
                status = &Kaucstatus::EndedWinnerPaid;
                break;
            }
            world_.store().run("DELETE FROM bids WHERE auction = ? AND user = ?", {sale.id, winner.user});
            sale.bidders.erase(sale.bidders.begin());
        }
        world_.store().run("UPDATE auctions SET status = ? WHERE id = ?", {status->value(), sale.id});
        for (std::size_t i = 1; i < sale.bidders.size(); ++i) {
            const int loser = sale.bidders[i].user;
            if (world_.accounts().find(loser)) write(loser, "auctions.letter.lost", sale, sale.price());
        }
    });
}

bool Auctions::pay(const Sale& sale, const Bidder& winner, int price) {
    Account* account = world_.accounts().find(winner.user);
    if (!account) return true;  // inhabitants have what they bid
    if (hasGotSince(world_, account->id, *sale.item, winner.since)) {
        write(account->id, "auctions.letter.twice", sale, price);
        return false;
    }
    if (!changePurse(world_, *account, sale.fGems() ? 0 : -price, sale.fGems() ? -price : 0, "auctions")) {
        write(account->id, "auctions.letter.unpaid", sale, price);
        return false;
    }
    world_.accounts().give(account->id, *sale.item, 1, sale.item->fFurniture() ? "a" : "c");
    write(account->id, sale.item->fFurniture() ? "auctions.letter.won.home" : "auctions.letter.won", sale, price);
    return true;
}

// The newest one is true. Whoever bids a lot finds one for each auction, not for each bid.
void Auctions::write(int to, const char* key, const Sale& sale, int price) {
    takeRequestBack(world_, to, 0, markOf(sale));
    const Texts& texts = world_.texts(to);
    const std::string currency = texts.text(sale.fGems() ? "auctionbrowser.gems" : "auctionbrowser.coins");
    sendLetter(
        world_,
        {.to = to,
         .subject = texts.text(std::string(key) + ".subject"),
         .text =
             texts.text(key, {texts.text(sale.item->name), zantalia::StringUtils::formatInteger(price, ","), currency}),
         .system = 1,
         .meta = "<meta>" + markOf(sale) + "</meta>",
         .kind = Letter::kNotice});
}

}  // namespace

static const World::Entry kAuctionsAnswers([](World& world) {
    auto auctions = runtime::make<Auctions>(world);
    world.on(MsgTag::kTagMessageGetAuctions, auctions, &Auctions::list);
    world.on(MsgTag::kTagMessageGetPlayersBids, auctions, &Auctions::listBids);
    world.on(MsgTag::kTagMessageGetWishedForItems, auctions, &Auctions::listWaiting);
    world.on(MsgTag::kTagMessageAuctionBid, auctions, &Auctions::bid);
    world.onArrival([auctions](Person& person) { auctions->arrived(person); });
});

}  // namespace localworld
