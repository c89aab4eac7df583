#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "client/Options.h"
#include "client/boot/Version.h"
#include "client/core/web/SystemLink.h"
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
    const double sharpness = options.fHeadless ? options.sharpness : 1;  // a window has its display's
    runtime::System::setSharpness(sharpness);
    auto stage = runtime::make<runtime::Stage>(options.width * sharpness, options.height * sharpness);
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

private:
    std::string own_;
};

// All that is there until the program ends.
class Program {
public:
    explicit Program(const Options& options);
    void end();

private:
    const Options options_;
    const DataFolder data_;
    std::unique_ptr<Screen> screen_;
    Ref<runtime::Stage> stage_;
    Ref<runtime::InspectorView> inspector_;
    Ref<runtime::Script> script_;
    Ref<Launcher> launcher_;
};

Program::Program(const Options& options) : options_(options), data_(options) {
    runtime::tellCrashes(std::string("commit ") + Version::commit());
    if (options.fHeadless) runtime::SoundMixer::forbidDevice();
    screen_ = makeScreen(options);
    stage_ = &screen_->stage();
    runtime::Inspector::addText("tree", [this] { return runtime::Inspector::tree(*stage_); });
    runtime::Inspector::addText("messages", &MessageLog::text);
    runtime::Inspector::addText("status", &ToggleData::text);
    runtime::Inspector::addText("frames", [this] { return runtime::Inspector::frameTimes(*screen_); });

    inspector_ = runtime::make<runtime::InspectorView>(*screen_);

    if (!options.script.empty()) {
        script_ = runtime::make<runtime::Script>(*screen_, textOf(options.script), options.script);
        script_->setOpen([](const std::string& link) { return SystemLink::navigateTo(link); });
        script_->start([this](const std::string& error) {
            if (!error.empty()) std::fprintf(stderr, "%s\n", error.c_str());
            if (!error.empty() || options_.seconds == 0) Loop::get().quit(error.empty() ? 0 : 1);
        });
    }
    if (options.seconds > 0) endAfter(stage_, options.seconds);
    for (int signal : {SIGINT, SIGTERM, SIGHUP}) std::signal(signal, [](int) { Loop::get().quit(); });

    if (options.gallery.empty()) {
        connectPartners();
        launcher_ = runtime::make<Launcher>(
            stage_.get(),
            LaunchOptions{
                options.server, options.world, options.device, options.parameters, !runtime::System::hasTouchScreen(),
                runtime::Files::isShared(), options.fDazmora, runtime::System::wordLeft()});
        launcher_->start();
    } else {
        Gallery::show(*stage_, options.gallery);
    }
    screen_->connect();
}

void Program::end() {
    // As he saw it last: what is open closes when the program ends.
    std::optional<runtime::Pixels> picture;
    if (!options_.picture.empty()) picture = screen_->picture();
    std::string texts;
    for (const std::string& name : options_.dumps) texts += runtime::Inspector::text(name);
    constexpr double kSending = 0.2;  // seconds, for what the open pages save
    stage_->dispatchEvent(runtime::Event("quit"));
    Loop::get().runUntil([] { return false; }, kSending);
    runtime::StoredValues::flushAll();
    if (picture) runtime::savePng(*picture, options_.picture);
    std::fputs(texts.c_str(), stdout);
}

// Statics still hold parts of the program. They would end in an order that nobody chose.
[[noreturn]] void leave(int status) {
    std::fflush(nullptr);
    std::_Exit(status);
}

}  // namespace
}  // namespace zantalia

int main(int argc, char** argv) {
    runtime::System::prepare();
    try {
        const auto options = zantalia::Options::parse({argv + 1, argv + argc});
        if (options.fHelp) {
            std::fputs(zantalia::Options::help().c_str(), stdout);
            zantalia::leave(0);
        }
        auto program = std::make_shared<zantalia::Program>(options);
        runtime::Loop::get().run([program = std::move(program)](int status) mutable {
            program->end();
            program.reset();  // with its folder
            zantalia::leave(status);
        });
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        zantalia::leave(1);
    }
}
