#pragma once
#include "client/model/RoomMessages.h"

namespace zantalia {

class ChatModel;
class ChatModule;
using runtime::Ref;

// Makes changes of the chat window's model of what the game server tells, and of two of the window's buttons.
class ControllerChat : public runtime::Shared {
public:
    explicit ControllerChat(ChatModule& dobMain);

    void receivedMessage(Message& message);
    void buttonChatSettingsClicked();
    void toggleChatWindow();

private:
    void onPeopleStatus(const PeopleList& people);
    void showFriends();

    ChatModule& module_;  // holds this
    Ref<ChatModel> model_;
};

}  // namespace zantalia
