#include <gtest/gtest.h>

#include "client/inventory/list/Itg.h"
#include "client/model/Ksaletype.h"

namespace zantalia {
namespace {

Ref<Item> item(int id, const char* name, int coins, int gems = 0, int seconds = 0) {
    auto made = runtime::make<Item>(id);
    made->setNameBase(name);
    made->buyPriceCoins_ = coins;
    made->buyPriceGems_ = gems;
    made->durationInSeconds_ = seconds;
    return made;
}

TEST(ItgTest, PutsTheVariantsOfADesignTogetherAndPairsThem) {
    const Item::List items{item(9, "Coat", 0, 4), item(7, "Coat ", 90),  item(3, "coat", 10),
                           item(2, "Coat", 80),   item(8, "Coat", 0, 5), item(1, "Coat", 5, 0, 3600)};
    const Itg::List groups = Itg::rgitgBuild(items);
    ASSERT_EQ(groups.size(), 3u);
    std::vector<int> ids;
    for (const Ref<Item>& each : groups[0]->rgitemConcatAll()) ids.push_back(each->itemID_);
    EXPECT_EQ(ids, (std::vector{2, 7, 8, 9}));
    EXPECT_EQ(groups[0]->itemHead()->itemID_, 2);
    EXPECT_EQ(Itg::rgitgBuild(items, false, false).size(), items.size());

    EXPECT_FALSE(groups[0]->buildItgFiltered([](const Item&) { return false; }));
    groups[0]->removeItem(*items[1]);
    groups[0]->removeItem(*items[3]);
    EXPECT_FALSE(groups[0]->fEmpty());
    EXPECT_FALSE(groups[0]->itemHead()) << "its coin list is there, but empty";
}

TEST(ItgTest, PutsOffersOfOneThingTogetherFromTheCheapest) {
    Item::List offers{item(5, "Hat", 500), item(5, "Hat", 300), item(5, "Hat", 0)};
    for (const Ref<Item>& offer : offers) {
        offer->marketpost.emplace(
            Date(), offer == offers[2] ? Ksaletype::Trade : Ksaletype::Marketplace, offer->buyPriceCoins_);
    }
    const Itg::List groups = Itg::rgitgBuild(offers, true);
    ASSERT_EQ(groups.size(), 2u);
    EXPECT_EQ(groups[0]->itemHead()->buyPriceCoins_, 300);
}

}  // namespace
}  // namespace zantalia
