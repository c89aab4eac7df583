#include "client/shellui/ShellMessageBox.h"

#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/tests/TickTest.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "runtime/Stage.h"
#include "runtime/TextField.h"

namespace zantalia {
namespace {

using namespace runtime;

struct ShellMessageBoxTest : TickTest, Shared {
    Ref<Stage> stage = make<Stage>(990, 658);
    Ref<ShellMessageBox> boxes;
    int answers = 0;

    ShellMessageBoxTest() {
        SpriteStage2d::init(stage.get(), true);
        boxes = make<ShellMessageBox>();
        stage2d()->addChild(boxes);
    }
    ~ShellMessageBoxTest() override { SpriteStage2d::reset(); }
    Ref<Dlb> yes() {
        return DialogBase2::createDlbYes(DialogBase2::DlbFunction(this, [this](EventDlbClick&) { ++answers; }));
    }
};

TEST_F(ShellMessageBoxTest, ABoxAnswersItselfAfterItsTime) {
    Ref<Dlb> answer = yes();
    boxes->show(FS("Follow?"), FS("They go to the pier."),
                {.buttons = DialogBase2::Dlbs{answer}, .delay = 2500, .defaultAfter = 10000});
    EXPECT_FALSE(boxes->box());
    EXPECT_NE(answer->button->getLabelTextField()->text().find("[13]"), std::string::npos);
    step(2600);
    EXPECT_TRUE(boxes->box());
    step(9000);
    EXPECT_EQ(answers, 0);
    auto window = stage2d()->addChild(make<Sprite>());  // below it he can't see the question
    DrawUtils::fillRect(window->graphics(), 0, 0, 990, 658, 0);
    step(20000);
    EXPECT_EQ(answers, 0);
    window->removeFromParent();
    stage->setInBackground(true);  // nor while somebody calls him
    step(20000);
    EXPECT_EQ(answers, 0);
    stage->setInBackground(false);
    step(2000);
    EXPECT_EQ(answers, 1);
    EXPECT_FALSE(boxes->box());
}

TEST_F(ShellMessageBoxTest, WhatNeverShowedNeverAnswers) {
    boxes->show(FS("First"), FS("?"), {.buttons = DialogBase2::Dlbs{yes()}, .delay = 1000, .defaultAfter = 3000});
    boxes->show(FS("Second"), FS("!"));
    step(20000);
    EXPECT_EQ(answers, 0);
    EXPECT_TRUE(boxes->box());
    boxes->show(FS("Third"), FS("?"), {.buttons = DialogBase2::Dlbs{yes()}, .delay = 1000, .defaultAfter = 3000});
    boxes->close();
    step(20000);
    EXPECT_EQ(answers, 0);
    EXPECT_FALSE(boxes->box());
}

TEST_F(ShellMessageBoxTest, QuestionsAreAskedOneAfterTheOther) {
    const auto ask = [&](const char* name) {
        boxes->show(FS("New friend?"), FS(name), {.buttons = DialogBase2::Dlbs{yes(), DialogBase2::createDlbNo()}})
            ->setName(name);
    };
    for (const char* name : {"Ebba", "Marlo", "Pim"}) ask(name);
    for (const char* name : {"Ebba", "Marlo", "Pim"}) {
        ASSERT_TRUE(boxes->box());
        EXPECT_EQ(boxes->box()->name(), name);
        const Point answer = boxes->box()->rgbutton()[0]->bounds(nullptr).center();
        stage->click(answer);  // it was meant for what lay there
        EXPECT_EQ(boxes->box()->name(), name);
        step(500);
        stage->click(answer);
        step(50);
    }
    EXPECT_EQ(answers, 3);
    EXPECT_FALSE(boxes->box());
    for (const char* name : {"Ebba", "Marlo", "Pim"}) ask(name);
    boxes->dismiss();
    step(50);
    EXPECT_EQ(boxes->box()->name(), "Marlo");
    boxes->close();
    step(50);
    EXPECT_FALSE(boxes->box());
}

TEST_F(ShellMessageBoxTest, WhatHeHasReadMakesWayForWhatHeOpens) {
    const struct {
        const char* name;
        MessageBoxOptions options;
        double after;
        bool fGoes;
    } cases[] = {
        {"read", {}, 1000, true},
        {"only just here", {}, 100, false},
        {"still to come", {.delay = 2000}, 1000, false},
        {"answers itself", {.buttons = DialogBase2::Dlbs{yes()}, .defaultAfter = 10000}, 1000, false},
        {"somebody waits", {.fStays = true}, 1000, false},
    };
    for (const auto& [name, options, after, fGoes] : cases) {
        const Ref<DialogMessageBox> box(boxes->show(FS(name), FS("!"), options));
        step(after);
        boxes->closeRead();
        step(2000);
        EXPECT_EQ(!boxes->box(), fGoes) << name;
        boxes->dismiss(*box);
    }
}

TEST_F(ShellMessageBoxTest, TheKeyboardMakesWayForABoxThatIsSeen) {
    constexpr Rect kKeys{0, 329, 990, 329};
    auto text = stage2d()->addChild(make<TextField>());
    text->setType(TextField::Type::Input);
    for (const bool fBelow : {false, true}) {
        auto letter = make<Sprite>();
        DrawUtils::fillRect(letter->graphics(), 0, 0, 990, 658, 0);
        if (fBelow) stageGlobal()->addChild(letter);
        stage->setFocus(text.get());
        stage->setSoftKeyboard(kKeys);
        boxes->show(FS("Follow?"), FS("They go to the pier."));
        EXPECT_EQ(stage->focus() == text.get(), fBelow);
        boxes->close();
        step(500);
    }
}

TEST_F(ShellMessageBoxTest, ANoticeGoesOnceItIsOutOfDate) {
    constexpr int kTilly = 97005, kSomebodyElse = 97001;
    const auto notice = [&](int delay) {
        boxes->belongsTo(
            OpenQuestions::Friend, kTilly, *boxes->show(FS("You asked Tilly"), FS("She thinks."), {.delay = delay}));
    };
    for (const int delay : {0, 1000}) {
        notice(delay);
        OpenQuestions::over(OpenQuestions::Friend, kSomebodyElse);
        step(delay ? 500 : 50);
        EXPECT_EQ(bool(boxes->box()), delay == 0);
        OpenQuestions::over(OpenQuestions::Friend, kTilly);
        step(2000);
        EXPECT_FALSE(boxes->box()) << delay;
    }
    boxes->show(FS("New friend?"), FS("Ebba"), {.buttons = DialogBase2::Dlbs{yes(), DialogBase2::createDlbNo()}});
    notice(0);  // waits for the answer
    OpenQuestions::over(OpenQuestions::Friend, kTilly);
    step(500);
    stage->click(boxes->box()->rgbutton()[0]->bounds(nullptr).center());
    step(50);
    EXPECT_FALSE(boxes->box());
}

}  // namespace
}  // namespace zantalia
