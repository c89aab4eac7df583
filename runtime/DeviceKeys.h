#pragma once
#include "runtime/Ref.h"

namespace runtime {

class Stage;

// What the device's own keys ask of the program.

// An e-mail address is written in this text field: a phone's keyboard shows "@" then, and corrects nothing.
void takesAddress(const Shared& field);
bool isForAddress(const Shared& field);

// How many things the back key, which is Escape here, would close one after the other. In a browser the next one leaves
// the page.
inline int (*countOpen)(const Stage&) = nullptr;

}  // namespace runtime
