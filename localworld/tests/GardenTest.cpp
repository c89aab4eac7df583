#include "localworld/Catalogue.h"
#include "localworld/Homes.h"
#include "localworld/tests/TestClock.h"
#include "localworld/tests/Visitor.h"
#include "runtime/Files.h"

namespace localworld {
namespace {

constexpr double kMinute = 60000, kHour = 60 * kMinute;
constexpr int kFernEgg = 4101, kNest = 4201, kWovenNest = 4202, kFox = 4181;
constexpr int kGame = -1004, kHatch = 1, kPlant = 2;

struct GardenTest : TestClock {
    GardenTest() {
        for (Visitor* visitor : {&owner, &guest}) visitor->signIn();
        later(0);
    }
    // Whoever is silent for so long must come again.
    void later(double milliseconds) {
        runtime::Loop::get().step(milliseconds);
        for (Visitor* visitor : {&owner, &guest}) visitor->enter("condos/garden1", owner.id);
    }
    Owned give(int item, const char* status = "a") {
        return world->accounts().give(owner.id, *world->catalogue().item(item), 1, status);
    }
    Piece piece(int rank) {
        for (const Piece& one : world->homes().piecesOf(owner.id)) {
            if (one.rank == rank) return one;
        }
        return {};
    }
    int ask(Visitor& by, MsgTag kind, std::vector<Owned> things) {
        auto question = Message::makeMessage(kind, 1);
        for (const Owned& thing : things) {
            MessageBody& child = question->createChild(Tag::kDBItems);
            child.addInteger(Tag::kDBItemID, thing.item->id);
            child.addInteger(Tag::kDBRank, thing.rank);
        }
        by.say(by.info, *question);
        const Ref<Message> reply = by.last(kind);
        if (reply->getInteger(Tag::kTagStatus) != 0) return 0;
        const MessageBody* child = reply->getBody().getChildByTag(Tag::kDBItems);
        return child ? child->getInteger(Tag::kDBRank) : reply->getInteger(Tag::kDBRank);
    }
    bool change(Visitor& by, int action, int rank, std::int32_t state) {
        auto question = Message::makeMessage(MsgTag::kTagMessageChangeEgg, 1);
        question->addInteger(Tag::kTagAction, action);
        question->addInteger(Tag::kDBRank, rank);
        question->addInteger(Tag::kDBState, state);
        question->addInteger(Tag::kTagUser, owner.id);
        by.say(by.info, *question);
        return by.last(MsgTag::kTagMessageChangeEgg)->getInteger(Tag::kTagStatus) == 0;
    }
    void save(int rank, const char* status, int state) {
        auto update = Message::makeMessage(MsgTag::kTagMessageUpdateFurniture, 1);
        update->addInteger(Tag::kTagUser, owner.id);
        MessageBody& child = update->createChild(Tag::kDBItems);
        child.addInteger(Tag::kDBRank, rank);
        child.addString(Tag::kDBStatus, status);
        child.addInteger(Tag::kDBState, state);
        child.addInteger(Tag::kDBRoom, 1);
        owner.say(owner.info, *update);
    }
    std::int64_t coins() { return world->account(owner.id)->coins; }
    int layEgg(const Owned& nest) { return ask(owner, MsgTag::kTagMessageCombineItems, {give(kFernEgg), nest}); }

    Ref<World> world = runtime::make<World>(runtime::Files::shippedFolder() + "/../content");
    Visitor owner{world, "one"}, guest{world, "another"};
};

TEST_F(GardenTest, AnEggRipensAndItsCritterIsSoldOnce) {
    const Owned nest = give(kNest, "h"), egg = give(kFernEgg);
    EXPECT_EQ(ask(guest, MsgTag::kTagMessageCombineItems, {egg, nest}), 0) << "they are not his";
    const int critter = ask(owner, MsgTag::kTagMessageCombineItems, {egg, nest});
    ASSERT_NE(critter, 0);
    EXPECT_EQ(piece(egg.rank).item, nullptr) << "the egg is used up";
    EXPECT_EQ(piece(nest.rank).state, critter);
    save(nest.rank, "h", egg.rank);
    EXPECT_EQ(piece(nest.rank).state, critter) << "what a program knew before it heard";

    EXPECT_FALSE(change(owner, kHatch, critter, 3)) << "too soon";
    later(10 * kMinute);
    EXPECT_FALSE(change(guest, kHatch, critter, 3));
    EXPECT_TRUE(change(owner, kHatch, critter, 3));
    const std::int64_t before = coins();
    const int worth = piece(critter).worth();
    EXPECT_GE(worth, 14);
    save(critter, "s", 3);
    save(critter, "s", 3);
    EXPECT_EQ(coins(), before + worth);

    const int late = layEgg(nest);
    later(20 * kMinute);
    EXPECT_FALSE(change(owner, kHatch, late, 3)) << "it has left";
}

TEST_F(GardenTest, OnlyTheFirstOneHatchesAtOnce) {
    const Owned nest = give(kNest, "h");
    const int first = layEgg(nest), second = layEgg(nest);
    save(first, "h", 3);
    save(second, "h", 3);
    EXPECT_EQ(piece(first).state, 3);
    EXPECT_EQ(piece(second).state, 0);
    save(second, "s", 3);
    EXPECT_TRUE(piece(second).item) << "an egg is no critter";
}

TEST_F(GardenTest, FlowersGrowFromTheDayTheyArePlanted) {
    const Owned seed = give(2029645);
    later(5 * kHour);
    const std::int64_t planted = runtime::Clock::date();
    change(guest, kPlant, seed.rank, 173016254);
    EXPECT_EQ(piece(seed.rank).state, 0);
    change(owner, kPlant, seed.rank, 173016254);
    later(kHour);
    change(owner, kPlant, seed.rank, 111111111);
    save(seed.rank, "h", 222222222);
    EXPECT_EQ(piece(seed.rank).state, 173016254);
    EXPECT_EQ(piece(seed.rank).since, planted);
    later(5 * 24 * kHour);
    EXPECT_TRUE(piece(seed.rank).item) << "its owner picks it";
}

TEST_F(GardenTest, NestsGetBetterStepByStepAndPetsComeFromCritters) {
    const Owned nest = give(kNest, "h");
    const auto named = [&](int item) {
        Owned thing;
        thing.item = world->catalogue().item(item);
        return thing;
    };
    const std::int64_t before = coins();
    EXPECT_EQ(ask(owner, MsgTag::kTagMessageUpgradeItem, {nest, named(4204)}), 0);
    EXPECT_EQ(ask(owner, MsgTag::kTagMessageUpgradeItem, {nest, named(kWovenNest)}), nest.rank);
    EXPECT_EQ(ask(owner, MsgTag::kTagMessageUpgradeItem, {nest, named(kWovenNest)}), 0) << "a second tap pays nothing";
    EXPECT_EQ(coins(), before - 250);
    EXPECT_EQ(piece(nest.rank).item->id, kWovenNest);

    const auto keep = [&] {
        auto question = Message::makeMessage(MsgTag::kTagMessageBuyItems, 1);
        question->addInteger(Tag::kTagMethod, 17);
        question->createChild(Tag::kDBItems).addInteger(Tag::kDBItemID, kFox);
        return owner.ask(*question)->getInteger(Tag::kTagStatus) == 0;
    };
    EXPECT_FALSE(keep());
    save(ask(owner, MsgTag::kTagMessageCombineItems, {give(4106), nest}), "h", 3);
    EXPECT_TRUE(keep());
}

TEST_F(GardenTest, ScoresAreOnesOwnAndFriendsStandBesideThem) {
    const auto post = [&](Visitor& by, int user, int value) {
        by.say(by.town, *messageWith(MsgTag::kTagMessagePostHighScore,
                                     PostHighScore{.gameID = kGame, .type = 5, .score = value, .userid = user}, 1));
    };
    const auto scores = [&] {
        auto question = Message::makeMessage(MsgTag::kTagMessageHighScores, 1);
        question->addInteger(Tag::kTagGameID, kGame);
        question->addInteger(Tag::kTagType, 5);
        question->addInteger(Tag::kTagMax, 80);
        question->addBoolean(Tag::kTagFriend, true);
        question->addInteger(Tag::kTagSize, 1);
        std::map<int, int> found;
        const Ref<Message> reply = owner.ask(*question);
        for (const MessageBody* row : reply->children()) {
            found[row->getInteger(Tag::kDBUserId)] = row->getInteger(Tag::kDBScore);
        }
        return found;
    };
    post(owner, owner.id, 40);
    post(guest, owner.id, 9000);
    EXPECT_EQ(scores()[owner.id], 40);
    EXPECT_EQ(scores().size(), 3u) << "and the two of the town who have gardens";

    world->store().run("INSERT INTO friends VALUES (?, ?)", {guest.id, owner.id});
    world->store().run("INSERT INTO friends VALUES (?, ?)", {owner.id, guest.id});
    give(2030107, "h");
    post(guest, owner.id, 50);
    post(guest, owner.id, 10);
    EXPECT_EQ(scores()[owner.id], 50) << "a friend who hatches there may add to it";
}

}  // namespace
}  // namespace localworld
