#pragma once
#include <string>

// The command that plays one of the evenings whose .told files are in that folder, in one of the weathers. The seed
// chooses both.
std::string chanceWeather(const std::string& folder, unsigned seed);
