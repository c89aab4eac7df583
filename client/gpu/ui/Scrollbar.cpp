/*
 * Keeps a scroll position and a thumb in step. Lengths and positions come in through the setters,
 * and sizeAndPositionThumb turns them into the thumb's size and place; a drag goes the other way,
 * from setUThumb to set_uScroll, which tells the listeners and then moves the thumb. Around this,
 * two tweens fade the thumb in and out where it is shown just during a scroll, and at most one of
 * them is held at a time. Listeners may dispose the bar while it calls them, so code that runs
 * after such a call checks buttonThumb_ first.
 */
#include "client/gpu/ui/Scrollbar.h"

#include "client/core/helpers/Assert.h"
#include "client/core/text/HelperNumber.h"
#include "client/gpu/core/Plat.h"
#include "client/gpu/ui/Button.h"
#include "client/ui/Layr.h"
#include "runtime/GpuStage.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

static constexpr double kdtickFade = 200;

Scrollbar::Scrollbar(Autocleaner* autocleaner, Txman& txman, const Ref<const StyleScrollbar>& style, bool fVert,
                     double duWidthHeight)
    : SpriteX(autocleaner, txman), fVert(fVert), style_(style), duVisible_(duWidthHeight) {
    // Comes first, because the lines below read the styles for this direction.
    checkStyle();
    if (fVert) {
        // The gutter has to exist before the thumb: duThumb measures the track by it.
        buttonGutter_ = mkButton(style->styleGutterVert, nullptr, style->styleGutterVert->widthDefault, duWidthHeight);
        buttonThumb_ = mkButton(style->styleThumbVert, nullptr, style->styleThumbVert->widthDefault, duThumb());
        Layr::centerX(buttonGutter_, buttonThumb_);
    } else {
        buttonGutter_ = mkButton(style->styleGutterHorz, nullptr, duWidthHeight, style->styleGutterHorz->heightDefault);
        buttonThumb_ = mkButton(style->styleThumbHorz, nullptr, duThumb(), style->styleThumbHorz->heightDefault);
        Layr::centerY(buttonGutter_, buttonThumb_);
    }
    // Just the thumb reacts to touches; a press on the gutter does not scroll.
    buttonGutter_->setTouchable(false);
    addChild(buttonGutter_);
    addChild(buttonThumb_);
    sizeAndPositionThumb();
    buttonThumb_->listen("touch", this, &Scrollbar::onThumbTouch);
    buttonThumb_->setVisible(!fOnlyVisibleDuringScroll());
}

void Scrollbar::checkStyle() const {
    if (fVert) {
        Assert::check(bool(style_->styleGutterVert), "Must specify style.styleGutterVert");
        Assert::check(bool(style_->styleThumbVert), "Must specify style.styleThumbVert");
        Assert::check(style_->styleGutterVert->widthDefault > 0, "widthDefault must be > 0 for the gutter");
        Assert::check(style_->styleThumbVert->widthDefault > 0, "widthDefault must be > 0 for the thumb");
        Assert::check(style_->styleThumbVert->heightMin > 0, "heightMin must be > 0 for the thumb");
    } else {
        Assert::check(bool(style_->styleGutterHorz), "Must specify style.styleGutterHorz");
        Assert::check(bool(style_->styleThumbHorz), "Must specify style.styleThumbHorz");
        Assert::check(style_->styleGutterHorz->heightDefault > 0, "heightDefault must be > 0 for the gutter");
        Assert::check(style_->styleThumbHorz->heightDefault > 0, "heightDefault must be > 0 for the thumb");
        Assert::check(style_->styleThumbHorz->widthMin > 0, "widthMin must be > 0 for the thumb");
    }
}

// A value set by initNative wins; without one the platform decides.
bool Scrollbar::fOnlyVisibleDuringScroll() { return fMobileNative_.value_or(gpu::Plat::fMobile()); }

double Scrollbar::uTrackStart() const { return fVert ? buttonGutter_->marginTop() : buttonGutter_->marginLeft(); }

// The track is the gutter's inside without its margins, so the thumb stays off the gutter's ends.
double Scrollbar::duTrack() const { return fVert ? buttonGutter_->heightContent() : buttonGutter_->widthContent(); }

// The thumb's share of the track is the visible share of the content: 200 of 1000 on a track of
// 180 gives 36. The minimum is applied last, so with a minimum of 40 the result is 40, and on a
// very short track the thumb may be longer than the track. Without content it fills the track.
double Scrollbar::duThumb() const {
    const double duTrack = this->duTrack();
    if (duContent_ == 0) return duTrack;
    const double duMin = fVert ? style_->styleThumbVert->heightMin : style_->styleThumbHorz->widthMin;
    return std::max(std::min(duVisible_ / duContent_ * duTrack, duTrack), duMin);
}

// The scrolled share from 0 to 1: 200 of 800 hidden is 0.25. With nothing hidden it is 0, which
// also avoids dividing by 0.
double Scrollbar::pctScroll() const {
    const double duHidden = duContent_ - duVisible_;
    return duHidden == 0 ? 0 : HelperNumber::minmax(uScroll_ / duHidden, 0, 1);
}

void Scrollbar::setDuVisible(double duVisible) {
    duVisible_ = duVisible;
    sizeAndPositionThumb();
}

// Leaves uScroll_ as it is and tells no listener; the new range takes effect with the next
// set_uScroll.
void Scrollbar::setDuContent(double duContent) {
    duContent_ = duContent;
    sizeAndPositionThumb();
}

void Scrollbar::set_uScroll(double uScroll, bool fFromUserScrolling) {
    const double before = uScroll_;
    // Content shorter than the view has the range 0 to 0. The comparison below uses the limited
    // value, so pushing on past an end fires nothing.
    uScroll_ = HelperNumber::minmax(uScroll, 0, std::max(0.0, duContent_ - duVisible_));
    if (uScroll_ == before) return;
    listeners_.fireChange(prop_uScroll, before, uScroll_);
    sizeAndPositionThumb();
    if (fFromUserScrolling && duVisible_ < duContent_) showThumb();
}

void Scrollbar::sizeAndPositionThumb() {
    if (!buttonThumb_) return;  // disposed, perhaps by a listener
    const double u = uTrackStart() + uThumbMax() * pctScroll();
    if (fVert) {
        buttonThumb_->setHeight(duThumb());
        buttonThumb_->setY(u);
    } else {
        buttonThumb_->setWidth(duThumb());
        buttonThumb_->setX(u);
    }
    // Without fAutoHide, a thumb that shows just during a scroll is left to the fades.
    if (!fOnlyVisibleDuringScroll() || style_->fAutoHide) buttonThumb_->setVisible(duContent_ > duVisible_);
    if (style_->fAutoHide) buttonGutter_->setVisible(buttonThumb_->visible());
}

double Scrollbar::uThumb() const { return (fVert ? buttonThumb_->y() : buttonThumb_->x()) - uTrackStart(); }

// The inverse of sizeAndPositionThumb. With 200 of 1000 visible, a track of 200 and a thumb of 40,
// the thumb can travel 160; at 40 it scrolls to 800 * 40 / 160 = 200. A thumb that fills the track
// cannot travel, so the position becomes 0 and nothing is divided by 0.
void Scrollbar::setUThumb(double uThumb) {
    const double uMax = uThumbMax();
    if (uMax <= 0) return set_uScroll(0, true);
    set_uScroll((duContent_ - duVisible_) * HelperNumber::minmax(uThumb, 0, uMax) / uMax, true);
}

// --- dragging ---

void Scrollbar::onThumbTouch(GpuTouchEvent& event) {
    const GpuTouch* touch = event.touch(buttonThumb_.get());
    if (touch && touch->phase == GpuTouch::Phase::Began) {
        drag_ = Drag{touch->at, uThumb()};
    } else if (touch && touch->phase == GpuTouch::Phase::Moved && drag_) {
        // Measured from where the drag began, not from the last event, so that a finger that
        // overshoots an end has to come back the same way before the thumb follows.
        const Point moved = touch->at - drag_->from;
        setUThumb(drag_->uThumb + (fVert ? moved.y : moved.x));
    } else if (!touch || touch->phase != GpuTouch::Phase::Stationary) {
        drag_ = std::nullopt;
    }
}

// --- showing around a scroll ---

void Scrollbar::setFUserCurrentlyTouchScrolling(bool fScrolling) {
    if (std::exchange(fUserCurrentlyTouchScrolling_, fScrolling) == fScrolling) return;
    if (!fScrolling && fOnlyVisibleDuringScroll()) fadeOut();
}

void Scrollbar::showThumb() {
    if (!fOnlyVisibleDuringScroll() || tweenerIn_ || !buttonThumb_) return;
    // A fade-out that waits or runs is dropped, so that the two tweens do not pull alpha in
    // opposite directions.
    if (tweenerOut_) std::exchange(tweenerOut_, nullptr)->dispose();
    buttonThumb_->setVisible(true);
    tweenerIn_ = mkTweener(buttonThumb_.get(), kdtickFade, EasingSine::easeIn)->tweenTo("alpha", 1);
    tweenerIn_->setComplete({this, [this](Tweener&) {
                                 // Cleared before fadeOut, which would otherwise dispose the
                                 // tweener that is just calling.
                                 tweenerIn_ = nullptr;
                                 if (!fUserCurrentlyTouchScrolling_) fadeOut();
                             }});
    tweenerIn_->start();
}

void Scrollbar::fadeOut() {
    if (tweenerOut_ || !buttonThumb_) return;
    if (tweenerIn_) std::exchange(tweenerIn_, nullptr)->dispose();
    tweenerOut_ = mkTweener(buttonThumb_.get(), kdtickFade, EasingSine::easeIn)->tweenTo("alpha", 0);
    // The thumb stays for the delay before it fades. A scroll in that time drops this tweener in
    // showThumb, and the wait starts afresh.
    tweenerOut_->setDelay(style_->dtickTouchFadeDelay)->setComplete({this, [this](Tweener&) {
                                                                         tweenerOut_ = nullptr;
                                                                         buttonThumb_->setVisible(false);
                                                                     }});
    tweenerOut_->start();
}

void Scrollbar::dispose() {
    // Keeps the bar alive to the end of this method, even if disposing lets go of the last
    // reference.
    const Ref<Shared> keep(this);
    drag_ = std::nullopt;
    for (Ref<Tweener>* tweener : {&tweenerIn_, &tweenerOut_}) {
        if (*tweener) std::exchange(*tweener, nullptr)->dispose();
    }
    SpriteX::dispose();
    listeners_.dispose();
    // The null thumb is the sign of a disposed bar that sizeAndPositionThumb, showThumb and
    // fadeOut look for.
    buttonGutter_ = buttonThumb_ = nullptr;
}

}  // namespace zantalia
