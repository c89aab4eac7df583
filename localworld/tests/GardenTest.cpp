#include "client/account/AccountMessages.h"
#include "client/condo/HomeMessages.h"
#include "client/model/RoomMessages.h"
#include "client/model/ShopMessages.h"
#include "client/quests/QuestMessages.h"
#include "localworld/Catalogue.h"
#include "localworld/Homes.h"
#include "localworld/Texts.h"
#include "localworld/answers/Friends.h"
#include "localworld/answers/Garden.h"
#include "localworld/tests/TownTest.h"

namespace localworld {
namespace {

using namespace zantalia;

constexpr double kVisit = 75000;
constexpr int kFernEgg = 4101, kNest = 4201, kWovenNest = 4202, kFox = 4181;
constexpr int kGame = -1004, kHatch = 1, kPlant = 2, kKnock = 106, kNella = 97007;

struct GardenTest : TownTest {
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
    static OwnedThing named(const Owned& thing) { return {thing.item->id, thing.rank}; }
    // The critter's number.
    static int combine(Visitor& by, const Owned& egg, const Owned& nest) {
        const CombineItems wish{0, {named(egg), named(nest)}};
        return by.answer<CombinedItems>(MsgTag::kTagMessageCombineItems, wish).critter.rank;
    }
    bool change(Visitor& by, int action, int rank, int state) {
        const ChangeEgg wish{.action = action, .rank = rank, .state = state, .owner = owner.id};
        return by.answer<StatusReply>(MsgTag::kTagMessageChangeEgg, wish).kserror.fSuccess();
    }
    void save(int rank, const char* status, std::uint32_t state) {
        const FurniturePlace place{.rank_ = rank, .status_ = status, .state_ = state, .room_ = 1};
        owner.say(owner.info, *messageWith(MsgTag::kTagMessageUpdateFurniture, FurnitureUpdate{owner.id, {place}}));
    }
    std::int64_t coins() { return world->account(owner.id)->coins; }
    int layEgg(const Owned& nest) { return combine(owner, give(kFernEgg), nest); }

    Visitor owner{world, "one"}, guest{world, "another"};
    const double ripens = world->catalogue().item(kFernEgg)->seconds * 1000.0;
};

TEST_F(GardenTest, AnEggRipensAndItsCritterIsSoldOnce) {
    const Owned nest = give(kNest, "h"), egg = give(kFernEgg);
    EXPECT_EQ(combine(guest, egg, nest), 0) << "they are not his";
    const int critter = combine(owner, egg, nest);
    ASSERT_NE(critter, 0);
    EXPECT_EQ(piece(egg.rank).item, nullptr) << "the egg is used up";
    EXPECT_EQ(piece(nest.rank).state, critter);
    save(nest.rank, "h", egg.rank);
    EXPECT_EQ(piece(nest.rank).state, critter) << "what a program knew before it heard";

    EXPECT_FALSE(change(owner, kHatch, critter, 3)) << "too soon";
    later(ripens);
    EXPECT_FALSE(change(guest, kHatch, critter, 3));
    EXPECT_TRUE(change(owner, kHatch, critter, 3));
    const std::int64_t before = coins();
    const int worth = piece(critter).worth();
    EXPECT_GE(worth, 14);
    save(critter, "s", 3);
    save(critter, "s", 3);
    EXPECT_EQ(coins(), before + worth);

    const int late = layEgg(nest);
    later(2 * ripens);
    EXPECT_FALSE(change(owner, kHatch, late, 3)) << "it has left";
}

// Whoever wants his egg sooner sets his computer's clock to next month, and back again.
TEST_F(GardenTest, AnEggOfADayToComeRipensFromTodayOn) {
    runtime::Clock::useTestTime(runtime::Clock::date() + 30 * kDays);
    const int critter = layEgg(give(kNest, "h"));
    runtime::Clock::useTestTime(runtime::Clock::date() - 30 * kDays);
    owner.ask(MsgTag::kTagMessageFurniture, BelongingsQuestion{.userid = owner.id});
    EXPECT_FALSE(change(owner, kHatch, critter, 3));
    later(ripens);
    EXPECT_TRUE(change(owner, kHatch, critter, 3));
}

TEST_F(GardenTest, OnlyTheFirstOnesHatchAtOnce) {
    const Owned nest = give(kNest, "h");
    const int ripe = layEgg(nest);
    ASSERT_TRUE(guest.last(MsgTag::kTagMessageEcho)) << "visitors look again";
    EXPECT_EQ(readRecord<Echo>(*guest.last(MsgTag::kTagMessageEcho)).text, "updateFurniture");
    later(ripens);
    save(ripe, "h", 3);  // in its time, before he is shown how it goes
    for (int shown = 0; shown < 3; ++shown) {
        const int early = layEgg(nest);
        save(early, "h", 3);
        EXPECT_EQ(piece(early).state, 3);
    }
    const int next = layEgg(nest);
    save(next, "h", 3);
    EXPECT_EQ(piece(next).state, 0);
    save(next, "s", 3);
    EXPECT_TRUE(piece(next).item) << "an egg is no critter";
}

TEST_F(GardenTest, FlowersGrowFromTheDayTheyArePlanted) {
    const Owned seed = give(2029645);
    later(5 * kHours);
    const std::int64_t planted = runtime::Clock::date();
    change(guest, kPlant, seed.rank, 173016254);
    EXPECT_EQ(piece(seed.rank).state, 0);
    change(owner, kPlant, seed.rank, 173016254);
    later(kHours);
    change(owner, kPlant, seed.rank, 111111111);
    save(seed.rank, "h", 222222222);
    EXPECT_EQ(piece(seed.rank).state, 173016254);
    EXPECT_EQ(piece(seed.rank).since, planted);
    runtime::Clock::advance(5 * kDays);
    later(kHours);
    EXPECT_TRUE(piece(seed.rank).item) << "its owner picks it";
}

TEST_F(GardenTest, NellaHearsFromTheSecondDayOnWhatHatchesAndGrows) {
    constexpr int kKnock = 106, kNella = 97007, kLooks = 173016254;
    const auto wants = [&] { return world->hasTask(kNella, *world->person(owner.id)); };
    std::string deeds;
    for (const char* kind : {"hatch", "plant"}) {
        world->onDeed(kind, [&, kind](const Person&, const std::string&) { deeds += kind[0]; });
    }
    const Owned nest = give(kNest, "h");
    const int ripe = layEgg(nest);
    EXPECT_FALSE(wants());
    runtime::Clock::advance(kDays);
    later(0);
    EXPECT_TRUE(wants());
    owner.say(owner.town, MsgTag::kTagMessageQuestAction, QuestWishes{{kKnock, kNella, QuestWish::kAccept}});
    keepEggs(*world, owner.id);  // he has come home
    // The program tells it in one way or the other.
    change(owner, kPlant, give(2029645).rank, kLooks);
    EXPECT_FALSE(wants());
    change(owner, kHatch, ripe, 3);
    EXPECT_TRUE(wants()) << "his flower counts, too: he gets his reward";
    save(layEgg(nest), "h", 3);
    save(give(2029645).rank, "h", kLooks);
    befriend(*world, owner.id, guest.id);
    give(2030107, "h");
    const int another = layEgg(nest);
    later(ripens);
    EXPECT_TRUE(change(guest, kHatch, another, 3));
    EXPECT_EQ(deeds, "phhph") << "also what a friend hatches for him";
}

TEST_F(GardenTest, NellaBringsSeedsAgainWhenTheFlowersHaveWithered) {
    constexpr int kSeed = 2029645, kLooks = 173016254;
    const auto flowers = [&] {
        const std::vector<Piece> garden = world->homes().piecesOf(owner.id);
        return std::ranges::count(garden, "flwr", [](const Piece& one) { return one.item->subtype; });
    };
    for (int i = 0; i < 5; ++i) change(owner, kPlant, give(kSeed).rank, kLooks);
    const auto before = flowers();
    step(kVisit);
    EXPECT_EQ(flowers(), before) << "there are enough";
    owner.loseLines();  // he goes to bed
    runtime::Clock::advance(2 * kDays);
    later(0);
    step(kVisit);
    EXPECT_EQ(flowers(), before + 1);

    // Who lets nobody in has today's neither, but the one for the flower that he has promised her.
    constexpr int kNobody = 1;
    const RightChange closed{Setting::kPermissionEnterCondo, kNobody};
    owner.say(owner.info, MsgTag::kTagMessageSetUserRights, UserRightsWish{.change = closed});
    owner.loseLines();
    runtime::Clock::advance(kDays);
    later(0);
    const auto left = flowers();
    step(kVisit);
    EXPECT_EQ(flowers(), left);
    owner.say(owner.town, MsgTag::kTagMessageQuestAction, QuestWishes{{kKnock, kNella, QuestWish::kAccept}});
    later(0);
    step(kVisit);
    EXPECT_EQ(flowers(), left + 1);
}

TEST_F(GardenTest, NellaBringsASeedToOneAfterTheOther) {
    const auto seeds = [&](const Visitor& who) {
        return world->store().one("SELECT count(*) FROM gifts WHERE receiver = ?", {who.id}).number();
    };
    for (Visitor* one : {&owner, &guest}) one->enter("condos/garden1", one->id);
    const auto before = seeds(owner);
    EXPECT_EQ(seeds(guest), before);
    for (int minute = 0; minute < 4; ++minute) {
        runtime::Loop::get().step(kMinutes);
        for (Visitor* one : {&owner, &guest}) one->chat("Hm.");
    }
    EXPECT_EQ(seeds(owner), before + 1);
    EXPECT_EQ(seeds(guest), before + 1);

    // He takes her task while she is still there: she comes again with the seed for it.
    runtime::Clock::advance(kDays);
    owner.enter("condos/garden1", owner.id);
    step(kVisit);
    EXPECT_EQ(seeds(owner), before + 2);
    owner.say(owner.town, MsgTag::kTagMessageQuestAction, QuestWishes{{kKnock, kNella, QuestWish::kAccept}});
    step(2 * kVisit);
    EXPECT_EQ(seeds(owner), before + 3);
}

TEST_F(GardenTest, NellaComesBackForWhoeverLooksForHer) {
    constexpr const char* kMeadow = "districts/wonderland/exterior";
    const auto room = [&](int who) { return world->person(who)->room()->path(); };
    const auto seeds = [&] {
        return world->store().one("SELECT count(*) FROM gifts WHERE receiver = ?", {owner.id}).number();
    };
    runtime::Clock::advance(kDays);
    later(0);
    const auto before = seeds();
    step(45000);
    ASSERT_EQ(room(kNella), "condos/garden1");
    const auto told =
        guest.answer<zantalia::QuestDescriptions>(MsgTag::kTagMessageQuestDetails, zantalia::QuestDetails(kKnock));
    EXPECT_EQ(told.quests.at(0).giverPlaces, std::vector{world->texts().placeId(kMeadow)});
    guest.enter(kMeadow);
    EXPECT_EQ(room(kNella), kMeadow);
    for (int minute = 0; minute < 2; ++minute) {
        step(kMinutes);
        owner.chat("Hm.");
    }
    EXPECT_EQ(seeds(), before + 1) << "she hasn't forgotten whom she left";
}

TEST_F(GardenTest, NestsGetBetterStepByStepAndPetsComeFromCritters) {
    const Owned nest = give(kNest, "h");
    const auto upgrade = [&](int item) {
        return owner.answer<NestUpgrade>(MsgTag::kTagMessageUpgradeItem, NestUpgradeWish{{named(nest), {item}}}).status;
    };
    const std::int64_t before = coins();
    EXPECT_FALSE(upgrade(4204).fSuccess());
    EXPECT_TRUE(upgrade(kWovenNest).fSuccess());
    EXPECT_FALSE(upgrade(kWovenNest).fSuccess()) << "a second tap pays nothing";
    EXPECT_EQ(coins(), before - world->catalogue().item(kWovenNest)->coins);
    EXPECT_EQ(piece(nest.rank).item->id, kWovenNest);

    const auto keep = [&](int pet) {
        const zantalia::BuyItems wish{.method = zantalia::KshoppingMethod::BuyCritters, .items = {{pet}}};
        return owner.answer<StatusReply>(MsgTag::kTagMessageBuyItems, wish).kserror.fSuccess();
    };
    EXPECT_FALSE(keep(kFox));
    const int critter = combine(owner, give(4106), nest);
    save(critter, "h", 3);
    const int pet = piece(critter).item->pet;
    EXPECT_TRUE(keep(pet));
    EXPECT_FALSE(keep(pet)) << "who didn't hear the answer pays no second time";
}

TEST_F(GardenTest, WhoeverIsKeptLooksAsItHatched) {
    const auto nameOf = [&](const Item& item) { return world->texts(owner.id).text(item.name); };
    for (int critter : {4151, 4157, 4158, 4159, 4161, 4167, 4168, 4169}) {
        const Item& hatched = *world->catalogue().item(critter);
        EXPECT_EQ(nameOf(*world->catalogue().item(hatched.pet)), nameOf(hatched));
    }
}

TEST_F(GardenTest, ScoresAreOnesOwnAndFriendsStandBesideThem) {
    const auto post = [&](Visitor& by, int user, int value) {
        by.say(by.town, *messageWith(MsgTag::kTagMessagePostHighScore,
                                     PostHighScore{.gameID = kGame, .type = 5, .score = value, .userid = user}, 1));
    };
    const auto scores = [&] {
        const HighScoresWish wish{.gameID = kGame, .type = 5, .most = 80, .fFriends = true, .size = 1};
        std::map<int, int> found;
        for (const HighScore& row : owner.answer<HighScores>(MsgTag::kTagMessageHighScores, wish).scores) {
            found[row.userid] = row.score;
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
    const auto told = owner.last<HighScores>(MsgTag::kTagMessageHighScores).scores;
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0].score, 50) << "and its owner counts on from there";
    post(guest, owner.id, 10);
    EXPECT_EQ(scores()[owner.id], 50) << "a friend who hatches there may add to it";

    const auto letters = [&] {
        return world->store().one("SELECT count(*) FROM letters WHERE receiver = ? AND system", {owner.id}).number();
    };
    const auto grow = [&](int experience) {
        guest.say(guest.town,
                  *messageWith(MsgTag::kTagMessagePostHighScore, PostHighScore{kGame, 4, experience, 1, owner.id}));
    };
    const int before = int(letters());
    grow(25);
    EXPECT_EQ(letters(), before) << "who is there sees his new level";
    owner.enter("cafe");
    grow(30);
    EXPECT_EQ(letters(), before) << "the same one";
    grow(70);
    EXPECT_EQ(letters(), before + 1);
}

}  // namespace
}  // namespace localworld
