#pragma once
#include "evening/Day.h"

// Plays the script, and after each question that the program asks (or each second one and so on) a copy of the process
// loses the connection before the answer. There the player waits until he is back; all that he does then must work, and
// he must end up with the same.
bool playLosing(const Day::Settings& settings, std::int64_t date, const std::string& script, int every);
