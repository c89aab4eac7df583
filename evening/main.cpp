#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <random>
#include <stdexcept>
#include <utility>

#include "evening/Compare.h"
#include "evening/Day.h"
#include "evening/Drop.h"
#include "evening/Eyes.h"
#include "evening/Lose.h"
#include "evening/Once.h"
#include "evening/Twice.h"
#include "evening/Two.h"
#include "evening/Untold.h"
#include "evening/Weather.h"
#include "evening/apart.h"
#include "evening/monkeys.h"
#include "evening/visitors.h"
#include "runtime/Clock.h"
#include "runtime/System.h"
#include "runtime/painter/Workers.h"

namespace {

constexpr const char* kHelp =
    R"(Plays evenings in Zantalia, without a window: client and local world in one process, on the test clock.

    evening [--size=1280x800] [--touch] [--guests] [--dazmora] [--developer] [--alone] [--data=FOLDER] [--open=LINK]
            [--env=EDITION] [--device=android] [--set=NAME=VALUE] [--luck=NUMBER] SCRIPT...
    evening --record ... SCRIPT...
    evening --unplug[=SECONDS] [--every=3] SCRIPT...
    evening --lose[=deeds or unheard] [--every=3] SCRIPT...
    evening --drop [--dead] [--every=3] SCRIPT...
    evening --twice SCRIPT...
    evening [--with=NAME:844x390] [--drop[=SEED] [--dead] or --lose[=SEED]] SCRIPT FOR SEVERAL
    evening --unanswered=DEED SCRIPT...
    evening --damage=SEED SCRIPT...
    evening --late=MILLISECONDS [--patient=MILLISECONDS] SCRIPT...
    evening [--with=NAME]... --monkey[=SEED or FIRST-LAST] ... [SCRIPT]
    evening [--dazmora] --visitors[=SEED or FIRST-LAST]
    evening --walk[=FOLDER] [--like=FOLDER] [--frames] [--guests] [--dazmora] [--developer]
    evening --compare=844x390 or words or player or days [--faults=FOLDER] ... [SCREEN]...
    evening --faults=FOLDER SCRIPT...
    evening --weather[=SEED]
    evening --untold

Each script is one day of the same player, who uses a mouse or, with --touch, a finger. Pictures go to out/evening/.
+5 between two scripts: he stays away for so many days.
What each day tells the servers, what the player reads on its pictures, and what the world has learned of him by it, must
be as in SCRIPT.told, if there is one. --record writes it anew. --untold lists what the world answers and no such file has.
With --open the day begins with that screen: a link, or the name of a menu or dialog.
With --alone he has the world for himself, as in a page that has it inside.
With --unplug the world goes away at each line of the last script, or at every third and so on, for ten
seconds or as given.
With --lose the connection breaks after each question of the last script (or every third and so on), before its answer:
the evening must end the same. --lose=deeds: after each thing that he does. --lose=unheard: the world
hears nothing of that, either; it must do it once he is back, or he reads that it wasn't done.
With --drop the connections break before each line of the last script (or every third and so on), for two seconds: after
that the screen must be as without it, and the evening end the same. --dead: nobody notices for ten seconds before, as
when a phone leaves the Wi-Fi; in an evening for several the others go on meanwhile.
In a script, "offline 40000" takes a player out of the network for so long, while it goes on.
"with pc: restart" ends that program and begins it anew: who signs in as the same player on two has two devices.
With --twice each tap of the last script is doubled, but where its line ends in "once": the evening must end the same.
Others play in the same world where a script says so: "with ada: ...", "with cleo: ...". Each has what the first player
has, or with --with=cleo:844x390 a phone of that size. --drop and --lose break the lines of one of them once, by chance.
With --weather chance chooses a script and one of --lose, --unplug and --late, and tells the seed that plays it again.
With --unanswered the connection breaks once, before the answer to that deed, as in "SavePhotos"; the script goes on.
With --damage some messages and files are not as they should be; the script's lines are then only tried.
With --late each answer of the servers is so long on its way; tells how long the evening took.
--patient: he waits so much longer, each time that he does.
With --monkey somebody opens screens, taps, drags and types by chance, in a hurry, and then wants to go on playing;
without a seed for a minute, each time with another one. Of the first options those that aren't given are left to chance,
too. What goes wrong is told with the shortest script that shows it. In some evenings two others without programs come into
his room, and say by chance what .told files know: "with ben: say ..." in the script. With a script he does what that
one says, but in a hurry, and in any order.
With --visitors 2 to 6 players without programs do by chance whatever the world answers, for as long and as often: it must
outlive them, and give back all that is theirs.
With --luck what is left to chance comes out in another way, with each number in its own.
With --walk every dialog, menu, page and place opens in turn. Pictures of them go to the folder. --like=FOLDER: they must
be as those that another walk has left there. --frames says for which of them a frame took more than 16 ms of work.
With --compare each of these opens in two programs that should show the same, and what differs is told: in a window that
had another size before, with longer words than today's, for the second player of a program, or after three days.
In all of them the program looks at its own pictures. With --faults, those of what is wrong there go to the folder.
)";
constexpr std::int64_t kFirstDay = 1766426400000, kDay = 24 * 3600 * 1000;
constexpr double kPatience = 60000;

struct Evenings {
    Day::Settings settings;
    std::string command;  // that plays them again
    bool fRecord = false;
    bool fOwnData = false;             // of a player who has been there before
    double blackout = 0;               // milliseconds
    std::vector<std::string> options;  // of the day
    bool fMonkeys = false, fVisitors = false;
    std::optional<std::pair<unsigned, unsigned>> seeds;  // of these, the first and the last
    bool fLose = false;
    Lost lost = Lost::Questions;
    bool fDrop = false;
    bool fTwice = false;
    unsigned trouble = 0;  // a seed for what breaks in an evening for several
    std::vector<std::string> unanswered;
    bool fWalk = false, fUntold = false, fCompare = false;
    std::string by;                   // what --compare changes
    std::optional<unsigned> weather;  // a seed for it
    int every = 1;                    // line, or every second one and so on
    std::vector<std::string> scripts;
};

bool playApart(const std::function<bool()>& day) {
    const std::string fault = apart([&] { return std::string(day() ? "" : " "); });
    if (fault.size() > 1) std::fprintf(stderr, "%s\n", fault.c_str());
    return fault.empty();
}

// Whether somebody who plays this script tells the world what he always did.
bool isAsTold(const Evenings& all, const std::string& script, const std::string& told,
              const std::string& companion = "") {
    const std::filesystem::path kept = std::filesystem::path(script).replace_extension(companion + ".told"),
                                now = all.settings.folder / kept.filename();
    const bool fPlain = !all.settings.damage && !all.settings.luck && !all.fOwnData && !all.fLose && !all.fDrop &&
                        !all.fTwice && all.blackout == 0;
    if (!fPlain || (!all.fRecord && !std::filesystem::exists(kept))) return true;
    std::string recorded;
    std::getline(std::ifstream(kept), recorded);
    const bool fOtherWeather = all.settings.late > 0 && recorded.find("--late=") == recorded.npos;
    if (fOtherWeather && !all.fRecord) return true;
    // The first line is how it was recorded, perhaps with the evenings before it.
    std::ofstream(all.fRecord ? kept : now) << (all.fRecord ? "# " + all.command : recorded) << "\n" << told;
    if (all.fRecord) return true;
    const bool fSame = apart([&] {
                           execlp("diff", "diff", "-U1", kept.c_str(), now.c_str(), nullptr);
                           return std::string("There is no diff");
                       }).empty();
    if (!fSame) std::fprintf(stderr, "%s tells something else now. If it should: --record\n", script.c_str());
    return fSame;
}

// The day after these, with those that he stays away.
std::int64_t dayAfter(const std::vector<std::string>& scripts) {
    std::int64_t date = kFirstDay;
    for (const std::string& script : scripts) {
        date += (script.starts_with('+') ? std::atoi(script.c_str()) : 1) * kDay;
    }
    return date;
}

bool playDays(const Evenings& all) {
    std::int64_t date = kFirstDay;
    for (const std::string& script : all.scripts) {
        if (script.starts_with('+')) {
            date += std::atoi(script.c_str()) * kDay;
            continue;
        }
        const auto play = [&] {
            Day::Settings settings = all.settings;
            settings.companions = companionsIn(script);
            Day day(settings, date);
            if (!all.unanswered.empty()) {
                day.losesAnswer = [left = all.unanswered](const std::string& deed) mutable {
                    return std::erase_if(left, [&](const auto& one) { return deed.starts_with(one); }) > 0;
                };
            }
            Onlooker eyes(all.settings.pictures);
            const double start = runtime::Clock::now();
            const std::string fault = day.play(script, [&, last = 0](int line) mutable {
                if (std::exchange(last, line) != line && !all.settings.damage)
                    eyes.look(day.stage(), script + ":" + std::to_string(line));
            });
            if (all.settings.late > 0) std::printf("%s: %.0f ms\n", script.c_str(), runtime::Clock::now() - start);
            if (fault.empty()) {
                bool fTold = isAsTold(all, script, day.told());
                for (const std::string& name : settings.companions)
                    fTold = isAsTold(all, script, day.told(name), name) && fTold;
                return fTold && eyes.countFaults() == 0;
            }
            std::fprintf(stderr, "%s\n", fault.c_str());
            day.report("failed");
            return false;
        };
        if (!playApart(play)) return false;
        date += kDay;
    }
    return true;
}

// The last day is played once. At each line a copy of the process sees how the player fares from there.
bool playUnplugged(const Evenings& all) {
    constexpr unsigned kHangs = 120;  // seconds of work
    runtime::Workers::stayAlone();
    Evenings before = all;
    before.scripts.pop_back();
    if (!playDays(before)) return false;

    const std::string& script = all.scripts.back();
    const std::string name = std::filesystem::path(script).stem();
    Day day(all.settings, dayAfter(before.scripts));
    bool fGood = true;
    int last = 0;
    const std::string fault = day.play(script, [&](int line) {
        if (std::exchange(last, line) == line || line == 0 || line % all.every) return;
        fGood = playApart([&] {
                    endIfHanging(kHangs);
                    day.moveTo(all.settings.folder + ".apart");
                    const std::string outcome = day.outcomeWithout(all.blackout, kPatience);
                    std::printf("%s %d: %s\n", name.c_str(), line, outcome.c_str());
                    day.report(name + "-unplugged-" + std::to_string(line));
                    return outcome != Day::kStuck && !outcome.starts_with(Day::kPoorer);
                }) &&
                fGood;
    });
    std::filesystem::remove_all(all.settings.folder + ".apart");
    if (!fault.empty()) std::fprintf(stderr, "%s\n", fault.c_str());
    return fGood && fault.empty();
}

bool playLast(Evenings all) {
    const std::string last = all.scripts.back();
    all.scripts.pop_back();
    const std::int64_t date = dayAfter(all.scripts);
    if (!playDays(all)) return false;
    all.settings.companions = companionsIn(last);
    if (all.fTwice) return playTwice(all.settings, date, last);
    if (!all.settings.companions.empty()) return playBrokenOnce(all.settings, date, last, all.fDrop, all.trouble);
    return all.fDrop ? playDropping(all.settings, date, last, all.every)
                     : playLosing(all.settings, date, last, all.every, all.lost);
}

bool walk(Evenings all) {
    if (all.settings.open.empty()) all.settings.open = "place/arcadia-boardwalk-exterior";
    return playApart([&all] {
        const auto [faults, keys] = Day(all.settings, kFirstDay).walk();
        const bool fPlain = all.command.ends_with("--record --walk");  // others are offered other things
        return (!fPlain || isAsTold(all, "evening/walk.script", keys)) && faults == 0;
    });
}

// The word as a shell takes it.
std::string quoted(const std::string& word) {
    return word.find_first_of(" ?*&;|$'\"") == word.npos ? word : "'" + word + "'";
}

bool compare(const Evenings& all) {
    std::string command = "build/release/evening";
    for (const std::string& option : all.options) command += " " + quoted(option);
    return Compare(all.settings, kFirstDay, all.by, all.scripts).countFaults(command) == 0;
}

Evenings evenings(int argc, char** argv) {
    Evenings result;
    result.command = "build/release/evening --record";
    for (int i = 1; i < argc; ++i) {
        const std::string argument = argv[i];
        if (argument == "--record" || argument.starts_with("--faults=") || argument.starts_with("--like=")) continue;
        result.command += " " + (argument.starts_with("--walk=") ? "--walk" : quoted(argument));
    }
    Day::Settings& settings = result.settings;
    for (int i = 1; i < argc; ++i) {
        const std::string argument = argv[i];
        if (argument.starts_with("--") && !argument.starts_with("--monkey")) result.options.push_back(argument);
        if (argument.starts_with("--size=")) {
            double sharpness = 1;
            if (std::sscanf(argv[i] + 7, "%dx%d@%lf", &settings.width, &settings.height, &sharpness) < 2) return {};
            runtime::System::setSharpness(sharpness);
            settings.width = int(settings.width * sharpness);
            settings.height = int(settings.height * sharpness);
        } else if (argument == "--touch") {
            settings.fTouch = true;
        } else if (argument == "--guests") {
            settings.fGuests = true;
        } else if (argument == "--alone") {
            settings.fAlone = true;
        } else if (argument == "--record") {
            result.fRecord = true;
        } else if (argument == "--frames") {
            settings.fWatched = true;
        } else if (argument.starts_with("--faults=")) {
            settings.pictures = argument.substr(9);
        } else if (argument == "--developer") {
            settings.fDeveloper = true;
        } else if (argument == "--dazmora") {
            settings.fDazmora = true;
        } else if (argument.starts_with("--walk")) {
            result.fWalk = true;
            if (argument.starts_with("--walk=")) settings.pictures = argument.substr(7);
        } else if (argument.starts_with("--like=")) {
            settings.like = argument.substr(7);
        } else if (argument.starts_with("--compare=")) {
            result.fCompare = true;
            result.by = argument.substr(10);
            if (!Compare::byName(result.by)) return {};
        } else if (argument == "--untold") {
            result.fUntold = true;
        } else if (argument.starts_with("--weather")) {
            result.weather = argument[9] == '=' ? unsigned(std::atoi(argv[i] + 10)) : std::random_device()() % 10000;
        } else if (argument.starts_with("--monkey") || argument.starts_with("--visitors")) {
            (argument.starts_with("--monkey") ? result.fMonkeys : result.fVisitors) = true;
            unsigned first = 0, last = 0;
            const int seeds = std::sscanf(argv[i], "--%*[a-z]=%u-%u", &first, &last);
            if (seeds > 0) result.seeds = {first, seeds == 2 ? last : first};
        } else if (argument.starts_with("--unplug")) {
            result.blackout = argument[8] == '=' ? 1000 * std::atof(argv[i] + 9) : 10000;
        } else if (argument.starts_with("--lose")) {
            result.fLose = true;
            if (argument == "--lose=deeds") result.lost = Lost::Answers;
            if (argument == "--lose=unheard") result.lost = Lost::Deeds;
            if (argument.starts_with("--lose=")) result.trouble = unsigned(std::atoi(argv[i] + 7));
        } else if (argument.starts_with("--unanswered=")) {
            result.unanswered.push_back(argument.substr(13));
        } else if (argument.starts_with("--drop")) {
            result.fDrop = true;
            if (argument.starts_with("--drop=")) result.trouble = unsigned(std::atoi(argv[i] + 7));
        } else if (argument == "--dead") {
            result.fDrop = true;
            settings.dead = 10000;
            settings.fBroken = true;
        } else if (argument == "--twice") {
            result.fTwice = true;
        } else if (argument.starts_with("--every=")) {
            result.every = std::max(1, std::atoi(argv[i] + 8));
        } else if (argument.starts_with("--damage=")) {
            settings.damage = unsigned(std::atoi(argv[i] + 9));
        } else if (argument.starts_with("--late=")) {
            settings.late = std::atof(argv[i] + 7);
        } else if (argument.starts_with("--patient=")) {
            settings.patient = std::atof(argv[i] + 10);
        } else if (argument.starts_with("--luck=")) {
            settings.luck = unsigned(std::atoi(argv[i] + 7));
        } else if (argument.starts_with("--open=")) {
            settings.open = argument.substr(7);
        } else if (argument.starts_with("--with=")) {
            const std::size_t colon = std::min(argument.find(':'), argument.size());
            const std::string name = argument.substr(7, colon - 7);
            settings.companions.insert(name);
            if (colon == argument.size()) continue;
            auto& [width, height] = settings.phones[name];
            if (std::sscanf(argv[i] + colon, ":%dx%d", &width, &height) != 2) return {};
        } else if (argument.starts_with("--env=")) {
            settings.edition = argument.substr(6);
        } else if (argument.starts_with("--device=")) {
            settings.device = argument.substr(9);
        } else if (argument.starts_with("--set=") && argument.find('=', 6) != std::string::npos) {
            const std::size_t equals = argument.find('=', 6);
            settings.parameters.emplace_back(argument.substr(6, equals - 6), argument.substr(equals + 1));
        } else if (argument.starts_with("--data=")) {
            settings.folder = argument.substr(7);
            result.fOwnData = true;
        } else if (argument.starts_with("-")) {
            return {};
        } else {
            result.scripts.push_back(argument);
        }
    }
    return result;
}

// With each of the seeds, or for a minute with others.
bool playByChance(const Evenings& all, const std::function<bool(unsigned seed)>& play) {
    constexpr double kMinute = 60;
    const auto start = std::chrono::steady_clock::now();
    const auto isOver = [&](unsigned count) {
        if (all.seeds) return all.seeds->first + count > all.seeds->second;
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() > kMinute;
    };
    unsigned count = 0;
    for (; !isOver(count); ++count) {
        if (!play(all.seeds ? all.seeds->first + count : std::random_device()())) return false;
    }
    std::printf("%u evenings by chance\n", count);
    return true;
}

bool playMonkeys(const Evenings& all) {
    const auto settings = [&all](DayOptions options) {
        options.insert(options.begin(), "evening");
        std::vector<char*> words;
        for (std::string& option : options) words.push_back(option.data());
        Day::Settings result = evenings(int(words.size()), words.data()).settings;
        result.folder = all.settings.folder;
        return result;
    };
    DayOptions given = all.options;
    given.insert(given.end(), all.scripts.begin(), all.scripts.end());
    return playByChance(all, [&](unsigned seed) { return playMonkey(seed, given, settings); });
}

// The evening takes the place of this process.
void playWeather(unsigned seed) {
    const std::string command = chanceWeather("evening", seed);
    std::printf("evening --weather=%u: %s\n", seed, command.c_str());
    std::fflush(stdout);
    execl("/bin/sh", "sh", "-c", command.c_str(), nullptr);
}

}  // namespace

int main(int argc, char** argv) {
    setenv("TZ", "UTC", 1);  // the .told files hold times
    Evenings all = evenings(argc, argv);
    if (all.weather) {
        playWeather(*all.weather);
        return 1;
    }
    if (all.scripts.empty() && !all.fWalk && !all.fMonkeys && !all.fVisitors && !all.fUntold && !all.fCompare) {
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
    const bool fGood =
        all.fUntold        ? listUntold("evening", all.settings.folder + "/localworld.db") == 0
        : all.fMonkeys     ? playMonkeys(all)
        : all.fVisitors    ? playByChance(all, [&](unsigned seed) { return playVisitors(seed, all.settings.fDazmora); })
        : all.fWalk        ? walk(all)
        : all.fCompare     ? compare(all)
        : all.blackout > 0 ? playUnplugged(all)
        : all.fLose || all.fDrop || all.fTwice
            ? playLast(all)
            : playDays(all);
    if (!own.empty()) std::filesystem::remove_all(own);
    std::fflush(nullptr);
    std::_Exit(fGood ? 0 : 1);  // as apart()
}
