#pragma once
#include <algorithm>
#include <atomic>
#include <mutex>

#include "runtime/Sound.h"
#include "runtime/SoundDecoder.h"
#include "runtime/SoundDevice.h"

namespace runtime {

// What has come of a sound: its beginning decoded, and the file for the rest. It only grows, until all is there;
// guarded by the engine's lock.
struct Samples {
    static constexpr std::size_t kBlock = 1 << 15, kBlocks = 4;

    int rate = 44100;
    int channels = 1;
    std::int64_t count = 0;  // moments, with a sample for each channel
    bool fEnded = false;     // no more will come
    std::vector<std::unique_ptr<std::int16_t[]>> blocks;
    std::string file;  // as far as it was decoded; none once the blocks hold all

    void append(const std::vector<std::int16_t>& samples);
    std::int64_t countKept() const { return std::min(count, std::int64_t(blocks.size() * kBlock) / channels); }
    float at(std::int64_t moment, int channel) const {
        std::size_t i = std::size_t(moment) * std::size_t(channels) + std::size_t(channel);
        return float(blocks[i / kBlock][i % kBlock]) / 32768;
    }
    double milliseconds(double moments) const { return moments * 1000 / rate; }
};

// Plays sounds together: through the sound device, or, where there is none, silently by the clock.
class SoundEngine {
public:
    static constexpr int kRate = 44100;
    static SoundEngine& get();

    // Every call comes from the program's thread. The channel is held until it ends.
    std::uint64_t start(std::shared_ptr<Samples> samples, double milliseconds, int passes, SoundTransform transform);
    void hold(std::uint64_t voice, const Ref<SoundChannel>& channel) { channels_[voice] = channel; }
    void stop(std::uint64_t voice);
    void stopAll();
    bool isPlaying(std::uint64_t voice) const { return channels_.contains(voice); }
    double position(std::uint64_t voice);
    void setTransform(std::uint64_t voice, SoundTransform transform);
    // `file`: the bytes that they came from.
    void append(Samples& samples, std::string_view file, const std::vector<std::int16_t>& more, int rate, int channels,
                bool fLast);

    void setVolume(double volume) { volume_ = float(std::clamp(volume, 0.0, 1.0)); }
    double volume() const { return volume_; }
    void setMuted(bool fMuted) { fMuted_ = fMuted; }
    bool isMuted() const { return fMuted_; }
    void forbidDevice() { fDeviceAllowed_ = false; }

    // Adds up the next moments, left and right side by side.
    void mix(float* out, int moments);

private:
    // What a voice needs of a long sound beyond its beginning. It decodes the file for itself, a little ahead.
    struct Ahead {
        std::unique_ptr<SoundDecoder> decoder;
        std::size_t taken = 0;   // of the file
        std::int64_t first = 0;  // the moment with which the samples begin
        std::vector<std::int16_t> samples;

        void decode(const Samples& sound, std::int64_t from);
        std::int64_t end(int channels) const { return first + std::int64_t(samples.size()) / channels; }
    };

    struct Voice {
        std::uint64_t id = 0;
        std::shared_ptr<Samples> samples;
        double at = 0;           // moments from the sound's beginning
        int passesLeft = 1;      // this one included; endless above Sound::kEndless
        bool fRepeated = false;  // what comes before the beginning is the end
        bool fStopping = false;
        float left = 0, right = 0;  // as loud as at the last moment
        SoundTransform transform;
        Ahead ahead;

        bool advance(double moments);                   // false at its end
        bool decodeAhead(double moments, int& slices);  // false while what sounds next isn't there
        double millisecondsLeft() const;
        float sample(std::int64_t moment, int channel) const;
    };

    struct Ended {
        std::uint64_t voice;
        double milliseconds;
    };

    SoundEngine();
    void openDevice();
    bool isByClock() const { return !device_ && !fOpening_; }
    void catchUp();
    void plan();
    void mixVoice(Voice& voice, float* out, int moments);
    Voice* find(std::uint64_t voice);
    void tellEnded(const std::vector<Ended>& voices);

    std::mutex mutex_;
    std::vector<Voice> voices_;
    std::unordered_map<std::uint64_t, Ref<SoundChannel>> channels_;
    std::atomic<float> volume_ = 1;
    std::atomic<bool> fMuted_ = false;
    float master_ = 1;  // as loud as at the last moment

    bool fDeviceAllowed_ = true;
    bool fDeviceTried_ = false;
    bool fOpening_ = false;
    double caughtUp_ = 0;  // by the clock
    std::uint64_t planned_ = 0;
    Ref<EventDispatcher> self_;
    std::unique_ptr<SoundDevice> device_;  // asks for more until it is gone: the first to go
};

}  // namespace runtime
