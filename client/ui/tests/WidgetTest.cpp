#include "client/assets/ArtLibrary.h"
#include "client/ui/ButtonUtils.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/ClockTimer.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Layr.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/tests/UiTest.h"
#include "runtime/Movie.h"
#include "runtime/PixelTools.h"
#include "runtime/System.h"

namespace zantalia {
namespace {

using namespace runtime;

Ref<Sprite> box(double width, double height) {
    auto sprite = make<Sprite>();
    sprite->graphics().beginFill(0);
    sprite->graphics().drawRect(0, 0, width, height);
    return sprite;
}

std::string places(const Layr::List& list) {
    std::string all;
    for (const Layr::Layp& layp : list) {
        if (layp.dob()) all += std::to_string(int(layp.dob()->x())) + "," + std::to_string(int(layp.dob()->y())) + " ";
    }
    return all;
}

TEST(Layr, ListsFlowsAndGrids) {
    auto a = box(184, 40), b = box(184, 25.5), c = box(184, 30), d = box(184, 30);
    Layr::listV(Layr::Bottom, 300, {a, 10, b});
    EXPECT_EQ(places({a, b}), "0,225 0,275 ");
    Layr::alignX(Layr::Right, 990, {a});
    EXPECT_EQ(a->x(), 806);
    auto holder = make<Sprite>();
    const Layr::List list = {a, 20, b, 20, c, 20, d};
    Layr::flowH(0, 0, 400, 10, list, false, holder.get());
    EXPECT_EQ(places(list), "0,0 204,0 0,50 204,50 ");
    EXPECT_EQ(holder->numChildren(), 4);
    Layr::flowH(0, 0, 410, 10, list, true);
    EXPECT_EQ(places(list), "11,0 215,0 11,50 215,50 ");
    Layr::gridV(0, 0, 2, 200, 50, {a, nullptr, b}, Layr::Center, Layr::Bottom);
    EXPECT_EQ(places({a, b}), "8,10 208,24 ");
    EXPECT_THROW(Layr::alignX(Layr::Top, a, {b}), std::invalid_argument);
    EXPECT_THROW(Layr::listH(Layr::Top, 100, {a}), std::invalid_argument);
}

TEST(TextHelper, AbbreviatesNumbers) {
    const struct {
        double value;
        const char *text, *whole;
    } numbers[] = {
        {999, "999", "999"},          {1050, "1K", "1,050"},        {1999, "1.9K", "1,999"},
        {12345, "12.3K", "12.3K"},    {999999, "999.9K", "999.9K"}, {1234567, "1.2M", "1.2M"},
        {1.5e12, "1,500B", "1,500B"}, {-1500, "-1.5K", "-1,500"},   {12.7, "12", "12"},
    };
    for (const auto& n : numbers) {
        EXPECT_EQ(TextHelper::abbreviateNumber(n.value), n.text);
        EXPECT_EQ(TextHelper::abbreviateNumber(n.value, true), n.whole);
    }
}

TEST(ArtLibrary, MakesAllItsNames) {
    LogCapture log;
    for (const std::string& name : ArtLibrary::names()) {
        Ref<DisplayObject> art = ArtLibrary::create(name);
        if (ArtLibrary::size(name).x > 0) EXPECT_FALSE(art->localBounds().isEmpty()) << name;
    }
    EXPECT_TRUE(log.lines.empty()) << log.lines.front();
    Ref<DisplayObject> coin = ArtLibrary::create("Coin_Med");
    EXPECT_NEAR(coin->width(), 28, 0.5);
    EXPECT_EQ(coin->scaleX(), 1);
    EXPECT_EQ(ArtLibrary::create("No such art")->width(), 16);
    EXPECT_EQ(log.lines.size(), 1u);
}

struct WidgetTest : UiTest {};

TEST_F(WidgetTest, ButtonShowsItsStatesAndCallsOnce) {
    int clicks = 0;
    auto button = make<SpriteButton>(Kbutton::Small(), Btncontrol::Function(stage, [&] { ++clicks; }));
    auto shown = [&] { return button->childAt(0); };
    stage2d()->addChild(button);
    DisplayObject* up = shown();
    stage->pointerMoved({10, 10});
    DisplayObject* over = shown();
    stage->pointerPressed({10, 10});
    DisplayObject* down = shown();
    EXPECT_TRUE(up != over && over != down && down != up);
    stage->pointerMoved({500, 500});
    EXPECT_EQ(shown(), up);
    stage->pointerMoved({10, 10});
    EXPECT_EQ(shown(), down) << "still held";
    stage->pointerReleased({10, 10});
    EXPECT_EQ(shown(), up);
    EXPECT_EQ(clicks, 1);

    button->setFDisableOnClick(true);
    click(*button);
    click(*button);
    EXPECT_EQ(clicks, 2);
    step(70);
    EXPECT_FALSE(button->fEnabled());
    click(*button);
    EXPECT_EQ(clicks, 2);
}

TEST_F(WidgetTest, TextButtonGrowsWithItsLabel) {
    auto button = make<SpriteButtonText>(Kbutton::Positive(), FS("OK"), nullptr, 72, 24);
    EXPECT_EQ(button->width(), 72);
    button->setLabel(FS("A label that is wider than that"));
    LocaleTextField& label = *button->getLabelTextField();
    EXPECT_NEAR(button->width(), label.width() + 10, 1);
    EXPECT_NEAR(label.x(), 5, 1);
    double wide = button->width();
    button->setLabel(FS("OK"));
    EXPECT_EQ(button->width(), wide);
}

// As in most languages but English.
TEST_F(WidgetTest, LongWordsTakeSmallerLettersWhereThereIsNoMoreRoom) {
    const auto button = make<SpriteButtonText>(Kbutton::Positive(), FS("Bewohner werden"), nullptr, 72, 24);
    button->narrowTo(90);
    EXPECT_EQ(button->width(), 90);
    EXPECT_LE(button->getLabelTextField()->width(), 90);

    const TextFormat format{.font = Klocalefont::BOLD, .size = 20};
    const auto text = TextHelper::buildWrappedText(format, FS("Ein Nachmittagsspaziergang"), 160);
    EXPECT_EQ(text->numLines(), 2);
    EXPECT_LT(text->textFormat().size, 20);
    text->setText("Ein Tag");
    EXPECT_EQ(text->textFormat().size, 20);
    text->setText("Ein Nachmittagsspaziergang");
    EXPECT_EQ(text->numLines(), 2);
    const auto noWord = TextHelper::buildWrappedText(format, FS(std::string(60, 'a')), 160);
    EXPECT_EQ(noWord->textFormat().size, 20);
    for (const char* text : {"日本語日本語日本語日本語", "Sonntag—Donnerstag"}) {
        EXPECT_EQ(TextHelper::buildWrappedText(format, FS(text), 160)->textFormat().size, 20) << text;
    }
}

// A phone's has three pixels in a row where a plain one has one.
TEST_F(WidgetTest, LettersAreAsLargeOnASharpDisplay) {
    stage->resize(844, 390);
    const double plain = TextHelper::legible(10);
    EXPECT_GT(plain, 18);
    stage->resize(3 * 844, 3 * 390);
    System::setSharpness(3);
    const double sharp = TextHelper::legible(10);
    System::setSharpness(1);
    EXPECT_DOUBLE_EQ(sharp, plain);
}

TEST_F(WidgetTest, ClipsPlayByStepAndByClock) {
    auto clip =
        Movie::parse(
            "<svg data-frames='20'><g data-frame='1' data-label='Run'/><g data-frame='10' data-label='end'/></svg>", "")
            ->create();
    std::string heard;
    auto note = [&](const char* text) { return ClipHelper::Function(clip, [&heard, text] { heard += text; }); };
    ClipHelper::play(clip.get(), 2, 5, 0.5, note("stepped "));
    step(60);
    EXPECT_EQ(clip->currentFrame(), 4);
    step(100);
    EXPECT_EQ(clip->currentFrame(), 5);
    ClipHelper::play(clip.get(), "Run", "end", 1, note("played "));
    step(200);
    EXPECT_EQ(clip->currentFrame(), 10);

    ClipHelper::playRealtime(
        clip.get(), 1, 11, 10, {{5, Callback<void(Clip&)>(clip, [&] { heard += "five "; })}}, note("timed "));
    step(500);
    EXPECT_EQ(clip->currentFrame(), 6);
    step(600);
    EXPECT_EQ(clip->currentFrame(), 11);
    ClipHelper::playRealtime(clip.get(), 3, 3, 10, {}, note("looped "), true);
    step(50);
    EXPECT_EQ(clip->currentFrame(), 3);
    ClipHelper::stopRealtime(clip.get());
    step(20);
    EXPECT_EQ(heard, "stepped played five timed looped ");
    EXPECT_TRUE(ClipHelper::gotoLabel(clip.get(), "run"));
    EXPECT_FALSE(ClipHelper::gotoLabel(clip.get(), "gone"));
    EXPECT_TRUE(log.has("could not goto label \"gone\""));
}

TEST_F(WidgetTest, LabelsStretchedButtonsInTheirMiddle) {
    auto look = box(100, 30);
    auto label = look->addChild(make<TextField>());
    label->setPosition(5, 5);
    label->setWidth(90);
    auto button = stage2d()->addChild(make<ArtButton>(look, look, look, look));
    ButtonUtils::setButtonSize(*button, 200);
    ButtonUtils::setButtonText(*button, FS("Play"));
    auto* shown = dynamic_cast<TextField*>(look->childAt(look->numChildren() - 1));
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->text(), "Play");
    EXPECT_EQ(shown->scaleX(), 0.5);
    EXPECT_NEAR(shown->bounds(nullptr).center().x, stage2d()->localToGlobal({100, 0}).x, 1);
}

TEST(DrawUtils, MakesPicturesOfObjects) {
    auto square = make<Sprite>();
    DrawUtils::fillRect(square->graphics(), -5, -5, 10, 10, 0xFF0000);
    square->setScale(2);
    auto shot = DrawUtils::toBitmap(*square);
    ASSERT_EQ(shot->width(), 20);
    EXPECT_EQ(shot->pixels()->row(0)[0], 0xFFFF0000);
    EXPECT_EQ(shot->pixels()->row(19)[19], 0xFFFF0000);

    auto circle = make<Sprite>(), texture = make<Sprite>();
    DrawUtils::fillCircle(circle->graphics(), 0, 0, 10, 0);
    DrawUtils::fillRect(texture->graphics(), 0, 0, 4, 4, 0x00FF00);
    auto filled = DrawUtils::makeBitmapFill(*circle, *texture);
    ASSERT_EQ(filled->width(), 20);
    EXPECT_EQ(filled->pixels()->row(10)[10], 0xFF00FF00);
    EXPECT_EQ(filled->pixels()->row(0)[0] >> 24, 0);
}

TEST_F(WidgetTest, FitsAndMovesObjects) {
    auto wide = stage2d()->addChild(box(200, 100));
    EXPECT_EQ(SpriteHelper::scaleToFit(*wide, 100, 100, false, true), 0.5);
    EXPECT_EQ(wide->y(), 25);
    wide->setPosition(-5, 600);
    EXPECT_TRUE(SpriteHelper::restrictPosition(*wide, 20, 20, 970, 638));
    EXPECT_EQ(places({wide}), "20,588 ");

    auto twice = stage2d()->addChild(make<Sprite>());
    twice->setScale(2);
    twice->setPosition(100, 0);
    Rect before = wide->bounds(nullptr);
    SpriteHelper::moveToContainer(wide.get(), twice.get());
    EXPECT_EQ(wide->parent(), twice.get());
    EXPECT_EQ(wide->bounds(nullptr), before);

    auto cover = SpriteHelper::buildCoverupSprite(std::nullopt, Rect{626, 0, 132, 34}, true);
    EXPECT_EQ(cover->numChildren(), 3);
    EXPECT_FALSE(cover->hitTestPoint({700, 20}, true));
    EXPECT_TRUE(cover->hitTestPoint({700, 40}, true));
}

TEST_F(WidgetTest, AClockTicksEachSecondAndEndsOnce) {
    std::string heard;
    auto clock = stage2d()->addChild(make<ClockTimer>(ClockTimer::kJobClock));
    clock->listen("update", stage, [&] { heard += std::to_string(int(clock->getTimeLeft())) + " "; });
    clock->listen("timer", stage, [&] { heard += "over "; });
    const auto right = [&] {
        Pixels dot(1, 1);
        PixelTools::draw(dot, *clock, Matrix::translation(-85, -70));
        return PixelTools::get(dot, 0, 0);
    };
    clock->start(130500);
    const auto gold = right();
    step(1500);
    EXPECT_EQ(heard, "130000 129000 ");
    clock->decrement(60000);
    EXPECT_EQ(clock->getTimeLeft(), 69000);
    EXPECT_NE(right(), gold) << "the right half is over";
    heard.clear();
    clock->decrement(70000);
    step(2000);
    EXPECT_EQ(heard, "0 over ");
    EXPECT_FALSE(clock->isRunning());
}

}  // namespace
}  // namespace zantalia
