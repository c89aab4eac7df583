#pragma once
#include <functional>
#include <string>
#include <vector>

#include "evening/Day.h"

using DayOptions = std::vector<std::string>;

// Plays one evening by chance: the seed says in which world, where it begins, with a mouse or a finger, and what is
// done, as far as `given` leaves that open. Whatever goes wrong is told with the shortest script that still shows it.
bool playMonkey(unsigned seed, const DayOptions& given,
                const std::function<Day::Settings(const DayOptions&)>& settings);
