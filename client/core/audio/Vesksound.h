#pragma once
#include "runtime/Callback.h"
#include "runtime/Sound.h"

namespace zantalia {

using runtime::Ref;

class Ksound;

// One playing of a sound. It has no channel while the sound still loads, after it ended, and when it could not start.
class Vesksound : public runtime::Shared {
public:
    using Function = runtime::Callback<void(Vesksound&)>;

    Vesksound(Ksound* ksound, Ref<runtime::SoundChannel> soundchannel, Function onComplete);

    Ksound* ksound() const { return ksound_.get(); }
    // Refused, since the same sound had only just begun.
    bool fBlocked() const { return fBlocked_; }
    bool fMuted() const { return fMuted_; }
    void setFMuted(bool fMuted);
    double volume() const { return volume_; }
    void setVolume(double volume);
    bool fHasSoundChannel() const { return channel_ != nullptr; }
    void stop();

private:
    friend class Ksound;
    friend class Musicman;

    void setSoundchannel(Ref<runtime::SoundChannel> channel);
    void applyVolume();
    void fireComplete();

    Ref<Ksound> ksound_;
    Ref<runtime::SoundChannel> channel_;
    Function complete_;
    int loops_ = 0;
    double volume_ = 1;
    bool fMuted_ = false;
    bool fBlocked_ = false;
};

}  // namespace zantalia
