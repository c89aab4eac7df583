#include "client/signin/Launcher.h"

#include "client/assets/ArtLibrary.h"
#include "client/assets/MoviePictures.h"
#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/boot/Machineid.h"
#include "client/boot/Plat.h"
#include "client/boot/Prompt.h"
#include "client/boot/TownMemory.h"
#include "client/boot/Version.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/FileLog.h"
#include "client/diag/Output.h"
#include "client/diag/SpriteOutput.h"
#include "client/model/Props.h"
#include "client/protocol/CrashReportMobile.h"
#include "client/shell/GoesOn.h"
#include "runtime/DeviceServices.h"
#include "runtime/Files.h"
#include "runtime/InputEvents.h"
#include "runtime/Loop.h"
#include "runtime/System.h"
#include "runtime/Xml.h"

namespace zantalia {

using namespace runtime;

// In the display's pixels: 7 millimetres.
static double fingerSize() {
    constexpr double kSize = 44, kPlainDpi = 160;
    return kSize * std::max(System::sharpness(), DeviceServices::facts().dpi / kPlainDpi);
}

Launcher::Launcher(Stage* stage, LaunchOptions options) : stage_(stage), options_(std::move(options)) {}

Launcher::~Launcher() {
    for (std::uint64_t sink : sinks_) Output::removeSink(sink);
}

void Launcher::start() {
    Output::install();
    if (auto log = FileLog::open(Files::folder())) sinks_.push_back(Output::addSink(FileLog::sink(log)));
    sinks_.push_back(Output::addSink(terminalSink(false)));
    Output::info(std::string("Zantalia, commit ") + Version::commit());
    Output::setAlertBox(AlertBox::show);
    CrashReportMobile::start();
    config_ = Config::load();

    Plat::Machine machine;
    machine.fOwnDevice = options_.device.empty();
    machine.fMouseOnly = options_.fMouse && machine.fOwnDevice;
    Plat::init(Plat::deviceFromName(options_.device.empty() ? config_.device : options_.device), machine);
    if (Plat::current().fSupportsTouchInput()) stage_->setFingerSize(fingerSize());
    Kenv::set(config_.env);
    if (options_.fDazmora) Kworld::expect(Kworld::Dazmora);
    const std::string& own = options_.world.empty() ? config_.url : options_.world;
    server_ = options_.server.empty() ? own : options_.server;
    TownMemory::setTown(server_, own);
    Machineid::getInstance();
    for (auto& [name, value] : options_.parameters) {
        if (name == "future" && value == "true") Future::setFEnabled(true);
    }
    URLHelper::setOpener([](const std::string& address) { System::openAddress(address); });
    MoviePictures::install();
    TextField::setLinkOpener([](const std::string& url, const std::string&) { URLHelper::openWindow(url); });
    setPromptStage(stage_);

    splash_ = ArtLibrary::create<Clip>("SplashScreen");
    stage_->addChild(splash_);
    auto fit = [this] {
        double scale = std::max(
            stage_->stageWidth() / SpriteStage2d::designWidth, stage_->stageHeight() / SpriteStage2d::designHeight);
        splash_->setScale(scale);
        splash_->setPosition((stage_->stageWidth() - SpriteStage2d::designWidth * scale) / 2,
                             (stage_->stageHeight() - SpriteStage2d::designHeight * scale) / 2);
    };
    fit();
    stage_->listen("resize", splash_, fit);
    for (const bool fCapture : {true, false}) {  // the stage itself is the target when nothing has the focus
        stage_->addEventListener("keyDown", {this, &Launcher::onKey}, fCapture, 1000);
    }
    askMobileServer();
}

void Launcher::askMobileServer() {
    std::string device = options_.device.empty() ? config_.device : options_.device;
    request_ = make<BootRequest>(server_, MobileServer::query(Kenv::current().toString(), device, deviceFingerprint()),
                                 BootRequest::Accept(this, &Launcher::onMobileReply));
    request_->start();
}

bool Launcher::onMobileReply(const std::string& text) {
    auto reply = MobileServer::read(text);
    if (!reply) return false;
    reply_ = *reply;
    Plat::current().setProperties(reply_.properties);
    // No other server ever gets this store.
    if (reply_.properties["test-store"] == "true" && !options_.device.empty() && URLHelper::fThisMachine(reply_.url)) {
        Props::AppStore::openTestStore();
    }
    auto textOr = [](const std::string& own, const char* key) { return own.empty() ? FString(LS(key)) : FString(own); };
    if (reply_.action == "stop") {
        prompt(textOr(reply_.title, "boot.stop.title"), textOr(reply_.text, "boot.error.connection"), LS("boot.retry"),
               {this, &Launcher::askMobileServer});
    } else if (reply_.action == "update") {
        onUpdate();
    } else if (reply_.action == "info" && (reply_.messageID.empty() || reply_.messageID != config_.lastMessage)) {
        config_.lastMessage = reply_.messageID;
        config_.save();
        prompt(reply_.title, reply_.text, LS("boot.ok"), {this, &Launcher::fetchParameters});
    } else {
        fetchParameters();
    }
    return true;
}

// The box comes back each time, since this version cannot go on. Without a store he fetches the new one himself.
void Launcher::onUpdate() {
    auto textOr = [](const std::string& own, const char* key) { return own.empty() ? FString(LS(key)) : FString(own); };
    const bool fStore = !config_.storeUrl.empty();
    const auto goOn = [this, fStore] {
        if (!fStore) return askMobileServer();
        URLHelper::openWindow(config_.storeUrl);
        onUpdate();
    };
    prompt(textOr(reply_.title, "boot.update.title"), textOr(reply_.text, "boot.update.text"),
           LS(fStore ? "boot.update" : "boot.retry"), {this, goOn});
}

void Launcher::fetchParameters() {
    request_ = make<BootRequest>(
        reply_.url + "/static/main.xml", FormVariables(), BootRequest::Accept(this, &Launcher::onParameters));
    request_->start();
}

bool Launcher::onParameters(const std::string& text) {
    Xml mobile = Xml::parse(text).child("mobile");
    for (const char* needed : {"main", "cdn", "image"}) {
        if (mobile[needed].empty()) return false;
    }
    const Ref<NamedValues>& parameters = LaunchParameters::current();
    // The file's store belongs to the file's device.
    const bool fItsDevice = options_.device.empty() || options_.device == config_.device;
    if (fItsDevice && !config_.storeName.empty()) parameters->set("supportedAppStore", config_.storeName);
    for (const auto& [name, value] : config_.parameters.values()) parameters->set(name, value);
    for (const auto& [name, value] : mobile.attributes()) parameters->set(name, value);
    for (const auto& [name, value] : options_.parameters) parameters->set(name, value);

    const bool fOpen = mobile["main"].starts_with("http://") && !URLHelper::fKeepsSecrets(mobile["main"]);
    if (fOpen) Output::warn("Passwords travel in the open: the servers offer only http");
    GoesOn::begin(std::exchange(options_.word, ""));
    superShell_ = make<SuperShellMobile>(stage_, options_.fAskWho);
    splash_->removeFromParent();
    request_ = nullptr;
    return true;
}

// A phone's back key ends the program, its menu key does nothing. Some keyboards have one for pages beside the arrows.
void Launcher::onKey(KeyboardEvent& event) {
    if (event.keyCode() != key::Back && event.keyCode() != key::Menu) return;
    event.stopImmediatePropagation();
    if (event.keyCode() == key::Back && Plat::current().fSupportsTouchInput()) Loop::get().quit();
}

}  // namespace zantalia
