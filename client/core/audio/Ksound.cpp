#include "client/core/audio/Ksound.h"

#include <stdexcept>

#include "client/boot/Interface.h"
#include "client/core/time/Delayer.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Clock;
using runtime::make;
using runtime::Shared;

static constexpr double retryAfter = 10000;
static constexpr double watchEvery = 1000;

Ref<Ksound> Ksound::mk(const std::string& url, double volume, double dtickBlock) {
    return make<Ksound>(Interface::imagePathOffset() + url, volume, dtickBlock);
}

const Ref<Ksound>& Ksound::Nil() {
    static const Ref<Ksound> nil = make<Ksound>("", 0, 0);
    return nil;
}

Ksound::Ksound(std::string url, double volume, double dtickBlock)
    : url_(std::move(url)), volume_(volume), block_(dtickBlock) {}

Ksound::~Ksound() = default;

void Ksound::addOwner(Shared* owner) {
    if (!owner) throw std::invalid_argument("Must pass in an owner");
    hasOwner();
    if (std::none_of(owners_.begin(), owners_.end(), [&](auto& o) { return o == owner; })) owners_.emplace_back(owner);
    if (!std::exchange(fWatching_, true)) Delayer::call(watchEvery, {this, &Ksound::watch});
}

bool Ksound::hasOwner() {
    std::erase_if(owners_, [](const auto& owner) { return !owner; });
    return !owners_.empty();
}

// Single plays run out; repeated ones and the sound itself go with the last owner.
void Ksound::watch() {
    fWatching_ = false;
    if (!hasOwner()) {
        for (const Ref<Vesksound>& play : std::vector(plays_)) {
            if (play->loops_ > 1) stop(play.get());
        }
        if (state_ == State::Loaded && plays_.empty()) {
            sound_ = nullptr;
            state_ = State::None;
        }
    }
    if (hasOwner() || !plays_.empty()) {
        fWatching_ = true;
        Delayer::call(watchEvery, {this, &Ksound::watch});
    }
}

void Ksound::load(Shared* owner, Function onComplete) {
    addOwner(owner);
    if (url_.empty() || state_ == State::Loaded) {
        Delayer::nextFrameWithParams(onComplete ? onComplete : Function(this, [](Ksound&) {}), std::ref(*this));
        return;
    }
    if (onComplete) loaded_.push_back(std::move(onComplete));
    fetch();
}

void Ksound::fetch() {
    if (state_ == State::Loading) return;
    if (state_ == State::Failed && Clock::now() - failedAt_ < retryAfter) return finishLoading();
    state_ = State::Loading;
    sound_ = make<runtime::Sound>();
    sound_->listen("complete", this, &Ksound::onLoaded);
    sound_->listen("ioError", this, &Ksound::onFailed);
    sound_->load(url_);
}

void Ksound::onLoaded() {
    state_ = State::Loaded;
    finishLoading();
}

void Ksound::onFailed() {
    state_ = State::Failed;
    failedAt_ = Clock::now();
    sound_ = nullptr;
    finishLoading();
}

void Ksound::finishLoading() {
    for (const Function& function : std::exchange(loaded_, {})) {
        if (function) Delayer::nextFrameWithParams(function, std::ref(*this));
    }
    // Taps that came while it loaded are one sound now.
    bool fStarted = false;
    for (const Ref<Vesksound>& play : std::vector(plays_)) {
        if (play->channel_) continue;
        if (state_ != State::Loaded || (fStarted && block_ > 0)) {
            completeNextFrame(play);
        } else {
            start(play);
            fStarted = true;
        }
    }
}

Ref<Vesksound> Ksound::play(Shared* owner, Vesksound::Function onComplete) {
    return playWithLoop(owner, 0, std::move(onComplete));
}

Ref<Vesksound> Ksound::playWithLoop(Shared* owner, int loops, Vesksound::Function onComplete) {
    auto play = make<Vesksound>(this, nullptr, std::move(onComplete));
    play->loops_ = loops;
    if (url_.empty()) {
        completeNextFrame(play);
        return play;
    }
    addOwner(owner);
    bool fBlocked = state_ == State::Loaded && block_ > 0 && Clock::now() - startedAt_ < block_;
    play->fBlocked_ = fBlocked;
    if (fBlocked) return play;
    plays_.push_back(play);
    if (state_ == State::Loaded) {
        start(play);
    } else {
        fetch();
    }
    return play;
}

void Ksound::start(const Ref<Vesksound>& play) {
    startedAt_ = Clock::now();
    if (volume_ != 1) play->volume_ = play->volume_ * volume_;
    Ref<runtime::SoundChannel> channel = sound_->play(0, play->loops_, {play->fMuted_ ? 0 : play->volume_});
    if (!channel) return completeNextFrame(play);
    channel->listen("soundComplete", play, [this, p = play.get()] {
        Ref<Vesksound> keep(p);
        forget(p);
        p->channel_ = nullptr;
        p->fireComplete();
    });
    play->setSoundchannel(channel);
}

void Ksound::completeNextFrame(const Ref<Vesksound>& play) {
    forget(play.get());
    Delayer::queue([play] { play->fireComplete(); });
}

void Ksound::forget(Vesksound* play) {
    std::erase_if(plays_, [&](const Ref<Vesksound>& p) { return p == play; });
}

void Ksound::stop(Vesksound* instance) {
    Ref<Vesksound> keep(instance);
    forget(instance);
    if (instance->channel_) instance->channel_->stop();
}

void Ksound::stopAll() {
    for (const Ref<Vesksound>& play : std::vector(plays_)) play->stop();
}

}  // namespace zantalia
