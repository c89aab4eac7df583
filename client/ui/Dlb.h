#pragma once
#include "client/core/audio/Ksound.h"
#include "client/core/localization/LString.h"
#include "runtime/EventDispatcher.h"

namespace zantalia {

class DialogBase2;
class Dlb;
class SpriteButtonText;

// A button of a dialog was clicked. The dialog closes after this, if it closes.
class EventDlbClick : public runtime::Event {
public:
    static constexpr char DLB_CLICK[] = "event_dlb_click";
    EventDlbClick(Ref<DialogBase2> dialog, Ref<Dlb> dlb, int ibutton);
    ~EventDlbClick() override;
    std::unique_ptr<Event> clone() const override;

    const Ref<DialogBase2> dialog;
    const Ref<Dlb> dlb;
    const int ibutton;
};

// Describes a button of a dialog, and raises EventDlbClick.
class Dlb : public runtime::EventDispatcher {
public:
    using Function = runtime::Callback<void(EventDlbClick&)>;

    explicit Dlb(FString label, Function function = nullptr, bool fAutoCloseDialog = true, int width = -1,
                 bool fIsNegativeAction = false, Ref<Ksound> ksoundClick = nullptr, int height = 24);

    const Ref<Ksound>& ksoundClick() const { return ksoundClick_; }

    FString label;
    bool fAutoCloseDialog;
    int dxWidth, dyHeight;
    bool fIsNegativeAction;
    runtime::Weak<SpriteButtonText> button;  // made by the dialog

private:
    Ref<Ksound> ksoundClick_;
    Function function_;
};

}  // namespace zantalia
