#pragma once
#include "evening/Day.h"

class Companion;
// Whether he reads that he must look whether what he did has worked.
bool isTold();
bool isTold(Companion& companion);

// Plays the script, and after each question that the program asks (or each second one and so on) a copy of the process
// loses the connection before the answer. There the player waits until he is back; all that he does then must work, and
// he must end up with the same. `fDeeds`: not after questions, but after what he does. The world has done it then, and
// perhaps he was told to look whether it worked.
bool playLosing(const Day::Settings& settings, std::int64_t date, const std::string& script, int every, bool fDeeds);
