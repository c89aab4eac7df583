#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

class Player;

// Has the web server send a new password. The program never sees it.
class DialogChangePassword : public DialogMessageBox {
public:
    explicit DialogChangePassword(const Player& player);

private:
    void onSubmit();
    void enableUserEntry(bool fEnable);
    void onError();

    const int user_;
};

}  // namespace zantalia
