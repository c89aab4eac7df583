#pragma once
#include <string>
#include <vector>

#include "client/assets/LoadAgain.h"
#include "client/rooms/Position.h"
#include "runtime/Sound.h"
#include "runtime/Timer.h"

namespace zantalia {

using runtime::Callback;
using runtime::Ref;

// One sound of a room: once, so many times, for a time or without end, as loud as it is where the player stands. Raises
// "soundStart" and "soundComplete".
class RoomSound : public runtime::EventDispatcher {
public:
    static constexpr char SOUND_START[] = "soundStart";
    static constexpr char SOUND_COMPLETE[] = "soundComplete";
    static constexpr int kEndless = 2147483647;

    explicit RoomSound(std::string url, int duration = -1, double defaultVolume = 1, bool fPreload = false,
                       Callback<void()> onLoadSuccess = nullptr, Callback<void()> onLoadError = nullptr);

    // How it sounds at a place across the room, in percent. Between two places it changes evenly.
    void addTransformPoint(int x, int volume, int pan);
    // Follows the listener. Starts when asked to and not playing.
    void update(const Position& listener, bool fStart = true);

    // False when nothing can be heard: with the sound off, the play takes its time all the same.
    bool play(double start = 0, int loops = 0);
    bool playTimed(int duration);
    void stop();
    void pause();
    void resume();  // from the beginning, for what is left of its time
    void mute(bool fMute);
    void setVolume(double volume);
    void setPan(double pan);
    void destroy();

    bool isPlaying() const;
    bool isEndless() const { return fEndless_ && isPlaying(); }
    bool isLoaded() const;
    double getPosition() const;  // milliseconds
    double getLength() const;    // as far as known
    double getDuration() const { return duration_ > 0 ? duration_ : getLength(); }
    double getEndTime() const { return endTime_; }
    double getVolume() const { return transform_.volume; }
    const std::string& getURL() const { return url_; }
    const std::string& getName() const { return name_; }
    void setName(std::string name) { name_ = std::move(name); }
    std::string toString() const { return "[RoomSound  url:" + url_ + "]"; }

private:
    struct TransformPoint {
        int x, vol, pan;
    };

    void load();
    void startChannel(double start, int loops);
    void startStopTimer(double delay);
    void onComplete();
    void onLoaded();
    void onError(runtime::Event& event);
    void applyTransform();

    std::string url_, name_;
    int duration_;
    runtime::SoundTransform transform_;
    std::vector<TransformPoint> points_;  // from left to right
    Ref<runtime::Sound> sound_;
    Ref<runtime::SoundChannel> channel_;
    bool fUpdates_ = true;
    bool fMuted_ = false;
    Ref<runtime::Timer> stopTimer_;
    double endTime_ = 0;
    bool fEndless_ = false;
    LoadAgain again_;
    bool fPart_ = false;  // the channel has only what came before the line broke
    Callback<void()> onLoadSuccess_, onLoadError_;
};

}  // namespace zantalia
