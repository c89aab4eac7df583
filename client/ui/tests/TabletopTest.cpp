#include "client/ui/SpriteTabletop.h"
#include "client/ui/tests/UiTest.h"

namespace zantalia {
namespace {

using namespace runtime;

struct TabletopTest : UiTest {
    TabletopTest() {
        auto room = stage2d()->addChild(make<Sprite>());
        room->graphics().beginFill(0);
        room->graphics().drawRect(0, 0, 990, 658);
        table->setPosition(100, 50);
        stage2d()->addChild(table);
        table->listen(EventTableItemChange::ITEM_CHANGE, table, [this](EventTableItemChange& event) {
            changes.push_back(event.change);
        });
    }
    // 40 x 40 around its middle.
    Ref<Sprite> thing(double x, double y) {
        auto sprite = make<Sprite>();
        sprite->graphics().beginFill(0);
        sprite->graphics().drawRect(-20, -20, 40, 40);
        sprite->setPosition(x, y);
        table->addSprite(sprite);
        return sprite;
    }
    void drag(const DisplayObject& object, Point way) {
        const Point from = object.bounds(nullptr).center();
        step(1000);
        stage->pointerMoved(from);
        stage->pointerPressed(from);
        stage->pointerMoved(from + way);
        stage->pointerReleased(from + way);
    }
    void press(int key) { stage->keyPressed(key); }

    Ref<SpriteTabletop> table = make<SpriteTabletop>(400, 300);
    std::vector<EventTableItemChange::Change> changes;
};

TEST_F(TabletopTest, ThingsAreDraggedAsFarAsTheEdge) {
    auto low = thing(50, 50), high = thing(200, 50);
    drag(*low, {2, 2});
    EXPECT_EQ(low->position(), (Point{50, 50})) << "a hand trembles";
    ASSERT_EQ(changes.size(), 1u);
    EXPECT_TRUE(changes[0].fBringToTop);
    EXPECT_EQ(table->getSprites().back(), low);
    drag(*low, {0, 3});
    EXPECT_EQ(low->position(), (Point{50, 53}));
    drag(*low, {600, -90});
    EXPECT_EQ(low->position(), (Point{380, 20}));
}

TEST_F(TabletopTest, WhatKeepsAPressToItselfDragsNothing) {
    auto one = thing(100, 100);
    auto key = one->addChild(make<Sprite>());
    key->graphics().beginFill(0);
    key->graphics().drawRect(5, 5, 10, 10);
    key->addEventListener("mouseDown", [](Event& event) { event.stopPropagation(); });
    drag(*key, {50, 0});
    EXPECT_EQ(one->position(), (Point{100, 100}));
    drag(*one, {-20, 0});
    drag(*key, {50, 0});
    EXPECT_EQ(one->position(), (Point{80, 100})) << "by the press before";
}

TEST_F(TabletopTest, KeysSizeAndTurnWhatIsSelected) {
    auto one = thing(21, 21);
    press(key::Up);
    EXPECT_EQ(one->scaleX(), 1) << "nothing is selected";
    click(*one);
    for (int i = 0; i < 12; ++i) press(key::Up);
    EXPECT_DOUBLE_EQ(one->scaleX(), 1.5);
    EXPECT_EQ(one->position(), (Point{30, 30})) << "pushed back inside";
    press(key::Right);
    EXPECT_TRUE(changes.back().fRotation && changes.back().fPosition);
    for (int i = 0; i < 40; ++i) press(key::Down);
    EXPECT_DOUBLE_EQ(one->scaleX(), 0.2);
    stage->click({600, 500});
    press(key::Left);
    EXPECT_DOUBLE_EQ(one->rotation(), 5);
}

TEST_F(TabletopTest, TheHandleTurnsAndSizes) {
    auto one = thing(100, 100);
    click(*one);
    DisplayObject* handle = table->childByName("handle");
    EXPECT_EQ(handle->position(), (Point{130, 130}));
    drag(*handle, {-60, 0});  // a quarter round the middle
    EXPECT_NEAR(one->rotation(), 90, 0.01);
    EXPECT_NEAR(one->scaleX(), 1, 0.01);
    drag(*handle, {15, 15});
    EXPECT_NEAR(one->scaleX(), 1.5, 0.01);
    EXPECT_TRUE(changes.back().fScale && changes.back().fRotation);
}

TEST_F(TabletopTest, VisitorsOnlyLook) {
    table->enableSelection(false);
    auto one = thing(50, 50);
    drag(*one, {100, 0});
    EXPECT_EQ(one->position(), (Point{50, 50}));
    EXPECT_TRUE(changes.empty());
}

}  // namespace
}  // namespace zantalia
