// The way of every line, out and in.
#include "client/boot/Future.h"
#include "client/chat/ChatFilter.h"
#include "client/chat/DialogGroupInvite.h"
#include "client/chat/FontSettings.h"
#include "client/chat/Friends.h"
#include "client/chat/ShellFriendEvent.h"
#include "client/chat/WorldChatBubble.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/diag/Output.h"
#include "client/menus/Moves.h"
#include "client/model/CacheFriends.h"
#include "client/model/Pcache.h"
#include "client/shell/Shell.h"
#include "client/shell/ShellExternalComponents.h"
#include "client/shell/ShellMessageHandler.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellResources.h"
#include "client/shell/ShellSettings.h"
#include "client/shell/ShellWorld.h"
#include "client/shellui/BarButtons.h"
#include "client/shellui/ChatWindow.h"
#include "client/shellui/MiniProfile.h"
#include "client/shellui/ShellDialogContainer.h"
#include "client/shellui/ShellMessageBox.h"
#include "client/shellui/ShellSaveCharacter.h"
#include "client/shellui/ShellUIBase.h"
#include "client/shellui/ShellUIMessageHandler.h"
#include "client/shellui/SpriteBottomBar.h"
#include "client/ui/Kpopnotify.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/world/WorldClientInterface.h"

namespace zantalia {

using namespace runtime;

static constexpr double kAtEdge = 4;

// --- out ---

void ShellUIBase::sendChat(const OutgoingChat& from) {
    if (!m_chat) return;
    std::string line = from.text.empty() ? m_chat->getUnfilteredChatText() : from.text;
    m_shell.doCheat(line);
    if (m_shell.getMe()->isGuest && !Future::fEnabled()) return offerSignUp();
    line = m_chat->getChatText(true);
    if (!from.text.empty()) line = from.text;
    if (!line.empty()) sendLine(line, from);
}

void ShellUIBase::offerSignUp() {
    auto signUp = make<Dlb>(LS("shell.signUp"), Dlb::Function([](EventDlbClick&) { ShellSaveCharacter::save(); }));
    showPopup(LS("shell.signUp.title"), LS("shell.signUp.chatmsg"), 0, 0,
              DialogBase2::Dlbs{signUp, DialogBase2::createDlbNegative(LS("profile.button.close"))});
}

void ShellUIBase::sendLine(const std::string& line, const OutgoingChat& from) {
    if (from.fIsGroupMessage) {
        return m_msgHandler->sendGroupChat(ChatFilter::removeRecipientName(line), false, from.fWhisperChatOpen);
    }
    if (sendWhisper(line, from)) return;
    askForEmail();
    m_msgHandler->sendChat(line, m_chat->getChatTextFormat());
}

// False for a line that is for everybody.
bool ShellUIBase::sendWhisper(const std::string& line, const OutgoingChat& from) {
    std::optional<std::string> name = ChatFilter::extractRecipientName(line);
    int to = from.useridTo ? from.useridTo : from.text.empty() ? m_chat->useridTo() : 0;
    if (!to && name) to = ShellPlayers::getUserIDFromName(*name);
    if (to <= 0) return false;
    const bool fHelp = to == ShellPlayers::useridIAmHelping() || to == ShellPlayers::useridHelpingMe();
    if (!fHelp) {
        if (!m_shell.checkWhisperChatPermission(to)) return true;
        askForEmail();
    }
    m_shell.getDialogMessageBoxContainer().closeNotice();
    m_msgHandler->sendWhisperChat(to, ChatFilter::removeRecipientName(line), fHelp, from.fWhisperChatOpen);
    if (m_friends) m_friends->hasAnswered(to, from.fWhisperChatOpen);
    WorldChatBubble::hasAnswered(to, from.fWhisperChatOpen);
    return true;
}

// Between two rooms nobody does, whatever the last list says.
bool ShellUIBase::standsInRoom(int userid) const {
    const WorldClientInterface* room = getWorld().worldInterface();
    return room && userid > 0 && room->getCharacter(userid);
}

void ShellUIBase::askForEmail() {
    if (!m_chat->shouldShowEmailVerify()) return;
    m_shell.showEmailVerifyPopup();
    m_chat->hasShownEmailVerify();
}

// --- in ---

void ShellUIBase::logChat(const ChatLine& line) {
    if (!m_chat) return;
    const ChatType* type = ChatType::fromValue(line.kind);
    m_chat->logChat(
        line.from, line.to, line.text, type ? *type : ChatType::CHAT_NORMAL, line.category, nullptr, line.format);
}

std::string ShellUIBase::getChatLog() { return m_chat ? m_chat->getChatLog() : ""; }

bool ShellUIBase::displayWhisperChat(int userid, const std::string& text, bool fHelp) {
    if (!m_friends) {
        m_earlyWhispers.emplace_back(userid, text);
        return true;
    }
    OpenQuestions::over(OpenQuestions::Answer, fHelp ? 0 : userid);
    ShellResources::playSound(ShellSettings::kSoundWhisper);
    if (!fHelp || userid == ShellPlayers::useridIAmHelping() || m_friends->isHelping(userid)) {
        const bool fShown = m_friends->whisperChat(userid, text, fHelp);
        if (!fShown && !standsInRoom(userid)) whisperFromElsewhere(userid, text);
        return fShown;
    }
    // A helper has taken the player's question.
    ShellPlayers::setUseridHelpingMe(userid);
    if (m_friends->isInGroup(userid)) return m_friends->whisperChat(userid, text, fHelp);  // stands there already
    ShellPlayers::ensurePlayer(userid, {this, [this, userid, text](ParamsGetPlayerInfo* params) {
                                            if (!params || !m_friends) return;
                                            m_friends->addHelpPlayer(*params->player(), true);
                                            m_friends->whisperChat(userid, text, true);
                                        }});
    return true;
}

void ShellUIBase::whisperFromElsewhere(int userid, const std::string& text) {
    const Pcache::Function show(this, [this, userid, text](ParamsGetPlayerInfo* params) {
        const Player* player = params ? params->getPlayer(userid) : nullptr;
        if (player && m_friends) m_friends->whisperFromElsewhere(userid, player->getName(), text);
    });
    // Guests only listen: he has a name by now.
    const Ref<Player> known = ShellPlayers::getPlayer(userid);
    known && known->isGuest ? Pcache::ensurePlayer({userid}, show, true) : ShellPlayers::ensurePlayer(userid, show);
}

bool ShellUIBase::displayGroupInvite(const Ref<GroupInvite>& invite) {
    if (!m_friends) return m_earlyInvites.push_back(invite), true;
    CacheFriends::setOnline(invite->userid, true);
    OpenQuestions::over(OpenQuestions::Group, invite->userid);  // he asks once more, or from elsewhere
    if (m_friends->groupRequest(invite)) return true;
    if (!invite->fElsewhere && standsInRoom(invite->userid)) return false;  // it stands over his head
    ShellPlayers::ensurePlayer(invite->userid, {this, [this, invite](ParamsGetPlayerInfo* params) {
                                                    if (params && params->player()) askIntoGroup(invite);
                                                }});
    return true;
}

void ShellUIBase::askIntoGroup(const Ref<GroupInvite>& invite) {
    const auto answer = [this, invite](bool fYes) {
        return Dlb::Function(this, [this, invite, fYes](EventDlbClick&) { answerGroupInvite(invite, fYes); });
    };
    ShellMessageBox& boxes = m_shell.getDialogMessageBoxContainer();
    DialogMessageBox* box = boxes.show(
        LS("shell.group.title"), DialogGroupInvite::questionOf(*invite, ShellPlayers::getPlayerName(invite->userid)),
        {.buttons = DialogBase2::Dlbs{DialogBase2::createDlbYes(answer(true)), DialogBase2::createDlbNo(answer(false))},
         .fStays = true});
    boxes.belongsTo(OpenQuestions::Group, invite->userid, *box);
}

// A "Yes" that can't go out now isn't lost: he is asked once more.
void ShellUIBase::answerGroupInvite(const Ref<GroupInvite>& invite, bool fYes) {
    if (m_shell.getMessageHandler().replyToInvite(*invite, fYes)) return;
    Delayer::nextFrame({this, [this, invite] { displayGroupInvite(invite); }});
}

bool ShellUIBase::displayCrewInvite(int inviter, int crew, const std::string& crewName) {
    if (!m_friends) return false;
    CacheFriends::setOnline(inviter, true);
    return m_friends->crewInvite({.inviter = inviter, .crewID = crew, .crewName = crewName});
}

void ShellUIBase::replyToWhisperChat(int userid) {
    if (userid <= 0 || !m_friends) return;
    m_friends->dismissChatBubble(userid);
    std::string name = ShellPlayers::getPlayerName(userid);
    if (name.empty()) return;
    m_chat->focus(name, userid);
    whisperChatTo(userid);
}

void ShellUIBase::filterUserChat(const std::vector<int>& users) {
    if (m_chat) m_chat->updateLayout(users);
}

void ShellUIBase::resetChatFilter() {
    if (m_chat) m_chat->resetChatFilter();
}

// --- friends bar and cards ---

void ShellUIBase::onFriendsEvent(ShellFriendEvent& event) {
    const EventType type = event.type();
    if (type == ShellFriendEvent::LEAVE_GROUP) {
        m_msgHandler->leaveGroup();
        ShellPlayers::setGroup({});
        updateGroup();
    } else if (type == ShellFriendEvent::JOIN_GROUP || type == ShellFriendEvent::NOT_JOIN_GROUP) {
        answerGroupInvite(event.m_groupInvite, type == ShellFriendEvent::JOIN_GROUP);
    } else if (type == ShellFriendEvent::SAVE_CHARACTER) {
        ShellSaveCharacter::save();
    } else if (type == ShellFriendEvent::UNHIDE) {
        if (Player* me = Pcache::playerMe()) me->clearFlag(Player::kFlagbitHideFriends);
        m_msgHandler->setPropertyFlag(Player::kFlagbitHideFriends, false);
        if (m_shell.getExtras()) m_shell.getExtras()->updateSettings();
    } else if (type == ShellFriendEvent::REFRESH) {
        m_bottomBar->setFriendsWidth(m_friends->widthOfAll());
        if (m_chatWindow->module()) m_chatWindow->module()->refreshGroup(m_friends->getGroupIds());
    }
}

// Whichever bar asked puts the card in its place.
void ShellUIBase::showCardFor(Event& event) {
    int userid = static_cast<ShellFriendEvent&>(event).m_userID;
    Ref<EventDispatcher> bar(event.target());
    MiniProfile* card = m_shell.showMiniProfile(userid, {.fFriendsBar = true});
    if (!card) return;
    if (bar == m_friends) m_friends->setMiniProfile(Ref<MiniProfile>(card));
    if (bar == m_chat) m_chat->setMiniProfile(*card);
}

void ShellUIBase::openCardBesideChatWindow(EventOpenWindowFromChat& event) {
    constexpr double kRoomBelow = 28, kLeast = 10;
    const double lowest = TextHelper::isOnPhone() ? m_bottomBar->y() - kAtEdge : height() - kRoomBelow;
    MiniProfile* card = m_shell.showMiniProfile(
        event.userid, {.x = int(event.dx), .y = int(event.dy), .fFriendsBar = true, .fPublicTab = event.fromPublic});
    if (!card) return;
    double x = card->x() - card->width();
    if (m_chatWindow->module()->fCompressedView()) x += m_chatWindow->display()->width();
    card->setPosition(std::max(x, kLeast), std::min(card->y(), lowest - card->height()));
}

// --- chat window ---

void ShellUIBase::onChatWindowLoaded() {
    IChatModule& module = *m_chatWindow->module();
    const Ref<DisplayObject>& display = m_chatWindow->display();
    module.setFontSettings(&m_chat->fontSettings());
    placeChatWindow();
    m_bottomBar->mcBackground->addChild(display);
    display->listen("resize", this, &ShellUIBase::placeChatWindow);
    hideLegacyControl();
    display->listen(EventChatModuleMessage::ST_CHAT_MESSAGE, this, [this](EventChatModuleMessage& line) {
        sendChat({line.stMessage, line.useridTo, line.fWhisperChatOpen, line.fIsGroupMessage});
    });
    display->listen(EventOpenWindowFromChat::ST_OPEN_CHAT_SETTINGS, this, [this] {
        m_chat->onClickFontSettings(*SpriteHelper::getByName(m_chatWindow->display().get(), "textEditButton"));
    });
    display->listen(EventOpenWindowFromChat::ST_OPEN_MINIPROFILE, this, &ShellUIBase::openCardBesideChatWindow);
    display->listen(EventDismissChatBubble::ST_DISMISSED_CHAT_BUBBLE, this, [this](EventDismissChatBubble& event) {
        m_friends->hideNotificationBubbleForChatModule(event.userid);
    });
    display->listen(EventChatWindowToggle::ST_CHAT_WINDOW_OPENED, this, &ShellUIBase::onChatWindowOpened);
    display->listen(EventChatWindowToggle::ST_CHAT_WINDOW_CLOSED, this, [this] {
        m_moves->closeExpander();
        showEitherWindow(m_fChatLogShown);
    });
    // Window and expander share one place: a panel of moves takes it from the chat.
    for (const char* panel : {Moves::ST_SHOW_EMOTES_EVENT, Moves::ST_SHOW_THROW_EVENT, Moves::ST_SHOW_MOVES_EVENT}) {
        m_moves->listen(panel, this, [this] {
            if (!m_chatWindow->module()) return;
            m_chatWindow->module()->hideChatWindow();
            showEitherWindow(false);
        });
    }
    // What it missed.
    module.setFCompressedView(m_chat->isLogCompact());
    module.refreshGroup(m_friends->getGroupIds());
}

// At the right edge, in each of its looks.
void ShellUIBase::placeChatWindow() {
    const Ref<DisplayObject>& display = m_chatWindow->display();
    if (!display || !m_bottomBar) return;
    const double room = display->width() + kAtEdge;
    display->setX(m_bottomBar->room() - room);
    m_chatWindow->module()->fit();
    m_bottomBar->setRoomAtRight(room);
}

void ShellUIBase::onChatWindowOpened() {
    m_fChatPutAway = false;  // where he closes it himself, it stays closed
    hideMiniProfile();
    if (m_moves->getExpander().isOpen()) {
        // The arrow would seem to do nothing: the chat takes the place of what stands there.
        m_chatWindow->module()->showChatWindow();
        m_fChatLogShown = true;
    } else if (m_chat->isLogFullScreen()) {
        m_moves->getExpander().setContent({});
        m_chatWindow->module()->showChatWindow();
        m_fChatLogShown = true;
    } else {
        m_moves->openExpander();
    }
    showEitherWindow(m_fChatLogShown);
    putMenusInFront(false);  // it opens in front of them, as in front of a window
}

void ShellUIBase::showEitherWindow(bool fChat) {
    m_fChatLogShown = fChat;
    m_moves->getExpander().setVisible(!fChat);
}

void ShellUIBase::putChatAway() {
    IChatModule* chat = m_chatWindow->module();
    const bool fShown = m_fChatLogShown;
    if (chat && chat->closeChatWindow()) m_fChatPutAway = fShown;
}

void ShellUIBase::bringChatBack() {
    IChatModule* chat = m_chatWindow->module();
    if (chat && std::exchange(m_fChatPutAway, false)) chat->openChatWindow();
}

// The key of the action bar.
void ShellUIBase::onChatHistory() {
    actionWindowShowChatLog(true);
    if (!m_chatWindow->module()) return;
    m_chatWindow->module()->showChatWindow();
    showEitherWindow(true);
}

// Enter begins a line where nobody else waits for keys.
void ShellUIBase::onKey(KeyboardEvent& event) {
    const ShellDialogContainer* dialogs = ShellDialogContainer::getInstance();  // gone after signing out
    if (event.keyCode() != key::Enter || event.target() != stage2d()->stage() || !m_chat || !dialogs) return;
    if (dialogs->numChildren() > 0 || isMenuOpen() || Tutorial::fTutorialInProgress) return;
    for (const Container* layer = this; layer; layer = layer->parent()) {
        if (!layer->tabChildren()) return;  // a modal lies above
    }
    m_chatWindow->module() ? m_chatWindow->module()->beginLine() : m_chat->focus();
}

void ShellUIBase::chatModuleHandleMessage(Message& message) { m_chatWindow->handleMessage(message); }

void ShellUIBase::setChatRoomAnswers(const std::map<int, int>& answers) {
    if (m_chat) m_chat->setChatRoomAnswers(answers);
    if (m_chatWindow->module()) m_chatWindow->module()->setChatRoomAnswers(answers);
}

void ShellUIBase::compressedViewChatModule() {
    if (m_chatWindow->module()) m_chatWindow->module()->setFCompressedView(true);
}
void ShellUIBase::expandedViewChatModule() {
    if (m_chatWindow->module()) m_chatWindow->module()->setFCompressedView(false);
}

void ShellUIBase::hideLegacyControl() {
    if (!m_chatWindow->module() || !m_chat) return;
    m_chat->setVisible(false);
    m_openCloseButton->setVisible(false);
    m_chatWindow->display()->setVisible(true);
    updateLayout();
}

void ShellUIBase::closeChatModuleWindow(bool fSnapClosed) {
    if (m_chatWindow->module()) m_chatWindow->module()->closeChatWindow(fSnapClosed);
}

void ShellUIBase::whisperChatTo(int userid) {
    if (m_chatWindow->module()) m_chatWindow->module()->whisperChatTo(userid);
}

}  // namespace zantalia
