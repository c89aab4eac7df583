#include "localworld/Economy.h"

#include <set>
#include <sstream>

#include "client/account/AccountMessages.h"
#include "client/catalog/CharmStars.h"
#include "client/condo/HomeMessages.h"
#include "client/mail/album/AlbumMessages.h"
#include "client/model/Evochoice.h"
#include "client/model/Kearnitem.h"
#include "client/model/ShopMessages.h"
#include "localworld/Catalogue.h"
#include "localworld/Details.h"
#include "localworld/Rates.h"
#include "localworld/Shop.h"
#include "localworld/World.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Loop.h"

namespace localworld {
namespace {

using zantalia::UseThings;

struct EconomyTest : TownTest {
    EconomyTest() { welcome({&*mia}); }
    Account& account() { return TownTest::account(*mia); }
    int give(int item, const char* status = "c") {
        return world->accounts().give(mia->id, *world->catalogue().item(item), 1, status).rank;
    }
    // The answer, whatever else came after it.
    template <class Reply = StatusReply>
    Reply ask(MsgTag kind, const auto& wish) {
        mia->ask(kind, wish);
        return mia->last<Reply>(kind);
    }
    bool does(MsgTag kind, const auto& wish) { return ask(kind, wish).kserror.fSuccess(); }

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

// He drops a photo that is saved, and is told what his name is.
TEST_F(EconomyTest, WhoeverWaitsHearsThatItFailed) {
    for (const char* change : {"INSERT ON photos", "UPDATE ON players"}) {
        world->store().run(std::string("CREATE TRIGGER \"") + change + "\" BEFORE " + change +
                           " BEGIN SELECT RAISE(ABORT, 'the disk is full'); END");
    }
    const zantalia::SavePhotos photo{.photo = {.image = "\xFF\xD8\xFF"}};
    EXPECT_TRUE(ask<zantalia::SavePhotosReply>(MsgTag::kTagMessageSavePhotos, photo).fFailed);
    const zantalia::ChangeName name{"Mia Larch"};
    EXPECT_NE(ask<zantalia::NameReply>(MsgTag::kTagMessageChangeName, name).result, zantalia::NameReply().result);
    const zantalia::Coupon coupon{"pims post"};
    EXPECT_FALSE(ask<zantalia::CouponReply>(MsgTag::kTagMessageCoupon, coupon).fAccepted);
    mia->say(mia->town, MsgTag::kTagMessageChat, zantalia::RoomChat{mia->id, "Hello"});
    EXPECT_FALSE(mia->last(MsgTag::kTagMessageChat)) << "it would be a line of nobody's";
    EXPECT_TRUE(mia->last(MsgTag::kTagMessageToast)) << "she reads that nobody has heard it";
}

TEST_F(EconomyTest, ADaysWagesEndAndANewLevelPays) {
    const int most = rates().work.coinsADay, shift = most * 2 / 5;
    int paid = 0;
    for (int i = 0; i < 5; ++i) paid += wages(*world, account(), shift);
    EXPECT_EQ(paid, most);
    const std::int64_t coins = account().coins;
    gainExperience(*world, account(), rates().levels.firstExperience);
    EXPECT_EQ(account().level, 2);
    EXPECT_EQ(account().coins, coins + 2 * rates().levels.coins);
    EXPECT_EQ(mia->last<zantalia::LevelUp>(MsgTag::kTagMessageLevelUp).level, 2);
    EXPECT_TRUE(mia->last<zantalia::PersonInfo>(MsgTag::kTagMessagePlayerInfo).fLevelUp) << "everybody there sees it";

    runtime::Loop::get().step(24 * 3600 * 1000);
    EXPECT_EQ(wages(*world, account(), shift), shift);
}

// Who runs the town may turn its numbers down while somebody has had more already.
TEST_F(EconomyTest, LowerNumbersTakeNothingBack) {
    world->accounts().change(account(), [](Account& changed) {
        addToday(changed, "wages", rates().work.coinsADay + 100);
        addToday(changed, "things", rates().work.experienceADay + 100);
        changed.experience = changed.experienceOfLevel() + 40;
    });
    const Account before = account();
    EXPECT_EQ(world->person(mia->id)->asSeen().expToNextLevel, 1u);
    EXPECT_EQ(wages(*world, account(), 25), 0);
    learnAtWork(*world, account(), 1);
    EXPECT_EQ(account().coins, before.coins);
    EXPECT_EQ(account().experience, before.experience);
}

TEST_F(EconomyTest, WhatSomebodySetOutForBeforeMidnightPaysAnHourLonger) {
    const auto paidFor = [&](const char* deed) {
        const std::int64_t gems = account().gems;
        world->did(*world->person(account().id), deed);
        return account().gems - gems;
    };
    runtime::Clock::advance(6.5 * 3600 * 1000);  // half past twelve
    EXPECT_EQ(paidFor("dance()"), 1);
    EXPECT_EQ(paidFor("dance()"), 0);
    runtime::Clock::advance(3600 * 1000);
    EXPECT_EQ(paidFor("letter()"), 0);
    EXPECT_EQ(paidFor("comment()"), 1) << "a job of the new day";
}

TEST_F(EconomyTest, ThingsAreSoldOnceAndBoxesOpened) {
    const int hoodie = give(3004);
    const std::int64_t coins = account().coins, worth = world->catalogue().item(3004)->sell;
    const UseThings twice{.items = {{0, hoodie}, {0, hoodie}}};
    EXPECT_TRUE(does(MsgTag::kTagMessageSellItems, twice));
    EXPECT_EQ(account().coins, coins + worth);
    EXPECT_FALSE(does(MsgTag::kTagMessageSellItems, twice));
    EXPECT_EQ(account().coins, coins + worth);

    const UseThings box{.items = {{0, give(6001)}}};
    EXPECT_TRUE(does(MsgTag::kTagMessageUseItem, box));
    const auto found = mia->last<zantalia::ItemNotification>(MsgTag::kTagMessageItemNotification).things;
    EXPECT_TRUE(world->catalogue().item(found.at(0).itemid)->fClothes());
    EXPECT_FALSE(does(MsgTag::kTagMessageUseItem, box)) << "it is gone";

    constexpr int kBoxForGems = 6006;
    std::set<int> rare;
    for (int i = 0; i < 3; ++i) {
        does(MsgTag::kTagMessageUseItem, UseThings{.items = {{0, give(kBoxForGems)}}});
        rare.insert(mia->last<zantalia::ItemNotification>(MsgTag::kTagMessageItemNotification).things.at(0).itemid);
    }
    EXPECT_EQ(rare.size(), 3u) << "none comes twice before all have come";

    constexpr int kMonthAsResident = 13000345;
    EXPECT_TRUE(does(MsgTag::kTagMessageUseItem, UseThings{.items = {{0, give(kMonthAsResident)}}}));
    EXPECT_TRUE(account().isResident());

    // What would change nothing stays where it is.
    world->accounts().change(
        account(), [](Account& changed) { changed.setMember(Membership::Club, runtime::Clock::date() + kDays); });
    EXPECT_FALSE(does(MsgTag::kTagMessageUseItem, UseThings{.items = {{0, give(kMonthAsResident)}}}));
    for (const bool fFirst : {true, false}) {
        EXPECT_EQ(does(MsgTag::kTagMessageUseItem, UseThings{.items = {{0, give(6005)}}}), fFirst) << "more room";
    }
}

TEST_F(EconomyTest, WhatIsThrownAddsUp) {
    constexpr int kCookies = 26147;
    for (const int has : {zantalia::kSoldAtOnce, 2 * zantalia::kSoldAtOnce}) {
        ask<zantalia::PurchaseReply>(
            MsgTag::kTagMessageBuyItems, zantalia::BuyItems{.items = {{kCookies, zantalia::kSoldAtOnce}}});
        const auto things = world->accounts().owned(mia->id);
        const auto cookies = std::ranges::find(things, kCookies, [](const Owned& one) { return one.item->id; });
        ASSERT_NE(cookies, things.end());
        EXPECT_EQ(cookies->count, has);
    }
}

// For everybody who may buy it, as soon as he may, with as much as it costs.
TEST_F(EconomyTest, WhatIsPaidForComesAndFits) {
    const auto check = [&](const Item& item) {
        world->accounts().book(account(), "test", item.coins - account().coins, item.gems - account().gems);
        world->accounts().change(account(), [&](Account& changed) { changed.level = item.level; });
        const auto bought =
            ask<zantalia::PurchaseReply>(MsgTag::kTagMessageBuyItems, zantalia::BuyItems{.items = {{item.id}}});
        ASSERT_EQ(bought.kserror, Kserror::Success);
        if (world->shop().discount(item) > 0) EXPECT_GT(account().coins + account().gems, 0) << "a sale";
        ASSERT_EQ(bought.items.size(), 1u);
        const int rank = bought.items[0].rank;
        const auto mine = [&](int thing) {
            return std::ranges::count(world->accounts().owned(mia->id), thing, &Owned::rank);
        };
        EXPECT_EQ(mine(rank), 1);
        if (item.category != "x" && item.category != "xf") return;
        EXPECT_TRUE(does(MsgTag::kTagMessageUseItem, UseThings{.items = {{item.id, rank}}}));
        EXPECT_EQ(mine(rank), 0);
        if (item.action.starts_with("resident(")) EXPECT_TRUE(account().isResident());
        if (item.action.starts_with("inv(") || item.action.starts_with("resident(")) return;
        const auto inside = mia->last<zantalia::ItemNotification>(MsgTag::kTagMessageItemNotification).things;
        EXPECT_FALSE(inside.empty());
        for (const auto& one : inside) {
            const Item& thing = *world->catalogue().item(one.itemid);
            EXPECT_EQ(mine(one.rank), 1);
            EXPECT_TRUE(thing.level <= item.level && (!thing.wear || thing.wear & account().bodyType())) << thing.url;
        }
    };
    for (const auto town : {World::Town::Zantalia, World::Town::Dazmora}) {
        for (const bool fMale : {false, true}) {
            mia.reset();
            world = makeTown({}, town);
            welcome({&mia.emplace(world)});
            world->accounts().change(account(), [&](Account& changed) { changed.fMale = fMale; });
            for (const auto& [id, item] : world->catalogue().items()) {
                SCOPED_TRACE(item.url + (fMale ? " male" : " female"));
                if (!Shop::isSold(item) || (item.wear && !(item.wear & account().bodyType()))) continue;
                check(item);
                world->store().run("DELETE FROM things WHERE player = ?", {mia->id});  // who owns much takes long
            }
        }
    }
}

// On the cheapest day, and with whatever comes out of it; townspeople pay more than stores. Critters take their time.
TEST_F(EconomyTest, NobodyPaysMoreForAThingThanAStoreAsks) {
    constexpr int kGem = 300;  // in coins, inside a set
    std::map<int, int> prices;
    for (int week = 0; week < 5; ++week, runtime::Clock::advance(double(kWeeks))) {
        for (const auto& [id, item] : world->catalogue().items()) {
            const int price = item.coins - int(item.coins * world->shop().discount(item));
            prices[id] = std::min(price, week ? prices[id] : price);
        }
    }
    const auto brings = [](const Item& thing) {
        const int ofTown = thing.fTradeable() ? thing.coins * rates().market.payPercent / 100 : 0;
        return std::max(ofTown, thing.sell * (thing.fCounted() ? zantalia::kSoldAtOnce : 1));
    };
    for (const auto& [id, item] : world->catalogue().items()) {
        if (!item.fForSale() || item.fCritter()) continue;
        int inside = 0, asked = 0;
        std::istringstream numbers(item.action.substr(std::min(item.action.size(), item.action.find('(') + 1)));
        for (int other = 0; item.category.starts_with("x") && numbers >> other; numbers.ignore(1)) {
            const Item* thing = world->catalogue().item(other);
            const int coins = thing ? brings(*thing) : 0;
            inside = item.action.starts_with("set") ? inside + coins : std::max(inside, coins);
            asked += thing ? thing->coins + thing->gems * kGem : 0;
        }
        if (item.gems) {
            EXPECT_EQ(item.sell + inside, 0) << id << ": gems never turn into coins";
            continue;
        }
        if (item.action.starts_with("set")) EXPECT_LE(item.coins, asked) << id << ": dearer than what is in it";
        EXPECT_LT(brings(item), prices[id]) << id;
        EXPECT_LT(inside, prices[id]) << id;
    }
}

TEST_F(EconomyTest, NobodyPaysMoreForTheSameLuck) {
    constexpr int kHour = 3600;
    for (const auto& [id, item] : world->catalogue().items()) {
        if (!item.fCharm()) continue;
        EXPECT_EQ(item.gems * kHour, item.seconds * zantalia::charmStars(item.gems, item.type == "elfd")) << item.url;
    }
}

TEST_F(EconomyTest, ADayHasOnlySoManySweetsEggsAndLessons) {
    constexpr int kCane = 5059, kNest = 4201, kEgg = 4105;
    constexpr int kTries = 20;
    for (int i = 0; i < kTries; ++i) {
        ask(MsgTag::kTagMessageEarnItem, zantalia::EarnItem{kCane, 1});
        runtime::Loop::get().step(5 * 60000);
        mia->enter();
    }
    const std::int64_t treats = account().facts["today.treats"]["sum"].integer();
    EXPECT_TRUE(0 < treats && treats < kTries) << treats;

    const int nest = give(kNest, "h");
    int eggs = 0;
    for (int i = 0; i < 20; ++i) {
        eggs +=
            does(MsgTag::kTagMessageCombineItems, zantalia::CombineItems{.items = {{kNest, nest}, {kEgg, give(kEgg)}}});
    }
    EXPECT_EQ(eggs, 12);

    const std::int64_t learned = account().facts["lifetimeExperience"].integer();
    const int most = rates().work.experienceADay;
    for (int i = 0; i < 5; ++i) learnAtWork(*world, account(), most * 2 / 5);
    EXPECT_EQ(account().facts["lifetimeExperience"].integer(), learned + most);
}

TEST_F(EconomyTest, WhatComesOutOfAMagicBoxGrowsDayByDay) {
    constexpr int kMagicBox = 6003, kSprout = 3851, kBud = 3852, kFlower = 3853;
    const int rank = give(kMagicBox);
    const auto evolve = [&](MsgTag kind, int action, int into = 0) {
        const auto reply = ask<zantalia::EvolveReply>(kind, zantalia::Evolve{action, into, {0, rank}});
        return reply.item ? reply.item->itemID_ : 0;
    };
    EXPECT_EQ(evolve(MsgTag::kTagMessageEvolveBox, 1), kSprout);
    EXPECT_EQ(evolve(MsgTag::kTagMessageEvolveReplace, 1, kBud), 0) << "not today";
    EXPECT_FALSE(does(MsgTag::kTagMessageSellItems, UseThings{.items = {{0, rank}}})) << "gems never turn into coins";

    const auto ready = [&] { return detailsOf(*world, account(), true).readyToChange; };
    EXPECT_EQ(ready(), 0);
    runtime::Loop::get().step(24 * 3600 * 1000);
    EXPECT_EQ(ready(), 1);
    mia->enter();
    for (int shown : {kSprout, kBud}) {
        world->store().run("INSERT INTO carts (user, kind, item) VALUES (?, 3, ?)", {mia->id, shown});
    }
    EXPECT_EQ(evolve(MsgTag::kTagMessageEvolveReplace, 1, kBud), kBud);
    EXPECT_EQ(world->store().one("SELECT item FROM carts").number(), kBud) << "she shows it off still";
    EXPECT_EQ(evolve(MsgTag::kTagMessageEvolveReplace, 1, kSprout), kSprout) << "and back";
    EXPECT_EQ(world->store().one("SELECT count(*) FROM carts WHERE item = ?", {kBud}).number(), 1) << "her other one";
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
