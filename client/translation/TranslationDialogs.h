#pragma once
#include "client/ui/Btncontrol.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

// What the dialogs for translators have in common.

// A handle in the middle of the upper edge: the text that is meant may lie below.
void addDragThumb(DialogBase2& dialog);
// Help and an X in the upper right corner. The help is a text of that key; the X closes, if nothing else is said.
void addCornerButtons(DialogBase2& dialog, const char* help, int helpWidth = 400, Btncontrol::Function onX = nullptr);
// "Language: Deutsch"; developers see the key as well.
std::string languageLine(const std::string& locale);
bool showsKeys();

}  // namespace zantalia
