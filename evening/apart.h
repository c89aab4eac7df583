#pragma once
#include <functional>
#include <string>

// In a process of its own, since the program starts anew every day. What it says comes back; if it ended in another
// way, that does.
std::string apart(const std::function<std::string()>& play);
// Another process beside this one, which begins as its copy, plays this and ends. They talk over a line: the number is
// this one's end, `play` gets the other.
int beside(const std::function<void(int line)>& play);
// Both throw std::runtime_error once the other process is gone. What comes may be a part, or more than was sent at once.
void sendOn(int line, const std::string& bytes);
std::string receiveOn(int line);
// For a process that has just begun: it ends when it has worked so many seconds, however busy the machine is, or waited
// far longer.
void endIfHanging(unsigned seconds);
