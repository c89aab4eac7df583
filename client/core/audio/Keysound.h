#pragma once
#include <optional>

#include "client/core/data_structures/Value.h"
#include "runtime/Callback.h"
#include "runtime/Sound.h"

namespace zantalia {

// One entry of the music stack. Plays its sound itself, or through the functions of whoever pushed it.
class Keysound : public Shared {
public:
    using Start = runtime::Callback<Ref<runtime::SoundChannel>(const Ref<runtime::Sound>& sound, int loops)>;
    using Mute = runtime::Callback<void(const Ref<runtime::SoundChannel>& channel, bool fMute)>;
    using Stop = runtime::Callback<void(const Ref<runtime::SoundChannel>& channel)>;

    Keysound(Value key, Ref<runtime::Sound> sound, int loops, Start startMusic, Mute muteMusic, Stop stopMusic,
             std::optional<runtime::SoundTransform> soundtransform = std::nullopt);

    bool fStarted() const { return fStarted_; }
    const Value& key() const { return key_; }
    const Ref<runtime::Sound>& sound() const { return sound_; }
    const Ref<runtime::SoundChannel>& soundchannel() const { return channel_; }
    Ref<runtime::SoundChannel> start();
    void mute(bool fMute);
    void stop();

private:
    Value key_;
    Ref<runtime::Sound> sound_;
    Ref<runtime::SoundChannel> channel_;
    int loops_;
    Start start_;
    Mute mute_;
    Stop stop_;
    std::optional<runtime::SoundTransform> transform_;
    bool fStarted_ = false;
};

}  // namespace zantalia
