#include "client/rooms/addons/AddOnBubble.h"

#include "client/ui/TextHelper.h"

namespace zantalia {

static constexpr double kTail = 15, kWidth = 130, kHeight = 68, kGap = 12, kLetters = 12;

// On a small screen.
static double larger() { return TextHelper::legible(kLetters) / kLetters; }

AddOnBubble::AddOnBubble()
    : ChatBubble(0, &Kbubbletail::Bottom, kTail, 0, int(kWidth * larger()), int(kHeight * larger())) {}

void AddOnBubble::say(runtime::Container& addOn, const FString& text, runtime::Point above) {
    hide(false);
    const std::string size = std::to_string(int(kLetters * larger()));
    show(text.toString(), true, kChatTypeNormal, "FFF_LT55," + size + ",FFFFFF,regular,0");
    addOn.addChild(this);
    setPosition(above.x - getBubbleWidth() / 2, above.y - getBubbleHeight() - kGap);
}

}  // namespace zantalia
