#pragma once
#include <functional>
#include <string>

// In a process of its own, since the program starts anew every day. What it says comes back; if it ended in another
// way, that does.
std::string apart(const std::function<std::string()>& play);
// For a process that has just begun: it ends when it has worked so many seconds, however busy the machine is, or waited
// far longer.
void endIfHanging(unsigned seconds);
