#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// To the site where everybody may play, and out of here.
void redirectByAge();

// Why a guest could not be saved.
class DialogSaveError : public DialogMessageBox {
public:
    // With the flag he leaves when he has read it.
    explicit DialogSaveError(const FString& text, bool doRedirect = false);
};

// Somebody with that address plays already: perhaps he himself.
class DialogEmailExists : public DialogMessageBox {
public:
    explicit DialogEmailExists(const std::string& email);
    void onGoToSignIn();
};

}  // namespace zantalia
