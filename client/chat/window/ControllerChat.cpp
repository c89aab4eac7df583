#include "client/chat/window/ControllerChat.h"

#include "client/chat/window/ChatModel.h"
#include "client/chat/window/ChatModule.h"
#include "client/model/CacheFriends.h"
#include "client/model/Pcache.h"

namespace zantalia {

ControllerChat::ControllerChat(ChatModule& dobMain) : module_(dobMain), model_(dobMain.model()) {
    if (module_.fLocalTest()) return;
    Pcache::waitForPlayerMe({this, [this] { model_->setPlayer(Ref<Player>(Pcache::playerMe())); }});
    CacheFriends::changed().registerObserver({this, &ControllerChat::showFriends});
    showFriends();
}

void ControllerChat::receivedMessage(Message& message) {
    const MsgTag kind = message.getTag();
    const int user = message.getInteger(Tag::kTagUser);
    if (kind == MsgTag::kTagMessageChat) {
        if (!message.getBoolean(Tag::kTagSpecial)) model_->addPublicChat(user, message.getString(Tag::kTagText));
    } else if (kind == MsgTag::kTagMessageWhisperChat) {
        model_->addWhisperChat(user, message.getString(Tag::kTagText), message.getInteger(Tag::kTagToPlayer));
    } else if (kind == MsgTag::kTagMessageReceivedGroupChat) {
        model_->addGroupChat(user, message.getString(Tag::kTagText), message.getInteger(Tag::kTagToPlayer));
    } else if (kind == MsgTag::kTagMessagePeopleStatus) {
        onPeopleStatus(message);
    }
}

// All who are in the room now. Who is no player says so.
void ControllerChat::onPeopleStatus(const Message& message) {
    const MessageBody* people = message.getChildByTag(Tag::kTagPeople);
    if (!people) return;
    PlayerList::Users users;
    for (const MessageBody* person : people->children()) {
        if (person->fHasField(Tag::kTagPlayer) && !person->getBoolean(Tag::kTagPlayer)) continue;
        users.push_back(person->getInteger(Tag::kTagUser));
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

void ControllerChat::buttonChatSettingsClicked() {
    module_.openChatSettingsClicked();
}

void ControllerChat::toggleChatWindow() {
    model_->setFChatWindowOpen(!model_->fChatWindowOpen());
}

}  // namespace zantalia
