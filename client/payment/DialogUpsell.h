#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// Who has too few gems can go and buy some.
class DialogUpsell : public DialogMessageBox {
public:
    // Without a function of its own it leads to the payment center.
    explicit DialogUpsell(const FString& text, const runtime::Callback<void()>& onGemCentralLink = nullptr);
};

}  // namespace zantalia
