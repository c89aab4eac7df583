#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <sstream>

#include "client/boot/Launcher.h"
#include "client/modules.h"
#include "client/protocol/MessageLog.h"
#include "localworld/Catalogue.h"
#include "localworld/World.h"
#include "runtime/Clock.h"
#include "runtime/Codec.h"
#include "runtime/Files.h"
#include "runtime/Inspector.h"
#include "runtime/Loop.h"
#include "runtime/Network.h"
#include "runtime/Screen.h"
#include "runtime/Script.h"
#include "runtime/Sound.h"
#include "runtime/StoredValues.h"

namespace {

using namespace runtime;

constexpr const char* kHelp =
    R"(Plays evenings in Zantalia, without a window: client and local world in one process, on the test clock.

    evening [--size=1280x800] [--touch] [--data=FOLDER] SCRIPT...

Each script is one day of the same player, who uses a mouse or, with --touch, a finger. Pictures go to out/evening/.
)";
constexpr std::int64_t kFirstDay = 1766426400000, kDay = 24 * 3600 * 1000;
constexpr double kLongestEvening = 3600 * 1000;

struct Evenings {
    int width = 1280, height = 800;
    bool fTouch = false;
    std::string data;
    std::vector<std::string> scripts;
};

// What a player finds again the next day.
std::string belongingsOf(localworld::World& world, const localworld::Account& account) {
    std::ostringstream text;
    text << account.name << ", " << account.coins << " coins, " << account.gems << " gems, " << account.experience << " experience, wears";
    std::size_t things = 0;
    for (const localworld::Owned& thing : world.accounts().owned(account.id)) {
        things += std::size_t(thing.count);
        if (thing.fWorn()) text << " " << thing.item->id;
    }
    text << ", owns " << things;
    return text.str();
}

// What the world knows of its players, so that scripts can ask whether a step really happened.
std::string playersOf(localworld::World& world, const std::string& yesterday = {}) {
    std::ostringstream text;
    for (const auto& [id, person] : world.people()) {
        if (!person->fPlayer) continue;
        const std::string belongings = belongingsOf(world, person->account);
        text << belongings << (belongings == yesterday ? ", as yesterday" : "");
        const localworld::Spot spot = person->at();
        text << (person->isMoving() ? ", walks at " : ", stands at ") << std::lround(spot.x / 100) << ","
             << std::lround(spot.y / 100);
        if (const localworld::Room* room = person->room()) {
            text << " in " << room->path();
            for (int user : room->slots()) text << (user == id ? ", sits" : "");
        }
        text << "\n";
    }
    return text.str();
}

// Somebody else who plays on the same device.
void addSister(localworld::World& world) {
    constexpr const char* email = "ada@example.com";
    if (world.accounts().findByName("Ada Plum")) return;
    localworld::Account& sister = world.accounts().newcomer(false, "her own device");
    sister.name = "Ada Plum";
    world.accounts().save(sister);
    world.accounts().saveLogin(sister, email, sha1("plum cake"));
}

int play(const Evenings& evenings, const std::string& script, std::int64_t date) {
    std::ifstream file(script);
    if (!file) throw std::runtime_error("Can't read " + script);
    const std::string lines{std::istreambuf_iterator<char>(file), {}};

    Clock::useTestTime(date);
    SoundMixer::forbidDevice();
    Files::setFolder(evenings.data);
    const auto world =
        make<localworld::World>(Files::shippedFolder() + "/../content", evenings.data + "/localworld.db");
    world->serve(Reach::Here);
    addSister(*world);

    const auto stage = make<Stage>(evenings.width, evenings.height);
    stage->setColor(0x1C1338);
    Screen screen(stage);  // drawn when a picture is asked for
    Loop::Display display;
    display.frame = &DisplayObject::tickAll;
    Loop::get().setDisplay(display);
    Inspector::addText("tree", [&] { return Inspector::tree(*stage); });
    Inspector::addText("messages", &zantalia::MessageLog::text);
    const std::string yesterday = Files::read("yesterday.txt").value_or("");
    Inspector::addText("players", [&] { return playersOf(*world, yesterday); });

    zantalia::registerModules();
    const auto launcher = make<zantalia::Launcher>(
        stage.get(), zantalia::LaunchOptions{
                         "http://127.0.0.1:" + std::to_string(world->webPort()) + "/", "", {}, !evenings.fTouch});
    launcher->start();

    std::optional<std::string> end;
    const auto player = make<Script>(screen, lines, script);
    player->start([&](const std::string& error) { end = error; });
    while (!end && Clock::now() < kLongestEvening) Loop::get().step(50);
    StoredValues::flushAll();
    for (const auto& [id, person] : world->people()) {
        if (person->fPlayer) Files::write("yesterday.txt", belongingsOf(*world, person->account));
    }
    if (!end) end = script + ": the evening has no end";
    if (end->empty()) return 0;
    std::fprintf(stderr, "%s\n%s", end->c_str(), playersOf(*world).c_str());
    savePng(screen.picture(), "out/evening/failed.png");
    std::ofstream("out/evening/failed.txt") << Inspector::text("messages") << Inspector::text("tree");
    return 1;
}

// A process of its own for each: the program starts anew every day.
int playApart(const Evenings& evenings, const std::string& script, std::int64_t date) {
    const pid_t child = fork();
    if (child < 0) throw std::runtime_error("Can't start another process");
    if (child == 0) {
        int status = 1;
        try {
            status = play(evenings, script, date);
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s\n", error.what());
        }
        std::exit(status);
    }
    int status = 0;
    waitpid(child, &status, 0);
    if (WIFSIGNALED(status)) std::fprintf(stderr, "%s: %s\n", script.c_str(), strsignal(WTERMSIG(status)));
    return WIFEXITED(status) ? WEXITSTATUS(status) : 1;
}

Evenings evenings(int argc, char** argv) {
    Evenings result;
    for (int i = 1; i < argc; ++i) {
        const std::string argument = argv[i];
        if (argument.starts_with("--size=")) {
            if (std::sscanf(argv[i] + 7, "%dx%d", &result.width, &result.height) != 2) result.scripts.clear();
        } else if (argument == "--touch") {
            result.fTouch = true;
        } else if (argument.starts_with("--data=")) {
            result.data = argument.substr(7);
        } else if (!argument.starts_with("-")) {
            result.scripts.push_back(argument);
        }
    }
    return result;
}

}  // namespace

int main(int argc, char** argv) {
    Evenings all = evenings(argc, argv);
    if (all.scripts.empty()) {
        std::fputs(kHelp, stderr);
        return 2;
    }
    std::filesystem::create_directories("out/evening");
    std::string own;
    if (all.data.empty()) {
        own = (std::filesystem::temp_directory_path() / "evening-XXXXXX").string();
        if (!mkdtemp(own.data())) return 1;
        all.data = own;
    }
    int status = 0;
    std::int64_t date = kFirstDay;
    for (const std::string& script : all.scripts) {
        if (status == 0) status = playApart(all, script, date);
        date += kDay;
    }
    if (!own.empty()) std::filesystem::remove_all(own);
    return status;
}
