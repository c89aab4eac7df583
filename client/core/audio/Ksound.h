#pragma once
#include <string>
#include <vector>

#include "client/core/audio/Vesksound.h"

namespace zantalia {

// A sound by its address below the image path: "i/audio/buttons/standard.mp3". Whoever loads or plays it is an owner;
// the sound stays in memory while one of them lives.
class Ksound : public runtime::Shared {
public:
    using Function = runtime::Callback<void(Ksound&)>;

    // Within `dtickBlock` milliseconds of its start it does not start again; 0 or less: it always does.
    static Ref<Ksound> mk(const std::string& url, double volume = 1, double dtickBlock = 100);
    static const Ref<Ksound>& Nil();  // silence

    const std::string& url() const { return url_; }
    double volume() const { return volume_; }
    void setVolume(double volume) { volume_ = volume; }  // of plays started later
    bool fLoadComplete() const { return state_ == State::Loaded || state_ == State::Failed; }

    // Success or failure, the function is called on a later frame.
    void load(runtime::Shared* owner, Function onComplete = nullptr);
    Ref<Vesksound> play(runtime::Shared* owner, Vesksound::Function onComplete = nullptr);
    // 0 and 1 play once, 65535 without end. A repeated sound stops with its last owner.
    Ref<Vesksound> playWithLoop(runtime::Shared* owner, int loops, Vesksound::Function onComplete = nullptr);
    void stop(Vesksound* instance);
    void stopAll();

    Ksound(std::string url, double volume, double dtickBlock);
    ~Ksound() override;

private:
    enum class State { None, Loading, Loaded, Failed };
    void addOwner(runtime::Shared* owner);
    bool hasOwner();
    void fetch();
    void onLoaded();
    void onFailed();
    void finishLoading();
    void start(const Ref<Vesksound>& play);
    void completeNextFrame(const Ref<Vesksound>& play);
    void forget(Vesksound* play);
    void watch();

    std::string url_;
    double volume_, block_;
    State state_ = State::None;
    double failedAt_ = 0;
    double startedAt_ = -1e9;
    Ref<runtime::Sound> sound_;
    std::vector<runtime::Weak<runtime::Shared>> owners_;
    std::vector<Function> loaded_;
    std::vector<Ref<Vesksound>> plays_;  // waiting and playing
    bool fWatching_ = false;
};

}  // namespace zantalia
