// Achievements, badges and collections.
#include "client/mail/Letter.h"
#include "client/model/CollectionRecords.h"
#include "client/model/Game.h"
#include "client/model/GameMessages.h"
#include "client/model/ItemRecord.h"
#include "client/model/RoomMessages.h"
#include "client/profile/badges/BadgeMessages.h"
#include "client/quests/QuestMessages.h"
#include "client/slots/SlotMessages.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Inhabitants.h"
#include "localworld/Letters.h"
#include "localworld/World.h"
#include "localworld/answers/Tally.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Json.h"

namespace localworld {
namespace {

struct AwardsTest : TownTest {
    std::int64_t coins(const Visitor& who) { return world->account(who.id)->coins; }
    std::int64_t pays(int achievement) {
        for (const runtime::Json& game : world->plan("achievements")) {
            for (const runtime::Json& step : game["steps"])
                if (step["id"].integer() == achievement) return step["coins"].integer();
        }
        return 0;
    }
};

TEST_F(AwardsTest, AnAchievementPaysOnceAndIsWornByWhoHasIt) {
    constexpr int kWord = 2042, kCat = 2041;
    Visitor mia(world);
    mia.signIn();
    mia.enter();
    const auto wear = [&](int achievement) {
        const ChangeProperty wish{Tag::kDBTitle.getValue(), 3, achievement};
        return mia.answer<StatusReply>(MsgTag::kTagMessageChangeProperty, wish).kserror.fSuccess();
    };
    const std::int64_t before = coins(mia);
    EXPECT_FALSE(wear(kWord));
    mia.chat("A coccoa, please.");
    EXPECT_EQ(mia.last<zantalia::QuestNews>(MsgTag::kTagMessageQuestEvent).id, kWord);
    mia.chat("Another coccoa!");
    EXPECT_EQ(coins(mia), before + pays(kWord));
    EXPECT_TRUE(wear(kWord));
    EXPECT_FALSE(wear(kCat));

    // Of steps, the next one stays locked until the one before it is done.
    const auto status = mia.answer<zantalia::QuestProgressReply>(
        MsgTag::kTagMessageQuestStatus, zantalia::QuestProgressWish{.kind = zantalia::QuestKind::Achievements});
    std::map<int, int> known;
    for (const zantalia::QuestProgress& one : status.quests) known[one.id] = one.status;
    EXPECT_EQ(known[kWord], int(zantalia::QuestStatus::kCompleted));
    EXPECT_EQ(known[2001], int(zantalia::QuestStatus::kReceived));
    EXPECT_FALSE(known.contains(2002));
}

TEST_F(AwardsTest, TheCatIsAlsoGreetedAloud) {
    Visitor mia(world);
    mia.signIn();
    mia.enter();
    const auto greeted = [&] { return timesDone(*world, mia.id, "cat"); };
    mia.chat("Hello!");
    EXPECT_EQ(greeted(), 0) << "she is too far away";
    constexpr Spot kOnTheBench{-700, 1000};
    world->person(mia.id)->put(kOnTheBench);
    mia.chat("Hello, cat!");
    EXPECT_EQ(greeted(), 1);
    mia.enter("districts/dazmora/exterior");
    mia.chat("Where is the cat?");
    EXPECT_EQ(greeted(), 1);
    int times = 1;
    for (const Spot& beside : {Spot{-1100, 500}, Spot{-1500, 1100}}) {  // in front of the goldfish, and behind
        world->person(mia.id)->put(beside);
        mia.chat("Hello, cat!");
        EXPECT_EQ(greeted(), ++times);
    }
}

TEST_F(AwardsTest, WhoeverGoesAfterAMinuteHasPlayed) {
    Visitor mia(world);
    mia.signIn();
    mia.enter();
    step(10'000);  // heartbeats come in between
    mia.enter("cafe");
    step(59'000);
    mia.enter();
    EXPECT_EQ(timesDone(*world, mia.id, "games"), 0);
    mia.enter("districts/pier/the_races");
    step(2'000);
    mia.enter();
    EXPECT_EQ(timesDone(*world, mia.id, "games"), 1) << "in two games";

    const auto open = mia.answer<zantalia::OpenGames>(MsgTag::kTagMessageGames, zantalia::Nothing()).games;
    EXPECT_FALSE(open.empty());
    int played = 1;
    for (const int id : open) {
        const zantalia::Game& game = *zantalia::Game::getGameByID(id);
        zantalia::RoomDetails details;
        mia.enter(game.getPlaceAndDetails(details));
        // All slot machines stand in one hall.
        if (!details.machine().empty()) {
            mia.answer<zantalia::SlotMachineDetails>(
                MsgTag::kTagMessageGetSlotMachineDetails, zantalia::SlotMachineWish{id, 1});
        }
        step(61'000);
        mia.enter();
        EXPECT_EQ(timesDone(*world, mia.id, "games"), ++played) << game.getName();
    }
}

TEST_F(AwardsTest, ARoseIsAFlower) {
    Visitor mia(world);
    mia.signIn();
    mia.enter();
    constexpr int kFlower = 2026500, kRose = 26145, kCookie = 26147;
    for (const int thing : {kFlower, kRose, kCookie}) {
        world->accounts().give(mia.id, *world->catalogue().item(thing));
        mia.say(mia.info, MsgTag::kTagMessageTriggerItem, AboutItem{thing});
    }
    EXPECT_EQ(world->store().one("SELECT times FROM tally WHERE what = 'thrown'").number(), 2);
}

TEST_F(AwardsTest, WhoeverPlaysOnOverMidnightHasAlsoPlayedOnTheNewDay) {
    runtime::Clock::advance(6 * 3600'000 - 100'000);  // shortly before twelve
    Visitor mia(world);
    mia.signIn();
    mia.enter("cafe");
    for (const int played : {1, 2, 2}) {
        step(90'000);
        mia.chat("One more!");
        EXPECT_EQ(timesDone(*world, mia.id, "games"), played);
    }
}

TEST_F(AwardsTest, ADeedCountsHoweverItIsDone) {
    Visitor mia(world), noah(world, "his device");
    welcome({&mia, &noah});
    std::vector<std::string> deeds;
    world->onDeed([&](Person& person, const std::string& deed) {
        if (person.id() == mia.id) deeds.push_back(deed);
    });
    const auto inHome = [&](const Visitor& host) { mia.enter("condos/condo1", host.id); };
    const auto byMail = [&](const Account& to) {
        mia.page("ext/photo_mail", {{"to", mailAddress(to)}, {"message", "Come and see!"}});
    };
    const auto throwRose = [&] {
        const zantalia::Echo rose{.userid = mia.id, .text = "throw", .url = "i/throwables/ministores_catwalk/rose"};
        mia.say(mia.town, MsgTag::kTagMessageEcho, rose);
    };
    const zantalia::WrittenLetter letter{noah.id, "Hello", "How are you?", true};
    const zantalia::FriendRequest request(mia.id, noah.id, 1, "Hello", "Shall we be friends?");
    const zantalia::WhisperChat whisper{.userid = noah.id, .text = "Hello!"};
    const struct {
        const char *what, *deed;
        std::function<void()> doIt;
    } kWays[] = {
        {"a letter", "letter()", [&] { mia.say(mia.info, MsgTag::kTagMessageSendInboxMessage, letter); }},
        {"one that asks for friendship", "letter()",
         [&] { mia.say(mia.info, MsgTag::kTagMessageFriendRequest, request); }},
        {"by mail", "letter()", [&] { byMail(account(noah)); }},
        {"by mail, to who has yet to come", "letter()", [&] { byMail(world->inhabitants().travellers().at(0)); }},
        {"a line for everybody", "greet()", [&] { mia.chat("Hello!"); }},
        {"one for who stands beside her", "greet()",
         [&] { mia.say(mia.town, MsgTag::kTagMessageWhisperChat, whisper); }},
        {"her own home", "explore()", [&] { inHome(mia); }},
        {"somebody else's", "explore()", [&] { inHome(noah); }},
        {"a rose on the runway", "throw(2026500)", [&] { mia.enter("districts/soho/catwalk"), throwRose(); }},
    };
    for (const auto& [what, deed, doIt] : kWays) {
        deeds.clear();
        doIt();
        EXPECT_EQ(std::ranges::count(deeds, deed), 1) << what;
    }
}

TEST_F(AwardsTest, BadgesStayWhereTheirOwnerLaidThem) {
    Visitor mia(world), noah(world, "his device");
    for (Visitor* who : {&mia, &noah}) {
        who->signIn();
        who->enter();
    }
    const auto badges = [&](Visitor& viewer, int owner) {
        return viewer.answer<zantalia::BadgeList>(MsgTag::kTagMessageBadges, AboutUser{owner}).badges;
    };
    const auto move = [&](Visitor& who, int rank, int x) {
        const zantalia::BadgeLayout layout{.rank = rank, .x = x, .y = 5000, .size = 75};
        who.say(who.info, MsgTag::kTagMessageUpdateBadges, zantalia::BadgeLayouts{{layout}});
    };
    const int rank = badges(mia, mia.id).at(0).rank_;
    move(mia, rank, 4321);
    move(noah, rank, 9999);
    EXPECT_EQ(badges(noah, mia.id).at(0).a_, 4321);
    EXPECT_EQ(badges(noah, 97001).size(), 2u);
}

TEST_F(AwardsTest, AWholeOutfitPaysOnEachDayThatSomebodyComes) {
    constexpr int kBootsForGems = 7003021, kBeachWalk[] = {3005, 3010, 3030},
                  kFirstStage[] = {3018, kBootsForGems, 3029, 3006, 3008, 3033}, kPrize = 3581;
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
    EXPECT_EQ(mia.last<zantalia::CollectionChanges>(MsgTag::kTagMessageCollectionChanged).ccoinPerDay, 5);

    for (int id : kFirstStage) world->accounts().give(mia.id, *world->catalogue().item(id));  // presents
    mia.ask(MsgTag::kTagMessageCollections, AboutUser(mia.id));
    get(kFirstStage[0]);
    const auto things = world->accounts().owned(mia.id);
    EXPECT_EQ(std::ranges::count(things, kPrize, [](const Owned& thing) { return thing.item->id; }), 1);

    const std::int64_t evening = coins(mia);
    runtime::Clock::advance(double(kDays));
    for (int visit = 0; visit < 2; ++visit) {
        mia.leave();
        mia.enter();
    }
    constexpr int kSecondEvening = 2011;
    EXPECT_EQ(coins(mia), evening + 15 + pays(kSecondEvening));

    const auto sold = std::ranges::find(things, kBeachWalk[1], [](const Owned& thing) { return thing.item->id; });
    mia.say(mia.info, MsgTag::kTagMessageSellItems, zantalia::UseThings{.items = {{0, sold->rank}}});
    EXPECT_EQ(mia.last<zantalia::CollectionChanges>(MsgTag::kTagMessageCollectionChanged).ccoinPerDay, 10);
}

}  // namespace
}  // namespace localworld
