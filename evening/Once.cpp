#include "evening/Once.h"

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <random>
#include <sstream>

#include "client/protocol/ClientSocket.h"
#include "evening/Lose.h"
#include "evening/Two.h"
#include "evening/apart.h"
#include "runtime/Clock.h"

namespace {

constexpr double kBackAndSettled = 5000, kLooks = 500;
constexpr const char* kFault = "fault: ";

// The companion whom that line is for, or nobody.
std::string companionAt(const std::string& script, int line) {
    std::ifstream file(script);
    std::string text;
    for (int i = 0; i < line; ++i) std::getline(file, text);
    return text.starts_with("with ") ? text.substr(5, text.find(':') - 5) : "";
}

// How often something could have broken, and then how it ended; or what went wrong. 0: nothing breaks. `other`: not
// his line, but that companion's; or not only the answer is lost, but what was done as well.
std::string play(Day::Settings settings, std::int64_t date, const std::string& script, bool fDrop, int broken,
                 std::string other) {
    const std::string folder = settings.folder + ".once";
    std::filesystem::remove_all(folder);
    std::filesystem::copy(settings.folder, folder, std::filesystem::copy_options::recursive);
    settings.folder = folder;
    settings.fBroken = true;
    const std::string outcome = apart([&] {
        Day day(settings, date);
        int times = 0, last = 0;
        double back = 0;  // of who has left the Wi-Fi, and does nothing until then
        Telling telling(day);
        const auto wait = [&](double milliseconds) {
            for (double passed = 0; passed < milliseconds; passed += kLooks) {
                day.pass(kLooks);
                telling.look();  // what was on its way then, he reads for a moment only
            }
        };
        day.fUnheard = !fDrop && !other.empty();
        if (!fDrop) {
            day.losesAnswer = [&](const std::string& deed) {
                if (++times != broken) return false;
                std::printf("%s: %s %s\n", script.c_str(),
                            day.fUnheard ? "the line breaks before" : "the line breaks after", deed.c_str());
                return true;
            };
        }
        const std::string fault = day.play(script, [&](int line) {
            if (day.fUnheard && broken > 0 && times >= broken) telling.look();
            if (!fDrop || line == 0 || std::exchange(last, line) == line) return;
            const std::string acts = companionAt(script, line);
            if (back > 0 && acts == other) wait(std::exchange(back, 0) - runtime::Clock::now());
            if (!day.isWhole()) return;
            if (++times != broken) return;
            // Who acts goes on.
            if (settings.dead > 0 && other == acts) other = acts.empty() ? *settings.companions.begin() : "";
            const std::string whose = other.empty() ? "his" : other + "'s";
            std::printf("%s:%d: %s line breaks\n", script.c_str(), line, whose.c_str());
            day.breakLines(other);
            if (settings.dead == 0) return wait(kBackAndSettled);
            back = runtime::Clock::now() + settings.dead + kBackAndSettled;
        });
        if (telling.fTold()) return std::string();
        if (!fault.empty() && broken > 0 && isTold(day)) return std::string();
        if (!fault.empty()) day.report("failed");
        return fault.empty() ? std::to_string(times) + "\n" + day.endings() : kFault + fault;
    });
    std::filesystem::remove_all(folder);
    return outcome;
}

// Nobody is poorer for it. A longer evening may have brought him something.
bool isEnoughFor(const std::string& whole, const std::string& outcome) {
    std::istringstream one(whole), other(outcome);
    std::string before, after;
    for (int line = 0; std::getline(one, before) && std::getline(other, after); ++line) {
        if (line > 0 && !before.empty() && Day::isPoorer(before, after)) return false;
    }
    return true;
}

}  // namespace

bool playBrokenOnce(const Day::Settings& settings, std::int64_t date, const std::string& script, bool fDrop,
                    unsigned seed) {
    if (seed == 0) seed = std::random_device()() % 10000 + 1;
    std::mt19937 dice(seed);  // others begin alike for seeds that are near each other
    std::printf("%s: --%s=%u\n", script.c_str(), fDrop ? "drop" : "lose", seed);
    const std::string whole = play(settings, date, script, fDrop, 0, "");
    const int times = std::atoi(whole.c_str());
    if (times == 0) {
        std::fprintf(stderr, "%s\n", whole.c_str());
        return false;
    }
    const int broken = 1 + int(dice() % unsigned(times));
    const auto& others = settings.companions;
    const auto who = long(dice() % (1 + others.size()));
    const std::string outcome =
        play(settings, date, script, fDrop, broken, who == 0 ? "" : *std::next(others.begin(), who - 1));
    if (outcome.empty() || (!outcome.starts_with(kFault) && isEnoughFor(whole, outcome))) return true;
    std::fprintf(
        stderr, "%s ends with\n%s\nbut with a broken line with\n%s\n", script.c_str(), whole.c_str(), outcome.c_str());
    return false;
}
