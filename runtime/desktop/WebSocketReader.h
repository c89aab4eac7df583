#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace runtime {

// What comes from a browser over a WebSocket (RFC 6455): whole messages out of frames, which it may cut as it likes.
// Strangers reach this directly, and Beast's own reader ends the program at some of what they can send.
class WebSocketReader {
public:
    enum class Frame : std::uint8_t { More = 0, Text = 1, Binary = 2, Close = 8, Ping = 9, Pong = 10 };

    explicit WebSocketReader(std::size_t longest) : longest_(longest) {}
    // False once there is nothing more to read: the other side closes, or breaks the rules.
    bool take(std::string_view bytes);

    // Since the last `take` began.
    std::vector<std::string> messages, pings;

    // As a server writes it.
    static std::string frame(Frame kind, std::string_view content);

private:
    bool takeFrame(Frame kind, bool fLast, std::string content);

    const std::size_t longest_;
    std::string bytes_;    // of a frame that hasn't come whole
    std::string message_;  // its frames so far
    bool fMessage_ = false;
};

}  // namespace runtime
