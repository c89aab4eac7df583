// New players ask, players who know the world answer.
#include "client/chat/Friends.h"
#include "client/menus/LiveHelp.h"
#include "client/menus/Moves.h"
#include "client/menus/ShellTopBar.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellPlayers.h"
#include "client/shellui/ChatWindow.h"
#include "client/shellui/DialogReportUser.h"
#include "client/shellui/ShellUIBase.h"
#include "client/shellui/ShellUIMessageHandler.h"

namespace zantalia {

// Who looks after others gets a tab on which their questions show.
void ShellUIBase::addVolunteersTab(const Player& me) {
    if (!me.isModerator() || !m_moves || m_moves->getLiveHelp()) return;
    LiveHelp& help = m_moves->addHelperTab();
    for (const char* type : {HelperEvent::HELP, HelperEvent::ENABLE, HelperEvent::DISABLE, HelperEvent::ANSWER,
                             HelperEvent::SKIP, HelperEvent::REPORT}) {
        help.listen(type, this, &ShellUIBase::onHelpEvent);
    }
}

void ShellUIBase::onLiveHelpButton() {
    if (m_topBar) m_topBar->onClickHelp();
}

void ShellUIBase::showLiveHelpQuestion(int userid, const std::string& question) {
    m_helpQuestion = question;
    if (LiveHelp* help = m_moves ? m_moves->getLiveHelp() : nullptr) {
        const Ref<Player> asker = ShellPlayers::getPlayer(userid);
        help->setHelperStatus(userid, asker ? asker->getName() : "", question);
    }
    if (m_chat) m_chat->logChat(userid, ShellPlayers::useridMe(), question, ChatType::CHAT_GAME);
}

void ShellUIBase::endLiveHelp(int useridHelper, int useridHelpee) {
    if (m_friends) {
        m_friends->removeHelp(useridHelper);
        m_friends->removeHelp(useridHelpee);
    }
    if (ShellPlayers::useridIAmHelping() == useridHelpee) ShellPlayers::setUseridIAmHelping(0);
    if (ShellPlayers::useridHelpingMe() == useridHelper) ShellPlayers::setUseridHelpingMe(0);
}

void ShellUIBase::respondToQuestion(HelperEvent& event) {
    if (IChatModule* window = m_chatWindow->module()) window->respondToQuestion(event.userid, m_helpQuestion);
}

void ShellUIBase::onHelpEvent(HelperEvent& event) {
    if (!m_msgHandler) return;
    const int me = ShellPlayers::useridMe();
    const runtime::EventType type = event.type();
    if (type == HelperEvent::ENABLE || type == HelperEvent::DISABLE) {
        m_msgHandler->sendPlayerOfferingHelp(type == HelperEvent::ENABLE);
    } else if (type == HelperEvent::HELP) {
        (void)m_msgHandler->sendICanHelp();
    } else if (type == HelperEvent::ANSWER) {
        ShellPlayers::setUseridIAmHelping(event.userid);
        if (Ref<Player> player = ShellPlayers::getPlayer(event.userid)) m_friends->addHelpPlayer(*player, false);
        m_chat->focus(event.username, event.userid);
        respondToQuestion(event);
    } else if (type == HelperEvent::REPORT) {
        auto report =
            DialogReportUser::Function(this, [this](int userid, const std::string& text, const Kreportcat& category) {
                m_shell.reportUser(userid, text, category.value());
            });
        auto dialog = runtime::make<DialogReportUser>(
            event.userid, event.username, report, "Misuse of Live Help: " + m_helpQuestion + "\n");
        dialog->showModal();
        m_msgHandler->sendFinishHelp(me, event.userid);
    } else {
        const bool fHelper = type == HelperEvent::SKIP || ShellPlayers::useridIAmHelping() > 0;
        const int helper = fHelper ? me : event.userid, helpee = fHelper ? event.userid : me;
        m_msgHandler->sendFinishHelp(helper, helpee, type == HelperEvent::FINISH);
        endLiveHelp(helper, helpee);
    }
}

}  // namespace zantalia
