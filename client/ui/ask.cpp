#include "client/ui/ask.h"

namespace zantalia {

void ask(const FString& title, const DialogRows& text, const runtime::Callback<void()>& yes,
         runtime::DisplayObject* owner) {
    const auto onYes = [yes](EventDlbClick&) { yes(); };
    auto button = DialogBase2::createDlbYes();
    button->listen(EventDlbClick::DLB_CLICK, button, onYes);
    const auto box =
        runtime::make<DialogMessageBox>(title, text, DialogBase2::Dlbs{button, DialogBase2::createDlbNo()});
    owner ? box->showFor(*owner) : box->showModal();
}

void inform(const DialogRows& title, const DialogRows& text, runtime::DisplayObject* owner) {
    const auto box = runtime::make<DialogMessageBox>(title, text);
    owner ? box->showFor(*owner) : box->showModal();
}

}  // namespace zantalia
