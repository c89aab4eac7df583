#include "runtime/Painter.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "runtime/Bitmap.h"
#include "runtime/Pictures.h"
#include "runtime/PixelTools.h"
#include "runtime/Recorder.h"
#include "runtime/Sprite.h"
#include "runtime/Stage.h"
#include "runtime/painter/Kernels.h"
#include "runtime/painter/Rasters.h"
#include "runtime/painter/ShapePainter.h"

namespace runtime {
namespace {

constexpr std::uint32_t kPaper = 0xFFF4EFE6;

Pixels pictureOf(Stage& stage) {
    DrawList list;
    stage.record(list);
    return drawn(list, int(stage.stageWidth()), int(stage.stageHeight()), kPaper);
}

Ref<Sprite> box(std::uint32_t rgb, double x, double y, double width, double height, double alpha = 1) {
    auto sprite = make<Sprite>();
    sprite->graphics().beginFill(rgb, alpha);
    sprite->graphics().drawRect(0, 0, width, height);
    sprite->setPosition(x, y);
    return sprite;
}

Ref<Sprite> disc(std::uint32_t rgb, double x, double y, double radius, double alpha = 1) {
    auto sprite = make<Sprite>();
    sprite->graphics().beginFill(rgb, alpha);
    sprite->graphics().drawCircle(0, 0, radius);
    sprite->setPosition(x, y);
    return sprite;
}

std::shared_ptr<Pixels> checks(int size, std::uint32_t one, std::uint32_t other) {
    auto pixels = std::make_shared<Pixels>(size, size);
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) pixels->row(y)[x] = (x / 8 + y / 8) % 2 ? one : other;
    }
    return pixels;
}

// --- what the pictures show ---

void shapes(Stage& stage) {
    auto sprite = stage.addChild(make<Sprite>());
    Graphics& g = sprite->graphics();
    Paint sun;
    sun.kind = Paint::Radial;
    sun.matrix = {22, 0, 0, 22, 28, 28};
    sun.stops = {{0, 0xFFFFF3C4}, {0.6, 0xFFFFC857}, {1, 0x00FF8C42}};
    g.beginFill(sun);
    g.drawRect(4, 4, 48, 48);
    Paint sky;
    sky.kind = Paint::Linear;
    sky.matrix = {0, 48, -48, 0, 60, 4};
    sky.stops = {{0, 0xFF2E86AB}, {1, 0xFFA9DEF9}};
    g.beginFill(sky);
    g.drawRoundRect(60, 4, 48, 48, 20, 20);
    Paint tiles;
    tiles.kind = Paint::Picture;
    tiles.picture = checks(16, 0xFF5C4D7D, 0xFFF18F01);
    tiles.spread = Paint::Repeat;
    tiles.matrix = Matrix::translation(116, 4) * Matrix::rotation(0.5);
    g.beginFill(tiles);
    g.drawCircle(140, 28, 24);
    g.endFill();
    g.lineStyle(5, 0xA23B72, 1, Stroke::RoundCap, Stroke::RoundJoin);
    g.moveTo(8, 100);
    g.curveTo(28, 50, 48, 100);
    g.lineStyle(5, 0x17BEBB, 0.6, Stroke::ButtCap, Stroke::MiterJoin, 8);
    g.moveTo(62, 100);
    g.lineTo(84, 66);
    g.lineTo(106, 100);
    g.lineStyle(0, 0x000000);
    g.beginFill(0x76B041);
    g.moveTo(140, 62);
    for (int i = 1; i <= 5; ++i) g.lineTo(140 + 22 * std::sin(i * 4 * M_PI / 5), 84 - 22 * std::cos(i * 4 * M_PI / 5));
}

void pictures(Stage& stage) {
    auto pixels = checks(24, 0xFFE4572E, 0xFF2E86AB);
    auto add = [&](double x, double y, bool fSmooth = true) {
        auto bitmap = stage.addChild(make<Bitmap>(pixels, fSmooth));
        bitmap->setPosition(x, y);
        return bitmap;
    };
    add(4.3, 3.8);
    add(36, 4)->setRotation(20);
    add(64, 4)->setScale(2);
    add(116, 4, false)->setScale(1.7);
    add(28, 60)->setScale(-1, 1);
    add(36, 62)->setScale(0.3);
    add(50, 60)->setAlpha(0.5);
    add(80, 60)->setColorTransform(ColorTransform::tint(0x76B041));
    add(108, 60)->setColorTransform({0.5, 1, 1, 1, 100, 0, 0, 0});
    auto bits = add(136, 60);
    bits->setScrollRect(Rect{8, 8, 12, 10});
}

void masks(Stage& stage) {
    auto stripes = [&](double x, double y) {
        auto group = stage.addChild(make<Sprite>());
        group->setPosition(x, y);
        for (int i = 0; i < 6; ++i) group->addChild(box(i % 2 ? 0x17BEBB : 0xE4572E, 0, i * 8, 48, 8));
        return group;
    };
    stripes(4, 4)->setMask(disc(0, 24, 24, 20, 0));
    stripes(56, 4)->setMask(box(0, 10, 10, 20, 30));
    auto turned = box(0, 24, 0, 34, 34);
    turned->setRotation(45);
    stripes(108, 4)->setMask(turned);
    auto fade = make<Sprite>();
    Paint paint;
    paint.kind = Paint::Linear;
    paint.matrix = {48, 0, 0, 48, 0, 0};
    paint.stops = {{0, 0x00000000}, {1, 0xFF000000}};
    fade->graphics().beginFill(paint);
    fade->graphics().drawRect(0, 0, 48, 48);
    stripes(4, 60)->setMask(fade, DisplayObject::MaskKind::Alpha);
    auto holed = stripes(56, 60);
    holed->setBlendMode(BlendMode::Layer);
    holed->addChild(disc(0, 24, 24, 14))->setBlendMode(BlendMode::Erase);
    auto scrolled = stripes(120, 66);
    scrolled->setRotation(15);
    scrolled->setScrollRect(Rect{6, 4, 30, 30});
}

void blends(Stage& stage) {
    const BlendMode modes[] = {BlendMode::Normal,  BlendMode::Multiply, BlendMode::Screen,
                               BlendMode::Overlay, BlendMode::Add,      BlendMode::Erase};
    stage.addChild(box(0x5C4D7D, 0, 20, 160, 20));
    stage.addChild(box(0xFFC914, 0, 76, 160, 20, 0.7));
    for (int i = 0; i < 6; ++i) {
        auto under = stage.addChild(disc(0xE4572E, 28 + i % 3 * 50, 28 + i / 3 * 56, 16));
        auto over = stage.addChild(disc(0x17BEBB, 40 + i % 3 * 50, 34 + i / 3 * 56, 16, i == 5 ? 0.5 : 1));
        over->setBlendMode(modes[i]);
    }
}

void filters(Stage& stage) {
    const std::vector<Filter> all[] = {
        {Filter::glow(0xFFC914, 1, 8, 8, 2, 2)},
        {Filter::dropShadow(5, 45, 0x000000, 0.6, 5, 5, 1, 2)},
        {Filter::blur(8, 8, 2)},
        {Filter::glow(0xFFFFFF, 1, 8, 8, 2, 2, true)},
        {Filter::dropShadow(4, 45, 0x000000, 1, 4, 4, 1, 1, false, true)},
        {Filter::colorMatrix({.3, .6, .1, 0, 0, .3, .6, .1, 0, 0, .3, .6, .1, 0, 0, 0, 0, 0, 1, 0}),
         Filter::glow(0xE4572E, 1, 3, 3, 8)},
    };
    for (int i = 0; i < 6; ++i) {
        auto group = stage.addChild(make<Sprite>());
        group->setPosition(28 + i % 3 * 52, 30 + i / 3 * 58);
        group->addChild(box(0x2E86AB, -14, -14, 20, 20));
        group->addChild(disc(0x76B041, 4, 4, 12));
        group->setFilters(all[i]);
    }
}

// Places in depth, as two textured triangles that share an edge.
class Plane : public DisplayObject {
protected:
    void draw(Recorder& recorder) const override {
        const Vertex corners[] = {
            {{10, 30}, {0, 0}, 1}, {{150, 8}, {48, 0}, 2}, {{150, 112}, {48, 48}, 2}, {{10, 90}, {0, 48}, 1}};
        recorder.triangles(*pixels_, {corners[0], corners[1], corners[2], corners[0], corners[2], corners[3]});
    }

private:
    std::shared_ptr<Pixels> pixels_ = checks(48, 0xFF2E86AB, 0xFFFFC914);
};

void triangles(Stage& stage) { stage.addChild(make<Plane>()); }

struct Case {
    const char* name;
    void (*fill)(Stage&);
};

const Case kCases[] = {{"shapes", shapes}, {"pictures", pictures}, {"masks", masks},
                       {"blends", blends}, {"filters", filters},   {"triangles", triangles}};

std::string fileText(const std::filesystem::path& path) {
    std::ostringstream text;
    text << std::ifstream(path, std::ios::binary).rdbuf();
    return text.str();
}

// Compares with the pictures beside this file. REFRESH_PICTURES=1 ./test -R ^Painter writes them anew;
// look at them before you commit them.
TEST(Painter, DrawsThePicturesBesideThisFile) {
    const std::filesystem::path folder = "runtime/tests/pictures";
    for (const Case& c : kCases) {
        SCOPED_TRACE(c.name);
        auto stage = make<Stage>(160, 120);
        c.fill(*stage);
        const Pixels now = pictureOf(*stage);
        const std::filesystem::path file = folder / (std::string(c.name) + ".png");
        if (std::getenv("REFRESH_PICTURES")) savePng(now, file);
        const auto wanted = decodePicture(fileText(file));
        ASSERT_TRUE(wanted);
        ASSERT_EQ(wanted->width(), now.width());
        int different = 0;
        for (int i = 0; i < now.width() * now.height(); ++i) {
            for (int shift = 0; shift < 32; shift += 8) {
                const int a = now.row(0)[i] >> shift & 255, b = wanted->row(0)[i] >> shift & 255;
                different += std::abs(a - b) > 3;
            }
        }
        EXPECT_LE(different, 40);
        if (different <= 40) continue;
        savePng(now, std::string("out/") + c.name + ".png");
    }
}

// Large shapes are rasterised in pieces.
TEST(Painter, PiecesOfAShapeFitTogether) {
    Graphics g;
    g.beginFill(0x2E86AB);
    g.lineStyle(7, 0xE4572E, 1, Stroke::SquareCap, Stroke::MiterJoin, 6);
    g.drawEllipse(-20, 10, 130, 60);
    g.endFill();
    g.moveTo(90, 10);
    g.curveTo(130, 60, 60, 70);
    g.lineTo(5, -30);
    for (double scale : {1.0, -1.3}) {
        const Matrix matrix = Matrix::translation(50, 50) * Matrix::rotation(0.3) * Matrix::scaling(scale, 1);
        Pixels whole(100, 100);
        paintShape(whole, *g.drawing(), matrix, 0, 0, false);
        int different = 0;
        for (int piece = 0; piece < 16; ++piece) {
            const int left = piece % 4 * 25, top = piece / 4 * 25;
            Pixels part(25, 25);
            paintShape(part, *g.drawing(), matrix, left, top, false);
            for (int i = 0; i < 625; ++i) {
                const std::uint32_t a = part.row(0)[i], b = whole.row(top + i / 25)[left + i % 25];
                for (int shift = 0; shift < 32; shift += 8) {
                    different += std::abs(int(a >> shift & 255) - int(b >> shift & 255)) > 2;
                }
            }
        }
        EXPECT_EQ(different, 0);
    }
}

// However flat it is drawn, a part of a picture shows nothing of what lies beside it.
TEST(Painter, FlatPicturesEndWhereTheyEnd) {
    Pixels picture(4, 20, 0xFFFF0000);
    PixelTools::fill(picture, {0, 10, 4, 1}, 0xFF0000FF);
    DrawList list;
    Recorder(list).picture(picture, {0, 10, 4, 1}, Matrix::translation(0, 5) * Matrix::scaling(10, 0.1));
    EXPECT_EQ(drawn(list, 40, 10).row(5)[20], 0x1A00001Au);
}

// Only tiles that changed are drawn again: that must never show.
TEST(Painter, BringsAPictureUpToDate) {
    auto stage = make<Stage>(300, 200);
    masks(*stage);
    blends(*stage);
    filters(*stage);
    auto moving = stage->addChild(make<Sprite>());
    pictures(*stage);
    triangles(*stage);
    moving->addChild(disc(0x123456, 0, 0, 20, 0.7))->setFilters({Filter::glow(0xFFFFFF)});
    Painter painter;
    Pixels screen(300, 200);
    DrawList list;
    for (int frame = 0; frame < 40; ++frame) {
        moving->setPosition(frame * 7.3, 100 + 90 * std::sin(frame));
        if (DisplayObject* child = stage->childAt(frame % stage->numChildren())) {
            if (frame % 3 == 0) child->setAlpha(frame % 2 ? 1 : 0.4);
            if (frame % 3 == 1) child->setVisible(!child->visible());
            if (frame % 3 == 2) child->setRotation(frame * 5);
        }
        stage->record(list);
        painter.paint(list, screen, kPaper);
        ASSERT_TRUE(PixelTools::isEqual(screen, drawn(list, 300, 200, kPaper))) << "frame " << frame;
    }
    painter.paint(list, screen, kPaper);
    EXPECT_TRUE(painter.changedAreas().empty());
}

// Else a note that fades draws the whole room anew, a phone's three million pixels.
TEST(Painter, AFadingLayerChangesItsOwnPlace) {
    auto stage = make<Stage>(600, 400);
    auto note = stage->addChild(disc(0x123456, 100, 100, 10));
    note->setBlendMode(BlendMode::Layer);
    Painter painter;
    Pixels screen(600, 400);
    DrawList list;
    for (double alpha : {0.8, 0.4}) {
        note->setAlpha(alpha);
        stage->record(list);
        painter.paint(list, screen, kPaper);
    }
    ASSERT_FALSE(painter.changedAreas().empty());
    for (const Rect& area : painter.changedAreas()) EXPECT_LT(area.right() + area.bottom(), 400);
}

}  // namespace

namespace plain_kernels {
extern const Kernels table;
}

namespace {

// Every processor draws the same pixels.
// The same glowing thing stands alone and in a group that has a shadow: whoever needs its picture first, makes it.
TEST(Painter, FilteredThingsInFilteredGroups) {
    for (const bool fGroupFirst : {true, false}) {
        const auto picture = checks(40, 0xFF3C91E6, 0xFF3C91E6);
        auto stage = make<Stage>(200, 100);
        auto group = make<Sprite>(), alone = make<Sprite>();
        group->setFilters({Filter::dropShadow(2, 45, 0x101010, 1, 3, 3)});
        for (const auto& parent : {group, alone}) {
            auto thing = make<Bitmap>(picture);
            thing->setPosition(20, 20);
            thing->setFilters({Filter::glow(0xFA824C, 1, 6, 6, 2)});
            parent->addChild(thing);
        }
        alone->setX(100);
        stage->addChild(fGroupFirst ? group : alone);
        stage->addChild(fGroupFirst ? alone : group);
        const Pixels seen = pictureOf(*stage);
        EXPECT_EQ(seen.row(30)[30], 0xFF3C91E6);
        EXPECT_EQ(seen.row(30)[130], 0xFF3C91E6);
    }
}

TEST(Painter, PicturesAreTheSameAfterTheyRested) {
    std::shared_ptr<Pixels> noise = checks(90, 0xFF102030, 0);
    for (int x = 0; x < 90; ++x) noise->row(x)[x] = std::uint32_t(x) * 0x01010101;
    for (const Pixels& shown : {Pixels(300, 301, 0xFF884422), *checks(300, 0xFF102030, 0), *noise, Pixels(1, 1, 7)}) {
        KeptPicture kept;
        kept.make([&] { return std::make_unique<Pixels>(shown); });
        kept.rest();
        EXPECT_LT(kept.bytes(), 300u + shown.bytes());
        EXPECT_EQ(kept.pixels, nullptr);
        kept.make([]() -> std::unique_ptr<Pixels> { throw std::logic_error("drawn a second time"); });
        ASSERT_EQ(kept.pixels->bytes(), shown.bytes());
        EXPECT_EQ(std::memcmp(kept.pixels->row(0), shown.row(0), shown.bytes()), 0);
    }
}

TEST(Painter, LoopsForNewerProcessorsDoTheSame) {
    const auto picture = checks(40, 0x80402010, 0xFF2E86AB);
    Tint half, full;
    half.kind = Tint::Alpha;
    half.alpha = 100;
    full.kind = Tint::Full;
    for (int i = 0; i < 4; ++i) full.times[i] = 0.3f * float(i + 1), full.plus[i] = float(10 * i);
    const Matrix turned = Matrix::translation(18, -3) * Matrix::rotation(0.7) * Matrix::scaling(0.6, 0.8);
    for (const Tint& tint : {Tint(), half, full}) {
        for (bool fSmooth : {false, true}) {
            const Sampling s{picture->row(0), 40,        0,        0,        40,       40,       0,       0,    40, 40,
                             turned.tx,       turned.ty, turned.a, turned.b, turned.c, turned.d, fSmooth, false};
            auto draw = [&](const Kernels& k) {
                auto tile = std::make_unique<TileBuffer>();
                std::fill_n(tile->todo, kTile, ~std::uint64_t(0));
                tile->rows = ~std::uint64_t(0);
                k.copy(*tile, {3, 5, 40, 30}, picture->row(0), 40, tint);
                k.sample(*tile, {0, 0, 64, 64}, s, tint);
                k.fill(*tile, {0, 0, 50, 50}, 0x10080402);
                k.mask(tile->pixels, picture->row(0), 1000);
                return tile;
            };
            const auto one = draw(plain_kernels::table), other = draw(kernels());
            EXPECT_TRUE(std::equal(one->pixels, one->pixels + kTile * kTile, other->pixels));
            EXPECT_TRUE(std::equal(one->todo, one->todo + kTile, other->todo));
        }
    }
}

}  // namespace
}  // namespace runtime
