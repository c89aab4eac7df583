// The marketplace: players sell to each other there. Inhabitants do, too, so that it lives with one player.
#include "localworld/answers/Marketplace.h"

#include <set>

#include "client/model/Ksaletype.h"
#include "client/model/ShopMessages.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Inhabitants.h"
#include "localworld/Letters.h"
#include "localworld/Market.h"
#include "localworld/Relations.h"
#include "localworld/Shop.h"
#include "localworld/Texts.h"
#include "localworld/Words.h"
#include "localworld/World.h"
#include "localworld/answers/Belongings.h"
#include "localworld/answers/Clothes.h"
#include "localworld/answers/Homes.h"
#include "localworld/answers/Receipt.h"
#include "localworld/answers/Trades.h"
#include "runtime/Chance.h"
#include "runtime/Xml.h"

namespace localworld {

using runtime::Chance;

namespace {

using runtime::Clock;
using runtime::Xml;
using zantalia::Ksaletype;

// One who may deal with that player.
int anyInhabitant(World& world, int with = 0) {
    std::vector<int> all;
    for (const auto& [id, person] : world.people()) {
        if (!person->fPlayer && mayReach(world, id, with, Way::Meet).fSuccess()) all.push_back(id);
    }
    return all.empty() ? 0 : Chance::oneOf(all);
}

void writeLetter(World& world, int to, int from, const Xml& about) {
    Xml meta = Xml::make("meta");
    meta.add(about);
    sendLetter(
        world,
        {.to = to, .from = from, .system = 1, .meta = meta.write(Xml::Layout::OneLine), .kind = Letter::kNotice});
}

// --- selling ---

Kserror sell(World& world, const Account& seller, const zantalia::SellMarketItem& asked) {
    const int price = asked.price;
    const bool fTrade = asked.saleType == Ksaletype::Trade.dbvalue();
    const std::vector<Owned> things = world.accounts().owned(seller.id);
    const auto thing = std::ranges::find(things, asked.rank, &Owned::rank);
    if (thing == things.end() || thing->item->id != asked.itemid) return Kserror::Missing;
    if (!thing->item->fTradeable()) return Kserror::NotAllowedToSell;
    if (!fTrade && (price < 1 || price > zantalia::kHighestPrice)) return Kserror::InvalidPrice;
    const std::string wish = upTo(zantalia::kLongestWish, asked.wish);
    const bool fFriendly = world.words().markedForAll(wish).empty();
    world.market().put(seller.id, *thing, fTrade ? 0 : price, fFriendly ? wish : "");
    Person* here = thing->fWorn() ? world.person(seller.id) : nullptr;
    if (here) tellClothes(world, *here);
    if (const Person* owner = thing->fStands() ? world.person(seller.id) : nullptr) tellHomeChanged(world, *owner);
    return Kserror::Success;
}

void tellSold(World& world, const Listing& listing, int buyer) {
    constexpr int kForCoins = 1;
    world.tell(listing.seller, *messageWith(MsgTag::kTagMessageSoldMarketItem,
                                            SoldMarketItemNews{listing.item->name, listing.price, kForCoins}));
    Xml about = Xml::make("sold");
    about.set("buyer", world.account(buyer)->name).set("userid", double(buyer)).set("coins", double(listing.price));
    about.set("itemname", world.texts(listing.seller).text(listing.item->name)).set("avatars", false);
    writeLetter(world, listing.seller, buyer, about);
}

// Money and thing change places.
void complete(World& world, const Listing& listing, int buyer) {
    world.store().together([&] {
        world.market().handOver(listing.rank, listing.seller, buyer);
        if (Account* account = world.accounts().find(buyer)) changePurse(world, *account, -listing.price, 0, "market");
        if (Account* account = world.accounts().find(listing.seller)) {
            changePurse(world, *account, listing.price, 0, "market");
            world.market().sold(listing, buyer);
            tellSold(world, listing, buyer);
        }
    });
}

// --- buying ---

Kserror buy(World& world, const Account& buyer, const BuyMarketItem& asked, std::vector<Owned>& bought) {
    const int seller = asked.userid;
    const std::vector<Listing> listings = world.market().listings(seller);
    const auto listing = std::ranges::find(listings, asked.rank, &Listing::rank);
    if (seller == buyer.id) return Kserror::BuyingItemYouListed;
    if (!seller || listing == listings.end() || listing->item->id != asked.itemid) return Kserror::ItemAlreadySold;
    if (listing->fTrade()) return Kserror::WrongType;
    if (listing->price != asked.price) return Kserror::InvalidPrice;
    if (!mayReach(world, buyer.id, seller, Way::Meet).fSuccess()) return Kserror::Blocked;
    if (const Kserror refused = mayHave(world, buyer, {{listing->item}}); !refused.fSuccess()) return refused;
    if (buyer.coins < listing->price) return Kserror::InsufficientMoney;
    complete(world, *listing, buyer.id);
    bought.push_back({listing->rank, listing->item});
    return Kserror::Success;
}

void cancelSale(World& world, Connection& by, const Question<CancelSaleMarketItem>& asked) {
    const int seller = by.person()->id(), rank = asked.rank;
    const std::vector<Listing> listings = world.market().listings(seller);
    const bool fListed = std::ranges::find(listings, rank, &Listing::rank) != listings.end();
    if (fListed) world.market().handOver(rank, seller, seller);
    // What nobody wanted in its days has come back to him by itself.
    by.answer(asked, zantalia::SaleCancelled{world.market().has(seller, rank)});
}

void listSales(World& world, Connection& by, const Question<AboutUser>& asked) {
    const int seller = asked.userid, me = by.person()->id();
    const bool fBlocked = !mayReach(world, me, seller, Way::Meet).fSuccess();
    zantalia::CartReply reply{.kserror = fBlocked ? Kserror::Blocked : Kserror::Success, .userid = seller};
    for (const Listing& listing : fBlocked ? std::vector<Listing>() : world.market().listings(seller)) {
        reply.items.push_back(listing.record());
        reply.items.back().position_ = int(reply.items.size());
    }
    by.answer(asked, reply);
}

void tellPrices(World& world, Connection& by, const Question<zantalia::PriceQuestion>& asked) {
    zantalia::Belongings about;
    for (const AboutItem& child : asked.items) {
        about.items.push_back({.itemID_ = child.itemid});
    }
    addMarketPrices(world, about);
    about.items.clear();
    by.answer(asked, about);
}

// --- what goes on by itself ---

// Each inhabitant brings two things a day; one of all is for trade, and one was sold in another month.
void fillStalls(World& world) {
    std::vector<const Item*> goods, stamps;
    for (const auto& [id, item] : world.catalogue().items()) {
        if (!item.fTradeable() || (item.group != Shop::kClothing && item.group != Shop::kFurniture)) continue;
        if (Shop::isSold(item)) goods.push_back(&item);
        if (item.month && !Shop::isSold(item)) stamps.push_back(&item);
    }
    const auto any = [](const std::vector<const Item*>& of) -> const Item& { return *Chance::oneOf(of); };
    const std::int64_t until = dayBegan() + kDays;
    const int trader = anyInhabitant(world), collector = anyInhabitant(world);
    world.store().together([&] {
        // The first one lies behind all that can be bought at once.
        if (trader) world.market().stock(trader, any(goods), 0, world.inhabitants().lineFor("wish"), until);
        for (const auto& [id, person] : world.people()) {
            if (person->fPlayer) continue;
            for (int i = id == trader ? 1 : 0; i < 2; ++i) {
                const Item& item = i == 1 && id == collector ? any(stamps) : any(goods);
                world.market().stock(id, item, item.coins * rates().market.askPercent / 100, "", until);
            }
        }
    });
}

// What nobody wanted comes back.
void endOldSales(World& world) {
    for (const Listing& listing : world.market().listings()) {
        if (listing.until > Clock::date()) continue;
        world.market().handOver(listing.rank, listing.seller, listing.seller);
        if (!world.accounts().find(listing.seller)) continue;
        Xml about = Xml::make("nosale");
        about.set("itemname", world.texts(listing.seller).text(listing.item->name)).set("coins", double(listing.price));
        writeLetter(world, listing.seller, 0, about);
    }
}

// An inhabitant looks at a player's thing once, some time after it came.
void lookAt(World& world, const Listing& listing, int buyer) {
    const std::int64_t day = beginOf(dayOf(listing.due));
    if (listing.fTrade()) {
        world.market().lookAgain(listing, 0);
        offerForTrade(world, listing, buyer);
    } else if (listing.price > listing.item->coins * rates().market.payPercent / 100) {
        world.market().lookAgain(listing, 0);
    } else if (world.market().soldOn(listing.seller, day) >= rates().market.buysADay) {
        world.market().lookAgain(listing, day + kDays);
    } else {
        complete(world, listing, buyer);
    }
}

// The world may have stood still for days, and has them all to go through.
void lookAround(World& world) {
    for (auto due = world.market().dueForALook(); !due.empty(); due = world.market().dueForALook()) {
        for (const Listing& listing : due) {
            const int buyer = anyInhabitant(world, listing.seller);
            if (!buyer) return;
            lookAt(world, listing, buyer);
        }
    }
}

// What ends has had its time before: somebody may have wanted it.
void liveOn(World& world) {
    inhabitantsAnswer(world);
    lookAround(world);
    endOldSales(world);
    if (!world.market().hasStalls()) fillStalls(world);
}

}  // namespace

void addListings(World& world, zantalia::Belongings& things, int seller, bool fFurniture) {
    for (const Listing& listing : world.market().listings(seller)) {
        if (listing.item->fFurniture() != fFurniture) continue;
        things.items.push_back(listing.record());
        things.items.back().status_ = fFurniture ? "a" : "c";
        things.items.back().added_ =
            double(world.store().one("SELECT since FROM things WHERE rank = ?", {listing.rank}).number());
    }
}

void addMarketPrices(World& world, zantalia::Belongings& things) {
    std::set<int> items;
    for (const zantalia::ItemRecord& thing : things.items) items.insert(thing.itemID_);
    for (const int id : items) {
        if (const Item* item = world.catalogue().item(id)) things.prices.push_back(world.market().prices(*item));
    }
}

static const World::Entry kMarketplaceAnswers([](World& world) {
    world.on(MsgTag::kTagMessageSellMarketItem,
             [](World& world, Connection& by, const Question<zantalia::SellMarketItem>& asked) {
                 by.answer(asked, StatusReply{sell(world, by.person()->account, asked)});
             });
    world.on(MsgTag::kTagMessageBuyMarketItem, [](World& world, Connection& by, const Question<BuyMarketItem>& asked) {
        const Account& account = by.person()->account;
        const Receipt receipt(account);
        std::vector<Owned> bought;
        const Kserror status = buy(world, account, asked, bought);
        receipt.send(by, asked, status, bought);
    });
    world.on(MsgTag::kTagMessageCancelSaleMarketItem, &cancelSale);
    world.on(MsgTag::kTagMessageMarketplaceItemsForPlayer, &listSales);
    world.on(MsgTag::kTagMessageMarketPrices, &tellPrices);
    world.onPresence([&world](Person&, bool fHere) {
        if (fHere && !world.market().hasStalls()) fillStalls(world);
    });
    world.onHeartbeat([&world] { liveOn(world); });
});

}  // namespace localworld
