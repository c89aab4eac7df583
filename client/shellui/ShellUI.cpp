#include "client/shellui/ShellUI.h"

#include <limits>

#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/diag/Output.h"
#include "client/menus/Moves.h"
#include "client/menus/NavMenuWithPanels.h"
#include "client/menus/ShellMenuParent.h"
#include "client/menus/ShellTopBar.h"
#include "client/menus/ToasterTips.h"
#include "client/menus/VeskMeter.h"
#include "client/model/Pcache.h"
#include "client/model/UIFlag.h"
#include "client/quests/QuestHint.h"
#include "client/rooms/RoomUISettings.h"
#include "client/shell/Places.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellDialogs.h"
#include "client/shell/ShellExternalComponents.h"
#include "client/shell/ShellMenus.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellWorld.h"
#include "client/shellui/IncentiveStand.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/shellui/SpriteBottomBar.h"
#include "client/ui/SpriteModal.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldClientInterface.h"

namespace zantalia {

[[maybe_unused]] static const auto kEntered =
    ShellScreen::maker = [](Shell& shell) -> Ref<ShellScreen> { return runtime::make<ShellUI>(shell); };

const ActionItem::Ids ShellUI::kThrowItemIDs = {
    2027000, 2027001, 2027002, 2027003, 2026499, 2026500, 2026723, 26142,   26143,  26144,
    26145,   26146,   26147,   26148,   2026501, 2026502, 2027118, 2027119, 2027120};

ShellUI::ShellUI(Shell& shell) : ShellUIBase(shell) { ActionItem::kThrowItemIDs = kThrowItemIDs; }
ShellUI::~ShellUI() = default;

void ShellUI::destroy() {
    ShellUIBase::destroy();
    veskMeter_.reset();
    ownMenus_.clear();
    toasterUpsells_.reset();
}

// --- prize tokens ---

static constexpr double kMeterX = 5, kMeterAboveBottom = 78;
static constexpr int kStandLeft = 740, kStandRight = 970;  // beside the prize wheel
static constexpr int kEnoughToSpend = 20;
static constexpr const char* kDanceGame = "dance_game";

void ShellUI::addWorldParts() {
    veskMeter_ = addChild(runtime::make<VeskMeter>());
    veskMeter_->setX(kMeterX);
    veskMeter_->listen(VeskMeter::PRIZE_WHEEL, this, &ShellUI::onPrizeWheel);
    QuestHint::register_(QuestHint::kHintVeskmeter, veskMeter_.get(), runtime::Point{20, 20});
    ShellDialogContainer::getInstance()->listen("removed", this, [this](runtime::Event& event) {
        auto dialog = event.targetAs<DisplayObject>();
        if (!dialog || dialog->parent() != ShellDialogContainer::getInstance()) return;
        if (enablePrizePrompt_ && veskMeter_) veskMeter_->enablePrizePrompt();
    });
}

runtime::DisplayObject* ShellUI::meter() const { return veskMeter_.get(); }

void ShellUI::onPrizeWheel() {
    ShellExternalComponents* extras = shell_.getExtras();
    if (!extras) return;
    if (extras->isShowingPrizeWheel()) return extras->hidePrizeWheel();
    extras->showPrizeWheel();
    if (!shell_.isGameWrapper()) getWorld().putCharacterAt(kStandLeft, kStandRight);
}

void ShellUI::fitLetters() {
    veskMeter_->fitLetters();
    ShellUIBase::fitLetters();
}

void ShellUI::setHeight(double height) {
    ShellUIBase::setHeight(height);
    placeMeter();
}

// It sticks out of the bar, except where a room needs the corner.
void ShellUI::placeMeter() {
    if (!veskMeter_) return;
    const double least = Plat::current().fSupportsTouchInput() ? 0.81 : 0;  // its number has to be read
    const double scale = enablePrizePrompt_ ? 1 : std::max(least, bottomBar_->height() / kMeterAboveBottom);
    const double middle = kMeterX + veskMeter_->width() / 2;
    veskMeter_->setScale(scale);
    veskMeter_->setPosition(middle - veskMeter_->width() / 2 * scale, height() - kMeterAboveBottom * scale);
}

void ShellUI::closeAll() {
    ShellUIBase::closeAll();
    if (veskMeter_) veskMeter_->disablePrizePrompt();
}

void ShellUI::enableUI(const Ref<RoomUISettings>& settings) {
    ShellUIBase::enableUI(settings);
    enablePrizePrompt_ = settings->isVeskMeterPromptEnabled();
    if (!veskMeter_) return;
    if (settings->isNavigationEnabled()) placeMeter();
    veskMeter_->setTouchable(settings->isNavigationEnabled());
    if (enablePrizePrompt_) {
        veskMeter_->enablePrizePrompt();
    } else {
        veskMeter_->disablePrizePrompt();
    }
}

// --- news ---

bool ShellUI::mayShowTopBar(const std::string& room) const {
    const Player* me = Pcache::playerMe();
    return Kenv::current().fTopBar() || (me && UIFlag::TopBarVisible.fEnabledForPlayer(*me)) || room != kDanceGame;
}

bool ShellUI::isNavigationEnabled() {
    const Player* me = Pcache::playerMe();
    return !Kenv::current().fIsFacebookEnv() || getWorld().getCurrentRoom() != kDanceGame ||
           (me && UIFlag::TopBarVisible.fEnabledForPlayer(*me));
}

void ShellUI::updatePlayer(Player* player) {
    ShellUIBase::updatePlayer(player);
    if (!player || !player->isMe() || !veskMeter_) return;
    veskMeter_->setTokensNeededToLevelUp(int(player->getExpToNextLevel() / 10));
    if (mayShowTopBar(getWorld().getCurrentRoom())) showTopBar(true);
    // Nothing is praised that cannot be had here.
    const bool fSells = Plat::current().fSupportsResidencyPurchase() && ShellDialogs::find("payment");
    if (!toasterUpsells_ && !player->isGuest && !player->isMember && topBar_->isVisible() && fSells) {
        toasterUpsells_ = runtime::make<ToasterUpsells>(toasts_);
    }
}

void ShellUI::updatePlace(const Ref<Place>& place, int owner, const std::string& game) {
    ShellUIBase::updatePlace(place, owner, game);
    if (place && topBar_ && mayShowTopBar(place->getName())) showTopBar(true);
}

void ShellUI::updatePlayerState() {
    ShellUIBase::updatePlayerState();
    if (!veskMeter_) return;
    PlayerState& state = ShellPlayers::getMyState();
    veskMeter_->setVeskTokens(state.vesk, true);
    veskMeter_->setVeskBoost(state.boost);
    veskMeter_->setVeskLevel(state.veskPercent / 100.0);
    topBar_->setVeskBoost(state.boost);
    topBar_->setRezuriCoinsPerDay(state.rezuriDailyIncome);
    const bool fWheel = shell_.getExtras() && shell_.getExtras()->isPrizeWheelLoaded();
    if (state.vesk == 0 && state.fVeskTold) {
        showToasterTip(ToasterTips::kTipLowVesk);
    } else if (state.vesk > kEnoughToSpend && !fWheel) {
        showToasterTip(ToasterTips::kTipSpendVesk);
    }
    if (state.veskPercent == 100) state.veskPercent = 0;  // a full meter shows once
}

// --- menus ---

// Whatever a menu leads to may come later than the menu bar.
void ShellUI::sayNotReady() { showPopup(LS("shell.notready.title"), LS("shell.notready.text")); }

void ShellUI::openMenu(const std::string& key, const std::string& submenu) {
    if (key == "directory") return openMenu("condo", submenu);
    if (key == "buy_food" && !ShellMenus::fReady(key)) {
        shell_.showPopup(LS("shell.nofood.title"), LS("shell.nofood"));
    } else if (ShellMenus::find(key)) {
        openOwnMenu(key, submenu);
    } else if (key == "throwables") {
        if (moves_ && ShellPlayers::getMe()->canThrow()) moves_->openThrow();
    } else if (key == "gems" && topBar_) {
        topBar_->showGemCentral();
    } else if (key == "coin" && !Kworld::current().fDazmora()) {
        showPopup(LS("poker.getCoins.title"), LS("poker.getCoins.text"));
    } else if (key.starts_with("coin") && topBar_) {         // "coin" from games, "coin_default" from shops
        if (key == "coin_default") SpriteModal::closeAll();  // the shop's window would lie over it
        topBar_->showCoins();
    } else {
        Output::trace("invalid menu " + key);
    }
}

void ShellUI::openOwnMenu(const std::string& key, const std::string& submenu) {
    constexpr double kDialogsAbove = 5;
    const ShellMenus::Menu& entry = *ShellMenus::find(key);
    if (!ShellMenus::fReady(key)) return sayNotReady();
    if (entry.fMayOpen && !entry.fMayOpen(shell_)) return;
    Ref<NavMenu>& menu = ownMenus_[key];
    if (!menu || (!menu->stage() && (entry.fMadeAnew || menu->isOutgrown()))) menu = entry.make(shell_);
    if (!menu) return;
    forgetToast("menu/" + key);
    if (!submenu.empty()) menu->showSubmenu(submenu);
    if (!entry.fInDialogs) return menus_->openMenu(menu);
    if (menu->stage()) return;
    menu->open();
    ShellDialogContainer::getInstance()->addChildCentered(menu);
    menu->setY(menu->y() - kDialogsAbove);
}

void ShellUI::choosePlace(const Ref<Place>& place) {
    if (!place || place->getName().empty()) return;
    if (place->getName() == "gamesmenu") return openMenu("games");
    if (place->getName() == "contests") return openMenu("contest");
    if (place->hasMenu()) {
        openPlaceMenu(*place);
    } else {
        shell_.gotoPlace({.room = place->getName(),
                          .game = place->getGame(),
                          .details = place->getDetails(),
                          .from = place->getFrom()});
    }
    menus_->keepGameHidden(true);
}

// A place with a menu of its own shows it in the room, until the next tap on the bars.
void ShellUI::openPlaceMenu(const Place& place) {
    const std::string address = Interface::imagePathOffset() + place.getMenuURL();
    if (!ComponentFactory::isRegistered(address)) return sayNotReady();
    ComponentFactory::createComponent(
        address, nullptr,
        {this, [this](const Ref<DisplayObject>& menu) {
             WorldClientInterface* room = getWorld().worldInterface();
             if (!room) return;
             constexpr int kAboveAll = std::numeric_limits<int>::max();
             placeMenu_ = room->addItemToRoomXY(
                 menu, int((width() - menu->width()) / 2), int((height() - menu->height()) / 2), 0, kAboveAll);
             listen("click", this, &ShellUI::closePlaceMenu);
         }});
}

void ShellUI::closePlaceMenu() {
    removeEventListener("click", {this, &ShellUI::closePlaceMenu});
    if (auto menu = std::exchange(placeMenu_, nullptr)) menu->removeFromParent();
}

void ShellUI::updatePlacesMenu() {
    for (const auto& [key, menu] : ownMenus_) {
        if (auto panels = as<NavMenuWithPanels>(menu)) panels->update();
    }
}

void ShellUI::showChatPlayers(bool fShow) {
    if (chat_) chat_->showPlayers(fShow);
}
bool ShellUI::fChatPlayersHidden() { return !chat_ || chat_->fPlayersHidden(); }

}  // namespace zantalia
