#include <fcntl.h>
#include <malloc.h>
#include <sys/file.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "client/Options.h"
#include "client/boot/Version.h"
#include "client/diag/SpriteOutput.h"
#include "client/gallery/Gallery.h"
#include "client/partners.h"
#include "client/protocol/MessageLog.h"
#include "client/signin/Launcher.h"
#include "runtime/Clock.h"
#include "runtime/Crash.h"
#include "runtime/Files.h"
#include "runtime/Inspector.h"
#include "runtime/InspectorView.h"
#include "runtime/Loop.h"
#include "runtime/Script.h"
#include "runtime/Sound.h"
#include "runtime/StoredValues.h"
#include "runtime/System.h"
#include "runtime/Window.h"

namespace zantalia {
namespace {

using runtime::Loop;
using runtime::Ref;
using runtime::Screen;

std::string textOf(const std::string& file) {
    std::ifstream in(file, std::ios::binary);
    if (!in) throw std::runtime_error("Can't read " + file);
    return {std::istreambuf_iterator<char>(in), {}};
}

std::unique_ptr<Screen> makeScreen(const Options& options) {
    auto stage = runtime::make<runtime::Stage>(options.width, options.height);
    stage->setColor(0x1C1338);  // beside the letterboxed screens
    if (options.fHeadless) return std::make_unique<Screen>(stage);
    return std::make_unique<runtime::Window>(stage, options.fDazmora ? "Dazmora" : "Zantalia");
}

void endAfter(const Ref<runtime::Stage>& stage, double seconds) {
    Loop::get().callAt(runtime::Clock::now() + seconds * 1000, {stage, [] { Loop::get().quit(); }});
}

// Runs without a window leave nothing behind and disturb no other one. All others of a world have one folder: who has
// played on this device is known in each of them.
class DataFolder {
public:
    explicit DataFolder(const Options& options) {
        const std::string world = options.fDazmora ? "/dazmora" : "";  // each remembers players of its own
        if (!options.data.empty() || !options.fHeadless) {
            runtime::Files::setFolder((options.data.empty() ? runtime::Files::folder() : options.data) + world);
            return;
        }
        std::string name = (std::filesystem::temp_directory_path() / "zantalia-XXXXXX").string();
        if (!mkdtemp(name.data())) throw std::runtime_error("Can't make a folder for the run's files");
        runtime::Files::setFolder(own_ = name);
    }
    ~DataFolder() {
        std::error_code ignored;
        if (!own_.empty()) std::filesystem::remove_all(own_, ignored);
    }

    // Whether another program with this folder is open: a brother may have left his.
    static bool isShared() {
        const std::string& folder = runtime::Files::folder();
        std::error_code ignored;
        std::filesystem::create_directories(folder, ignored);
        const int lock = open((folder + "/lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
        const bool fShared = flock(lock, LOCK_EX | LOCK_NB) != 0;
        flock(lock, LOCK_SH);  // until this process is gone
        return fShared;
    }

private:
    std::string own_;
};

int run(const Options& options) {
    const DataFolder data(options);
    runtime::tellCrashes(std::string("commit ") + Version::commit());
    if (options.fHeadless) runtime::SoundMixer::forbidDevice();
    std::unique_ptr<Screen> screen = makeScreen(options);
    Ref<runtime::Stage> stage(&screen->stage());
    runtime::Inspector::addText("tree", [&] { return runtime::Inspector::tree(screen->stage()); });
    runtime::Inspector::addText("messages", &MessageLog::text);
    runtime::Inspector::addText("status", &ToggleData::text);
    runtime::Inspector::addText("frames", [&] { return runtime::Inspector::frameTimes(*screen); });

    auto inspector = runtime::make<runtime::InspectorView>(*screen);

    Ref<runtime::Script> script;
    if (!options.script.empty()) {
        script = runtime::make<runtime::Script>(*screen, textOf(options.script), options.script);
        script->start([&](const std::string& error) {
            if (!error.empty()) std::fprintf(stderr, "%s\n", error.c_str());
            if (!error.empty() || options.seconds == 0) Loop::get().quit(error.empty() ? 0 : 1);
        });
    }
    if (options.seconds > 0) endAfter(stage, options.seconds);
    for (int signal : {SIGINT, SIGTERM, SIGHUP}) std::signal(signal, [](int) { Loop::get().quit(); });

    Ref<Launcher> launcher;
    if (options.gallery.empty()) {
        connectPartners();
        launcher = runtime::make<Launcher>(
            stage.get(), LaunchOptions{options.server, options.world, options.device, options.parameters,
                                       !runtime::System::hasTouchScreen(), DataFolder::isShared(), options.fDazmora});
        launcher->start();
    } else {
        Gallery::show(*stage, options.gallery);
    }

    screen->connect();
    const int status = Loop::get().run();
    // As he saw it last: what is open closes when the program ends.
    std::optional<runtime::Pixels> picture;
    if (!options.picture.empty()) picture = screen->picture();
    std::string texts;
    for (const std::string& name : options.dumps) texts += runtime::Inspector::text(name);
    constexpr double kSending = 0.2;  // seconds, for what the open pages save
    stage->dispatchEvent(runtime::Event("quit"));
    Loop::get().runUntil([] { return false; }, kSending);
    runtime::StoredValues::flushAll();
    if (picture) runtime::savePng(*picture, options.picture);
    std::fputs(texts.c_str(), stdout);
    return status;
}

}  // namespace
}  // namespace zantalia

int main(int argc, char** argv) {
    mallopt(M_ARENA_MAX, 2);  // else each worker keeps the memory that it once needed
    int status = 0;
    try {
        const auto options = zantalia::Options::parse({argv + 1, argv + argc});
        if (options.fHelp) {
            std::fputs(zantalia::Options::help().c_str(), stdout);
        } else {
            status = zantalia::run(options);
        }
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        status = 1;
    }
    // Statics still hold parts of the program. They would end in an order that nobody chose.
    std::fflush(nullptr);
    std::_Exit(status);
}
