#include "client/ui/Dlb.h"

#include "client/ui/DialogBase2.h"
#include "client/ui/Kbutton.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

EventDlbClick::EventDlbClick(Ref<DialogBase2> dialog, Ref<Dlb> dlb, int ibutton)
    : Event(DLB_CLICK), dialog(std::move(dialog)), dlb(std::move(dlb)), ibutton(ibutton) {}

EventDlbClick::~EventDlbClick() = default;

std::unique_ptr<runtime::Event> EventDlbClick::clone() const {
    return std::make_unique<EventDlbClick>(dialog, dlb, ibutton);
}

Dlb::Dlb(FString label, Function function, bool fAutoCloseDialog, int width, bool fIsNegativeAction,
         Ref<Ksound> ksoundClick, int height)
    : label(std::move(label)),
      fAutoCloseDialog(fAutoCloseDialog),
      dxWidth(width),
      dyHeight(height),
      fIsNegativeAction(fIsNegativeAction),
      ksoundClick_(ksoundClick ? std::move(ksoundClick) : KsoundButton::STANDARD()),
      function_(std::move(function)) {
    if (!function_) return;
    listen(EventDlbClick::DLB_CLICK, this, [this](EventDlbClick& event) {
        ksoundClick_->play(this);
        function_(event);
    });
}

}  // namespace zantalia
