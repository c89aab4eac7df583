/*
 * Plays through the music rooms with the player's client and a second visitor, Ben, on one town
 * server. Each test taps things or lets Ben speak, passes time with step(), which counts
 * milliseconds, and then looks at slots, worn clothes or what Ben heard. An instrument is a slot
 * with a number, and holderOf() gives the id of whoever has it or 0, so what a player holds and
 * what he wears are checked apart.
 */
#include "client/avatar/Animation3D.h"
#include "client/avatar/Person.h"
#include "client/core/web/SystemLink.h"
#include "client/roomgames/jobs/tests/JobFixture.h"
#include "localworld/Catalogue.h"
#include "localworld/answers/Clothes.h"

namespace zantalia {
namespace {

struct MusicTest : JobFixture {};

TEST_F(MusicTest, ABandPlaysTogetherAndTheDrummerStaysAtHisDrums) {
    // Keeps just the latest "setsleep" link, so the two checks below see the state at their moment
    // and no history.
    std::string sleep;
    SystemLink::addHandler({world, [&sleep](const std::string& link, const SystemLink::Parameter&) {
                                if (link.starts_with("setsleep")) sleep = link;
                                return false;
                            }});
    meetIn("districts/electric_avenue/garage");
    benTakes(slotOf("redguitar"));
    benSays("pickUpInstrument:redguitar");
    EXPECT_TRUE(wears(ben.id, "clothes/guitar_red_001"));
    tap("drums");
    step(8000);
    const int drums = slotOf("drum");
    EXPECT_EQ(holderOf(drums), me);
    EXPECT_EQ(benHeard("pickUpInstrument:drum"), 1);
    tap("row1");
    EXPECT_EQ(benHeard("PlaySound:garage.drum.2"), 1);
    EXPECT_EQ(sleep, "setsleep?enabled=false") << "he is paid by the minute, and his phone would go dark";
    // Drums stand on the floor: walking off must free their slot, while Ben's guitar stays his.
    world->getMe()->walkMeTo({-200, 400});
    step(1000);
    EXPECT_EQ(holderOf(drums), 0);
    EXPECT_EQ(sleep, "setsleep?enabled=true");
    EXPECT_EQ(holderOf(slotOf("redguitar")), ben.id);
}

TEST_F(MusicTest, WhoeverComesHearsWhoPlaysAlready) {
    arrive();
    // The loop ends as soon as the server has the player out of the plaza, while his client has no
    // room yet. Ben plays in that gap, so the player can learn of the sound only by what he is
    // told on arrival.
    world->requestRoom("districts/electric_avenue/garage");
    while (hall().path() == kPlaza) step(50);
    ASSERT_TRUE(ben.signIn());
    ben.enter("districts/electric_avenue/garage");
    benTakes(slotOf("redguitar"));
    benSays("PlaySound:garage.redguitar.2");
    ASSERT_EQ(room(), "") << "he comes while Ben plays";
    step(8000);
    EXPECT_TRUE(world->getRoom()->isSoundPlaying("garage.redguitar.2"));
}

TEST_F(MusicTest, WhatSomebodyPutsBackAtOnceStaysInNoHand) {
    meetIn("districts/electric_avenue/garage");
    const int drums = slotOf("drum");
    // Taking, telling and putting back come without a step() between them, so when the client acts
    // on the echo the slot may already be free again.
    ben.say(ben.town, MsgTag::kTagMessageSlotChange, SlotChange{.slot = drums, .fTake = true});
    ben.say(ben.town, MsgTag::kTagMessageEcho, Echo{.userid = ben.id, .text = "pickUpInstrument:drum"});
    ben.say(ben.town, MsgTag::kTagMessageSlotChange, SlotChange{.slot = drums, .fTake = false});
    step(3000);
    EXPECT_FALSE(wears(ben.id, "clothes/drumsticks_001"));
}

TEST_F(MusicTest, TheDJStaysOneWhateverHePutsOn) {
    meetIn("districts/boardwalk/starlight_lounge");
    tap("sign");
    step(12000);
    ASSERT_TRUE(wears(me, "clothes/phones_001"));
    tap("num1");
    for (const char* his : {"desk", "records_DJ"}) tap(his);
    step(8000);
    EXPECT_EQ(holderOf(slotOf("DJ")), me);
    // The remainder maps full turns to zero: an angle of 6.283 passes just as 0 does.
    world->getMe()->faceTowards(0, 300);
    EXPECT_NEAR(std::remainder(world->getMe()->getAngle(), 2 * std::numbers::pi), 0, 0.01);

    // The cap takes the phones' place at first; 500 ms later they are still off, and after 2000
    // more they must be back by themselves.
    world->getInterface()->wearItem(me, Interface::imagePathOffset() + "i/avatars/clothes/cap_001", "hats", 0);
    step(500);
    EXPECT_FALSE(wears(me, "clothes/phones_001"));
    step(2000);
    EXPECT_TRUE(wears(me, "clothes/phones_001"));
}

TEST_F(MusicTest, AGuitaristPlaysOnWhereHeStops) {
    meetIn("districts/electric_avenue/garage");
    // Counts how often Ben was told to start this animation. The tag is compared first, so that no
    // other kind of message is read as a StartAnimation.
    const auto benSaw = [&] {
        return std::ranges::count_if(ben.heard, [](const Ref<Message>& one) {
            return one->getTag() == MsgTag::kTagMessageStartAnimation &&
                   readRecord<StartAnimation>(*one).animation == "guitar_001";
        });
    };
    tap("garage_guitar_white");
    step(8000);
    tap("row1");
    world->getInterface()->wearItem(me, Interface::imagePathOffset() + "i/avatars/clothes/lantern_001", "hand", 0);
    step(2000);
    EXPECT_TRUE(wears(me, "clothes/guitar_white_001"));
    world->pause();  // he looks at something else
    world->resume();
    EXPECT_EQ(world->getMe()->getPerson()->getActiveAnimation()->name_, "guitar_001");
    // The count must grow after the walk: holding the slot isn't enough, the others must see him
    // start to play again.
    const auto before = benSaw();
    EXPECT_GT(before, 0);
    world->getMe()->walkMeTo({-200, 400});
    step(5000);
    EXPECT_EQ(holderOf(slotOf("whiteguitar")), me);
    EXPECT_GT(benSaw(), before);
}

TEST_F(MusicTest, WhoeverPlaysOneInstrumentAfterTheOtherGoesBackToWhereHeCameFromAsHeWas) {
    constexpr int kMittens = 3471;
    meetIn("districts/electric_avenue/garage");
    server->accounts().give(me, *server->catalogue().item(kMittens), 1, "w");
    localworld::tellClothes(*server, *server->person(me));
    step(3000);
    ASSERT_TRUE(wears(me, "clothes/mittens_001"));
    const Position before = world->getMe()->getPosition();
    const auto purse = coins();
    for (const char* instrument : {"garage_guitar_white", "keyboard"}) {
        tap(instrument);
        step(6000);
        tap("row1");
        // 37 seconds at one instrument earn nothing yet; the 5 coins come only if the time on both
        // is added up.
        step(31000);
    }
    EXPECT_EQ(coins(), purse + 5) << "a minute on both";
    tap("leaveBand");
    step(8000);
    EXPECT_TRUE(world->getMe()->getPosition().isNearTo(before, 60));
    EXPECT_TRUE(wears(me, "clothes/mittens_001"));
}

TEST_F(MusicTest, TheTownLeavesAnInstrumentToTheNextPlayer) {
    meetIn("districts/electric_avenue/garage");
    // Gives the first slot in this order that nobody holds, or -1 if all four are taken.
    const auto firstFree = [this] {
        for (const char* one : {"redguitar", "whiteguitar", "drum", "keyboard"}) {
            if (!holderOf(slotOf(one))) return slotOf(one);
        }
        return -1;
    };
    std::vector<std::unique_ptr<localworld::Visitor>> friends;
    benTakes(slotOf("keyboard"));
    // Ben's keyboard leaves three slots for players 2, 3 and 4. As each of them keeps his own, the
    // last round passes only if nobody else sits on the fourth.
    step(60000);
    for (int players = 2; players <= 4; ++players) {
        const int slot = firstFree();
        ASSERT_GE(slot, 0) << players;
        auto& next = friends.emplace_back(std::make_unique<localworld::Visitor>(server, std::to_string(players)));
        next->signIn();
        next->enter("districts/electric_avenue/garage");
        next->say(next->town, MsgTag::kTagMessageSlotChange, SlotChange{.slot = slot, .fTake = true});
        EXPECT_EQ(holderOf(slot), next->id);
        step(3000);
    }
}

}  // namespace
}  // namespace zantalia
