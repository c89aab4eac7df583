#include "client/catalog/Eqtotem.h"
#include "client/core/tests/TickTest.h"
#include "client/model/CacheSystemInfo.h"

namespace zantalia {
namespace {

struct CharmsTest : TickTest {
    Ref<Totem> charm(int rank, bool fFood = false, double minutesAgo = 0) {
        Item item(12000000 + rank);
        item.setRank(rank);
        item.type_ = fFood ? Item::dbvalueTypeFood : "";
        item.added_ = double(runtime::Clock::date()) - minutesAgo * 60000;
        item.durationInSeconds_ = 3600;
        return runtime::make<Totem>(item);
    }
    std::string worn() const {
        std::string text;
        for (const Ref<Totem>& totem : list->rgtotem()) text += std::to_string(totem->rank) + " ";
        return text;
    }

    Ref<Eqtotem> list = runtime::make<Eqtotem>();
};

TEST_F(CharmsTest, AFifthCharmPushesOutWhatIsSpentOrElseTheOldest) {
    for (int i : {1, 2, 3, 4, 5}) list->equip(charm(i));
    EXPECT_EQ(worn(), "5 4 3 2 ");
    list->equip(charm(6, false, 59));
    EXPECT_EQ(worn(), "6 5 4 3 ");
    EXPECT_FALSE(list->hasBurnedOutTotemEquipped());
    step(2 * 60000);
    EXPECT_TRUE(list->hasBurnedOutTotemEquipped());
    list->equip(charm(7));
    EXPECT_EQ(worn(), "7 5 4 3 ") << "6 brings nothing any more";
}

TEST_F(CharmsTest, WhatMadeRoomForFoodComesBackWhenThatIsGone) {
    for (int i : {1, 2, 3, 4}) list->equip(charm(i));
    const Ref<Totem> toffee = charm(5, true), hat = charm(6);
    list->equip(toffee);
    list->equip(hat);
    EXPECT_EQ(worn(), "6 5 4 3 ");
    int told = 0;
    list->listen("change", list, [&] { ++told; });
    list->unequip(toffee);
    EXPECT_EQ(worn(), "6 4 3 1 ") << "at the end of the row; 2 went for another charm, and stays away";
    EXPECT_EQ(told, 1) << "the server hears of it once";
    list->unequip(toffee);
    list->equip(hat);
    EXPECT_EQ(told, 1) << "nothing has changed";
}

TEST_F(CharmsTest, WhatWaitsTakesThePlaceOfWhatIsSpent) {
    for (int i : {1, 2, 3, 4}) list->equip(charm(i, true, 10 * i));
    list->equip(charm(5, true));
    EXPECT_EQ(worn(), "5 4 3 2 ") << "1 waits";
    step(21 * 60000);
    EXPECT_EQ(worn(), "5 3 2 1 ") << "4 has had its hour";
    step(10 * 60000);
    EXPECT_EQ(worn(), "5 3 2 1 ") << "nothing waits any more";
    EXPECT_TRUE(list->hasBurnedOutTotemEquipped());
}

TEST_F(CharmsTest, OneMoreBringsLuckWhereItIsBetterOrAPlaceIsSoonFree) {
    Item lemonade(12000358), golden(12001357);
    for (auto& [item, gems] : {std::pair(&lemonade, 1), std::pair(&golden, 10)}) {
        item->buyPriceGems_ = gems;
        item->durationInSeconds_ = 3600;
    }
    for (int i : {1, 2, 3}) list->equip(charm(i));
    EXPECT_TRUE(list->wouldBringLuck(lemonade)) << "there is a place";
    list->equip(charm(4, true, 20));
    EXPECT_FALSE(list->wouldBringLuck(lemonade));
    EXPECT_TRUE(list->wouldBringLuck(golden));
    step(11 * 60000);
    EXPECT_TRUE(list->wouldBringLuck(lemonade)) << "one ends before half of its hour is over";
}

TEST_F(CharmsTest, LastByTheServersClock) {
    CacheSystemInfo::receivedSystemInfo({.time = Long::from64(runtime::Clock::date() + 2 * 3600 * 1000)});
    EXPECT_FALSE(charm(1, false, -120)->fSpent()) << "new, though the device's clock is two hours late";
    EXPECT_TRUE(charm(2)->fSpent());
    CacheSystemInfo::reset();
}

}  // namespace
}  // namespace zantalia
