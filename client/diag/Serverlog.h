#pragma once
#include <string_view>

namespace zantalia {

// Lines for the server's log. Dropped until somebody can send them.
class Serverlog {
public:
    using Sender = void (*)(std::string_view text, std::string_view timeStat, int tickStat);

    static void init(Sender sender) { sender_ = sender; }
    // With a measured time, if `timeStat` names what was measured.
    static void send(std::string_view text, std::string_view timeStat = {}, int tickStat = 0) {
        if (sender_) sender_(text, timeStat, tickStat);
    }

private:
    static inline Sender sender_ = nullptr;
};

}  // namespace zantalia
