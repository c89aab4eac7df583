#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// To whom by e-mail, and with which words.
class DialogSendPhotos : public DialogBase2 {
public:
    // Called once the words may be sent; the dialog has closed then.
    DialogSendPhotos(int cphoto, const runtime::Callback<void()>& functionOnSend);

    std::string stEmail() const;
    std::string stMessage() const;
    void focus();

private:
    void onSend();

    const runtime::Callback<void()> functionOnSend_;
    Ref<LocaleTextField> email_, message_;
};

class DialogInvalidEmail : public DialogMessageBox {
public:
    explicit DialogInvalidEmail(bool fOneOrMore = true);
};

}  // namespace zantalia
