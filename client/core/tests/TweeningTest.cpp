/*
 * Runs the tween classes, the money locks and the bitmap clip on the stopped clock of TickTest, so
 * each step names exactly how many milliseconds pass. Most callbacks add a word to a shared
 * string, which shows both that they ran and in what order. The sprite serves as the animated
 * target and as the owner given to callbacks. Expected positions are worked out by hand from
 * linear easing.
 */
#include "client/core/helpers/BitmapClip.h"
#include "client/core/tests/TickTest.h"
#include "client/core/tweening/NumberTweened.h"
#include "client/core/tweening/TweenHelper.h"
#include "client/core/tweening/Tweener.h"
#include "client/core/tweening/ValueTween.h"
#include "client/core/web/SystemLink.h"
#include "client/ui/Kmoneylock.h"
#include "client/ui/MoneyMeUI.h"
#include "runtime/Movie.h"
#include "runtime/Stage.h"

namespace zantalia {
namespace {

using runtime::make;
using runtime::Sprite;

struct Tweening : TickTest {
    Ref<Sprite> sprite = make<Sprite>();
    std::string said;
    runtime::Callback<void()> say(std::string text) {
        return {sprite, [this, text] { said += text; }};
    }
};

TEST_F(Tweening, CurvesBeginAndEndWhereTheyShould) {
    // The arguments are elapsed time, start, change and duration: from 5 by 10 over 400 ms. The
    // start may be off by rounding, but the end must be exactly 15, so that a finished tween rests
    // on its target.
    const EasingFunction curves[] = {
        Easing::linear,     Easing::sineInOut,   Easing::quadraticIn,         Easing::exponentialIn,
        Easing::backIn,     Easing::cubicOut,    Easing::elasticOut,          Easing::bounceOut,
        EasingSine::easeIn, EasingSine::easeOut, Easing::out(Easing::backIn), Easing::inOut(Easing::cubicIn)};
    for (const EasingFunction& curve : curves) {
        EXPECT_NEAR(curve(0, 5, 10, 400), 5, 1e-9);
        EXPECT_EQ(curve(400, 5, 10, 400), 15);
    }
    // 0.8 lies in the third arc of the bounce, between 2/2.75 and 2.5/2.75, and comes to about
    // 0.94.
    EXPECT_NEAR(Easing::bounceOut(0.8, 0, 1, 1), 7.5625 * std::pow(0.8 - 2.25 / 2.75, 2) + 0.9375, 1e-9);
    EasingFunction parabola = ParabolaEasing::bounceAtStart();
    // A negative result: this curve first moves away from the target.
    EXPECT_NEAR(parabola(0.2, 0, 1, 1), -0.067, 0.001);
    EXPECT_NEAR(parabola(1, 0, 1, 1), 1, 1e-9);
}

TEST_F(Tweening, APropertyMovesAndTellsAtTheEnd) {
    auto tween = make<TweenHelper>(sprite, "x", 0, 100, 100, Easing::linear);
    tween->listen("complete", sprite, [&] { said += "complete "; });
    // The first 20 ms are a delay. Once they are over, x is back at 0 although it was set to 7
    // meanwhile.
    tween->start(20, false, say("done "));
    sprite->setX(7);
    step(20);
    EXPECT_NEAR(sprite->x(), 0, 1e-6);
    step(50);
    EXPECT_NEAR(sprite->x(), 50, 1e-6);
    // Stops where it is: x stays at 50 and the callback given to start runs, but "complete" is not
    // sent.
    tween->stop(false);
    EXPECT_NEAR(sprite->x(), 50, 1e-6);
    EXPECT_EQ(said, "done ");
    tween->start(0, false, say("again "));
    // A second start finishes the run before it: "complete" is sent first, then that run's
    // callback, and x begins at 0 again.
    tween->start();  // first gives the end value of the run before
    EXPECT_EQ(said, "done complete again ");
    EXPECT_NEAR(sprite->x(), 0, 1e-6);
    // The raw pointer stays valid after the reference is dropped only because a running tween is
    // kept alive until it ends.
    auto* running = tween.get();
    tween = nullptr;
    EXPECT_TRUE(running->isRunning());
    step(100);
    EXPECT_EQ(sprite->x(), 100);
}

TEST_F(Tweening, ANumberArrivesAtItsTarget) {
    std::vector<double> shown;
    auto number = make<NumberTweened>(
        0, runtime::Callback<void(double)>(sprite, [&](double v) { shown.push_back(v); }),
        runtime::Callback<void(double)>(sprite, [&](double) { said += "complete "; }), 40);
    number->setValue(100, 100);
    step(50);
    // Adds to the target and to the time: 200 is now due in 50 + 50 ms. After 90 ms it is still
    // under way, and the next 20 ms complete it.
    number->addValue(100, 50);  // 50 ms were left
    EXPECT_EQ(number->value(), 200);
    step(90);
    EXPECT_EQ(said, "");
    step(20);
    EXPECT_EQ(said, "complete ");
    EXPECT_EQ(shown.back(), 200);
    // 160 ms are 16 ticks, yet fewer than six values were shown: updates come more rarely than
    // ticks.
    EXPECT_LT(shown.size(), 6u);
    // Without a duration the value is shown at once.
    number->setValue(3);
    EXPECT_EQ(number->valueTweening(), 3);
}

TEST_F(Tweening, AValueGoesBackInTheTimeItRan) {
    struct Listener : runtime::Shared {
        void onTweenUpdate(double v) { last = v; }
        void onTweenEnd(double v) { end = v; }
        double last = -1, end = -1;
    };
    auto listener = make<Listener>();
    auto tween = make<ValueTween>(listener.get(), 0, 10, 100);
    tween->setEasing(Easing::linear);
    step(30);
    // The tween began when it was made. After 30 ms it stands at 3, so the way back takes 30 ms: 1
    // after 20 ms, 0 after 10 more.
    tween->reverse();
    step(20);
    EXPECT_NEAR(listener->last, 1, 1e-6);
    step(10);
    EXPECT_EQ(listener->end, 0);
}

TEST_F(Tweening, TweensBelongToAScope) {
    struct Owner : runtime::Shared {};
    auto owner = make<Owner>();
    auto scope = make<Autoclean>(nullptr, owner.get());
    auto ended = [&](auto&) { said += "ended "; };
    Tweener::mk(scope.get(), sprite.get(), 100, Easing::linear)
        ->tweenTo("alpha", 0)
        ->setComplete({sprite, ended})
        ->start();
    step(50);
    EXPECT_NEAR(sprite->alpha(), 0.5, 1e-6);
    // Disposing of the scope halts the tween halfway, and its complete callback does not run.
    scope->disposeChildren();
    step(100);
    EXPECT_NEAR(sprite->alpha(), 0.5, 1e-6);
    EXPECT_EQ(said, "");
    Tweener::mk(scope.get(), sprite.get(), 100, Easing::linear)
        ->tweenFromTo("x", 0, 10)
        ->setPingPong(true)
        ->setComplete({sprite, ended})
        ->start();
    step(100);
    EXPECT_EQ(sprite->x(), 10);
    step(100);
    EXPECT_NEAR(sprite->x(), 0, 1e-6);
    EXPECT_EQ(said, "ended ");
    // A finished tween has also left its scope.
    EXPECT_TRUE(scope->rgdisposableSystemPrivate().empty());
}

TEST_F(Tweening, AGroupTurnsAroundAndEndsOnce) {
    auto other = make<Sprite>();
    auto group = TweenerGroup::mk(nullptr, 100, Easing::linear);
    group->add(sprite.get())->tweenFromTo("x", 0, 10);
    // Has its own duration of 40 ms, so it is already at 10 when the group turns at 50 ms.
    group->add(other.get(), 40)->tweenFromTo("x", 0, 10);
    group->setComplete({sprite, [&](auto&) { said += "ended "; }});
    group->start();
    step(50);
    EXPECT_EQ(other->x(), 10);
    // The 50 ms played run backwards: the sprite goes from 5 to 1 in 40 ms and reaches 0 in the
    // last 10. Only then does the group report its end, once, and let go of its tweens.
    group->reverse();
    step(40);
    EXPECT_NEAR(sprite->x(), 1, 1e-6);
    EXPECT_EQ(said, "");
    step(10);
    EXPECT_EQ(sprite->x() + other->x(), 0);
    EXPECT_EQ(said, "ended ");
    EXPECT_EQ(group->ctweenerInGroup(), 0);
}

TEST_F(Tweening, LockedMoneyWaitsForItsAnimation) {
    std::string links;
    SystemLink::addHandler({sprite, [&](const std::string& link, const SystemLink::Parameter&) {
                                links += link + " ";
                                return true;
                            }});
    MoneyMeUI::init();
    NumberLocked& coins = MoneyMeUI::coin();
    coins.setValue(100);
    auto stage = make<runtime::Stage>(100, 100);
    stage->addChild(sprite);
    Kmoneylock::SlotmachineSpin.lock(sprite.get());
    Kmoneylock::Bingo.lock();
    Kmoneylock::CouponCodeGems.lock();
    // While locked, the new total stays hidden and 100 remains shown. The spin then releases 20 of
    // it, giving 120, and the purchase takes 30 off at once.
    coins.setValue(500);
    coins.addValue(&Kmoneylock::SlotmachineSpin, 20);
    EXPECT_EQ(coins.value(), 120);
    coins.addBeside(-30);  // something bought meanwhile
    EXPECT_EQ(coins.value(), 90);
    EXPECT_EQ(Kmoneylock::getDebugText(), "SlotSpin\r\nBingo\r\nCouponCodeGems\r\n");
    // Drops what earlier calls sent, so that only the links from the unlocking are compared.
    links.clear();
    sprite->removeFromParent();
    // One tick per second keeps the 301 seconds below to some 301 ticks instead of 30100.
    runtime::Loop::get().setFrameRate(1);
    step(301000);
    EXPECT_EQ(links, "updatetopbar?coinupdate=false updatetopbar?gemupdate=true updatetopbar?coinupdate=true ");
    coins.setValue(500);
    EXPECT_EQ(coins.valueTweening(), 500);
    // The handler refers to the local links, so it has to be gone before this function returns.
    SystemLink::reset();
    Kmoneylock::reset();
}

TEST_F(Tweening, AClipPlaysAsPictures) {
    auto movie = runtime::Movie::parse(R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 10 10" data-frames="5">
        <g data-frame="1"><rect width="5" height="5" fill="#FF0000"/></g>
        <g data-frame="2" display="none"><rect x="-3" width="5" height="5" fill="#00FF00"/></g>
        <g data-frame="5" display="none"><rect width="5" height="5" fill="#0000FF"/></g></svg>)",
                                       "test");
    auto clip = BitmapClip::buildFromClip(*movie->create());
    ASSERT_EQ(clip->totalFrames(), 5);
    // Frames 3 and 4 have no drawing of their own and share the picture of frame 2.
    EXPECT_EQ(clip->frameAt(2), clip->frameAt(4));
    EXPECT_NE(clip->frameAt(1), clip->frameAt(2));
    EXPECT_EQ(clip->frameAt(2)->x(), -3);
    // Pixels hold alpha in the top byte and blue in the lowest.
    EXPECT_EQ(clip->frameAt(5)->pixels()->row(2)[2], 0xFF0000FF);
    clip->setStop(5);
    clip->listen("stop", sprite, [&] { said += "stop "; });
    // Frames count from 1, and 0 starts there as well: three ticks lead to frame 4. Five more
    // would pass the end, but the stop holds it at 5 and is told once.
    clip->gotoAndPlay(0);
    step(30);
    EXPECT_EQ(clip->currentFrame(), 4);
    step(50);
    EXPECT_EQ(clip->currentFrame(), 5);
    EXPECT_EQ(said, "stop ");
}

}  // namespace
}  // namespace zantalia
