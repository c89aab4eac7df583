// Achievements, badges and collections.
#include "client/quests/QuestRequests.h"
#include "client/quests/QuestStatus.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/tests/TestClock.h"
#include "localworld/tests/Visitor.h"
#include "runtime/Files.h"

namespace localworld {
namespace {

struct AwardsTest : TestClock {
    ~AwardsTest() override { world.reset(); }

    static Ref<Message> question(MsgTag kind, std::initializer_list<std::pair<Tag, int>> fields) {
        auto message = Message::makeMessage(kind, 1);
        for (const auto& [tag, value] : fields) message->addInteger(tag, value);
        return message;
    }
    std::int64_t coins(const Visitor& who) { return world->account(who.id)->coins; }

    Ref<World> world = runtime::make<World>(runtime::Files::shippedFolder() + "/../content");
};

TEST_F(AwardsTest, AnAchievementPaysOnceAndIsWornByWhoHasIt) {
    constexpr int kWord = 2042, kCat = 2041;
    Visitor mia(world);
    mia.signIn();
    mia.enter();
    const auto wear = [&](int achievement) {
        return mia
            .ask(
                *question(MsgTag::kTagMessageChangeProperty,
                          {{Tag::kTagID, Tag::kDBTitle.getValue()}, {Tag::kTagType, 3}, {Tag::kTagValue, achievement}}))
            ->getBody()
            .getKserror();
    };
    const std::int64_t before = coins(mia);
    EXPECT_FALSE(wear(kWord).fSuccess());
    mia.chat("A coccoa, please.");
    EXPECT_EQ(mia.last(MsgTag::kTagMessageQuestEvent)->getInteger(Tag::kTagID), kWord);
    mia.chat("Another coccoa!");
    EXPECT_EQ(coins(mia), before + 40);
    EXPECT_TRUE(wear(kWord).fSuccess());
    EXPECT_FALSE(wear(kCat).fSuccess());

    // Of steps, the next one stays locked until the one before it is done.
    const Ref<Message> status = mia.ask(
        *question(MsgTag::kTagMessageQuestStatus, {{Tag::kTagType, zantalia::SreqRequestQuestStatus::Achievements}}));
    std::map<int, int> known;
    for (const MessageBody* child : status->children()) {
        known[child->getInteger(Tag::kDBQuestID)] = child->getInteger(Tag::kDBStatus);
    }
    EXPECT_EQ(known[kWord], int(zantalia::QuestStatus::kCompleted));
    EXPECT_EQ(known[2001], int(zantalia::QuestStatus::kReceived));
    EXPECT_FALSE(known.contains(2002));
}

TEST_F(AwardsTest, BadgesStayWhereTheirOwnerLaidThem) {
    Visitor mia(world), noah(world, "his device");
    for (Visitor* who : {&mia, &noah}) {
        who->signIn();
        who->enter();
    }
    const auto card = [&](Visitor& viewer, int owner) {
        const Ref<Message> badges = viewer.ask(*question(MsgTag::kTagMessageBadges, {{Tag::kTagUser, owner}}));
        return *badges->getBody().getChildByTag(Tag::kDBItems);
    };
    const auto move = [&](Visitor& who, int rank, int x) {
        auto layout = Message::makeMessage(MsgTag::kTagMessageUpdateBadges);
        MessageBody& body = layout->createChild(Tag::kDBItems);
        body.addInteger(Tag::kDBRank, rank);
        body.addInteger(Tag::kDBPosA, x);
        body.addInteger(Tag::kDBPosB, 5000);
        body.addInteger(Tag::kDBState, 75);
        who.say(who.info, *layout);
    };
    const int rank = card(mia, mia.id).getInteger(Tag::kDBRank);
    move(mia, rank, 4321);
    move(noah, rank, 9999);
    EXPECT_EQ(card(noah, mia.id).getInteger(Tag::kDBPosA), 4321);
    EXPECT_EQ(noah.ask(*question(MsgTag::kTagMessageBadges, {{Tag::kTagUser, 97001}}))->getBody().getNumberChildren(),
              2);
}

TEST_F(AwardsTest, AWholeOutfitPaysOnEachDayThatSomebodyComes) {
    constexpr int kBeachWalk[] = {3005, 3010, 3030}, kFirstStage[] = {3018, 3021, 3029, 3006, 3008, 3033},
                  kPrize = 3581;
    Visitor mia(world);
    mia.signIn();
    mia.enter();
    Person& person = *world->person(mia.id);
    const auto get = [&](int id) {
        world->accounts().give(mia.id, *world->catalogue().item(id));
        world->did(person, "buy(" + std::to_string(id) + ")");
    };
    const std::int64_t before = coins(mia);
    for (int id : kBeachWalk) get(id);
    get(kBeachWalk[0]);
    EXPECT_EQ(coins(mia), before + 5) << "the first day counts, and once";
    EXPECT_EQ(mia.last(MsgTag::kTagMessageCollectionChanged)->getInteger(Tag::kDBCoinsPerDay), 5);

    for (int id : kFirstStage) get(id);
    get(kFirstStage[0]);
    const auto things = world->accounts().owned(mia.id);
    EXPECT_EQ(std::ranges::count(things, kPrize, [](const Owned& thing) { return thing.item->id; }), 1);

    const std::int64_t evening = coins(mia);
    runtime::Clock::advance(double(kDays));
    for (int visit = 0; visit < 2; ++visit) {
        mia.info->closed();
        mia.town->closed();
        mia.enter();
    }
    constexpr int kSecondEvening = 30;
    EXPECT_EQ(coins(mia), evening + 15 + kSecondEvening);
}

}  // namespace
}  // namespace localworld
