#pragma once
#include "client/chat/ChatBubble.h"
#include "client/core/localization/LString.h"

namespace zantalia {

class RoomAddOn;

// Puts a bubble among people's words, over a point of the add-on. It moves with the room.
void showOver(const RoomAddOn& addOn, const Ref<ChatBubble>& bubble, runtime::Point above, double scale = 1);

// The black bubble in which somebody of a room speaks through its add-on.
class AddOnBubble : public ChatBubble {
public:
    AddOnBubble();
    // Over a point of the add-on. The line before it goes at once.
    void say(const RoomAddOn& addOn, const FString& text, runtime::Point above);
};

}  // namespace zantalia
