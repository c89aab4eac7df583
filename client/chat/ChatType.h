#pragma once
#include "client/core/helpers/Kenum.h"

namespace zantalia {

// The kinds of line in the chat log, and their colours.
class ChatType : public Kenum {
public:
    constexpr ChatType(int value, std::uint32_t colorName, std::uint32_t colorMessage)
        : Kenum(value), colorName_(colorName), colorMessage_(colorMessage) {}
    static constexpr std::uint32_t kWhisperTo = 0x1349CF;  // the name of whom one whispers to, while one writes
    static const ChatType CHAT_NORMAL, CHAT_WHISPER, CHAT_GAME, CHAT_ROOM, CHAT_ALERT;

    static const ChatType* fromValue(int value);  // none for an unknown one
    int value() const { return int(number()); }
    std::uint32_t colorName() const { return colorName_; }
    std::uint32_t colorMessage() const { return colorMessage_; }

private:
    std::uint32_t colorName_, colorMessage_;
};

}  // namespace zantalia
