#pragma once
#include "client/protocol/Long.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

// To whom by e-mail, and with which words.
class DialogSendPhotos : public DialogBase2 {
public:
    DialogSendPhotos(std::vector<Long> photos, int crewID);  // 0: not of a crew's album

private:
    void onSend();
    void forget();

    const std::vector<Long> photos_;
    const int crewID_;
    Ref<LocaleTextField> email_, message_;
};

class DialogInvalidEmail : public DialogMessageBox {
public:
    explicit DialogInvalidEmail(bool fOneOrMore = true);
};

}  // namespace zantalia
