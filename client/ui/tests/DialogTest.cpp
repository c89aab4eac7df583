#include "client/ui/DialogBase2.h"

#include "client/core/localization/LocaleTextField.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/tests/UiTest.h"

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
        box->addEventListener("close", {stage, [this] { heard += "close "; }});
        box->addEventListener(DialogBase2::EVENT_CLOSEX_CLICK, {stage, [this] { heard += "closed "; }});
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

TEST_F(DialogTest, EscapeIsTheHarmlessAnswerToTheUpperModalAlone) {
    bool fHeardBelow = false;
    stage->addEventListener("keyUp", {stage, [&] { fHeardBelow = true; }});
    auto lower = open(), upper = open();
    for (const auto& [box, fBelow] : {std::pair(upper, false), std::pair(lower, false), std::pair(lower, true)}) {
        stage->keyPressed(key::Escape);
        stage->keyReleased(key::Escape);
        EXPECT_EQ(box->parent(), nullptr);
        EXPECT_EQ(fHeardBelow, fBelow);
        if (box == upper) EXPECT_EQ(lower->parent(), stage2d());
    }
    EXPECT_EQ(heard, "close closed close closed ");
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
