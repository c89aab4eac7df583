#include "client/chat/window/ChatModel.h"

#include "client/chat/window/ChatModule.h"
#include "client/model/CacheFriends.h"
#include "client/model/EventChatStyleChanged.h"
#include "client/model/OpenQuestions.h"
#include "client/model/Pcache.h"
#include "client/shell/ShellPlayers.h"

namespace zantalia {

using namespace runtime;

ChatModel::ChatModel(ChatModule& module)
    : chatlogPublic(make<ChatWindowLog>()),
      chatlogWhisper(make<ChatLogWhisper>(*this)),
      playerlistPublic(make<PlayerList>()),
      playerlistFriends(make<PlayerList>()),
      playerlistWhisper(make<PlayerList>()),
      playerlistGroup(make<PlayerList>()),
      module_(&module) {}

void ChatModel::close() {
    chatlogPublic->close();
    chatlogWhisper->close();
    for (const auto& list : {playerlistPublic, playerlistFriends, playerlistWhisper}) list->close();
    if (player_) {
        player_->removeEventListener(EventChatStyleChanged::ST_USE_ALTERNATE_STYLE, {this, &ChatModel::onStyleChanged});
    }
    module_ = nullptr;
}

// --- the player ---

void ChatModel::setPlayer(const Ref<Player>& player) {
    if (!module_ || !player) return;
    const Listener listener(this, &ChatModel::onStyleChanged);
    if (player_) player_->removeEventListener(EventChatStyleChanged::ST_USE_ALTERNATE_STYLE, listener);
    player_ = player;
    namePlayer_ = player->getName();
    player->addEventListener(EventChatStyleChanged::ST_USE_ALTERNATE_STYLE, listener);
    module_->updateChatSettingsButton();
    if (player->fAlternateChat()) module_->setFAlternateChat(true);
}

void ChatModel::onStyleChanged(EventChatStyleChanged& event) {
    if (module_) module_->setFAlternateChat(event.fAlternateChat());
}

void ChatModel::getPlayer(int userid, const Callback<void(Player*)>& callback) {
    if (userid <= 0) return callback(nullptr);
    Pcache::ensurePlayer({userid}, {this, [userid, callback](ParamsGetPlayerInfo* params) {
                                        const Ref<Player> player(params ? params->getPlayer(userid) : nullptr);
                                        callback(player.get());
                                    }});
}

// --- the window ---

void ChatModel::setFChatWindowOpen(bool fOpen, bool fSnapClosed) {
    if (fOpen == fOpen_ || !module_) return;
    fOpen_ = fOpen;
    dispatchEvent(EventChat(EventChat::CHAT_WINDOW_TOGGLE, fSnapClosed));
    module_->toggleChatWindow(fOpen);
}

void ChatModel::setStateTab(const std::string& tab) {
    if (std::exchange(tab_, tab) != tab) dispatchEvent(EventChat(EventChat::TAB_STATE_CHANGED));
}

// --- lines ---

void ChatModel::addTestChat(const std::string& text) { chatlogPublic->addChatLog({.message = text, .fIsUser = true}); }

void ChatModel::addPublicChat(int from, const std::string& text) {
    const bool fMe = from == userid();
    if (!fMe && CacheFriends::fMeBlocking(from)) return;
    getPlayer(
        from,
        {this, [this, from, text, fMe](Player* player) {
             chatlogPublic->addChatLog(
                 {.userid = from, .namePlayer = player ? player->getName() : "", .message = text, .fIsUser = fMe});
         }});
}

void ChatModel::addWhisperChat(int from, const std::string& text, int to) {
    if (from != userid() && CacheFriends::fMeBlocking(from)) return;
    const int partner = from == userid() ? to : from;
    if (!chatlogWhisper->getChatLog(partner)) {
        OpenQuestions::add(OpenQuestions::Whisper, partner, {this, [this, partner] { removeWhisperChat(partner); }});
    }
    chatlogWhisper->addWhisperChat(from, text, to);
}

// The block has parted the two, but what he said before may come once more.
void ChatModel::addGroupChat(int from, const std::string& text, int to) {
    if (CacheFriends::fMeBlocking(from)) return;
    chatlogWhisper->addGroupChat(from, text, to);
}

void ChatModel::removeWhisperChat(int partner) {
    chatlogWhisper->removeChatLog(partner);
    playerlistWhisper->removePlayer(partner);
}

void ChatModel::sendChat(const std::string& text, bool fIsGroupMessage, int to) {
    if (!text.empty() && module_) {
        const bool fWhispers = fOpen_ && tab_ == STSTATE_WHISPER_TAB;
        if (module_->fLocalTest() && !fIsGroupMessage) {
            addTestChat(text);
        } else {
            module_->chatModuleDispatchMessage(text, userid(), to, fWhispers, fIsGroupMessage);
        }
    }
    clearUserIdTo();
}

// --- whom the next line is for ---

void ChatModel::whisperChatTo(int to) {
    useridTo_ = to;
    setStateTab(STSTATE_WHISPER_TAB);
    chatlogWhisper->showConversation(to);
    dispatchEvent(EventPlayerUserID(EventPlayerUserID::PLAYER_WHISPER_TO, to));
}

void ChatModel::playerSelected(int partner, Point position) {
    if (tab_ == STSTATE_WHISPER_TAB) return chatlogWhisper->playerSelected(partner, true);
    if (module_) module_->openMiniProfile(partner, position.x, position.y, tab_ == STSTATE_PUBLIC_TAB);
}

// --- who is there ---

void ChatModel::updateFriends(const PlayerList::Users& rguserid) {
    const auto [added, removed] = playerlistFriends->updatePlayerList(rguserid);
    for (int gone : removed) {
        if (!playerlistPublic->verifyPlayer(gone)) chatlogWhisper->userOffline(gone);
    }
    for (int come : added) chatlogWhisper->userOnline(come);
}

bool ChatModel::isHeardAnywhere(int userid) const {
    return playerlistFriends->verifyPlayer(userid) || userid == ShellPlayers::useridIAmHelping() ||
           userid == ShellPlayers::useridHelpingMe();
}

// Friends are as their list tells.
void ChatModel::updatePlayersInRoom(const PlayerList::Users& rguserid) {
    const auto [added, removed] = playerlistPublic->updatePlayerList(rguserid);
    for (int gone : removed) {
        if (!isHeardAnywhere(gone)) chatlogWhisper->userOffline(gone);
    }
    for (int come : added) {
        if (!playerlistFriends->verifyPlayer(come)) chatlogWhisper->userOnline(come);
    }
}

void ChatModel::setAnswers(std::map<int, int> answers) {
    answers_ = std::move(answers);
    dispatchEvent(Event(ANSWERS_CHANGED));
}

int ChatModel::answerOf(int userid) const {
    const auto found = answers_.find(userid);
    return found == answers_.end() ? 0 : found->second;
}

void ChatModel::updateGroup(const PlayerList::Users& rguserid) {
    playerlistGroup->updatePlayerList(rguserid);
    if (playerlistGroup->fIsEmpty()) return chatlogWhisper->userOffline(ChatLogWhisper::ID_GROUP_CHAT);
    chatlogWhisper->addWhisperChatLog(ChatLogWhisper::ID_GROUP_CHAT);
    chatlogWhisper->userOnline(ChatLogWhisper::ID_GROUP_CHAT);
}

}  // namespace zantalia
