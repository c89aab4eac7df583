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
#include "client/core/helpers/Delayer.h"
#include "client/core/helpers/EnterFrameHelper.h"
#include "client/core/helpers/HelperString.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/URLHelper.h"
#include "client/core/helpers/URLQueryString.h"
#include "client/core/helpers/Utf.h"
#include "client/core/localization/ResourceBundle.h"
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
    : m_parameters(parameters), m_preloader(preloader) {
    setName("shell");
    setMeant(*this, Meant::Layers);
    ShellSingleton::setInstance(this);
    stage2d()->addChild(this);
    readParameters(*parameters);
    readLocale();
    m_userID = Interface::userID();
    ShellPlayers::setMyUserID(m_userID);

    m_world = addChild(make<ShellWorld>(*this));
    m_splashScreen = addChild(make<SplashScreen>());
    Places::init();
    m_msgHandler = makeHandler(Interface::sessionID(), Interface::getPrivateID());
    m_msgBox = addChild(make<ShellMessageBox>());
    for (Sprite* layer : {static_cast<Sprite*>(this), static_cast<Sprite*>(m_msgBox.get())}) {
        layer->listen("escape", this, &Shell::onEscape);
    }
    m_world->load();
    SystemLink::addHandler({this, &Shell::doLink});
    ShellDialogContainer::initInstance(*this);
    m_questHint = make<QuestHintDisplay>(*this);
    m_stats = make<ShellStats>(m_msgHandler.get());
    addDeveloperCommands();
    m_crewInviteManager = make<CrewInviteManager>(*this);
    setMouseEnabled(false);
    m_ui = addChild(ShellScreen::maker(*this));
    m_ui->setVisible(false);  // it comes with the room
    watchStage();
    m_msgHandler->connect();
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
    m_userID = m_msgHandler->getUserID();
    Interface::setDefaultUserID(m_userID);
    Output::trace("Shell: onAcceptedConnection " + std::to_string(m_userID));
    if (std::exchange(m_fAccepted, true)) {
        Pcache::reinit();
        Pcache::ensurePlayer({m_userID});  // his purse may have changed
        CacheSystemInfo::reinit();
        // Who has come, gone or blocked him meanwhile?
        CacheFriends::ensureFriendList(m_userID, false, nullptr, true);
        MessageHandlerCaches::instance().requestBlocks();
        // The server may have forgotten it.
        if (ShellPlayers::getMyState().m_isHelper) {
            m_msgHandler->keep(MsgTag::kTagMessagePlayerOfferingHelp, PlayerOfferingHelp(true));
            m_world->town().keep(MsgTag::kTagMessageEcho, Echo{.userid = m_userID, .text = "helper", .fOn = true});
        }
        return;
    }
    ShellPlayers::setMyUserID(m_userID);
    ZTFacebook::init();
    if (SharedObjectHelper::hasValue("locale")) m_msgHandler->setLocale(SharedObjectHelper::readString("locale"));
    SpriteStage2d::setFrameRate(Kworld::current().fDazmora() ? 60 : 24);
    // What the GPU side shows lies below this screen.
    GpuStart::begin(
        {this, &Shell::onAcceptedConnectionContinue}, {this, [this](bool fShowing) { setVisible(!fShowing); }});
}

void Shell::onAcceptedConnectionContinue() {
    m_extras = make<ShellExternalComponents>(*this);
    m_ui->create();
    if (!ShellDialogContainer::getInstance()->parent()) {
        addChild(ShellDialogContainer::getInstance());
        ShellDialogContainer::getInstance()->setPosition(stage2d()->width() / 2, stage2d()->height() / 2);
    }
    readQueryParameters();
    m_initialized = true;
    // The screen's parts were not there yet when the player's details came.
    Pcache::ensurePlayer({m_userID}, nullptr, true);
    doStartAction();
    if (Kworld::current().fZantalia()) Pcache::waitForPlayerMe({this, [this] { showDialog("migration"); }});
}

void Shell::readQueryParameters() {
    URLQueryString parameters;
    auto link = parameters.getParameter("navigateTo");
    m_startLink = URLHelper::decode(link ? *link : parameters.getParameter("navigate").value_or(""));
    m_opensFirst = parameters.getParameter("open").value_or("");
    if (auto check = parameters.getParameter("check")) Output::setFForceThrowExceptionOnError(*check == "1");
    if (auto off = parameters.getParameter("disable_error")) Output::setFDisableAllExceptionOnError(*off == "1");
    if (parameters.hasParameter("equal_treat_odds")) Props::Cheats::setFEqualTreatOdds(true);
}

void Shell::progressHandler(double loaded, double total) {
    if (!m_splashScreen) return;
    double part = total > 0 ? loaded / total : 0;
    m_splashScreen->setProgress(part);
    if (part < 1) return;
    m_splashScreen->removeFromParent();
    m_splashScreen.reset();
    m_ui->setVisible(true);
    setMouseEnabled(true);
    m_stats->start({this, &Shell::pingServer});
    Delayer::nextFrame({this, &Shell::doStartAction});  // it may leave the room that is just being shown
}

// --- the first thing to do ---

void Shell::doStartAction() {
    Player* me = Pcache::playerMe();
    if (m_hasDoneStartAction || !m_initialized || !me || me->getName().empty() || !getServerTime()) return;
    const bool fLeads = !m_opensFirst.empty() || !m_startLink.empty() || !m_world->getStartAction().empty();
    if (fLeads && m_splashScreen) return;  // until there is a room to leave
    m_hasDoneStartAction = true;
    Abcache::ensureAbtest({this, [] {}});
    HelperLoginData::storeLogin(me->getUserID(), me->getLongName(), me->isGuest);
    if (!m_startLink.empty()) openScreen(m_startLink);
    if (!m_opensFirst.empty()) return openScreen(std::exchange(m_opensFirst, ""));
    if (!m_world->getStartAction().empty()) return runStartAction(m_world->getStartAction());
    if (me->isGuest || !m_world->isInStartRoom()) return;
    const ShellSettings& settings = *ShellSettings::getInstance();
    if (settings.showWhatsNew() && showWhatsNew()) return;
    // Nobody asked: only what can really be had is praised.
    const bool fSells = Plat::current().fSupportsResidencyPurchase() && ShellDialogs::find("payment");
    if (fSells && settings.showUpsell() && !me->isMember && !isFirstDay()) showDialog("upsell");
}

// "profile|comments|123", "game|NAME", "contest|12"
void Shell::runStartAction(const std::string& action) {
    std::vector<std::string> pieces = HelperString::split(action, '|');
    if (pieces[0] == "profile") {
        std::string tab = pieces.size() > 2 ? pieces[1] : "about";
        m_extras->showProfile(pieces.size() > 1 ? std::atoi(pieces.back().c_str()) : 0, tab);
    } else if (pieces[0] == "game" && pieces.size() > 1 && Game::getGameByName(pieces[1])) {
        gotoPlace({.room = ShellSettings::kDefaultWrapper, .game = pieces[1]});
    } else if (pieces[0] == "contest") {
        m_ui->openMenu("contest");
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
    m_msgHandler->checkInbox();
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
    if (!m_initialized) return;
    m_fLeaving = true;
    SpriteModal::closeAll();
    clearScreen();
    m_fLeaving = false;
}

void Shell::destroy() {
    m_world->leave();
    leaveScreens();  // while somebody still listens
    Deeds::putAside();
    setSleepEnabled(true);
    SystemLink::removeHandler({this, &Shell::doLink});
    WorldSounds::instance().removeEventListener("change", {this, &Shell::onSoundChange});
    stage2d()->removeEventListener("added", {this, &Shell::onAdded});
    m_msgHandler->close();
    m_world->cleanup();
    ShellConnection::reset();
    if (m_extras) m_extras->dropAll();
    MascotPath::clearPath();
    m_initialized = m_fAccepted = false;
    m_pendingPlaceRequest.reset();
    ShellLocalStorage::close();
    m_ui->destroy();
    ClientSocket::reset();
    MessageHandlerSreq::instance().close();
    removeChildren();
    m_world->removeChildren();
    m_splashScreen.reset();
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
    Delayer::nextFrame({m_preloader.get(), &ShellPreloader::restart});
}

void Shell::hardReset() {
    if (m_fLeaving) return;  // the last words of a box that closes with all others
    // The portal has the game in a page of its own.
    if (Kenv::current() == Kenv::Drummock) {
        URLHelper::openWindow(LaunchParameters::current()->text("drummock_game_url").value_or(""));
    }
    restart();
    ShellLocalStorage::write("failed", true);  // begins in the default room
    ShellLocalStorage::close();
}

void Shell::reload() {
    Pcache::ensurePlayer({m_userID}, nullptr, true);
    if (m_extras) m_extras->renewProfile();
}

void Shell::switchUser(int privateID) {
    m_parameters->set("privateID", privateID);
    m_parameters->remove("userID");
    m_parameters->remove("sessionID");
    restart();
}

// --- the module ---

ShellPreloader::~ShellPreloader() = default;

bool ShellPreloader::initComponent(const Ref<NamedValues>& params) {
    m_parameters = params;
    listen("addedToStage", this, [this] {
        if (!m_shell) startShell();
    });
    return true;
}

void ShellPreloader::startShell() {
    m_shell = make<Shell>(m_parameters, this);
    if (Props::Shell::fCompletelyHideShell()) m_shell->setScale(0);
}

void ShellPreloader::restart() {
    SpriteStage2d::unlockStage();
    if (m_shell) m_shell->removeFromParent();
    startShell();
}

static const Components::Entry<ShellPreloader> kShellPreloaderModule("shell");

}  // namespace zantalia
