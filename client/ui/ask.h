#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

// Yes or no. Only "yes" does something. A question about a place has that as its owner, and closes with it.
void ask(const FString& title, const DialogRows& text, const runtime::Callback<void()>& yes,
         runtime::DisplayObject* owner = nullptr);

// Something to read, with "Close". What is about a place has that as its owner, and closes with it.
void inform(const DialogRows& title, const DialogRows& text, runtime::DisplayObject* owner = nullptr);

}  // namespace zantalia
