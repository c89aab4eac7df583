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
    if (!chat_) return;
    std::string line = from.text.empty() ? chat_->getUnfilteredChatText() : from.text;
    shell_.doCheat(line);
    if (shell_.getMe()->isGuest && !Future::fEnabled()) return offerSignUp();
    line = chat_->getChatText(true);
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
        return msgHandler_->sendGroupChat(ChatFilter::removeRecipientName(line), false, from.fWhisperChatOpen);
    }
    if (sendWhisper(line, from)) return;
    askForEmail();
    msgHandler_->sendChat(line, chat_->getChatTextFormat());
}

// False for a line that is for everybody.
bool ShellUIBase::sendWhisper(const std::string& line, const OutgoingChat& from) {
    std::optional<std::string> name = ChatFilter::extractRecipientName(line);
    int to = from.useridTo ? from.useridTo : from.text.empty() ? chat_->useridTo() : 0;
    if (!to && name) to = ShellPlayers::getUserIDFromName(*name);
    if (to <= 0) return false;
    const bool fHelp = to == ShellPlayers::useridIAmHelping() || to == ShellPlayers::useridHelpingMe();
    if (!fHelp) {
        if (!shell_.checkWhisperChatPermission(to)) return true;
        askForEmail();
    }
    shell_.getDialogMessageBoxContainer().closeNotice();
    msgHandler_->sendWhisperChat(to, ChatFilter::removeRecipientName(line), fHelp, from.fWhisperChatOpen);
    if (friends_) friends_->hasAnswered(to, from.fWhisperChatOpen);
    WorldChatBubble::hasAnswered(to, from.fWhisperChatOpen);
    return true;
}

// Between two rooms nobody does, whatever the last list says.
bool ShellUIBase::standsInRoom(int userid) const {
    const WorldClientInterface* room = getWorld().worldInterface();
    return room && userid > 0 && room->getCharacter(userid);
}

void ShellUIBase::askForEmail() {
    if (!chat_->shouldShowEmailVerify()) return;
    shell_.showEmailVerifyPopup();
    chat_->hasShownEmailVerify();
}

// --- in ---

void ShellUIBase::logChat(const ChatLine& line) {
    if (!chat_) return;
    const ChatType* type = ChatType::fromValue(line.kind);
    chat_->logChat(
        line.from, line.to, line.text, type ? *type : ChatType::CHAT_NORMAL, line.category, nullptr, line.format);
}

std::string ShellUIBase::getChatLog() { return chat_ ? chat_->getChatLog() : ""; }

bool ShellUIBase::displayWhisperChat(int userid, const std::string& text, bool fHelp) {
    if (!friends_) {
        earlyWhispers_.emplace_back(userid, text);
        return true;
    }
    OpenQuestions::over(OpenQuestions::Answer, fHelp ? 0 : userid);
    ShellResources::playSound(ShellSettings::kSoundWhisper);
    if (!fHelp || userid == ShellPlayers::useridIAmHelping() || friends_->isHelping(userid)) {
        const bool fShown = friends_->whisperChat(userid, text, fHelp);
        if (!fShown && !standsInRoom(userid)) whisperFromElsewhere(userid, text);
        return fShown;
    }
    // A helper has taken the player's question.
    ShellPlayers::setUseridHelpingMe(userid);
    if (friends_->isInGroup(userid)) return friends_->whisperChat(userid, text, fHelp);  // stands there already
    ShellPlayers::ensurePlayer(userid, {this, [this, userid, text](ParamsGetPlayerInfo* params) {
                                            if (!params || !friends_) return;
                                            friends_->addHelpPlayer(*params->player(), true);
                                            friends_->whisperChat(userid, text, true);
                                        }});
    return true;
}

void ShellUIBase::whisperFromElsewhere(int userid, const std::string& text) {
    const Pcache::Function show(this, [this, userid, text](ParamsGetPlayerInfo* params) {
        const Player* player = params ? params->getPlayer(userid) : nullptr;
        if (player && friends_) friends_->whisperFromElsewhere(userid, player->getName(), text);
    });
    // Guests only listen: he has a name by now.
    const Ref<Player> known = ShellPlayers::getPlayer(userid);
    known && known->isGuest ? Pcache::ensurePlayer({userid}, show, true) : ShellPlayers::ensurePlayer(userid, show);
}

bool ShellUIBase::displayGroupInvite(const Ref<GroupInvite>& invite) {
    if (!friends_) return earlyInvites_.push_back(invite), true;
    CacheFriends::setOnline(invite->userid, true);
    OpenQuestions::over(OpenQuestions::Group, invite->userid);  // he asks once more, or from elsewhere
    if (friends_->groupRequest(invite)) return true;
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
    ShellMessageBox& boxes = shell_.getDialogMessageBoxContainer();
    DialogMessageBox* box = boxes.show(
        LS("shell.group.title"), DialogGroupInvite::questionOf(*invite, ShellPlayers::getPlayerName(invite->userid)),
        {.buttons = DialogBase2::Dlbs{DialogBase2::createDlbYes(answer(true)), DialogBase2::createDlbNo(answer(false))},
         .fStays = true});
    boxes.belongsTo(OpenQuestions::Group, invite->userid, *box);
}

// A "Yes" that can't go out now isn't lost: he is asked once more.
void ShellUIBase::answerGroupInvite(const Ref<GroupInvite>& invite, bool fYes) {
    if (shell_.getMessageHandler().replyToInvite(*invite, fYes)) return;
    Delayer::nextFrame({this, [this, invite] { displayGroupInvite(invite); }});
}

bool ShellUIBase::displayCrewInvite(int inviter, int crew, const std::string& crewName) {
    if (!friends_) return false;
    CacheFriends::setOnline(inviter, true);
    return friends_->crewInvite({.inviter = inviter, .crewID = crew, .crewName = crewName});
}

void ShellUIBase::replyToWhisperChat(int userid) {
    if (userid <= 0 || !friends_) return;
    friends_->dismissChatBubble(userid);
    std::string name = ShellPlayers::getPlayerName(userid);
    if (name.empty()) return;
    chat_->focus(name, userid);
    whisperChatTo(userid);
}

void ShellUIBase::filterUserChat(const std::vector<int>& users) {
    if (chat_) chat_->updateLayout(users);
}

void ShellUIBase::resetChatFilter() {
    if (chat_) chat_->resetChatFilter();
}

// --- friends bar and cards ---

void ShellUIBase::onFriendsEvent(ShellFriendEvent& event) {
    const EventType type = event.type();
    if (type == ShellFriendEvent::LEAVE_GROUP) {
        msgHandler_->leaveGroup();
        ShellPlayers::setGroup({});
        updateGroup();
    } else if (type == ShellFriendEvent::JOIN_GROUP || type == ShellFriendEvent::NOT_JOIN_GROUP) {
        answerGroupInvite(event.groupInvite_, type == ShellFriendEvent::JOIN_GROUP);
    } else if (type == ShellFriendEvent::SAVE_CHARACTER) {
        ShellSaveCharacter::save();
    } else if (type == ShellFriendEvent::UNHIDE) {
        if (Player* me = Pcache::playerMe()) me->clearFlag(Player::kFlagbitHideFriends);
        msgHandler_->setPropertyFlag(Player::kFlagbitHideFriends, false);
        if (shell_.getExtras()) shell_.getExtras()->updateSettings();
    } else if (type == ShellFriendEvent::REFRESH) {
        bottomBar_->setFriendsWidth(friends_->widthOfAll());
        if (chatWindow_->module()) chatWindow_->module()->refreshGroup(friends_->getGroupIds());
    }
}

// Whichever bar asked puts the card in its place.
void ShellUIBase::showCardFor(Event& event) {
    int userid = static_cast<ShellFriendEvent&>(event).userID_;
    Ref<EventDispatcher> bar(event.target());
    MiniProfile* card = shell_.showMiniProfile(userid, {.fFriendsBar = true});
    if (!card) return;
    if (bar == friends_) friends_->setMiniProfile(Ref<MiniProfile>(card));
    if (bar == chat_) chat_->setMiniProfile(*card);
}

void ShellUIBase::openCardBesideChatWindow(EventOpenWindowFromChat& event) {
    constexpr double kRoomBelow = 28, kLeast = 10;
    const double lowest = TextHelper::isOnPhone() ? bottomBar_->y() - kAtEdge : height() - kRoomBelow;
    MiniProfile* card = shell_.showMiniProfile(
        event.userid, {.x = int(event.dx), .y = int(event.dy), .fFriendsBar = true, .fPublicTab = event.fromPublic});
    if (!card) return;
    double x = card->x() - card->width();
    if (chatWindow_->module()->fCompressedView()) x += chatWindow_->display()->width();
    card->setPosition(std::max(x, kLeast), std::min(card->y(), lowest - card->height()));
}

// --- chat window ---

void ShellUIBase::onChatWindowLoaded() {
    IChatModule& module = *chatWindow_->module();
    const Ref<DisplayObject>& display = chatWindow_->display();
    module.setFontSettings(&chat_->fontSettings());
    placeChatWindow();
    bottomBar_->mcBackground->addChild(display);
    display->listen("resize", this, &ShellUIBase::placeChatWindow);
    hideLegacyControl();
    display->listen(EventChatModuleMessage::ST_CHAT_MESSAGE, this, [this](EventChatModuleMessage& line) {
        sendChat({line.message, line.useridTo, line.fWhisperChatOpen, line.fIsGroupMessage});
    });
    display->listen(EventOpenWindowFromChat::ST_OPEN_CHAT_SETTINGS, this, [this] {
        chat_->onClickFontSettings(*SpriteHelper::getByName(chatWindow_->display().get(), "textEditButton"));
    });
    display->listen(EventOpenWindowFromChat::ST_OPEN_MINIPROFILE, this, &ShellUIBase::openCardBesideChatWindow);
    display->listen(EventDismissChatBubble::ST_DISMISSED_CHAT_BUBBLE, this, [this](EventDismissChatBubble& event) {
        friends_->hideNotificationBubbleForChatModule(event.userid);
    });
    display->listen(EventChatWindowToggle::ST_CHAT_WINDOW_OPENED, this, &ShellUIBase::onChatWindowOpened);
    display->listen(EventChatWindowToggle::ST_CHAT_WINDOW_CLOSED, this, [this] {
        moves_->closeExpander();
        showEitherWindow(fChatLogShown_);
    });
    // Window and expander share one place: a panel of moves takes it from the chat.
    for (const char* panel : {Moves::ST_SHOW_EMOTES_EVENT, Moves::ST_SHOW_THROW_EVENT, Moves::ST_SHOW_MOVES_EVENT}) {
        moves_->listen(panel, this, [this] {
            if (!chatWindow_->module()) return;
            chatWindow_->module()->hideChatWindow();
            showEitherWindow(false);
        });
    }
    // What it missed.
    module.setFCompressedView(chat_->isLogCompact());
    module.refreshGroup(friends_->getGroupIds());
}

// At the right edge, in each of its looks.
void ShellUIBase::placeChatWindow() {
    const Ref<DisplayObject>& display = chatWindow_->display();
    if (!display || !bottomBar_) return;
    const double room = display->width() + kAtEdge;
    display->setX(bottomBar_->room() - room);
    chatWindow_->module()->fit();
    bottomBar_->setRoomAtRight(room);
}

void ShellUIBase::onChatWindowOpened() {
    fChatPutAway_ = false;  // where he closes it himself, it stays closed
    hideMiniProfile();
    if (moves_->getExpander().isOpen()) {
        // The arrow would seem to do nothing: the chat takes the place of what stands there.
        chatWindow_->module()->showChatWindow();
        fChatLogShown_ = true;
    } else if (chat_->isLogFullScreen()) {
        moves_->getExpander().setContent({});
        chatWindow_->module()->showChatWindow();
        fChatLogShown_ = true;
    } else {
        moves_->openExpander();
    }
    showEitherWindow(fChatLogShown_);
    putMenusInFront(false);  // it opens in front of them, as in front of a window
}

void ShellUIBase::showEitherWindow(bool fChat) {
    fChatLogShown_ = fChat;
    moves_->getExpander().setVisible(!fChat);
}

void ShellUIBase::putChatAway() {
    IChatModule* chat = chatWindow_->module();
    const bool fShown = fChatLogShown_;
    if (chat && chat->closeChatWindow()) fChatPutAway_ = fShown;
}

void ShellUIBase::bringChatBack() {
    IChatModule* chat = chatWindow_->module();
    if (chat && std::exchange(fChatPutAway_, false)) chat->openChatWindow();
}

// The key of the action bar.
void ShellUIBase::onChatHistory() {
    actionWindowShowChatLog(true);
    if (!chatWindow_->module()) return;
    chatWindow_->module()->showChatWindow();
    showEitherWindow(true);
}

// Enter begins a line where nobody else waits for keys.
void ShellUIBase::onKey(KeyboardEvent& event) {
    const ShellDialogContainer* dialogs = ShellDialogContainer::getInstance();  // gone after signing out
    if (event.keyCode() != key::Enter || event.target() != stage2d()->stage() || !chat_ || !dialogs) return;
    if (dialogs->numChildren() > 0 || isMenuOpen() || Tutorial::fTutorialInProgress) return;
    for (const Container* layer = this; layer; layer = layer->parent()) {
        if (!layer->tabChildren()) return;  // a modal lies above
    }
    chatWindow_->module() ? chatWindow_->module()->beginLine() : chat_->focus();
}

void ShellUIBase::chatModuleHandleMessage(Message& message) { chatWindow_->handleMessage(message); }

void ShellUIBase::setChatRoomAnswers(const std::map<int, int>& answers) {
    if (chat_) chat_->setChatRoomAnswers(answers);
    if (chatWindow_->module()) chatWindow_->module()->setChatRoomAnswers(answers);
}

void ShellUIBase::compressedViewChatModule() {
    if (chatWindow_->module()) chatWindow_->module()->setFCompressedView(true);
}
void ShellUIBase::expandedViewChatModule() {
    if (chatWindow_->module()) chatWindow_->module()->setFCompressedView(false);
}

void ShellUIBase::hideLegacyControl() {
    if (!chatWindow_->module() || !chat_) return;
    chat_->setVisible(false);
    openCloseButton_->setVisible(false);
    chatWindow_->display()->setVisible(true);
    updateLayout();
}

void ShellUIBase::closeChatModuleWindow(bool fSnapClosed) {
    if (chatWindow_->module()) chatWindow_->module()->closeChatWindow(fSnapClosed);
}

void ShellUIBase::whisperChatTo(int userid) {
    if (chatWindow_->module()) chatWindow_->module()->whisperChatTo(userid);
}

}  // namespace zantalia
