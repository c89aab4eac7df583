#include "client/core/audio/Keysound.h"

#include "client/diag/Output.h"

namespace zantalia {

Keysound::Keysound(Value key, Ref<runtime::Sound> sound, int loops, Start startMusic, Mute muteMusic, Stop stopMusic,
                   std::optional<runtime::SoundTransform> soundtransform)
    : key_(std::move(key)),
      sound_(std::move(sound)),
      loops_(loops),
      start_(std::move(startMusic)),
      mute_(std::move(muteMusic)),
      stop_(std::move(stopMusic)),
      transform_(soundtransform) {}

Ref<runtime::SoundChannel> Keysound::start() {
    std::string volume = transform_ ? std::to_string(transform_->volume) : "none";
    Output::trace("Keysound::start called functionStartMusic is: " + std::string(start_ ? "given" : "none") +
                  " loops: " + std::to_string(loops_) + " soundtransform: " + volume);
    fStarted_ = true;
    if (start_) {
        channel_ = start_(sound_, loops_);
        if (channel_ && transform_) channel_->setTransform(*transform_);
    } else if (sound_) {
        channel_ = sound_->play(0, loops_, transform_.value_or(runtime::SoundTransform()));
    }
    return channel_;
}

void Keysound::mute(bool fMute) {
    if (mute_) {
        mute_(channel_, fMute);
    } else if (channel_) {
        channel_->setVolume(fMute ? 0 : transform_ ? transform_->volume : 1);
    }
}

void Keysound::stop() {
    if (stop_) return stop_(channel_);
    if (channel_) std::exchange(channel_, nullptr)->stop();
}

}  // namespace zantalia
