#include "localworld/Inhabitants.h"

#include "client/account/AccountMessages.h"
#include "client/model/FriendMessages.h"
#include "localworld/Catalogue.h"
#include "localworld/Dates.h"
#include "localworld/Market.h"
#include "localworld/Relations.h"
#include "localworld/tests/TownTest.h"
#include "runtime/Clock.h"

namespace localworld {
namespace {

constexpr int kCountsLamps = 96146, kLightsLamps = 97001;

struct InhabitantsTest : TownTest {
    InhabitantsTest() { welcome({&mia}); }
    std::string said(MsgTag kind) const { return mia.last<TextNews>(kind).text; }

    Visitor mia{world};
};

TEST_F(InhabitantsTest, KnowTheWayAndShowIt) {
    const struct {
        const char *question, *answer, *link;
    } talks[] = {
        {"Marlo, whose cat is that?", "owns the square", ""},  // his own topic
        {"Marlo, which lamp is the ninth?", "Now it is on", ""},
        {"Marlo, how many stars are there?", "four hundred and seven", ""},
        {"How do I earn coins?", "whoever wears", "place/cafe"},
        {"How do I save money?", "sell what", ""},
        {"Tilly, where can I buy clothes?", "The Third Sleeve", "place/store_clothing"},
        {"Where is my house?", "You have one", "\"condo\""},
        {"Pim, how do I get to the pier?", "That way", "place/pier"},
        {"And where's the café?", "That way", "place/cafe"},
        {"Are there any odd jobs?", "every day", "dialog/oddjobs"},
        {"How do I change my name?", "Your settings", "account/settings"},
        {"Ebba, what can I do here?", "something for you", "npc?userid=97003"},
        {"Tilly, what can one do here?", "more hats than heads", "npc?userid=97003"},
        {"A win of 2,500 coins! Thank you, Zizir Uraz!", "I saw that", ""},
    };
    for (const auto& talk : talks) {
        mia.heard.clear();
        mia.chat(talk.question);
        step(4000);
        EXPECT_NE(said(MsgTag::kTagMessageChat).find(talk.answer), std::string::npos)
            << talk.question << " " << said(MsgTag::kTagMessageChat);
        EXPECT_NE(said(MsgTag::kTagMessageToast).find(talk.link), std::string::npos)
            << talk.question << " " << said(MsgTag::kTagMessageToast);
        step(10000);
    }
    mia.enter("districts/wonderland/exterior");
    mia.heard.clear();
    mia.chat("Nella, where do I plant a flower?");
    step(4000);
    EXPECT_EQ(said(MsgTag::kTagMessageChat).find("bar below"), std::string::npos) << "who grows them knows better";
}

TEST_F(InhabitantsTest, OneSpeaksAtATimeAndWhoHasATaskOnlyWaves) {
    for (int giver : {97001, 97003, 97004}) EXPECT_TRUE(world->hasTask(giver, *world->person(mia.id)));
    EXPECT_FALSE(world->hasTask(kCountsLamps, *world->person(mia.id)));
    double before = -1e9;
    std::size_t read = mia.heard.size();
    for (int second = 0; second < 200; ++second) {
        step(1000);
        for (; read < mia.heard.size(); ++read) {
            if (mia.heard[read]->getTag() != MsgTag::kTagMessageChat) continue;
            EXPECT_GE(runtime::Clock::now() - before, 6900) << said(MsgTag::kTagMessageChat);
            before = runtime::Clock::now();
        }
    }
    EXPECT_GT(before, 0);  // they murmur now and then
    EXPECT_TRUE(std::ranges::any_of(mia.heard, [](const Ref<Message>& message) {
        const auto move = readRecord<zantalia::StartAnimation>(*message);
        return move.userid == 97003 && move.animation.ends_with("wave");
    }));
}

TEST_F(InhabitantsTest, WhoeverIsSpokenToStopsAndStays) {
    const Ref<Person> tilly(world->person(kCountsLamps));
    const Spot here = tilly->at();
    mia.stand({here.x + 300, here.y, 0});
    tilly->walk({here.x - 800, here.y, 0}, 2000);
    step(500);
    ASSERT_TRUE(tilly->isMoving());
    mia.chat("Tilly?");
    EXPECT_FALSE(tilly->isMoving());
    const Spot stops = tilly->at();
    step(12000);
    EXPECT_EQ(tilly->at(), stops);
    // At the far end of the square Marlo doesn't hear him.
    mia.stand({2700, 500, 0});
    mia.heard.clear();
    mia.chat("Marlo, can you hear me?");
    step(3000);
    EXPECT_TRUE(std::ranges::none_of(mia.heard, [](const Ref<Message>& message) {
        return message->getTag() == MsgTag::kTagMessageChat && readRecord<AboutUser>(*message).userid == kLightsLamps;
    }));
}

TEST_F(InhabitantsTest, WhoGoesWhileSomethingFailsInHisRoomArrivesAllTheSame) {
    struct Fails : RoomLife {
        void heard(const Message&) override { throw std::runtime_error("as on a full disk"); }
    };
    const Ref<Person> tilly(world->person(kCountsLamps));
    const Ref<Room> square(tilly->room()), cafe = world->room("cafe");
    ASSERT_TRUE(square->takeSlot(0, *tilly));
    square->life = runtime::make<Fails>();
    world->inhabitants().goOut(kCountsLamps, cafe, runtime::Clock::now() + 20000);
    square->life = nullptr;
    EXPECT_EQ(tilly->room(), cafe.get());
    step(30000);
    EXPECT_EQ(tilly->room(), square.get());
}

TEST_F(InhabitantsTest, DiveAgainWhenSomebodyHasCalledOneAwayFromTheBoard) {
    constexpr int kFirstDiver = 96149;
    constexpr double kOnHerWayUp = 23000, kNextDive = 150000;
    Visitor ben{world};
    welcome({&ben});
    mia.enter("districts/boardwalk/beach");
    step(kOnHerWayUp);
    ASSERT_TRUE(world->inhabitants().follow(kFirstDiver, *world->person(ben.id)));
    step(kNextDive);
    EXPECT_TRUE(std::ranges::any_of(mia.heard, [](const Ref<Message>& news) {
        return news->getTag() == MsgTag::kTagMessageStartAnimation &&
               readRecord<zantalia::StartAnimation>(*news).animation.starts_with("dive_");
    }));
}

TEST_F(InhabitantsTest, AnswerAGreetingAndNotWhatPlayersAskEachOther) {
    Visitor ben{world};
    welcome({&ben});
    const Ref<Person> tilly(world->person(kCountsLamps));
    const Spot here = tilly->at();
    mia.stand({here.x + 300, here.y, 0});
    tilly->walk({here.x - 800, here.y, 0}, 2000);
    step(500);
    mia.chat("Hi! Is it your first time here, too?");
    EXPECT_TRUE(tilly->isMoving()) << "that was for Ben";
    mia.chat("Hi!");
    EXPECT_FALSE(tilly->isMoving());
    const auto hears = [&](const char* question, const char* answer) {
        step(4000);
        mia.chat(question);
        step(4000);
        return said(MsgTag::kTagMessageChat).find(answer) != std::string::npos;
    };
    EXPECT_TRUE(hears("How do I earn coins?", "whoever wears")) << "Ben doesn't know it, either";
    ben.chat("I serve in the café.");
    EXPECT_FALSE(hears("Where is the café?", "That way")) << "Ben will tell her";
}

TEST_F(InhabitantsTest, DanceWithOneAtATimeWhoMayBeTheLastToLeave) {
    enum { kAsk = 1, kRefuse = 3, kStart, kBusy = 6 };
    const auto invite = [](Visitor& by) {
        by.say(by.town, MsgTag::kTagMessageDanceOffStatus, UserAction{kCountsLamps, int(kAsk)});
        step(2000);
        return by.last<UserAction>(MsgTag::kTagMessageDanceOffStatus).action;
    };
    auto ben = std::make_unique<Visitor>(world, "ben");
    ASSERT_TRUE(ben->signIn());
    ben->enter();
    int answer = kRefuse;
    for (int i = 0; i < 5 && answer == kRefuse; ++i) answer = invite(*ben);
    ASSERT_EQ(answer, kStart);
    EXPECT_EQ(invite(mia), kBusy);
    ben->leave();
    step(1000);
    do answer = invite(mia);
    while (answer == kRefuse);
    EXPECT_EQ(answer, kStart);
}

TEST_F(InhabitantsTest, ComeAlongWhereverTheirGroupGoes) {
    mia.say(mia.info, MsgTag::kTagMessageInvite, AboutUser{kCountsLamps});
    step(3000);
    ASSERT_TRUE(mia.last(MsgTag::kTagMessageGroup));
    for (const char* place : {"cafe", "pier"}) {
        mia.say(mia.town, MsgTag::kTagMessageChangeRoom, RoomWish{.type = "town", .room = place});
        step(1000);
        EXPECT_EQ(world->person(kCountsLamps)->room()->path(), place);
    }
    mia.say(mia.info, *messageWith(MsgTag::kTagMessageLeaveGroup));
    EXPECT_EQ(world->person(kCountsLamps)->room()->path(), "arcadia-boardwalk-exterior");
}

TEST_F(InhabitantsTest, ThinkAMinuteBeforeTheyAnswerALetterAndUntilThenOneHasAsked) {
    mia.say(mia.info, MsgTag::kTagMessageFriendRequest, FriendRequest{.userid = mia.id, .friendid = kCountsLamps});
    mia.say(mia.info, MsgTag::kTagMessageRelationship, Relationship{.userid = mia.id, .friendid = kCountsLamps});
    EXPECT_EQ(mia.last<RelationshipReply>(MsgTag::kTagMessageRelationship).requests.size(), 1u);
    step(61000);
    EXPECT_EQ(friendsOf(*world, mia.id), std::vector{kCountsLamps});
}

TEST_F(InhabitantsTest, AreNoFriendsOfWhoeverHasBlockedThemMeanwhile) {
    mia.say(mia.info, MsgTag::kTagMessageFriendRequest, FriendRequest{.userid = mia.id, .friendid = kCountsLamps});
    mia.say(mia.town, MsgTag::kTagMessageInstantFriendAsk, InstantFriendAskReply{kLightsLamps});
    for (int one : {kCountsLamps, kLightsLamps}) {
        mia.say(mia.info, MsgTag::kTagMessageBlockRequest, UserStatus{one, true});
    }
    step(65000);
    EXPECT_TRUE(friendsOf(*world, mia.id).empty());
}

TEST_F(InhabitantsTest, KeepAwayFromWhoeverHasBlockedThemAndSomebodyElseComes) {
    for (const auto& [id, person] : world->people()) {
        const bool fBlocked = !person->fPlayer && id != kCountsLamps;
        if (fBlocked) mia.say(mia.info, MsgTag::kTagMessageBlockRequest, UserStatus{id, true});
    }
    mia.heard.clear();
    mia.chat("Hello!");
    step(3000);
    EXPECT_EQ(mia.last<zantalia::RoomChat>(MsgTag::kTagMessageChat).userid, kCountsLamps);

    constexpr int kHoodie = 3004;
    world->market().put(mia.id, world->accounts().give(mia.id, *world->catalogue().item(kHoodie)), 0, "");
    step(61 * kMinutes);
    EXPECT_EQ(world->store().one("SELECT buyer FROM offers WHERE seller = ?", {mia.id}).number(), kCountsLamps);

    mia.enter();  // her lines were silent for too long
    for (const int audience : {1, int(Account::kEverybody)}) {
        const RightChange change{Setting::kPermissionEnterCondo, audience};
        mia.say(mia.info, MsgTag::kTagMessageSetUserRights, UserRightsWish{.change = change});
        mia.say(mia.town, MsgTag::kTagMessageChangeRoom,
                RoomWish{.type = "town", .room = "condos/condo1", .owner = mia.id});
        step(60000);
        const Room& home = *world->person(mia.id)->room();
        EXPECT_EQ(home.person(kCountsLamps) != nullptr, audience > 1);
        EXPECT_EQ(home.people().size(), audience > 1 ? 2u : 1u);
    }
    mia.say(mia.info, MsgTag::kTagMessageBlockRequest, UserStatus{kCountsLamps, true});
    EXPECT_EQ(world->person(mia.id)->room()->people().size(), 1u) << "the last one has gone, too";
}

TEST_F(InhabitantsTest, LeaveTheirWorkToComeAlongAndSomebodyStandsIn) {
    constexpr int kGus = 96147;
    constexpr char kDiner[] = "districts/electric_avenue/vinyl";
    const auto go = [](Visitor& who, const char* place) {
        who.say(who.town, MsgTag::kTagMessageChangeRoom, RoomWish{.type = "town", .room = place});
        step(1000);
    };
    Visitor tom{world, "his"};  // he stays there
    welcome({&tom});
    for (Visitor* one : {&mia, &tom}) go(*one, kDiner);
    Room& diner = *world->person(mia.id)->room();
    const Person* gus = diner.person(kGus);
    ASSERT_TRUE(gus);
    const auto& slots = diner.plan().slots;
    const int job = int(std::ranges::find(slots, "server", &RoomPlan::Slot::type) - slots.begin());
    mia.say(mia.info, MsgTag::kTagMessageInvite, AboutUser{kGus});
    step(3000);
    ASSERT_TRUE(diner.takeSlot(job, *gus));
    go(mia, "cafe");
    EXPECT_EQ(gus->room()->path(), "cafe");
    ASSERT_TRUE(diner.takeSlot(0, *world->person(tom.id)));  // he sits down, and is hungry
    step(12000);
    EXPECT_GT(diner.slots()[std::size_t(job)], 0);
}

// Somebody who stands about on his first evening, and goes on at once on all others.
struct EveningsTest : TownTest, testing::WithParamInterface<World::Town> {
    EveningsTest() : TownTest(GetParam()) { mia.signIn(); }

    // Who has told her of something worth doing, and where it leads.
    std::string live(const char* place) {
        mia.heard.clear();
        mia.enter(place);
        step(kMinutes);
        std::string told;
        for (const Ref<Message>& message : mia.heard) {
            const std::string news = readRecord<TextNews>(*message).text;
            const std::size_t link = news.find("<a href=\"");
            if (message->getTag() != MsgTag::kTagMessageToast || link == news.npos) continue;
            told +=
                news.substr(0, news.find(' ') + 1) + news.substr(link + 9, news.find('"', link + 9) - link - 9) + " ";
        }
        mia.leave();
        return told;
    }

    Visitor mia{world};
};

TEST_P(EveningsTest, BringOneThingWorthDoingEachAndAnotherOneTheNextTime) {
    const bool fSister = GetParam() == World::Town::Dazmora;
    const struct {
        int after;  // so many days
        const char *town, *sister;
    } evenings[] = {
        {0, "Marlo: npc?userid=97003 ", "Noor: dialog/tournaments "},
        {1, "Marlo: npc?userid=97007 ", "Noor: place/slotmachine "},
        {1, "Marlo: place/store_clothing ", "Noor: condo "},
        {1, "Marlo: condo ", "Noor: menu/contest "},
        {1, "Marlo: menu/contest ", "Noor: dialog/tournaments "},
        {1, "Marlo: npc?userid=97003 ", "Noor: place/slotmachine "},
        {1, "Marlo: npc?userid=97007 ", "Noor: condo "},
        {1, "", ""},
        {7, "Marlo: place/store_clothing ", "Noor: menu/contest "},
    };
    for (const auto& [after, town, sister] : evenings) {
        runtime::Clock::advance(double(after * kDays));
        EXPECT_EQ(live(after ? "cafe" : world->firstRoom()), fSister ? sister : town);
    }
    mia.enter();
    mia.say(mia.info, MsgTag::kTagMessageBlockRequest, UserStatus{fSister ? 96148 : kLightsLamps, true});
    mia.leave();
    runtime::Clock::advance(double(kWeeks));
    EXPECT_EQ(live("cafe"), fSister ? "Mags: dialog/tournaments " : "Ebba: condo ") << "she has blocked the usual one";
    runtime::Clock::advance(double(kWeeks));
    EXPECT_EQ(live(fSister ? "slotmachine" : "cafe"), fSister ? "Mags: condo " : "Ebba: menu/contest ")
        << "nobody sends her to the machine before which she stands";
}

TEST_P(EveningsTest, BringItThoughAClockWasAheadWhenSheBegan) {
    account(mia).created += kMonths;
    EXPECT_NE(live("cafe"), "");
}

INSTANTIATE_TEST_SUITE_P(Town, EveningsTest, testing::Values(World::Town::Zantalia, World::Town::Dazmora));

// Two players in the diner, where Gus helps.
struct DinerPeopleTest : InhabitantsTest {
    DinerPeopleTest() {
        welcome({&tom});
        for (Visitor* one : {&mia, &tom}) {
            one->say(one->town, MsgTag::kTagMessageChangeRoom,
                     RoomWish{.type = "town", .room = "districts/electric_avenue/vinyl"});
            step(1000);
        }
    }
    // The first one that is free.
    std::string take(const Visitor& who, const std::string& type) const {
        const Person& person = *world->person(who.id);
        const auto& slots = person.room()->plan().slots;
        int slot = 0;
        while (slots[std::size_t(slot)].type != type || !person.room()->takeSlot(slot, person)) ++slot;
        return std::to_string(slot);
    }
    static void say(Visitor& who, const std::string& text) {
        who.say(who.town, MsgTag::kTagMessageEcho, zantalia::Echo{.userid = who.id, .text = text});
    }
    // What follows when one of the town says so.
    std::optional<std::string> hear(const std::string& text, int seconds, int from = 0) {
        mia.heard.clear();
        for (; seconds > 0; --seconds) {
            for (Visitor* one : {&mia, &tom}) say(*one, "I am here");  // else their lines are silent for too long
            step(1000);
            for (const Ref<Message>& one : std::exchange(mia.heard, {})) {
                if (one->getTag() != MsgTag::kTagMessageEcho) continue;
                const auto said = readRecord<zantalia::Echo>(*one);
                if ((!from || said.userid == from) && said.text.starts_with(text)) return said.text.substr(text.size());
            }
        }
        return std::nullopt;
    }

    Visitor tom{world, "his"};
};

TEST_F(DinerPeopleTest, GusLeavesAPlayerThePlateThatHeIsMakingAndServesWhomHeForgets) {
    constexpr int kGus = 96147;
    take(mia, "server");
    const std::string seat = take(tom, "seat");
    const auto food = hear("WearGloves:CounterItem:", 180, kGus);
    ASSERT_TRUE(food) << "he helps";
    say(mia, "CounterFoodItem:" + *food);
    EXPECT_FALSE(hear("ArrivedOrder:", 12, kGus));

    hear("I give up", 150);  // she does nothing more
    say(tom, "PlaceOrder:" + seat + ":Fries");
    EXPECT_TRUE(hear("ArrivedOrder:" + seat, 60, kGus));
}

TEST_F(DinerPeopleTest, WhoWaitsComplainsAboutWhoStandsIdleButNotAboutWhoHasOnlyJustCome) {
    world->accounts().change(world->person(mia.id)->account, [](Account& who) { who.facts.set("shifts", 1); });
    take(mia, "server");
    const auto order = hear("PlaceOrder:", 60);
    ASSERT_TRUE(order && hear("PlaceOrder:", 30)) << "she serves two at once";
    hear("nothing", 20);
    take(tom, "server");
    hear("nothing", 3);
    say(mia, "ArrivedOrder:" + order->substr(0, order->find(':')));
    const std::string aboutHim = "PenalizeServer:" + std::to_string(tom.id);
    EXPECT_FALSE(hear(aboutHim, 55));
    EXPECT_TRUE(hear(aboutHim, 60));
}

}  // namespace
}  // namespace localworld
