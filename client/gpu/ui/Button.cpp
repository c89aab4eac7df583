/*
 * Turns touches into button states, a zoom and clicks. onTouch decides on the state,
 * setKbuttonstate hands it to the frames and picks the content that goes with it, and a completed
 * press fires trig_clicked. Later changes of frame, content or size run through changeUnzoomed,
 * which takes the zoom off, makes the change and puts the zoom back. That works because unzoomed_
 * holds the measures from before the growth, so a new way of changing the layout must take the
 * same path.
 */
#include "client/gpu/ui/Button.h"

#include "client/core/helpers/Assert.h"
#include "client/gpu/ui/HelperDob.h"
#include "runtime/GpuStage.h"

namespace zantalia {

using namespace runtime;
using Phase = GpuTouch::Phase;

// The frame is created among the arguments of the base, before any member exists, and is fetched
// back through dobFrame() for buttonstate_.
Button::Button(Autocleaner* autocleaner, const Ref<const StyleButton>& style, const Dob& dobContent, double width,
               double height, const Function& onClick)
    : SpriteContentContainer(
          style->createState(autocleaner, width, height, dobContent.get()), dobContent, width, height,
          {style->marginLeft, style->marginTop, style->marginRight, style->marginBottom}, style->fScaleContentToFit,
          style->kalignX, style->kalignY),
      style_(style),
      buttonstate_(as<gpu::Buttonstate>(dobFrame())),
      place_(autocleaner, this) {
    // Draws the number that the constant trig_clicked stands for, so it must be the first draw and
    // come before addFunction.
    triggers_.trigNext();
    if (onClick) triggers_.addFunction(trig_clicked, onClick);
    setTouchGroup(true);
    setButtonMode(true);
    listen("touch", this, &Button::onTouch);
}

// Both frames are disposed here because the container holds one of them at a time.
void Button::dispose() {
    SpriteContentContainer::dispose();
    buttonstate_->dispose();
    if (buttonstateSelected_) buttonstateSelected_->dispose();
    if (tweenerMouseZoom_) std::exchange(tweenerMouseZoom_, nullptr)->dispose();
    unzoomed_.clear();
    place_.leave();
}

// --- state ---

void Button::setKbuttonstate(Kbuttonstate kbuttonstate) {
    if (kbuttonstate == this->kbuttonstate()) return;
    buttonstate_->setKbuttonstate(kbuttonstate);
    // The hidden frame follows too, so that a later change of selection shows the right state at
    // once.
    if (buttonstateSelected_) buttonstateSelected_->setKbuttonstate(kbuttonstate);
    updateDobContentForCurrentState();
    setColorTransform({1, 1, 1, fEnabled() ? 1 : 0.5});
    // A press that was under way is forgotten, so enabling the button again cannot complete it as
    // a click.
    if (!fEnabled()) fDown_ = false;
    setButtonMode(fEnabled() && fUseHandCursor_);
}

void Button::setFEnabled(bool fEnabled) {
    // The comparison keeps an enabled button that is Over or Down from being thrown back to Up.
    if (fEnabled != this->fEnabled()) setKbuttonstate(fEnabled ? Kbuttonstate::Up : Kbuttonstate::Disabled);
}

void Button::setFUseHandCursor(bool fUse) {
    fUseHandCursor_ = fUse;
    setButtonMode(fEnabled() && fUse);
}

void Button::setFSelected(bool fSelected) {
    if (fSelected == fSelected_) return;
    fSelected_ = fSelected;
    changeUnzoomed([&] {
        const Ref<const StyleButton>& styleSelected = style_->styleSelected;
        // The selected frame is made at the first selection and then kept. Inside changeUnzoomed
        // its size is read without the zoom.
        if (fSelected && styleSelected && !buttonstateSelected_) {
            buttonstateSelected_ =
                styleSelected->createState(autocleaner(), widthFrame(), heightFrame(), dobContent().get());
            buttonstateSelected_->setKbuttonstate(kbuttonstate());
        }
        setDobFrame(fSelected && styleSelected ? buttonstateSelected_ : buttonstate_);
    });
    updateDobContentForCurrentState();
}

void Button::setWidth(double width) {
    changeUnzoomed([&] { SpriteContentContainer::setWidth(width); });
}

void Button::setHeight(double height) {
    changeUnzoomed([&] { SpriteContentContainer::setHeight(height); });
}

// --- content ---

void Button::setContentForState(Kbuttonstate kbuttonstate, bool fSelected, const Dob& dobContentForState) {
    // As long as there is one content for everything, it is simply replaced and no map is needed.
    if (kbuttonstate == Kbuttonstate::Up && !fSelected && !contents_[false]) {
        return changeUnzoomed([&] { setDobContent(dobContentForState); });
    }
    // The content shown so far becomes the Up entry that the other states fall back on.
    if (!contents_[false]) contents_[false] = {{Kbuttonstate::Up, dobContent()}};
    if (!contents_[fSelected]) contents_[fSelected].emplace();
    (*contents_[fSelected])[kbuttonstate] = dobContentForState;
    updateDobContentForCurrentState();
}

// Falls back from Down to Over to Up, and from Disabled to Up. With entries for Up and Over, Down
// shows that of Over and Disabled that of Up. Once the selected status has a map of its own, the
// unselected one is no longer asked, so that map needs an Up entry.
Button::Dob Button::getDobContentForState(Kbuttonstate kbuttonstate) const {
    const auto& contents = contents_[fSelected_] ? contents_[fSelected_] : contents_[false];
    if (!contents) return dobContent();
    auto found = contents->find(kbuttonstate);
    if (found != contents->end()) return found->second;
    Assert::check(kbuttonstate != Kbuttonstate::Up, "We must have an Up state assigned for our selected status");
    // Up has nothing to fall back on and would ask for itself without end if the check returns.
    if (kbuttonstate == Kbuttonstate::Up) return nullptr;
    return getDobContentForState(kbuttonstate == Kbuttonstate::Down ? Kbuttonstate::Over : Kbuttonstate::Up);
}

void Button::updateDobContentForCurrentState() {
    const Dob content = getDobContentForState(kbuttonstate());
    // The comparison also spares a running zoom, which changeUnzoomed would cut short.
    if (content != dobContent()) changeUnzoomed([&] { setDobContent(content); });
}

void Button::contentResized() {
    changeUnzoomed([this] { placeContent(); });
}

// --- touches ---

static const DisplayObject& topOf(const DisplayObject& dob) { return dob.parent() ? topOf(*dob.parent()) : dob; }

void Button::onTouch(GpuTouchEvent& event) {
    if (!fEnabled()) return setZoom(false);
    const GpuTouch* touch = event.touch(this);
    if (!touch) {  // it has moved away, or is somebody else's
        fDown_ = false;
        setKbuttonstate(Kbuttonstate::Up);
        return setZoom(false);
    }
    // Measured before the state and the zoom change below, and relative to the topmost parent, as
    // the touch position is compared with it there.
    const Rect box = bounds(&topOf(*this));
    const auto isWithin = [&](double slack) {
        const Rect r = box.grown(slack);
        const Point at = touch->at;
        return at.x >= r.x && at.x <= r.right() && at.y >= r.y && at.y <= r.bottom();
    };
    if (!fTouchDisplay) {
        const bool fInside = isWithin(0);
        // fDown_ outlasts leaving the box: dragging out shows Up, dragging back in shows Down
        // again.
        setKbuttonstate(!fInside ? Kbuttonstate::Up : fDown_ ? Kbuttonstate::Down : Kbuttonstate::Over);
        setZoom(fInside);
    }
    if (touch->phase == Phase::Began) {
        fDown_ = true;
        setKbuttonstate(Kbuttonstate::Down);
    } else if (touch->phase == Phase::Ended && fDown_) {
        fDown_ = false;
        // Must come before the trigger fires, or it would enable a button again that a listener
        // has just disabled.
        setKbuttonstate(Kbuttonstate::Up);
        constexpr double kFingerSlack = 20;
        if (!stage() || HelperDob::fHasUntouchableAncestor(*this) || !isWithin(fTouchDisplay ? kFingerSlack : 0))
            return;
        if (style_->ksoundClick) style_->ksoundClick->play(this);
        triggers_.fire(trig_clicked);
    }
}

// --- growing under the pointer ---

void Button::setZoom(bool fZoom) {
    if (style_->pctMouseZoom == 0 || fZoom == fZoomed_) return;
    fZoomed_ = fZoom;
    // A running zoom is turned round. Remembering the measures now would take a half-grown button
    // for the original.
    if (tweenerMouseZoom_) return tweenerMouseZoom_->reverse();
    if (fZoom) rememberUnzoomed();
    tweenerMouseZoom_ = TweenerGroup::mk(autocleaner(), style_->dtickMouseZoom, EasingSine::easeOut);
    // An empty tweenerMouseZoom_ means that no zoom is running, so the next one starts afresh.
    tweenerMouseZoom_->setComplete({this, [this] { tweenerMouseZoom_ = nullptr; }});
    moveZoomed(fZoom, tweenerMouseZoom_.get());
    tweenerMouseZoom_->start();
}

void Button::rememberUnzoomed() {
    unzoomed_.clear();
    for (const Dob& dob : {dobFrame(), dobContent()}) {
        if (dob) {
            unzoomed_.push_back(
                {dob, {dob->scaleX(), dob->scaleY()}, {dob->x(), dob->y()}, {dob->width(), dob->height()}});
        }
    }
}

// With a group by and by, else at once.
void Button::moveZoomed(bool fZoom, TweenerGroup* group) {
    const double growth = fZoom ? style_->pctMouseZoom : 0;
    for (const Unzoomed& before : unzoomed_) {
        // Moving by half the growth keeps the centre in place. With a growth of 0.1, a part 200
        // wide at x 50 goes to x 40 and is 220 wide, its centre still at 150. A growth of 0 gives
        // back the remembered values.
        const Point scale = before.scale * (1 + growth), position = before.position - before.size * (growth / 2);
        if (group) {
            group->add(before.dob.get())
                ->tweenTo("scaleX", scale.x)
                ->tweenTo("scaleY", scale.y)
                ->tweenTo("x", position.x)
                ->tweenTo("y", position.y);
        } else {
            before.dob->setScale(scale.x, scale.y);
            before.dob->setPosition(position.x, position.y);
        }
    }
}

// Frame and content are laid out at their own size, also while the pointer is on the button.
void Button::changeUnzoomed(const std::function<void()>& change) {
    // Ends a running zoom where it stands. The lines below then jump to the final measures instead
    // of resuming it.
    if (tweenerMouseZoom_) std::exchange(tweenerMouseZoom_, nullptr)->dispose();
    moveZoomed(false, nullptr);
    change();
    // The change may have replaced frame or content, so the old measures are dropped and taken
    // anew before growing.
    unzoomed_.clear();
    if (!fZoomed_) return;
    rememberUnzoomed();
    moveZoomed(true, nullptr);
}

}  // namespace zantalia
