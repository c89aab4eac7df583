/*
 * Tests dialogs, scroll bars, dropdowns and text inputs as people use them, with simulated
 * touches, keys and time on a stage. Most tests put a widget on the fixture's page, act on it by
 * coordinates and compare its geometry or the words its listeners collected. The collected words
 * matter as much for what is absent as for their order: a repeated value or a disabled button must
 * add none. Several tests also end by checking that nothing stays behind on the stage.
 */
#include "client/core/PlayerReset.h"
#include "client/gpu/core/Mvector.h"
#include "client/gpu/ui/ButtonText.h"
#include "client/gpu/ui/Dialog.h"
#include "client/gpu/ui/Dropdown.h"
#include "client/gpu/ui/HelperDob.h"
#include "client/gpu/ui/HelperGpuInit.h"
#include "client/gpu/ui/Label.h"
#include "client/gpu/ui/ModalLayer.h"
#include "client/gpu/ui/Scrollbar.h"
#include "client/gpu/ui/Textinput.h"
#include "client/gpu/ui/tests/GpuWidgetTest.h"
#include "runtime/TextField.h"

namespace zantalia {
namespace {

struct GpuDialogTest : GpuWidgetTest {
    Ref<Dialog> show(double width, double height, bool fBottomButtons = false, bool fHeader = true) {
        auto dialog = make<Dialog>(page.get(), KstyleDialog::Standard(), make<GpuSprite>(), width, height,
                                   fHeader ? std::optional<FString>("Title") : std::nullopt, fBottomButtons, fHeader);
        page->addChild(dialog);
        return dialog;
    }
    void tap(double x, double y) {
        press(x, y);
        release(x, y);
    }
    // Taps the middle as the stage sees it, so the object may sit at any depth.
    void tap(const DisplayObject& dob) {
        const Point middle = dob.bounds(stage->gpuStage()).center();
        tap(middle.x, middle.y);
    }
    // Joins the words with blanks, so one comparison checks their number and their order.
    static std::string said(const std::vector<std::string>& words) {
        std::string all;
        for (const std::string& word : words) all += (all.empty() ? "" : " ") + word;
        return all;
    }
};

TEST_F(GpuDialogTest, FramesSurroundTheirContent) {
    // The content is 600 high. A header puts 300 above it and no header 80; below it come 300 with
    // bottom buttons and 80 without. So 300 + 600 + 80 = 980, 300 + 600 + 300 = 1200 and 80 + 600
    // + 80 = 760.
    for (const auto& [fBottomButtons, fHeader, height] :
         {std::tuple(false, true, 980.0), {true, true, 1200.0}, {false, false, 760.0}}) {
        auto dialog = show(1000, 600, fBottomButtons, fHeader);
        EXPECT_EQ(dialog->width(), 1160);
        EXPECT_EQ(dialog->height(), height);
        EXPECT_EQ(dialog->dobContent()->y(), fHeader ? 300 : 80);
        const DisplayObject* close = dialog->childByName("close");
        // The close button sticks out of the frame, 25 to the right and 40 at the top.
        EXPECT_EQ(close->x() + close->width(), 1160 + 25);
        EXPECT_EQ(close->y(), -40);
    }
    // The same frame counted the other way: 2640 + 160 = 2800 wide and 1480 + 300 + 300 = 2080
    // high.
    EXPECT_EQ(Dialog::computeFullscreenContentWidth(*KstyleDialog::Standard()), 2640);
    EXPECT_EQ(Dialog::computeFullscreenContentHeight(*KstyleDialog::Standard(), true, true), 1480);
}

TEST_F(GpuDialogTest, ButtonsActBeforeTheyClose) {
    std::vector<std::string> heard;
    const auto hear = [&](const char* word) {
        return Button::Function(page.get(), [&heard, word] { heard.push_back(word); });
    };
    auto dialog = show(1000, 300, true);
    dialog->triggers()->addFunction(dialog->trig_close, hear("closed"));
    dialog->triggers()->addFunction(dialog->trig_buttonClose, hear("cross"));
    auto ok = dialog->addConfirmButton(std::nullopt, true, hear("ok"));
    auto cancel = dialog->addCancelButton();
    EXPECT_EQ(ok->x() + ok->width(), dialog->width() - 80);
    EXPECT_EQ(cancel->x() + cancel->width() + dialog->style()->dxBottomButtonSpacing, ok->x());
    // Keeps the dialog after its first close, so that the same one can be closed again by its
    // cross.
    dialog->fAutoRemoveAndDisposeOnClose = false;
    dialog->removeBottomButton(cancel);
    tap(*ok);
    EXPECT_EQ(said(heard), "ok closed");
    EXPECT_TRUE(dialog->parent());
    dialog->setFEnabled(false);
    // Must add no word; the comparison after the cross would show it.
    tap(*ok);
    dialog->setFEnabled(true);
    dialog->fAutoRemoveAndDisposeOnClose = true;
    tap(*dialog->childByName("close"));
    EXPECT_EQ(said(heard), "ok closed cross closed");
    EXPECT_FALSE(dialog->parent());
    // The second close also disposed the dialog, which leaves it without children.
    EXPECT_EQ(dialog->numChildren(), 0);
}

TEST_F(GpuDialogTest, AModalDialogGoesWithItsOwner) {
    std::string shown;
    SpriteGpu::getInst({page, [&](SpriteGpu& root) {
                            // Writes a plus when the modal layer starts to show and a minus when
                            // it stops.
                            ModalLayer::install(root, {page, [&](bool fShowing) { shown += fShowing ? "+" : "-"; }});
                        }});
    // Counted with the layer installed, to be compared once the dialogs are gone.
    const int cchild = stage->gpuStage()->numChildren();
    auto below = page->addChild(page->mkButtonText(KstyleDialog::Standard()->styleButtonConfirm, "Below"));
    int cclick = 0;
    below->triggers()->addFunction(below->trig_clicked, {page, [&] { ++cclick; }});
    const std::size_t ctxman = Txman::rgtxmanInUse().size();
    auto owner = make<GpuPage>();
    // Two dialogs are open at once, yet the layer reports a single plus and a single minus.
    for (int i = 0; i < 2; ++i) {
        auto dialog = make<Dialog>(owner.get(), KstyleDialog::Standard(), make<GpuSprite>(), 800, 300);
        dialog->addChild(dialog->mkTextinput(KstyleDialog::Standard()->styleTextinput));
        dialog->showModal(Kmodal::Shell());
        EXPECT_EQ(dialog->x(), (SpriteGpu::dxWidth - dialog->width()) / 2);
    }
    // The button lies under the modal layer and must not get this tap.
    tap(*below);
    EXPECT_EQ(cclick, 0);
    EXPECT_GT(Txman::rgtxmanInUse().size(), ctxman);
    // Disposing the owner is all it takes: both dialogs close, their texture managers are given
    // back and the button can be tapped again.
    owner->dispose();
    EXPECT_EQ(Txman::rgtxmanInUse().size(), ctxman);
    tap(*below);
    EXPECT_EQ(cclick, 1);
    EXPECT_EQ(shown, "+-");
    EXPECT_EQ(stage->gpuStage()->numChildren(), cchild);

    // This dialog has no owner to close it, so the player's reset has to.
    auto left = make<Dialog>(nullptr, KstyleDialog::Standard(), make<GpuSprite>(), 800, 300);
    left->showModal(Kmodal::Shell());
    PlayerReset::run();
    EXPECT_FALSE(left->parent());
    EXPECT_EQ(shown, "+-+-");
}

// --- scroll bar ---

TEST_F(GpuDialogTest, TheThumbScrolls) {
    auto bar =
        page->addChild(make<Scrollbar>(page.get(), page->txman(), KstyleDialog::Standard()->styleScrollbar, true, 600));
    const DisplayObject& thumb = *bar->childAt(1);
    // With no content to scroll, the thumb fills the track: 600 less 8 at each end.
    EXPECT_EQ(thumb.height(), 584);
    bar->setDuContent(1800);
    // A view of 600 shows a third of 1800, so the thumb is a third of the track.
    EXPECT_NEAR(thumb.height(), 584 / 3.0, 0.01);
    std::vector<std::string> heard;
    bar->listeners()->addDetailed(
        bar->prop_uScroll, page.get(), [&](const PropertyChange& c) { heard.push_back(*c.valueNew.text()); });
    bar->set_uScroll(600, false);
    // The same value again must not be heard.
    bar->set_uScroll(600, false);
    // The thumb starts 8 down and has moved by 600 / 1800 of 584, which is 194.67.
    EXPECT_NEAR(thumb.y(), 202.67, 0.01);
    // The thumb now covers about 203 to 397, so this press takes hold of it. The drag ends at
    // 1200, the content's 1800 less the 600 in view.
    press(20, 300);
    move(900, 3000);  // the pointer may leave it
    EXPECT_EQ(said(heard), "600 1200");
    release(900, 3000);
    // Once released, the thumb no longer follows the pointer.
    move(20, 300);
    EXPECT_EQ(said(heard), "600 1200");
    press(20, 500);
    // Disposed in the middle of a drag; the move after it must find nothing left to act on.
    bar->dispose();
    move(20, 300);
}

TEST_F(GpuDialogTest, OnPhonesTheThumbShowsAroundAScroll) {
    Scrollbar::initNative(true);
    auto bar =
        page->addChild(make<Scrollbar>(page.get(), page->txman(), KstyleDialog::Standard()->styleScrollbar, true, 600));
    const DisplayObject& thumb = *bar->childAt(1);
    bar->setDuContent(1800);
    // A scroll without a finger on the content doesn't bring the thumb up.
    bar->set_uScroll(100, false);
    EXPECT_FALSE(thumb.visible());
    bar->setFUserCurrentlyTouchScrolling(true);
    bar->set_uScroll(200, true);
    // However long the touch lasts, the thumb stays; the delay counts from its end.
    step(3000);
    EXPECT_TRUE(thumb.visible());
    bar->setFUserCurrentlyTouchScrolling(false);
    // Stops 100 short of the delay, with the thumb still at full strength. The next step goes 300
    // past it, enough for the whole fade.
    step(bar->style()->dtickTouchFadeDelay - 100);
    EXPECT_EQ(thumb.alpha(), 1);
    step(400);
    EXPECT_FALSE(thumb.visible());
}

// --- dropdown ---

TEST_F(GpuDialogTest, ADropdownChoosesOnce) {
    auto dropdown = page->addChild(page->mkDropdown(KstyleDialog::Standard()->styleDropdown, 600, 130));
    std::vector<std::string> heard;
    dropdown->listeners()->addDetailed(dropdown->prop_valueSelected, page.get(), [&](const PropertyChange& c) {
        // Writes old>new with a dash for no value, so the first choice reads "->Mill".
        heard.push_back(c.valueOld.text().value_or("-") + ">" + c.valueNew.text().value_or("-"));
    });
    dropdown->listen(Dropdown::SELECTION_CHANGED, page, [&] { heard.push_back("event"); });
    // Without choices there is nothing to open.
    tap(300, 60);
    EXPECT_FALSE(dropdown->fOpen());
    auto towns = make<Mvector>();
    for (const char* town : {"Harbour", "Mill", "Plaza"}) towns->add(town);
    dropdown->syncChoices(towns);
    tap(300, 60);
    EXPECT_TRUE(dropdown->fOpen());
    tap(300, 130 + 104 + 50);  // the second row
    EXPECT_FALSE(dropdown->fOpen());
    tap(300, 60);
    // Choosing the selected row again closes the list but is not heard as a change.
    tap(300, 130 + 104 + 50);
    EXPECT_EQ(said(heard), "->Mill event");
    tap(300, 60);
    // A tap far outside closes the list and keeps the choice.
    tap(2000, 2000);
    EXPECT_FALSE(dropdown->fOpen());
    tap(300, 60);
    // Removing the selected choice clears the selection, and the listeners hear of it like any
    // other change.
    towns->remove("Mill");
    EXPECT_EQ(said(heard), "->Mill event Mill>- event");
    EXPECT_EQ(dropdown->cvalue(), 2);
    dropdown->removeFromParent(true);
    // The dropdown must not leave its touch listener on the stage when it goes.
    EXPECT_FALSE(stage->gpuStage()->hasEventListener("touch"));
}

// --- text input ---

TEST_F(GpuDialogTest, PeopleTypeIntoAFieldOverTheBox) {
    // A Textinput moves the viewport for the soft keyboard only if this helper exists.
    HelperGpuInit::init();
    const Ref<const StyleTextinput>& style = KstyleDialog::Standard()->styleTextinput;
    auto name = page->addChild(page->mkTextinput(style, 800));
    auto number = page->addChild(page->mkTextinput(style, 800));
    // Low enough for the soft keyboard to cover it later.
    number->setY(1900);
    number->restrictPositiveInteger();
    auto group = make<Focusgroup>();
    group->add(*name);
    group->add(*number);
    int center = 0;
    name->triggers()->addFunction(name->trig_enter, {page, [&] { ++center; }});
    name->fPreventLineFeedEntry = true;
    name->setStInput("Rose cottage");

    const Point middle = name->bounds(stage->gpuStage()).center();
    tap(middle.x, middle.y);
    ASSERT_TRUE(name->fFocused());
    auto field = dynamic_cast<TextField*>(stage->focus());
    ASSERT_TRUE(field);
    EXPECT_TRUE(HelperDob::computeNativeStageRectangle(*name, {0, 0, 800, 100}).contains(field->position()));
    // The tap put the caret where it landed; 12 is the end of "Rose cottage".
    field->setSelection(12, 12);
    stage->typeText(" 7");
    EXPECT_EQ(name->stInput(), "Rose cottage 7");
    stage->keyPressed(key::Enter);
    EXPECT_EQ(center, 1);

    // The group passes the focus on, so one input loses its field as the other gets one.
    stage->keyPressed(key::Tab);
    EXPECT_FALSE(name->fFocused());
    EXPECT_TRUE(number->fFocused());
    // The x is not among the digits allowed and gets dropped.
    stage->typeText("4x2");
    EXPECT_EQ(number->stInput(), "42");

    // Covers the screen from 540 down. The next frames place the field again and with it move the
    // viewport, until the input is above that edge.
    stage->setSoftKeyboard(Rect{0, 540, 1620, 540});
    step(100);
    EXPECT_LT(number->bounds(nullptr).bottom(), 540);
    // A press outside the input ends the focus, which returns the viewport to 0 and takes the
    // touch listener off the stage.
    press(2000, 1000);
    release(2000, 1000);
    EXPECT_FALSE(number->fFocused());
    EXPECT_EQ(stage->gpuStage()->viewPort().y, 0);
    EXPECT_FALSE(stage->gpuStage()->hasEventListener("touch"));
}

}  // namespace
}  // namespace zantalia
