#pragma once
#include "evening/Day.h"

// Plays the script as it stands, and then with each tap doubled, as by somebody who is in a hurry: purse, things,
// friends, letters and home must end the same. Says what is different, and at which lines the world heard something
// else.
bool playTwice(Day::Settings settings, std::int64_t date, const std::string& script);
