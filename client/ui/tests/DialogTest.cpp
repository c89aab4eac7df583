#include "client/ui/DialogBase2.h"

#include "client/core/localization/LocaleTextField.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/tests/UiTest.h"
#include "runtime/LastTap.h"

namespace zantalia {
namespace {

using namespace runtime;

struct DialogTest : UiTest {
    // Yes and No; notes what happens, in order.
    Ref<DialogMessageBox> open() {
        yes = DialogBase2::createDlbYes(
            {stage, [this](EventDlbClick& event) { heard += "yes" + std::to_string(event.ibutton) + " "; }});
        auto box =
            make<DialogMessageBox>("Leave?", "The fountain stays.", DialogBase2::Dlbs{yes, DialogBase2::createDlbNo()});
        box->listen("close", stage, [this] { heard += "close "; });
        box->listen(DialogBase2::EVENT_CLOSEX_CLICK, stage, [this] { heard += "closed "; });
        box->showModal();
        return box;
    }

    Ref<Dlb> yes;
    std::string heard;
};

TEST_F(DialogTest, OpensCentredOverADarkLayer) {
    auto box = open();
    EXPECT_EQ(box->parent(), stage2d());
    EXPECT_EQ(stage2d()->childIndex(box.get()), 1);
    EXPECT_EQ(stage2d()->childAt(0)->localBounds(), (Rect{0, 0, 990, 658}));
    EXPECT_NEAR(box->bounds(stage2d()).center().x, 495, 7) << "the frame reaches over its left";
    EXPECT_NEAR(box->bounds(stage2d()).center().y, 329, 1);
    const SpriteButton &first = *box->rgbutton()[0], &last = *box->rgbutton()[1];
    EXPECT_EQ(last.x() + last.width(), 284);
    EXPECT_EQ(first.x() + first.width() + 5, last.x());
    EXPECT_EQ(stage->objectAt({20, 20}), stage2d()->childAt(0));
    stage->resize(1600, 658);
    EXPECT_EQ(stage->objectAt({20, 20}), stage2d()->childAt(0)) << "the window's new parts are dark, too";
}

TEST_F(DialogTest, IsPressedByMouseTouchAndKeyboard) {
    for (const char* way : {"mouse", "touch", "key"}) {
        SCOPED_TRACE(way);
        useDevice(way == std::string("touch"));
        heard.clear();
        auto box = open();
        if (way == std::string("key")) {
            stage->setFocus(yes->button.get());
            stage->keyPressed(key::Enter);
        } else {
            click(*yes->button);
        }
        EXPECT_EQ(heard, "yes0 close closed ");
        EXPECT_EQ(box->parent(), nullptr);
        EXPECT_EQ(stage2d()->numChildren(), 0);
    }
}

TEST_F(DialogTest, TheUpperModalAloneTakesTabsAndGivesThemBack) {
    auto below = stage2d()->addChild(make<Sprite>());
    auto lower = open(), upper = open();
    EXPECT_FALSE(below->tabChildren());
    EXPECT_FALSE(lower->tabChildren());
    upper->close();
    EXPECT_TRUE(lower->tabChildren());
    EXPECT_FALSE(below->tabChildren());
    lower->close();
    EXPECT_TRUE(below->tabChildren());
}

// A page, two questions over it, and a list that is open in the upper one.
TEST_F(DialogTest, EscapeGoesToTheUppermostThingAlone) {
    auto page = stage2d()->addChild(make<Sprite>());
    DrawUtils::fillRect(page->graphics(), 0, 0, 100, 100, 0);
    page->listen("escape", stage, [&] { heard += "page "; });
    auto lower = open(), upper = open();
    auto list = upper->addChild(make<SpriteCombobox>(150));
    for (const char* word : {"one", "two"}) list->addTextItem(FS(word), word);
    list->listen(SpriteCombobox::COMBOBOX_HIDDEN, stage, [&] { heard += "list "; });
    click(*list);
    const auto escape = [&] {
        heard.clear();
        stage->keyPressed(key::Escape);
        stage->keyReleased(key::Escape);
        return heard;
    };
    for (const char* expected : {"list ", "close closed ", "close closed ", "page "}) EXPECT_EQ(escape(), expected);

    LastTap::opened(*open());
    EXPECT_EQ(escape(), "page ") << "he can't mean what a friend has just asked";
    step(500);
    EXPECT_EQ(escape(), "close closed ");
}

TEST_F(DialogTest, EscapeIsNeverTheDeed) {
    const auto send = make<Dlb>(FS("Send"), Dlb::Function(stage, [&](EventDlbClick&) { heard += "sent "; }));
    auto box = make<DialogBase2>(200, 100, DialogBase2::Dlbs{send}, "A present", DialogBase2::Options{.fCloseX = true});
    box->showModal();
    stage->keyReleased(key::Escape);
    EXPECT_EQ(box->parent(), nullptr);
    EXPECT_EQ(heard, "");

    const auto forget = DialogBase2::createDlbNegative(
        FS("Forget"), Dlb::Function(stage, [&](EventDlbClick&) { heard += "forgotten "; }));
    for (const bool fCloseX : {true, false}) {
        const DialogBase2::Dlbs buttons =
            fCloseX ? DialogBase2::Dlbs{send, forget} : DialogBase2::Dlbs{forget, DialogBase2::createDlbClose()};
        make<DialogBase2>(300, 100, buttons, "Words", DialogBase2::Options{.fCloseX = fCloseX})->showModal();
        stage->keyReleased(key::Escape);
        EXPECT_EQ(heard, "");
    }
}

TEST_F(DialogTest, NobodyWritesMoreThanAMessageHolds) {
    const auto words = stage2d()->addChild(DialogBase2::buildTextEntry(100, 20));
    stage->setFocus(words.get());
    stage->typeText(std::string(0x10000, 'e'));
    EXPECT_EQ(words->length(), 0xFFFF / 3);
}

TEST_F(DialogTest, OnlyCancelThrowsAwayWhatIsBegun) {
    const auto open = [] {
        const Ref<LocaleTextField> words = DialogBase2::buildTextEntry(100, 20, false, false, FS("Dear Ada"));
        const auto cancel = DialogBase2::createDlbCancel();
        auto letter = make<DialogMessageBox>(
            "A letter", DialogRows{Ref<DisplayObject>(words)}, DialogBase2::Dlbs{DialogBase2::createDlbOkay(), cancel});
        letter->goOnIn(*words, "letter");
        letter->showModal();
        return std::pair(words, letter->buttonFromDlb(cancel.get()));
    };
    open().first->setText("Dear Ada, the lamp");
    stage->keyReleased(key::Escape);
    const auto [words, cancel] = open();
    EXPECT_EQ(words->text(), "Dear Ada, the lamp");
    click(*cancel);
    EXPECT_EQ(open().first->text(), "Dear Ada");
}

TEST_F(DialogTest, KeysPressNothingBehindIt) {
    int presses = 0;
    auto button = stage2d()->addChild(
        make<SpriteButtonText>(Kbutton::Standard(), "Give", Btncontrol::Function(stage, [&] { ++presses; })));
    stage->setFocus(button.get());
    auto box = open();
    stage->keyPressed(key::Enter);
    stage->setFocus(button.get());  // as if it had none of its own
    stage->keyPressed(key::Enter);
    EXPECT_EQ(presses, 0);
    stage->setFocus(nullptr);
    box->close();
    stage->setFocus(button.get());
    open()->close();
    EXPECT_EQ(stage->focus(), button);
    stage->keyPressed(key::Enter);
    EXPECT_EQ(presses, 1);
}

TEST_F(DialogTest, TheAnswerToAQuestionMayOpenTheNextOne) {
    const auto line = stage2d()->addChild(DialogBase2::buildTextEntry(100, 20));
    stage->setFocus(line.get());
    const auto first = open(), next = open();
    first->close();
    EXPECT_EQ(stage->focus(), nullptr) << "he would write below it";
    next->close();
    EXPECT_EQ(stage->focus(), line);
}

TEST_F(DialogTest, EnterPutsAwayAKeyboardThatCoversTheButtons) {
    const auto name = stage2d()->addChild(DialogBase2::buildTextEntry(100, 20));
    for (const bool fPhone : {false, true}) {
        stage->setFocus(name.get());
        if (fPhone) stage->setSoftKeyboard(Rect{0, 300, 990, 358});
        stage->keyPressed(key::Enter);
        EXPECT_EQ(stage->focus() == nullptr, fPhone);
    }
}

TEST_F(DialogTest, OnPhonesALargePageIsAsLargeWheneverItOpens) {
    useDevice(true);
    const auto page = make<Sprite>();
    DrawUtils::fillRect(page->graphics(), 0, 0, 700, 400, 0, 1);
    SpriteHelper::enableDialogScaling(page.get());
    const double first = stage2d()->addChild(page)->width();
    EXPECT_GT(first, 700);
    EXPECT_GE(page->y(), 39);  // below the upper bar
    page->removeFromParent();
    EXPECT_NEAR(stage2d()->addChild(page)->width(), first, 1);
}

TEST_F(DialogTest, GrowsWithItsMessage) {
    auto box = make<DialogMessageBox>("T", "One line");
    double low = box->yBottom();
    box->setMessage(FS("One line\nTwo lines\nThree lines"));
    EXPECT_GT(box->yBottom(), low + 25);
    EXPECT_EQ(box->rgbutton().size(), 1u);
    EXPECT_EQ(make<DialogMessageBox>("T", "M", std::nullopt, 300, true)->rgbutton().size(), 0u);
}

}  // namespace
}  // namespace zantalia
