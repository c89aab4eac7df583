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
int Shell::getNumTokens() const { return ShellPlayers::getMyState().m_vesk; }
std::optional<Date> Shell::getServerTime() const { return m_msgHandler->getServerTime(); }
bool Shell::isGameWrapper() const { return m_world->isGameWrapper(); }

void Shell::reloadProfile(const std::string& tab) {
    if (!m_extras) return;
    if (tab == "friend_benefits") return m_extras->showFriendBenefits();
    if (tab == "clear_avatar") return m_extras->clearProfileAvatar();
    m_extras->forceProfileReload();
    if (!tab.empty()) m_extras->showProfile(0, tab);
}

void Shell::forceAccountCenterReload() {
    if (m_extras) m_extras->forceAccountCenterReload();
}
void Shell::updateInventory() {
    if (m_extras) m_extras->updateInventory();
}
void Shell::enableProfile(bool fOn) {
    if (m_extras) m_extras->enableProfile(fOn);
    updateMiniProfiles();
}

void Shell::updateAlbum() { m_ui->updateAlbum(); }
void Shell::updatePlayer() { m_ui->updatePlayer(getMe().get()); }
void Shell::updateMenuGames() { m_ui->updateLockedGames(); }
void Shell::closeMenus() { m_ui->closeMenus(); }
void Shell::showChatPlayers(bool fShow) { m_ui->showChatPlayers(fShow); }
bool Shell::fChatPlayersHidden() { return m_ui->fChatPlayersHidden(); }
void Shell::filterUserChat(const std::vector<int>& users) { m_ui->filterUserChat(users); }
void Shell::resetChatFilter() { m_ui->resetChatFilter(); }

void Shell::updateStackables() { m_msgHandler->requestStackables(); }
void Shell::requestRoomFull(Long eventID, int placeID, int ownerID, RoomFullFunction callback) {
    m_msgHandler->requestRoomFull(eventID, placeID, ownerID, std::move(callback));
}
void Shell::triggerIntroCharmParty() {
    if (WorldClientInterface* room = m_world->worldInterface()) room->triggerIntroCharmParty();
}
bool Shell::hasInviteFromCrew(int crewID) { return m_crewInviteManager->hasInviteFromCrew(crewID); }

void Shell::sendQuestEvent(const std::string& action, const std::string& details) {
    m_msgHandler->sendQuestEvent(action, details);
}
void Shell::showQuestHint(const std::string& hint) { m_questHint->show(hint); }
void Shell::updateQuestHint() { m_questHint->update(); }

void Shell::changeLocale(const std::string& locale) {
    if (locale.empty() || locale == GlobalStringResources::getLocale()) return m_ui->changeLocale(locale);
    ResourceBundle::setLocale(locale);
    m_locale = locale;
    m_texts = GlobalStringResources::init({}, locale);
    m_texts->listen("complete", this, &Shell::onTexts);
}

void Shell::onTexts() {
    m_texts->removeEventListener("complete", {this, &Shell::onTexts});
    m_ui->changeLocale(m_locale);
}

void Shell::pingServer() {
    m_stats->ping([this] {
        m_msgHandler->sendPing(MsgSource::kSourceShell, {m_stats.get(), [this](int) { m_stats->pinged(); }});
    });
}

bool Shell::doCheat(const std::string& text) { return ShellCheats::doCheat(text); }

}  // namespace zantalia
