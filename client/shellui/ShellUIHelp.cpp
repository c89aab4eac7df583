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
    if (!me.isModerator() || !moves_ || moves_->getLiveHelp()) return;
    LiveHelp& help = moves_->addHelperTab();
    for (const char* type : {HelperEvent::HELP, HelperEvent::ENABLE, HelperEvent::DISABLE, HelperEvent::ANSWER,
                             HelperEvent::SKIP, HelperEvent::REPORT}) {
        help.listen(type, this, &ShellUIBase::onHelpEvent);
    }
}

void ShellUIBase::onLiveHelpButton() {
    if (topBar_) topBar_->onClickHelp();
}

void ShellUIBase::showLiveHelpQuestion(int userid, const std::string& question) {
    helpQuestion_ = question;
    if (LiveHelp* help = moves_ ? moves_->getLiveHelp() : nullptr) {
        const Ref<Player> asker = ShellPlayers::getPlayer(userid);
        help->setHelperStatus(userid, asker ? asker->getName() : "", question);
    }
    if (chat_) chat_->logChat(userid, ShellPlayers::useridMe(), question, ChatType::CHAT_GAME);
}

void ShellUIBase::endLiveHelp(int useridHelper, int useridHelpee) {
    if (friends_) {
        friends_->removeHelp(useridHelper);
        friends_->removeHelp(useridHelpee);
    }
    if (ShellPlayers::useridIAmHelping() == useridHelpee) ShellPlayers::setUseridIAmHelping(0);
    if (ShellPlayers::useridHelpingMe() == useridHelper) ShellPlayers::setUseridHelpingMe(0);
}

void ShellUIBase::respondToQuestion(HelperEvent& event) {
    if (IChatModule* window = chatWindow_->module()) window->respondToQuestion(event.userid, helpQuestion_);
}

void ShellUIBase::onHelpEvent(HelperEvent& event) {
    if (!msgHandler_) return;
    const int me = ShellPlayers::useridMe();
    const runtime::EventType type = event.type();
    if (type == HelperEvent::ENABLE || type == HelperEvent::DISABLE) {
        msgHandler_->sendPlayerOfferingHelp(type == HelperEvent::ENABLE);
    } else if (type == HelperEvent::HELP) {
        (void)msgHandler_->sendICanHelp();
    } else if (type == HelperEvent::ANSWER) {
        ShellPlayers::setUseridIAmHelping(event.userid);
        if (Ref<Player> player = ShellPlayers::getPlayer(event.userid)) friends_->addHelpPlayer(*player, false);
        chat_->focus(event.username, event.userid);
        respondToQuestion(event);
    } else if (type == HelperEvent::REPORT) {
        auto report =
            DialogReportUser::Function(this, [this](int userid, const std::string& text, const Kreportcat& category) {
                shell_.reportUser(userid, text, category.value());
            });
        auto dialog = runtime::make<DialogReportUser>(
            event.userid, event.username, report, "Misuse of Live Help: " + helpQuestion_ + "\n");
        dialog->showModal();
        msgHandler_->sendFinishHelp(me, event.userid);
    } else {
        const bool fHelper = type == HelperEvent::SKIP || ShellPlayers::useridIAmHelping() > 0;
        const int helper = fHelper ? me : event.userid, helpee = fHelper ? event.userid : me;
        msgHandler_->sendFinishHelp(helper, helpee, type == HelperEvent::FINISH);
        endLiveHelp(helper, helpee);
    }
}

}  // namespace zantalia
