#include "runtime/Player.h"

#include <gtest/gtest.h>

#include "runtime/Bitmap.h"
#include "runtime/Sprite.h"
#include "runtime/Stage.h"

namespace runtime {
namespace {

Pixels pictureOf(Stage& stage) {
    DrawList list;
    stage.record(list);
    return drawn(list, int(stage.stageWidth()), int(stage.stageHeight()), 0xFFFFFFFF);
}

TEST(Player, DrawsShapesPicturesMasksAndColours) {
    auto stage = make<Stage>(60, 40);
    auto box = make<Sprite>();
    box->graphics().beginFill(0xFF0000);
    box->graphics().drawRect(0, 0, 10, 10);
    box->setPosition(10, 10);
    stage->addChild(box);
    auto half = make<Bitmap>(std::make_shared<Pixels>(10, 10, 0xFF0000FF));
    half->setPosition(30, 10);
    half->setAlpha(0.5);
    stage->addChild(half);
    auto mask = make<Sprite>();
    mask->graphics().beginFill(0);
    mask->graphics().drawRect(5, 0, 100, 100);
    box->setMask(mask);

    Pixels picture = pictureOf(*stage);
    EXPECT_EQ(picture.row(12)[12], 0xFFFFFFFFu);
    EXPECT_EQ(picture.row(12)[17], 0xFFFF0000u);
    EXPECT_EQ(picture.row(12)[35] & 0xFF, 0xFFu);
    EXPECT_NEAR(picture.row(12)[35] >> 8 & 0xFF, 127, 1);
}

}  // namespace
}  // namespace runtime
