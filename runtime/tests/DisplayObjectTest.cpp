#include "runtime/DisplayObject.h"

#include <gtest/gtest.h>

#include "runtime/Log.h"
#include "runtime/Loop.h"
#include "runtime/Screen.h"
#include "runtime/Sprite.h"
#include "runtime/Stage.h"

namespace runtime {
namespace {

Ref<Sprite> square(double x, double y, double size = 10) {
    auto sprite = make<Sprite>();
    sprite->graphics().beginFill(0xFF0000);
    sprite->graphics().drawRect(0, 0, size, size);
    sprite->setPosition(x, y);
    return sprite;
}

TEST(DisplayObject, KnowsPlacesAndSizesAtOnce) {
    auto outer = square(100, 50);
    auto inner = outer->addChild(square(20, 0));
    outer->setScale(2, 1);
    EXPECT_EQ(inner->localToGlobal({1, 1}), (Point{142, 51}));
    EXPECT_EQ(outer->width(), 60);
    inner->setVisible(false);
    inner->setAlpha(0);
    EXPECT_EQ(outer->width(), 60);
    outer->setWidth(30);
    EXPECT_DOUBLE_EQ(outer->scaleX(), 1);
    auto empty = make<Sprite>();
    empty->setWidth(40);
    EXPECT_EQ(empty->scaleX(), 1);

    auto other = square(0, 0);
    EXPECT_EQ(inner->bounds(other.get()), (Rect{120, 50, 10, 10}));
    outer->setScrollRect(Rect{5, 0, 8, 8});
    EXPECT_EQ(outer->width(), 8);
    EXPECT_EQ(inner->localToGlobal({0, 0}), (Point{115, 50}));
}

TEST(DisplayObject, SetMatrixGivesScaleAndRotationBack) {
    auto sprite = square(0, 0);
    for (double sx : {1.0, 2.0}) {
        for (double sy : {1.0, -3.0}) {
            for (double turn : {0.0, 30.0, -120.0}) {
                sprite->setScale(sx, sy);
                sprite->setRotation(turn);
                Matrix m = sprite->matrix();
                auto other = square(0, 0);
                other->setMatrix(m);
                EXPECT_NEAR(other->scaleX(), sx, 1e-9);
                EXPECT_NEAR(other->scaleY(), sy, 1e-9);
                EXPECT_NEAR(other->rotation(), turn, 1e-9);
                other->setRotation(other->rotation() + 360);
                EXPECT_NEAR(other->matrix().c, m.c, 1e-9);
            }
        }
    }
}

TEST(DisplayObject, TurnsAroundItsPivot) {
    auto sprite = square(0, 0);
    sprite->setPivot({5, 5});
    sprite->setPosition(100, 100);
    sprite->setRotation(90);
    sprite->setScale(2);
    EXPECT_EQ(sprite->bounds(nullptr), (Rect{90, 90, 20, 20}));
    EXPECT_EQ(sprite->x(), 100);
    sprite->setClipRect(Rect{5, 5, 5, 5});
    EXPECT_EQ(sprite->bounds(nullptr), (Rect{90, 100, 10, 10}));
    EXPECT_TRUE(sprite->hitTestPoint({95, 105}, true));
    EXPECT_FALSE(sprite->hitTestPoint({105, 105}, true));
}

TEST(Container, TellsWhoComesAndGoesWhileTheParentIsKnown) {
    auto stage = make<Stage>(100, 100);
    auto group = square(0, 0);
    auto leaf = group->addChild(square(0, 0));
    std::string log;
    for (const char* type : {"added", "removed", "addedToStage", "removedFromStage"}) {
        leaf->listen(
            type, leaf, [&](Event& e) { log += e.type().text() + (leaf->parent() && group->parent() ? "+ " : "- "); });
    }
    stage->addChild(group);
    stage->addChild(group);
    EXPECT_EQ(log, "addedToStage+ ");
    stage->removeChild(group);
    EXPECT_EQ(log, "addedToStage+ removedFromStage+ ");
    EXPECT_EQ(leaf->stage(), nullptr);
    EXPECT_THROW(leaf->addChild(group), std::invalid_argument);
}

TEST(DisplayObject, OneThatFailsHoldsUpNobodyElse) {
    struct Broken : Sprite {
        Broken() { setTicking(true); }
        void tick() override { ++ticks, nobody->setX(1); }
        void draw(Recorder&) const override { nobody->setX(1); }
        Ref<Sprite> nobody;
        int ticks = 0;
    };
    setLogSink([](LogLevel, std::string_view) {});
    Screen screen(make<Stage>(100, 100));
    const auto first = screen.stage().addChild(make<Broken>()), second = screen.stage().addChild(make<Broken>());
    first->setAlpha(0.5);
    const auto whole = screen.stage().addChild(make<Sprite>());
    whole->graphics().beginFill(0x00FF00);
    whole->graphics().drawRect(0, 0, 10, 10);
    screen.connect();
    Loop::get().step(100);
    whole->setX(50);
    Loop::get().step(100);
    const std::uint32_t shown = screen.picture().row(5)[55];
    setLogSink(nullptr);
    EXPECT_GT(second->ticks, 0);
    EXPECT_EQ(shown, 0xFF00FF00) << "the picture doesn't stand still";
}

}  // namespace
}  // namespace runtime
