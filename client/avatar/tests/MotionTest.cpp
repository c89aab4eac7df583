#include "client/avatar/Motion.h"

#include <gtest/gtest.h>

#include "client/avatar/PersonPartView.h"
#include "client/model/RoomMessages.h"
#include "client/protocol/Message.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Clock;

class MotionTest : public testing::Test {
protected:
    void SetUp() override { Clock::useTestTime(); }
    void TearDown() override { Clock::useRealTime(); }

    static Motion between(Position from, Position to, int speed) { return Motion(&from, &to, speed); }
    static Position after(Motion& motion, double milliseconds) {
        return motion.getPosition(std::floor(Clock::now()) + milliseconds);
    }
};

TEST_F(MotionTest, GoesStraightAtItsSpeedAndEndsThere) {
    Motion walk = between({3.9, -3.9, 0}, {103.9, -3.9, 0}, 6000);
    EXPECT_EQ(walk.getDuration(), 166);
    EXPECT_EQ(walk.getStart(), Position(3, -3, 0));
    EXPECT_EQ(after(walk, 83), Position(53, -3, 0));
    EXPECT_FALSE(walk.isMoveComplete());
    EXPECT_EQ(after(walk, 166), Position(103, -3, 0));
    EXPECT_TRUE(walk.isMoveComplete());
    for (int speed : {0, Motion::TELEPORT}) {
        Motion jump = between({0, 0, 0}, {100, 0, 0}, speed);
        EXPECT_EQ(after(jump, 0), Position(100, 0, 0)) << speed;
    }
}

TEST_F(MotionTest, IsAimedAndTimedAnew) {
    Motion walk = between({0, 0, 0}, {100, 0, 0}, 1000);
    walk.changeDestination(200, 0, 0);
    EXPECT_EQ(walk.getDuration(), 2000);
    Clock::advance(500);
    walk.changeSpeed(0);
    EXPECT_EQ(walk.getDuration(), 2000);
    walk.changeSpeed(3000);
    EXPECT_EQ(walk.getStart(), Position(50, 0, 0));
    EXPECT_EQ(walk.getDuration(), 500);
    walk.changeSpeed(Motion::TELEPORT);
    EXPECT_EQ(after(walk, 0), Position(200, 0, 0));
    walk.updateEndTime(walk.getEndTime() + 70);
    EXPECT_EQ(walk.getDuration(), 70);
}

TEST_F(MotionTest, ReadsWhatIsLeftOfAMove) {
    MoveNews move{.x = 10, .to = {.x = 110, .speed = 6000}, .duration = 30, .time = 20};
    Motion walk;
    walk.readFromMessage(move, Clock::now());
    EXPECT_EQ(walk.getDuration(), 1000);
    move.time = 50;  // longer ago than it lasts
    walk.readFromMessage(move, Clock::now());
    EXPECT_EQ(after(walk, 0), Position(110, 0, 0));
}

TEST(PersonPartViewTest, EveryAngleHasItsView) {
    constexpr double degree = std::numbers::pi / 180;
    using V = PersonPartView;
    const struct {
        double angle;
        int view;
    } cases[] = {
        {0, 3},
        {-std::numbers::pi / 2, 1},
        {4 * std::numbers::pi, 3},
        {V::kFrontRightThresh, 3},
        {18.1 * degree, 4},
        {55 * degree, 4},
        {100 * degree, 5},
        {200 * degree, 6},
        {V::kFrontThresh, 2},
        {344 * degree, 3},
    };
    for (const auto& c : cases) EXPECT_EQ(V::getViewForAngle(c.angle), c.view) << c.angle;
    for (int view = 1; view <= V::kNumViews; ++view) EXPECT_EQ(V::getViewForAngle(V::getAngleForView(view)), view);
    EXPECT_EQ(V::getClosestSideViewForAngle(0), V::kViewRight);
}

}  // namespace zantalia
