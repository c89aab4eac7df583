#pragma once

namespace zantalia {

// What is known about the signed-in player and his world is forgotten when he leaves: every cache and registry enters
// the function that empties it, once, by an object beside it:
//
//     static const PlayerReset::Entry kForget(&CacheFriends::reset);
class PlayerReset {
public:
    using Function = void (*)();
    struct Entry {
        explicit Entry(Function forget) { add(forget); }
    };

    static void add(Function forget);
    // The shell's tear-down. An error in one function does not keep the others from running.
    static void run();
};

}  // namespace zantalia
