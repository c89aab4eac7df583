#include "evening/Twice.h"

#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>

#include "evening/apart.h"

namespace {

using Haste = runtime::Script::Haste;

struct Files {
    std::string ending, deeds;
};

Files filesOf(const std::string& script, Haste haste) {
    const std::string name = "out/evening/" + std::filesystem::path(script).stem().string();
    const std::string how = haste == Haste::Twice ? "-twice" : "-once";
    return {name + how + ".ending", name + how + ".deeds"};
}

std::string play(const Day::Settings& settings, std::int64_t date, const std::string& script) {
    const Files files = filesOf(script, settings.haste);
    std::ofstream deeds(files.deeds);
    Day day(settings, date);
    int now = 0;
    day.losesAnswer = [&](const std::string& deed) {
        deeds << "line " << now << ": " << deed << "\n";
        return false;
    };
    const std::string fault = day.play(script, [&now](int line) { now = line; });
    std::ofstream(files.ending) << day.remembered();
    if (!fault.empty()) day.report(std::filesystem::path(files.ending).stem());
    return fault;
}

bool areSame(const std::string& one, const std::string& other) {
    return apart([&] {
               execlp("diff", "diff", "-U0", one.c_str(), other.c_str(), nullptr);
               return std::string("There is no diff");
           })
        .empty();
}

}  // namespace

bool playTwice(Day::Settings settings, std::int64_t date, const std::string& script) {
    const std::string before = settings.folder;
    std::string fault;
    for (const Haste haste : {Haste::Slow, Haste::Twice}) {
        if (!fault.empty()) break;
        settings.haste = haste;
        settings.folder = before + ".taps";
        std::filesystem::copy(before, settings.folder, std::filesystem::copy_options::recursive);
        fault = apart([&] { return play(settings, date, script); });
        std::filesystem::remove_all(settings.folder);
    }
    const Files once = filesOf(script, Haste::Slow), twice = filesOf(script, Haste::Twice);
    if (settings.haste == Haste::Slow) {
        std::fprintf(stderr, "%s\n", fault.c_str());
        return false;
    }
    if (fault.empty() && areSame(once.ending, twice.ending)) return true;
    if (!fault.empty()) std::fprintf(stderr, "%s\n", fault.c_str());
    std::fprintf(
        stderr, "%s ends otherwise with each tap doubled. What the world heard at which line:\n", script.c_str());
    areSame(once.deeds, twice.deeds);
    return false;
}
