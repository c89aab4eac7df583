#pragma once
#include "client/chat/ChatBubble.h"
#include "client/core/localization/LString.h"

namespace zantalia {

// The black bubble in which somebody of a room speaks through its add-on. Lies on top of it.
class AddOnBubble : public ChatBubble {
public:
    AddOnBubble();
    // Over a point of the add-on. The line before it goes at once.
    void say(runtime::Container& addOn, const FString& text, runtime::Point above);
};

}  // namespace zantalia
