#include "client/account/AccountMessages.h"
#include "client/model/GroupInvite.h"
#include "client/roomgames/jobs/JobMessages.h"
#include "client/world/DanceMessages.h"
#include "localworld/Dates.h"
#include "localworld/Inhabitants.h"
#include "localworld/tests/TownTest.h"

namespace localworld {
namespace {

using zantalia::DanceAction;

// Two have begun something, and one of them goes.
struct CompanyTest : TownTest {
    CompanyTest() { welcome({&mia, &tom, &noah}); }

    static constexpr int kMarlo = 97001;
    static void go(Visitor& who) { who.say(who.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = "cafe"}); }
    void volunteer(Visitor& helper) {
        world->accounts().change(account(helper), [](Account& changed) { changed.level = kVolunteerFrom; });
        helper.ask(MsgTag::kTagMessageBecomeVolunteer, zantalia::Nothing());
        helper.say(helper.info, MsgTag::kTagMessagePlayerOfferingHelp, PlayerOfferingHelp{true});
    }

    Visitor mia{world, "hers"}, tom{world, "his"}, noah{world, "another"};
};

TEST_F(CompanyTest, WhoDancesOrWaitsForOneWhoLeavesTheRoomIsFreeForTheNext) {
    const auto say = [](Visitor& from, const Visitor& to, int action) {
        from.say(from.town, MsgTag::kTagMessageDanceOffStatus, UserAction{to.id, action});
    };
    const auto heard = [](const Visitor& who) {
        return who.last<UserAction>(MsgTag::kTagMessageDanceOffStatus).action;
    };
    say(mia, tom, DanceAction::kAsk);
    say(tom, mia, DanceAction::kAccept);
    ASSERT_EQ(heard(tom), DanceAction::kStart);
    go(mia);
    EXPECT_EQ(heard(tom), DanceAction::kEnd);
    say(noah, tom, DanceAction::kAsk);
    EXPECT_EQ(heard(tom), DanceAction::kAsk);
    go(tom);
    EXPECT_EQ(heard(noah), DanceAction::kRefuse) << "he waits no longer";
}

TEST_F(CompanyTest, TheFirstDanceOffsWonOnADayBringExperience) {
    mia.say(mia.town, MsgTag::kTagMessageDanceOffStatus, UserAction{tom.id, DanceAction::kAsk});
    tom.say(tom.town, MsgTag::kTagMessageDanceOffStatus, UserAction{mia.id, DanceAction::kAccept});
    const auto dance = [&](Visitor& who, const char* color) {
        for (const Owned& thing : world->accounts().owned(who.id)) {
            if (thing.item->type != color) continue;
            return who.say(who.town, MsgTag::kTagMessageDanceOffMove, DanceOffMove{.itemid = thing.item->id});
        }
    };
    for (int round = 0; round < 12; ++round) {
        mia.heard.clear();
        round & 2 ? dance(tom, "g") : dance(mia, "r");
        EXPECT_FALSE(mia.last(MsgTag::kTagMessageDanceOffResult)) << "the other one has yet to choose";
        round & 2 ? dance(mia, "r") : dance(tom, "g");
        for (const auto& move : mia.last<zantalia::DanceResult>(MsgTag::kTagMessageDanceOffResult).moves) {
            EXPECT_EQ(move.reward, move.userid == mia.id && round < 10 ? 5 : 0);
        }
    }
    EXPECT_EQ(account(mia).experience, 50);
}

TEST_F(CompanyTest, WhoseTownspersonIsFetchedAwayFromADanceIsFreeForTheNext) {
    constexpr int kTilly = 96146;
    mia.say(mia.town, MsgTag::kTagMessageDanceOffStatus, UserAction{kTilly, DanceAction::kAsk});
    step(2000);
    const auto heard = [](const Visitor& who) { return who.last<UserAction>(MsgTag::kTagMessageDanceOffStatus); };
    ASSERT_EQ(heard(mia).action, DanceAction::kStart);
    const Ref<Room> cafe = world->room("cafe");
    EXPECT_FALSE(world->inhabitants().goOut(kTilly, cafe, runtime::Clock::now() + kMinutes)) << "she has to do";
    go(noah);
    ASSERT_TRUE(world->inhabitants().follow(kTilly, *world->person(noah.id))) << "he has asked her along";
    mia.say(mia.town, MsgTag::kTagMessageDanceOffStatus, UserAction{tom.id, DanceAction::kAsk});
    tom.say(tom.town, MsgTag::kTagMessageDanceOffStatus, UserAction{mia.id, DanceAction::kAccept});
    EXPECT_EQ(heard(mia).userid, tom.id);
    EXPECT_EQ(heard(mia).action, DanceAction::kStart) << "or she waits for him, and he reads that she asks no more";
}

TEST_F(CompanyTest, WhoIsFlaggedByThreeComesBackElsewhereAndWhoIsBlockedLeavesTheGroup) {
    Visitor eve{world, "hers, too"};
    eve.signIn();
    eve.enter();
    tom.say(tom.info, MsgTag::kTagMessageInvite, zantalia::AskIntoGroup{eve.id, 1});
    eve.say(eve.info, MsgTag::kTagMessageJoinGroup,
            zantalia::GroupInvite(eve.last<zantalia::GroupNews>(MsgTag::kTagMessageInvite)).answer(true));
    ASSERT_EQ(tom.last<zantalia::GroupMembers>(MsgTag::kTagMessageGroup).people.size(), 2u);
    tom.say(tom.info, MsgTag::kTagMessageBlockRequest, UserStatus{eve.id, true});
    EXPECT_TRUE(eve.last(MsgTag::kTagMessageLeaveGroup));
    EXPECT_EQ(tom.last<zantalia::GroupMembers>(MsgTag::kTagMessageGroup).people.size(), 0u);

    const auto roomOf = [&](const Visitor& who) {
        const Room* room = world->person(who.id)->room();
        return room ? room->path() : "";
    };
    const std::string street = world->firstRoom();
    for (Visitor* who : {&tom, &noah, &eve}) {
        EXPECT_EQ(roomOf(mia), street);
        who->say(who->town, MsgTag::kTagMessageBootFlag, AboutUser{mia.id});
    }
    EXPECT_EQ(roomOf(mia), "") << "at once";
    mia.enter();
    const std::string next = roomOf(mia);
    EXPECT_NE(next, street);
    for (Visitor* who : {&tom, &noah, &eve}) {
        who->enter(next);
        who->say(who->town, MsgTag::kTagMessageBootFlag, AboutUser{mia.id});
    }
    mia.enter();
    EXPECT_TRUE(roomOf(mia) != street && roomOf(mia) != next) << roomOf(mia);
    mia.enter("cafe");
    mia.enter();
    EXPECT_EQ(roomOf(mia), "cafe") << "nobody leaves his place for a shut door";
    step(31 * 60000);
    mia.enter();
    EXPECT_EQ(roomOf(mia), street);
    for (Visitor* who : {&mia, &tom, &noah, &eve}) who->enter("condos/condo1", mia.id);
    for (Visitor* who : {&tom, &noah, &eve}) who->say(who->town, MsgTag::kTagMessageBootFlag, AboutUser{mia.id});
    EXPECT_EQ(roomOf(mia), "condos/condo1") << "it is her home";
}

TEST_F(CompanyTest, ThreeGuestsOfOnePhoneSendNobodyAway) {
    Visitor one{world, "one"}, two{world, "two"}, three{world, "three"};
    for (Visitor* guest : {&one, &two, &three}) {
        guest->from = "192.168.1.7";
        welcome({guest});
    }
    for (Visitor* who : {&one, &two, &three, &tom, &noah}) {
        EXPECT_TRUE(world->person(mia.id)->room());
        who->say(who->town, MsgTag::kTagMessageBootFlag, AboutUser{mia.id});
    }
    EXPECT_FALSE(world->person(mia.id)->room());
}

TEST_F(CompanyTest, NobodyClearsTheTownByHisFlags) {
    constexpr int kADay = 10;
    const auto flag = [&] {
        go(mia);
        mia.say(mia.town, MsgTag::kTagMessageChangeRoom, RoomWish{.room = world->firstRoom()});
        tom.say(tom.town, MsgTag::kTagMessageBootFlag, AboutUser{mia.id});
        return !tom.last(MsgTag::kTagMessageBootFlag);
    };
    for (int i = 0; i < kADay; ++i) EXPECT_TRUE(flag());
    EXPECT_FALSE(flag());
    const auto refusal = tom.last<zantalia::BootFlagReply>(MsgTag::kTagMessageBootFlag);
    EXPECT_TRUE(!refusal.fStatus && refusal.fromPlayer == tom.id) << "his program tells him";
}

TEST_F(CompanyTest, WhomNewcomersLookForGoesAwayWithNobody) {
    constexpr int kTilly = 96146;
    const auto comes = [&](int who) {
        tom.say(tom.info, MsgTag::kTagMessageInvite, zantalia::AskIntoGroup{who, 1});
        step(3000);
        return tom.last<zantalia::GroupMembers>(MsgTag::kTagMessageGroup).people.size() == 2;
    };
    EXPECT_FALSE(comes(kMarlo));
    EXPECT_TRUE(comes(kTilly));
}

TEST_F(CompanyTest, WhoComesAlongIsBesideHimWhereverHeGoes) {
    constexpr int kTilly = 96146;
    tom.say(tom.info, MsgTag::kTagMessageInvite, zantalia::AskIntoGroup{kTilly, 1});
    step(3000);
    const auto away = [&] {
        const Person &tilly = *world->person(kTilly), &player = *world->person(tom.id);
        return tilly.room() == player.room() ? tilly.destination().distance(player.destination()) : 10000;
    };
    for (const char* place : {"tailor", "districts/soho/exterior", "districts/wonderland/exterior"}) {
        tom.enter(place);
        EXPECT_LE(away(), 1000) << place;
        for (const double x : {2400, -2200}) {
            world->person(tom.id)->walk({x, 300});
            step(12000);
            EXPECT_LE(away(), 1000) << place << " " << x;
        }
    }
    ++tom.program;
    tom.beforeRoom = [] { step(5000); };
    tom.enter("districts/wonderland/exterior");
    step(12000);
    EXPECT_LE(away(), 1000) << "also when his program begins anew";
}

TEST_F(CompanyTest, NobodyStopsInAChairOrBeforeWhoComesIn) {
    const Ref<Room> shop = world->room("tailor");
    for (int who : {96140, 96141, 96143, 96144}) {
        ASSERT_TRUE(world->inhabitants().goOut(who, shop, runtime::Clock::now() + kMinutes));
        const Spot at = world->person(who)->at();
        const auto isNear = [&](const Spot& other) {
            return std::abs(at.x - other.x) < 180 && std::abs(at.y - other.y) < 400;
        };
        for (const RoomPlan::Slot& slot : shop->plan().slots) EXPECT_FALSE(slot.type == "seat" && isNear(slot.at));
        for (const RoomPlan::Entry& entry : shop->plan().entries) EXPECT_FALSE(isNear(entry.area.corner));
    }
}

TEST_F(CompanyTest, WhoeverIsAskedAlongAtTheBarStaysThereAsLong) {
    constexpr int kBea = 96150;
    const Ref<Room> bar = world->room("districts/pier/shipwreck");
    tom.enter(bar->path());
    step(5000);
    const auto isGuest = [](const Ref<Person>& one) { return !one->fPlayer && one->id() != kBea; };
    const auto guest = std::ranges::find_if(bar->people(), isGuest);
    ASSERT_NE(guest, bar->people().end());
    const int asked = (*guest)->id();
    tom.say(tom.info, MsgTag::kTagMessageInvite, zantalia::AskIntoGroup{asked, 1});
    tom.say(tom.town, MsgTag::kTagMessageSlotChange, zantalia::SlotChange{.slot = 0, .fTake = true});
    for (int i = 0; i < 18; ++i) {
        tom.say(tom.town, MsgTag::kTagMessageEcho, zantalia::Echo{.userid = tom.id});  // else his line is silent
        step(10000);
        ASSERT_TRUE(bar->person(asked)) << "he has had his drink";
    }
    EXPECT_EQ(world->person(tom.id)->fellows, 1);
}

// Where he lives, too: there he isn't out.
TEST_F(CompanyTest, NobodyIsFetchedAwayFromAPlayerToWorkOrToEat) {
    constexpr int kJuno = 96142, kHedda = 96144, kGus = 96147;
    const struct {
        int who;
        bool fDances;
        const char* needs;
    } cases[] = {{kJuno, true, "districts/boardwalk/starlight_lounge"},
                 {kJuno, false, "districts/boardwalk/starlight_lounge"},
                 {kGus, false, "districts/electric_avenue/vinyl"},
                 {kHedda, false, "cafe"}};
    for (const auto& [who, fDances, needs] : cases) {
        const Ref<Room> home(world->person(who)->room());
        tom.enter(home->path());
        if (fDances) {
            tom.say(tom.town, MsgTag::kTagMessageDanceOffStatus, UserAction{who, DanceAction::kAsk});
        } else {
            tom.say(tom.info, MsgTag::kTagMessageInvite, zantalia::AskIntoGroup{who, 1});
        }
        step(3000);
        ASSERT_EQ(world->person(who)->fellows, fDances ? 0 : 1);
        mia.enter(needs);
        for (int i = 0; i < 12; ++i) {
            for (Visitor* one : {&tom, &mia}) one->chat("I am here.");  // else their lines are silent for too long
            step(8000);
        }
        EXPECT_EQ(world->person(who)->room(), home.get()) << who << (fDances ? " dances" : " has company");
        EXPECT_GT(world->room(needs)->people().size(), 1u) << "others come";
        tom.say(tom.info, MsgTag::kTagMessageLeaveGroup, zantalia::Nothing());
        EXPECT_EQ(world->person(who)->fellows, 0) << "he is free again";
        for (Visitor* one : {&tom, &mia}) one->enter();
    }
}

TEST_F(CompanyTest, TwoWhoServeInTheDinerLeaveGuestsToTheBar) {
    const auto work = [&](Visitor& who, const char* place, const char* job) {
        who.enter(place);
        const Person& person = *world->person(who.id);
        const auto& slots = person.room()->plan().slots;
        int slot = 0;
        while (slots[std::size_t(slot)].type != job || !person.room()->takeSlot(slot, person)) ++slot;
    };
    const auto wait = [&](int seconds) {
        for (; seconds > 0; seconds -= 10) {
            for (Visitor* one : {&tom, &noah, &mia}) one->chat("I am here.");
            step(10000);
        }
    };
    constexpr char kDiner[] = "districts/electric_avenue/vinyl", kBar[] = "districts/pier/shipwreck";
    for (Visitor* one : {&tom, &noah}) work(*one, kDiner, "server");
    wait(90);
    EXPECT_GE(world->room(kDiner)->people().size(), 9u);
    work(mia, kBar, "waiter");
    wait(600);  // nobody brings anything: the guests of the diner go home
    EXPECT_GE(world->room(kBar)->people().size(), 5u);
}

TEST_F(CompanyTest, InTheBakeryAllHaveTheirCakesBeforeTheLastOneGivesUp) {
    Visitor ann{world, "hers too"}, ben{world, "his too"}, kim{world, "the sixth"};
    welcome({&ann, &ben, &kim});
    const std::initializer_list<Visitor*> company{&mia, &tom, &noah, &ann, &ben, &kim};
    for (Visitor* one : company) one->enter("districts/wonderland/vira_varur_int");
    for (Visitor* one : company) {
        one->say(one->town, MsgTag::kTagMessageEcho, zantalia::Echo{.userid = one->id, .text = "PlaceOrder:Fish:red"});
    }
    step(zantalia::kWaitsForCake);
    for (Visitor* one : company) {
        const auto isHis = [&](const Ref<Message>& news) {
            return news->getTag() == MsgTag::kTagMessageEcho &&
                   readRecord<zantalia::Echo>(*news).text == "OrderDelivered:" + std::to_string(one->id);
        };
        EXPECT_EQ(std::ranges::count_if(mia.heard, isHis), 1) << "visitor " << one->id;
    }
}

TEST_F(CompanyTest, WhoAsksIsAnsweredWhateverTheVolunteersDo) {
    const auto look = [&] { tom.ask(MsgTag::kTagMessageICanHelp, zantalia::Nothing()); };
    const auto call = [&] { mia.leave(), step(60000), mia.enter(); };
    const struct {
        const char* what;
        std::function<void()> happens;
    } cases[] = {{"nobody looks at it", [] {}},
                 {"one looks and says nothing", look},
                 {"she is called away", call},
                 {"she is called away while he looks", [&] { look(), call(); }}};
    for (const auto& [what, happens] : cases) {
        tom.enter();  // whose program says nothing by itself
        volunteer(tom);
        mia.ask(MsgTag::kTagMessageHelpMe, HelpQuestion{"Where do I sleep?"});
        EXPECT_EQ(mia.last<HelpMeReply>(MsgTag::kTagMessageHelpMe).helper, tom.id) << what;
        happens();
        mia.heard.clear();
        step(70000);
        EXPECT_EQ(mia.last<zantalia::WhisperChat>(MsgTag::kTagMessageWhisperChat).userid, kMarlo) << what;
    }
}

TEST_F(CompanyTest, AQuestionThatItsHelperLeavesOpenGoesToTheNextOne) {
    const auto block = [&](int whom, bool fBlock) {
        mia.say(mia.info, MsgTag::kTagMessageBlockRequest, UserStatus{whom, fBlock});
    };
    for (Visitor* helper : {&tom, &noah}) volunteer(*helper);
    const auto take = [](Visitor& helper) {
        return helper.answer<ICanHelpReply>(MsgTag::kTagMessageICanHelp, zantalia::Nothing()).help;
    };
    const auto marlo = [&] {
        step(10000);
        return mia.last<zantalia::WhisperChat>(MsgTag::kTagMessageWhisperChat).userid == kMarlo;
    };
    // She hears nobody else.
    mia.say(mia.info, MsgTag::kTagMessageSetUserRights,
            UserRightsWish{.change = RightChange{Setting::kPermissionChatLevel, 1}});
    mia.ask(MsgTag::kTagMessageHelpMe, HelpQuestion{"Where do I sleep?"});
    EXPECT_EQ(take(tom), "Where do I sleep?");
    EXPECT_EQ(take(noah), "");
    tom.say(tom.info, MsgTag::kTagMessageFinishHelping, FinishHelping{tom.id, mia.id, false});
    EXPECT_EQ(take(noah), "Where do I sleep?");
    EXPECT_FALSE(marlo());
    noah.say(noah.info, MsgTag::kTagMessageWhisperChat, zantalia::WhisperChat{.userid = mia.id, .text = "At home."});
    EXPECT_EQ(mia.last<zantalia::WhisperChat>(MsgTag::kTagMessageWhisperChat).userid, noah.id);
    noah.leave();
    EXPECT_EQ(mia.last<zantalia::FinishHelpingReply>(MsgTag::kTagMessageFinishHelping).helper, noah.id);
    noah.heard.clear();
    noah.enter();
    EXPECT_EQ(noah.last<zantalia::FinishHelpingReply>(MsgTag::kTagMessageFinishHelping).userid, mia.id)
        << "his screen still shows her";
    noah.leave();

    const auto ask = [&] {
        mia.ask(MsgTag::kTagMessageHelpMe, HelpQuestion{"And where is that?"});
        return mia.last<HelpMeReply>(MsgTag::kTagMessageHelpMe).helper;
    };
    block(kMarlo, true);
    EXPECT_EQ(ask(), tom.id);
    EXPECT_EQ(take(tom), "And where is that?");
    block(tom.id, true);
    EXPECT_EQ(ask(), 0) << "there is nobody whom she wants";
    EXPECT_EQ(take(tom), "");
    block(kMarlo, false);
    EXPECT_EQ(ask(), kMarlo);
    EXPECT_TRUE(marlo());
    const std::string said = mia.last<zantalia::WhisperChat>(MsgTag::kTagMessageWhisperChat).text;
    EXPECT_NE(said.find("Help pages"), said.npos) << "what he doesn't know himself: " << said;

    // Who is blocked while he helps is out of it, and who is ready may be away from his screen.
    block(tom.id, false);
    EXPECT_EQ(ask(), tom.id);
    EXPECT_EQ(take(tom), "And where is that?");
    tom.say(tom.info, MsgTag::kTagMessageWhisperChat, zantalia::WhisperChat{.userid = mia.id, .text = "Guess."});
    EXPECT_EQ(mia.last<zantalia::WhisperChat>(MsgTag::kTagMessageWhisperChat).userid, tom.id);
    // When he answers the next one, his program ends the help before.
    noah.enter();
    noah.say(noah.info, MsgTag::kTagMessageSetUserRights,
             UserRightsWish{.change = RightChange{Setting::kPermissionChatLevel, 1}});
    noah.ask(MsgTag::kTagMessageHelpMe, HelpQuestion{"Who sings?"});
    EXPECT_EQ(take(tom), "Who sings?");
    tom.say(tom.info, MsgTag::kTagMessageFinishHelping, FinishHelping{tom.id, mia.id, true});
    tom.say(tom.info, MsgTag::kTagMessageWhisperChat, zantalia::WhisperChat{.userid = noah.id, .text = "I do."});
    EXPECT_EQ(noah.last<zantalia::WhisperChat>(MsgTag::kTagMessageWhisperChat).text, "I do.");
    block(tom.id, true);
    tom.say(tom.info, MsgTag::kTagMessageWhisperChat, zantalia::WhisperChat{.userid = mia.id, .text = "Ha!"});
    EXPECT_EQ(mia.last<zantalia::WhisperChat>(MsgTag::kTagMessageWhisperChat).text, "Guess.");
    block(tom.id, false);
    EXPECT_EQ(ask(), tom.id);
    EXPECT_FALSE(marlo());
    step(60000);
    EXPECT_TRUE(marlo());
    EXPECT_EQ(take(tom), "");
}

struct SisterCompanyTest : TownTest {
    SisterCompanyTest() : TownTest(World::Town::Dazmora) {}
};

TEST_F(SisterCompanyTest, WhoReceivesNewcomersIsNotFetchedToWork) {
    constexpr int kJuno = 96142, kHedda = 96144, kNoor = 96148;
    Visitor mia{world, "hers"};
    mia.signIn();
    mia.enter("cafe");
    for (int who : {kJuno, kHedda}) ASSERT_TRUE(world->inhabitants().follow(who, *world->person(mia.id)));
    mia.enter("districts/boardwalk/starlight_lounge");
    EXPECT_EQ(world->person(kNoor)->room()->path(), world->firstRoom());
}

}  // namespace
}  // namespace localworld
