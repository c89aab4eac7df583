#pragma once
#include "client/ui/WaitBox.h"

namespace zantalia {

class Player;

// Has the web server send a new password. The program never sees it.
class DialogChangePassword : public DialogMessageBox {
public:
    explicit DialogChangePassword(const Player& player);

private:
    void onSubmit();
    void onAnswer(WaitBox::End how);

    const int user_;
    Ref<WaitBox> wait_;
};

}  // namespace zantalia
