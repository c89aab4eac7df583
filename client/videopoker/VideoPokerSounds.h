#pragma once
#include <string_view>

#include "runtime/Ref.h"

namespace zantalia {

// What the machine sounds like. Each sound goes by the name of what happens: "Deal", "WinBig" ...
class VideoPokerSounds {
public:
    static void play(std::string_view name, runtime::Shared* owner);
    // At the machine the room's music is silent; while the puppy eats it has a tune of its own.
    static void startSilence();
    static void startTreats();
    static void stopTreats();
    static void stopAll();
};

}  // namespace zantalia
