#include "client/core/sound/Ksound.h"

#include "client/boot/Interface.h"
#include "runtime/Clock.h"
#include "runtime/Sound.h"

namespace zantalia {

using namespace runtime;

constexpr double kRetryAfter = 10000;  // ms after a failed load

// --- one play ---

Vesksound::Vesksound(Ksound* ksound, Ref<SoundChannel> soundchannel, Function functionComplete)
    : ksound_(ksound), soundchannel_(std::move(soundchannel)), complete_(std::move(functionComplete)) {}

Vesksound::~Vesksound() = default;

void Vesksound::setFMuted(bool fMuted) {
    fMuted_ = fMuted;
    applyVolume();
}

void Vesksound::setVolume(double volume) {
    volume_ = volume;
    applyVolume();
}

void Vesksound::applyVolume() {
    if (soundchannel_) soundchannel_->setVolume(fMuted_ ? 0 : volume_);
}

void Vesksound::attach(Ref<SoundChannel> soundchannel) {
    soundchannel_ = std::move(soundchannel);
    applyVolume();
}

void Vesksound::stop() {
    Ref<Vesksound> keep(this);
    if (ksound_) ksound_->stop(this);
    soundchannel_ = nullptr;
}

// --- the sound ---

Ksound::Ksound(std::string url, double volume, double dtickBlock)
    : path_(std::move(url)), volume_(volume), dtickBlock_(dtickBlock) {}

Ksound::~Ksound() = default;

Ref<Ksound> Ksound::mk(std::string url, double volume, double dtickBlock) {
    return make<Ksound>(std::move(url), volume, dtickBlock);
}

const Ref<Ksound>& Ksound::Nil() {
    static const Ref<Ksound> nil = make<Ksound>("", 1, 0);
    return nil;
}

std::string Ksound::url() const {
    return path_.empty() ? "" : Interface::imagePathOffset() + path_;
}

void Ksound::load(const Shared* objectOwner, Function functionComplete) {
    bool fKnown = path_.empty() || _value();
    _add(objectOwner, _value());
    if (fKnown) {
        if (functionComplete) Delayer::nextFrame({this, [this, functionComplete] { functionComplete(*this); }});
        return;
    }
    if (functionComplete) loadFunctions_.push_back(std::move(functionComplete));
    fetch();
}

void Ksound::fetch() {
    if (loading_) return;
    if (Clock::now() - lastFailure_ < kRetryAfter) {
        Delayer::nextFrame({this, [this] { onLoaded(nullptr, false); }});
        return;
    }
    loading_ = make<Sound>();
    loading_->addEventListener("complete", {this, [this] { onLoaded(std::exchange(loading_, nullptr), true); }});
    loading_->addEventListener("ioError", {this, [this] {
                                               lastFailure_ = Clock::now();
                                               onLoaded(std::exchange(loading_, nullptr), false);
                                           }});
    loading_->load(url());
}

void Ksound::onLoaded(const Ref<Sound>& sound, bool fGood) {
    fLoadComplete_ = true;
    if (fGood) _add(make<EventDispatcher>().get(), sound);  // for the owners there are
    for (Function& function : std::exchange(loadFunctions_, {})) {
        Delayer::nextFrame({this, [this, function] { function(*this); }});
    }
    bool fFirst = true;
    for (const Ref<Vesksound>& play : std::exchange(waiting_, {})) {
        // Taps that came while the sound was loading are heard as one.
        if (fGood && (std::exchange(fFirst, false) || dtickBlock_ <= 0)) {
            begin(play);
        } else {
            completeLater(play);
        }
    }
}

Ref<Vesksound> Ksound::playWithLoop(const Shared* objectOwner, int loops, Vesksound::Function functionComplete) {
    auto play = make<Vesksound>(this, nullptr, std::move(functionComplete));
    play->loops_ = loops;
    if (path_.empty()) {
        completeLater(play);
        return play;
    }
    load(objectOwner);
    if (!_value()) {
        waiting_.push_back(play);
    } else if (dtickBlock_ > 0 && Clock::now() - lastStart_ < dtickBlock_) {
        play->fBlocked_ = true;
    } else {
        begin(play);
    }
    return play;
}

void Ksound::begin(const Ref<Vesksound>& play) {
    Ref<Sound> sound = _value();
    if (volume_ != 1) play->volume_ = volume_;
    Ref<SoundChannel> channel = sound ? sound->play(0, play->loops_) : nullptr;
    if (!channel) return completeLater(play);
    lastStart_ = Clock::now();
    play->attach(channel);
    playing_.push_back(play);
    channel->addEventListener("soundComplete", {this, [this, weak = Weak<Vesksound>(play)] {
                                                    Ref<Vesksound> ended = weak.lock();
                                                    if (!ended) return;
                                                    std::erase(playing_, ended);
                                                    ended->soundchannel_ = nullptr;
                                                    ended->complete_(*ended);
                                                }});
    if (play->loops_ > 1) watchOwners();
}

void Ksound::completeLater(const Ref<Vesksound>& play) {
    Delayer::queue([play] { play->complete_(*play); });
}

// What repeats would go on for ever when nobody is left to stop it.
void Ksound::watchOwners() {
    if (fWatchingOwners_) return;
    fWatchingOwners_ = true;
    Delayer::call(1000, {this, [this] {
                             fWatchingOwners_ = false;
                             bool fRepeats = std::any_of(playing_.begin(), playing_.end(),
                                                         [](const Ref<Vesksound>& play) { return play->loops_ > 1; });
                             if (fRepeats && _value()) return watchOwners();
                             for (const Ref<Vesksound>& play : std::vector(playing_)) {
                                 if (play->loops_ > 1) play->stop();
                             }
                         }});
}

void Ksound::stop(Vesksound* vesksound) {
    Ref<Vesksound> play(vesksound);
    std::erase(waiting_, play);
    std::erase(playing_, play);
    if (play->soundchannel_) play->soundchannel_->stop();
}

void Ksound::stopAll() {
    waiting_.clear();
    for (const Ref<Vesksound>& play : std::vector(playing_)) play->stop();
}

}  // namespace zantalia
