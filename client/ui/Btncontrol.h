#pragma once
#include "client/core/time/Delayer.h"
#include "client/ui/Buttonstate.h"
#include "runtime/InputEvents.h"

namespace zantalia {

// Makes a display object a button: follows the pointer, has its states shown, plays the sound and calls the function.
// Whoever attaches one to a clip holds it for as long as the button is to work.
class Btncontrol : public runtime::Shared {
public:
    using Function = runtime::Callback<void(runtime::MouseEvent&)>;
    static constexpr char ST_BUTTON_STATE_UP[] = "up";
    static constexpr char ST_BUTTON_STATE_OVER[] = "over";
    static constexpr char ST_BUTTON_STATE_DOWN[] = "down";
    static constexpr char ST_BUTTON_STATE_SELECTED[] = "selected";
    static constexpr char ST_BUTTON_STATE_DISABLED[] = "disabled";

    Btncontrol(Ref<KbuttonBase> kbutton, Ref<Buttonstate> buttonstate, Function onClick,
               Ref<Ksound> ksoundClick = nullptr);
    static Ref<Btncontrol> attach(const Ref<KbuttonTimeline>& kbutton, Function onClick,
                                  Ref<Ksound> ksoundClick = nullptr, bool fShowWarnings = true);

    const Ref<KbuttonBase>& kbutton() const { return kbutton_; }
    const std::string& stState() const { return state_; }
    const Ref<Ksound>& ksoundClick() const { return ksoundClick_; }
    void setKsoundClick(Ref<Ksound> ksoundClick);
    bool fDisableOnClick() const { return fDisableOnClick_; }  // 50 ms after it
    void setFDisableOnClick(bool fDisable) { fDisableOnClick_ = fDisable; }
    bool fEnabled() const { return buttonstate_ && buttonstate_->fEnabled(); }
    void setFEnabled(bool fEnabled);
    bool fVisible() const;
    void setFVisible(bool fVisible);
    void setLabelSuffix(std::string labelSuffix);

    void setStateUp() { setState(ST_BUTTON_STATE_UP); }
    void setStateOver() { setState(ST_BUTTON_STATE_OVER); }
    void setStateDown() { setState(ST_BUTTON_STATE_DOWN); }
    void setStateSelected() { setState(ST_BUTTON_STATE_SELECTED); }
    void setStateDisabled() { setState(ST_BUTTON_STATE_DISABLED); }
    void resize(double width = -1, double height = -1);
    void dispose();

private:
    void listen();
    void setState(std::string state);
    void showState();
    void onOver();
    void onOut();
    void onDown(runtime::MouseEvent& event);
    void onUp(runtime::Event& event);
    void onClick(runtime::MouseEvent& event);
    void click(runtime::MouseEvent& event);

    Ref<KbuttonBase> kbutton_;
    Ref<Buttonstate> buttonstate_;
    Function click_;
    Ref<Ksound> ksoundClick_;
    std::string state_ = ST_BUTTON_STATE_UP;
    bool fPressed_ = false;
    int press_ = 0;
    bool fClicked_ = false;  // by the press: the click that follows is the same one
    bool fDisableOnClick_ = false;
    bool fDisablePending_ = false;
};

}  // namespace zantalia
