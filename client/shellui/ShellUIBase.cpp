#include "client/shellui/ShellUIBase.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kenv.h"
#include "client/boot/Plat.h"
#include "client/chat/DialogGroupInvite.h"
#include "client/chat/Friends.h"
#include "client/chat/ShellFriendEvent.h"
#include "client/core/helpers/Delayer.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/menus/HelperEvent.h"
#include "client/menus/Moves.h"
#include "client/menus/ShellMenuParent.h"
#include "client/menus/ShellToolTips.h"
#include "client/menus/ShellTopBar.h"
#include "client/menus/ToasterTips.h"
#include "client/menus/TopBarMenus.h"
#include "client/model/CacheFriends.h"
#include "client/model/Pcache.h"
#include "client/model/Props.h"
#include "client/model/Purse.h"
#include "client/model/UIFlag.h"
#include "client/quests/QuestHint.h"
#include "client/rooms/RoomUISettings.h"
#include "client/shell/Places.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellWorld.h"
#include "client/shellui/BarButtons.h"
#include "client/shellui/ChatWindow.h"
#include "client/shellui/IIncentiveBanners.h"
#include "client/shellui/IncentiveStand.h"
#include "client/shellui/OverRoom.h"
#include "client/shellui/ShellCamera.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/shellui/ShellMiniProfile.h"
#include "client/shellui/ShellUIMessageHandler.h"
#include "client/shellui/SpriteBottomBar.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "runtime/Chance.h"
#include "runtime/Meant.h"

namespace zantalia {

using namespace runtime;

static constexpr double kLeftOfBar = 76;            // the meter's
static constexpr double kLeftOfSmallOnPhones = 85;  // the word below the meter is larger there
static constexpr double kWideChat = 400;
static constexpr double kTopBarHidden = -40, kTopBarGone = 1000;
static constexpr double kReminderAfter = 60000;
static constexpr int kTipWidth = 220;

ShellUIBase::ShellUIBase(Shell& shell)
    : m_shell(shell), m_chatWindow(make<ChatWindow>()), m_cards(make<ShellMiniProfile>(shell)) {
    setName("screen");
    setMeant(*this, Meant::Layers);
    m_menus = make<ShellMenuParent>(shell);
}

ShellUIBase::~ShellUIBase() = default;

// --- life ---

void ShellUIBase::create() {
    m_msgHandler = make<ShellUIMessageHandler>(*this);
    auto toastLayer = addChild(make<Sprite>());
    toastLayer->setName("toasts");
    toastLayer->setMouseEnabled(false);
    m_toasts = make<Toasters>(toastLayer);
    m_toasts->setMinPriority(kNoToasts);
    m_toasterTips = make<ToasterTips>(m_toasts);
    m_bottomBar = make<SpriteBottomBar>();
    m_addFriendsButton = make<AddFriendsButton>();
    m_camera = make<ShellCamera>(m_shell);
    m_shell.addChild(m_camera);
    ShellToolTips::initialize(stage2d(), kTipWidth);
    QuestHint::register_(QuestHint::kHintCameraShoot, m_camera.get());
    QuestHint::register_(QuestHint::kHintCameraSave, m_camera.get());
    createFriends();
    CacheFriends::changed().registerObserver({this, &ShellUIBase::updateFriendCounts});
    Purse::changed().registerObserver({this, [this] { updatePlayer(Pcache::playerMe()); }});
    createChat();
    createActionBar();
    m_chatWindow->load({this, &ShellUIBase::onChatWindowLoaded});
    addChild(Ref<DisplayObject>(ShellDialogContainer::getInstance()));
    addChild(m_expanderContainer);
    addChild(m_sideBar);
    addChild(m_bottomBar);
    addWorldParts();
    addChild(m_menus);
    m_menus->listen("added", this, [this](Event& event) {
        if (event.targetAs<DisplayObject>()->parent() == m_menus.get()) putMenusInFront(true);
        // What collections bring changes by trades and presents, too.
        if (event.targetAs<CoinsMenu>()) m_msgHandler->requestCollections();
    });
    m_menus->addEventListener("escape", {this, &ShellUIBase::closeChatInFront}, false, 1);
    createTopBar();
    m_overRoom = make<OverRoom>(*this);
    SpriteHelper::keepTaps(*this, -1);
    ShellWorld& world = getWorld();
    if (!world.getCurrentRoom().empty()) {
        m_shell.setCurrentPlace(
            world.getGame(), world.getCurrentRoom(), world.getCurrentRoomOwner(), world.getCurrentRoomDetails());
    }
    m_toasts->showToastDelayed(Chance::between(kReminderAfter, 2 * kReminderAfter),
                               {.text = LS("toaster.passwordreminder"), .icon = "WarningIcon"});
    if (world.roomUISettings()) enableUI(world.roomUISettings());
    resize();
    // All this was told before there was a screen.
    for (const Toast& toast : std::exchange(m_earlyToasts, {})) showToast(toast);
    m_friends->updateFriends();
    updateGroup();
    updatePlayerState();
    updatePlayersInRoom();
    for (const auto& [userid, text] : std::exchange(m_earlyWhispers, {})) {
        const Friend* from = ShellPlayers::getFriend(userid);
        const bool fGone = from && !from->isOnline();  // whoever whispers on the friends bar is online there
        if (fGone || !m_friends->whisperChat(userid, text, false)) whisperFromElsewhere(userid, text);
    }
    for (const Ref<GroupInvite>& invite : std::exchange(m_earlyInvites, {}))
        DialogGroupInvite::askFromElsewhere(invite);
}

// Above the screen: it comes down when the player is there.
void ShellUIBase::createTopBar() {
    const Ref<ShellTopBar> before = m_topBar;
    if (before) before->removeFromParent();
    m_topBar = make<ShellTopBar>(m_shell, *m_menus);
    m_topBar->setY(kTopBarHidden);
    m_topBar->setWidth(width());
    addChild(m_topBar);
    if (before) m_topBar->update(before->told());
}

void ShellUIBase::createFriends() {
    m_friends = make<Friends>(kFriendsWidth, SpriteBottomBar::kHeight);
    for (const char* type :
         {ShellFriendEvent::LEAVE_GROUP, ShellFriendEvent::JOIN_GROUP, ShellFriendEvent::NOT_JOIN_GROUP,
          ShellFriendEvent::SAVE_CHARACTER, ShellFriendEvent::UNHIDE, ShellFriendEvent::REFRESH}) {
        m_friends->listen(type, this, &ShellUIBase::onFriendsEvent);
    }
    m_friends->listen(ShellFriendEvent::SHOW_MINI_PROFILE, this, &ShellUIBase::showCardFor);
    m_friends->listen(HelperEvent::FINISH, this, &ShellUIBase::onHelpEvent);
    m_friends->functionCrewAnswer = {
        this, [this](const CrewInvite& invite, bool fAccept) { m_shell.answerCrewInvite(invite.crewID, fAccept); }};
}

void ShellUIBase::createChat() {
    m_chat = make<Chat>(*this, kChatWidth);
    m_chat->listen(Chat::ST_EVENT_SEND, this, [this] { sendChat(); });
    m_chat->listen("resize", this, &ShellUIBase::updateLayout);
    m_chat->listen("rollOver", this, [this] {
        // Whoever comes near with a mouse wants to type, if he does not
        // elsewhere.
        if (Plat::current().fSupportsTouchInput() || SpriteStage2d::focus()) return;
        m_chat->focus();
    });
    stage2d()->listen("keyDown", this, &ShellUIBase::onKey);
    m_chat->listen(ShellFriendEvent::SHOW_MINI_PROFILE, this, &ShellUIBase::showCardFor);
}

void ShellUIBase::createActionBar() {
    m_expanderContainer = make<Sprite>();
    m_expanderContainer->setName("expander");
    m_expanderContainer->setMouseEnabled(false);
    m_sideBar = make<SpriteActionBar>(ShellDialogContainer::getInstance(), m_expanderContainer);
    m_sideBar->addTab(ArtLibrary::create("Icon_Whisperchat"), {this, &ShellUIBase::onChatHistory},
                      m_chat->getChatLogSprite(), LS("shell.chat.history"));
    m_moves = make<Moves>(m_expanderContainer, kChatLogWidth, TextHelper::isOnPhone() ? kMovesOnPhones : kMovesWidth,
                          m_sideBar, ArtLibrary::create("Icon_Throw"));
    QuestHint::register_(QuestHint::kHintMoves, m_moves.get());
    for (const char* action : {ActionEvent::MOVE, ActionEvent::THROW, ActionEvent::EMOTE, ActionEvent::BUY}) {
        m_moves->listen(action, this, &ShellUIBase::onAction);
    }
    // The finger that writes, and then puts the keyboard away, throws nothing.
    m_bottomBar->listen("focusIn", this, [this] {
        if (Plat::current().fSupportsTouchInput()) m_moves->cancelThrow();
    });
    m_moves->listen(Moves::ST_CLOSE_CHAT_MODULE_EVENT, this, [this] { closeChatModuleWindow(); });
    m_openCloseButton = make<OpenCloseButton>(
        Btncontrol::Function(m_moves.get(), &Moves::onToggleExpander), Ref<ActionWindow>(&m_moves->getExpander()));
    actionWindowShowChatLog(false);
}

void ShellUIBase::destroy() {
    m_overRoom.reset();
    removeChildren();
    m_chatWindow->unload();
    if (m_msgHandler) m_msgHandler->close();
    m_msgHandler.reset();
    m_bottomBar.reset();
    m_toasterTips.reset();
    m_toasts.reset();
    m_earlyToasts.clear();
    m_earlyWhispers.clear();
    m_earlyInvites.clear();
    m_topBar.reset();
    m_friends.reset();
    m_chat.reset();
    m_moves.reset();
}

// --- layout ---

double ShellUIBase::width() const { return stage2d() ? stage2d()->width() : SpriteStage2d::designWidth; }
double ShellUIBase::height() const { return stage2d() ? stage2d()->height() : SpriteStage2d::designHeight; }

void ShellUIBase::resize() {
    setWidth(stage2d()->width());
    setHeight(stage2d()->height());
}

void ShellUIBase::setWidth(double width) {
    if (!m_bottomBar) return;
    m_bottomBar->setWidth(width);
    m_topBar->setWidth(width);
    m_sideBar->setX(width - m_sideBar->width());
    m_expanderContainer->setX(m_sideBar->x() - kChatLogWidth);
    ShellDialogContainer::getInstance()->setX(width / 2);
    placeChatWindow();
    updateLayout();
}

void ShellUIBase::setHeight(double height) {
    if (!m_bottomBar) return;
    m_bottomBar->setY(height - m_bottomBar->height());
    m_sideBar->setBaseY(m_bottomBar->y());
    m_expanderContainer->setY(m_bottomBar->y());
    // What fills the stage between the usual bars becomes a little lower above a large one.
    const double top = SpriteTopBar::kHeight;
    const double fit = (m_bottomBar->y() - top) / (height - SpriteBottomBar::kHeight - top);
    ShellDialogContainer::getInstance()->setScaleY(fit);
    ShellDialogContainer::getInstance()->setY(top + (height / 2 - top) * fit);
    m_menus->setScaleY(fit);
    m_menus->setY(top - top * fit);
}

void ShellUIBase::updateLayout() {
    if (!m_bottomBar) return;
    const Ref<DisplayObject> moves = m_chat->width() < kWideChat ? m_moves : nullptr;  // a long line needs their place
    const bool fSmallOnPhone = TextHelper::isOnPhone() && m_bottomBar->scaleX() <= 1;
    m_bottomBar->layout(
        {m_liveHelpButton, m_addFriendsButton}, {m_openCloseButton, m_chat, moves, m_camera->getButton()}, m_friends,
        fSmallOnPhone ? kLeftOfSmallOnPhones : kLeftOfBar);
}

// --- bars, menus, input ---

void ShellUIBase::showTopBar(bool fShow) {
    if (Props::Shell::fBlockShellToolbars()) fShow = false;
    if (!m_topBar || m_topBar->isVisible() == fShow) return;
    if (fShow) {
        addChild(m_topBar);
        if (ShellPlayers::getMe()->canUseCamera()) m_camera->getButton()->setVisible(true);
        m_topBar->show();
        rememberTopBar();
        m_toasts->setMinPriority(0);
        updatePlayerState();
    } else {
        m_menus->closeAll();
        m_topBar->hide();
        m_toasts->setMinPriority(1);
        m_camera->getButton()->setVisible(false);
    }
    updateLayout();
    Delayer::call(kTopBarGone, {this, [this] {
                                    if (m_topBar && !m_topBar->visible() && m_topBar->parent() == this) {
                                        removeChild(m_topBar);
                                    }
                                }});
}

// Where it is not there by itself, the server keeps that the player has it; his other choices stay.
void ShellUIBase::rememberTopBar() {
    Player* me = Pcache::playerMe();
    if (Kenv::current().fTopBar() || !me || !m_msgHandler) return;
    me->uiVisible |= UIFlag::TopBarVisible.mask();
    m_msgHandler->setUIVisible(me->uiVisible);
}

void ShellUIBase::closeMenus(bool fKeepGameHidden) {
    if (fKeepGameHidden) m_menus->keepGameHidden(true);
    m_menus->closeAll();
}

// Of the chat, but below the top bar.
void ShellUIBase::putMenusInFront(bool fFront) {
    const int now = childIndex(m_menus.get()), topBar = childIndex(m_topBar.get());
    const int front = topBar < 0 ? numChildren() - 1 : topBar - (now < topBar ? 1 : 0);
    setChildIndex(m_menus.get(), fFront ? front : childIndex(m_expanderContainer.get()));
}

// Escape closes it before the menu on which it has opened.
void ShellUIBase::closeChatInFront(Event& event) {
    IChatModule* chat = m_chatWindow->module();
    const bool fInFront = childIndex(m_bottomBar.get()) > childIndex(m_menus.get());
    if (chat && fInFront && chat->closeChatWindow()) event.stopImmediatePropagation();
}

void ShellUIBase::closeAll() {
    ShellToolTips::hideTip();
    hideMiniProfile();
    closeMenus();
    if (m_moves) m_moves->closeExpander(false);
}

bool ShellUIBase::isRoomFree() const { return m_overRoom && m_overRoom->isRoomFree(); }
bool ShellUIBase::isMenuOpen() { return m_menus->numChildren() > 0; }

static const ChatLogStyle& chatLogStyleFor(const RoomUISettings& settings) {
    if (!settings.getChatLogStyle().empty()) return ChatLogStyle::fromName(settings.getChatLogStyle());
    Ref<Place> place = Places::currentPlace();
    if (place && place->isGameWrapper()) return ChatLogStyle::STYLE_SMALL;
    if (place && place->getFixedSize() == 1) return ChatLogStyle::STYLE_HIDE_PLAYERS;
    return ChatLogStyle::STYLE_NORMAL;
}

void ShellUIBase::enableUI(const Ref<RoomUISettings>& settings) {
    if (!m_bottomBar) return;
    const bool fNavigation = settings->isNavigationEnabled();
    m_bottomBar->setLarge(settings->isLargeBarEnabled());
    if (!settings->isLargeBarEnabled()) putChatAway();  // it would lie on the keys there
    resize();
    m_camera->enable(settings->isPhotosEnabled());
    m_topBar->enable(fNavigation);
    m_moves->enable(settings->isMovesEnabled());
    m_moves->enableThrowing(settings->isThrowingEnabled());
    m_moves->setMouseChildren(fNavigation);
    if (!fNavigation) m_toasts->hide();
    m_chat->setMouseChildren(fNavigation);
    const bool fWasFullScreen = m_chat->isLogFullScreen();
    m_chat->setChatLogStyle(chatLogStyleFor(*settings));
    m_openCloseButton->setTouchable(!m_chat->isLogFullScreen());
    if (m_chat->isLogFullScreen()) {
        m_moves->closeExpander(false);
    } else if (fWasFullScreen) {
        actionWindowShowChatLog(false);
    }
    m_friends->setMouseChildren(fNavigation);
    if (!fNavigation) return;  // he is still on his way
    if (settings->isLargeBarEnabled()) bringChatBack();
    m_bottomBar->incentives->onRoomSeen();
}

// --- the window above the bar ---

void ShellUIBase::actionWindowShowChatLog(bool fOpenNow, double pctOpen) {
    ActionWindow& window = m_moves->getExpander();
    window.setContent({});
    m_chat->openChatLog(window, *window.getContentContainer());
    if (fOpenNow) m_moves->openExpander(pctOpen);
}

// --- notices and boxes ---

bool ShellUIBase::showToast(const Toast& toast) {
    if (m_toasts) return m_toasts->showToast(toast);
    m_earlyToasts.push_back(toast);
    return true;
}

void ShellUIBase::forgetToast(const std::string& link) {
    if (m_toasts) m_toasts->forget(link);
}

void ShellUIBase::showToasterTip(int index) {
    if (m_toasterTips) m_toasterTips->show(index);
}

DialogMessageBox* ShellUIBase::showPopup(const DialogRows& title, const FString& text, int x, int y,
                                         std::optional<DialogBase2::Dlbs> buttons, int delay, bool fCloseX) {
    return m_shell.showPopup(title, text, x, y, std::move(buttons), delay, fCloseX);
}

ShellWorld& ShellUIBase::getWorld() const { return m_shell.getWorld(); }

std::optional<Date> ShellUIBase::getServerTime() const { return m_shell.getServerTime(); }

void ShellUIBase::receivedTownMessage(Message& message) {
    if (m_msgHandler) m_msgHandler->receivedMessage(message);
}

void ShellUIBase::updateFriendCounts() {
    if (!m_bottomBar) return;
    int here = 0, online = 0;
    for (const Ref<Friend>& entry : CacheFriends::myFriends()) {
        const bool fHere = ShellPlayers::isPlayerInRoom(entry->getUserID());
        here += fHere;
        online += fHere || entry->isOnline();  // who hides is seen where he stands
    }
    m_bottomBar->setFriendCounts(here, online);
}

void ShellUIBase::notifyIncentiveBannerComplete(int actionID, int coinAward) {
    if (m_bottomBar) m_bottomBar->incentives->addReward(actionID, coinAward);
}

void ShellUIBase::updateTotems() { m_chat->notifyTotemPayout(); }

void ShellUIBase::hideSaveBanner() {
    IIncentiveBanners* banners = m_bottomBar ? m_bottomBar->incentives->banners() : nullptr;
    if (banners) banners->hideSaveBanner();
}

}  // namespace zantalia
