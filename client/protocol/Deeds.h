#pragma once
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/core/broadcasting/Subject.h"
#include "client/protocol/Message.h"

namespace zantalia {

// What the player does on a game server, other than asking how things stand.
class Deeds {
public:
    enum class Kind {
        None,
        Once,     // ServerLine::send and Repeat::Never
        Lasting,  // ServerLine::keep and Repeat::UntilSent
    };

    // Told when one was answered, well or not: things may stand otherwise now.
    static Subject& answered();

    // What goes out while it is there is such a deed.
    class Sending {
    public:
        explicit Sending(Kind kind) : before_(std::exchange(sending_, kind)) {}
        ~Sending() { sending_ = before_; }
        Sending(const Sending&) = delete;

    private:
        const Kind before_;
    };

    // For the connections.
    static void hold(const std::string& connectionType, Message& deed);  // a lasting one that has no way yet
    static void sent(const std::string& connectionType, Message& message);
    static void received(const std::string& connectionType, const Message& message);
    static void lost(const std::string& connectionType);

    // The line is back, and the server says which message was the `last` that it heard. Lasting deeds that went out
    // after it are to be said again, before anything else, and then those that had no way; of others the player is told
    // that they didn't arrive. A server that doesn't say it may have heard them all.
    static std::vector<Ref<Message>> unheard(const std::string& connectionType, std::optional<int> last);
    static bool wait(const std::string& connectionType);  // whether some may have to be said again
    static void reset();

    // A phone may end the program before the line is back, as may its player, or the program itself in the end.
    // What he did to what is his, and the server may not have heard, the device keeps until the next start, or until he
    // looks at the program again.
    static void putAside();
    static void takeBack();
    // Which program put something aside for this player, or 0. The next one names it to the server, which says then
    // what it heard last from it, unless he has played on another device since. Once he is in, only his own counts:
    // another window of the same device may put something aside as it closes.
    static std::int64_t programBefore();
    // What was on its way to a place that he has left.
    static void forget(const std::string& connectionType, bool (*fUseless)(MsgTag kind));

private:
    static inline Kind sending_ = Kind::None;
};

}  // namespace zantalia
