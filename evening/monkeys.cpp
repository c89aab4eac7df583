#include "evening/monkeys.h"

#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <set>
#include <sstream>

#include "evening/Monkey.h"
#include "evening/Others.h"
#include "evening/Two.h"
#include "evening/Weather.h"
#include "evening/apart.h"
#include "runtime/Script.h"
#include "runtime/painter/Workers.h"

namespace {

using Lines = std::vector<std::string>;

constexpr std::int64_t kDate = 1766426400000;
constexpr int kSteps = 150;
constexpr unsigned kHangs = 300;  // seconds of work; with sanitizers some take 100
constexpr unsigned kOthers = 2;
constexpr double kShortening = 180;
constexpr const char* kBegin = "expect players \" in \"\nwait 1000";
constexpr const char* kFrontDoor = "tap \"Play as a guest\"\ntap \"male3\"\n";
constexpr const char* kAfterwards = "# Now he wants to go on.";

DayOptions optionsOf(unsigned seed, const DayOptions& given) {
    static constexpr const char* kBegins[] = {
        "place/arcadia-boardwalk-exterior",
        "",  // by the front door, where he is received
        "place/cafe",
        "place/condos/condo1",
        "place/condos/garden1",
        "place/pier",
        "place/tailor",
        "place/slotmachine",
        "place/districts/wonderland/exterior",
        "profile?userid=97001",
        "place/card_game",
        "place/videopoker",
        "place/sideshow",
        "place/store_furniture",
        "place/districts/soho/catwalk",
        "place/districts/pier/the_races",
        "place/districts/pier/snaps",
        "place/districts/boardwalk/beach",
        "place/districts/boardwalk/starlight_lounge",
        "place/districts/electric_avenue/garage",
        "place/districts/electric_avenue/vinyl",
        "place/districts/wonderland/vira_varur_int",
        "place/districts/nevermore/exterior",
        "shop/marketplace",
        "menu/directory",
        "prizes"};
    const std::string begin = kBegins[seed / 6 % std::size(kBegins)];
    const auto isOpen = [&given](std::initializer_list<std::string_view> names) {
        return std::ranges::none_of(given, [names](const std::string& option) {
            return std::ranges::any_of(names, [&](std::string_view name) { return option.starts_with(name); });
        });
    };
    DayOptions options = given;
    if (isOpen({"--developer"})) options.push_back("--developer");
    if (!begin.empty() && isOpen({"--open"})) options.push_back("--open=" + begin);
    if (seed % 2 && isOpen({"--dazmora"})) options.push_back("--dazmora");
    const bool fAnyDevice = isOpen({"--device", "--size", "--touch"});
    if (seed % 3 == 1 && fAnyDevice) options.push_back("--touch");
    if (seed % 3 == 2 && fAnyDevice) options.insert(options.end(), {"--device=android", "--size=844x390"});
    if (seed % 7 == 0 && isOpen({"--guests"})) options.push_back("--guests");
    return options;
}

// Who plays by chance, too, without a program.
bool meetsOthers(unsigned seed) { return seed % 11 < 4; }

// What can be done in a hurry of what a script does.
void readScript(const std::string& name, const std::string& by, std::deque<std::string>& lines) {
    static const std::set<std::string> kDeeds = {"tap", "menu", "drag", "pinch", "text", "key", "turn"};
    std::istringstream text(runtime::Script::readPlayed(name, by).value_or(""));
    for (std::string line; std::getline(text, line);) {
        std::istringstream words(line);
        std::string verb, played;
        words >> verb >> played;
        if (verb == "play") readScript(played, name, lines);
        if (kDeeds.contains(verb)) lines.push_back(line);
    }
}

// What somebody does who plays the first of these scripts, with these options.
std::pair<DayOptions, std::deque<std::string>> inHurry(const Lines& words) {
    DayOptions options;
    std::deque<std::string> lines;
    for (const std::string& word : words) {
        if (word.ends_with(".script")) {
            readScript(word, "", lines);
            break;
        }
        const auto isOf = [&word](std::string_view name) { return word.starts_with(name); };
        const bool fOther = isOf("--with") || isOf("--late") || isOf("--unanswered");  // players, or weather
        if (isOf("--open=")) lines.push_back("open \"" + word.substr(7) + "\"");
        if (isOf("--") && !fOther) options.push_back(word);
    }
    return {options, lines};
}

// An evening that somebody has written. Where others say anything it begins in a place: that is what listens to them.
Lines anyEvening(unsigned seed) {
    std::vector<std::string> all = recordedEvenings("evening");
    // At a partner's he would press what can't be had there, and translate into languages that don't exist.
    std::erase_if(all, [seed](const std::string& one) {
        const auto isIn = [&one](const char* words) { return one.find(words) != one.npos; };
        return isIn("--env") || isIn("--set") || isIn("/words") || (meetsOthers(seed) && !isIn("--open=place/"));
    });
    std::istringstream text(all[seed * 7919 % all.size()]);
    Lines words;
    for (std::string word; text >> std::quoted(word, '\'');) words.push_back(word);
    return words;
}

std::string textOf(const Lines& lines) {
    std::string text;
    for (const std::string& line : lines) text += line + "\n";
    return text;
}

// The lines before he wanted to go on, and whether he did.
std::pair<Lines, bool> readBefore(const std::string& file) {
    Lines lines;
    std::ifstream in(file);
    for (std::string line; std::getline(in, line);) {
        if (line == kAfterwards) return {lines, true};
        lines.push_back(line);
    }
    return {lines, false};
}

struct Outcome {
    std::string fault;
    bool fAfterwards = false;  // of somebody who only wants to go on playing

    bool operator==(const Outcome& other) const = default;
};

// What she does who plays beside him. When it is all known, it is among his lines.
std::string nextOf(const std::string& name, Companion& companion, const std::string& first, int steps, unsigned seed) {
    std::istringstream text(companion.improvise(steps > 0 ? first : "", steps, seed));
    std::string lines;
    for (std::string line; std::getline(text, line);) lines += "with " + name + ": " + line + "\n";
    return lines;
}

// An evening of a new player. What he does goes to the file, with a remark where he stops playing about.
Outcome play(Day::Settings settings, const std::string& file, const std::string& first, int steps, unsigned seed,
             const std::deque<std::string>& seen = {}) {
    const std::string folder = settings.folder + "/monkey";
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    settings.folder = folder;
    std::string fault = apart([&] {
        endIfHanging(kHangs);
        runtime::Workers::stayAlone();
        Day day(settings, kDate);
        const bool fOthers = settings.companions.empty() && meetsOthers(seed);
        if (fOthers) (void)!std::freopen("/dev/null", "w", stderr);  // the program complains of all that they say
        Monkey monkey(day.stage(), first, steps, seed, seen);
        std::ofstream written(file);
        bool fBefore = true;
        std::size_t turn = 0;
        std::vector<std::function<std::string()>> players{[&] { return monkey.next(); }};
        for (const auto& [name, companion] : day.companions()) {
            players.push_back([&, name = name, companion = companion.get(), own = seed + unsigned(players.size())] {
                return nextOf(name, *companion, first, steps, own);
            });
        }
        if (fOthers && steps > 0) {
            players.push_back([&, dice = std::minstd_rand(seed)]() mutable {
                return monkey.wantsToGoOn() ? "" : day.others().improvise(dice);
            });
        }
        // All in turn, without those who have done enough.
        const auto next = [&]() -> std::string {
            for (std::size_t i = 0; i < players.size(); ++i) {
                const std::string lines = players[turn++ % players.size()]();
                if (!lines.empty()) return lines;
            }
            return "";
        };
        return day.improvise([&] {
            const std::string lines = next();
            if (monkey.wantsToGoOn() && std::exchange(fBefore, false)) written << kAfterwards << "\n";
            if (!lines.empty()) written << lines << std::endl;
            return lines;
        });
    });
    if (!fault.starts_with("line:")) return {fault};
    return {fault.substr(fault.find(": ") + 2), readBefore(file).second};
}

// Leaves out what the fault doesn't need: large parts first.
Lines shortest(Lines lines, const std::function<bool(const Lines&)>& shows) {
    using std::chrono::steady_clock;
    const auto end = steady_clock::now() + std::chrono::duration<double>(kShortening);
    for (std::size_t part = (lines.size() + 1) / 2; part > 0; part /= 2) {
        for (std::size_t at = 0; at < lines.size() && steady_clock::now() < end;) {
            Lines fewer = lines;
            fewer.erase(fewer.begin() + long(at), fewer.begin() + long(std::min(at + part, lines.size())));
            if (shows(fewer)) {
                lines = fewer;
            } else {
                at += part;
            }
        }
    }
    return lines;
}

}  // namespace

bool playMonkey(unsigned seed, const DayOptions& given,
                const std::function<Day::Settings(const DayOptions&)>& settingsOf) {
    static constexpr const char* kLines[] = {
        "--late=0", "--late=400", "--late=800", "--late=1500", "--late=400", "--late=800", "--late=1500"};
    const Lines written = given.empty() && (meetsOthers(seed) || seed % 5 < 3) ? anyEvening(seed) : given;
    const bool fFollows = !written.empty() && written.back().ends_with(".script");
    auto [options, seen] = fFollows ? inHurry(written) : std::pair(optionsOf(seed, given), std::deque<std::string>());
    options.insert(options.begin(), kLines[seed / 2 % std::size(kLines)]);
    const Day::Settings settings = settingsOf(options);
    const std::string script = "out/evening/monkey-" + std::to_string(seed) + ".script";
    const std::string first = seen.empty() ? (settings.open.empty() ? kFrontDoor : "") + std::string(kBegin) : "wait 0";
    const Outcome outcome = play(settings, script, first, kSteps, seed, seen);
    if (outcome.fault.empty()) {
        std::filesystem::remove(script);
        return true;
    }
    const auto shows = [&](const Lines& lines) { return play(settings, script, textOf(lines), 0, seed) == outcome; };
    const Lines all = readBefore(script).first;
    // Where other monkeys find a way on, this one was only clumsy.
    for (unsigned other = 1; outcome.fAfterwards && other <= kOthers; ++other) {
        if (play(settings, script, textOf(all), 0, seed + other).fault.empty()) return true;
    }
    const bool fAgain = shows(all);
    if (fAgain) shows(shortest(all, shows));  // which writes it
    std::string command = "build/release/evening";
    for (const std::string& option : options) command += " '" + option + "'";
    std::fprintf(stderr, "evening --monkey=%u: %s\n%s %s%s\n", seed, outcome.fault.c_str(), command.c_str(),
                 script.c_str(), fAgain ? "" : "  # shows it by chance only");
    return false;
}
