// What stores show: goods by category, this month's things, the club's offers; and what lies on the marketplace.
#include <algorithm>
#include <functional>
#include <set>

#include "client/model/PlayerRequests.h"
#include "client/model/ShopMessages.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Market.h"
#include "localworld/Relations.h"
#include "localworld/Shop.h"
#include "localworld/World.h"
#include "localworld/answers/Belongings.h"
#include "localworld/answers/Receipt.h"

namespace localworld {
namespace {

using zantalia::Goods;
using zantalia::GoodsWish;
using zantalia::ItemRecord;

constexpr std::size_t kMostOfMarket = 200;
constexpr char kEvening[] = "styl";  // the first shelf of evening wear
constexpr char kPasses[] = "pass";   // each store has these
constexpr char kSets[] = "set";      // all that the store has, whatever other shelf they lie on

// Whether it is among the items that a store's window asks for.
bool isOnShelf(const Item& item, const GoodsWish& shelf) {
    const std::string subtype = shelf.subtypes.empty() ? "" : shelf.subtypes[0];
    const bool fAnyStore = shelf.groups.empty() || subtype == kPasses;
    const bool fGroup = fAnyStore || std::ranges::count(shelf.groups, item.group);
    if (!item.group || !fGroup || (shelf.bodyType && item.wear && !(item.wear & shelf.bodyType))) return false;
    if (item.level < shelf.lowestLevel || item.level > shelf.highestLevel) return false;
    if (shelf.fNew || shelf.fLeftovers) return true;
    if (item.fEvening && subtype == kEvening) return true;
    if (subtype == kSets && item.action.starts_with("set(")) return true;
    return shelf.fLimited || subtype == "mont" ? item.month > 0 : item.subtype == subtype;
}

// A shelf begins with what one sees from afar.
int placeOnShelf(const Item& item) {
    static const std::vector<std::string> first = {
        "jack", "drss", "ecos", "shoe", "boot", "skir", "long", "pant", "hats", "sofa", "larg", "delu", "dini"};
    return int(std::ranges::find(first, item.subtype) - first.begin());
}

void listGoods(World& world, Connection& by, const Question<GoodsWish>& asked) {
    std::vector<const Item*> goods;
    for (const auto& [id, item] : world.catalogue().items()) {
        if (!Shop::isSold(item) || !isOnShelf(item, asked)) continue;
        if (!asked.fReduced || world.shop().discount(item) > 0) goods.push_back(&item);
    }
    const auto isNew = [&](const Item* item) { return world.shop().isNew(*item); };
    // A small store has weeks without anything new: then it shows all that it has.
    if (asked.fNew && std::ranges::any_of(goods, isNew)) std::erase_if(goods, std::not_fn(isNew));
    std::ranges::stable_sort(goods, {}, [](const Item* item) { return placeOnShelf(*item); });
    // Evening wear begins with what one dreams of.
    if (std::ranges::count(asked.subtypes, kEvening)) std::ranges::stable_sort(goods, std::greater(), &Item::coins);
    // What the player may buy already lies in front.
    std::ranges::stable_partition(goods, [&](const Item* item) { return item->level <= by.person()->account.level; });
    Goods shown;
    for (const Item* item : goods) shown.items.push_back(world.shop().describe(*item));
    by.answer(asked, shown);
}

// Players also sell what no store has, such as a nest that they have made better.
bool isOnStall(Item item, const GoodsWish& shelf) {
    if (!item.group) item.group = item.fFurniture() ? Shop::kFurniture : Shop::kClothing;
    return isOnShelf(item, shelf);
}

void listMarket(World& world, Connection& by, const Question<GoodsWish>& asked) {
    Goods shown;
    for (const Listing& listing : world.market().listings()) {
        const Account* seller = world.account(listing.seller);
        if (!seller || !isOnStall(*listing.item, asked) || shown.items.size() == kMostOfMarket) continue;
        if (!mayReach(world, by.person()->id(), seller->id, Way::Meet).fSuccess()) continue;
        shown.items.push_back(listing.record());
        shown.items.back().ownerName_ = seller->name;
    }
    by.answer(asked, shown);
}

// For the stamp book: two things of each of the last twelve months, or the sister world's charms.
void listStamps(World& world, Connection& by, const Question<GetItemList>& asked) {
    Goods stamps;
    const bool fCharms = asked.action == zantalia::SreqGetItemList::klistAllTotems;
    for (const auto& [id, item] : world.catalogue().items()) {
        if (fCharms && !item.stamp.empty()) {
            ItemRecord& stamp = stamps.items.emplace_back(item.record());
            stamp.upgrade_ = item.gems;
            stamp.type_ = item.stamp;
        } else if (!fCharms && item.month && !item.fTwin) {
            stamps.items.push_back(world.shop().describe(item));
        }
    }
    by.answer(asked, stamps);
}

// --- the club's store ---

constexpr int kOffers = 5, kCheaperPercent = 20;

// Each week has its own; the last one comes in the middle of it.
void fillClubStore(World& world) {
    const std::int64_t week = weekNow();
    if (!world.store().one("SELECT 1 FROM clubOffers WHERE until = ?", {beginOfWeek(week + 1)}).isNull()) return;
    std::vector<const Item*> rare;
    for (const auto& [id, item] : world.catalogue().items()) {
        if (Shop::isSold(item) && item.gems && item.fClothes() && !item.fTwin) rare.push_back(&item);
    }
    world.store().together([&] {
        world.store().run("DELETE FROM clubOffers");
        for (int i = 0; i < kOffers; ++i) {
            const Item& item = *rare[std::size_t(week * kOffers + i) * 7 % rare.size()];
            const std::int64_t since = beginOfWeek(week) + (i == kOffers - 1 ? 3 * kDays : 0);
            world.store().run("INSERT INTO clubOffers (item, left, gems, since, until) VALUES (?, ?, ?, ?, ?)",
                              {item.id, 3 + (week + i * 3) % 8, std::max(1, item.gems * (100 - kCheaperPercent) / 100),
                               since, beginOfWeek(week + 1)});
        }
    });
}

void listClubOffers(World& world, Connection& by, const Message& asked) {
    fillClubStore(world);
    zantalia::ClubOffers reply{Long::from64(runtime::Clock::date())};
    for (const auto& [id, item, left, gems, since, until] :
         world.store().rows<std::int64_t, int, int, int, std::int64_t, std::int64_t>(
             "SELECT id, item, left, gems, since, until FROM clubOffers")) {
        reply.all.offers.push_back({Long::from64(id), item, left, gems, Long::from64(since), Long::from64(until)});
    }
    by.answer(asked, reply);
}

Kserror buyClubOffer(World& world, Account& account, std::int64_t row, std::vector<Owned>& bought) {
    const std::int64_t now = runtime::Clock::date();
    const auto found = world.store().rows<int, int, int, std::int64_t, std::int64_t>(
        "SELECT item, left, gems, since, until FROM clubOffers WHERE id = ?", {row});
    if (!account.isInClub()) return Kserror::VIPOnly;
    if (found.empty()) return Kserror::TooLate;
    const auto& [id, left, gems, since, until] = found[0];
    if (now > until) return Kserror::TooLate;
    if (now < since) return Kserror::TooSoon;
    if (left == 0) return Kserror::ItemAlreadySold;
    const Item* item = world.catalogue().item(id);
    if (const Kserror refused = mayHave(world, account, {{item}}); !refused.fSuccess()) return refused;
    if (account.gems < gems) return Kserror::InsufficientMoney;
    world.store().together([&] {
        world.store().run("UPDATE clubOffers SET left = left - 1 WHERE id = ?", {row});
        world.accounts().book(account, "shops", 0, -gems);
        bought.push_back(world.accounts().give(account.id, *item));
    });
    return Kserror::Success;
}

}  // namespace

static const World::Entry kStoresAnswers([](World& world) {
    world.store().run(
        "CREATE TABLE IF NOT EXISTS clubOffers (id INTEGER PRIMARY KEY AUTOINCREMENT, item INTEGER, left INTEGER "
        "CHECK (left >= 0), gems INTEGER, since INTEGER, until INTEGER)");
    world.on(MsgTag::kTagMessageStoreItems, &listGoods);
    world.on(MsgTag::kTagMessageGetMarketItems, &listMarket);
    world.on(MsgTag::kTagMessageGetItemList, &listStamps);
    world.on(MsgTag::kTagMessagePlatinumStoreList, &listClubOffers);
    world.on(
        MsgTag::kTagMessagePlatinumStoreBuy, [](World& world, Connection& by, const Question<PlatinumStoreBuy>& asked) {
            Account& account = by.person()->account;
            const Receipt receipt(account);
            std::vector<Owned> bought;
            const Kserror status = buyClubOffer(world, account, asked.rowID.to64(), bought);
            receipt.send(by, asked, status, bought);
        });
});

}  // namespace localworld
