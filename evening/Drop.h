#pragma once
#include "evening/Day.h"

// Plays the script, and before each of its lines (or each second one and so on) a copy of the process loses both
// connections for two seconds. Soon after he is back the player must find the windows, choices and typed texts of one
// who has only waited as long, stand or sit where he does, and end the evening as he does.
bool playDropping(const Day::Settings& settings, std::int64_t date, const std::string& script, int every);
