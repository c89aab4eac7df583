/*
 * Drives the GPU side's widgets on a real stage: labels, raster fonts, buttons, marks and a mascot
 * go onto the fixture's page, get pointer input and time, and are then asked for their sizes,
 * states and callback counts. Positions given to move(), press() and release() are GPU units,
 * while stage->click() takes pixels of the stage. What depends on drawing or on zooming shows only
 * after draw() or step(), so the order of calls within a test matters.
 */
#include "client/gpu/ui/tests/GpuWidgetTest.h"

#include "client/gallery/Gallery.h"
#include "client/gpu/ui/Checkbox.h"
#include "client/gpu/ui/Ktypeface.h"
#include "client/gpu/ui/Rasterfont.h"
#include "client/gpu/ui/SpriteMascot.h"
#include "client/ui/DrawUtils.h"
#include "runtime/Cursor.h"

namespace zantalia {
namespace {

using namespace runtime;

TEST_F(GpuWidgetTest, GalleryPagesLeaveNothingBehind) {
    // The fixture's own page has to go first, or the root could not count down to zero children
    // below.
    page->removeFromParent(true);
    GpuStage& gpuStage = *stage->gpuStage();
    Container* root = nullptr;
    // The pointer is filled in by the callback, and the loop relies on that having happened.
    SpriteGpu::getInst({page, [&](SpriteGpu& sprite) { root = &sprite; }});
    for (const Gallery::Page& shown : Gallery::pages()) {
        if (!shown.name.starts_with("gpu")) continue;
        Ref<DisplayObject> object = stage->addChild(shown.build());
        load(1000);
        draw();
        // Proves that the page really made textures; otherwise finding none afterwards would mean
        // nothing.
        EXPECT_GT(CacheTexture::ctextureMaster(), 5) << shown.name;
        stage->removeChild(object);
        // This reference would keep the page and its textures alive after its removal, so it is
        // dropped before counting.
        object = nullptr;
        load(1000);
        EXPECT_EQ(Txman::rgtxmanInUse().size(), 0u) << shown.name;
        EXPECT_EQ(CacheTexture::ctextureMaster(), 0) << shown.name;
        EXPECT_EQ(root->numChildren(), 0) << shown.name;
        for (const char* event : {"touch", "resize", "addedToStage"}) {
            EXPECT_FALSE(gpuStage.hasEventListener(event)) << shown.name << " " << event;
        }
    }
}

// --- texts ---

TEST_F(GpuWidgetTest, ALabelIsDrawnAnewOnceItsScaleHasSettled) {
    auto holder = page->addChild(make<GpuSprite>());
    auto label = holder->addChild(page->mkLabelString("Lamps", KstyleText::BodyLarge()));
    // Whether the label was drawn anew shows in the identity of its first child: the same object
    // means the old drawing is still in use.
    const auto drawn = [&] { return label->childAt(0); };
    const DisplayObject* first = drawn();
    draw();
    EXPECT_EQ(drawn(), first);
    // Each draw here meets another scale than the one before, so the label keeps its old drawing,
    // merely stretched, through 1.2, 1.5 and 2.0.
    for (double scale : {1.2, 1.5, 2.0}) {
        holder->setScale(scale);
        draw();
        EXPECT_EQ(drawn(), first) << scale;
    }
    // The label must ask for one more draw by itself, or it would stay stretched on a stage where
    // nothing else changes. That draw finds the scale still at 2.0 and replaces the child.
    EXPECT_TRUE(stage->needsDrawing());
    draw();
    EXPECT_NE(drawn(), first);
    // Once drawn anew the label must come to rest, and not keep the stage drawing forever.
    draw();
    draw();
    EXPECT_FALSE(stage->needsDrawing());
}

TEST_F(GpuWidgetTest, LabelsTakeTheSizeOfTheirTextOrTheirBox) {
    auto label = page->mkLabel("Lamps", KstyleText::BodyLarge());
    const double width = label->width();
    EXPECT_EQ(label->bounds(label.get()).right(), width);
    // While rendering is paused, a new style and text leave the width as it was; resuming brings
    // it up to date.
    label->pauseRendering();
    label->setStyleAndSt(KstyleText::BodySmall(), "Lamps and more lamps");
    EXPECT_EQ(label->width(), width);
    label->resumeRendering();
    EXPECT_GT(label->width(), width);

    const auto wrapped = KstyleText::BodyLarge()->clone().ktextfit(Ktextfit::WordWrap).finish();
    auto lines = page->mkLabel("Lamps and more lamps on the whole square", wrapped, 400);
    // With a box of 400 the width is that of the box, however the lines break; the wrapping shows
    // in the height instead.
    EXPECT_EQ(lines->width(), 400);
    EXPECT_GT(lines->height(), 3 * 60);
    auto right = page->mkLabel("Lamps", KstyleText::BodyLarge()->clone().kalignX(Kalign::Right).finish(), 400);
    EXPECT_NEAR(right->bounds(right.get()).right(), 400, 1e-9);

    // "nägel" has five letters but six bytes in UTF-8, so matching five bullets shows that
    // characters are counted. Capitals make no difference once bullets stand for them.
    auto secret = KstyleText::BodyLarge()->clone().fShowAsPassword(true).fAllCaps(true).finish();
    EXPECT_EQ(page->mkLabel("nägel", secret)->width(), page->mkLabel("•••••", KstyleText::BodyLarge())->width());
}

TEST_F(GpuWidgetTest, RasterFontsLoadOnceAndFallBack) {
    std::vector<std::string> order;
    // The same typeface is asked for twice before it has arrived: both callbacks must run, in
    // order, but its picture may be requested only once.
    for (const char* name : {"one", "two"}) {
        Ktypeface::AllerBold.load(page.get(), {page, [&order, name] { order.push_back(name); }});
    }
    Ktypeface::Arial.load(page.get(), {page, [&order] { order.push_back("arial"); }});
    // None of the callbacks may run within load() itself, not even the one for Arial, which comes
    // first in the end though it was asked for last.
    EXPECT_TRUE(order.empty());
    load();
    EXPECT_EQ(order, (std::vector<std::string>{"arial", "one", "two"}));
    EXPECT_EQ(std::count_if(asked.begin(), asked.end(),
                            [](const std::string& url) { return url.starts_with("i/assets/fonts/aller_bold.png"); }),
              1);
    // No kerning, or it would be the same to the unit.
    EXPECT_NEAR(
        page->mkLabelRS("12,500", KstyleText::B1())->width(), page->mkLabel("12,500", KstyleText::B1())->width(), 6);
    // The widths match exactly here, without the tolerance of 6 used above, which is how the
    // fallback to an ordinary label shows.
    EXPECT_EQ(page->mkLabelRS("ランプ", KstyleText::B1())->width(), page->mkLabel("ランプ", KstyleText::B1())->width());

    // Only this test's copy of the files loses the entry; the shared set stays whole for other
    // tests.
    files.erase("i/assets/fonts/verveine.json");
    Ktypeface::Verveine.load(page.get(), {page, [&order] { order.push_back("none"); }});
    load();
    // A failed load still calls back, so nobody waits for it in vain; the missing font has to be
    // noticed by asking rasterfont().
    EXPECT_EQ(order.back(), "none");
    EXPECT_FALSE(Ktypeface::Verveine.rasterfont());
    EXPECT_TRUE(log.has("Raster Font failed to load: verveine"));
}

// Whatever reports a size of its own.
TEST_F(GpuWidgetTest, ContentThatIsScaledToFitKeepsFitting) {
    const Ref<DisplayObject> contents[] = {
        page->mkImage(TxShared::Icons.gem_large), page->mkLabel("Lamps", KstyleText::H1()),
        page->mkSlice(TxShared::Ui.Buttons.Primary.up, make<Slice9>(40, 40, 40, 40), 300, 100),
        page->mkButton(StyleButtonColors::build().finish(), nullptr, 300, 100)};
    for (const Ref<DisplayObject>& content : contents) {
        auto container =
            make<SpriteContentContainer>(nullptr, content, 200, 500, SpriteContentContainer::Margins{}, true);
        // Shrinks to 50 before growing to 400: a container that took the already scaled width for
        // the natural one would miss the last size.
        for (double width : {100, 50, 400}) container->setWidth(width);
        EXPECT_NEAR(content->width(), 400, 1e-6) << content->className();
    }
}

// --- buttons ---

TEST_F(GpuWidgetTest, StylesGiveTheSizes) {
    // Kept as an unfinished builder and copied for each case, so that settings made for one do not
    // reach the next.
    const auto textured = StyleButtonTx::build().txnameUp(TxShared::Ui.Buttons.Primary.up);
    EXPECT_EQ(BuilderStyleButtonTx(textured).finish()->widthDefault, 400);
    // A default width of 0 counts as not given, and the texture's 400 takes its place.
    EXPECT_EQ(BuilderStyleButtonTx(textured).widthDefault(0).finish()->widthDefault, 400);
    auto sizes = StyleButtonTx::build().widthMin(450).finish();
    // Without a texture the minimum serves as the default width, while a height that nobody gave
    // stays negative.
    EXPECT_EQ(sizes->widthDefault, 450);
    EXPECT_LT(sizes->heightDefault, 0);
    // A copy takes the size of its own texture.
    auto other = StyleButtonTx::clone(*BuilderStyleButtonTx(textured).finish()).txnameUp(TxShared::Ui.Buttons.Close.up);
    EXPECT_EQ(other.finish()->widthDefault, 150);

    const auto colors =
        StyleButtonColors::build().margins(50, 43, 50, 43).widthMin(400).heightDefault(140).heightMin(-1).finish();
    // The width would be 50 + 100 + 50 = 200 and is raised to the minimum of 400. The height
    // follows the content, 43 + 40 + 43 = 126, and not the default of 140, because heightMin is
    // -1.
    auto button = page->mkButton(colors, page->mkQuad(100, 40, 0));
    EXPECT_EQ(button->width(), 400);
    EXPECT_EQ(button->height(), 126);
    // A width passed to the button itself wins over the style's minimum of 400.
    EXPECT_EQ(page->mkButton(colors, page->mkQuad(100, 40, 0), 250)->width(), 250);
    EXPECT_EQ(
        page->mkButtonText(StyleButtonColors::clone(*colors).styleText(KstyleText::B1()).finish(), "")->width(), 400);
}

TEST_F(GpuWidgetTest, ButtonsFollowTheMouse) {
    int cclick = 0;
    const auto style = StyleButtonColors::build().pctMouseZoom(0.1).ksoundClick(nullptr).finish();
    auto button = page->addChild(page->mkButton(style, page->mkQuad(100, 60, 0), 200, 100, {page, [&] { ++cclick; }}));
    button->setPosition(1000, 1000);
    using K = Kbuttonstate;
    const auto expect = [&](K state, int clicks, const char* when) {
        EXPECT_EQ(button->kbuttonstate(), state) << when;
        EXPECT_EQ(cclick, clicks) << when;
    };
    // The button covers 1000 to 1200 across and 1000 to 1100 down, so this is its middle.
    move(1100, 1050);
    expect(K::Over, 0, "over");
    EXPECT_EQ(Cursor::shapeOn(*stage), Cursor::Shape::Hand);
    // The zoom takes time; after 500 it has reached its full 10 percent.
    step(500);
    EXPECT_NEAR(button->dobFrame()->scaleX(), 1.1, 1e-9);
    // The content grows about its own middle: 100 wide becomes 110, and half of the extra 10 goes
    // to the left. The button's own width leaves the zoom out, so its surroundings need not move.
    EXPECT_NEAR(button->dobContent()->x(), -5, 1e-9);
    EXPECT_EQ(button->width(), 200);
    press(1100, 1050);
    expect(K::Down, 0, "pressed");
    // 1500 lies below the button. Dragging off while pressed only lets it up, and coming back
    // presses it again, so the click still counts on release.
    move(1100, 1500);
    expect(K::Up, 0, "dragged off");
    move(1100, 1050);
    expect(K::Down, 0, "dragged back");
    release(1100, 1050);
    expect(K::Up, 1, "released");
    // A click needs both its press and its release on the button; either one alone leaves the
    // count at 1.
    press(1100, 1050);
    release(1100, 1500);
    expect(K::Up, 1, "released elsewhere");
    press(1100, 1500);
    release(1100, 1050);
    expect(K::Up, 1, "pressed elsewhere");
    // The first press falls on a page that is off, the second on one that is switched off before
    // the release. Neither may end in a click.
    page->setTouchable(false);
    press(1100, 1050);
    page->setTouchable(true);
    press(1100, 1050);
    page->setTouchable(false);
    release(1100, 1050);
    expect(K::Up, 1, "in a screen that is off");
    page->setTouchable(true);
    button->setFEnabled(false);
    press(1100, 1050);
    release(1100, 1050);
    expect(K::Disabled, 1, "disabled");
    EXPECT_EQ(Cursor::shapeOn(*stage), Cursor::Shape::Arrow);
    // A disabled button gives up its zoom although the pointer is still over it.
    step(500);
    EXPECT_NEAR(button->dobFrame()->scaleX(), 1, 1e-9);
}

TEST_F(GpuWidgetTest, ClassicObjectsCoverButtons) {
    int cclick = 0;
    auto button = page->addChild(
        page->mkButton(StyleButtonColors::build().finish(), nullptr, 200, 200, {page, [&] { ++cclick; }}));
    // In pixels of the stage: (50, 50) is (100, 100) in GPU units, the middle of the button.
    stage->click({50, 50});
    EXPECT_EQ(cclick, 1);
    // 100 pixels are 200 GPU units, so the cover hides the whole button. It stops the mouseDown
    // event, and the second click must not get through to the GPU side.
    auto cover = stage->addChild(make<Sprite>());
    DrawUtils::fillRect(cover->graphics(), 0, 0, 100, 100, 0);
    cover->listen("mouseDown", cover, [](Event& event) { event.stopPropagation(); });
    stage->click({50, 50});
    EXPECT_EQ(cclick, 1);
}

TEST_F(GpuWidgetTest, FingersMayEndBesideTheButton) {
    // This is static and would reach into other tests, hence the reset at the end.
    Button::fTouchDisplay = true;
    int cclick = 0;
    const auto style = StyleButtonColors::build().pctMouseZoom(0.1).finish();
    auto button = page->addChild(page->mkButton(style, nullptr, 200, 100, {page, [&] { ++cclick; }}));
    button->setPosition(1000, 1000);
    // The right edge lies at 1200. A finger lifted 15 units beside it still clicks, 25 units
    // beside it no longer does, and the edge itself counts, which makes two.
    const std::pair<double, int> releases[] = {{1215, 1}, {1225, 1}, {1200, 2}};
    for (const auto& [x, clicks] : releases) {
        press(1100, 1050);
        EXPECT_EQ(button->kbuttonstate(), Kbuttonstate::Down);
        release(x, 1050);
        EXPECT_EQ(cclick, clicks) << x;
    }
    // On a touch display the button does not zoom, even with pctMouseZoom set.
    EXPECT_EQ(button->dobFrame()->scaleX(), 1);
    Button::fTouchDisplay = false;
}

// A click on a button that stays selected comes while it has grown under the pointer.
TEST_F(GpuWidgetTest, AButtonThatGrewChangesItsFrameAndTextAtTheirOwnSize) {
    const auto selected = StyleButtonColors::build().colorUp(0xFF0000).styleText(KstyleText::H1()).finish();
    const auto style =
        StyleButtonColors::build()
            .pctMouseZoom(0.1)
            .centerXY()
            .styleText(KstyleText::B1())
            .styleSelected(selected)
            .finish();
    auto button = page->addChild(page->mkButtonText(style, "Lamps", 600, 200));
    move(100, 100);
    step(500);
    // Taken at full zoom. Selecting swaps the frame for that of another style, and the new one
    // must appear at this size at once, without a jump.
    const Rect grown = button->dobFrame()->bounds(button.get());
    button->setFSelected(true);
    EXPECT_EQ(button->dobFrame()->bounds(button.get()), grown);
    EXPECT_EQ(as<Label>(button->dobContent())->styleText(), KstyleText::H1());
    button->setSt("Lanterns");
    EXPECT_EQ(as<Label>(button->dobContent())->st(), FS("Lanterns"));
    move(2000, 2000);
    step(500);
    // Compared exactly: a frame or label laid out by the grown size would not return to 600 x 200,
    // nor have its middle at 300.
    EXPECT_EQ(button->dobFrame()->bounds(button.get()), (Rect{0, 0, 600, 200}));
    EXPECT_NEAR(button->dobContent()->x() + button->dobContent()->width() / 2, 300, 1);
}

TEST_F(GpuWidgetTest, StatesWithoutContentShowThatOfAStateLikeThem) {
    auto a = page->mkQuad(10, 10, 0), b = page->mkQuad(10, 10, 0), c = page->mkQuad(10, 10, 0);
    auto button = page->mkButton(StyleButtonColors::build().finish(), a);
    const auto shown = [&](Kbuttonstate state) {
        button->setKbuttonstate(state);
        return button->dobContent();
    };
    // With content for Up and Over only, Down borrows from Over and Disabled from Up. Once Down
    // has content of its own, that goes first.
    button->setContentForState(Kbuttonstate::Over, false, c);
    EXPECT_EQ(shown(Kbuttonstate::Over), c);
    EXPECT_EQ(shown(Kbuttonstate::Down), c);
    EXPECT_EQ(shown(Kbuttonstate::Disabled), a);
    button->setContentForState(Kbuttonstate::Down, false, b);
    EXPECT_EQ(shown(Kbuttonstate::Down), b);
    EXPECT_EQ(shown(Kbuttonstate::Up), a);
}

TEST_F(GpuWidgetTest, MarksTellOfChangesOnce) {
    const auto on = StyleButtonColors::build().colorUp(0xFF0000).finish();
    const auto box = StyleButtonColors::build().widthDefault(60).heightDefault(60).styleSelected(on).finish();
    const auto style = StyleCheckbox::build().styleButton(box).dxSpacing(10).finish();
    int cchange = 0;
    auto checkbox = page->addChild(page->mkCheckbox(style, "Lamps", true, {page, [&] { ++cchange; }}));
    EXPECT_TRUE(checkbox->fChecked());
    // The label starts after the box of 60 and the spacing of 10.
    EXPECT_EQ(checkbox->xLabel(), 70);
    press(30, 30);
    release(30, 30);
    // The click has already cleared the mark, so setting the same value again changes nothing and
    // must not be reported.
    checkbox->setFChecked(false);
    EXPECT_FALSE(checkbox->fChecked());
    EXPECT_EQ(cchange, 1);

    struct Place : Shared, HasNameUI {
        FString nameUI() const override { return "Harbour"; }
    };
    auto radio = page->addChild(page->mkRadio(style, Ref<Place>(make<Place>()), {}, {page, [&] { ++cchange; }}));
    radio->setPosition(0, 500);
    EXPECT_EQ(radio->stLabel(), FS("Harbour"));
    // The second click meets a radio that is already selected: it stays so and is not reported,
    // which brings the shared count from 1 to 2 only.
    for (int i = 0; i < 2; ++i) {
        press(30, 530);
        release(30, 530);
        EXPECT_TRUE(radio->fSelected());
    }
    EXPECT_EQ(cchange, 2);
    radio->setFSelected(false);
    EXPECT_TRUE(radio->touchable());
}

// --- figures ---

TEST_F(GpuWidgetTest, AMascotStandsByItsMouth) {
    const auto style =
        StyleMascot::build().txname(TxShared::Mascots.veviv_009).mouth(400, 300).pctScaleSource(2).finish();
    for (bool fFlip : {false, true}) {
        auto mascot = page->addChild(page->mkMascot(style, 0.5, fFlip));
        // The mascot's origin is its mouth: the picture is moved by (-400, -300) so that the point
        // (400, 300) lands on it. Mirrored, the picture extends to the other side and x changes
        // its sign.
        EXPECT_EQ(mascot->childAt(0)->position(), (Point{fFlip ? 400.0 : -400.0, -300}));
        mascot->setSpeech("Hello", 50);
        mascot->setSpeech("Hello again", -50);
        // The second speech replaces the first, leaving the picture and one bubble. With an offset
        // of -50 the bubble must end at or left of that.
        EXPECT_EQ(mascot->numChildren(), 2);
        EXPECT_LE(mascot->childAt(1)->bounds(mascot.get()).right(), -50);
    }
}

}  // namespace
}  // namespace zantalia
