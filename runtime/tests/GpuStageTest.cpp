#include "runtime/GpuStage.h"

#include <gtest/gtest.h>

#include "runtime/Painter.h"
#include "runtime/Sprite.h"
#include "runtime/Stage.h"

namespace runtime {
namespace {

TEST(GpuStage, BringsTouchesToWhatIsUnderThem) {
    auto stage = make<Stage>(300, 100);
    auto gpu = make<GpuStage>(2000, 1000);
    gpu->setViewPort({100, 0, 200, 100});
    stage->setGpuStage(gpu);
    auto button = gpu->addChild(make<GpuSprite>());
    button->addChild(make<GpuQuad>(100, 100));
    std::string log;
    button->listen("touch", button, [&](GpuTouchEvent& e) {
        const GpuTouch* t = e.touch(button.get());
        log += t ? "hbmse"[int(t->phase)] : '-';
        if (t) log += std::to_string(int(t->at.x));
    });
    stage->pointerMoved({105, 5});
    stage->pointerPressed({106, 5});
    stage->pointerMoved({150, 50});  // a press stays with what it began on
    stage->pointerReleased({150, 50});
    EXPECT_EQ(log, "h50h60b60m500e500");
    log.clear();
    stage->pointerMoved({105, 5});
    stage->pointerMoved({50, 50});
    EXPECT_EQ(log, "h50-");

    log.clear();
    stage->pointerPressed({105, 5});
    stage->setActive(false);  // the window lost the focus while the button was held
    stage->pointerMoved({105, 6});
    EXPECT_EQ(log.substr(0, 6) + log.substr(log.size() - 3), "h50b50h50") << log;
    stage->pointerMoved({50, 50});

    // Who takes a touch away has it, and so has the parent of what goes.
    auto list = gpu->addChild(make<GpuSprite>());
    list->addChild(button);
    std::string heard;
    list->listen(
        "touch", list, [&](GpuTouchEvent& e) { heard += e.touch(list.get(), GpuTouch::Phase::Ended) ? 'e' : '.'; });
    for (const bool fGoes : {false, true}) {
        log.clear();
        heard.clear();
        stage->pointerMoved({50, 50});
        stage->pointerPressed({105, 5});
        fGoes ? button->removeFromParent() : gpu->takeTouch(GpuStage::kPointer, *list);
        stage->pointerReleased({105, 5});
        EXPECT_EQ(log.substr(log.size() - 4), "b50-") << log;
        EXPECT_EQ(heard.back(), 'e');
    }
    gpu->addChild(button);
    stage->pointerMoved({50, 50});

    log.clear();
    auto classic = stage->addChild(make<Sprite>());
    classic->graphics().beginFill(0);
    classic->graphics().drawRect(100, 0, 10, 10);
    const auto filter = [&](Event& e) { gpu->setIgnoreNextInput(e.target() != stage.get()); };
    for (const char* type : {"mouseDown", "mouseMove", "mouseUp"}) stage->listen(type, stage, filter);
    stage->click({105, 5});
    EXPECT_EQ(log, "");
    classic->removeFromParent();
    gpu->setTouchGroup(true);
    stage->click({105, 5});
    EXPECT_EQ(log, "");
    gpu->setTouchGroup(false);
    button->setTouchable(false);
    stage->click({105, 5});
    EXPECT_EQ(log, "");
}

std::uint32_t pixelAt(const Pixels& pixels, int x, int y) { return pixels.row(y)[x]; }

TEST(GpuImage, DrawsPartsOfATextureUprightTurnedAndCut) {
    auto pixels = std::make_shared<Pixels>(8, 4);
    const std::uint32_t colors[] = {0xFF110000, 0xFF220000, 0xFF330000, 0xFF440000};
    for (int y = 0; y < 4; ++y) {
        for (int x = 0; x < 8; ++x) pixels->row(y)[x] = colors[x / 4 + y / 2 * 2];  // 1 2 over 3 4, each 4 x 2 pixels
    }
    auto stage = make<Stage>(40, 20);
    auto gpu = make<GpuStage>(40, 20);
    stage->setGpuStage(gpu);
    auto texture = make<Texture>(pixels, 2);  // 4 x 2 units
    auto draw = [&](const Ref<GpuImage>& image) {
        image->setSmoothing(false);
        gpu->removeChildren();
        gpu->addChild(image);
        DrawList list;
        stage->record(list);
        return drawn(list, 40, 20);
    };

    auto whole = make<GpuImage>(texture);
    EXPECT_EQ(whole->width(), 4);
    whole->setWidth(16);
    whole->setHeight(8);
    Pixels shown = draw(whole);
    EXPECT_EQ(pixelAt(shown, 4, 2), 0xFF110000);
    EXPECT_EQ(pixelAt(shown, 12, 6), 0xFF440000);

    // The right half, which lies in the sheet turned: upright it is 2 wide and 2 high, with 4 at its left, 2 at its
    // right.
    SubTexture::Cut cut;
    cut.region = Rect{2, 0, 2, 2};
    cut.fRotated = true;
    cut.frame = Rect{-2, 0, 4, 2};
    auto turned = make<GpuImage>(make<SubTexture>(texture, cut));
    turned->setScale(4);
    shown = draw(turned);
    EXPECT_EQ(pixelAt(shown, 2, 4), 0u);
    EXPECT_EQ(pixelAt(shown, 9, 4), 0xFF220000);
    EXPECT_EQ(pixelAt(shown, 14, 4), 0xFF440000);

    auto cutOff = make<GpuImage>(texture);
    cutOff->setTexCoords({Point{1, 0}, Point{0.5, 0}, Point{1, 0.5}, Point{0.5, 0.5}});  // mirrored quarter
    cutOff->setScale(4);
    cutOff->setColor(0x800000);
    EXPECT_EQ(pixelAt(draw(cutOff), 8, 4), 0xFF110000);
}

TEST(GpuImage, KeepsTheWidthItHadBeforeItsTextureCame) {
    auto late = make<Texture>();
    auto waiting = make<GpuImage>(late);
    waiting->setWidth(20);
    late->setPixels(std::make_shared<Pixels>(8, 4));
    EXPECT_EQ(waiting->width(), 20);
    EXPECT_EQ(waiting->height(), 4);
}

TEST(GpuStage, GivesSmallKeysRoomForFingers) {
    auto stage = make<Stage>(300, 100);
    stage->setFingerSize(44);
    auto gpu = make<GpuStage>(300, 100);
    stage->setGpuStage(gpu);
    auto key = gpu->addChild(make<GpuSprite>());
    key->addChild(make<GpuQuad>(12, 12));
    key->setPosition(100, 40);
    key->setButtonMode(true);
    std::string log;
    key->listen("touch", key, [&](GpuTouchEvent& e) {
        const GpuTouch* t = e.touch(key.get());
        if (t && key->bounds(nullptr).contains(t->at)) log += "hbmse"[int(t->phase)];
    });
    for (const Point at : {Point{120, 46}, Point{150, 46}}) {
        stage->touchBegan(1, at);
        stage->touchEnded(1, at);
    }
    EXPECT_EQ(log, "be");
}

}  // namespace
}  // namespace runtime
