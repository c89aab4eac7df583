#include "localworld/Shop.h"

#include <cstdlib>
#include <ctime>
#include <filesystem>

#include "client/core/time/Time.h"
#include "client/model/Auction.h"
#include "client/model/ShopMessages.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Economy.h"
#include "localworld/Homes.h"
#include "localworld/Market.h"
#include "localworld/Rates.h"
#include "localworld/answers/Belongings.h"
#include "localworld/games/Wagers.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Files.h"
#include "runtime/Json.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

using zantalia::BuyItems;
using zantalia::GoodsWish;
using zantalia::SellMarketItem;

constexpr int kHoodie = 3004, kSkirt = 3202, kFurHat = 3561;  // 280 coins; for women; sold in January

struct ShopsTest : TownTest {
    ShopsTest() { welcome({&*mia, &*tom}); }

    Account& account(const std::optional<Visitor>& who) { return *world->accounts().find(who->id); }
    const Item& item(int id) { return *world->catalogue().item(id); }
    int give(const std::optional<Visitor>& who, int id) { return world->accounts().give(who->id, item(id)).rank; }
    bool owns(const std::optional<Visitor>& who, int rank) {
        return std::ranges::count(world->accounts().owned(who->id), rank, &Owned::rank) == 1;
    }
    // Whoever is silent for so long has to come back.
    void pass(std::int64_t milliseconds) {
        runtime::Loop::get().step(double(milliseconds));
        mia->enter();
        tom->enter();
    }
    // The answer, whatever else came after it.
    template <class Reply>
    Reply ask(std::optional<Visitor>& who, MsgTag kind, const auto& wish) {
        who->ask(kind, wish);
        return who->last<Reply>(kind);
    }
    Kserror status(std::optional<Visitor>& who, MsgTag kind, const auto& wish) {
        return ask<StatusReply>(who, kind, wish).kserror;
    }
    std::vector<int> shown(MsgTag kind, const auto& wish) {
        std::vector<int> ids;
        for (const auto& one : ask<zantalia::Goods>(mia, kind, wish).items) ids.push_back(one.itemID_);
        return ids;
    }
    Kserror buy(int id, int receiver = 0) {
        return status(mia, MsgTag::kTagMessageBuyItems, BuyItems{.receiver = receiver, .items = {{id}}});
    }
    Kserror offerForSale(std::optional<Visitor>& who, int id, int rank, int price) {
        return status(who, MsgTag::kTagMessageSellMarketItem, SellMarketItem{id, rank, price, price ? 1 : 2});
    }
    Kserror buyFrom(std::optional<Visitor>& seller, std::optional<Visitor>& buyer, int id, int rank, int price) {
        return status(buyer, MsgTag::kTagMessageBuyMarketItem, BuyMarketItem{seller->id, id, rank, price});
    }
    void joinClub(const std::optional<Visitor>& who) {
        world->accounts().change(account(who), [&](Account& changed) {
            changed.setMember(Membership::Club, runtime::Clock::date() + kWeeks);
            changed.level = 30;
        });
        changePurse(*world, account(who), 10000 - account(who).coins, 10000 - account(who).gems, "test");
    }

    std::optional<Visitor> mia{std::in_place, world, "one"}, tom{std::in_place, world, "another"};
};

TEST_F(ShopsTest, OneWishesForWhatOneHasSoldButNoLongerShowsItOff) {
    constexpr int kWishlist = 2, kBragBag = 3;
    const int rank = give(mia, kHoodie);
    const auto list = [&](int cart) {
        return shown(MsgTag::kTagMessageGetShoppingCart, zantalia::CartWish{cart, mia->id});
    };
    for (int cart : {kWishlist, kBragBag}) {
        EXPECT_EQ(
            status(mia, MsgTag::kTagMessageAddShoppingCart, zantalia::CartItems{cart, {{kHoodie}}}), Kserror::Success);
        EXPECT_EQ(list(cart), std::vector<int>{kHoodie});
    }
    world->accounts().take(mia->id, rank);
    EXPECT_EQ(list(kBragBag), std::vector<int>());
    EXPECT_EQ(list(kWishlist), std::vector<int>{kHoodie});

    give(mia, kHoodie);
    EXPECT_EQ(
        status(mia, MsgTag::kTagMessageAddShoppingCart, zantalia::CartItems{kBragBag, {{kHoodie}}}), Kserror::Success);
    EXPECT_EQ(list(kBragBag), std::vector<int>{kHoodie}) << "she has one";
}

TEST_F(ShopsTest, LemonadeForEverybodyIsForEverybodyThere) {
    const Item& lemonade = *world->catalogue().itemAt("i/qv/totems/lemonade");
    const Item& round = *world->catalogue().itemAt("i/qv/partygifts/lemonade");
    EXPECT_EQ(buy(round.id, tom->id), Kserror::Success);
    EXPECT_EQ(std::ranges::count(world->accounts().owned(tom->id), &round, &Owned::item), 0) << "it was drunk";
    for (const auto* who : {&mia, &tom}) {
        EXPECT_EQ(std::ranges::count(world->accounts().owned((*who)->id), &lemonade, &Owned::item), 1);
    }
}

TEST_F(ShopsTest, AStoreShowsItsShelfAndSellsWhatItShows) {
    const std::vector<int> skirts =
        shown(MsgTag::kTagMessageStoreItems, GoodsWish{.bodyType = 2, .groups = {1}, .subtypes = {"skir"}});
    EXPECT_GE(skirts.size(), 4u);
    for (int id : skirts) EXPECT_EQ(item(id).subtype, "skir");
    const std::vector<int> sets = shown(MsgTag::kTagMessageStoreItems, GoodsWish{.groups = {1}, .subtypes = {"set"}});
    EXPECT_FALSE(sets.empty());
    for (int id : sets) EXPECT_TRUE(item(id).action.starts_with("set(")) << id;

    changePurse(*world, account(mia), 4500, 0, "test");
    EXPECT_EQ(buy(3090), Kserror::InvalidStats) << "from level 6";
    EXPECT_EQ(buy(3852), Kserror::Missing) << "what has grown is not sold";

    // On the first day some things cost less, and the program hears of it: by as much as it says.
    for (const auto& [id, one] : world->catalogue().items()) {
        const int price = one.gems ? one.gems : one.coins;
        const double part = world->shop().discount(one);
        EXPECT_LT(std::abs(int(price * part) - price * part), price / 100.0 + 1e-6) << price << " " << part;
    }
    for (const auto& [id, one] : world->catalogue().items()) {
        if (world->shop().discount(one) == 0 || one.gems || one.level > 1 || one.coins < 8 || !one.fClothes()) continue;
        if (one.wear && !(one.wear & 1)) continue;
        const std::int64_t before = account(mia).coins;
        EXPECT_EQ(buy(id), Kserror::Success);
        EXPECT_EQ(before - account(mia).coins, one.coins - int(one.coins * world->shop().discount(one)));
        break;
    }
    pass(kDays + kMinutes / 2);
    EXPECT_LE(world->shop().minutesToSale(), 0) << "somebody still reads the lower prices";
    pass(kMinutes / 2);
    EXPECT_EQ(world->shop().discount(item(kHoodie)) + world->shop().discount(item(kHoodie + 1)), 0);
    EXPECT_EQ(world->shop().minutesToSale(), 6 * 24 * 60 - 1);
}

TEST_F(ShopsTest, MonthlyThingsAreSoldInTheirMonth) {
    const std::int64_t today = runtime::Clock::date();  // in December
    EXPECT_FALSE(Shop::isSold(item(kFurHat)));
    for (const auto& [days, fSold] : {std::pair(20, true), {38, true}, {45, false}, {300, false}, {390, true}}) {
        runtime::Clock::useTestTime(today + days * kDays);
        EXPECT_EQ(Shop::isSold(item(kFurHat)), fSold) << days;
    }
}

TEST_F(ShopsTest, ThingsOfAMonthAreOfThatMonthWhereverOnePlays) {
    for (const char* zone : {"WEST11", "EAST-14", "UTC"}) {
        setenv("TZ", zone, 1);
        tzset();
        const zantalia::ItemRecord hat = world->shop().describe(item(kFurHat));
        const auto day = [](const auto& date) { return zantalia::Time::formatDate(date, "M/D"); };
        EXPECT_EQ(day(hat.startSaleDate_) + " to " + day(hat.endSaleDate_), "1/1 to 1/31") << zone;
    }
}

TEST_F(ShopsTest, AThingOnTheMarketIsSoldOnce) {
    const int rank = give(tom, kHoodie);
    pass(kDays);
    EXPECT_EQ(offerForSale(tom, kHoodie, rank, 200), Kserror::Success);
    EXPECT_EQ(world->market().listings().front().rank, rank) << "new there, however long he had it";
    EXPECT_FALSE(owns(tom, rank)) << "nobody can wear it or sell it again";
    EXPECT_EQ(buyFrom(tom, tom, kHoodie, rank, 200), Kserror::BuyingItemYouListed);
    EXPECT_NE(buyFrom(tom, mia, kHoodie, rank, 2), Kserror::Success) << "the price is the seller's";

    const std::int64_t his = account(tom).coins, hers = account(mia).coins;
    EXPECT_EQ(buyFrom(tom, mia, kHoodie, rank, 200), Kserror::Success);
    EXPECT_TRUE(owns(mia, rank));
    EXPECT_EQ(account(tom).coins, his + 200);
    EXPECT_EQ(account(mia).coins, hers - 200);
    EXPECT_EQ(tom->last<SoldMarketItemNews>(MsgTag::kTagMessageSoldMarketItem).price, 200);
    EXPECT_EQ(buyFrom(tom, mia, kHoodie, rank, 200), Kserror::ItemAlreadySold);
    EXPECT_EQ(world->market().averagePrice(item(kHoodie)), 200);

    constexpr int kBetterNest = 4203;
    EXPECT_EQ(offerForSale(tom, kBetterNest, give(tom, kBetterNest), 900), Kserror::Success);
    const auto onMarket = shown(MsgTag::kTagMessageGetMarketItems, GoodsWish{.fNew = true, .groups = {2}});
    EXPECT_TRUE(std::ranges::count(onMarket, kBetterNest)) << "no store has any";
}

TEST_F(ShopsTest, InhabitantsBuyWhatIsCheapAndBringTheirOwn) {
    const int cheap = give(tom, kHoodie), dear = give(tom, kHoodie);
    const int most = item(kHoodie).coins * rates().market.payPercent / 100;
    const std::int64_t before = account(tom).coins;
    offerForSale(tom, kHoodie, cheap, most);
    offerForSale(tom, kHoodie, dear, most + 1);
    pass(61 * kMinutes);
    EXPECT_EQ(account(tom).coins, before + most);
    EXPECT_EQ(world->market().listings(tom->id).size(), 1u);
    runtime::Clock::advance(rates().market.days * kDays);
    pass(61 * kMinutes);
    EXPECT_TRUE(owns(tom, dear)) << "nobody wanted it";
    const auto takesBack = [&](int rank) {
        constexpr MsgTag kind = MsgTag::kTagMessageCancelSaleMarketItem;
        return tom->answer<SaleCancelled>(kind, CancelSaleMarketItem{kHoodie, rank}).fDone;
    };
    EXPECT_TRUE(takesBack(dear)) << "he has it already";
    EXPECT_FALSE(takesBack(cheap));

    EXPECT_GT(shown(MsgTag::kTagMessageGetMarketItems, GoodsWish{.fNew = true}).size(), 20u);
}

TEST_F(ShopsTest, ATradeHappensWholeOrNotAtAll) {
    const int hoodie = give(tom, kHoodie), skirt = give(mia, kSkirt);
    const OfferTrade offer{
        .otherid = tom->id, .coins = 100, .asked = {{0, kHoodie, hoodie}}, .given = {{0, kSkirt, skirt}}};
    EXPECT_EQ(status(mia, MsgTag::kTagMessageOfferTrade, offer), Kserror::Success);

    const auto accept = [&] {
        const auto offers = ask<OpenOffers>(tom, MsgTag::kTagMessageGetTradeOffers, zantalia::Nothing()).offers;
        return status(tom, MsgTag::kTagMessageTradeItems,
                      TradeItems{.id = offers.empty() ? Long() : offers[0].id, .fAction = true});
    };
    const int hers = int(account(mia).coins);
    changePurse(*world, account(mia), -hers, 0, "test");
    EXPECT_EQ(accept(), Kserror::InsufficientMoney);
    EXPECT_TRUE(owns(mia, skirt) && owns(tom, hoodie));
    changePurse(*world, account(mia), hers, 0, "test");
    const std::int64_t his = account(tom).coins;
    EXPECT_EQ(accept(), Kserror::Success);
    EXPECT_TRUE(owns(mia, hoodie) && owns(tom, skirt));
    EXPECT_EQ(account(tom).coins, his + 100);
    EXPECT_EQ(accept(), Kserror::TradeItemNotFound);
    EXPECT_EQ(status(tom, MsgTag::kTagMessageTradeItems, TradeItems{}), Kserror::Success) << "nobody waits for a no";

    // Somebody else gets what she would have given, and then what she wanted.
    const auto waiting = [&] {
        return world->store()
            .one("SELECT count(*) FROM letters WHERE receiver = ? AND subject = 'Shall we trade?'", {tom->id})
            .number();
    };
    const int third = give(tom, kHoodie), coat = give(mia, kSkirt);
    EXPECT_EQ(status(mia, MsgTag::kTagMessageOfferTrade,
                     OfferTrade{.otherid = tom->id, .asked = {{0, kHoodie, third}}, .given = {{0, kSkirt, coat}}}),
              Kserror::Success);
    EXPECT_EQ(waiting(), 1);
    world->accounts().take(mia->id, coat);
    pass(kMinutes);
    EXPECT_EQ(waiting(), 0);
    const int another = give(tom, kHoodie);
    EXPECT_EQ(status(mia, MsgTag::kTagMessageOfferTrade,
                     OfferTrade{.otherid = tom->id, .coins = 100, .asked = {{0, kHoodie, another}}}),
              Kserror::Success);
    world->accounts().take(tom->id, another);
    pass(kMinutes);
    EXPECT_EQ(world->store().one("SELECT subject FROM letters WHERE receiver = ? ORDER BY id DESC", {mia->id}).text(),
              "Too late");
}

TEST_F(ShopsTest, OffersEndOnceSheHasTheSameOrNobodyAnswers) {
    const auto offer = [&](std::optional<Visitor>& from, const std::optional<Visitor>& to) {
        return status(from, MsgTag::kTagMessageOfferTrade,
                      OfferTrade{.otherid = to->id, .coins = 100, .asked = {{0, kHoodie, give(to, kHoodie)}}});
    };
    const auto offers = [&] {
        return ask<OpenOffers>(tom, MsgTag::kTagMessageGetTradeOffers, zantalia::Nothing()).offers;
    };
    EXPECT_EQ(offer(mia, tom), Kserror::Success);
    const TradeItems yes{.id = offers().at(0).id, .fAction = true};
    runtime::Clock::advance(1);
    give(mia, kHoodie);
    EXPECT_EQ(status(tom, MsgTag::kTagMessageTradeItems, yes), Kserror::TradeItemNotFound) << "she would pay twice";
    pass(kMinutes);
    EXPECT_EQ(offers().size(), 0u);

    EXPECT_EQ(offer(mia, tom), Kserror::Success) << "she knows that she has one";
    runtime::Clock::advance(double(rates().market.days * kDays));
    pass(kMinutes);
    EXPECT_EQ(offers().size(), 0u);
    EXPECT_EQ(world->store().one("SELECT subject FROM letters WHERE receiver = ? ORDER BY id DESC", {mia->id}).text(),
              "No answer");
}

TEST_F(ShopsTest, TwoOffersForTheSameSwapAreOneTrade) {
    const int hoodie = give(tom, kHoodie), another = give(mia, kHoodie);
    const auto offer = [&](std::optional<Visitor>& from, int gives, const std::optional<Visitor>& to, int wants) {
        return status(from, MsgTag::kTagMessageOfferTrade,
                      OfferTrade{.otherid = to->id, .asked = {{0, kHoodie, wants}}, .given = {{0, kHoodie, gives}}});
    };
    EXPECT_EQ(offer(mia, another, tom, hoodie), Kserror::Success);
    EXPECT_EQ(offer(tom, hoodie, mia, another), Kserror::Success);
    const auto tops = [&](const std::optional<Visitor>& who) {
        std::vector<Owned> worn = world->accounts().owned(who->id);
        std::erase_if(worn, [](const Owned& thing) { return !thing.fWorn() || thing.item->location != "top"; });
        return worn;
    };
    for (const Owned& top : tops(mia)) world->accounts().setStatus(mia->id, top.rank, "c");
    world->accounts().setStatus(mia->id, another, "w");  // what she has offered stays offered
    const auto offers = ask<OpenOffers>(tom, MsgTag::kTagMessageGetTradeOffers, zantalia::Nothing()).offers;
    EXPECT_EQ(status(tom, MsgTag::kTagMessageTradeItems, TradeItems{.id = offers.at(0).id, .fAction = true}),
              Kserror::Success);
    pass(kMinutes);
    EXPECT_TRUE(owns(mia, hoodie) && owns(tom, another));
    EXPECT_EQ(tops(mia).size(), 1u) << "she wears another one";
    EXPECT_TRUE(world->store().one("SELECT 1 FROM letters WHERE subject = 'Too late'").isNull())
        << "he has what he asked for";
}

TEST_F(ShopsTest, WhoTradesHisGhostsSheetWearsWhatWasBelowIt) {
    constexpr int kSheet = 4620;
    const int sheet = give(tom, kSheet);
    const auto worn = [&] {
        std::vector<int> ranks;
        for (const Owned& thing : world->accounts().owned(tom->id)) {
            if (thing.fWorn() && thing.item->category == "c") ranks.push_back(thing.rank);
        }
        return ranks;
    };
    const std::vector<int> below = worn();
    ASSERT_GE(below.size(), 3u);
    tom->ask(MsgTag::kTagMessageSaveDefaultOutfit, zantalia::Nothing());
    for (int rank : below) world->accounts().setStatus(tom->id, rank, "c");
    world->accounts().setStatus(tom->id, sheet, "w");
    account(mia).level = item(kSheet).level;
    EXPECT_EQ(status(mia, MsgTag::kTagMessageOfferTrade,
                     OfferTrade{.otherid = tom->id, .coins = 100, .asked = {{0, kSheet, sheet}}}),
              Kserror::Success);
    const auto offers = ask<OpenOffers>(tom, MsgTag::kTagMessageGetTradeOffers, zantalia::Nothing()).offers;
    EXPECT_EQ(status(tom, MsgTag::kTagMessageTradeItems, TradeItems{.id = offers.at(0).id, .fAction = true}),
              Kserror::Success);
    EXPECT_EQ(worn(), below);
}

TEST_F(ShopsTest, AllWhoAreThereSeeWhatATradeTakesOutOfAHome) {
    constexpr int kTable = 5010, kVase = 5035;
    const int table = give(tom, kTable), vase = give(tom, kVase);
    EXPECT_EQ(status(mia, MsgTag::kTagMessageOfferTrade,
                     OfferTrade{.otherid = tom->id, .coins = 100, .asked = {{0, kTable, table}}}),
              Kserror::Success);
    world->homes().place({.rank = table, .item = &item(kTable), .status = "h"});
    tom->enter("condos/condo1", tom->id);
    mia->enter("condos/condo1", tom->id);
    const auto offers = ask<OpenOffers>(tom, MsgTag::kTagMessageGetTradeOffers, zantalia::Nothing()).offers;
    EXPECT_EQ(status(tom, MsgTag::kTagMessageTradeItems, TradeItems{.id = offers.at(0).id, .fAction = true}),
              Kserror::Success);
    for (const auto* who : {&*mia, &*tom}) {
        const auto echo = who->last(MsgTag::kTagMessageEcho);
        ASSERT_TRUE(echo);
        EXPECT_EQ(readRecord<zantalia::Echo>(*echo).text, "updateFurniture");
        EXPECT_NE(readRecord<zantalia::Echo>(*echo).userid, who->id) << "nobody listens to himself";
    }

    const int stored = give(tom, kVase), hers = give(mia, kTable);
    EXPECT_EQ(status(tom, MsgTag::kTagMessageOfferTrade,
                     OfferTrade{.otherid = mia->id, .asked = {{0, kTable, hers}}, .given = {{0, kVase, stored}}}),
              Kserror::Success);
    const auto his = ask<OpenOffers>(mia, MsgTag::kTagMessageGetTradeOffers, zantalia::Nothing()).offers;
    tom->heard.clear();
    EXPECT_EQ(
        status(mia, MsgTag::kTagMessageTradeItems, TradeItems{.id = his.at(0).id, .fAction = true}), Kserror::Success);
    EXPECT_TRUE(tom->last(MsgTag::kTagMessageEcho)) << "he is about to put it down";

    world->homes().place({.rank = table, .item = &item(kTable), .status = "h"});
    EXPECT_EQ(status(mia, MsgTag::kTagMessageOfferTrade,
                     OfferTrade{.otherid = tom->id, .asked = {{0, kVase, vase}}, .given = {{0, kTable, table}}}),
              Kserror::Success);
    mia->leave();
    tom->enter("condos/condo1", mia->id);
    tom->heard.clear();
    const auto next = ask<OpenOffers>(tom, MsgTag::kTagMessageGetTradeOffers, zantalia::Nothing()).offers;
    EXPECT_EQ(
        status(tom, MsgTag::kTagMessageTradeItems, TradeItems{.id = next.at(0).id, .fAction = true}), Kserror::Success);
    EXPECT_TRUE(tom->last(MsgTag::kTagMessageEcho)) << "its owner sleeps";
}

TEST_F(ShopsTest, NestsAreTradedEmptyAndAsTheyWere) {
    constexpr int kNest = 4202, kBetterNest = 4203, kEgg = 4101;
    const int nest = give(tom, kNest), egg = give(tom, kEgg);
    EXPECT_EQ(status(mia, MsgTag::kTagMessageOfferTrade,
                     OfferTrade{.otherid = tom->id, .coins = 100, .asked = {{0, kNest, nest}}}),
              Kserror::Success);
    const auto offers = [&] {
        return ask<OpenOffers>(tom, MsgTag::kTagMessageGetTradeOffers, zantalia::Nothing()).offers;
    };
    const TradeItems yes{.id = offers().at(0).id, .fAction = true};
    world->homes().place({.rank = nest, .item = &item(kNest), .status = "h", .state = egg});
    EXPECT_EQ(status(tom, MsgTag::kTagMessageTradeItems, yes), Kserror::TradeItemNotFound);
    world->accounts().take(tom->id, egg);
    EXPECT_EQ(offers().size(), 1u);
    world->store().run("UPDATE things SET item = ? WHERE rank = ?", {kBetterNest, nest});
    pass(kMinutes);
    EXPECT_EQ(status(tom, MsgTag::kTagMessageTradeItems, yes), Kserror::TradeItemNotFound);
}

TEST_F(ShopsTest, WhoHasAFullWardrobeSwapsOneThingForAnother) {
    const int hoodie = give(tom, kHoodie), another = give(mia, kHoodie);
    const int size = roomForThings(*world, account(tom)).citemPersonalUsed;
    world->accounts().change(account(tom), [size](Account& changed) { changed.facts.set("capacity.clothing", size); });
    const auto offer = [&](std::vector<TradedThing> given) {
        return status(mia, MsgTag::kTagMessageOfferTrade,
                      OfferTrade{.otherid = tom->id, .asked = {{0, kHoodie, hoodie}}, .given = std::move(given)});
    };
    EXPECT_EQ(offer({{0, kHoodie, another}}), Kserror::Success);
    EXPECT_EQ(offer({{0, kHoodie, another}, {0, kHoodie, give(mia, kHoodie)}}), Kserror::InsufficientInventorySpace);
}

TEST_F(ShopsTest, WhoHasNoRoomLeftMayStillRaiseCritters) {
    constexpr int kEgg = 4101, kVase = 5035;
    world->accounts().change(account(mia), [](Account& changed) { changed.facts.set("capacity.furniture", 0); });
    EXPECT_EQ(buy(kVase), Kserror::InsufficientInventorySpace);
    EXPECT_EQ(buy(kEgg), Kserror::Success);
}

TEST_F(ShopsTest, ANeighbourSaysThatHerWardrobeIsFull) {
    changePurse(*world, account(mia), 10000, 0, "test");
    const std::vector<Listing> stalls = world->market().listings();
    const auto shirt = std::ranges::find_if(stalls, [&](const Listing& one) {
        return !one.fTrade() && one.item->category == "c" && one.item->wear == 3 && one.item->level == 1;
    });
    ASSERT_NE(shirt, stalls.end());
    const OfferTrade offer{.otherid = shirt->seller, .coins = 5000, .asked = {{0, shirt->item->id, shirt->rank}}};
    EXPECT_EQ(status(mia, MsgTag::kTagMessageOfferTrade, offer), Kserror::Success);
    world->accounts().change(account(mia), [](Account& changed) { changed.facts.set("capacity.clothing", 0); });
    pass(2 * kMinutes);
    const char* newest = "SELECT text FROM letters WHERE receiver = ? AND sender = ? ORDER BY id DESC";
    const std::string answer = world->store().one(newest, {mia->id, shirt->seller}).text();
    EXPECT_NE(answer.find("no room"), answer.npos) << answer;
}

TEST_F(ShopsTest, InhabitantsTradeToo) {
    const int hoodie = give(tom, kHoodie);
    offerForSale(tom, kHoodie, hoodie, 0);
    pass(61 * kMinutes);
    const auto offers = ask<OpenOffers>(tom, MsgTag::kTagMessageGetTradeOffers, zantalia::Nothing()).offers;
    const std::size_t things = world->accounts().owned(tom->id).size();
    EXPECT_EQ(status(tom, MsgTag::kTagMessageTradeItems, TradeItems{.id = offers.at(0).id, .fAction = true}),
              Kserror::Success);
    EXPECT_EQ(world->accounts().owned(tom->id).size(), things + 1) << "theirs for his, which lay on the market";
}

TEST_F(ShopsTest, AnAuctionGoesToWhoBidsMostAndCanPay) {
    const auto first = [&] {
        return ask<zantalia::AuctionList>(mia, MsgTag::kTagMessageGetAuctions, zantalia::Nothing()).all.list.at(0);
    };
    const zantalia::AuctionRecord auction = first();
    const bool fGems = auction.currency == zantalia::Auction::Gems;
    const auto bid = [&](std::optional<Visitor>& who, int most) {
        return status(who, MsgTag::kTagMessageAuctionBid, AuctionBid{most, auction.auctionid});
    };
    EXPECT_EQ(bid(mia, 1000), Kserror::VIPOnly);
    joinClub(mia);
    joinClub(tom);
    EXPECT_EQ(bid(mia, 0), Kserror::InvalidPrice);
    EXPECT_EQ(bid(mia, 4000), Kserror::Success);
    EXPECT_EQ(first().bid, auction.minimum) << "nobody else wants it";
    EXPECT_EQ(bid(tom, 2000), Kserror::ListingPriceTooLow) << "she would pay more";
    EXPECT_EQ(first().bid, 2100);
    EXPECT_EQ(first().bidder, mia->id);
    EXPECT_TRUE(tom->last(MsgTag::kTagMessageGetAuctions)) << "everybody sees the bids";
    const auto outbid = [&](const std::optional<Visitor>& who) {
        return world->store()
            .one("SELECT count(*) FROM letters WHERE receiver = ? AND subject = 'Somebody else leads'", {who->id})
            .number();
    };
    EXPECT_EQ(bid(tom, 5000), Kserror::Success);
    EXPECT_EQ(outbid(mia), 1) << "she may be anywhere";
    EXPECT_EQ(bid(mia, 5000), Kserror::ListingPriceTooLow) << "he said so first";
    EXPECT_EQ(first().bid, 5000) << "nobody pays more than he said";
    constexpr int kAuctions = 11;
    tom->say(tom->info, *messageWith(MsgTag::kTagMessageNotifyPreferences, NotifyPreferences{kAuctions, false}));
    EXPECT_EQ(bid(mia, 6000), Kserror::Success);
    EXPECT_EQ(outbid(mia), 0) << "she leads again";
    EXPECT_EQ(outbid(tom), 0) << "he wants no letters about it";

    changePurse(*world, account(mia), -9000, -9000, "test");
    const std::int64_t hers = account(mia).coins + account(mia).gems;
    pass(10 * kMinutes + 6000);
    EXPECT_GE(account(mia).coins + account(mia).gems, hers) << "she has spent it";
    const std::int64_t left = fGems ? int(account(tom).gems) : std::int64_t(account(tom).coins);
    EXPECT_LT(left, 10000);
    EXPECT_EQ(world->accounts().owned(tom->id).back().item->id, auction.itemid);
}

TEST_F(ShopsTest, NobodyPaysAtAnAuctionForClothesThatHeHasGotSince) {
    joinClub(mia);
    const auto auctions = ask<zantalia::AuctionList>(mia, MsgTag::kTagMessageGetAuctions, zantalia::Nothing()).all.list;
    const auto clothes = std::ranges::find_if(auctions, [&](const auto& one) { return item(one.itemid).fClothes(); });
    ASSERT_NE(clothes, auctions.end());
    EXPECT_EQ(status(mia, MsgTag::kTagMessageAuctionBid, AuctionBid{10000, clothes->auctionid}), Kserror::Success);
    pass(1000);
    const int rank = give(mia, clothes->itemid);
    pass(clothes->end - runtime::Clock::date() + 6000);
    EXPECT_EQ(world->accounts().owned(mia->id).back().rank, rank) << "one is enough";
    EXPECT_GE(account(mia).coins, 10000);
}

TEST_F(ShopsTest, TheClubsOffersRunOut) {
    const zantalia::ClubOffer offer =
        ask<zantalia::ClubOffers>(mia, MsgTag::kTagMessagePlatinumStoreList, zantalia::Nothing()).all.offers.at(0);
    const auto buyIt = [&] {
        return status(mia, MsgTag::kTagMessagePlatinumStoreBuy, PlatinumStoreBuy{.rowID = offer.rowid});
    };
    EXPECT_EQ(buyIt(), Kserror::VIPOnly);
    joinClub(mia);
    for (int i = 0; i < offer.count; ++i) EXPECT_EQ(buyIt(), Kserror::Success);
    EXPECT_EQ(buyIt(), Kserror::ItemAlreadySold);
    const auto isOffered = [&](const Owned& thing) { return thing.item->id == offer.itemid; };
    EXPECT_EQ(std::ranges::count_if(world->accounts().owned(mia->id), isOffered), offer.count);
}

TEST_F(ShopsTest, InhabitantsTakeTheMarketsPriceAndNoLess) {
    constexpr int kMarlo = 97001;
    const Item& hoodie = *world->catalogue().item(kHoodie);
    for (const int less : {1, 0}) {
        world->market().stock(kMarlo, hoodie, 0, "Anything", runtime::Clock::date() + kWeeks);
        const int rank = world->market().listings(kMarlo).front().rank;
        const OfferTrade offer{
            .otherid = kMarlo, .coins = world->market().averagePrice(hoodie) - less, .asked = {{0, kHoodie, rank}}};
        EXPECT_EQ(status(mia, MsgTag::kTagMessageOfferTrade, offer), Kserror::Success);
        pass(2 * kMinutes);
        EXPECT_EQ(owns(mia, rank), less == 0);
    }
}

TEST_F(ShopsTest, TheTownBuysAndAnswersForTheDaysInWhichTheWorldStoodStill) {
    constexpr int kMarlo = 97001;
    world->market().stock(kMarlo, item(kHoodie), 0, "Anything", runtime::Clock::date() + kDays);
    const int wanted = world->market().listings(kMarlo).front().rank;
    const OfferTrade offer{.otherid = kMarlo, .coins = 280, .asked = {{0, kHoodie, wanted}}};
    EXPECT_EQ(status(mia, MsgTag::kTagMessageOfferTrade, offer), Kserror::Success);
    const int things = 2 * rates().market.buysADay + 1;
    for (int i = 0; i < things; ++i) offerForSale(tom, kFurHat, give(tom, kFurHat), 1);
    const std::int64_t before = account(tom).coins;
    runtime::Clock::advance(double((rates().market.days + 1) * kDays));
    pass(kMinutes);
    EXPECT_TRUE(owns(mia, wanted));
    EXPECT_GE(account(tom).coins, before + things) << "so many a day";
    EXPECT_TRUE(world->market().listings(tom->id).empty());
    EXPECT_TRUE(world->store().one("SELECT 1 FROM letters WHERE meta LIKE '%nosale%'").isNull());
}

TEST_F(ShopsTest, PresentsReachPlayersInhabitantsAndCrews) {
    constexpr int kPaper = 2026496;
    const auto send = [&](int to, int gift = 13579) {
        return status(mia, MsgTag::kTagMessageBuyItems, BuyItems{.receiver = to, .items = {{gift}, {kPaper}}});
    };
    EXPECT_EQ(send(tom->id), Kserror::Success);
    EXPECT_EQ(world->accounts().owned(tom->id).back().item->id, 13579);
    EXPECT_EQ(send(97001), Kserror::Success);
    EXPECT_EQ(mia->last<AboutUser>(MsgTag::kTagMessageWhisperChat).userid, 97001);
    constexpr int kTulips = 15763;
    EXPECT_EQ(send(97001, kTulips), Kserror::Success);
    const Piece inHisHome = world->homes().piecesOf(97001).back();
    EXPECT_EQ(inHisHome.item->id, kTulips);
    EXPECT_EQ(inHisHome.giver, mia->id);
    constexpr int kLamplighters = 4999999;
    changePurse(*world, account(mia), 0, 100, "test");
    EXPECT_EQ(send(kLamplighters), Kserror::Success);
    EXPECT_EQ(send(kLamplighters, kTulips), Kserror::Success);
    const std::vector<Piece> clubhouse = world->homes().piecesOf(kLamplighters);
    EXPECT_TRUE(std::ranges::any_of(clubhouse, [&](const Piece& piece) { return piece.giver == mia->id; }));
}

TEST(WagersTest, StakesComeBackWhenTheWorldEnds) {
    runtime::Clock::useTestTime();
    char folder[] = "/tmp/wagers-test-XXXXXX";
    ASSERT_TRUE(mkdtemp(folder));
    const std::string memory = std::string(folder) + "/world.db";
    const std::string content = runtime::Files::shippedFolder() + "/../content";
    int player = 0;
    std::int64_t before = 0;
    {
        auto world = runtime::make<World>(content, memory);
        Account& account = world->accounts().newcomer(false, "device");
        player = account.id;
        before = account.coins;
        EXPECT_FALSE(world->wagers().take(player, "races", int(before) + 1));
        EXPECT_TRUE(world->wagers().take(player, "races", 20));
        EXPECT_TRUE(world->wagers().take(player, "cards", 300));
        EXPECT_TRUE(world->wagers().take(player, "cards", 100));
        world->wagers().pay(player, "races", 50);
        EXPECT_EQ(account.coins, before - 20 - 300 - 100 + 50);
        world->wagers().note("cards", {{player, 250}});  // he has lost a hand
        EXPECT_EQ(world->wagers().lying(player, "cards"), 250);
    }
    for (int start = 0; start < 2; ++start) {
        auto world = runtime::make<World>(content, memory);
        EXPECT_EQ(world->accounts().find(player)->coins, before - 20 - 300 - 100 + 50 + 250);
        const Cell told = world->store().one("SELECT count(*) FROM letters WHERE text LIKE '%back%250%'");
        EXPECT_EQ(told.number(), 1);
    }
    std::filesystem::remove_all(folder);
    runtime::Loop::get().reset();
    runtime::Clock::useRealTime();
}

TEST_F(ShopsTest, AShovelIsShownToAllAndFindsOnlySoMuchADay) {
    constexpr int kShovel = 3841, kSpoon = 4630;
    const auto dig = [&](int shovel = kShovel) {
        mia->heard.clear();
        mia->say(mia->town, *messageWith(MsgTag::kTagMessageDig, Dig{shovel}));
        const Ref<Message> answer = mia->last(MsgTag::kTagMessageDig);
        return answer ? readRecord<zantalia::DigReply>(*answer).prize->url : "nothing";
    };
    EXPECT_EQ(dig(), "nothing");  // with bare hands

    buy(kShovel);
    const Ref<Message> seen = tom->last(MsgTag::kTagMessageEvent);
    ASSERT_TRUE(seen);
    EXPECT_EQ(readRecord<zantalia::ShopNews>(*seen).userid, mia->id);

    world->accounts().give(mia->id, item(kShovel), 1, "w");
    for (int i = 0; i < world->plan("prizes")["digging"]["aDay"].integer(); ++i) EXPECT_TRUE(dig().starts_with("i/"));
    EXPECT_EQ(dig(), "");  // sand
    runtime::Clock::advance(double(kDays));
    EXPECT_TRUE(dig().starts_with("i/"));

    world->accounts().give(mia->id, item(kSpoon), 1, "w");
    const std::string dessert = dig(kSpoon);
    EXPECT_TRUE(std::ranges::any_of(world->plan("prizes")["digging"]["with"][std::to_string(kSpoon)], [&](auto& find) {
        return item(int(find[0].integer())).url == dessert;
    })) << dessert;
    for (const runtime::Json::Member& magic : world->plan("prizes")["digging"]["with"].members()) {
        for (const runtime::Json& find : magic.value)
            EXPECT_TRUE(world->catalogue().item(int(find[0].integer()))) << find[0].integer();
    }
}

}  // namespace
}  // namespace localworld
