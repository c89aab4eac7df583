/*
 * Holds the five kinds of chat line, each with its number, the colour of the name and the colour
 * of the words, and finds a kind by number.
 */
#include "client/chat/ChatType.h"

#include "client/ui/Colors.h"

namespace zantalia {

constinit const ChatType ChatType::CHAT_NORMAL{0, 0x4FC9FF, Colors::White};
constinit const ChatType ChatType::CHAT_WHISPER{1, 0x4FC9FF, 0xFFE300};
constinit const ChatType ChatType::CHAT_GAME{2, 0x4FC9FF, 0xFFAAFF};
constinit const ChatType ChatType::CHAT_ROOM{3, 0x4FC9FF, 0xFFAAFF};
constinit const ChatType ChatType::CHAT_ALERT{4, 0xFFFF00, 0xFFFF00};

// The pointer is to the constant itself, so nobody has to free it. The number 5 gives null.
const ChatType* ChatType::fromValue(int value) {
    for (const ChatType* type : {&CHAT_NORMAL, &CHAT_WHISPER, &CHAT_GAME, &CHAT_ROOM, &CHAT_ALERT}) {
        if (type->value() == value) return type;
    }
    return nullptr;
}

}  // namespace zantalia
