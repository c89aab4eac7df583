#include "evening/Weather.h"

#include <filesystem>
#include <fstream>
#include <random>
#include <set>

#include "evening/Two.h"

std::string chanceWeather(const std::string& folder, unsigned seed) {
    constexpr std::string_view kPlays = "build/release/evening", kRecords = "# build/release/evening --record";
    std::set<std::string> all;
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        std::string first;
        if (file.path().extension() == ".told") std::getline(std::ifstream(file.path()), first);
        // The others bring their own weather.
        const auto has = [&first](const char* text) { return first.find(text) != first.npos; };
        if (first.starts_with(kRecords) && !has("--late") && !has("lost") && !has(" +")) all.insert(first.substr(kRecords.size()));
    }
    std::minstd_rand dice(seed);
    dice.discard(10);  // the first ones are near each other for seeds that are
    const std::string options = *std::next(all.begin(), std::ptrdiff_t(dice() % all.size()));
    const std::string every = " --every=" + std::to_string(6 + dice() % 10);
    const std::string late = " --late=" + std::to_string(200 + dice() % 800);
    const std::string weathers[] = {late, " --lose" + every, " --lose=deeds" + every, " --drop" + every, " --unplug" + every};
    // Two players can't be copied.
    const bool fTwo = !companionIn(options.substr(options.rfind(' ') + 1)).empty();
    return std::string(kPlays) + (fTwo ? late : weathers[dice() % std::size(weathers)]) + options;
}
