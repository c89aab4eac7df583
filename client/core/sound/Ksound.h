#pragma once
#include <string>

#include "client/core/data_structures/WeakrefBase.h"

namespace runtime {
class Sound;
class SoundChannel;
}  // namespace runtime

namespace zantalia {

class Ksound;

// One playing of a sound.
class Vesksound : public runtime::Shared {
public:
    using Function = runtime::Callback<void(Vesksound&)>;
    Vesksound(Ksound* ksound, Ref<runtime::SoundChannel> soundchannel, Function functionComplete);
    ~Vesksound() override;

    Ksound* ksound() const { return ksound_.get(); }
    bool fBlocked() const { return fBlocked_; }  // refused: the same sound had just begun
    bool fMuted() const { return fMuted_; }
    void setFMuted(bool fMuted);
    double volume() const { return volume_; }
    void setVolume(double volume);
    bool fHasSoundChannel() const { return bool(soundchannel_); }
    const Ref<runtime::SoundChannel>& soundchannel() const { return soundchannel_; }
    void stop();

private:
    friend class Ksound;
    void attach(Ref<runtime::SoundChannel> soundchannel);
    void applyVolume();

    runtime::Weak<Ksound> ksound_;
    Ref<runtime::SoundChannel> soundchannel_;
    Function complete_;
    double volume_ = 1;
    int loops_ = 0;
    bool fBlocked_ = false;
    bool fMuted_ = false;
};

// A sound by its address. It is loaded at its first use and stays in memory while an owner lives; owners are not kept
// alive. Starts that follow too soon on another are refused.
class Ksound : public WeakrefBase<Ref<runtime::Sound>> {
public:
    using Function = runtime::Callback<void(Ksound&)>;

    // The path is one below "i/".
    static Ref<Ksound> mk(std::string url, double volume = 1, double dtickBlock = 100);
    static const Ref<Ksound>& Nil();  // silent

    std::string url() const;
    double volume() const { return volume_; }
    void setVolume(double volume) { volume_ = volume; }  // of plays to come
    bool fLoadComplete() const { return fLoadComplete_; }

    // Calls on a later frame, also when the sound can't be had.
    void load(const runtime::Shared* objectOwner, Function functionComplete = nullptr);
    Ref<Vesksound> play(const runtime::Shared* objectOwner, Vesksound::Function functionComplete = nullptr) {
        return playWithLoop(objectOwner, 0, std::move(functionComplete));
    }
    // 65535 loops are endless; such a play ends with its last owner.
    Ref<Vesksound> playWithLoop(const runtime::Shared* objectOwner, int loops,
                                Vesksound::Function functionComplete = nullptr);
    void stop(Vesksound* vesksound);
    void stopAll();

    Ksound(std::string url, double volume, double dtickBlock);
    ~Ksound() override;

private:
    void fetch();
    void onLoaded(const Ref<runtime::Sound>& sound, bool fGood);
    void begin(const Ref<Vesksound>& vesksound);
    void completeLater(const Ref<Vesksound>& vesksound);
    void watchOwners();

    std::string path_;
    double volume_, dtickBlock_;
    Ref<runtime::Sound> loading_;
    std::vector<Function> loadFunctions_;
    std::vector<Ref<Vesksound>> waiting_;  // for the file
    std::vector<Ref<Vesksound>> playing_;
    double lastStart_ = -1e9, lastFailure_ = -1e9;
    bool fLoadComplete_ = false;
    bool fWatchingOwners_ = false;
};

}  // namespace zantalia
