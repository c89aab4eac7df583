#include <gtest/gtest.h>

#include "runtime/Painter.h"
#include "runtime/Sprite.h"
#include "runtime/Stage.h"

namespace runtime {
namespace {

// How much of a row or column shows something.
int shownIn(const Pixels& p, int x, int y) {
    int count = 0;
    for (int i = 0; x < 0 && i < p.width(); ++i) count += (p.row(y)[i] >> 24) > 127;
    for (int i = 0; y < 0 && i < p.height(); ++i) count += (p.row(i)[x] >> 24) > 127;
    return count;
}

TEST(DisplayObject, TurnsOutOfThePlaneAndGoesBack) {
    auto stage = make<Stage>(200, 200);
    auto card = stage->addChild(make<Sprite>());
    auto face = card->addChild(make<Sprite>());
    face->graphics().beginFill(0xFF0000);
    face->graphics().drawRect(-40, -60, 80, 120);
    card->setPosition(100, 100);
    card->setProjection(Container::Projection{40, {100, 100}, 200});  // the eye is 275 away
    auto draw = [&] {
        DrawList list;
        stage->record(list);
        return drawn(list, 200, 200);
    };
    card->setRotationY(60);
    Pixels shown = draw();
    EXPECT_NEAR(shownIn(shown, -1, 100), 40, 3);                     // half as wide
    EXPECT_GT(shownIn(shown, 110, -1) - shownIn(shown, 90, -1), 4);  // the right side comes nearer
    card->setRotationY(0);
    card->setZ(275);
    shown = draw();
    EXPECT_NEAR(shownIn(shown, -1, 100), 40, 2);
    EXPECT_NEAR(shownIn(shown, 100, -1), 60, 2);
    card->setAlpha(0);
    EXPECT_EQ(shownIn(draw(), -1, 100), 0);
}

}  // namespace
}  // namespace runtime
