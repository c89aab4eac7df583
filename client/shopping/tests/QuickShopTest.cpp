#include "client/model/CacheCart.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/ItemEvents.h"
#include "client/model/Mcache.h"
#include "client/model/Pcache.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/tests/ShellFixture.h"
#include "client/shopping/Buyer.h"
#include "client/shopping/DialogBuyItemsBase.h"
#include "client/shopping/HelperBuyItemDialogs.h"
#include "client/shopping/SpriteBuyItems.h"
#include "client/shopping/special/shops.h"
#include "client/shopping/stampbook/CacheStampitem.h"
#include "client/shopping/store/StoreItems.h"
#include "client/ui/MoneyMeUI.h"
#include "localworld/Catalogue.h"
#include "localworld/Market.h"
#include "localworld/Shop.h"
#include "runtime/Clock.h"

namespace zantalia {
namespace {

constexpr int kStripes = 3003, kDress = 3013, kCrown = 3031;

struct QuickShopTest : ShellTest {
    Ref<DialogQuickShop> open(const std::vector<int>& rgitemid, const Purchase& purchase = {}) {
        auto shop = make<DialogQuickShop>(*Pcache::playerMe(), rgitemid, true, purchase);
        shop->listen(EventBuyItemComplete::BUY_ITEM_COMPLETE, owner, [this](EventBuyItemComplete& event) {
            result = event.kserror;
        });
        shop->showModal();
        step(1000);
        return shop;
    }
    static int coins() { return int(Pcache::playerMe()->money.to64()); }
    static int purse() { return coins() + int(Pcache::playerMe()->getGems()); }  // one look of a thing costs gems
    int cheaperToday(int wearer = 0) {  // clothes for her, or something for the home
        const auto& all = world->catalogue().items();
        const auto cheaper = std::ranges::find_if(all, [this, wearer](const auto& one) {
            const localworld::Item& item = one.second;
            return world->shop().discount(item) > 0 && !item.gems && item.level <= 1 && item.coins < coins() &&
                   (wearer ? item.wear & wearer : !item.wear);
        });
        return cheaper == all.end() ? 0 : cheaper->first;
    }
    static void endSale() { CacheSystemInfo::receivedSystemInfo({.storeRotation = 1, .next = MinutesToDays{60}}); }

    std::optional<Kserror> result;
    Ref<EventDispatcher> owner = make<EventDispatcher>();  // the shell outlives this part, and ends purchases
};

TEST_F(QuickShopTest, SellsWhatThePlayerWantsAndCanPay) {
    const int before = coins();
    auto shop = open({kCrown});
    press("Buy");  // for people of a higher level
    press("Close");
    EXPECT_TRUE(shop->parent());
    shop->close();

    shop = open({kStripes}, {KshoppingMethod::Collections, 0.2});
    press("Buy");
    press("closeDialog");
    EXPECT_EQ(coins(), before);
    EXPECT_FALSE(result);
    press("Buy");
    press("Buy");
    EXPECT_EQ(coins(), before - 96) << "120 less a fifth";
    EXPECT_EQ(MoneyMeUI::coin().value(), before - 96);
    press("Close");
    EXPECT_EQ(result, Kserror::Success);
    EXPECT_FALSE(shop->parent());
    const auto owned = world->accounts().owned(me);
    EXPECT_TRUE(std::ranges::any_of(owned, [](const auto& thing) { return thing.item->id == kStripes; }));

    open({kStripes});
    press("Buy");
    press("Cancel");  // "You have that"
    EXPECT_EQ(coins(), before - 96);
}

TEST_F(QuickShopTest, WhoHasTooFewCoinsReadsHowOneEarnsThem) {
    HelperBuyItemDialogs::showNeedCoinsDialog(LS("quickshop.buying.not_enough_coins"));
    step(1000);
    EXPECT_NE(textsIn(*stage2d()).find(LS("poker.getCoins.text").toString()), std::string::npos);
}

TEST_F(QuickShopTest, NobodyPaysAPriceThatHeHasNotRead) {
    const int before = purse();
    open({cheaperToday()});
    press("Buy");
    endSale();
    press("Buy");
    EXPECT_EQ(purse(), before) << "he is asked again";
    press("Buy");
    EXPECT_LT(purse(), before);
}

TEST_F(QuickShopTest, NorForAPresentThatHeThinksAboutOnceMore) {
    const int friendly = world->accounts().newcomer(false, "hers").id, before = purse(),
              wish = cheaperToday(world->accounts().find(friendly)->bodyType());
    Pcache::ensurePlayer({friendly});
    step(1000);
    open({wish}, {.kshoppingmethod = KshoppingMethod::Gift,
                  .kgift = &Kgift::Profile,
                  .playerTo = ShellPlayers::getPlayer(friendly)});
    press("Buy");
    world->accounts().give(friendly, *world->catalogue().item(wish));
    press("Buy");
    endSale();
    press("Yes");  // though she has it
    EXPECT_EQ(purse(), before);
    press("Buy");
    EXPECT_LT(purse(), before);
}

TEST_F(QuickShopTest, WhatLiesOnTheMarketIsBoughtFromItsSeller) {
    const localworld::Item& stripes = *world->catalogue().item(kStripes);
    constexpr int kSeller = 97001, kPrice = 77;
    world->market().stock(kSeller, stripes, kPrice, "", runtime::Clock::date() + 1e9);
    const StoreSettings market(Kstore::Market);
    const Ref<Catg> clothes = make<Catg>(CategoryDefs::xmlClothing(), nullptr, Kcatvis::Market, false);
    Ref<Item> found;
    make<SreqStoreItems>(*clothes->rgcatgChild.front(), 0, market)
        ->send({this, [&](SretvalStoreItems* reply) {
                    for (const Ref<Item>& item : reply->rgitem) {
                        if (item->getItemID() == kStripes && item->marketpost->ccoinAskingPrice == kPrice) found = item;
                    }
                }});
    step(1000);
    ASSERT_TRUE(found);
    const int before = coins();
    auto buyer = make<Buyer>();
    buyer->buy(found, {});
    step(1000);
    press("Buy");
    EXPECT_EQ(coins(), before - kPrice);
    EXPECT_TRUE(std::ranges::none_of(
        world->market().listings(kSeller), [&](const auto& listing) { return listing.rank == found->getRank(); }));
}

TEST_F(QuickShopTest, AsksBeforeItSellsWhatIsThereByNow) {
    constexpr int kWardrobe = 6005;
    localworld::Accounts& accounts = world->accounts();
    accounts.change(*accounts.find(me), [](auto& changed) { changed.facts.set("capacity.clothing", 700); });
    auto shop = open({kWardrobe});  // its box is gone: it was used
    press("Buy");
    press("Cancel");
    shop->close();

    const int friendly = accounts.newcomer(false, "hers").id, before = coins();
    Pcache::ensurePlayer({friendly});
    step(1000);
    open({kStripes}, {.kshoppingmethod = KshoppingMethod::Gift,
                      .kgift = &Kgift::Profile,
                      .playerTo = ShellPlayers::getPlayer(friendly)});
    press("Buy");
    accounts.give(friendly, *world->catalogue().item(kStripes));  // while he reads the price
    press("Buy");
    press("Cancel");
    EXPECT_EQ(coins(), before);
}

TEST_F(QuickShopTest, TheOutletShowsTodaysPricesOfWhatHeHasSeenBefore) {
    Item::List seen;
    for (const auto& [id, item] : world->catalogue().items()) {
        if (world->shop().discount(item) > 0) seen.push_back(make<Item>(id));
    }
    Mcache::onReceivedItemInfo(EventReceivedItemInfo(seen));
    const auto shop = stage2d()->addChild(make<OutletShop>());
    step(1000);
    press("enterShop");
    step(4000);
    EXPECT_NE(textsIn(*shop).find("25 % off"), std::string::npos);
}

TEST_F(QuickShopTest, EachMonthBeginsWithOtherStamps) {
    const auto latest = [this] {
        Date last = 0;
        CacheStampitem::getStampItems({owner, [&last](const std::vector<Stampitem>& stamps) {
                                           for (const Stampitem& stamp : stamps) last = std::max(last, *stamp.dateEnd);
                                       }});
        step(1000);
        return last;
    };
    constexpr double kMonth = 31.0 * 24 * 3600 * 1000;
    const Date before = latest();
    runtime::Clock::advance(kMonth);
    EXPECT_GT(latest(), before);
}

TEST_F(QuickShopTest, ARefusedWishIsNoLostLine) {
    const auto shop = open({kStripes});
    stage->click(labelled(*shop, "Wish for it")->bounds(nullptr).center());
    CacheCart::receivedAddCartItems(Kcart::Wishlist, Kserror::NotPossible);
    EXPECT_NE(textsIn(*stage2d()).find("(29)"), std::string::npos) << textsIn(*stage2d());
}

TEST_F(QuickShopTest, ALostConnectionEndsAPurchase) {
    auto shop = open({kStripes, kDress});
    EXPECT_EQ(shop->spriteBuyItems()->listboxItemCount(), 2);
    press("Buy");
    world.reset();
    press("Buy");
    press("Close");
    EXPECT_EQ(result, Kserror::BadConnection);
}

}  // namespace
}  // namespace zantalia
