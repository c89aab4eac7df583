#include "client/rooms/addons/AddOnBubble.h"

namespace zantalia {

static constexpr double kTail = 15, kWidth = 130, kHeight = 68, kGap = 12;

AddOnBubble::AddOnBubble() : ChatBubble(0, &Kbubbletail::Bottom, kTail, 0, kWidth, kHeight) {}

void AddOnBubble::say(runtime::Container& addOn, const FString& text, runtime::Point above) {
    hide(false);
    show(text.toString(), true, kChatTypeNormal, "FFF_LT55,12,FFFFFF,regular,0");
    addOn.addChild(this);
    setPosition(above.x - getBubbleWidth() / 2, above.y - getBubbleHeight() - kGap);
}

}  // namespace zantalia
