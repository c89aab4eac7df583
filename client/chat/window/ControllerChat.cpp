#include "client/chat/window/ControllerChat.h"

#include "client/chat/window/ChatModel.h"
#include "client/chat/window/ChatModule.h"
#include "client/diag/Output.h"
#include "client/model/Pcache.h"

namespace zantalia {

ControllerChat::ControllerChat(ChatModule& dobMain) : module_(dobMain), model_(dobMain.model()) {
    if (module_.fLocalTest()) return;
    Pcache::waitForPlayerMe({this, [this] { model_->setPlayer(Ref<Player>(Pcache::playerMe())); }});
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
    } else if (kind == MsgTag::kTagMessageFriends) {
        onFriends(message);
    } else if (kind == MsgTag::kTagMessageOnOffline) {
        message.getBoolean(Tag::kTagStatus) ? model_->friendOnline(user) : model_->friendOffline(user);
    } else if (kind == MsgTag::kTagMessageNotification) {
        if (message.fHasField(Tag::kDBFlags)) onHidden(user);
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

void ControllerChat::onFriends(const Message& message) {
    if (message.getInteger(Tag::kTagUser) != model_->userid()) return;
    const auto entries = message.children();
    const int total = message.getInteger(Tag::kTagTotal);
    if (entries.empty() && total > 0) return;  // only their number
    if (int(entries.size()) != total) Output::debug("Error? Friends children != total");
    PlayerList::Users online;
    for (const MessageBody* entry : entries) {
        const int userid = entry->getInteger(Tag::kDBFriendID);
        if (entry->getBoolean(Tag::kDBOnline) && userid != model_->userid()) online.push_back(userid);
    }
    model_->updateFriends(online);
}

// The shell writes the new flags into the same record while it handles the message; it is read afterwards.
void ControllerChat::onHidden(int userid) {
    model_->getPlayer(userid, {this, [this, userid](Player* player) {
                                   if (!player || !player->isOnline) return;
                                   player->isStealthMode() ? model_->friendOffline(userid)
                                                           : model_->friendOnline(userid);
                               }});
}

void ControllerChat::buttonChatSettingsClicked() {
    module_.openChatSettingsClicked();
}

void ControllerChat::toggleChatWindow() {
    model_->setFChatWindowOpen(!model_->fChatWindowOpen());
}

}  // namespace zantalia
