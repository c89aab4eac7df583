#pragma once
#include <string>
#include <vector>

// How the evenings are played whose .told files are in that folder: options and scripts, each after a space.
std::vector<std::string> recordedEvenings(const std::string& folder);

// The command that plays one of the evenings whose .told files are in that folder, in one of the weathers. The seed
// chooses both.
std::string chanceWeather(const std::string& folder, unsigned seed);
