#pragma once
#include <string>

namespace zantalia {

class Message;

// The latest messages to and from the game servers, for the inspector. Passwords and session ids stay hidden.
class MessageLog {
public:
    enum class Way { Sent, Received };
    static void add(Way way, const std::string& connection, Message& message);
    static std::string text();
    static void clear();
};

}  // namespace zantalia
