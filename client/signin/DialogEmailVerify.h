#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// Asks for the player's e-mail address and has a letter sent there, with which he proves that it is his.
class DialogEmailVerify : public DialogMessageBox {
public:
    explicit DialogEmailVerify(bool isYoung);

private:
    DialogEmailVerify(bool isYoung, Ref<LocaleTextField> address);
    void onSubmit();

    bool isYoung_;
    Ref<LocaleTextField> address_;
};

}  // namespace zantalia
