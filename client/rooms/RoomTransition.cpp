/*
 * Runs a change of rooms as a chain of steps. startIn takes a picture of the old view and fades
 * the screen in over it; onCovered then drops the picture and raises COMPLETE_IN. Loading and the
 * ad end in either order, and the later one raises COMPLETE_LOAD. startOut fades the screen away,
 * and fadeOut cleans up and raises COMPLETE_OUT. Both fades share the start time and end values,
 * so only one may run at a time.
 */
#include "client/rooms/RoomTransition.h"

#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/diag/Output.h"
#include "client/model/Props.h"
#include "client/rooms/LoadingAd.h"
#include "client/rooms/RoomLoadingArt.h"
#include "client/ui/ZantaliaLoader2.h"
#include "runtime/Bitmap.h"
#include "runtime/Clock.h"
#include "runtime/PixelTools.h"

namespace zantalia {

using namespace runtime;

static constexpr double kFadeTime = 500;
static constexpr double kPauseIn = 200;
static constexpr double kPauseOut = 100;

// The last interstitial is set back by the whole waiting time, so that the first one needn't wait.
RoomTransition::RoomTransition()
    : screen_(make<Sprite>()), bar_(make<ZantaliaLoader2>()), lastInterstitial_(Clock::now() - kMinTimeBetweenAds) {
    setName("transition");
    screen_->addChild(ArtLibrary::create("Loader_Background"));
    sizeToStage();
    bar_->listen("complete", this, &RoomTransition::onLoadComplete);
}

RoomTransition::~RoomTransition() = default;

void RoomTransition::sizeToStage() {
    const Point size = ArtLibrary::size("Loader_Background");
    screen_->setScale(SpriteStage2d::designWidth / size.x, SpriteStage2d::designHeight / size.y);
    if (ad_) ad_->setX(SpriteStage2d::designWidth / 2);
}

// --- in ---

void RoomTransition::startIn(DisplayObject& target, int adKind) {
    // A transition still under way is dropped first, with its fade, ad and picture.
    cleanup();
    screen_->setAlpha(0);
    adKind_ = adKind;
    if (adKind_ == kInterstitial) {
        // An interstitial 3000 after the last one becomes a usual ad. Only one that is let through
        // sets the time anew.
        const bool fTooSoon = Clock::now() - lastInterstitial_ < kMinTimeBetweenAds;
        if (fTooSoon || !Interface::isJavaScriptAvailable()) {
            adKind_ = kUsualAd;
        } else {
            lastInterstitial_ = Clock::now();
        }
    }
    if (Props::Shell::fShowInterstitialAds()) startAd();
    // The picture goes in before the screen, which has to lie above it.
    capture(target);
    addChild(screen_);
    startValue_ = 0;
    endValue_ = 1;
    startTime_ = Clock::now() + kPauseIn;
    EnterFrameHelper::addListener({this, &RoomTransition::fadeIn});
}

// The old view as it stands, over which the screen comes. Taken pixel by pixel of the window, it needs no shape drawn
// in another size.
void RoomTransition::capture(const DisplayObject& target) {
    const Matrix toWindow = SpriteStage2d::fUseStage2d() ? stage2d()->matrixTo(nullptr) : Matrix();
    const Rect area = toWindow * SpriteStage2d::window();
    // Rounded outwards to whole pixels, so that no edge is cut: from 10.4 to 110.2 the picture
    // begins at 10 and is 101 wide.
    const Point corner{std::floor(area.x), std::floor(area.y)};
    auto pixels = std::make_shared<Pixels>(
        int(std::ceil(area.right() - corner.x)), int(std::ceil(area.bottom() - corner.y)), 0xFF000000);
    DrawStyle style;
    style.unit = toWindow.a;
    PixelTools::draw(*pixels, target, Matrix::translation(-corner.x, -corner.y) * target.matrixTo(nullptr), style);
    pixels->setOpaque(true);
    capture_ = addChild(make<Bitmap>(pixels));
    // The picture has the window's resolution; at a scale of 2 it is shown at half size to cover
    // the same area.
    capture_->setScale(1 / toWindow.a);
    const Point at = stage2d()->globalToLocal(corner);
    capture_->setPosition(at.x, at.y);
}

void RoomTransition::startAd() {
    ad_ = LoadingAd::maker();
    ad_->setX(SpriteStage2d::designWidth / 2);
    // Here the ad's view only carries the bar, and nobody waits for its end.
    if (adKind_ == kNoAd) return ad_->addProgressBar(bar_);
    ad_->listen("complete", this, &RoomTransition::onAdFinished);
    ad_->startAd(adKind_);
}

double RoomTransition::faded() const {
    // Held at 0 during the pause and at 1 after the end. 125 into the fade this gives 0.25 on the
    // way in and 0.75 on the way out.
    const double part = std::clamp((Clock::now() - startTime_) / kFadeTime, 0.0, 1.0);
    return startValue_ + (endValue_ - startValue_) * part;
}

void RoomTransition::fadeIn() {
    if (Clock::now() < startTime_) return;
    screen_->setAlpha(faded());
    if (screen_->alpha() == endValue_) onCovered();
}

void RoomTransition::onCovered() {
    EnterFrameHelper::removeListener({this, &RoomTransition::fadeIn}, false);
    if (ad_) hangAd();
    // The screen hides the old view by now, so the picture can go.
    if (capture_) removeChild(capture_);
    capture_ = nullptr;
    if (!Props::Shell::fShowInterstitialAds()) {
        // Made at first need and kept for later transitions; removeAnimation only takes it off.
        if (!animation_) animation_ = make<SpriteRoomLoadingAnimation>();
        addChild(animation_);
        animation_->start();
    }
    if (Props::Shell::fShowRoomTransitionProTips()) {
        if (!tips_) tips_ = make<LabelRoomLoadingProTips>();
        tips_->showNextTip();
        addChild(tips_);
    }
    // Last, when everything hangs in its place, as a listener may go straight on to startOut.
    dispatchEvent(Event(COMPLETE_IN));
}

void RoomTransition::hangAd() {
    ad_->addProgressBar(bar_);
    // An interstitial hangs outside this sprite, so removeChildren doesn't reach it; removeExtras
    // takes it from its parent.
    Container* above = adKind_ == kInterstitial && stage() ? stage2d() : this;
    above->addChild(ad_);
}

// --- loading ---

bool RoomTransition::isAdFinished() const { return !ad_ || ad_->isAdFinished(); }
bool RoomTransition::isComplete() const { return fLoaded_ && isAdFinished(); }
bool RoomTransition::isShowingAd() const { return ad_ && ad_->isShowingAd(); }

void RoomTransition::setProgress(double part) {
    // While the ad runs, the bar shows both together: a room at 0.8 and an ad at 0.5 give 0.4.
    const double shown = isAdFinished() ? part : part * ad_->getPercentComplete();
    bar_->setLevel(shown);
    if (!isAdFinished() && shown >= 1) ad_->removeProgressBar();
    // Goes by the room's own part, not by what the bar shows.
    if (part >= 1) fLoaded_ = true;
}

void RoomTransition::onLoadComplete() {
    Output::debug("RoomTransition: onLoadComplete");
    fLoaded_ = true;
    if (isAdFinished()) {
        dispatchEvent(Event(COMPLETE_LOAD));
    } else {
        Output::debug("ad is not finished");
    }
}

void RoomTransition::onAdFinished() {
    Output::debug("adFinished");
    // If the room is still loading, onLoadComplete raises the event later.
    if (fLoaded_) {
        dispatchEvent(Event(COMPLETE_LOAD));
    } else {
        Output::debug("room load not finished");
    }
}

void RoomTransition::showLoader(double part) {
    screen_->setAlpha(1);
    bar_->setAlpha(1);
    bar_->setLevel(part, false);
    addChild(screen_);
    // An ad already there stays; otherwise one is started and hung at once, as no fade comes
    // before it.
    if (ad_) return;
    startAd();
    hangAd();
}

void RoomTransition::hideLoader() {
    if (ad_) ad_->removeProgressBar();
}

// --- out ---

void RoomTransition::startOut() {
    // The fade in may still be running and would set the same alpha.
    EnterFrameHelper::removeListener({this, &RoomTransition::fadeIn}, false);
    if (ad_) ad_->removeProgressBar();
    removeAnimation();
    screen_->setAlpha(1);
    addChild(screen_);
    // An interstitial on the stage stays where it is, but fadeOut changes its alpha as well.
    if (ad_ && ad_->parent() == this) addChild(ad_);  // both fade together
    startValue_ = 1;
    endValue_ = 0;
    startTime_ = Clock::now() + kPauseOut;
    EnterFrameHelper::addListener({this, &RoomTransition::fadeOut}, false);
}

void RoomTransition::fadeOut() {
    if (Clock::now() < startTime_) return;
    screen_->setAlpha(faded());
    if (ad_) ad_->setAlpha(faded());
    if (screen_->alpha() > endValue_) return;
    // Before the event, so that a listener can call startIn again without its new picture and
    // screen being cleared away.
    cleanup();
    dispatchEvent(Event(COMPLETE_OUT));
}

void RoomTransition::removeExtras() {
    if (ad_) {
        ad_->removeAd();
        ad_->removeProgressBar();
        ad_->removeFromParent();
    }
    removeAnimation();
}

void RoomTransition::removeAnimation() {
    if (animation_) {
        animation_->stop();
        animation_->removeFromParent();
    }
    if (tips_) tips_->removeFromParent();
}

// Stops the fades only; what is on the screen stays as it is.
void RoomTransition::end() {
    EnterFrameHelper::removeListener({this, &RoomTransition::fadeIn}, false);
    EnterFrameHelper::removeListener({this, &RoomTransition::fadeOut}, false);
}

void RoomTransition::cleanup() {
    end();
    removeExtras();
    removeChildren();
    bar_->reset();
    bar_->setAlpha(1);
    bar_->setVisible(true);
    capture_ = nullptr;
    // Without an ad isAdFinished is true, so the next loading waits for the room alone unless
    // startAd makes a new one.
    ad_ = nullptr;
    fLoaded_ = false;
}

}  // namespace zantalia
