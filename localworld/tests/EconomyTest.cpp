#include "localworld/Economy.h"

#include <sstream>

#include "client/model/ItemRecord.h"
#include "client/model/Kearnitem.h"
#include "localworld/Catalogue.h"
#include "localworld/World.h"
#include "localworld/answers/answers.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

using zantalia::OwnedThings;

struct EconomyTest : TownTest {
    EconomyTest() { welcome({&*mia}); }
    Account& account() { return TownTest::account(*mia); }
    bool ask(MsgTag kind, const auto& wish) {
        mia->say(mia->info, kind, wish);
        return mia->last<StatusReply>(kind).kserror.fSuccess();
    }
    static OwnedThings things(std::initializer_list<int> ranks) {
        OwnedThings things;
        for (const int rank : ranks) things.items.push_back({.rank = rank});
        return things;
    }

    std::optional<Visitor> mia{world};
};

TEST_F(EconomyTest, WhatFailsCostsNothing) {
    const Account before = account();
    EXPECT_THROW(world->store().together([&] {
        changePurse(*world, account(), -100, 5, "test");
        EXPECT_EQ(account().coins, before.coins - 100);
        throw std::runtime_error("the disk is full");
    }),
                 std::runtime_error);
    EXPECT_EQ(account().coins, before.coins);
    EXPECT_EQ(account().gems, before.gems);
    EXPECT_FALSE(changePurse(*world, account(), -100000, 0, "test"));
    EXPECT_TRUE(changePurse(*world, account(), -20, 7, "test"));
    const Row sums = world->store().rows("SELECT sum(coinsIn - coinsOut), sum(gemsIn - gemsOut) FROM books")[0];
    EXPECT_EQ(sums[0].number(), account().coins) << "the books know of every coin";
    EXPECT_EQ(sums[1].number(), account().gems);
}

TEST_F(EconomyTest, ADaysWagesEndAndANewLevelPays) {
    int paid = 0;
    for (int i = 0; i < 5; ++i) paid += wages(*world, account(), 200);
    EXPECT_EQ(paid, 500);
    const std::int64_t coins = account().coins;
    gainExperience(*world, account(), 100);
    EXPECT_EQ(account().level, 2);
    EXPECT_EQ(account().coins, coins + 40);
    EXPECT_EQ(mia->last<zantalia::LevelUp>(MsgTag::kTagMessageLevelUp).level, 2);
    EXPECT_TRUE(mia->last<zantalia::PersonInfo>(MsgTag::kTagMessagePlayerInfo).fLevelUp) << "everybody there sees it";

    runtime::Loop::get().step(24 * 3600 * 1000);
    EXPECT_EQ(wages(*world, account(), 200), 200);
}

TEST_F(EconomyTest, ThingsAreSoldOnceAndBoxesOpened) {
    const int hoodie = world->accounts().give(mia->id, *world->catalogue().item(3004)).rank;
    const std::int64_t coins = account().coins;
    EXPECT_TRUE(ask(MsgTag::kTagMessageSellItems, things({hoodie, hoodie})));
    EXPECT_EQ(account().coins, coins + 70);
    EXPECT_FALSE(ask(MsgTag::kTagMessageSellItems, things({hoodie, hoodie})));
    EXPECT_EQ(account().coins, coins + 70);

    const int box = world->accounts().give(mia->id, *world->catalogue().item(6001)).rank;
    EXPECT_TRUE(ask(MsgTag::kTagMessageUseItem, things({box})));
    const MessageBody* thing = mia->last(MsgTag::kTagMessageItemNotification)->getChildByTag(Tag::kTagItem);
    ASSERT_TRUE(thing);
    EXPECT_TRUE(world->catalogue().item(thing->getInteger(Tag::kDBItemID))->fClothes());
    EXPECT_FALSE(ask(MsgTag::kTagMessageUseItem, things({box}))) << "it is gone";

    constexpr int kMonthAsResident = 13000345;
    const int pass = world->accounts().give(mia->id, *world->catalogue().item(kMonthAsResident)).rank;
    ask(MsgTag::kTagMessageUseItem, things({pass}));
    EXPECT_TRUE(account().isResident());
}

// On the cheapest day, and with whatever comes out of it. Critters take their time.
TEST_F(EconomyTest, NoStorePaysMoreThanAStoreAsks) {
    for (const auto& [id, item] : world->catalogue().items()) {
        if (!item.fForSale() || item.fCritter()) continue;
        int inside = 0, count = 0;
        std::istringstream numbers(item.action.substr(std::min(item.action.size(), item.action.find('(') + 1)));
        for (int other = 0; item.category == "x" && numbers >> other; numbers.ignore(1)) {
            const Item* thing = world->catalogue().item(other);
            inside += thing ? thing->sell : 0;
            ++count;
        }
        if (item.gems) {
            EXPECT_EQ(item.sell + inside, 0) << id << ": gems never turn into coins";
            continue;
        }
        EXPECT_LT(item.sell * (item.fCounted() ? 5 : 1), item.coins * 3 / 4) << id;
        EXPECT_LT(inside, item.coins * 3 / 4 * (item.action.starts_with("mystery") ? count : 1) + 1) << id;
    }
}

TEST_F(EconomyTest, ADayHasOnlySoManySweetsEggsAndLessons) {
    constexpr int kCane = 5059, kNest = 4201, kEgg = 4105;
    for (int i = 0; i < 20; ++i) {
        ask(MsgTag::kTagMessageEarnItem, zantalia::EarnItem{kCane, 1});
        runtime::Loop::get().step(5 * 60000);
        mia->enter();
    }
    EXPECT_EQ(account().facts["today.treats"]["sum"].integer(), 12);

    const int nest = world->accounts().give(mia->id, *world->catalogue().item(kNest), 1, "h").rank;
    int eggs = 0;
    for (int i = 0; i < 20; ++i) {
        const int egg = world->accounts().give(mia->id, *world->catalogue().item(kEgg)).rank;
        eggs += ask(MsgTag::kTagMessageCombineItems, things({nest, egg}));
    }
    EXPECT_EQ(eggs, 12);

    const std::int64_t learned = account().facts["lifetimeExperience"].integer();
    for (int i = 0; i < 5; ++i) learnAtWork(*world, account(), 100);
    EXPECT_EQ(account().facts["lifetimeExperience"].integer(), learned + 250);
}

TEST_F(EconomyTest, WhatComesOutOfAMagicBoxGrowsDayByDay) {
    constexpr int kMagicBox = 6003, kSprout = 3851, kBud = 3852, kFlower = 3853;
    const int rank = world->accounts().give(mia->id, *world->catalogue().item(kMagicBox)).rank;
    const auto evolve = [&](MsgTag kind, int action, int into = 0) {
        auto message = messageWith(kind, things({rank}));
        message->addInteger(Tag::kTagAction, action);
        message->addInteger(Tag::kTagItem, into);
        mia->say(mia->info, *message);
        const MessageBody* thing = mia->last(kind)->getChildByTag(Tag::kDBItems);
        return thing ? thing->getInteger(Tag::kDBItemID) : 0;
    };
    EXPECT_EQ(evolve(MsgTag::kTagMessageEvolveBox, 1), kSprout);
    EXPECT_EQ(evolve(MsgTag::kTagMessageEvolveReplace, 1, kBud), 0) << "not today";
    EXPECT_FALSE(ask(MsgTag::kTagMessageSellItems, things({rank}))) << "gems never turn into coins";

    EXPECT_EQ(countReadyToChange(*world, mia->id), 0);
    runtime::Loop::get().step(24 * 3600 * 1000);
    EXPECT_EQ(countReadyToChange(*world, mia->id), 1);
    mia->enter();
    EXPECT_EQ(evolve(MsgTag::kTagMessageEvolveReplace, 1, kBud), kBud);
    EXPECT_EQ(evolve(MsgTag::kTagMessageEvolveReplace, 1, kSprout), kSprout) << "and back";
    EXPECT_EQ(evolve(MsgTag::kTagMessageEvolveReplace, 1, kBud), kBud);

    const int gems = account().gems;
    EXPECT_EQ(evolve(MsgTag::kTagMessageEvolveReplace, 1, kFlower), 0) << "whoever can't wait pays";
    EXPECT_EQ(evolve(MsgTag::kTagMessageEvolveChoice, 1, kFlower), kFlower);
    EXPECT_EQ(evolve(MsgTag::kTagMessageEvolveChoice, 1, kBud), kBud);
    EXPECT_EQ(account().gems, gems - 3) << "what it was is free, whatever he offers";
    EXPECT_EQ(evolve(MsgTag::kTagMessageEvolveBox, 2), kMagicBox);
}

}  // namespace
}  // namespace localworld
