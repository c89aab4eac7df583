#include "localworld/games/PrizeGoods.h"

#include <algorithm>

#include "client/core/text/StringUtils.h"
#include "client/model/Kearnitem.h"
#include "client/model/PrizeMessages.h"
#include "localworld/Catalogue.h"
#include "localworld/Economy.h"
#include "localworld/Texts.h"
#include "localworld/World.h"
#include "runtime/Chance.h"

namespace localworld {

using runtime::Chance;

static constexpr int kMoneyItem = 3900000, kThrowablesOfLevel = 5;
static constexpr char kMoney[] = "m", kFurniture[] = "f", kClothes[] = "c", kThrowable[] = "e";

// --- one prize ---

int Won::id() const { return item ? item->id : kMoneyItem + coins; }

std::string Won::category() const { return item ? item->category : kMoney; }

std::string Won::name(const Texts& texts) const {
    if (!item) return texts.text("prize.coins", {zantalia::StringUtils::formatInteger(coins, ",")});
    return count == 1 ? item->name : std::to_string(count) + " × " + texts.text(item->name);
}

zantalia::ItemRecord Won::record(const Texts& texts) const {
    Item shown = item ? *item : Item{.id = id(), .url = "i/money/" + std::to_string(coins), .category = kMoney};
    shown.name = name(texts);
    zantalia::ItemRecord record = shown.record();
    if (!item) record.amount_ = coins;
    return record;
}

void giveWon(World& world, Account& account, const Won& won) {
    if (!won.item) return void(changePurse(world, account, won.coins, 0, "prizes"));
    world.accounts().give(account.id, *won.item, won.count, won.item->fFurniture() ? "a" : "c");
    world.tell(account.id, *messageWith(MsgTag::kTagMessageEarnItem, zantalia::WardrobeNews{won.item->id, true}));
}

static std::vector<const Item*> throwables(const World& world) {
    std::vector<const Item*> items;
    for (const auto& [id, item] : world.catalogue().items()) {
        if (item.fCounted() && item.subtype == "throw" && item.fForSale() && !item.gems) items.push_back(&item);
    }
    return items;
}

Won giftOfLevel(const World& world, int level) {
    const std::vector<const Item*> items = throwables(world);
    return {.item = items[std::size_t(level) % items.size()], .count = kThrowablesOfLevel};
}

// --- all of them ---

PrizeGoods::PrizeGoods(World& world) : world_(world), shares_(world.plan("prizes")) {
    if (!shares_.isObject()) throw std::runtime_error("prizes.json is missing or broken");
}

std::vector<const Item*> PrizeGoods::wares(const Account& player, int dearest, const std::string& category) const {
    std::vector<const Item*> items;
    if (category == kThrowable) {
        items = throwables(world_);
    } else if (category == kFurniture) {
        for (const runtime::Json& id : shares_["smallFurniture"]) {
            if (const Item* item = world_.catalogue().item(int(id.integer()))) items.push_back(item);
        }
    } else {
        const std::vector<Owned> owned = world_.accounts().owned(player.id);
        for (const auto& [id, item] : world_.catalogue().items()) {
            const bool fHas = std::ranges::any_of(owned, [&](const Owned& one) { return one.item == &item; });
            if (item.category == kClothes && item.fForSale() && !item.seconds && !fHas) items.push_back(&item);
        }
    }
    std::erase_if(items, [&](const Item* item) {
        return item->gems || item->coins > dearest || item->level > player.level ||
               (item->wear && !(item->wear & player.bodyType()));
    });
    return items;
}

int PrizeGoods::coinsOf(const runtime::Json& amount) const { return int(coinsHere(world_, amount.integer())); }

const Item* PrizeGoods::anyOf(const std::vector<const Item*>& items) {
    return items.empty() ? nullptr : Chance::oneOf(items);
}

Won PrizeGoods::another(const std::string& category, const Account& player) {
    const runtime::Json& coins = shares_["wheel"]["coins"];
    const int dearest = coinsOf(shares_["dearestClothes"]);
    const Item* item = category == kMoney ? nullptr : anyOf(wares(player, dearest, category));
    if (!item) return {.coins = coinsOf(Chance::oneOf(coins))};
    return {.item = item, .count = item->fCounted() ? int(shares_["throwablesAtOnce"].integer()) : 1};
}

std::vector<Won> PrizeGoods::wheel(const Account& player) {
    const runtime::Json& shares = shares_["wheel"];
    std::vector<Won> cards;
    for (const runtime::Json& coins : shares["coins"]) cards.push_back({.coins = coinsOf(coins)});
    const int clothes = int(shares["clothes"].integer()), furniture = int(shares["furniture"].integer());
    const std::pair<const char*, int> kinds[] = {
        {kThrowable, zantalia::kCardsOfWheel - int(cards.size()) - clothes - furniture},
        {kClothes, clothes},
        {kFurniture, furniture}};
    for (const auto& [category, count] : kinds) {
        for (int i = 0; i < count; ++i) cards.push_back(another(category, player));
    }
    Chance::shuffle(cards, Chance::series());
    cards.resize(std::min(cards.size(), std::size_t(zantalia::kCardsOfWheel)));
    return cards;
}

// Up to two things, and coins for what is left.
std::vector<Won> PrizeGoods::worth(int coins, const Account& player) {
    constexpr int kLeastThings = 10;
    std::vector<Won> things;
    const int count = Chance::below(3);
    for (int i = 0; i < count && coins >= kLeastThings; ++i) {
        constexpr const char* kCategories[] = {kThrowable, kClothes, kFurniture};
        const std::string category = Chance::oneOf(kCategories);
        const Item* item = anyOf(wares(player, coins, category));
        if (!item || std::ranges::any_of(things, [&](const Won& won) { return won.item == item; })) continue;
        things.push_back({.item = item});
        coins -= item->coins;
    }
    if (coins > 0) things.push_back({.coins = coins});
    return things;
}

std::vector<PrizeGoods::Bubble> PrizeGoods::bubbles(const Account& player, bool fCoinsOnly) {
    std::vector<Bubble> bubbles;
    for (const runtime::Json& kind : shares_["bubbles"]) {
        const int tokens = int(kind["tokens"].integer()), coins = coinsOf(kind["worth"]);
        for (int i = 0; i < kind["count"].integer(); ++i) {
            bubbles.push_back({tokens, fCoinsOnly ? std::vector{Won{.coins = coins}} : worth(coins, player)});
        }
    }
    return bubbles;
}

}  // namespace localworld
