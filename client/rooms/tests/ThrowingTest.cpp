#include "client/rooms/RoomTransition.h"
#include "client/rooms/ThrowManager.h"
#include "client/rooms/ThrowableItem.h"
#include "client/rooms/tests/RoomFixture.h"

namespace zantalia {
namespace {

using runtime::make;

struct Throwing : RoomTest {
    Throwing() {
        show(kTestFloor);
        room->setCameraViewport({0, 0});
    }
    Point stageAt(const Position& p) { return room->localToGlobal(room->worldToScreen(p)); }
    int inRoom() {
        int count = 0;
        for (auto& child : room->getSorted().children()) count += child->name() == "thrown";
        return count;
    }
    void throwItem(int userid, const std::string&, Point, int, const std::string&) override {
        thrownBack.push_back(userid);
    }
    std::vector<int> thrownBack;
    Ref<ThrowManager> throws = make<ThrowManager>(*this);
};

TEST_F(Throwing, OneASecondFliesAndLiesForAMinute) {
    TestPerson& me = add(1, {-300, 100});
    int completed = 0;
    throws->throwItem(me, "i/throwables/cookie", stageAt({400, 300}), 3, {view, [&] { ++completed; }});
    EXPECT_EQ(inRoom(), 1);
    step(590);
    EXPECT_EQ(completed, 0);
    step(30);
    EXPECT_EQ(completed, 1);
    step(4000);
    EXPECT_EQ(inRoom(), 3);
    EXPECT_EQ(completed, 1);
    step(50000);
    EXPECT_EQ(inRoom(), 3);
    step(30000);
    EXPECT_EQ(inRoom(), 0);
}

TEST_F(Throwing, TheEleventhTakesThePlaceOfTheFirst) {
    TestPerson& me = add(1, {-300, 100});
    throws->throwItem(me, "i/throwables/cookie", stageAt({400, 300}), 12);
    step(14000);
    EXPECT_EQ(inRoom(), ThrowManager::kMaxThrowItems);
    throws->removeThrownItems();
    EXPECT_EQ(inRoom(), 0);
}

TEST_F(Throwing, TomatoesBurstOnPeople) {
    TestPerson &me = add(1, {-300, 100}), &other = add(2, {300, 100});
    Point head = stageAt(other.position);
    head.y -= 100;
    EXPECT_EQ(throws->getTargetPerson(head), &other);
    throws->throwItem(me, "i/throwables/ministores_catwalk/tomato", head);
    step(800);
    EXPECT_EQ(inRoom(), 1);
    step(400);
    EXPECT_EQ(inRoom(), 0);
}

TEST_F(Throwing, WhatComesBackByWayOfTheServerRests) {
    TestPerson &me = add(1, {-300, 100}), &other = add(2, {300, 100});
    const auto headOf = [&](const TestPerson& person) { return stageAt(person.position) - Point{0, 100}; };
    throws->throwItem(me, "i/throwables/reverso", headOf(other));
    step(800);
    EXPECT_EQ(thrownBack, std::vector{2});
    throws->throwItem(other, "i/throwables/reverso", headOf(me));  // as his own program tells it
    step(800);
    EXPECT_EQ(thrownBack, std::vector{2});
}

TEST_F(Throwing, StepsThatEnterAPersonHitHim) {
    TestPerson& other = add(2, {0, 100});
    struct {
        Position before, now;
        bool fHits;
    } const cases[] = {
        {{-40, 60, 300}, {0, 100, 300}, true},
        {{40, 140, 300}, {0, 100, 500}, true},
        {{-40, 60, 300}, {0, 100, 501}, false},
        {{-40, 100, 300}, {0, 100, 300}, false}};
    for (auto& c : cases) EXPECT_EQ(throws->getCharacterCollision(c.before, c.now, nullptr) == &other, c.fHits);
}

struct Transition : UiTest {
    Transition() {
        for (const char* type : {"completeIn", "completeLoad", "completeOut"}) {
            transition->listen(type, transition, [this, type] { said += std::string(type) + " "; });
        }
        stage2d()->addChild(transition);
        stage2d()->addChild(room);
    }
    Ref<runtime::Sprite> room = make<runtime::Sprite>();
    Ref<RoomTransition> transition = make<RoomTransition>();
    std::string said;
};

TEST_F(Transition, CoversTheOldRoomUntilTheNewOneIsThere) {
    transition->startIn(*room);
    step(440);
    EXPECT_NEAR(transition->childAt(1)->alpha(), 0.5, 0.05);
    step(250);
    EXPECT_EQ(said, "");
    step(30);
    EXPECT_EQ(said, "completeIn ");
    transition->setProgress(0.5);
    EXPECT_FALSE(transition->isComplete());
    transition->setProgress(1);
    EXPECT_TRUE(transition->isComplete());
    step(500);
    EXPECT_EQ(said, "completeIn completeLoad ");
    transition->startOut();
    step(580);
    EXPECT_EQ(transition->numChildren(), 2) << "the logo fades with the screen";
    step(50);
    EXPECT_EQ(said, "completeIn completeLoad completeOut ");
    EXPECT_EQ(transition->numChildren(), 0);
    // Another change in the middle of the way out begins anew.
    transition->startIn(*room);
    step(710);
    transition->startOut();
    step(300);
    transition->startIn(*room);
    step(1500);
    EXPECT_TRUE(said.ends_with("completeOut completeIn completeIn "));
}

}  // namespace
}  // namespace zantalia
