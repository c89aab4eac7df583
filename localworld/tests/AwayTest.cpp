#include "client/model/GroupInvite.h"
#include "client/model/RoomMessages.h"
#include "client/world/DanceMessages.h"
#include "localworld/tests/TownTest.h"

namespace localworld {
namespace {

using zantalia::DanceAction;
using zantalia::GroupNews;
using zantalia::SlotChange;
using zantalia::UserAction;

struct AwayTest : TownTest {
    // That she goes or comes, sits or stands.
    static bool tellsOf(const Message& news, int mia) {
        const MsgTag kind = news.getTag();
        if (kind == MsgTag::kTagMessagePeopleStatus) {
            const auto people = readRecord<zantalia::PeopleList>(news).people;
            return std::ranges::count(people->list, mia, &zantalia::PersonInfo::userid) == 0;
        }
        constexpr MsgTag kAbout[] = {
            MsgTag::kTagMessageMove, MsgTag::kTagMessageSlotChange, MsgTag::kTagMessageOnOffline};
        return std::ranges::count(kAbout, kind) && readRecord<AboutUser>(news).userid == mia;
    }
    // Mia sits, is in a group with Tom, and he has asked her for a duel, when her lines break, and he goes on talking.
    // What is left of it after that?
    std::string leftAfter(const std::function<void(Visitor& mia)>& happens) {
        constexpr int kSeat = 1;
        Visitor mia(world, "mia"), tom(world, "tom");
        welcome({&mia, &tom});
        mia.say(mia.town, MsgTag::kTagMessageSlotChange, SlotChange{.slot = kSeat, .fTake = true});
        tom.say(tom.info, MsgTag::kTagMessageInvite, zantalia::AskIntoGroup{mia.id, 1});
        const zantalia::GroupInvite invitation(mia.last<GroupNews>(MsgTag::kTagMessageInvite));
        mia.say(mia.info, MsgTag::kTagMessageJoinGroup, invitation.answer(true));
        tom.say(tom.town, MsgTag::kTagMessageDanceOffStatus, UserAction{mia.id, DanceAction::kAsk});
        step(1000);
        mia.loseLines();
        mia.heard.clear();
        tom.heard.clear();
        tom.chat("Are you");
        tom.chat("still here?");
        happens(mia);

        std::string left;
        for (const Ref<Message>& message : mia.heard) {
            if (message->getTag() != MsgTag::kTagMessageChat) continue;
            const auto line = readRecord<zantalia::RoomChat>(*message);
            if (line.userid == tom.id) left += line.text + " ";
        }
        const Person* person = world->person(mia.id);
        const Room* room = person ? person->room() : nullptr;
        if (room && room->slots()[kSeat] == mia.id) left += "seat ";
        if (person && person->fellows == 1) left += "group ";
        if (mia.town->isOpen())
            mia.say(mia.town, MsgTag::kTagMessageDanceOffStatus, UserAction{tom.id, DanceAction::kAccept});
        if (mia.last<UserAction>(MsgTag::kTagMessageDanceOffStatus).action == DanceAction::kStart) left += "duel ";
        return left +
               (std::ranges::any_of(tom.heard, [&](const auto& m) { return tellsOf(*m, mia.id); }) ? "seen" : "");
    }
};

TEST_F(AwayTest, WhoIsBackWithinHalfAMinuteWasNeverAway) {
    const struct {
        const char* what;
        std::function<void(Visitor& mia)> happens;
        const char* left;
    } cases[] = {
        {"back soon", [](Visitor& mia) { step(29000), mia.enter(); }, "Are you still here? seat group duel "},
        {"back late", [](Visitor& mia) { step(31000), mia.enter(); }, "seen"},
        {"back elsewhere", [](Visitor& mia) { mia.enter("cafe"), step(1000); }, "group seen"},
        {"only the room's line is back", [](Visitor& mia) { mia.enter(), mia.info->closed(), step(31000); },
         "Are you still here? seat group duel "},
        {"only the own line is back", [](Visitor& mia) { mia.enter(), mia.town->closed(), step(31000); },
         "Are you still here? group seen"},
        {"signed out", [](Visitor& mia) { mia.leave(), step(1000); }, "seen"},
        {"another program", [](Visitor& mia) { ++mia.program, mia.enter(), step(1000); }, "group seen"},
    };
    for (const auto& [what, happens, left] : cases) EXPECT_EQ(leftAfter(happens), left) << what;
}

// His phone leaves the Wi-Fi, and the world talks on to it until he is back, or has long been away.
TEST_F(AwayTest, WhatADeadLineSwallowedComesOnce) {
    const struct {
        const char* what;
        int dead;       // milliseconds
        bool fNoticed;  // then the world hears that the line broke
        bool fSays;     // or else the last moment before the break comes again
        int again;      // so often it comes back without hearing anything
        const char* heard;
    } cases[] = {
        {"for a moment", 200, false, true, 0, "1 whisper 2 3 "},
        {"until the program notices", 12000, false, true, 0, "1 whisper 2 3 "},
        {"until the world notices, too", 12000, true, true, 0, "1 whisper 2 3 "},
        {"the next lines are dead as well", 5000, false, true, 2, "1 whisper 2 3 "},
        {"through a tunnel", 70000, false, true, 0, "1 whisper 2 3 "},
        {"long in a tunnel", 140000, false, true, 0, "1 whisper 2 3 "},
        {"too long for the program", 200000, false, true, 0, "1 whisper "},
        {"the program doesn't say", 12000, true, false, 0, "1 3 "},
    };
    for (const auto& [what, dead, fNoticed, fSays, again, expected] : cases) {
        Visitor mia(world, "mia"), tom(world, "tom");
        welcome({&mia, &tom});
        mia.heard.clear();
        tom.chat("1");
        mia.fDeadLines = true;
        tom.chat("2");
        tom.say(tom.info, MsgTag::kTagMessageWhisperChat, zantalia::WhisperChat{.userid = mia.id, .text = "whisper"});
        step(dead);
        tom.chat("3");
        if (fNoticed) mia.loseLines();
        for (int i = 0; i < again; ++i) mia.enter(), step(1000);
        mia.fDeadLines = false;
        if (!fSays) mia.arrived[0] = mia.arrived[1] = 0;
        mia.enter();
        std::string heard;
        for (const Ref<Message>& message : mia.heard) {
            const bool fWhispers = message->getTag() == MsgTag::kTagMessageWhisperChat;
            if (!fWhispers && message->getTag() != MsgTag::kTagMessageChat) continue;
            const auto line = readRecord<zantalia::RoomChat>(*message);
            if (fWhispers || line.userid == tom.id) heard += line.text + " ";
        }
        EXPECT_EQ(heard, expected) << what;
    }
}

// Who whispers to somebody in a tunnel isn't told that nobody hears him.
TEST_F(AwayTest, WhatWasSaidToHimAloneWaitsForHim) {
    for (const bool fOtherDevice : {false, true}) {
        for (const int away : {20000, 45000, 3600000}) {
            Visitor mia(world, "mia"), tom(world, "tom");
            welcome({&mia, &tom});
            mia.loseLines();
            mia.heard.clear();
            tom.say(
                tom.info, MsgTag::kTagMessageWhisperChat, zantalia::WhisperChat{.userid = mia.id, .text = "The pier?"});
            mia.program += fOtherDevice;
            for (const int moment : {away, 45000}) {
                step(moment);
                mia.enter();
                step(10000);
                mia.loseLines();
            }
            EXPECT_EQ(std::ranges::count(mia.heard, MsgTag::kTagMessageWhisperChat, &Message::getTag), 1)
                << away << fOtherDevice;
        }
    }
}

// Both are on a computer that is closed for an hour, or in one page.
TEST_F(AwayTest, WhoSleepsAlongWithTheWorldIsStillThereWhenItWakes) {
    Visitor mia(world, "mia");
    welcome({&mia});
    step(40000);
    runtime::Clock::advance(1 * zantalia::kHours);
    step(1000);
    EXPECT_TRUE(mia.info->isOpen() && mia.town->isOpen());
    step(200000);
    EXPECT_FALSE(mia.info->isOpen() || mia.town->isOpen()) << "awake, it hears that a line is dead";
}

// His program begins anew, on a slow line, while a friend goes on whispering.
TEST_F(AwayTest, WhatIsWhisperedOnHisWayToTheRoomComesAfterWhatWaitedForHim) {
    for (const int away : {1000, 45000}) {
        Visitor mia(world, "mia"), tom(world, "tom");
        welcome({&mia, &tom});
        const auto whisper = [&](const char* text) {
            tom.say(tom.info, MsgTag::kTagMessageWhisperChat, zantalia::WhisperChat{.userid = mia.id, .text = text});
        };
        mia.loseLines();
        whisper("The pier?");
        step(away);
        ++mia.program;
        mia.arrived[0] = mia.arrived[1] = 0;
        mia.heard.clear();
        mia.beforeRoom = [&] { whisper("No, the café."); };
        mia.enter();
        whisper("Now!");
        std::string heard;
        for (const Ref<Message>& message : mia.heard) {
            if (message->getTag() == MsgTag::kTagMessageWhisperChat)
                heard += readRecord<zantalia::WhisperChat>(*message).text + " ";
        }
        EXPECT_EQ(heard, "The pier? No, the café. Now! ") << away;
    }
}

// Whether he has heard it, only his program knows. A new one doesn't.
TEST_F(AwayTest, WhatWasWhisperedBeforeTheLineBrokeIsHeardOnce) {
    enum Then { GoesOn, BeginsAnew, Ended };
    const struct {
        const char* what;
        bool fArrives;
        int until;           // the line closes, in milliseconds, or the world gives up a phone that sleeps
        Then then;           // the program
        bool fTaps = false;  // it comes after the whisper, but went out before
    } cases[] = {
        {"heard", true, 100, GoesOn},
        {"lost", false, 100, GoesOn},
        {"lost, while he was busy on a slow line", false, 100, GoesOn, true},
        {"heard, and the phone slept", true, 200000, GoesOn},
        {"lost, and the phone slept", false, 200000, GoesOn},
        {"heard, and the sleeping phone closed it", true, 20000, GoesOn},
        {"lost, and the sleeping phone closed it", false, 20000, GoesOn},
        {"heard, and he signed in anew", true, 3000, BeginsAnew},
        {"lost, and he signed in anew", false, 100, BeginsAnew},
        {"heard, and the program ended", true, 3000, Ended},
        {"lost with the program", false, 100, Ended},
    };
    for (const auto& [what, fArrives, until, then, fTaps] : cases) {
        for (const int away : {1000, 45000}) {
            Visitor mia(world, "mia"), tom(world, "tom");
            welcome({&mia, &tom});
            step(5000);
            mia.fDeadLines = !fArrives;
            const zantalia::WhisperChat whisper{.userid = mia.id, .text = "The pier?"};
            tom.say(tom.info, MsgTag::kTagMessageWhisperChat, whisper);
            mia.fDeadLines = true;
            if (fTaps) mia.say(mia.info, MsgTag::kTagMessageAlive, zantalia::Nothing());
            step(until);
            mia.loseLines();
            step(away);
            mia.fDeadLines = false;
            if (then != GoesOn) mia.arrived[0] = mia.arrived[1] = 0;
            if (then == Ended) ++mia.program;
            for (int i = 0; i < 3; ++i) mia.enter(), step(1000);
            EXPECT_EQ(std::ranges::count(mia.heard, MsgTag::kTagMessageWhisperChat, &Message::getTag), 1)
                << what << away;
        }
    }
}

// She leaves the desk, and goes on elsewhere, or at the desk again.
TEST_F(AwayTest, WhatWasWhisperedToAnEmptyChairIsHeardOnTheNextDevice) {
    constexpr int kAnEvening = 150;  // more than wait for whoever is away
    enum Then { StillOn, Asleep, AtTheDesk };
    const struct {
        const char* what;
        bool fAnswers;
        Then then;
        int heard;
    } cases[] = {
        {"the desktop is still on", false, StillOn, 1},           {"it has fallen asleep", false, Asleep, 1},
        {"it wakes up, and shows it still", false, AtTheDesk, 0}, {"she was there", true, StillOn, 0},
        {"she was there until it fell asleep", true, Asleep, 0},
    };
    for (const auto& [what, fAnswers, then, expected] : cases) {
        Visitor mia(world, "mia"), tom(world, "tom");
        welcome({&mia, &tom});
        const zantalia::WhisperChat whisper{.userid = mia.id, .text = "The pier?"};
        for (int i = 0; i < kAnEvening; ++i) tom.say(tom.info, MsgTag::kTagMessageWhisperChat, whisper);
        step(1000);
        mia.chat("Later!");
        step(5000);
        tom.say(tom.info, MsgTag::kTagMessageWhisperChat, whisper);
        world->tell(mia.id, *messageWith(MsgTag::kTagMessageReceivedGroupChat, GameChatNews{tom.id, "Or the café?"}));
        step(1000);
        if (fAnswers) mia.chat("Yes!");
        for (const Ref<Connection>& line : {mia.info, mia.town})
            mia.say(line, MsgTag::kTagMessageAlive, zantalia::Nothing());
        if (then != StillOn) step(200000);
        mia.heard.clear();
        if (then != AtTheDesk) ++mia.program, mia.arrived[0] = mia.arrived[1] = 0;
        for (int i = 0; i < 2; ++i) mia.enter(), step(1000);
        for (const MsgTag said : {MsgTag::kTagMessageWhisperChat, MsgTag::kTagMessageReceivedGroupChat})
            EXPECT_EQ(std::ranges::count(mia.heard, said, &Message::getTag), expected) << what;
    }
}

// On one device her brother signs her out, and plays, or closes her window.
TEST_F(AwayTest, WhatWasWhisperedToWhoLeftTheDeviceIsHeardOnceSheIsBack) {
    const struct {
        const char* what;
        int still, until;  // after she has said something, and then until she is signed out
        bool fSignedOut;
        int heard;
        int gap = 0;  // before that, without a network; her program comes back by itself
    } cases[] = {
        {"it lay on the sofa", 50000, 20000, true, 1},
        {"there, it went from one network to the next", 50000, 20000, true, 1, 5000},
        {"there, it had none for a while", 65000, 20000, true, 1, 40000},
        {"it had none for a moment, and she has read it", 5000, 5000, true, 0, 5000},
        {"a good night, and she goes", 5000, 5000, true, 0},
        {"a good night as she goes", 5000, 500, true, 1},
        {"it let her in by itself", 0, 5000, true, 1},
        {"her window is closed", 50000, 20000, false, 1},
        {"she closes it herself", 5000, 5000, false, 0},
    };
    for (const auto& [what, still, until, fSignedOut, expected, gap] : cases) {
        Visitor mia(world, "mia"), tom(world, "tom");
        welcome({&mia, &tom});
        step(5000);
        if (still) mia.chat("Good night!");
        step(still);
        tom.say(tom.info, MsgTag::kTagMessageWhisperChat, zantalia::WhisperChat{.userid = mia.id, .text = "The pier?"});
        step(until);
        if (gap) {
            mia.loseLines();
            step(gap);
            for (int i = 0; i < 2; ++i) mia.enter(), step(2000);
            mia.say(mia.info, MsgTag::kTagMessagePlayerActivity, UserAction{mia.id, 1});
        }
        mia.loseLines();
        fSignedOut ? world->signedOut(mia.id) : step(40000);
        mia.heard.clear();
        ++mia.program, mia.arrived[0] = mia.arrived[1] = 0;
        for (int i = 0; i < 2; ++i) mia.enter(), step(1000);
        EXPECT_EQ(std::ranges::count(mia.heard, MsgTag::kTagMessageWhisperChat, &Message::getTag), expected) << what;
        mia.loseLines();
        world->signedOut(mia.id);
    }
}

// On a bad line the page that signs her out comes before her last words.
TEST_F(AwayTest, GoodNightIsHeardFromWhoSignsOutAtOnce) {
    Visitor mia(world, "mia"), tom(world, "tom");
    welcome({&mia, &tom});
    world->signsOut(mia.id, runtime::Clock::now());
    step(2000);
    mia.chat("Good night!");
    mia.loseLines();
    step(200);
    EXPECT_EQ(tom.last<zantalia::RoomChat>(MsgTag::kTagMessageChat).text, "Good night!");
    EXPECT_FALSE(world->person(mia.id));
    // Back before her old lines have ended: she stays.
    mia.enter();
    world->signsOut(mia.id, runtime::Clock::now());
    mia.enter();
    step(12000);
    EXPECT_TRUE(world->person(mia.id));
    // Nothing more came: nobody waits for ever.
    world->signsOut(mia.id, runtime::Clock::now());
    step(12000);
    EXPECT_FALSE(world->person(mia.id));
}

// Her line stands still as she signs out.
TEST_F(AwayTest, WhatDidNotReachWhoSignsOutIsHeardOnceSheIsBack) {
    Visitor mia(world, "mia"), tom(world, "tom");
    welcome({&mia, &tom});
    const auto whisper = [&](const char* text) {
        tom.say(tom.info, MsgTag::kTagMessageWhisperChat, zantalia::WhisperChat{.userid = mia.id, .text = text});
        step(3000);
    };
    step(5000);
    mia.chat("Good night!");
    whisper("Already?");
    mia.fDeadLines = true;
    whisper("Tomorrow at nine?");
    mia.page("logout", {{"heard", std::to_string(mia.arrived[0])}});
    mia.loseLines();
    step(200);
    EXPECT_FALSE(world->person(mia.id));
    mia.fDeadLines = false;
    mia.heard.clear();
    ++mia.program, mia.arrived[0] = mia.arrived[1] = 0;
    mia.signIn(mia.id);
    mia.enter();
    EXPECT_EQ(std::ranges::count(mia.heard, MsgTag::kTagMessageWhisperChat, &Message::getTag), 1);
    EXPECT_EQ(mia.last<zantalia::WhisperChat>(MsgTag::kTagMessageWhisperChat).text, "Tomorrow at nine?");
}

// Her friend's program has her still: she comes back before it hears that she was gone.
TEST_F(AwayTest, WhoGoesOnOnTheNextDeviceIsSeenAwake) {
    Visitor mia(world, "mia"), tom(world, "tom");
    welcome({&mia, &tom});
    mia.say(mia.town, MsgTag::kTagMessagePlayerActivity, UserAction{mia.id, 3});
    world->person(mia.id)->setAway(true);
    ++mia.program;
    mia.enter();
    step(5000);
    const auto people = tom.last<zantalia::PeopleList>(MsgTag::kTagMessagePeopleStatus).people;
    const auto seen = std::ranges::find(people->list, mia.id, &zantalia::PersonInfo::userid);
    ASSERT_NE(seen, people->list.end());
    EXPECT_EQ(seen->activity, 1);
    EXPECT_EQ(seen->fAway, false);
}

// Tom has closed his home meanwhile. Who is in it stays there, and who was long away doesn't come back.
TEST_F(AwayTest, WhoseProgramBeginsAnewNeedsNoOpenDoor) {
    for (const auto& [away, fStays] : {std::pair(5000, true), {60000, false}}) {
        Visitor mia(world, "mia"), tom(world, "tom");
        welcome({&mia, &tom});
        mia.enter("condos/condo1", tom.id);
        account(tom).setRight(Setting::kPermissionEnterCondo, Setting::kAccessNone);
        mia.beginAnew();
        step(away);
        mia.enter("condos/condo1", tom.id);
        EXPECT_EQ(world->person(mia.id)->room()->owner() == tom.id, fStays) << away;
    }
}

TEST_F(AwayTest, WhoIsBlockedWhileHisProgramBeginsAnewStaysOut) {
    Visitor mia(world, "mia"), tom(world, "tom");
    welcome({&mia, &tom});
    mia.enter("condos/condo1", tom.id);
    mia.beginAnew();
    mia.beforeRoom = [&] { tom.say(tom.info, MsgTag::kTagMessageBlockRequest, UserStatus{mia.id, true}); };
    mia.enter("condos/condo1", tom.id);
    EXPECT_NE(world->person(mia.id)->room()->owner(), tom.id);
}

// Their programs take whoever moves for awake, and his breathes whenever somebody comes in.
TEST_F(AwayTest, WhoSleepsIsSeenAsleepByWhoComesIn) {
    Visitor mia(world, "mia"), tom(world, "tom");
    welcome({&mia, &tom});
    world->person(mia.id)->setAway(true);
    tom.heard.clear();
    mia.say(mia.town, MsgTag::kTagMessageStartAnimation, zantalia::StartAnimation{mia.id, "idle_breathe", "idle0"});
    EXPECT_EQ(tom.heard.back()->getTag(), MsgTag::kTagMessageAFK);
    EXPECT_TRUE(world->person(mia.id)->isAway());
}

// Only the room's line comes back. He hears the last of it some day, or never.
TEST_F(AwayTest, WhatWaitsForHimGrowsNoFurther) {
    constexpr int kMost = 100;
    Visitor mia(world, "mia"), tom(world, "tom");
    welcome({&mia, &tom});
    mia.info->closed();
    step(40000);
    for (int i = 1; i <= 2 * kMost; ++i) {
        const zantalia::WhisperChat line{.userid = mia.id, .text = std::to_string(i)};
        tom.say(tom.info, MsgTag::kTagMessageWhisperChat, line);
    }
    mia.heard.clear();
    mia.enter();
    EXPECT_EQ(std::ranges::count(mia.heard, MsgTag::kTagMessageWhisperChat, &Message::getTag), kMost);
    EXPECT_EQ(mia.last<zantalia::WhisperChat>(MsgTag::kTagMessageWhisperChat).text, std::to_string(2 * kMost));
}

// So his program knows what it has to say again.
TEST_F(AwayTest, WhoComesBackHearsWhatArrivedLast) {
    Visitor mia(world, "mia");
    welcome({&mia});
    const auto last = [&mia] { return mia.last<Welcome>(MsgTag::kTagMessageAcceptedConnection).last; };
    for (const int away : {1000, 31000}) {
        step(1000);
        const auto line = messageWith(MsgTag::kTagMessageChat, zantalia::RoomChat{mia.id, "Here I am", {}});
        mia.say(mia.town, *line);
        mia.loseLines();
        mia.say(mia.town, MsgTag::kTagMessageChat, zantalia::RoomChat{mia.id, "Still there?", {}});
        step(away);
        mia.enter();
        EXPECT_EQ(last(), line->getHeader().getMessageID()) << away;
    }
    ++mia.program;
    mia.enter();
    EXPECT_EQ(last(), std::nullopt);
}

// A phone has ended his program, and the next one has something to say again. It may not hear the first reply.
TEST_F(AwayTest, TheNextProgramHearsWhatArrivedFromTheOneThatEnded) {
    for (const bool fElsewhere : {false, true}) {
        Visitor mia(world, "mia");
        welcome({&mia});
        const auto line = messageWith(MsgTag::kTagMessageSetEmailing, zantalia::SetEmailing(true));
        mia.say(mia.info, *line);
        const int ended = mia.program;
        if (fElsewhere) ++mia.program, mia.enter();
        ++mia.program;
        const auto lastOf = [&](int before) {
            mia.heard.clear();
            mia.say(
                mia.info = mia.open(), MsgTag::kTagMessageInitializeConnection,
                zantalia::Handshake{
                    .program = Long::fromInt(mia.program), .session = mia.session, .before = Long::fromInt(before)});
            return mia.last<Welcome>(MsgTag::kTagMessageAcceptedConnection).last;
        };
        const auto expected = fElsewhere ? std::nullopt : std::optional(line->getHeader().getMessageID());
        EXPECT_EQ(lastOf(ended), expected);
        EXPECT_EQ(lastOf(ended), expected) << "asked again";
        EXPECT_EQ(lastOf(0), 0) << "of its own, nothing yet";
    }
}

// Else his program would show her on that way for as long as he was away.
TEST_F(AwayTest, WhoComesBackHearsOnlyOfTheLastWalkAndOfNoDive) {
    Visitor mia(world, "mia"), tom(world, "tom");
    welcome({&mia, &tom});
    mia.loseLines();
    mia.heard.clear();
    for (const std::int16_t x : {100, 300, 200}) {
        tom.say(tom.town, MsgTag::kTagMessageMoveRequest, zantalia::WalkRequest{{{x, 50, 0, 1000}}});
    }
    tom.say(tom.town, MsgTag::kTagMessageStartAnimation, zantalia::StartAnimation{tom.id, "i/dive_flip"});
    step(20000);
    mia.enter();
    std::vector<int> told;
    for (const Ref<Message>& news : mia.heard) {
        const bool fMoves = news->getTag() == MsgTag::kTagMessageStartAnimation;
        EXPECT_FALSE(fMoves && readRecord<AboutUser>(*news).userid == tom.id);
        if (news->getTag() != MsgTag::kTagMessageMove) continue;
        const auto walk = readRecord<zantalia::MoveNews>(*news);
        if (walk.userid != tom.id) continue;
        told.push_back(walk.to.x);
        EXPECT_GE(walk.time, walk.duration) << "he is there";
    }
    EXPECT_EQ(told, std::vector{200});
}

// With a reason told, the program would sign him out.
TEST_F(AwayTest, WhosePhoneSleptFindsTheLineClosedAndComesBack) {
    Visitor mia(world, "mia");
    welcome({&mia});
    step(150000);
    EXPECT_TRUE(world->person(mia.id)) << "without a network she would still try to come back";
    step(50000);
    EXPECT_EQ(mia.closes, 2);
    EXPECT_FALSE(mia.last(MsgTag::kTagMessageError));
    EXPECT_FALSE(world->person(mia.id));
    mia.enter();
    EXPECT_TRUE(world->person(mia.id)->room());
}

// The world keeps no more of it than he could hear at once.
TEST_F(AwayTest, WhoMissedTooMuchInThatMomentBeginsAnew) {
    Visitor mia(world, "mia"), tom(world, "tom");
    welcome({&mia, &tom});
    for (const int news : {3, 20}) {
        const Ref<Message> move = messageWith(MsgTag::kTagMessageStartAnimation, AboutUser{tom.id});
        move->getBody().addString(Tag::kTagText, std::string(45000, 'x'));
        mia.loseLines();
        mia.heard.clear();
        for (int i = 0; i < news; ++i) tom.say(tom.town, *move);
        mia.enter();
        EXPECT_TRUE(world->person(mia.id)->room());
        EXPECT_EQ(
            std::ranges::count(mia.heard, MsgTag::kTagMessageStartAnimation, &Message::getTag), news == 3 ? 3 : 0);
        step(10000);
    }
}

}  // namespace
}  // namespace localworld
