/*
 * Shows the looks of a button in one of two ways: by swapping sprites at the bottom of a host, or
 * by moving one clip to a labelled frame. The base class answers state calls with an error report,
 * so each kind overrides those that it supports. Callers pick a look with the setState methods and
 * switch pointer input with setFEnabled, which are independent: neither calls the other. After
 * dispose the references are empty, and later state calls find nothing to change.
 */
#include "client/ui/Buttonstate.h"

#include "client/boot/Plat.h"
#include "client/diag/Output.h"
#include "client/ui/ClipHelper.h"
#include "runtime/Meant.h"

namespace zantalia {

using namespace runtime;

// Used instead of pure virtual methods, so a subclass may leave some out, and a call to one of
// those is reported at run time.
static void reportAbstract() { Output::error("Abstract"); }

void Buttonstate::dispose() { reportAbstract(); }
void Buttonstate::resize(int, int) { reportAbstract(); }
void Buttonstate::setStateUp() { reportAbstract(); }
void Buttonstate::setStateOver() { reportAbstract(); }
void Buttonstate::setStateDown() { reportAbstract(); }
void Buttonstate::setStateSelected() { reportAbstract(); }
void Buttonstate::setStateDisabled() { reportAbstract(); }
std::string Buttonstate::labelSuffix() const {
    reportAbstract();
    return {};
}
void Buttonstate::setLabelSuffix(std::string) { reportAbstract(); }
Sprite* Buttonstate::spriteMouseListener() const {
    reportAbstract();
    return nullptr;
}

// --- three sprites ---

ButtonstateDiscrete::ButtonstateDiscrete(const KbuttonDiscrete& kbutton, Sprite* host)
    : host_(host), up_(kbutton.createSpriteUp()), down_(kbutton.createSpriteDown()) {
    // With touch input no third sprite is made. over_ and up_ are then the same object, so going
    // from up to over swaps nothing in show().
    over_ = Plat::current().fSupportsTouchInput() ? up_ : kbutton.createSpriteOver();
    host->setMouseChildren(false);
    // The pointer has to meet the host and not the sprites, since spriteMouseListener() hands out
    // the host.
    for (const Ref<Sprite>& sprite : {up_, over_, down_}) {
        sprite->setMouseEnabled(false);
        ClipHelper::stopRecursive(sprite.get());
    }
}

void ButtonstateDiscrete::show(const Ref<Sprite>& sprite) {
    if (!host_ || !sprite) return;
    // Showing the same sprite again only restarts its playback. On a change the old one is also
    // stopped, or its clips would run on while off the display.
    if (shown_ != sprite) {
        if (shown_) {
            shown_->removeFromParent();
            ClipHelper::stopRecursive(shown_.get());
        }
        // Index 0 puts the sprite beneath the host's other children, so they stay visible on top
        // of it.
        host_->addChildAt(sprite, 0);
    }
    ClipHelper::playRecursive(sprite.get());
    shown_ = sprite;
}

void ButtonstateDiscrete::resize(int width, int height) {
    // All three are resized, not just the one on show, so the size holds when the state changes. A
    // value of -1 leaves that side alone: resize(120, -1) changes widths only.
    for (const Ref<Sprite>& sprite : {up_, over_, down_}) {
        if (sprite && width != -1) sprite->setWidth(width);
        if (sprite && height != -1) sprite->setHeight(height);
    }
}

// Unlike one that lets the ground shine through, it keeps its words apart from what is behind them.
static Filter greyer() {
    // The three colour rows are equal, so red, green and blue come out the same, which is grey.
    // The weights add up to 0.85, so white 255 becomes about 217. The last row keeps alpha as it
    // is.
    constexpr double r = 0.18, g = 0.61, b = 0.06;
    return Filter::colorMatrix({r, g, b, 0, 0, r, g, b, 0, 0, r, g, b, 0, 0, 0, 0, 0, 1, 0});
}

void ButtonstateDiscrete::setFEnabled(bool fEnabled) {
    if (host_) {
        host_->setFilters(fEnabled ? std::vector<Filter>() : std::vector{greyer()});
        host_->setMouseEnabled(fEnabled);
        setMeant(*host_, Meant::Pale, !fEnabled);
    }
    // The flag is stored even when the host is gone, so fEnabled() still tells what was last asked
    // for.
    Buttonstate::setFEnabled(fEnabled);
}

void ButtonstateDiscrete::dispose() {
    // The same sprite can be met twice here, and shown_ is null if nothing was ever shown.
    // stopRecursive accepts both.
    for (Ref<Sprite>* sprite : {&up_, &over_, &down_, &shown_}) {
        ClipHelper::stopRecursive(sprite->get());
        sprite->reset();
    }
    host_ = nullptr;
}

// --- a clip ---

ButtonstateTimeline::ButtonstateTimeline(const KbuttonTimeline& kbutton, bool fShowWarnings)
    : clip_(kbutton.mcButton()), fShowWarnings_(fShowWarnings) {
    clip_->setMouseChildren(false);
    // When the art has a child of this name, that child decides where the pointer hits the clip.
    if (DisplayObject* hitBox = clip_->childByName("hitBox")) clip_->setHitArea(Ref<DisplayObject>(hitBox));
    clip_->stop();
}

std::string ButtonstateTimeline::labelOf(std::string_view state) const {
    // State "over" with the suffix "big" gives "over_big", and with an empty suffix plain "over".
    return std::string(state) + (labelSuffix_.empty() ? "" : "_" + labelSuffix_);
}

// Tells whether the clip moved. On false it stays on its frame, which lets callers try another
// label.
bool ButtonstateTimeline::gotoLabel(const std::string& label, bool fWarn) {
    if (!clip_) return false;
    if (clip_->labelFrame(label)) {
        clip_->gotoAndStop(label);
        return true;
    }
    if (fWarn && fShowWarnings_) {
        Output::warn(
            "ButtonstateTimeline.gotoLabel() could not find label \"" + label + "\" on Clip \"" + clip_->name() + "\"",
            true, true);
    }
    return false;
}

void ButtonstateTimeline::restoreAlpha() {
    // The exchange clears the flag as it reads it, so alpha is reset once after a dimming, and an
    // alpha set from elsewhere is not overwritten.
    if (clip_ && std::exchange(fDimmed_, false)) clip_->setAlpha(NORMAL_ALPHA);
}

void ButtonstateTimeline::setStateUp() {
    gotoLabel(labelOf("up"));
    restoreAlpha();
}

void ButtonstateTimeline::setStateOver() {
    gotoLabel(labelOf("over"));
    restoreAlpha();
}

void ButtonstateTimeline::setStateDown() {
    gotoLabel(labelOf("down"));
    restoreAlpha();
}

void ButtonstateTimeline::setStateSelected() {
    // The label with the suffix is tried silently because plain "selected" can replace it. Only
    // when that is missing too is there a warning.
    if (!gotoLabel(labelOf("selected"), false)) gotoLabel("selected");
    restoreAlpha();
}

void ButtonstateTimeline::setStateDisabled() {
    // A clip with its own disabled frame needs no dimming. Otherwise the up frame is shown at
    // DISABLED_ALPHA, and fDimmed_ makes the next other state undo that.
    if (gotoLabel(labelOf("disabled"), false)) return;
    gotoLabel(labelOf("up"));
    if (!clip_) return;
    clip_->setAlpha(DISABLED_ALPHA);
    fDimmed_ = true;
}

void ButtonstateTimeline::resize(int width, int height) {
    // Zero and negative sizes are ignored here, so the default of -1 changes nothing.
    if (clip_ && width > 0) clip_->setWidth(width);
    if (clip_ && height > 0) clip_->setHeight(height);
}

void ButtonstateTimeline::setFEnabled(bool fEnabled) {
    Buttonstate::setFEnabled(fEnabled);
    if (!clip_) return;
    clip_->setTabEnabled(false);
    clip_->setTabChildren(false);
    clip_->setButtonMode(fEnabled);
    clip_->setMouseEnabled(fEnabled);
}

void ButtonstateTimeline::dispose() { clip_ = nullptr; }

}  // namespace zantalia
