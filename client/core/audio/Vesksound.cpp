#include "client/core/audio/Vesksound.h"

#include "client/core/audio/Ksound.h"

namespace zantalia {

Vesksound::Vesksound(Ksound* ksound, Ref<runtime::SoundChannel> soundchannel, Function onComplete)
    : ksound_(ksound), complete_(std::move(onComplete)) {
    setSoundchannel(std::move(soundchannel));
}

void Vesksound::setSoundchannel(Ref<runtime::SoundChannel> channel) {
    channel_ = std::move(channel);
    if (channel_) applyVolume();
}

void Vesksound::applyVolume() {
    if (channel_) channel_->setVolume(fMuted_ ? 0 : volume_);
}

void Vesksound::setFMuted(bool fMuted) {
    fMuted_ = fMuted;
    applyVolume();
}

void Vesksound::setVolume(double volume) {
    volume_ = volume;
    applyVolume();
}

void Vesksound::stop() {
    Ref<Vesksound> keep(this);
    ksound_->stop(this);
    channel_ = nullptr;
}

void Vesksound::fireComplete() { complete_(*this); }

}  // namespace zantalia
