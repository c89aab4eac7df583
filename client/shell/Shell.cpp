#include "client/shell/Shell.h"

#include "client/boot/ComponentFactory.h"
#include "client/boot/Future.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/boot/LaunchParameters.h"
#include "client/boot/Plat.h"
#include "client/boot/SharedObjectHelper.h"
#include "client/boot/Version.h"
#include "client/core/PlayerReset.h"
#include "client/core/audio/Musicman.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Utf.h"
#include "client/core/time/Delayer.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/core/web/URLHelper.h"
#include "client/core/web/URLQueryString.h"
#include "client/diag/Output.h"
#include "client/gpu/Gpu.h"
#include "client/model/CacheFriends.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/Game.h"
#include "client/model/MessageHandlerCaches.h"
#include "client/model/Props.h"
#include "client/model/RoomMessages.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/Deeds.h"
#include "client/protocol/Experiments.h"
#include "client/protocol/MessageHandlerSreq.h"
#include "client/protocol/PlainMessages.h"
#include "client/protocol/ShellStats.h"
#include "client/quests/QuestHintDisplay.h"
#include "client/shell/ElsewhereNews.h"
#include "client/shell/Places.h"
#include "client/shell/ServerNews.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/ShellExternalComponents.h"
#include "client/shell/ShellLocalStorage.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellResources.h"
#include "client/shell/ShellSettings.h"
#include "client/shell/ShellWorld.h"
#include "client/shell/partner/WorldPartnerPage.h"
#include "client/shell/social/WorldSocialSdk.h"
#include "client/shell/social/ZTFacebook.h"
#include "client/shellui/CrewInviteManager.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/shellui/ShellMessageBox.h"
#include "client/shellui/WhatsNew2.h"
#include "client/signin/HelperLoginData.h"
#include "client/ui/Kpopnotify.h"
#include "client/ui/MascotPath.h"
#include "client/ui/MoneyMeUI.h"
#include "client/ui/SplashScreen.h"
#include "client/ui/SpriteModal.h"
#include "client/ui/Styles.h"
#include "client/world/WorldSounds.h"
#include "runtime/Clock.h"
#include "runtime/InputEvents.h"
#include "runtime/Meant.h"
#include "runtime/System.h"

namespace zantalia {

using namespace runtime;

static Weak<Shell>& theShell() {
    static Weak<Shell> shell;
    return shell;
}

Shell* ShellSingleton::shell() { return theShell().get(); }
IShell* ShellSingleton::instance() { return theShell().get(); }
void ShellSingleton::setInstance(Shell* shell) { theShell() = shell; }

// --- beginning ---

// The order counts: the edition is known before paths are read, the world before styles are chosen, the player and the
// places before the world picks its first room, and that room before the connection names it.
Shell::Shell(const Ref<NamedValues>& parameters, ShellPreloader* preloader)
    : parameters_(parameters), preloader_(preloader) {
    setName("shell");
    setMeant(*this, Meant::Layers);
    ShellSingleton::setInstance(this);
    stage2d()->addChild(this);
    readParameters(*parameters);
    readLocale();
    userID_ = Interface::userID();
    ShellPlayers::setMyUserID(userID_);

    world_ = addChild(make<ShellWorld>(*this));
    splashScreen_ = addChild(make<SplashScreen>());
    Places::init();
    msgHandler_ = makeHandler(Interface::sessionID(), Interface::getPrivateID());
    msgBox_ = addChild(make<ShellMessageBox>());
    for (Sprite* layer : {static_cast<Sprite*>(this), static_cast<Sprite*>(msgBox_.get())}) {
        layer->listen("escape", this, &Shell::onEscape);
    }
    world_->load();
    SystemLink::addHandler({this, &Shell::doLink});
    ShellDialogContainer::initInstance(*this);
    questHint_ = make<QuestHintDisplay>(*this);
    stats_ = make<ShellStats>(msgHandler_.get());
    addDeveloperCommands();
    crewInviteManager_ = make<CrewInviteManager>(*this);
    setMouseEnabled(false);
    ui_ = addChild(ShellScreen::maker(*this));
    ui_->setVisible(false);  // it comes with the room
    watchStage();
    msgHandler_->connect();
    ABTestHelper::init(ShellLocalStorage::read("abtest_resources", ShellLocalStorage::Of::Everybody).text(),
                       ShellLocalStorage::read("abtest_variant_ids", ShellLocalStorage::Of::Everybody).text());
    Output::trace("Shell: version " + Version::getVersion() + ", core version " + Version::getCoreVersion());
}

Shell::~Shell() = default;

void Shell::readParameters(const NamedValues& parameters) {
    if (auto env = parameters.text("env")) Kenv::set(*env);
    if (parameters.has("fSupportsComplexAnimations")) {
        Plat::current().setFSupportsComplexAnimations(parameters.flag("fSupportsComplexAnimations"));
    }
    Interface::init(parameters);
    Version::init(parameters);
    WorldSocialSdk::install(parameters);
    WorldPartnerPage::install(parameters);
    ShellSettings::initialize();
    Kworld::set(Kworld::fromName(parameters.text("world").value_or("")));
    Styles::customizeForWorld(Kworld::current());
    // What opens in a smaller window has larger letters.
    stageGlobal()->listen("resize", this, [] { Styles::customizeForWorld(Kworld::current()); });
    MoneyMeUI::init();
    MascotPath::setPath(&MascotPath::pathFor(Kworld::current(), Kenv::current()));
}

void Shell::readLocale() {
    std::string locale = ShellLocalStorage::read("locale").text();
    if (locale.empty() || SharedObjectHelper::hasValue("locale")) locale = SharedObjectHelper::readString("locale");
    Output::trace("Shell: locale " + locale);
    if (!locale.empty()) ResourceBundle::setLocale(lowerCase(locale));
}

Ref<ShellMessageHandler> Shell::makeHandler(const std::string& sessionID, int privateID) {
    return make<ShellMessageHandler>(
        *this, InfoMessageHandler::Accepted(this, &Shell::onAcceptedConnection), sessionID, privateID);
}

void Shell::watchStage() {
    stage2d()->listen("added", this, &Shell::onAdded);
    stageGlobal()->listen("quit", this, &Shell::leaveScreens);
    stage2d()->listen("updateGems", this, [] { MessageHandlerCaches::instance().requestGemUpdate(); });
    // Silent until the player's own choice is known; this is not remembered as a choice.
    WorldSounds::setEnabled(false);
    WorldSounds::instance().listen("change", this, &Shell::onSoundChange);
    Pcache::waitForPlayerMe({this, &Shell::readSoundSwitch});
}

void Shell::onAcceptedConnection() {
    userID_ = msgHandler_->getUserID();
    Interface::setDefaultUserID(userID_);
    Output::trace("Shell: onAcceptedConnection " + std::to_string(userID_));
    if (std::exchange(fAccepted_, true)) {
        Pcache::reinit();
        Pcache::ensurePlayer({userID_});  // his purse may have changed
        CacheSystemInfo::reinit();
        // Who has come, gone or blocked him meanwhile?
        CacheFriends::ensureFriendList(userID_, false, nullptr, true);
        MessageHandlerCaches::instance().requestBlocks();
        // The server may have forgotten it.
        if (ShellPlayers::getMyState().isHelper) {
            msgHandler_->keep(MsgTag::kTagMessagePlayerOfferingHelp, PlayerOfferingHelp(true));
            world_->town().keep(MsgTag::kTagMessageEcho, Echo{.userid = userID_, .text = "helper", .fOn = true});
        }
        return;
    }
    ShellPlayers::setMyUserID(userID_);
    ZTFacebook::init();
    if (SharedObjectHelper::hasValue("locale")) msgHandler_->setLocale(SharedObjectHelper::readString("locale"));
    SpriteStage2d::setFrameRate(Kworld::current().fDazmora() ? 60 : 24);
    // What the GPU side shows lies below this screen.
    GpuStart::begin(
        {this, &Shell::onAcceptedConnectionContinue}, {this, [this](bool fShowing) { setVisible(!fShowing); }});
}

void Shell::onAcceptedConnectionContinue() {
    extras_ = make<ShellExternalComponents>(*this);
    ui_->create();
    if (!ShellDialogContainer::getInstance()->parent()) {
        addChild(ShellDialogContainer::getInstance());
        ShellDialogContainer::getInstance()->setPosition(stage2d()->width() / 2, stage2d()->height() / 2);
    }
    readQueryParameters();
    initialized_ = true;
    // The screen's parts were not there yet when the player's details came.
    Pcache::ensurePlayer({userID_}, nullptr, true);
    doStartAction();
    if (Kworld::current().fZantalia()) Pcache::waitForPlayerMe({this, [this] { showDialog("migration"); }});
}

void Shell::readQueryParameters() {
    URLQueryString parameters;
    auto link = parameters.getParameter("navigateTo");
    startLink_ = URLHelper::decode(link ? *link : parameters.getParameter("navigate").value_or(""));
    opensFirst_ = parameters.getParameter("open").value_or("");
    if (auto check = parameters.getParameter("check")) Output::setFForceThrowExceptionOnError(*check == "1");
    if (auto off = parameters.getParameter("disable_error")) Output::setFDisableAllExceptionOnError(*off == "1");
    if (parameters.hasParameter("equal_treat_odds")) Props::Cheats::setFEqualTreatOdds(true);
}

void Shell::progressHandler(double loaded, double total) {
    if (!splashScreen_) return;
    double part = total > 0 ? loaded / total : 0;
    splashScreen_->setProgress(part);
    if (part < 1) return;
    splashScreen_->removeFromParent();
    splashScreen_.reset();
    ui_->setVisible(true);
    setMouseEnabled(true);
    stats_->start({this, &Shell::pingServer});
    Delayer::nextFrame({this, &Shell::doStartAction});  // it may leave the room that is just being shown
}

// --- the first thing to do ---

void Shell::doStartAction() {
    Player* me = Pcache::playerMe();
    if (hasDoneStartAction_ || !initialized_ || !me || me->getName().empty() || !getServerTime()) return;
    const bool fLeads = !opensFirst_.empty() || !startLink_.empty() || !world_->getStartAction().empty();
    if (fLeads && splashScreen_) return;  // until there is a room to leave
    hasDoneStartAction_ = true;
    Abcache::ensureAbtest({this, [] {}});
    HelperLoginData::storeLogin(me->getUserID(), me->getLongName(), me->isGuest);
    if (!startLink_.empty()) openScreen(startLink_);
    if (!opensFirst_.empty()) return openScreen(std::exchange(opensFirst_, ""));
    if (!world_->getStartAction().empty()) return runStartAction(world_->getStartAction());
    if (me->isGuest || !world_->isInStartRoom()) return;
    const ShellSettings& settings = *ShellSettings::getInstance();
    if (settings.showWhatsNew() && showWhatsNew()) return;
    // Nobody asked: only what can really be had is praised.
    if (world_->hasJustBeenSeen()) return;
    const bool fSells = Plat::current().fSupportsResidencyPurchase() && ShellDialogs::find("payment");
    if (fSells && settings.showUpsell() && !me->isMember && !isFirstDay()) showDialog("upsell");
}

// "profile|comments|123", "game|NAME", "contest|12"
void Shell::runStartAction(const std::string& action) {
    std::vector<std::string> pieces = HelperString::split(action, '|');
    if (pieces[0] == "profile") {
        std::string tab = pieces.size() > 2 ? pieces[1] : "about";
        extras_->showProfile(pieces.size() > 1 ? std::atoi(pieces.back().c_str()) : 0, tab);
    } else if (pieces[0] == "game" && pieces.size() > 1 && Game::getGameByName(pieces[1])) {
        gotoPlace({.room = ShellSettings::kDefaultWrapper, .game = pieces[1]});
    } else if (pieces[0] == "contest") {
        ui_->openMenu("contest");
    }
}

// All is new then, and the town greets him itself.
bool Shell::isFirstDay() const {
    const std::optional<Date> created = getMe()->getDateCreated();
    return created && !WhatsNew2::shouldShow(*created, getServerTime().value_or(Clock::date()));
}

// Once a day, and after every new version.
bool Shell::showWhatsNew() {
    Date last = ShellLocalStorage::read("whatsnew").integer();
    Date now = getServerTime().value_or(Clock::date());
    if (!WhatsNew2::shouldShow(last, now) && ShellLocalStorage::read("build").text() == Version::getVersion()) {
        return false;
    }
    if (isFirstDay()) return false;
    showDialog("whatsnew");
    if (!bringDialogToFront("whatsnew")) return false;
    msgHandler_->checkInbox();
    ShellLocalStorage::write("build", Version::getVersion());
    ShellLocalStorage::write("whatsnew", now, true);
    return true;
}

// --- switches ---

void Shell::readSoundSwitch() {
    Musicman::setMuteRegister(ShellLocalStorage::registerName());
    Musicman::readUserMuteSetting();
    WorldSounds::setEnabled(!SharedObjectHelper::readBoolean("isAudioDisabled", ShellLocalStorage::registerName()));
}

void Shell::setAudio(bool fOn) { WorldSounds::setEnabled(fOn); }

void Shell::onSoundChange() {
    if (!Pcache::playerMe()) return;
    SharedObjectHelper::write("isAudioDisabled", !WorldSounds::enabled(), true, ShellLocalStorage::registerName());
}

void Shell::setSleepEnabled(bool fEnabled) {
    if (Plat::current().fSupportsNativeApplication()) System::setKeepAwake(!fEnabled);
}

void Shell::onAdded(Event& event) {
    auto modal = event.targetAs<SpriteModal>();
    if (modal && modal->parent() == stage2d()) hideGameUntilDialogRemoved(modal);
}

void Shell::onEscape() {
    if (Tutorial::fTutorialInProgress) return;
    hideMiniProfile();
    clearAll();
    SpriteStage2d::setFocus(nullptr);
}

// --- end ---

// What stands open saves as for who looks at another program, while the server still listens to this one.
static const ServerNews::Entry kElsewhere(kGoesOnElsewhere, [](Shell&, const MessageBody&) {
    Stage& stage = *stageGlobal();
    if (stage.isInBackground()) return;
    stage.setInBackground(true);
    stage.setInBackground(false);
});

void Shell::leaveScreens() {
    if (!initialized_) return;
    fLeaving_ = true;
    SpriteModal::closeAll();
    clearScreen();
    fLeaving_ = false;
}

void Shell::destroy() {
    world_->leave();
    leaveScreens();  // while somebody still listens
    Deeds::putAside();
    setSleepEnabled(true);
    SystemLink::removeHandler({this, &Shell::doLink});
    WorldSounds::instance().removeEventListener("change", {this, &Shell::onSoundChange});
    stage2d()->removeEventListener("added", {this, &Shell::onAdded});
    msgHandler_->close();
    world_->cleanup();
    ShellConnection::reset();
    if (extras_) extras_->dropAll();
    MascotPath::clearPath();
    initialized_ = fAccepted_ = false;
    pendingPlaceRequest_.reset();
    ShellLocalStorage::close();
    ui_->destroy();
    ClientSocket::reset();
    MessageHandlerSreq::instance().close();
    removeChildren();
    world_->removeChildren();
    splashScreen_.reset();
    EnterFrameHelper::reset();  // who leaves takes his own functions away first
    ShellDialogContainer::reset();
    ShellResources::reset();
    // Friends, blocks, items, places' locks: nobody inherits them.
    PlayerReset::run();
    Places::init();
}

void Shell::logout() {
    SpriteStage2d::setDisplayState("normal");
    LaunchParameters::current()->set("heard", ClientSocket::heard(ClientSocket::kTypeInfo));
    destroy();
    stageGlobal()->dispatchEvent(Event("logout"));
}

void Shell::restart() {
    destroy();
    // The shell goes with it, so not in the middle of its own call.
    Delayer::nextFrame({preloader_.get(), &ShellPreloader::restart});
}

void Shell::hardReset() {
    if (fLeaving_) return;  // the last words of a box that closes with all others
    // The portal has the game in a page of its own.
    if (Kenv::current() == Kenv::Drummock) {
        URLHelper::openWindow(LaunchParameters::current()->text("drummock_game_url").value_or(""));
    }
    restart();
    ShellLocalStorage::write("failed", true);  // begins in the default room
    ShellLocalStorage::close();
}

void Shell::reload() {
    Pcache::ensurePlayer({userID_}, nullptr, true);
    if (extras_) extras_->renewProfile();
}

void Shell::switchUser(int privateID) {
    parameters_->set("privateID", privateID);
    parameters_->remove("userID");
    parameters_->remove("sessionID");
    restart();
}

// --- the module ---

ShellPreloader::~ShellPreloader() = default;

bool ShellPreloader::initComponent(const Ref<NamedValues>& params) {
    parameters_ = params;
    listen("addedToStage", this, [this] {
        if (!shell_) startShell();
    });
    return true;
}

void ShellPreloader::startShell() {
    shell_ = make<Shell>(parameters_, this);
    if (Props::Shell::fCompletelyHideShell()) shell_->setScale(0);
}

void ShellPreloader::restart() {
    SpriteStage2d::unlockStage();
    if (shell_) shell_->removeFromParent();
    startShell();
}

static const Components::Entry<ShellPreloader> kShellPreloaderModule("shell");

}  // namespace zantalia
