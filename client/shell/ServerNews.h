#pragma once
#include "client/protocol/Message.h"

namespace zantalia {

class Shell;

// What the game server tells on the player's own connection, for features: each enters the kinds that it wants to hear,
// once, beside its code. It is called after the shell and its screen have taken the message in.
//
//     static const ServerNews::Entry kLetter(MsgTag::kTagMessageInbox, &onLetter);
class ServerNews {
public:
    using Function = void (*)(Shell& shell, const MessageBody& body);
    struct Entry {
        Entry(MsgTag kind, Function function) { add(kind, function); }
    };

    static void add(MsgTag kind, Function function);
    static void tell(Shell& shell, const Message& message);
};

}  // namespace zantalia
