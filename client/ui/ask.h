#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// Yes or no. Only "yes" does something.
void ask(const FString& title, const DialogRows& text, const runtime::Callback<void()>& yes);

}  // namespace zantalia
