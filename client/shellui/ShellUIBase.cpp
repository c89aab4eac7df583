#include "client/shellui/ShellUIBase.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kenv.h"
#include "client/boot/Plat.h"
#include "client/chat/DialogGroupInvite.h"
#include "client/chat/Friends.h"
#include "client/chat/ShellFriendEvent.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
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
static constexpr double kReminderAfter = kMinutes;
static constexpr int kTipWidth = 220;

ShellUIBase::ShellUIBase(Shell& shell)
    : shell_(shell), chatWindow_(make<ChatWindow>()), cards_(make<ShellMiniProfile>(shell)) {
    setName("screen");
    setMeant(*this, Meant::Layers);
    menus_ = make<ShellMenuParent>(shell);
}

ShellUIBase::~ShellUIBase() = default;

// --- life ---

void ShellUIBase::create() {
    msgHandler_ = make<ShellUIMessageHandler>(*this);
    auto toastLayer = addChild(make<Sprite>());
    toastLayer->setName("toasts");
    toastLayer->setMouseEnabled(false);
    toasts_ = make<Toasters>(toastLayer);
    toasts_->setMinPriority(kNoToasts);
    toasterTips_ = make<ToasterTips>(toasts_);
    bottomBar_ = make<SpriteBottomBar>();
    addFriendsButton_ = make<AddFriendsButton>();
    camera_ = make<ShellCamera>(shell_);
    shell_.addChild(camera_);
    ShellToolTips::initialize(stage2d(), kTipWidth);
    QuestHint::register_(QuestHint::kHintCameraShoot, camera_.get());
    QuestHint::register_(QuestHint::kHintCameraSave, camera_.get());
    createFriends();
    CacheFriends::changed().registerObserver({this, &ShellUIBase::updateFriendCounts});
    Purse::changed().registerObserver({this, [this] { updatePlayer(Pcache::playerMe()); }});
    createChat();
    createActionBar();
    chatWindow_->load({this, &ShellUIBase::onChatWindowLoaded});
    addChild(Ref<DisplayObject>(ShellDialogContainer::getInstance()));
    addChild(expanderContainer_);
    addChild(sideBar_);
    addChild(bottomBar_);
    addWorldParts();
    addChild(menus_);
    menus_->listen("added", this, [this](Event& event) {
        if (event.targetAs<DisplayObject>()->parent() == menus_.get()) putMenusInFront(true);
        // What collections bring changes by trades and presents, too.
        if (event.targetAs<CoinsMenu>()) msgHandler_->requestCollections();
    });
    menus_->addEventListener("escape", {this, &ShellUIBase::closeChatInFront}, false, 1);
    createTopBar();
    overRoom_ = make<OverRoom>(*this);
    SpriteHelper::keepTaps(*this, -1);
    ShellWorld& world = getWorld();
    if (!world.getCurrentRoom().empty()) {
        shell_.setCurrentPlace(
            world.getGame(), world.getCurrentRoom(), world.getCurrentRoomOwner(), world.getCurrentRoomDetails());
    }
    toasts_->showToastDelayed(Chance::between(kReminderAfter, 2 * kReminderAfter),
                              {.text = LS("toaster.passwordreminder"), .icon = "WarningIcon"});
    if (world.roomUISettings()) enableUI(world.roomUISettings());
    resize();
    letters_ = TextHelper::legible(0);
    // While he draws its edge, the window has several sizes a frame, and a menu opens with the next one only.
    stageGlobal()->listen("resize", this, [this] { Delayer::nextFrame({this, &ShellUIBase::followWindow}); });
    // All this was told before there was a screen.
    for (const Toast& toast : std::exchange(earlyToasts_, {})) showToast(toast);
    friends_->updateFriends();
    updateGroup();
    updatePlayerState();
    updatePlayersInRoom();
    for (const auto& [userid, text] : std::exchange(earlyWhispers_, {})) {
        const Friend* from = ShellPlayers::getFriend(userid);
        const bool fGone = from && !from->isOnline();  // whoever whispers on the friends bar is online there
        if (fGone || !friends_->whisperChat(userid, text, false)) whisperFromElsewhere(userid, text);
    }
    for (const Ref<GroupInvite>& invite : std::exchange(earlyInvites_, {})) DialogGroupInvite::askFromElsewhere(invite);
}

// The bar waits above the screen: it comes down when the player is there.
void ShellUIBase::createTopBar() {
    const Ref<ShellTopBar> before = topBar_;
    if (before) before->removeFromParent();
    topBar_ = make<ShellTopBar>(shell_, *menus_);
    topBar_->setY(kTopBarHidden);
    topBar_->setWidth(width());
    addChild(topBar_);
    if (before) topBar_->update(before->told());
}

void ShellUIBase::createFriends() {
    friends_ = make<Friends>(kFriendsWidth, SpriteBottomBar::kHeight);
    for (const char* type :
         {ShellFriendEvent::LEAVE_GROUP, ShellFriendEvent::JOIN_GROUP, ShellFriendEvent::NOT_JOIN_GROUP,
          ShellFriendEvent::SAVE_CHARACTER, ShellFriendEvent::UNHIDE, ShellFriendEvent::REFRESH}) {
        friends_->listen(type, this, &ShellUIBase::onFriendsEvent);
    }
    friends_->listen(ShellFriendEvent::SHOW_MINI_PROFILE, this, &ShellUIBase::showCardFor);
    friends_->listen(HelperEvent::FINISH, this, &ShellUIBase::onHelpEvent);
    friends_->onCrewAnswer = {
        this, [this](const CrewInvite& invite, bool fAccept) { shell_.answerCrewInvite(invite.crewID, fAccept); }};
}

void ShellUIBase::createChat() {
    chat_ = make<Chat>(*this, kChatWidth);
    chat_->listen(Chat::ST_EVENT_SEND, this, [this] { sendChat(); });
    chat_->listen("resize", this, &ShellUIBase::updateLayout);
    chat_->listen("rollOver", this, [this] {
        // Whoever comes near with a mouse wants to type, if he does not
        // elsewhere.
        if (Plat::current().fSupportsTouchInput() || SpriteStage2d::focus()) return;
        chat_->focus();
    });
    stage2d()->listen("keyDown", this, &ShellUIBase::onKey);
    chat_->listen(ShellFriendEvent::SHOW_MINI_PROFILE, this, &ShellUIBase::showCardFor);
}

static double movesWidth() { return TextHelper::isOnPhone() ? ShellUIBase::kMovesOnPhones : ShellUIBase::kMovesWidth; }

void ShellUIBase::createActionBar() {
    expanderContainer_ = make<Sprite>();
    expanderContainer_->setName("expander");
    expanderContainer_->setMouseEnabled(false);
    sideBar_ = make<SpriteActionBar>(ShellDialogContainer::getInstance(), expanderContainer_);
    sideBar_->addTab(ArtLibrary::create("Icon_Whisperchat"), {this, &ShellUIBase::onChatHistory},
                     chat_->getChatLogSprite(), LS("shell.chat.history"));
    moves_ = make<Moves>(expanderContainer_, kChatLogWidth, movesWidth(), sideBar_, ArtLibrary::create("Icon_Throw"));
    QuestHint::register_(QuestHint::kHintMoves, moves_.get());
    for (const char* action : {ActionEvent::MOVE, ActionEvent::THROW, ActionEvent::EMOTE, ActionEvent::BUY}) {
        moves_->listen(action, this, &ShellUIBase::onAction);
    }
    // The finger that writes, and then puts the keyboard away, throws nothing.
    bottomBar_->listen("focusIn", this, [this] {
        if (Plat::current().fSupportsTouchInput()) moves_->cancelThrow();
    });
    moves_->listen(Moves::ST_CLOSE_CHAT_MODULE_EVENT, this, [this] { closeChatModuleWindow(); });
    openCloseButton_ = make<OpenCloseButton>(
        Btncontrol::Function(moves_.get(), &Moves::onToggleExpander), Ref<ActionWindow>(&moves_->getExpander()));
    actionWindowShowChatLog(false);
}

void ShellUIBase::destroy() {
    overRoom_.reset();
    removeChildren();
    chatWindow_->unload();
    if (msgHandler_) msgHandler_->close();
    msgHandler_.reset();
    bottomBar_.reset();
    toasterTips_.reset();
    toasts_.reset();
    earlyToasts_.clear();
    earlyWhispers_.clear();
    earlyInvites_.clear();
    topBar_.reset();
    friends_.reset();
    chat_.reset();
    moves_.reset();
}

// --- layout ---

double ShellUIBase::width() const { return stage2d() ? stage2d()->width() : SpriteStage2d::designWidth; }
double ShellUIBase::height() const { return stage2d() ? stage2d()->height() : SpriteStage2d::designHeight; }

void ShellUIBase::resize() {
    setWidth(stage2d()->width());
    setHeight(stage2d()->height());
}

void ShellUIBase::followWindow() {
    const double letters = TextHelper::legible(0);
    if (bottomBar_ && std::exchange(letters_, letters) != letters) fitLetters();
}

void ShellUIBase::fitLetters() {
    bottomBar_->fitLetters();
    sideBar_->fitLetters();
    moves_->fitLetters(movesWidth());
    friends_->fitLetters();
    topBar_->fitLetters();
    const ShellWorld& world = getWorld();
    namePlace(Places::currentPlace(), world.getCurrentRoomOwner(), world.getGame());
    updatePlayerState();
    updateFriendCounts();
    resize();
}

void ShellUIBase::setWidth(double width) {
    if (!bottomBar_) return;
    bottomBar_->setWidth(width);
    topBar_->setWidth(width);
    sideBar_->setX(width - sideBar_->width());
    expanderContainer_->setX(sideBar_->x() - kChatLogWidth);
    ShellDialogContainer::getInstance()->setX(width / 2);
    placeChatWindow();
    updateLayout();
}

void ShellUIBase::setHeight(double height) {
    if (!bottomBar_) return;
    bottomBar_->setY(height - bottomBar_->height());
    sideBar_->setBaseY(bottomBar_->y());
    expanderContainer_->setY(bottomBar_->y());
    // What fills the stage between the usual bars becomes a little lower above a large one.
    const double top = SpriteTopBar::kHeight;
    const double fit = (bottomBar_->y() - top) / (height - SpriteBottomBar::kHeight - top);
    ShellDialogContainer::getInstance()->setScaleY(fit);
    ShellDialogContainer::getInstance()->setY(top + (height / 2 - top) * fit);
    menus_->setScaleY(fit);
    menus_->setY(top - top * fit);
}

void ShellUIBase::updateLayout() {
    if (!bottomBar_) return;
    const Ref<DisplayObject> moves = chat_->width() < kWideChat ? moves_ : nullptr;  // a long line needs their place
    const bool fSmallOnPhone = TextHelper::isOnPhone() && bottomBar_->scaleX() <= 1;
    bottomBar_->layout({liveHelpButton_, addFriendsButton_}, {openCloseButton_, chat_, moves, camera_->getButton()},
                       friends_, fSmallOnPhone ? kLeftOfSmallOnPhones : kLeftOfBar);
}

// --- bars, menus, input ---

void ShellUIBase::showTopBar(bool fShow) {
    if (Props::Shell::fBlockShellToolbars()) fShow = false;
    if (!topBar_ || topBar_->isVisible() == fShow) return;
    if (fShow) {
        addChild(topBar_);
        if (ShellPlayers::getMe()->canUseCamera()) camera_->getButton()->setVisible(true);
        topBar_->show();
        rememberTopBar();
        toasts_->setMinPriority(0);
        updatePlayerState();
    } else {
        menus_->closeAll();
        topBar_->hide();
        toasts_->setMinPriority(1);
        camera_->getButton()->setVisible(false);
    }
    updateLayout();
    Delayer::call(kTopBarGone, {this, [this] {
                                    if (topBar_ && !topBar_->visible() && topBar_->parent() == this) {
                                        removeChild(topBar_);
                                    }
                                }});
}

// Where it is not there by itself, the server keeps that the player has it; his other choices stay.
void ShellUIBase::rememberTopBar() {
    Player* me = Pcache::playerMe();
    if (Kenv::current().fTopBar() || !me || !msgHandler_) return;
    me->uiVisible |= UIFlag::TopBarVisible.mask();
    msgHandler_->setUIVisible(me->uiVisible);
}

void ShellUIBase::closeMenus(bool fKeepGameHidden) {
    if (fKeepGameHidden) menus_->keepGameHidden(true);
    menus_->closeAll();
}

// Of the chat, but below the top bar.
void ShellUIBase::putMenusInFront(bool fFront) {
    const int now = childIndex(menus_.get()), topBar = childIndex(topBar_.get());
    const int front = topBar < 0 ? numChildren() - 1 : topBar - (now < topBar ? 1 : 0);
    setChildIndex(menus_.get(), fFront ? front : childIndex(expanderContainer_.get()));
}

// Escape closes it before the menu on which it has opened.
void ShellUIBase::closeChatInFront(Event& event) {
    IChatModule* chat = chatWindow_->module();
    const bool fInFront = childIndex(bottomBar_.get()) > childIndex(menus_.get());
    if (chat && fInFront && chat->closeChatWindow()) event.stopImmediatePropagation();
}

void ShellUIBase::closeAll() {
    ShellToolTips::hideTip();
    hideMiniProfile();
    closeMenus();
    if (moves_) moves_->closeExpander(false);
}

bool ShellUIBase::isRoomFree() const { return overRoom_ && overRoom_->isRoomFree(); }
bool ShellUIBase::isMenuOpen() { return menus_->numChildren() > 0; }

static const ChatLogStyle& chatLogStyleFor(const RoomUISettings& settings) {
    if (!settings.getChatLogStyle().empty()) return ChatLogStyle::fromName(settings.getChatLogStyle());
    Ref<Place> place = Places::currentPlace();
    if (place && place->isGameWrapper()) return ChatLogStyle::STYLE_SMALL;
    if (place && place->getFixedSize() == 1) return ChatLogStyle::STYLE_HIDE_PLAYERS;
    return ChatLogStyle::STYLE_NORMAL;
}

void ShellUIBase::enableUI(const Ref<RoomUISettings>& settings) {
    if (!bottomBar_) return;
    const bool fNavigation = settings->isNavigationEnabled();
    bottomBar_->setLarge(settings->isLargeBarEnabled());
    if (!settings->isLargeBarEnabled()) putChatAway();  // it would lie on the keys there
    resize();
    camera_->enable(settings->isPhotosEnabled());
    topBar_->enable(fNavigation);
    moves_->enable(settings->isMovesEnabled());
    moves_->enableThrowing(settings->isThrowingEnabled());
    moves_->setMouseChildren(fNavigation);
    if (!fNavigation) toasts_->hide();
    chat_->setMouseChildren(fNavigation);
    const bool fWasFullScreen = chat_->isLogFullScreen();
    chat_->setChatLogStyle(chatLogStyleFor(*settings));
    openCloseButton_->setTouchable(!chat_->isLogFullScreen());
    if (chat_->isLogFullScreen()) {
        moves_->closeExpander(false);
    } else if (fWasFullScreen) {
        actionWindowShowChatLog(false);
    }
    friends_->setMouseChildren(fNavigation);
    if (!fNavigation) return;  // he is still on his way
    if (settings->isLargeBarEnabled()) bringChatBack();
    bottomBar_->incentives->onRoomSeen();
}

// --- the window above the bar ---

void ShellUIBase::actionWindowShowChatLog(bool fOpenNow, double pctOpen) {
    ActionWindow& window = moves_->getExpander();
    window.setContent({});
    chat_->openChatLog(window, *window.getContentContainer());
    if (fOpenNow) moves_->openExpander(pctOpen);
}

// --- notices and boxes ---

bool ShellUIBase::showToast(const Toast& toast) {
    if (toasts_) return toasts_->showToast(toast);
    earlyToasts_.push_back(toast);
    return true;
}

void ShellUIBase::forgetToast(const std::string& link) {
    if (toasts_) toasts_->forget(link);
}

void ShellUIBase::showToasterTip(int index) {
    if (toasterTips_) toasterTips_->show(index);
}

DialogMessageBox* ShellUIBase::showPopup(const DialogRows& title, const FString& text, int x, int y,
                                         std::optional<DialogBase2::Dlbs> buttons, int delay, bool fCloseX) {
    return shell_.showPopup(title, text, x, y, std::move(buttons), delay, fCloseX);
}

ShellWorld& ShellUIBase::getWorld() const { return shell_.getWorld(); }

std::optional<Date> ShellUIBase::getServerTime() const { return shell_.getServerTime(); }

void ShellUIBase::receivedTownMessage(Message& message) {
    if (msgHandler_) msgHandler_->receivedMessage(message);
}

void ShellUIBase::updateFriendCounts() {
    if (!bottomBar_) return;
    int here = 0, online = 0;
    for (const Ref<Friend>& entry : CacheFriends::myFriends()) {
        const bool fHere = ShellPlayers::isPlayerInRoom(entry->getUserID());
        here += fHere;
        online += fHere || entry->isOnline();  // who hides is seen where he stands
    }
    bottomBar_->setFriendCounts(here, online);
}

void ShellUIBase::notifyIncentiveBannerComplete(int actionID, int coinAward) {
    if (bottomBar_) bottomBar_->incentives->addReward(actionID, coinAward);
}

void ShellUIBase::updateTotems() { chat_->notifyTotemPayout(); }

void ShellUIBase::hideSaveBanner() {
    IIncentiveBanners* banners = bottomBar_ ? bottomBar_->incentives->banners() : nullptr;
    if (banners) banners->hideSaveBanner();
}

}  // namespace zantalia
