/*
 * Plays a whole race with two players: Ben speaks to the server in messages, while the other
 * player taps on the stage as a person would. The helpers turn a button's name or a lane into such
 * actions and then let test time pass, so that the answers can arrive. The state of the race is
 * read from the last status Ben was sent, not from the room on the screen. The one test depends on
 * its order, since each part goes on from the race and the flags the part before has left.
 */
#include "client/diag/tests/LogCapture.h"
#include "client/protocol/InfoMessageHandler.h"
#include "client/roomgames/jobs/tests/JobFixture.h"
#include "client/roomgames/races/RaceMessages.h"
#include "runtime/Cursor.h"
#include "runtime/TextField.h"

namespace zantalia {
namespace {

// The uppermost object that shows a text.
DisplayObject* labelled(const Container& in, std::string_view text) {
    // Goes from the last child to the first, because later children are drawn on top, and looks
    // inside each container before it tries the one beneath.
    for (int i = in.numChildren() - 1; i >= 0; --i) {
        const auto* field = dynamic_cast<const runtime::TextField*>(in.childAt(i));
        if (field && field->text() == text) return in.childAt(i);
        const auto* inside = dynamic_cast<const Container*>(in.childAt(i));
        if (DisplayObject* found = inside ? labelled(*inside, text) : nullptr) return found;
    }
    return nullptr;
}

struct RaceRoomTest : JobFixture {
    void benDoes(MsgTag kind, int lane) {
        ben.say(ben.town, *messageWith(kind, RaceWish{lane}));
        step(500);
    }
    // In the window, which is as large as the room.
    void tapAt(Point place) {
        // The pointer arrives and a moment passes before it presses, so whatever follows the
        // pointer is already there.
        stage->pointerMoved(place);
        step(50);
        stage->pointerPressed(place);
        stage->pointerReleased(place);
        step(500);
    }
    void press(const std::string& button) {
        DisplayObject* named = thing(button);
        if (!named) named = labelled(*stage, button);
        // A failed ASSERT leaves only this helper, not the test that called it.
        ASSERT_TRUE(named) << button;
        const runtime::Rect box = named->bounds(stage.get());
        tapAt({box.x + box.width / 2, box.y + box.height / 2});
    }
    RaceState state() const {
        const Ref<Message> status = ben.last(RaceMessages::kCustomMessageRaceStatus);
        return status ? RaceMessages::stateOf(readRecord<RaceStatus>(*status).state) : RaceState::Unknown;
    }
    void waitFor(RaceState wanted) {
        // Waits at most 60 steps of 1000 each, so a race that gets stuck fails the test instead of
        // hanging it.
        for (int i = 0; i < 60 && state() != wanted; ++i) step(1000);
        ASSERT_EQ(state(), wanted);
        step(500);
    }

    // The shell's connection, which knows what flags and crabs are.
    Ref<InfoMessageHandler> info = make<InfoMessageHandler>();
    // Must stand after info: members are built in the order of their declaration, and this one
    // takes the pointer.
    Ref<Startup> startup = make<Startup>(info.get());
};

TEST_F(RaceRoomTest, TwoPlayersBetAndFreezeEachOther) {
    meetIn(RaceMessages::kPlace);
    benDoes(RaceMessages::kCustomMessagePlaceFlag, 2);
    const auto before = coins();
    press("buyFlag");
    tapAt({625, 420});  // Ben's lane
    // The lane is taken, so the tap must cost nothing. It leaves a message open that has to be
    // closed before the next try.
    EXPECT_EQ(coins(), before);
    press("Close");
    press("buyFlag");
    // Covers the top 40 pixels. At y 20 the pointer is over the bar and must be visible again;
    // back at 300 the flag takes its place once more.
    const auto bar = stage->addChild(make<runtime::Sprite>());
    bar->graphics().beginFill(0);
    bar->graphics().drawRect(0, 0, 990, 40);
    for (const auto& [y, fFlag] : {std::pair(300, true), {20, false}, {300, true}}) {  // the flag is the pointer
        stage->pointerMoved({300, double(y)});
        EXPECT_EQ(Cursor::shapeOn(*stage) == Cursor::Shape::Hidden, fFlag) << y;
    }
    tapAt({300, 556});  // on the crab's way
    EXPECT_NE(Cursor::shapeOn(*stage), Cursor::Shape::Hidden);
    // A flag costs 5 coins, paid only when it is really set; with that the placing ends, too.
    EXPECT_EQ(coins(), before - 5);
    EXPECT_FALSE(thing("placing"));

    waitFor(RaceState::Started);
    const double start = thing("racer4")->x();
    benDoes(RaceMessages::kCustomMessageFreeze, 4);
    EXPECT_TRUE(thing("ice4"));
    press("throwIce");
    tapAt({300, 430});
    EXPECT_TRUE(thing("ice2"));
    step(4000);
    // The crabs run to the left, so x has to fall once the ice is gone.
    EXPECT_LT(thing("racer4")->x(), start);

    waitFor(RaceState::Finished);
    press("OK");
    waitFor(RaceState::PlaceBets);
    EXPECT_TRUE(isShown("buyFlag"));

    // That he was too late he needn't read any more once they run.
    benDoes(RaceMessages::kCustomMessagePlaceFlag, 2);
    press("buyFlag");
    tapAt({625, 420});
    // The refusal is left open on purpose: the start of the race has to take it away without a
    // tap.
    EXPECT_TRUE(labelled(*stage, "Close"));
    waitFor(RaceState::Started);
    EXPECT_FALSE(labelled(*stage, "Close"));

    // Who comes while they run hears it, too.
    world->requestRoom(kPlaza);
    step(2000);
    world->requestRoom(RaceMessages::kPlace);
    step(8000);
    EXPECT_TRUE(world->getRoom()->isSoundPlaying("race_music"));

    // As his connection breaks on the way to another track, he hears of this one before.
    auto there = readRecord<RaceStatus>(*ben.last(RaceMessages::kCustomMessageRaceStatus));
    // Ben's last status serves as a pattern and becomes that of another track which still takes
    // bets. It goes straight to the player's connection while he is in the first room, where it
    // must end the music and bring back the betting.
    there.flag = RaceMessages::FlagItemIDs[1];
    there.state = int(RaceState::PlaceBets);
    there.start = 0;
    LogCapture log;
    server->person(me)->town->send(*messageWith(RaceMessages::kCustomMessageRaceStatus, there));
    step(2000);
    EXPECT_FALSE(log.has("A race goes"));
    EXPECT_FALSE(world->getRoom()->isSoundPlaying("race_music"));
    EXPECT_TRUE(isShown("buyFlag"));
}

}  // namespace
}  // namespace zantalia
