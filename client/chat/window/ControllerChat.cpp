/*
 * Reads chat and people messages and hands their contents to the model, and keeps the model's
 * friends list in step with the friends cache. It touches no view. People and friends are passed
 * on as complete lists, and the model is left to find the differences.
 */
#include "client/chat/window/ControllerChat.h"

#include "client/chat/window/ChatModel.h"
#include "client/chat/window/ChatModule.h"
#include "client/model/CacheFriends.h"
#include "client/model/Pcache.h"

namespace zantalia {

ControllerChat::ControllerChat(ChatModule& dobMain) : module_(dobMain), model_(dobMain.model()) {
    // A window that stands alone asks neither for the player nor for friends.
    if (module_.fLocalTest()) return;
    Pcache::waitForPlayerMe({this, [this] { model_->setPlayer(Ref<Player>(Pcache::playerMe())); }});
    CacheFriends::changed().registerObserver({this, &ControllerChat::showFriends});
    // The observer hears of later changes; this call brings in the friends who are online already.
    showFriends();
}

void ControllerChat::receivedMessage(Message& message) {
    const MsgTag kind = message.getTag();
    if (kind == MsgTag::kTagMessageChat) {
        const auto chat = readRecord<RoomChat>(message);
        // Room lines marked as handled are left out. Tags not named here are ignored.
        if (!chat.fHandled) model_->addPublicChat(chat.userid, chat.text);
    } else if (kind == MsgTag::kTagMessageWhisperChat) {
        const auto chat = readRecord<WhisperChat>(message);
        model_->addWhisperChat(chat.userid, chat.text, chat.to);
    } else if (kind == MsgTag::kTagMessageReceivedGroupChat) {
        const auto chat = readRecord<WhisperChat>(message);
        model_->addGroupChat(chat.userid, chat.text, chat.to);
    } else if (kind == MsgTag::kTagMessagePeopleStatus) {
        onPeopleStatus(readRecord<PeopleList>(message));
    }
}

// All who are in the room now. Who is no player says so.
void ControllerChat::onPeopleStatus(const PeopleList& people) {
    // No list at all leaves the room as it was, whereas an empty list empties it.
    if (!people.people) return;
    PlayerList::Users users;
    for (const PersonInfo& person : people.people->list) {
        if (person.fPlayer) users.push_back(person.userid);
    }
    model_->updatePlayersInRoom(users);
}

void ControllerChat::showFriends() {
    PlayerList::Users online;
    for (const Ref<Friend>& entry : CacheFriends::myFriends()) {
        if (entry->isOnline()) online.push_back(entry->getUserID());
    }
    model_->updateFriends(online);
}

void ControllerChat::buttonChatSettingsClicked() { module_.openChatSettingsClicked(); }

// Changes the model's flag only.
void ControllerChat::toggleChatWindow() { model_->setFChatWindowOpen(!model_->fChatWindowOpen()); }

}  // namespace zantalia
