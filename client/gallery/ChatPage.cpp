#include "client/chat/ChatBubble.h"
#include "client/gallery/WidgetPages.h"

namespace zantalia {

using namespace runtime;

Ref<DisplayObject> buildChatPage() {
    auto page = make<Sprite>();
    auto say = [&](double x, double y, const char* text, int kind = 0, const char* format = "",
                   const Kbubbletail* tail = nullptr) {
        auto bubble = make<ChatBubble>(0, tail, 12, 0, 108, 72, 1e9);
        bubble->setPosition(x, y);
        bubble->setScale(4.0 / 3);
        page->addChild(bubble);
        bubble->show(text, true, kind, format);
        return bubble;
    };
    say(40, 40, "Meet me at the fountain!");
    say(220, 40, "Yes!");
    say(400, 40, "Who wants to dance?");
    say(580, 40, "A \x1Btune\x1B for \x1BSela Quince\x1B :) and a wink ;)");
    say(760, 40,
        "I have told you a thousand times that the cat has left the café, and that nobody knows where it went.");
    say(40, 200, "Red as a rose", 0, "FFF_LT55,14,ffffff,bold,14824799");
    say(220, 200, "Tiny but loud", 0, "FFF_LT75Black,16,ffc547,bold,2562634");
    say(400, 200, "To your right", 0, "", &Kbubbletail::Left);
    say(580, 200, "To your left", 0, "", &Kbubbletail::Right);
    say(760, 200, "Closed for today", ChatBubble::kChatTypeClosed);
    say(40, 340, "Welcome to the square, traveller.", ChatBubble::kChatTypeNPC);
    say(220, 340, "Kato:\nDid you see the new cake?", ChatBubble::kChatTypeWhisper)
        ->show("Kato:\nIt is plum.", false, ChatBubble::kChatTypeWhisper);
    say(400, 340, "Juno:\nThe party begins at nine. Bring a lamp.", ChatBubble::kChatTypeSystem);
    return page;
}

}  // namespace zantalia
