#pragma once
#include <string>
#include <utility>

#include "client/core/broadcasting/Subject.h"
#include "client/protocol/Message.h"

namespace zantalia {

// What the player does on a game server, other than asking how things stand: ServerLine::send and Repeat::Never.
class Deeds {
public:
    // Told when one was answered, well or not: things may stand otherwise now.
    static Subject& answered();

    // What goes out while it is there is a deed, or is none.
    class Sending {
    public:
        explicit Sending(bool fDeed) : fBefore_(std::exchange(fSending_, fDeed)) {}
        ~Sending() { fSending_ = fBefore_; }
        Sending(const Sending&) = delete;

    private:
        const bool fBefore_;
    };

    // For the connections.
    static void sent(const std::string& connectionType, const Message& message);
    static void received(const std::string& connectionType, const Message& message);
    static void lost(const std::string& connectionType);

private:
    static inline bool fSending_ = false;
};

}  // namespace zantalia
