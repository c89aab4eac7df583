#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "evening/Day.h"

namespace {

constexpr const char* kHelp =
    R"(Plays evenings in Zantalia, without a window: client and local world in one process, on the test clock.

    evening [--size=1280x800] [--touch] [--guests] [--dazmora] [--developer] [--data=FOLDER] [--open=LINK]
            [--env=EDITION] [--device=android] [--set=NAME=VALUE] SCRIPT...
    evening --unplug[=SECONDS] SCRIPT
    evening --walk[=FOLDER] [--guests] [--dazmora] [--developer]

Each script is one day of the same player, who uses a mouse or, with --touch, a finger. Pictures go to out/evening/.
With --open the day begins with that screen: a link, or the name of a menu or dialog.
With --unplug the script is played up to each of its lines, and there the world goes away, for ten seconds or as given.
With --walk every dialog, menu, page and place opens in turn. Pictures of them go to the folder.
)";
constexpr std::int64_t kFirstDay = 1766426400000, kDay = 24 * 3600 * 1000;
constexpr double kPatience = 60000;

struct Evenings {
    Day::Settings settings;
    double blackout = 0;  // milliseconds
    bool fWalk = false;
    std::string pictures;  // of the walk: a folder
    std::vector<std::string> scripts;
};

// In a process of its own: the program starts anew every day.
bool playApart(const std::function<bool()>& day) {
    std::fflush(stdout);
    const pid_t child = fork();
    if (child < 0) throw std::runtime_error("Can't start another process");
    if (child == 0) {
        bool fGood = false;
        try {
            fGood = day();
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s\n", error.what());
        }
        std::exit(fGood ? 0 : 1);
    }
    int status = 0;
    waitpid(child, &status, 0);
    if (WIFSIGNALED(status)) std::fprintf(stderr, "%s\n", strsignal(WTERMSIG(status)));
    return WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

bool playDays(const Evenings& all) {
    std::int64_t date = kFirstDay;
    for (const std::string& script : all.scripts) {
        const auto play = [&] {
            Day day(all.settings, date);
            const std::string fault = day.play(script);
            if (fault.empty()) return true;
            std::fprintf(stderr, "%s\n", fault.c_str());
            day.report("failed");
            return false;
        };
        if (!playApart(play)) return false;
        date += kDay;
    }
    return true;
}

bool playWithoutWorldFrom(int line, const Evenings& all) {
    std::filesystem::remove_all(all.settings.folder);
    std::filesystem::create_directories(all.settings.folder);
    Day day(all.settings, kFirstDay);
    std::string outcome;
    const std::string fault = day.play(all.scripts[0], [&](int now) {
        if (now >= line && outcome.empty()) outcome = day.outcomeWithout(all.blackout, kPatience);
    });
    std::printf("line %d: %s\n", line, (fault + outcome).c_str());
    day.report("unplugged-" + std::to_string(line));
    return fault.empty() && outcome != Day::kStuck;
}

bool playUnplugged(const Evenings& all) {
    bool fGood = true;
    std::ifstream file(all.scripts[0]);
    std::string text;
    for (int line = 1; std::getline(file, text); ++line) {
        if (text.empty() || text[0] == '#' || text.starts_with("picture")) continue;
        fGood = playApart([&] { return playWithoutWorldFrom(line, all); }) && fGood;
    }
    return fGood;
}

bool walk(Evenings all) {
    if (all.settings.open.empty()) all.settings.open = "place/arcadia-boardwalk-exterior";
    return playApart([&all] { return Day(all.settings, kFirstDay).walk(all.pictures) == 0; });
}

Evenings evenings(int argc, char** argv) {
    Evenings result;
    Day::Settings& settings = result.settings;
    for (int i = 1; i < argc; ++i) {
        const std::string argument = argv[i];
        if (argument.starts_with("--size=")) {
            if (std::sscanf(argv[i] + 7, "%dx%d", &settings.width, &settings.height) != 2) return {};
        } else if (argument == "--touch") {
            settings.fTouch = true;
        } else if (argument == "--guests") {
            settings.fGuests = true;
        } else if (argument == "--developer") {
            settings.fDeveloper = true;
        } else if (argument == "--dazmora") {
            settings.fDazmora = true;
        } else if (argument.starts_with("--walk")) {
            result.fWalk = true;
            if (argument.starts_with("--walk=")) result.pictures = argument.substr(7);
        } else if (argument.starts_with("--unplug")) {
            result.blackout = argument[8] == '=' ? 1000 * std::atof(argv[i] + 9) : 10000;
        } else if (argument.starts_with("--open=")) {
            settings.open = argument.substr(7);
        } else if (argument.starts_with("--env=")) {
            settings.edition = argument.substr(6);
        } else if (argument.starts_with("--device=")) {
            settings.device = argument.substr(9);
        } else if (argument.starts_with("--set=") && argument.find('=', 6) != std::string::npos) {
            const std::size_t equals = argument.find('=', 6);
            settings.parameters.emplace_back(argument.substr(6, equals - 6), argument.substr(equals + 1));
        } else if (argument.starts_with("--data=")) {
            settings.folder = argument.substr(7);
        } else if (argument.starts_with("-")) {
            return {};
        } else {
            result.scripts.push_back(argument);
        }
    }
    return result;
}

}  // namespace

int main(int argc, char** argv) {
    Evenings all = evenings(argc, argv);
    if (all.scripts.empty() && !all.fWalk) {
        std::fputs(kHelp, stderr);
        return 2;
    }
    std::filesystem::create_directories("out/evening");
    std::string own;
    if (all.settings.folder.empty()) {
        own = (std::filesystem::temp_directory_path() / "evening-XXXXXX").string();
        if (!mkdtemp(own.data())) return 1;
        all.settings.folder = own;
    }
    std::filesystem::create_directories(all.settings.folder);
    const bool fGood = all.fWalk ? walk(all) : all.blackout > 0 ? playUnplugged(all) : playDays(all);
    if (!own.empty()) std::filesystem::remove_all(own);
    return fGood ? 0 : 1;
}
