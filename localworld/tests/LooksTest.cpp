#include "client/avatar/OutfitMessages.h"
#include "client/model/ShopMessages.h"
#include "localworld/Catalogue.h"
#include "localworld/World.h"
#include "localworld/tests/TownTest.h"

namespace localworld {
namespace {

using zantalia::ClothesMessage;

struct LooksTest : TownTest {
    LooksTest() { welcome({&mia}); }
    std::vector<std::string> worn(const std::string& location) const {
        std::vector<std::string> urls;
        for (const Owned& thing : world->accounts().owned(mia.id)) {
            if (thing.fWorn() && thing.item->location == location) urls.push_back(thing.item->url);
        }
        return urls;
    }
    void choose(int item) {
        zantalia::UpdateFeatures update{.items = {{item, "a"}}};
        update.looks.width = 9000;
        mia.ask(MsgTag::kTagMessageUpdateFeatures, update);
    }
    ClothesMessage clothes() { return mia.last<ClothesMessage>(MsgTag::kTagMessageChangedClothes); }

    Visitor mia{world};
};

TEST_F(LooksTest, ANewFeatureReplacesTheOneBefore) {
    int chosen = 0;
    for (const auto& item : mia.answer<ClothesMessage>(MsgTag::kTagMessageAllFeatures, AboutUser{mia.id}).items) {
        if (item.location == "hair") chosen = item.id;
    }
    choose(chosen);
    EXPECT_EQ(worn("hair"), std::vector{world->catalogue().item(chosen)->url});
    EXPECT_EQ(clothes().looks->width, 1500) << "no wider than this";
}

TEST_F(LooksTest, NobodyTakesClothesOrTheOthersFaces) {
    const auto before = world->accounts().owned(mia.id).size();
    for (const auto& [id, item] : world->catalogue().items()) {
        if (item.category != "s" || !(item.wear & world->person(mia.id)->account.bodyType())) choose(id);
        if (id > 1200) break;
    }
    EXPECT_EQ(world->accounts().owned(mia.id).size(), before);
}

// Such as somebody who was out of the network for long: his program tells that before it is in the room again.
TEST_F(LooksTest, WhoeverChangesOnHisWayBackSeesItInHisRoom) {
    mia.leave();
    mia.signIn(mia.id);
    mia.info = mia.open();
    mia.say(mia.info, MsgTag::kTagMessageInitializeConnection,
            zantalia::Handshake{.program = Long::fromInt(mia.program), .session = mia.session});
    choose(1004);
    mia.heard.clear();
    mia.enter();
    EXPECT_TRUE(mia.last(MsgTag::kTagMessageChangedClothes));
    mia.heard.clear();
    mia.enter();
    EXPECT_FALSE(mia.last(MsgTag::kTagMessageChangedClothes)) << "that would take off what he tries on";
}

TEST_F(LooksTest, WhatLastsForAWhileLastsFromWhenItIsFirstWorn) {
    const auto& all = world->catalogue().items();
    const Item& sweet = std::ranges::find_if(all, [](const auto& one) {
                            return one.second.seconds > 0 && one.second.fClothes();
                        })->second;
    const int rank = world->accounts().give(mia.id, sweet).rank;
    const auto isThere = [&] {
        const std::vector<Owned> things = world->accounts().owned(mia.id);
        return std::ranges::find(things, rank, &Owned::rank) != things.end();
    };
    runtime::Clock::advance(5000.0 * sweet.seconds);
    EXPECT_TRUE(isThere()) << "nobody has sucked it yet";
    for (const char* status : {"w", "c", "w"}) {
        mia.ask(MsgTag::kTagMessageUpdateClothes,
                zantalia::UpdateClothes{.items = {{.rank = rank, .itemid = sweet.id, .status = status}}});
        EXPECT_TRUE(isThere());
        runtime::Clock::advance(400.0 * sweet.seconds);
    }
    EXPECT_FALSE(isThere());
    mia.say(mia.info, *zantalia::Message::makeMessage(MsgTag::kTagMessageRemoveExpired));
    EXPECT_TRUE(world->accounts().everHad(mia.id).contains(sweet.id)) << "stamp books remember it";
}

TEST_F(LooksTest, WhoOnlySavesAnOutfitKeepsHisCakeOn) {
    mia.heard.clear();
    mia.ask(MsgTag::kTagMessageUpdateClothes, zantalia::UpdateClothes{.fTellAll = true});
    step(1000);
    EXPECT_FALSE(mia.last(MsgTag::kTagMessageChangedClothes)) << "that would take it off";
}

TEST_F(LooksTest, TheRoomSeesThatWhatSomebodyWoreIsSold) {
    constexpr int kHoodie = 3004;
    const auto sells = [&](MsgTag way, const auto& wish) {
        mia.heard.clear();
        mia.ask(way, wish);
        step(200);
        ASSERT_TRUE(mia.last(MsgTag::kTagMessageChangedClothes)) << way.getValue();
        EXPECT_EQ(std::ranges::count(clothes().items, kHoodie, &zantalia::OutfitEntry::id), 0);
    };
    const auto wear = [&] { return world->accounts().give(mia.id, *world->catalogue().item(kHoodie), 1, "w").rank; };
    sells(MsgTag::kTagMessageSellItems, zantalia::UseThings{.items = {{kHoodie, wear()}}});
    sells(MsgTag::kTagMessageSellMarketItem, zantalia::SellMarketItem{kHoodie, wear(), 50});
}

TEST_F(LooksTest, OnlyNewcomersTakeAnotherBody) {
    constexpr int kHerBow = 2026585, kHisBow = 2026582;
    world->accounts().give(mia.id, *world->catalogue().item(kHerBow));
    const auto change = [&] {
        mia.ask(MsgTag::kTagMessageChangeGender, AboutUser{mia.id});
        return mia.last<StatusReply>(MsgTag::kTagMessageChangeGender).kserror.fSuccess();
    };
    EXPECT_TRUE(change());
    ASSERT_EQ(worn("body").size(), 1u);
    EXPECT_TRUE(worn("body").front().starts_with("i/avatars/male"));
    const auto things = world->accounts().owned(mia.id);
    EXPECT_TRUE(std::ranges::any_of(things, [](const Owned& thing) { return thing.item->id == kHisBow; }));
    world->accounts().change(world->person(mia.id)->account, [](Account& account) { account.level = 6; });
    EXPECT_FALSE(change());
    EXPECT_TRUE(worn("body").front().starts_with("i/avatars/male"));
}

}  // namespace
}  // namespace localworld
