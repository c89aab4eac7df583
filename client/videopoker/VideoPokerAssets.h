#pragma once
#include <string_view>

#include "client/core/audio/Ksound.h"

namespace zantalia {

// What the screen of the machine measures and sounds like. Each sound goes by the name of what happens: "Deal",
// "WinBig" ...
class VideoPokerAssets {
public:
    static constexpr double kWidth = 695, kHeight = 524;

    static void playSound(std::string_view name, runtime::Shared* owner);
    static void playMusic(const Ref<Ksound>& music);
    static void stopMusic(const Ref<Ksound>& music);
    static const Ref<Ksound>& ksoundBgMusic();  // silence instead of the room's music
    static const Ref<Ksound>& ksoundBonusMusic();
};

}  // namespace zantalia
