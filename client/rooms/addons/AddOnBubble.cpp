#include "client/rooms/addons/AddOnBubble.h"

#include "client/core/helpers/SpriteStage2d.h"
#include "client/rooms/Room.h"
#include "client/rooms/addons/RoomAddOn.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

static constexpr double kTail = 15, kWidth = 130, kHeight = 68, kLetters = 12;

// How much larger the letters are on a small screen.
static double larger() { return TextHelper::legible(kLetters) / kLetters; }

AddOnBubble::AddOnBubble()
    : ChatBubble(0, &Kbubbletail::Bottom, kTail, 0, int(kWidth * larger()), int(kHeight * larger())) {}

void showOver(const RoomAddOn& addOn, const Ref<ChatBubble>& bubble, runtime::Point above, double scale) {
    Room* room = addOn.world().getRoom();
    if (!room) return;
    runtime::Container& words = room->getChatBubbleContainer();
    words.addChild(bubble)->DisplayObject::setScale(scale / words.matrixTo(stage2d()).scale());
    bubble->standOver(addOn, above);
}

void AddOnBubble::say(const RoomAddOn& addOn, const FString& text, runtime::Point above) {
    hide(false);
    const std::string size = std::to_string(int(kLetters * larger()));
    show(text.toString(), true, kChatTypeNormal, "FFF_LT55," + size + ",FFFFFF,regular,0");
    showOver(addOn, Ref<ChatBubble>(this), above);
}

}  // namespace zantalia
