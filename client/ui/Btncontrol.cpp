#include "client/ui/Btncontrol.h"

#include "client/boot/Plat.h"
#include "client/ui/ScrollGuard.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

constexpr double kDisableAfter = 50, kClickFollows = 50, kMayStillFollow = 1000;  // ms

Btncontrol::Btncontrol(Ref<KbuttonBase> kbutton, Ref<Buttonstate> buttonstate, Function onClick,
                       Ref<Ksound> ksoundClick)
    : kbutton_(std::move(kbutton)), buttonstate_(std::move(buttonstate)), click_(std::move(onClick)) {
    setKsoundClick(std::move(ksoundClick));
    if (buttonstate_) listen();
}

Ref<Btncontrol> Btncontrol::attach(const Ref<KbuttonTimeline>& kbutton, Function onClick, Ref<Ksound> ksoundClick,
                                   bool fShowWarnings) {
    return make<Btncontrol>(kbutton, make<ButtonstateTimeline>(*kbutton, fShowWarnings), std::move(onClick),
                            ksoundClick ? ksoundClick : kbutton->ksoundClick());
}

void Btncontrol::listen() {
    Sprite* listener = buttonstate_->spriteMouseListener();
    if (!Plat::current().fSupportsTouchInput()) listener->listen("mouseOver", this, &Btncontrol::onOver);
    listener->listen("mouseOut", this, &Btncontrol::onOut);
    listener->listen("mouseDown", this, &Btncontrol::onDown);
    for (const char* end : {"pressEnd", "pressLost"}) listener->listen(end, this, &Btncontrol::onUp);
    listener->listen("click", this, &Btncontrol::onClick);
    listener->setButtonMode(true);
}

void Btncontrol::setKsoundClick(Ref<Ksound> ksoundClick) {
    ksoundClick_ = std::move(ksoundClick);
    if (ksoundClick_) ksoundClick_->load(this);
}

void Btncontrol::setFEnabled(bool fEnabled) {
    fDisablePending_ = false;
    if (buttonstate_) buttonstate_->setFEnabled(fEnabled);
}

bool Btncontrol::fVisible() const { return buttonstate_ && buttonstate_->spriteMouseListener()->visible(); }

void Btncontrol::setFVisible(bool fVisible) {
    if (buttonstate_) buttonstate_->spriteMouseListener()->setVisible(fVisible);
}

void Btncontrol::setLabelSuffix(std::string labelSuffix) {
    if (!buttonstate_) return;
    buttonstate_->setLabelSuffix(std::move(labelSuffix));
    showState();
}

void Btncontrol::resize(double width, double height) {
    if (buttonstate_) buttonstate_->resize(int(width), int(height));
}

void Btncontrol::setState(std::string state) {
    state_ = std::move(state);
    showState();
}

void Btncontrol::showState() {
    if (!buttonstate_) return;
    if (state_ == ST_BUTTON_STATE_UP) buttonstate_->setStateUp();
    if (state_ == ST_BUTTON_STATE_OVER) buttonstate_->setStateOver();
    if (state_ == ST_BUTTON_STATE_DOWN) buttonstate_->setStateDown();
    if (state_ == ST_BUTTON_STATE_SELECTED) buttonstate_->setStateSelected();
    if (state_ == ST_BUTTON_STATE_DISABLED) buttonstate_->setStateDisabled();
}

// --- pointer ---

void Btncontrol::onOver() {
    if (fEnabled()) fPressed_ ? setStateDown() : setStateOver();
}

void Btncontrol::onOut() {
    if (fEnabled()) setStateUp();
}

void Btncontrol::onDown(MouseEvent& event) {
    if (!fEnabled()) return;
    setStateDown();
    fPressed_ = true;
    ++press_;
    fClicked_ = kbutton_->fClickOnMouseDown() && !ScrollGuard::around(buttonstate_->spriteMouseListener());
    if (fClicked_) click(event);
}

void Btncontrol::onUp(Event& event) {
    fPressed_ = false;
    if (!buttonstate_) return;
    // Not every release is a click. A button that is taken away and put back has lost its press, not its click.
    if (fClicked_) {
        Delayer::call(event.type() == "pressLost" ? kMayStillFollow : kClickFollows,
                      {this, [this, press = press_] {
                           if (press == press_) fClicked_ = false;
                       }});
    }
    if (state_ == ST_BUTTON_STATE_DOWN) setStateUp();  // also when its own tap has disabled it
}

// Also raised by the keyboard.
void Btncontrol::onClick(MouseEvent& event) {
    if (!std::exchange(fClicked_, false)) click(event);
}

void Btncontrol::click(MouseEvent& event) {
    if (!fEnabled() || fDisablePending_) return;
    if (ksoundClick_) ksoundClick_->play(this);
    click_(event);
    if (!fDisableOnClick_ || !buttonstate_) return;
    fDisablePending_ = true;
    Delayer::call(kDisableAfter, {this, [this] {
                                      if (fDisablePending_) setFEnabled(false);
                                  }});
}

void Btncontrol::dispose() {
    if (buttonstate_) buttonstate_->dispose();
    fDisablePending_ = false;
    buttonstate_ = nullptr;
    kbutton_ = nullptr;
    click_ = nullptr;
    ksoundClick_ = nullptr;
}

}  // namespace zantalia
