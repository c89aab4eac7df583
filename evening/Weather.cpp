#include "evening/Weather.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <random>
#include <set>
#include <vector>

#include "evening/Two.h"

namespace {

// By its line "# Not with --late, --lose: why". Who is against --lose is against --lose=deeds, too.
bool isAgainst(const std::string& script, const std::string& weather) {
    std::ifstream lines(script);
    for (std::string line; std::getline(lines, line);) {
        if (!line.starts_with("# Not with ")) continue;
        const std::string against = line.substr(0, line.find(": ")) + ",";
        for (const std::string& name : {weather, weather.substr(0, weather.find('='))}) {
            if (against.find(name + ",") != against.npos) return true;
        }
    }
    return false;
}

}  // namespace

std::vector<std::string> recordedEvenings(const std::string& folder) {
    constexpr std::string_view kRecords = "# build/release/evening --record";
    std::vector<std::string> all;
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        std::string first;
        if (file.path().extension() == ".told") std::getline(std::ifstream(file.path()), first);
        // The walk plays no script.
        if (first.starts_with(kRecords) && first.ends_with(".script")) all.push_back(first.substr(kRecords.size()));
    }
    std::ranges::sort(all);
    return all;
}

std::string chanceWeather(const std::string& folder, unsigned seed) {
    constexpr std::string_view kPlays = "build/release/evening";
    std::minstd_rand dice(seed);
    dice.discard(10);  // the first ones are near each other for seeds that are
    const unsigned late = 200 + dice() % 800;
    const std::string every = " --every=" + std::to_string(6 + dice() % 10);
    const std::pair<std::string, std::string> weathers[] = {
        {"--late", "=" + std::to_string(late) + " --patient=" + std::to_string(3 * late)},
        {"--lose", every},
        {"--lose=deeds", every},
        {"--unplug", every}};
    const auto& [weather, more] = weathers[dice() % std::size(weathers)];

    std::set<std::string> all;
    for (const std::string& played : recordedEvenings(folder)) {
        // Some bring their own weather, or begin on another day.
        const auto isIn = [&played](const char* words) { return played.find(words) != played.npos; };
        if (isIn("--late") || isIn("--unanswered") || isIn(" +")) continue;
        const std::string script = played.substr(played.rfind(' ') + 1);
        const bool fTwo = !companionsIn(script).empty();  // they can't be copied
        if (!isAgainst(script, weather) && (!fTwo || weather == "--late")) all.insert(played);
    }
    return std::string(kPlays) + " " + weather + more + *std::next(all.begin(), std::ptrdiff_t(dice() % all.size()));
}
