#include "runtime/Stage.h"

#include <gtest/gtest.h>

#include "runtime/Clock.h"
#include "runtime/LastTap.h"
#include "runtime/Loop.h"
#include "runtime/Sprite.h"
#include "runtime/TextField.h"

namespace runtime {
namespace {

class StageInput : public testing::Test {
protected:
    StageInput() {
        Clock::useTestTime();
        stage = make<Stage>(200, 100);
        left = add(stage.get(), "left", 0, 0, 40);
        right = add(stage.get(), "right", 100, 0, 40);
        inner = add(right.get(), "inner", 10, 10, 10);
        stage->setName("stage");
    }
    ~StageInput() override { Clock::useRealTime(); }

    static Ref<Sprite> add(Container* parent, std::string name, double x, double y, double size) {
        auto sprite = make<Sprite>();
        sprite->setName(std::move(name));
        sprite->graphics().beginFill(0, 0);  // what is transparent counts too
        sprite->graphics().drawRect(0, 0, size, size);
        sprite->setPosition(x, y);
        return parent->addChild(sprite);
    }

    void hear(const Ref<Sprite>& object, std::initializer_list<const char*> types) {
        for (const char* type : types) {
            object->listen(type, object, [this, name = object->name()](Event& e) {
                log += e.type().text() + ":" + name;
                if (auto* m = dynamic_cast<MouseEvent*>(&e); m && m->relatedObject()) {
                    log += "<" + m->relatedObject()->name();
                }
                log += " ";
            });
        }
    }
    std::string taken() { return std::exchange(log, {}); }

    Ref<Stage> stage;
    Ref<Sprite> left, right, inner;
    std::string log;
};

TEST_F(StageInput, TellsWhoIsEnteredAndLeft) {
    for (const auto& o : {left, right, inner}) hear(o, {"mouseOver", "mouseOut", "rollOver", "rollOut", "mouseMove"});
    stage->pointerMoved({5, 5});
    EXPECT_EQ(taken(), "rollOver:left mouseOver:left mouseMove:left ");
    stage->pointerMoved({115, 15});
    EXPECT_EQ(taken(),
              "mouseOut:left<inner rollOut:left<inner rollOver:inner<left rollOver:right<left "
              "mouseOver:inner<left mouseOver:right<left mouseMove:inner mouseMove:right ");
    stage->pointerMoved({101, 1});  // between parent and child the parent hears no roll
    EXPECT_EQ(taken(),
              "mouseOut:inner<right mouseOut:right<right rollOut:inner<right mouseOver:right<inner mouseMove:right ");

    right->removeFromParent();
    EXPECT_EQ(taken(), "");
    stage->pointerMoved({102, 1});
    EXPECT_EQ(taken(), "mouseOut:right<stage rollOut:right<stage ");

    left->setX(-20);
    stage->pointerMoved({5, 5});
    stage->pointerPressed({5, 5});
    taken();
    stage->pointerMoved({-5, 5});
    EXPECT_EQ(taken(), "mouseMove:left ") << "he draws on";
    stage->pointerReleased({-5, 5});
    EXPECT_EQ(taken(), "mouseOut:left rollOut:left ") << "beside the window nothing is";
}

TEST_F(StageInput, WhatIsLeftMayGoWhileOthersHearOfIt) {
    stage->pointerMoved({5, 5});
    hear(right, {"rollOver"});
    left->listen("rollOut", stage, [this] {
        left->removeFromParent();
        left = nullptr;
    });
    stage->pointerMoved({101, 1});
    EXPECT_EQ(taken(), "rollOver:right<left ");
}

TEST_F(StageInput, ClicksWherePressAndReleaseMeet) {
    for (const auto& o : {left, right}) hear(o, {"mouseDown", "mouseUp", "click", "doubleClick"});
    stage->click({5, 5});
    stage->click({5, 5});
    EXPECT_EQ(
        taken(), "mouseDown:left mouseUp:left click:left mouseDown:left mouseUp:left click:left doubleClick:left ");
    Clock::advance(1000);
    stage->pointerPressed({5, 5});
    stage->pointerReleased({105, 5});
    EXPECT_EQ(taken(), "mouseDown:left mouseUp:right ");
    stage->pointerPressed({5, 5});
    stage->setActive(false);
    stage->pointerReleased({5, 5});
    EXPECT_EQ(taken(), "mouseDown:left ");
}

TEST_F(StageInput, APressStaysWithWhomItBeganWith) {
    for (const auto& o : {left, right, inner}) hear(o, {"pressMove", "pressEnd", "pressLost", "click"});
    struct Case {
        std::function<void()> meanwhile;
        const char* heard;
    };
    const Case cases[] = {
        {[&] { inner->setMouseEnabled(false); },
         "pressMove:inner pressMove:right pressMove:inner pressMove:right pressEnd:inner pressEnd:right "},
        {[&] { stage->takePress(*right); },
         "pressMove:inner pressMove:right pressLost:inner<right pressMove:right "
         "pressEnd:right "},
        {[&] { stage->takePress(*inner); },
         "pressMove:inner pressMove:right pressLost:right<inner pressMove:inner "
         "pressEnd:inner "},
        {[&] { inner->removeFromParent(); },
         "pressMove:inner pressMove:right pressLost:inner<right pressMove:right "
         "pressEnd:right "},
        {[&] { right->removeFromParent(); },
         "pressMove:inner pressMove:right pressLost:inner<stage "
         "pressLost:right<stage "},
        {[&] { stage->setActive(false); }, "pressMove:inner pressMove:right pressLost:inner pressLost:right "},
        {[&] { stage->endPress(); }, "pressMove:inner pressMove:right pressLost:inner pressLost:right "},
    };
    for (const Case& c : cases) {
        stage->addChild(right);
        right->addChild(inner);
        inner->setMouseEnabled(true);
        stage->setActive(true);
        stage->pointerPressed({115, 15});
        stage->pointerMoved({60, 60});
        c.meanwhile();
        stage->pointerMoved({115, 16});
        stage->pointerReleased({115, 16});
        EXPECT_EQ(taken(), c.heard);
    }
}

TEST_F(StageInput, WhatIsLaidOutAnewDuringAPressIsStillClicked) {
    hear(left, {"click"});
    stage->pointerPressed({5, 5});
    stage->removeChild(left);
    stage->addChild(left);
    stage->pointerReleased({5, 5});
    EXPECT_EQ(taken(), "click:left ");
    Clock::advance(1000);
    stage->pointerPressed({5, 5});
    stage->removeChild(left);
    stage->pointerReleased({5, 5});
    EXPECT_EQ(taken(), "");
}

TEST_F(StageInput, ATapThatSlippedOffALittleIsAClick) {
    hear(left, {"click"});
    const auto slip = [&](Point to) {
        stage->pointerPressed({38, 20});
        stage->pointerReleased(to);
        return taken();
    };
    EXPECT_EQ(slip({44, 20}), "click:left ");
    EXPECT_EQ(slip({50, 20}), "");
    left->listen("mouseDown", stage, [&] { add(stage.get(), "cover", 0, 0, 60); });
    EXPECT_EQ(slip({44, 20}), "");
}

TEST_F(StageInput, WhoWalksByDuringATapTakesNone) {
    const auto scene = stage->addChild(make<Sprite>());
    add(scene.get(), "floor", 0, 50, 200);
    const auto piano = add(scene.get(), "piano", 0, 60, 30), walker = add(scene.get(), "walker", 60, 60, 30);
    for (const auto& o : {piano, walker}) hear(o, {"click"});
    const auto tap = [&](Point at, double walksTo) {
        walker->setPosition(60, 60);
        Clock::advance(1000);
        stage->pointerPressed(at);
        walker->setPosition(walksTo, 60);
        stage->pointerReleased(at);
        return taken();
    };
    EXPECT_EQ(tap({5, 65}, 0), "");
    movesUnderTaps(*scene);
    EXPECT_EQ(tap({5, 65}, 0), "click:piano ");
    EXPECT_EQ(tap({65, 65}, 0), "click:walker ");
}

TEST_F(StageInput, FindsWhatTakesThePointer) {
    const Point at{115, 15};
    add(stage.get(), "flat", 0, 0, 200)->setScaleY(0);  // on top, but nobody sees it
    EXPECT_EQ(stage->objectAt(at), inner.get());
    inner->setMouseEnabled(false);
    EXPECT_EQ(stage->objectAt(at), right.get());
    inner->setMouseEnabled(true);
    right->setMouseEnabled(false);
    EXPECT_EQ(stage->objectAt(at), inner.get());
    EXPECT_EQ(stage->objectAt({101, 1}), stage.get());
    right->setMouseEnabled(true);
    right->setMouseChildren(false);
    EXPECT_EQ(stage->objectAt(at), right.get());
    right->setMouseEnabled(false);
    auto below = stage->addChildAt(make<Sprite>(), 0);
    add(below.get(), "below", 100, 0, 40);
    EXPECT_EQ(stage->objectAt(at)->name(), "below");

    auto area = make<Sprite>();
    area->graphics().beginFill(0);
    area->graphics().drawRect(60, 60, 20, 20);
    area->setVisible(false);
    left->setHitArea(area);
    EXPECT_EQ(stage->objectAt({65, 65}), left.get());
    EXPECT_EQ(stage->objectAt({5, 5}), stage.get());
    left->setHitArea(nullptr);
    left->setMask(inner);
    EXPECT_EQ(stage->objectAt({5, 5}), stage.get());

    right->setMouseEnabled(true);
    right->setMouseChildren(true);
    EXPECT_EQ(stage->objectAt({105, 5}), right.get());
    add(right.get(), "water", 0, 0, 10)->setBlendMode(BlendMode::Erase);
    EXPECT_EQ(stage->objectAt({105, 5})->name(), "below") << "a swimmer's feet";
}

TEST_F(StageInput, BringsKeysToTheFocusAndTabsThroughStops) {
    auto hearKey = [&](const Ref<Sprite>& o) { hear(o, {"keyDown", "focusIn", "focusOut", "click"}); };
    hearKey(left);
    hearKey(right);
    stage->keyPressed(key::Enter);
    EXPECT_EQ(taken(), "");
    left->setButtonMode(true);
    right->setButtonMode(true);
    stage->keyPressed(key::Tab);
    stage->keyPressed(key::Tab);
    stage->keyPressed(key::Enter);
    EXPECT_EQ(taken(), "focusIn:left keyDown:left focusOut:left focusIn:right keyDown:right click:right ");
    right->removeFromParent();
    EXPECT_EQ(stage->focus(), nullptr);
    stage->addChild(right);
    right->setTabIndex(3);
    stage->setFocus(left.get());
    stage->keyPressed(key::Tab);
    EXPECT_EQ(stage->focus(), right.get());
    stage->click({199, 99});
    EXPECT_EQ(stage->focus(), nullptr);
}

TEST_F(StageInput, AKeyPressesOnlyWhatItWentDownOn) {
    right->setButtonMode(true);
    hear(left, {"keyDown", "keyUp"});
    right->listen("click", stage, [&] { stage->setFocus(left.get()); });  // as when a window opens, or closes
    stage->setFocus(right.get());
    stage->keyPressed(key::Enter);
    stage->keyPressed(key::Enter, 0, {}, true);
    stage->keyReleased(key::Enter);
    EXPECT_EQ(taken(), "");
    stage->keyPressed(key::Enter);
    stage->keyReleased(key::Enter);
    EXPECT_EQ(taken(), "keyDown:left keyUp:left ");

    stage->listen("keyDown", stage, [&] { log += "below "; });
    left->listen("keyDown", stage, [&] {
        left->removeFromParent();
        left.reset();
    });
    stage->keyPressed(key::Enter);
    taken();
    for (int i = 0; i < 2; ++i) stage->keyPressed(key::Enter, 0, {}, true);
    EXPECT_EQ(taken(), "") << "below a window that has gone";
}

TEST_F(StageInput, TabMarksTheNextKeyThatIsNotCovered) {
    left->setButtonMode(true);
    right->setButtonMode(true);
    auto cover = make<Sprite>();
    cover->graphics().beginFill(0);
    cover->graphics().drawRect(0, 0, 60, 60);
    stage->addChild(cover);
    auto line = make<TextField>();  // below a window; one that is only scrolled away takes part
    line->setType(TextField::Type::Input);
    line->setSize(40, 20);
    stage->addChildAt(line, 0);
    stage->keyPressed(key::Tab);
    EXPECT_EQ(stage->focus(), right.get());
    line->setY(-100);
    stage->setFocus(nullptr);
    stage->keyPressed(key::Tab);
    EXPECT_EQ(stage->focus(), line.get());
    stage->keyPressed(key::Tab);
    ASSERT_TRUE(stage->popup());
    EXPECT_TRUE(stage->popup()->bounds(nullptr).contains(right->bounds(nullptr).center()));
    right->removeFromParent();
    right.reset();
    DisplayObject::tickAll();
    EXPECT_EQ(stage->popup(), nullptr);
}

TEST_F(StageInput, TurnsFingersIntoPointerAndSwipe) {
    hear(left, {"touchBegin", "touchEnd", "mouseDown", "click", "rollOut", "swipe"});
    stage->touchBegan(7, {5, 5});
    stage->touchBegan(8, {6, 6});
    stage->touchEnded(7, {5, 5});
    EXPECT_EQ(taken(), "touchBegin:left mouseDown:left touchBegin:left touchEnd:left click:left rollOut:left ");
    stage->touchEnded(8, {6, 30});
    EXPECT_EQ(taken(), "touchEnd:left ");
    Clock::advance(1000);
    stage->touchBegan(9, {6, 6});
    taken();
    stage->touchEnded(9, {6, 30});
    EXPECT_EQ(taken(), "touchEnd:left swipe:left click:left rollOut:left ");

    double scale = 1;
    stage->listen("pinch", stage, [&](PinchEvent& e) { scale *= e.scale(); });
    stage->touchBegan(1, {10, 10});
    stage->touchMoved(1, {20, 10});
    stage->touchBegan(2, {30, 10});
    stage->touchMoved(2, {40, 10});
    stage->touchMoved(1, {10, 10});
    EXPECT_DOUBLE_EQ(scale, 3);
}

TEST_F(StageInput, AFingerPointsAtNothingThatCameWhileItTapped) {
    hear(left, {"rollOver", "mouseMove"});
    const auto letter = add(stage.get(), "letter", 0, 0, 40);
    letter->listen("mouseDown", letter, [&] {
        stage->endPress();
        letter->setVisible(false);
    });
    stage->touchBegan(1, {5, 5});
    stage->touchMoved(1, {7, 6});
    stage->touchEnded(1, {7, 6});
    EXPECT_EQ(taken(), "");
}

TEST_F(StageInput, TwoThumbsTapInTurnsAndOneThatHoldsTheTabletDoesNot) {
    stage->setFingerSize(10);
    for (const auto& o : {left, right}) hear(o, {"click"});
    stage->touchBegan(1, {5, 5});
    stage->touchBegan(2, {105, 5});
    stage->touchEnded(1, {5, 5});
    EXPECT_EQ(taken(), "click:left ");
    stage->touchEnded(2, {107, 5});
    EXPECT_EQ(taken(), "click:right ");

    Clock::advance(1000);
    const auto question = add(stage.get(), "question", 100, 0, 0);
    hear(question, {"click"});
    stage->touchBegan(1, {5, 5});
    stage->touchBegan(2, {105, 5});
    question->graphics().beginFill(0);
    question->graphics().drawRect(0, 0, 40, 40);
    stage->touchEnded(1, {5, 5});
    taken();
    stage->touchEnded(2, {105, 5});
    EXPECT_EQ(taken(), "") << "it came below his finger";
    question->removeFromParent();

    Clock::advance(1000);
    stage->touchBegan(1, {5, 5});
    stage->touchBegan(2, {105, 5});
    stage->touchMoved(1, {25, 5});
    stage->touchEnded(1, {5, 5});
    taken();
    stage->touchEnded(2, {105, 5});
    EXPECT_EQ(taken(), "") << "together they were a gesture";

    stage->touchBegan(1, {5, 5});
    Clock::advance(1000);
    stage->touchBegan(2, {105, 5});
    stage->touchEnded(2, {105, 5});
    stage->touchEnded(1, {5, 5});
    EXPECT_EQ(taken(), "click:right ");

    hear(right, {"pressMove"});
    for (int drag = 0; drag < 2; ++drag) {
        stage->touchBegan(1, {105, 5});
        stage->touchMoved(1, {125, 5});
        if (drag == 0) stage->touchBegan(2, {5, 5});
        stage->touchEnded(1, {125, 5});
        EXPECT_EQ(taken(), "pressMove:right click:right ") << drag;
        Clock::advance(1000);
    }
    stage->touchEnded(2, {5, 5});

    stage->touchBegan(2, {5, 5});
    for (int drag = 0; drag < 2; ++drag) {
        taken();
        stage->touchBegan(1, {105, 5});
        stage->touchMoved(1, {125, 5});
        stage->touchEnded(1, {125, 5});
        Clock::advance(1000);
    }
    EXPECT_EQ(taken(), "pressMove:right click:right ") << "though both came at once";
    stage->touchEnded(2, {5, 5});

    for (const int lost : {2, 1}) {
        stage->touchBegan(1, {105, 5});
        stage->touchBegan(2, {60, 60});
        stage->touchLost(lost);
        stage->touchMoved(1, {125, 5});
        stage->touchEnded(1, {125, 5});
        stage->touchEnded(2, {60, 60});
        EXPECT_EQ(taken(), lost == 2 ? "pressMove:right click:right " : "") << "a palm, and then a call";
        Clock::advance(1000);
    }
}

TEST_F(StageInput, TwoQuickTapsAreOneWish) {
    const auto cover = add(stage.get(), "cover", 0, 0, 40);
    const auto plus = add(stage.get(), "plus", 60, 0, 40);
    countEachTap(*plus);
    for (const auto& o : {left, right, cover, plus}) hear(o, {"mouseDown", "click"});
    Ref<Wish> wish;
    left->listen("click", left, [&] { wish = Wish::ofThisTap(); });
    const auto press = [this](Point at) {
        stage->fingerSize() > 0 ? stage->touchBegan(1, at) : stage->pointerPressed(at);
    };
    const auto lift = [this](Point at) {
        stage->fingerSize() > 0 ? stage->touchEnded(1, at) : stage->pointerReleased(at);
    };
    const auto tap = [&](Point at) {
        press(at);
        lift(at);
    };
    const std::string once = "mouseDown:left click:left ";
    struct Case {
        const char* what;
        std::function<void()> meanwhile;
        double pause;
        std::string heard;
    };
    const Case cases[] = {
        {"at once", [&] { wish = nullptr; }, 400, once},
        {"after a while", [&] { wish = nullptr; }, 500, once + once},
        {"before it is done", [] {}, 500, once},
        {"after something else", [&] { tap({105, 5}); }, 100, once + "mouseDown:right click:right " + once},
        {"on what has come", [&] { cover->setVisible(true); }, 400, once},
        {"on what has been there", [&] { cover->setVisible(true); }, 500, once + "mouseDown:cover click:cover "},
        {"after scrolling", [&] { stage->wheelTurned(1); }, 100, once + once},
    };
    for (const double finger : {0.0, 44.0}) {
        stage->setFingerSize(finger);
        for (const Case& c : cases) {
            SCOPED_TRACE(c.what);
            cover->setVisible(false);
            Clock::advance(10000);
            tap({5, 5});
            c.meanwhile();
            DisplayObject::tickAll();
            Clock::advance(c.pause);
            tap({5, 5});
            EXPECT_EQ(taken(), c.heard);
        }
        cover->setVisible(false);
        Clock::advance(10000);
        press({5, 5});
        Loop::get().step(700);
        lift({5, 5});
        wish = nullptr;
        Loop::get().step(100);
        tap({5, 5});
        EXPECT_EQ(taken(), once) << "a slow one and a quick one";
        if (finger > 0) {
            Clock::advance(10000);
            press({5, 5});
            cover->setVisible(true);
            stage->endPress();  // as a window does that opens
            DisplayObject::tickAll();
            Clock::advance(700);
            lift({5, 5});
            tap({5, 5});
            EXPECT_EQ(taken(), "mouseDown:left ") << "on a key that acts on the press";
        }
        cover->setVisible(false);
        Clock::advance(10000);
        press({5, 5});
        stage->takePress(*stage);
        Clock::advance(1000);
        lift({5, 5});
        taken();
        tap({5, 5});
        EXPECT_EQ(taken(), once) << "after a list that he has drawn to and fro";
        cover->setVisible(false);
        for (int i = 0; i < 2; ++i) tap({80, 5});
        EXPECT_EQ(taken(), "mouseDown:plus click:plus mouseDown:plus click:plus ");

        // The second press becomes no tap, but whoever draws from there drags.
        tap({5, 5});
        press({5, 5});
        EXPECT_EQ(taken(), once);
        stage->fingerSize() > 0 ? stage->touchMoved(1, {5, 35}) : stage->pointerMoved({5, 35});
        EXPECT_EQ(taken(), "mouseDown:left ");
        lift({5, 35});
        taken();
    }
}

TEST_F(StageInput, ATapOnWhatHeWritesBringsTheKeyboardBack) {
    auto line = make<TextField>();
    line->setType(TextField::Type::Input);
    stage->addChild(line);
    stage->setFingerSize(44);
    const auto asks = [&](double slides = 0) {
        const int before = stage->keyboardRequests();
        stage->touchBegan(1, {50, 50});
        stage->touchMoved(1, {50, 50 - slides});
        stage->touchEnded(1, {50, 50 - slides});
        return stage->keyboardRequests() - before;
    };
    asks();
    stage->setSoftKeyboard(Rect{0, 60, 200, 40});
    EXPECT_EQ(asks(), 0);
    stage->setSoftKeyboard(std::nullopt);  // he has put it away
    EXPECT_EQ(asks(40), 0) << "he reads what he has written";
    EXPECT_EQ(asks(), 1);
}

// A question comes while somebody writes, and its "No" lies where his next letter was.
TEST_F(StageInput, ATapThatWasMeantForTheKeyboardDoesNothing) {
    stage->setFingerSize(44);
    for (const auto& o : {left, right}) hear(o, {"click"});
    stage->setSoftKeyboard(Rect{0, 0, 90, 100});
    stage->setSoftKeyboard(std::nullopt);
    for (const char* heard : {"click:right ", "click:left click:right "}) {
        for (const Point at : {Point{5, 5}, Point{105, 5}}) {
            stage->touchBegan(1, at);
            stage->touchEnded(1, at);
        }
        EXPECT_EQ(taken(), heard);
        Clock::advance(500);
    }
}

// One that a tap has led to may be answered at once.
TEST_F(StageInput, ATapThatWasMeantForWhatLayThereDoesNothing) {
    for (const auto& o : {left, right}) hear(o, {"click"});
    LastTap::opened(*left);
    stage->click({5, 5});
    stage->click({105, 5});
    EXPECT_EQ(taken(), "click:right ");
    Clock::advance(500);
    stage->click({5, 5});
    EXPECT_EQ(taken(), "click:left ");

    right->listen("click", right, [this] { LastTap::opened(*left); });
    for (const Point at : {Point{105, 5}, Point{5, 5}}) stage->click(at);
    EXPECT_EQ(taken(), "click:right click:left ");

    // While somebody writes, the keys go, too.
    stage->setSoftKeyboard(Rect{100, 0, 90, 100});
    stage->setSoftKeyboard(std::nullopt);
    LastTap::opened(*left);
    for (const Point at : {Point{105, 5}, Point{5, 5}}) stage->click(at);
    EXPECT_EQ(taken(), "");

    const auto words = add(stage.get(), "words", 0, 0, 40);
    words->setTouchable(false);
    LastTap::opened(*words);
    stage->click({35, 35});
    EXPECT_EQ(taken(), "click:left ") << "they let it through";
    words->removeFromParent();

    // It closes by itself, just as he taps on it.
    const auto below = add(stage.get(), "below", 0, 0, 20);
    stage->setChildIndex(below.get(), 0);
    hear(below, {"click"});
    LastTap::opened(*left);
    Clock::advance(500);
    left->removeFromParent();
    stage->click({5, 5});
    EXPECT_EQ(taken(), "");
    Clock::advance(500);
    stage->click({5, 5});
    EXPECT_EQ(taken(), "click:below ");
}

TEST_F(StageInput, MeansTheSmallKeyBesideTheFinger) {
    auto key = add(stage.get(), "key", 50, 50, 10);
    key->setButtonMode(true);
    hear(key, {"mouseDown", "click"});
    stage->click({70, 55});
    EXPECT_EQ(taken(), "");
    stage->setFingerSize(44);
    stage->click({70, 55});
    EXPECT_EQ(taken(), "mouseDown:key click:key ");
    stage->click({85, 55});  // too far
    left->setButtonMode(true);
    stage->click({38, 38});  // something else is there
    EXPECT_EQ(taken(), "");

    stage->resize(400, 300);
    const auto picture = add(stage.get(), "picture", 200, 100, 150), cross = add(stage.get(), "cross", 330, 110, 10);
    for (const auto& o : {picture, cross}) {
        o->setButtonMode(true);
        hear(o, {"click"});
    }
    stage->click({322, 115});
    stage->click({260, 180});
    EXPECT_EQ(taken(), "click:cross click:picture ") << "it lies on the picture";
}

TEST_F(StageInput, MeansTheKeyWhoseMiddleIsNearest) {
    stage->setFingerSize(44);
    stage->resize(400, 300);
    const auto row = add(stage.get(), "row", 0, 100, 80), cross = add(row.get(), "cross", 60, 30, 10);
    const auto bar = add(stage.get(), "bar", 110, 100, 30), close = add(stage.get(), "close", 120, 132, 10);
    for (const auto& o : {row, cross, bar, close}) hear(o, {"click"});
    cross->listen("click", cross, [](Event& event) { event.stopPropagation(); });
    const auto tap = [this](double x, double y) {
        stage->click({x, y});
        return taken();
    };
    EXPECT_EQ(tap(125, 131), "click:close ") << "though the bar's edge is as near";
    EXPECT_EQ(tap(125, 128), "click:bar ") << "there it is drawn";
    EXPECT_EQ(tap(55, 135), "click:cross ");
    EXPECT_EQ(tap(45, 135), "click:row ") << "its middle is nearer";
}

// As those of the bar above a room.
TEST_F(StageInput, AKeyAtTheEdgeIsNoSmallerWhereATapWouldOnlyWalk) {
    stage->setFingerSize(44);
    const auto room = add(stage.get(), "room", 0, 0, 200), canvas = add(room.get(), "canvas", 0, 22, 178);
    const auto key = add(stage.get(), "key", 60, 0, 22);
    movesUnderTaps(*room);
    key->setButtonMode(true);
    for (const auto& o : {canvas, key}) hear(o, {"click"});
    const auto tap = [this](double y) {
        stage->click({70, y});
        return taken();
    };
    EXPECT_EQ(tap(32), "click:key ");
    EXPECT_EQ(tap(43), "click:canvas ") << "one can draw there";
    canvas->removeFromParent();
    EXPECT_EQ(tap(43), "click:key ");
    EXPECT_EQ(tap(46), "");
    key->setY(-20);
    EXPECT_EQ(tap(4), "") << "it was put away";
}

}  // namespace
}  // namespace runtime
