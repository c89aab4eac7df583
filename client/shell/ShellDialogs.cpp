// Dialogs, boxes, notices and players' cards.
#include "client/shell/ShellDialogs.h"

#include <map>
#include <ranges>

#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/diag/Output.h"
#include "client/model/OpenQuestions.h"
#include "client/model/Pcache.h"
#include "client/protocol/ShellStats.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellSettings.h"
#include "client/shell/ShellWorld.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/shellui/ShellMessageBox.h"
#include "client/signin/DialogEmailVerify.h"

namespace zantalia {

using namespace runtime;

static std::map<std::string, ShellDialogs::Maker>& dialogMakers() {
    static std::map<std::string, ShellDialogs::Maker> makers;
    return makers;
}

void ShellDialogs::add(const std::string& type, Maker maker) { dialogMakers()[type] = maker; }

ShellDialogs::Maker ShellDialogs::find(const std::string& type) {
    auto found = dialogMakers().find(type);
    return found == dialogMakers().end() ? nullptr : found->second;
}

std::vector<std::string> ShellDialogs::names() {
    const auto names = std::views::keys(dialogMakers());
    return {names.begin(), names.end()};
}

// --- by name ---

// Guests have nothing to pay with: they first save who they are.
static bool isBarredForGuests(const std::string& type) {
    if (type == "buygems") return !Kworld::current().fDazmora();
    for (const char* barred : {"payment", "upsell", "scratchcard", "BeachUpsell", "mobilePayment", "ipadPromo"}) {
        if (type == barred) return true;
    }
    return false;
}

static std::string dialogFor(std::string type, const Player& me) {
    if (type == "paymentUpsell") type = ShellSettings::getInstance()->usePaymentDialog() ? "payment" : "upsell";
    if (me.isGuest && isBarredForGuests(type)) return "save";
    bool fBuys = type == "payment" || type == "buygems";
    if (fBuys && Kenv::current() == Kenv::Caddelow && !me.isMember) return "caddelowUpsell";
    // A place without an upsell of its own has the general one.
    return type.ends_with("Upsell") && !ShellDialogs::find(type) ? "upsell" : type;
}

static bool isSoldByStore(const std::string& type) {
    return (type == "payment" || type == "buygems" || type == "devuzavi") && Plat::current().fSupportsAppStorePayment();
}

// That dialog may be open, and about somebody else.
static bool isAboutAnother(const std::string& type, int userid) {
    static auto& openedFor = *new std::map<std::string, int>;
    return userid && std::exchange(openedFor[type], userid) != userid;
}

// Without the banner that tells what is awaited: it takes no taps, and comes and goes by itself.
static std::vector<DisplayObject*> windowsOverAll() {
    std::vector<DisplayObject*> windows;
    for (const Ref<DisplayObject>& child : stage2d()->children()) {
        auto* group = dynamic_cast<const Container*>(child.get());
        if (child->mouseEnabled() || (group && group->mouseChildren())) windows.push_back(child.get());
    }
    return windows;
}

void Shell::showDialog(const std::string& wanted, int userid) {
    if (!Pcache::playerMe()) return Pcache::waitForPlayerMe({this, [=, this] { showDialog(wanted, userid); }});
    std::string type = dialogFor(wanted, *getMe());
    ui_->forgetToast("dialog/" + type);
    if (!isAboutAnother(type, userid) && bringDialogToFront(type)) return;
    if (type == "whatsnew") msgHandler_->getNumEvents(50);
    const std::size_t before = windowsOverAll().size();
    if (isSoldByStore(type)) {
        stage2d()->dispatchEvent(Event("showIAP"));
    } else if (ShellDialogs::Maker maker = ShellDialogs::find(type)) {
        Ref<DisplayObject> dialog = maker(*this, userid);
        // Some dialogs show themselves and don't say what; they are found again all the same.
        if (const auto now = windowsOverAll(); !dialog && now.size() > before) dialog = Ref<DisplayObject>(now.back());
        if (dialog) {
            dialog->setName("shell." + type);
            if (!dialog->parent()) ShellDialogContainer::getInstance()->addChildCentered(dialog);
        }
    } else {
        Output::trace("Error: invalid dialog type " + type);
    }
    ui_->closeMenus(true);
}

DisplayObject* Shell::bringDialogToFront(const std::string& type) {
    for (Container* layer : {stage2d(), static_cast<Container*>(ShellDialogContainer::getInstance())}) {
        DisplayObject* dialog = layer ? layer->childByName("shell." + type) : nullptr;
        if (!dialog) continue;
        layer->setChildIndex(dialog, layer->numChildren() - 1);
        return dialog;
    }
    return nullptr;
}

// --- boxes and notices ---

DialogMessageBox* Shell::showPopup(const DialogRows& title, const FString& message, int x, int y,
                                   std::optional<DialogBase2::Dlbs> buttons, int delay, bool fCloseBox) {
    return msgBox_->showHtml(
        title, message, {.x = x, .y = y, .buttons = std::move(buttons), .delay = delay, .fCloseX = fCloseBox});
}

bool Shell::showToasterMessage(const Toast& toast) { return ui_->showToast(toast); }

void Shell::clearAll() {
    msgBox_->dismiss();
    if (!ShellDialogContainer::getInstance()->fClearing()) ShellDialogContainer::getInstance()->clear();
    showGame(false);
    ui_->closeMenus();
}

// --- the game of a game room ---

void Shell::showGame(bool fShow) {
    if (!fShow || world_->isGameWrapper()) world_->showGame(fShow);
}

bool Shell::shouldHideGame() const {
    const ShellDialogContainer* dialogs = ShellDialogContainer::getInstance();  // gone after signing out
    return (dialogs && dialogs->numChildren() > 0) || ui_->isMenuOpen();
}

void Shell::hideGameUntilDialogRemoved(DisplayObject* dialog) {
    world_->showGame(false);
    hidGameForDialog = true;
    dialog->listen("removedFromStage", this, &Shell::onModalRemoved);
}

void Shell::onModalRemoved(Event& event) {
    event.targetAs<DisplayObject>()->removeEventListener("removedFromStage", {this, &Shell::onModalRemoved});
    hidGameForDialog = false;
    if (ShellDialogContainer::getInstance() && !shouldHideGame()) showGame(true);
}

// --- cards ---

MiniProfile* Shell::showMiniProfile(int userid, const MiniProfileAt& at) {
    Ref<Player> player = ShellPlayers::getPlayerOrFriend(userid);
    if (!player) return nullptr;
    Pcache::ensurePlayer({userid}, nullptr, true);
    stats_->setMiniProfileStartTime(ShellStats::now());
    return ui_->showMiniProfile(*player, at);
}

void Shell::openMiniProfile(int userid, int x, int y) { showMiniProfile(userid, {.x = x, .y = y, .fPublicTab = true}); }

void Shell::updateMiniProfiles(Player* player, PlayerLocation* location) { ui_->updateMiniProfiles(player, location); }

void Shell::hideMiniProfile() {
    ui_->hideMiniProfile();
    msgBox_->closeRead();
}

// --- blocks and reports ---

bool Shell::isUserBlocked(int userid) { return ShellPlayers::isBlocked(userid); }

bool Shell::isUserBlockingMe(int userid) const { return ShellPlayers::isPlayerBlockingMe(userid); }

// The list changes before the server is told: what goes out comes by here again.
void Shell::blockUser(int userid, bool fBlock, bool) {
    if (fBlock) {
        OpenQuestions::blocked(userid);
        OpenQuestions::over(OpenQuestions::Whisper, userid);
    }
    if (userid != userID_ && isUserBlocked(userid) != fBlock) ShellPlayers::blockPlayer(userid, fBlock);
}

void Shell::updateUserBlockingMe(int userid, bool fBlock) {
    if (userid == userID_) return;
    if (fBlock) OpenQuestions::blocked(userid);
    ShellPlayers::setPlayerBlockingMe(userid, fBlock);
    if (fBlock && userid == world_->getCurrentRoomOwner()) gotoPlace({.room = ShellSettings::defaultRoom()});
}

void Shell::reportUser(int userid, const std::string& text, std::optional<int> category) {
    constexpr std::size_t kFieldHolds = 65535;
    std::string report = text + " \r\nCHATLOG: ", log = ui_->getChatLog();
    const std::size_t room = kFieldHolds - std::min(kFieldHolds, report.size());
    // Of a long evening, the newest lines.
    if (log.size() > room) log.erase(0, std::min(log.size(), log.find('\n', log.size() - room)) + 1);
    msgHandler_->reportUser(userid, report + log, category);
}

void Shell::onBlockPlayerAction(const std::string& action, int userid, const std::string& text,
                                std::optional<int> category) {
    const auto tell = [&](const char* key) {
        showToasterMessage({.text = LS(key, ShellPlayers::getPlayerName(userid)), .icon = "Icon_Block"});
    };
    if (action == "unfriend") {
        msgHandler_->dropFriend(userid);
    } else if (action == "block") {
        blockUser(userid, !isUserBlocked(userid));
        tell(isUserBlocked(userid) ? "toaster.blocked" : "toaster.unblocked");
    } else if (action == "disconnect") {
        msgHandler_->sendForceDisconnect(userid);
    } else if (action == "report") {
        reportUser(userid, text, category);
    } else if (action == "flag" && getMe()->isGuest) {
        showPopup(LS("shell.signUp.title"), LS("shell.signUp.flag"));
    } else if (action == "flag" && !ShellPlayers::isPlayerInRoom(userid)) {
        tell("toaster.flag_gone");
    } else if (action == "flag") {
        if (!msgHandler_->sendBootFlagRequest(userid)) return;
        tell(world_->getCurrentRoomOwner() == userID_ ? "toaster.sentout" : "toaster.flagged");
        if (getMe()->isModerator()) reportUser(userid, "Automatic report sent with flag");
    }
}

// --- whispers ---

bool Shell::checkWhisperChatPermission(int userid, bool fCheckRecipient) {
    std::string name = ShellPlayers::getPlayerName(userid);
    if (name.empty()) return false;
    if (userid == ShellPlayers::useridHelpingMe() || userid == ShellPlayers::useridIAmHelping()) return true;
    bool fZantalia = Kworld::current().fZantalia();
    if (fZantalia && !getMe()->isEmailVerified()) {
        showEmailVerifyPopup();
        return false;
    }
    if (isUserBlocked(userid) || isUserBlockingMe(userid)) {
        showPopup(LS("shell.whisper01"), LS("shell.blocked", name));
        return false;
    }
    Ref<Player> player = ShellPlayers::getPlayer(userid);
    if (fCheckRecipient && fZantalia && player && !player->isEmailVerified()) {
        showPopup(LS("shell.whisper03", name), LS("shell.whisper04", name));
    }
    return true;
}

void Shell::showEmailVerifyPopup() {
    msgBox_->close();
    msgBox_->put(make<DialogEmailVerify>(getMe()->isYoung()));
}

}  // namespace zantalia
