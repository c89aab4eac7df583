/*
 * Checks parts of the races by themselves, without a room or a server: how far a crab is at a
 * given time, which lane a point belongs to, what a prize is, and how a thrown thing flies. Times
 * are handed in as plain numbers, so no test has to wait. Only the particle test touches the
 * shared clock, and it has to set it back at its end.
 */
#include <gtest/gtest.h>

#include "client/roomgames/races/RaceDisplay.h"
#include "client/roomgames/races/Racer.h"
#include "client/roomgames/races/ThrowParticle.h"
#include "runtime/Clock.h"
#include "runtime/Sprite.h"

namespace zantalia {
namespace {

Ref<Racer> racerWith(int finish, int noFreeze) {
    auto racer = runtime::make<Racer>(0);
    racer->readFromStatusMessageChild({.familiar = 3001510, .finishTime = finish, .noFreezeTime = noFreeze});
    return racer;
}

// Whatever it does in between, every screen sees it there at the same moment; and no crab runs backwards for long.
TEST(RacerTest, ThreeQuartersAndTheLineAreFixed) {
    struct {
        // In the first three cases the no-freeze time lies 3040 before the finish; in the fourth
        // it comes very early. 0 means none was given, and three quarters are then due at 0.75 of
        // the finish time, here 14250.
        int finish, noFreeze;
    } const cases[] = {{19000, 15960}, {14000, 10960}, {16500, 13460}, {19000, 2000}, {19000, 0}};
    for (const auto& [finish, noFreeze] : cases) {
        // Each case is run 50 times with a new crab, so the fixed points are tested on many runs
        // and not on a single lucky one.
        for (int draws = 0; draws < 50; ++draws) {
            const auto racer = racerWith(finish, noFreeze);
            racer->start(19000);
            EXPECT_EQ(racer->getProgress(0), 0);
            EXPECT_NEAR(racer->getProgress(noFreeze ? noFreeze : 0.75 * finish), 0.75, 1e-6) << finish;
            // Just before the finish it must be as good as there, so that it doesn't jump over the
            // line.
            EXPECT_NEAR(racer->getProgress(finish - 1e-6), 1, 1e-6) << finish;
            EXPECT_EQ(racer->getProgress(finish), 1);
        }
    }
}

TEST(RacerTest, FrozenItStandsAndGoesOnFromThere) {
    const auto racer = racerWith(19000, 15960);
    racer->start(19000);
    const double before = racer->getProgress(8000);
    racer->freeze(8000, 1000);
    // Freezing adds up: the first would end at 9000, and 500 more make it 9500. At 9400 it
    // therefore still stands exactly where it stood at 8000.
    racer->freeze(8500, 500);
    EXPECT_EQ(racer->getProgress(9400), before);
    EXPECT_NEAR(racer->getProgress(9500), before, 1e-9);
    EXPECT_GT(racer->getProgress(9600), before);
    // The 1500 milliseconds on the ice don't delay the arrival; the crab has to make them up.
    EXPECT_EQ(racer->getProgress(19000), 1);
}

TEST(RaceDisplayTest, FlagsHaveTheirPlaces) {
    struct {
        runtime::Point at;
        int lane;
    } const cases[] = {
        {{140, 250}, 0}, {{190, 250}, -1}, {{140, 300}, -1}, {{160, 301.9}, -1}, {{160, 302}, 1}, {{120, 555}, 5}};
    for (const auto& [at, lane] : cases) EXPECT_EQ(RaceDisplay::getFlagSlot(at), lane) << at.x << "," << at.y;
}

TEST(RacePrizeTest, AddressesTellWhatTheyAre) {
    struct {
        const char* url;
        bool fFurniture, fEmoticon;
    } const cases[] = {
        {"i/textures/oak", true, false},
        {"i/objects/lamp", true, false},
        {"i/emoticons/joy", false, true},
        {"i/avatars/clothes/hat", false, false}};
    for (const auto& [url, fFurniture, fEmoticon] : cases) {
        const auto prize = runtime::make<RacePrize>(1);
        prize->readFromMessage({.itemid = 7, .url = url});
        EXPECT_EQ(prize->item()->isFurniture(), fFurniture) << url;
        EXPECT_EQ(prize->item()->type_ == "emot", fEmoticon) << url;
    }
    const auto prize = runtime::make<RacePrize>(2);
    prize->readFromMessage({.coins = 1500});
    EXPECT_EQ(prize->name(), "1,500 Coins");
    // Coins suit whoever wins them, so both values have to be accepted.
    EXPECT_TRUE(prize->fits(1) && prize->fits(2));
}

TEST(ThrowParticleTest, FliesGrowsAndFades) {
    // With the test clock, the start read here is the same that init reads for itself.
    runtime::Clock::useTestTime();
    const auto picture = runtime::make<runtime::Sprite>();
    const auto particle = runtime::make<ThrowParticle>(picture);
    particle->scaleFrom_ = 0.5;
    particle->scaleTo_ = 1;
    particle->velocity_ = {0.1, -1};
    const double start = runtime::Clock::now();
    particle->init({10, 20}, 2000);
    particle->update(start + 500);
    EXPECT_NEAR(picture->scaleX(), 0.75, 1e-9);
    EXPECT_NEAR(picture->x(), 60, 1e-9);
    // After 500 milliseconds the throw has carried it up 500 pixels and the fall has brought it
    // down 0.002 / 2 * 500 * 500 = 250, so y is -230.
    EXPECT_NEAR(picture->y(), 20 - 500 + 250, 1e-9);
    EXPECT_EQ(picture->alpha(), 1);
    particle->update(start + 1925);
    EXPECT_EQ(picture->scaleX(), 1);
    // 75 milliseconds before the end, half of the fade of 150 is over.
    EXPECT_NEAR(picture->alpha(), 0.5, 1e-9);
    particle->update(start + 2000);
    EXPECT_TRUE(particle->isGone());
    // Updating a particle that is gone must do nothing, as its picture is no longer held.
    particle->update(start + 3000);
    runtime::Clock::useRealTime();
}

}  // namespace
}  // namespace zantalia
