#pragma once
namespace runtime {

class Stage;
class TextField;

// What the device's own keys ask of the program.

// An e-mail address is written there: a phone's keyboard shows "@" then, and corrects nothing.
void takesAddress(const TextField& field);
bool isForAddress(const TextField& field);

// How many things the back key, which is Escape here, would close one after the other. In a browser the next one leaves
// the page.
inline int (*countOpen)(const Stage&) = nullptr;

}  // namespace runtime
