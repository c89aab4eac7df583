#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// Why a guest could not be saved.
class DialogSaveError : public DialogMessageBox {
public:
    explicit DialogSaveError(const FString& text);
};

// Somebody with that address plays already: perhaps he himself.
class DialogEmailExists : public DialogMessageBox {
public:
    explicit DialogEmailExists(const std::string& stEmail);
    void onGoToSignIn();
};

}  // namespace zantalia
