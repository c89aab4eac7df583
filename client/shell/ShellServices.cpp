// What modules ask of the shell.
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/ResourceBundle.h"
#include "client/protocol/MsgSource.h"
#include "client/protocol/ShellStats.h"
#include "client/quests/QuestHintDisplay.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellCheats.h"
#include "client/shell/ShellExternalComponents.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellWorld.h"
#include "client/shellui/CrewInviteManager.h"
#include "client/world/WorldClientInterface.h"

namespace zantalia {

Ref<Player> Shell::getMe() const { return ShellPlayers::getMe(); }
int Shell::getNumTokens() const { return ShellPlayers::getMyState().vesk; }
std::optional<Date> Shell::getServerTime() const { return msgHandler_->getServerTime(); }
bool Shell::isGameWrapper() const { return world_->isGameWrapper(); }

// Two of the tabs are really commands and return without a reload. Any other name reloads the
// profile and then opens that tab; an empty one only reloads.
void Shell::reloadProfile(const std::string& tab) {
    if (!extras_) return;
    if (tab == "friend_benefits") return extras_->showFriendBenefits();
    if (tab == "clear_avatar") return extras_->clearProfileAvatar();
    extras_->forceProfileReload();
    if (!tab.empty()) extras_->showProfile(0, tab);
}

void Shell::forceAccountCenterReload() {
    if (extras_) extras_->forceAccountCenterReload();
}
void Shell::updateInventory() {
    if (extras_) extras_->updateInventory();
}
void Shell::enableProfile(bool fOn) {
    if (extras_) extras_->enableProfile(fOn);
    // The cards are brought up to date even without extras.
    updateMiniProfiles();
}

void Shell::updateAlbum() { ui_->updateAlbum(); }
void Shell::updatePlayer() { ui_->updatePlayer(getMe().get()); }
void Shell::updateMenuGames() { ui_->updateLockedGames(); }
void Shell::closeMenus() { ui_->closeMenus(); }
void Shell::showChatPlayers(bool fShow) { ui_->showChatPlayers(fShow); }
bool Shell::fChatPlayersHidden() { return ui_->fChatPlayersHidden(); }
void Shell::filterUserChat(const std::vector<int>& users) { ui_->filterUserChat(users); }
void Shell::resetChatFilter() { ui_->resetChatFilter(); }

void Shell::updateStackables() { msgHandler_->requestStackables(); }
void Shell::requestRoomFull(Long eventID, int placeID, int ownerID, RoomFullFunction callback) {
    msgHandler_->requestRoomFull(eventID, placeID, ownerID, std::move(callback));
}
void Shell::triggerIntroCharmParty() {
    // There may be no room to ask, and then nothing happens.
    if (WorldClientInterface* room = world_->worldInterface()) room->triggerIntroCharmParty();
}
bool Shell::hasInviteFromCrew(int crewID) { return crewInviteManager_->hasInviteFromCrew(crewID); }

void Shell::sendQuestEvent(const std::string& action, const std::string& details) {
    msgHandler_->sendQuestEvent(action, details);
}
void Shell::showQuestHint(const std::string& hint) { questHint_->show(hint); }
void Shell::updateQuestHint() { questHint_->update(); }

// An empty locale or the current one goes to the screen at once. A new one needs its texts first,
// so the screen hears of it only from onTexts, when they have been loaded.
void Shell::changeLocale(const std::string& locale) {
    if (locale.empty() || locale == GlobalStringResources::getLocale()) return ui_->changeLocale(locale);
    ResourceBundle::setLocale(locale);
    // Kept for onTexts, which isn't told the locale.
    locale_ = locale;
    texts_ = GlobalStringResources::init({}, locale);
    texts_->listen("complete", this, &Shell::onTexts);
}

void Shell::onTexts() {
    // One load, one answer: without this a further "complete" from the same texts would change the
    // screen again.
    texts_->removeEventListener("complete", {this, &Shell::onTexts});
    ui_->changeLocale(locale_);
}

void Shell::pingServer() {
    // The stats get the sending as a function and decide about calling it. The reply goes back to
    // them through pinged(), which ends the measurement begun here; the number that comes with the
    // reply isn't used.
    stats_->ping([this] {
        msgHandler_->sendPing(MsgSource::kSourceShell, {stats_.get(), [this](int) { stats_->pinged(); }});
    });
}

bool Shell::doCheat(const std::string& text) { return ShellCheats::doCheat(text); }

}  // namespace zantalia
