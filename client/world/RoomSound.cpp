#include "client/world/RoomSound.h"

#include <algorithm>
#include <limits>

#include "client/diag/Output.h"
#include "client/world/WorldSounds.h"
#include "runtime/Clock.h"
#include "runtime/LoadEvents.h"

namespace zantalia {

using runtime::Clock;

static constexpr double kForever = std::numeric_limits<double>::infinity();
static constexpr double kWorthResuming = 2000;

RoomSound::RoomSound(std::string url, int duration, double defaultVolume, bool fPreload, Callback<void()> onLoadSuccess,
                     Callback<void()> onLoadError)
    : url_(std::move(url)),
      name_(url_.substr(url_.rfind('/') + 1)),
      duration_(duration),
      onLoadSuccess_(std::move(onLoadSuccess)),
      onLoadError_(std::move(onLoadError)) {
    transform_.volume = defaultVolume;
    if (fPreload) load();
}

void RoomSound::load() {
    if (sound_) return;
    sound_ = runtime::make<runtime::Sound>();
    sound_->listen("complete", this, &RoomSound::onLoaded);
    for (const char* event : {"ioError", "securityError"}) sound_->listen(event, this, &RoomSound::onError);
    sound_->load(url_);
}

void RoomSound::onLoaded() {
    again_ = {};
    if (fPart_ && channel_) {
        const bool fHeard = fUpdates_;
        const double position = channel_->position(), volume = transform_.volume;
        channel_->stop();
        if (!fHeard) transform_.volume = 0;
        startChannel(position, kEndless);
        transform_.volume = volume;
        fUpdates_ = fHeard;
    }
    onLoadSuccess_();
}

void RoomSound::onError(runtime::Event& event) {
    auto* error = dynamic_cast<runtime::ErrorEvent*>(&event);
    Output::warn(toString() + " " + (error ? error->text() : event.type().text()));
    const int status = sound_->httpStatus();
    sound_ = nullptr;  // who plays it again may have a better line
    // What plays on and on goes on with what is there until the rest comes.
    const auto loadRest = [this] {
        if (fPart_ && channel_) load();
    };
    if (isEndless() && channel_ && again_.later(status, {this, loadRest})) {
        channel_->removeEventListener("soundComplete", {this, &RoomSound::onComplete});
        fPart_ = true;
        return;
    }
    onLoadError_();
}

void RoomSound::destroy() {
    stop();
    sound_ = nullptr;
}

// --- volume and pan ---

void RoomSound::addTransformPoint(int x, int volume, int pan) {
    auto place = std::upper_bound(
        points_.begin(), points_.end(), x, [](int left, const TransformPoint& point) { return left < point.x; });
    points_.insert(place, {x, volume, pan});
}

void RoomSound::update(const Position& listener, bool fStart) {
    if (!WorldSounds::enabled() || !fUpdates_) return;
    if (!points_.empty()) {
        int x = int(listener.a);
        double volume = points_[0].vol, pan = points_[0].pan;
        auto upper = std::find_if(points_.begin() + 1, points_.end(), [x](const auto& point) { return point.x >= x; });
        if (upper != points_.end()) {
            const TransformPoint& lower = *(upper - 1);
            double t = upper->x == lower.x ? 1 : double(x - lower.x) / (upper->x - lower.x);
            volume = (1 - t) * lower.vol + t * upper->vol;
            pan = (1 - t) * lower.pan + t * upper->pan;
        }
        setPan(std::max(pan, 0.0) / 100);
        setVolume(std::max(volume, 0.0) / 100);
    }
    if (!channel_ && fStart) play(0, kEndless);
}

void RoomSound::applyTransform() {
    if (channel_) channel_->setTransform(transform_);
}
void RoomSound::setVolume(double volume) {
    transform_.volume = volume;
    applyTransform();
}
void RoomSound::setPan(double pan) {
    transform_.pan = pan;
    applyTransform();
}

void RoomSound::mute(bool fMute) {
    fMuted_ = fMute;
    fUpdates_ = !fMute;
    if (!channel_) return;
    if (fMute) {
        channel_->setVolume(0);
    } else {
        applyTransform();
    }
}

// --- playing ---

bool RoomSound::play(double start, int loops) {
    load();
    fMuted_ = false;
    double length = getLength();
    if (start > length || start < 0) start = 0;
    double planned = start > 0 ? (loops - 1) * length + length - start : loops * length;
    if (planned == 0) planned = double(loops) * duration_;
    if (WorldSounds::enabled() && channel_) stop();

    fEndless_ = loops == kEndless;
    bool fEndless = fEndless_ || planned < 0;
    endTime_ = fEndless ? kForever : Clock::now() + planned;
    // Played from its beginning all the same, and cut off when its time is over.
    if (start > 0 && !fEndless) ++loops;
    startChannel(0, loops);
    if (planned > 0 && !fEndless) startStopTimer(planned);
    dispatchEvent(runtime::Event(SOUND_START));
    return bool(channel_);
}

bool RoomSound::playTimed(int duration) {
    load();
    if (WorldSounds::enabled() && channel_) stop();
    startChannel(0, runtime::Sound::kEndless);
    if (duration > 0) startStopTimer(duration);
    dispatchEvent(runtime::Event(SOUND_START));
    return bool(channel_);
}

void RoomSound::startChannel(double start, int loops) {
    if (!WorldSounds::enabled()) return;
    fUpdates_ = true;
    fPart_ = false;
    channel_ = sound_->play(start, loops, transform_);
    if (!channel_) return Output::debug("unable to play sound " + toString());
    channel_->listen("soundComplete", this, &RoomSound::onComplete);
}

void RoomSound::startStopTimer(double delay) {
    if (stopTimer_) return;
    stopTimer_ = runtime::make<runtime::Timer>(delay, 1, runtime::Listener(this, &RoomSound::onComplete));
    stopTimer_->start();
}

void RoomSound::onComplete() {
    stop();
    dispatchEvent(runtime::Event(SOUND_COMPLETE));
}

void RoomSound::stop() {
    pause();
    if (stopTimer_) stopTimer_->stop();
    stopTimer_ = nullptr;
    endTime_ = 0;
}

void RoomSound::pause() {
    if (channel_) channel_->stop();
    channel_ = nullptr;
    fUpdates_ = false;
}

void RoomSound::resume() {
    if (!WorldSounds::enabled()) return;
    fUpdates_ = true;
    double left = endTime_ - Clock::now();
    if (!channel_ && left > kWorthResuming) playTimed(left == kForever ? 0 : int(left));
    if (fMuted_) mute(true);  // other music plays now
}

bool RoomSound::isPlaying() const { return Clock::now() < endTime_; }
bool RoomSound::isLoaded() const { return sound_ && sound_->isLoaded(); }
double RoomSound::getPosition() const { return channel_ ? channel_->position() : 0; }
double RoomSound::getLength() const { return sound_ ? sound_->length() : 0; }

}  // namespace zantalia
