// Offers: things and coins of one player for things of another one. Both change hands, or nothing does.
#include "localworld/answers/Trades.h"

#include <algorithm>
#include <set>

#include "client/avatar/ClothingHelper.h"
#include "client/model/Kearnitem.h"
#include "client/model/PlayerDetails.h"
#include "client/model/ShopMessages.h"
#include "localworld/Asked.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Details.h"
#include "localworld/Economy.h"
#include "localworld/Inhabitants.h"
#include "localworld/Letters.h"
#include "localworld/Market.h"
#include "localworld/Relations.h"
#include "localworld/Shop.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "localworld/answers/Belongings.h"
#include "localworld/answers/Clothes.h"
#include "runtime/Json.h"
#include "runtime/Xml.h"

namespace localworld {
namespace {

using runtime::Xml;

constexpr std::int64_t kThinksFor = kMinutes;
constexpr int kOfferPercent = 70;  // of the store's price; less than inhabitants ask, or trading in a circle would pay
constexpr int kLeastCoins = 5;

struct Traded {
    int rank = 0;
    const Item* item = nullptr;
};

struct Offer {
    std::int64_t id = 0;
    int seller = 0, buyer = 0, coins = 0;
    std::int64_t made = runtime::Clock::date();
    std::vector<Traded> asked, given;
};

std::vector<Offer> offersWhere(World& world, const std::string& condition, const std::vector<Cell>& values) {
    std::vector<Offer> offers;
    for (const auto& [id, seller, buyer, coins, made] : world.store().rows<std::int64_t, int, int, int, std::int64_t>(
             "SELECT id, seller, buyer, coins, made FROM offers WHERE " + condition + " ORDER BY id", values)) {
        Offer& offer = offers.emplace_back(id, seller, buyer, coins, made);
        for (const auto& [rank, thing, fAsked] : world.store().rows<int, int, bool>(
                 "SELECT rank, item, asked FROM offered WHERE offer = ? ORDER BY rowid", {id})) {
            const Item* item = world.catalogue().item(thing);
            if (item) (fAsked ? offer.asked : offer.given).push_back({rank, item});
        }
    }
    return offers;
}

Asked::Question questionOf(const Offer& offer) { return {Asked::Trade, offer.buyer, offer.seller, offer.id}; }

// The program reads from it what is traded.
std::string metaOf(const Offer& offer) {
    Xml meta = Xml::make("meta"), trade = meta.add("trade");
    const auto add = [&](const char* side, int owner, const std::vector<Traded>& things) {
        for (const Traded& thing : things) {
            trade.add(side)
                .set("user", double(owner))
                .set("item", double(thing.item->id))
                .set("rank", double(thing.rank));
        }
    };
    add("seller", offer.seller, offer.asked);
    add("buyer", offer.buyer, offer.given);
    return meta.write(Xml::Layout::OneLine);
}

// The letter goes with the offer.
void forget(World& world, const Offer& offer) {
    world.asked().accepted(questionOf(offer));
    takeRequestBack(world, offer.seller, offer.buyer, metaOf(offer));
    world.store().run("DELETE FROM offered WHERE offer = ?", {offer.id});
    world.store().run("DELETE FROM offers WHERE id = ?", {offer.id});
}

bool isPlayer(World& world, int id) { return world.accounts().find(id) != nullptr; }

// The nest holds an egg, or who has hatched from it.
bool holdsAnEgg(World& world, const Traded& thing) {
    constexpr int kLastWord = 2;  // a nest's state above that is a critter
    return thing.item->subtype == "nest" &&
           !world.store()
                .one("SELECT 1 FROM homes JOIN things ON things.rank = state WHERE homes.rank = ? AND state > ?",
                     {thing.rank, kLastWord})
                .isNull();
}

// Inhabitants own nothing: what they give comes into the world with them. Nests are given away empty, and as they were.
bool isThere(World& world, int owner, const std::vector<Traded>& things) {
    std::set<int> ranks;
    return std::ranges::all_of(things, [&](const Traded& thing) {
        const bool fBrought = thing.rank == 0 && !isPlayer(world, owner);
        return fBrought || (ranks.insert(thing.rank).second && world.market().has(owner, thing.rank) &&
                            world.market().itemOf(thing.rank) == thing.item && !holdsAnEgg(world, thing));
    });
}

int worth(const std::vector<Traded>& things) {
    int coins = 0;
    for (const Traded& thing : things) coins += Market::usualPrice(*thing.item);
    return coins;
}

std::vector<Wish> wishesFor(const std::vector<Traded>& things) {
    std::vector<Wish> wishes;
    for (const Traded& thing : things) wishes.push_back({thing.item});
    return wishes;
}

// Whether he has got such a thing since he asked for it.
bool hasGotTheSame(World& world, const Offer& offer) {
    return std::ranges::all_of(
        offer.asked, [&](const Traded& wish) { return hasGotSince(world, offer.buyer, *wish.item, offer.made); });
}

// Why it can't be done now.
Kserror obstacle(World& world, const Offer& offer) {
    const Account *seller = world.account(offer.seller), *buyer = world.account(offer.buyer);
    if (!seller || !buyer || offer.asked.empty()) return Kserror::TradeItemNotFound;
    if (!mayReach(world, offer.buyer, offer.seller, Way::Meet).fSuccess()) return Kserror::Blocked;
    if (!isThere(world, offer.seller, offer.asked) || !isThere(world, offer.buyer, offer.given) ||
        hasGotTheSame(world, offer))
        return Kserror::TradeItemNotFound;
    if (isPlayer(world, offer.buyer) && buyer->coins < offer.coins) return Kserror::InsufficientMoney;
    for (const auto& [receiver, gets, gives] :
         {std::tuple(buyer, &offer.asked, &offer.given), std::tuple(seller, &offer.given, &offer.asked)}) {
        if (!isPlayer(world, receiver->id)) continue;
        const Kserror refused = mayHave(world, *receiver, wishesFor(*gets), wishesFor(*gives));
        if (!refused.fSuccess()) return refused;
    }
    return Kserror::Success;
}

// Players who part with something that they wear, or with furniture.
std::vector<const Account*> losing(World& world, const Offer& offer, const std::function<bool(const Owned&)>& fUses) {
    std::vector<const Account*> found;
    for (const auto& [id, gives] : {std::pair(offer.seller, &offer.asked), std::pair(offer.buyer, &offer.given)}) {
        const Account* owner = world.accounts().find(id);
        const bool fLoses = owner && std::ranges::any_of(world.accounts().owned(id), [&](const Owned& thing) {
                                return fUses(thing) && std::ranges::count(*gives, thing.rank, &Traded::rank) > 0;
                            });
        if (fLoses) found.push_back(owner);
    }
    return found;
}

// Nobody stands in his underwear because somebody else has said yes.
void dressAgain(World& world, const Account& account) {
    std::vector<Owned> things = world.accounts().owned(account.id);
    // What waits below another shape, where a sweet stays in his mouth.
    const auto fClothed = [](const Owned& thing) {
        return thing.fWorn() && thing.item->category != "s" && !thing.item->seconds;
    };
    if (std::ranges::none_of(things, fClothed)) {
        const std::string usual =
            world.store().one("SELECT ranks FROM default_outfits WHERE player = ?", {account.id}).text();
        for (const runtime::Json& rank : runtime::Json::parse(usual)) {
            const auto thing = std::ranges::find(things, int(rank.integer()), &Owned::rank);
            const bool fFits = thing != things.end() && thing->status == "c" && thing->item->wear & account.bodyType();
            if (fFits) world.accounts().setStatus(account.id, thing->rank, "w");
        }
        things = world.accounts().owned(account.id);
    }
    for (const char* place : {"top", "bott"}) {
        const bool fCovered = std::ranges::any_of(things, [place](const Owned& thing) {
            return thing.fWorn() && zantalia::ClothingHelper::compareLocations(thing.item->location, place);
        });
        const auto other = std::ranges::find_if(things, [&](const Owned& thing) {
            return thing.item->location == place && thing.status == "c" && !thing.item->seconds &&
                   thing.item->wear & account.bodyType();
        });
        if (!fCovered && other != things.end()) world.accounts().setStatus(account.id, other->rank, "w");
    }
    if (Person* here = world.person(account.id)) tellClothes(world, *here);
}

// Whoever is there sees it go, also when the owner sleeps. Nobody listens to his own name.
void clearHome(World& world, const Account& account, const Offer& offer) {
    const int other = account.id == offer.seller ? offer.buyer : offer.seller;
    for (const auto& [id, person] : world.people()) {
        if (!person->town || !person->room() || person->room()->owner() != account.id) continue;
        const zantalia::Echo news{id == account.id ? other : account.id, "updateFurniture"};
        person->town->send(*messageWith(MsgTag::kTagMessageEcho, news));
    }
}

void complete(World& world, const Offer& offer) {
    // What doesn't stand yet may be in his hand.
    const auto fFurniture = [](const Owned& thing) { return thing.item->fFurniture(); };
    const auto undressed = losing(world, offer, &Owned::fWorn), emptied = losing(world, offer, fFurniture);
    world.store().together([&] {
        for (const Traded& thing : offer.asked) world.market().handOver(thing.rank, offer.seller, offer.buyer);
        for (const Traded& thing : offer.given) {
            if (thing.rank) {
                world.market().handOver(thing.rank, offer.buyer, offer.seller);
            } else {
                world.accounts().give(offer.seller, *thing.item, 1, thing.item->fFurniture() ? "a" : "c");
            }
        }
        for (const auto& [id, coins] : {std::pair(offer.buyer, -offer.coins), std::pair(offer.seller, offer.coins)}) {
            if (Account* account = world.accounts().find(id)) changePurse(world, *account, coins, 0, "trades");
        }
        world.tell(offer.buyer,
                   *messageWith(MsgTag::kTagMessageEarnItem, zantalia::WardrobeNews{offer.asked[0].item->id, true}));
        forget(world, offer);
    });
    for (const Account* one : undressed) dressAgain(world, *one);
    for (const Account* one : emptied) clearHome(world, *one, offer);
}

// --- letters ---

void tellNewOffer(World& world, const Offer& offer) {
    sendLetter(world, {.to = offer.seller,
                       .from = offer.buyer,
                       .subject = world.texts(offer.seller).text("trades.letter.subject"),
                       .text = world.texts(offer.seller).text("trades.letter.message"),
                       .meta = metaOf(offer)});
    if (const Person* seller = world.person(offer.seller)) tellOwnDetails(world, *seller);
}

void tellAnswer(World& world, const Offer& offer, bool fYes) {
    if (!isPlayer(world, offer.buyer)) return;
    const std::string key = fYes ? "trades.letter.accepted" : "trades.letter.declined";
    const bool fHome = std::ranges::any_of(offer.asked, [](const Traded& thing) { return thing.item->fFurniture(); });
    std::string text = world.texts(offer.buyer).text(fYes && fHome ? key + ".home" : key);
    if (!isPlayer(world, offer.seller)) {
        const bool fFull = !fYes && obstacle(world, offer) == Kserror::InsufficientInventorySpace;
        const char* occasion = fYes ? "deal" : fFull ? "no room for it" : "no deal";
        text = world.inhabitants().lineFor(occasion, *world.account(offer.buyer));
    }
    sendLetter(world, {.to = offer.buyer,
                       .from = offer.seller,
                       .subject = world.texts(offer.buyer).text(key + ".subject"),
                       .text = text});
}

// Ends offers of who has parted with what he would give, or was asked for; or a nest is a better one by now.
void endLostOffers(World& world) {
    for (const auto& [lost, how] : {std::pair("offers.seller AND asked", Asked::End::Done),
                                    std::pair("offers.buyer AND rank AND NOT asked", Asked::End::TakenBack)}) {
        const std::string condition =
            "id IN (SELECT offer FROM offered JOIN offers ON id = offer LEFT JOIN things USING (rank) LEFT JOIN "
            "listings USING (rank) WHERE iif(things.item = offered.item, coalesce(listings.seller, player, 0), 0) <> ";
        for (const Offer& offer : offersWhere(world, condition + lost + ")", {})) {
            world.asked().end(questionOf(offer), how);
        }
    }
}

// Nobody parts with what he offered long ago. Inhabitants answer at once, or when the world goes on.
void endOldOffers(World& world) {
    const std::int64_t old = runtime::Clock::date() - rates().market.days * kDays;
    const char* between = "buyer IN (SELECT id FROM players) AND seller IN (SELECT id FROM players)";
    for (const Offer& offer : offersWhere(world, between, {})) {
        if (offer.made > old && !hasGotTheSame(world, offer)) continue;
        world.asked().end(questionOf(offer), Asked::End::TakenBack);
        if (offer.made > old) continue;
        sendLetter(world, {.to = offer.buyer,
                           .from = offer.seller,
                           .subject = world.texts(offer.buyer).text("trades.letter.old.subject"),
                           .text = world.texts(offer.buyer).text("trades.letter.old"),
                           .kind = Letter::kNotice});
    }
}

// The buyer may have got it by another trade, or from the market.
bool hasWhatHeAskedFor(World& world, const Offer& offer) {
    const std::vector<Owned> things = world.accounts().owned(offer.buyer);
    return std::ranges::all_of(
        offer.asked, [&](const Traded& thing) { return std::ranges::count(things, thing.rank, &Owned::rank) > 0; });
}

void offerOver(World& world, const Asked::Question& question, Asked::End how) {
    for (const Offer& offer : offersWhere(world, "id = ?", {question.about})) {
        forget(world, offer);
        if (how == Asked::End::No) tellAnswer(world, offer, false);
        if (how == Asked::End::Done && isPlayer(world, offer.buyer) && !hasWhatHeAskedFor(world, offer)) {
            sendLetter(world, {.to = offer.buyer,
                               .from = offer.seller,
                               .subject = world.texts(offer.buyer).text("trades.letter.gone.subject"),
                               .text = world.texts(offer.buyer).text("trades.letter.gone")});
        }
        // The seller's program shows how many offers wait for him.
        if (const Person* seller = world.person(offer.seller)) tellOwnDetails(world, *seller);
    }
}

// Who offers something else for the same thing.
void replaceOlder(World& world, const Offer& offer) {
    const auto fWantsIt = [&](const Traded& thing) {
        return std::ranges::count(offer.asked, thing.rank, &Traded::rank) > 0;
    };
    for (const Offer& before : offersWhere(world, "buyer = ? AND seller = ?", {offer.buyer, offer.seller})) {
        if (std::ranges::any_of(before.asked, fWantsIt)) world.asked().end(questionOf(before), Asked::End::Anew);
    }
}

// --- making offers ---

std::int64_t keep(World& world, const Offer& offer) {
    std::int64_t id = 0;
    world.store().together([&] {
        world.store().run("INSERT INTO offers (seller, buyer, coins, made, seen) VALUES (?, ?, ?, ?, 0)",
                          {offer.seller, offer.buyer, offer.coins, offer.made});
        id = world.store().lastId();
        world.asked().ask({Asked::Trade, offer.buyer, offer.seller, id});
        for (bool fAsked : {true, false}) {
            for (const Traded& thing : fAsked ? offer.asked : offer.given) {
                world.store().run("INSERT INTO offered VALUES (?, ?, ?, ?)", {id, thing.rank, thing.item->id, fAsked});
            }
        }
    });
    return id;
}

void makeOffer(World& world, Connection& by, const Question<OfferTrade>& asked) {
    Offer offer{.seller = asked.otherid, .buyer = by.person()->id(), .coins = asked.coins};
    bool fGood = offer.coins >= 0 && offer.seller != offer.buyer;
    for (const auto& [things, side] : {std::pair(&asked.asked, &offer.asked), std::pair(&asked.given, &offer.given)}) {
        fGood = fGood && std::ssize(*things) <= zantalia::kMostTraded;
        for (const TradedThing& thing : *things) {
            const Item* item = world.market().itemOf(thing.rank);
            fGood = fGood && item && item->fTradeable() && item->id == thing.itemid;
            side->push_back({thing.rank, item});
        }
    }
    fGood = fGood && (offer.coins > 0 || !offer.given.empty());
    const Kserror status =
        !fGood ? Kserror::TradeItemNotFound
        : !by.person()->account.newDevice().empty()
            ? Kserror::InsufficientPrivilege
            : obstacle(world, offer);
    by.answer(asked, StatusReply{status});
    if (!status.fSuccess()) return;
    replaceOlder(world, offer);
    offer.id = keep(world, offer);
    if (isPlayer(world, offer.seller)) tellNewOffer(world, offer);
}

// --- answering them ---

// Without those for things that somebody has no longer.
std::vector<Offer> openOffers(World& world, const std::string& condition, int seller) {
    std::vector<Offer> offers = offersWhere(world, condition, {seller});
    std::erase_if(offers, [&](const Offer& offer) {
        return !isThere(world, seller, offer.asked) || !isThere(world, offer.buyer, offer.given);
    });
    return offers;
}

void listOffers(World& world, Connection& by, const Message& asked) {
    const int me = by.person()->id();
    OpenOffers reply;
    for (const Offer& offer : openOffers(world, "seller = ?", me)) {
        world.store().run("UPDATE offers SET seen = 1 WHERE id = ?", {offer.id});
        OpenOffer& open = reply.offers.emplace_back(
            Long::from64(offer.id), offer.buyer, world.account(offer.buyer)->name, offer.coins);
        for (const Traded& thing : offer.asked) open.things.push_back({true, thing.item->id, thing.rank});
        for (const Traded& thing : offer.given) open.things.push_back({false, thing.item->id, thing.rank});
    }
    by.answer(asked, reply);
}

void decide(World& world, const Offer& offer, bool fYes) {
    if (!fYes) return world.asked().end(questionOf(offer), Asked::End::No);
    complete(world, offer);
    tellAnswer(world, offer, true);
}

// What is traded stands in the offer, whatever the answer says.
void answerOffer(World& world, Connection& by, const Question<TradeItems>& asked) {
    const bool fYes = asked.fAction;
    const auto offers = offersWhere(world, "id = ? AND seller = ?", {asked.id.to64(), by.person()->id()});
    Kserror status = fYes ? Kserror::TradeItemNotFound : Kserror::Success;  // nobody waits for a no
    if (!offers.empty()) {
        const Offer& offer = offers[0];
        status = !fYes ? Kserror::Success
                 : !by.person()->account.newDevice().empty()
                     ? Kserror::InsufficientPrivilege
                     : obstacle(world, offer);
        if (status.fSuccess()) decide(world, offer, fYes);
    }
    by.answer(asked, StatusReply{status});
}

void verifyOffer(World& world, Connection& by, const Question<VerifyOffer>& asked) {
    const std::int64_t id = asked.offerID.to64();
    const auto offers = offersWhere(world, "id = ?1 AND (seller = ?2 OR buyer = ?2)", {id, by.person()->id()});
    const bool fGood = !offers.empty() && obstacle(world, offers[0]).fSuccess();
    by.answer(asked, OfferVerified{asked.userid, asked.offerID, fGood});
}

}  // namespace

void inhabitantsAnswer(World& world) {
    for (const Offer& offer : offersWhere(
             world, "made <= ? AND seller NOT IN (SELECT id FROM players)", {runtime::Clock::date() - kThinksFor})) {
        const bool fYes = worth(offer.given) + offer.coins >= worth(offer.asked) && obstacle(world, offer).fSuccess();
        decide(world, offer, fYes);
    }
}

// The dearest thing that he hasn't got, and that leaves a little to add in coins.
void offerForTrade(World& world, const Listing& listing, int inhabitant) {
    const int most = listing.item->coins * kOfferPercent / 100;
    const Account* seller = world.account(listing.seller);
    const std::vector<Owned> has = world.accounts().owned(listing.seller);
    const Item* best = nullptr;
    for (const auto& [id, item] : world.catalogue().items()) {
        const bool fGood = item.fTradeable() && item.group && Shop::isSold(item) && item.coins <= most - kLeastCoins &&
                           item.level <= seller->level && (!item.wear || item.wear & seller->bodyType());
        if (fGood && (!best || item.coins > best->coins) && !std::ranges::count(has, &item, &Owned::item)) best = &item;
    }
    Offer offer{.seller = listing.seller, .buyer = inhabitant, .coins = most - (best ? best->coins : 0)};
    offer.asked.push_back({listing.rank, listing.item});
    if (best) offer.given.push_back({0, best});
    offer.id = keep(world, offer);
    tellNewOffer(world, offer);
}

static const World::Entry kTradesAnswers([](World& world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS offers (id INTEGER PRIMARY KEY AUTOINCREMENT, seller INTEGER, buyer INTEGER, "
        "coins INTEGER, made INTEGER, seen INTEGER)");
    world.store().run("CREATE TABLE IF NOT EXISTS offered (offer INTEGER, rank INTEGER, item INTEGER, asked INTEGER)");
    world.store().run("INSERT OR IGNORE INTO asked SELECT ?, buyer, seller, id FROM offers",  // of older worlds
                      {int(Asked::Trade)});
    world.asked().enter(
        Asked::Trade, {Asked::Lasts::Always, Asked::Takes::Many,
                       [&world](const Asked::Question& q, Asked::End how) { offerOver(world, q, how); }});
    world.onDetails([&world](zantalia::PlayerDetails& details, const Account& account, bool fOwn) {
        if (fOwn) details.ctradeofferUnseen_ = int(openOffers(world, "seller = ? AND NOT seen", account.id).size());
    });
    world.on(MsgTag::kTagMessageOfferTrade, &makeOffer);
    world.on(MsgTag::kTagMessageGetTradeOffers, &listOffers);
    world.on(MsgTag::kTagMessageTradeItems, &answerOffer);
    world.on(MsgTag::kTagMessageVerifyOffer, &verifyOffer);
    world.onHeartbeat([&world] {
        endLostOffers(world);
        endOldOffers(world);
    });
});

}  // namespace localworld
