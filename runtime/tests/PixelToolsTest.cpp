#include "runtime/PixelTools.h"

#include <gtest/gtest.h>

#include "runtime/Sprite.h"
#include "runtime/Stage.h"

namespace runtime {
namespace {

TEST(PixelTools, DrawsObjectsAsIfJustMade) {
    auto stage = make<Stage>(40, 40);
    auto sprite = stage->addChild(make<Sprite>());
    sprite->graphics().beginFill(0xFF0000);
    sprite->graphics().drawRect(0, 0, 4, 4);
    sprite->setPosition(20, 20);
    sprite->setAlpha(0.2);
    sprite->setVisible(false);

    Pixels target(10, 10, 0xFF00FF00);
    PixelTools::draw(target, *sprite, Matrix::translation(2, 2) * Matrix::scaling(1, 2));
    EXPECT_EQ(PixelTools::get(target, 3, 9), 0xFFFF0000u);
    EXPECT_EQ(PixelTools::get(target, 6, 5), 0xFF00FF00u);
    EXPECT_TRUE(stage->isChanged());

    DrawStyle style;
    style.color.alpha = 0.5;
    style.blend = BlendMode::Erase;
    style.clip = Rect{0, 0, 4, 10};
    PixelTools::draw(target, *sprite, {}, style);
    EXPECT_EQ(PixelTools::get(target, 0, 0) >> 24, 127u);
    EXPECT_EQ(PixelTools::get(target, 0, 4) >> 24, 255u);

    // What lies outside of the shape but inside of its bounds goes too.
    auto disc = make<Sprite>();
    disc->graphics().beginFill(0);
    disc->graphics().drawCircle(5, 5, 5);
    Pixels pattern(12, 10, 0xFF123456);
    PixelTools::draw(pattern, *disc, {}, {{}, BlendMode::Alpha, std::nullopt, true});
    EXPECT_EQ(PixelTools::get(pattern, 0, 0), 0u);
    EXPECT_EQ(PixelTools::get(pattern, 5, 5), 0xFF123456u);
    EXPECT_EQ(PixelTools::get(pattern, 11, 5), 0xFF123456u);
}

// Half of an odd number of rows is drawn without one: nothing beyond the last shows.
TEST(PixelTools, ShrinksPicturesOfOddSizes) {
    const Pixels white(65, 65, 0xFFFFFFFF);
    Pixels target(40, 40);
    PixelTools::draw(target, white, Matrix::translation(-0.25, -0.25) * Matrix::scaling(0.5, 0.5));
    for (int i = 1; i < 32; ++i) {
        ASSERT_EQ(target.row(31)[i], 0xFFFFFFFFu) << i;
        ASSERT_EQ(target.row(i)[31], 0xFFFFFFFFu) << i;
    }
}

TEST(PixelTools, CutsAndCopies) {
    Pixels pixels(100, 60);
    PixelTools::fill(pixels, {10, 20, 30, 5}, 0x80FF0000);
    PixelTools::fill(pixels, {90, 50, 50, 50}, 0x0FFFFFFF);
    EXPECT_EQ(PixelTools::get(pixels, 10, 20), 0x80FF0000u);
    EXPECT_EQ(PixelTools::get(pixels, -1, 20), 0u);
    EXPECT_EQ(PixelTools::visibleArea(pixels), (Rect{10, 20, 90, 40}));
    EXPECT_EQ(PixelTools::visibleArea(pixels, 16), (Rect{10, 20, 30, 5}));
    PixelTools::clearFaint(pixels, 16);
    EXPECT_EQ(PixelTools::visibleArea(pixels), (Rect{10, 20, 30, 5}));
    EXPECT_TRUE(PixelTools::visibleArea(Pixels(5, 5)).isEmpty());

    Pixels cut(30, 5);
    PixelTools::copy(cut, pixels, {10, 20, 30, 5}, {0, 0});
    EXPECT_TRUE(PixelTools::isEqual(cut, Pixels(30, 5, premultiplied(0x80FF0000))));
    PixelTools::copy(cut, cut, {0, 0, 30, 5}, {-28, 2});
    EXPECT_FALSE(PixelTools::isEqual(cut, pixels));

    Pixels colors(4, 4, 0xFF0000FF);
    PixelTools::copyAlpha(colors, cut, {0, 0, 2, 2}, {3, 3});
    EXPECT_EQ(PixelTools::get(colors, 3, 3), 0x800000FFu);
    EXPECT_EQ(PixelTools::get(colors, 2, 3), 0xFF0000FFu);
    PixelTools::copy(colors, cut, {0, 0, 4, 4}, {0, 0}, true);
    EXPECT_NEAR(PixelTools::get(colors, 0, 0) >> 16 & 255, 128, 1);
}

TEST(PixelTools, CloudsDependOnTheSeed) {
    Pixels one(64, 40), same(64, 40), other(64, 40);
    PixelTools::fillClouds(one, 30, 20, 5, 7);
    PixelTools::fillClouds(same, 30, 20, 5, 7);
    PixelTools::fillClouds(other, 30, 20, 5, 8);
    EXPECT_TRUE(PixelTools::isEqual(one, same));
    EXPECT_FALSE(PixelTools::isEqual(one, other));
}

}  // namespace
}  // namespace runtime
