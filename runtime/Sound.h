#pragma once
#include <functional>
#include <optional>
#include <string>

#include "runtime/EventDispatcher.h"

namespace runtime {

class HttpRequest;
struct HttpReply;
class SoundChannel;
class SoundDecoder;
struct Samples;

struct SoundTransform {
    double volume = 1;  // 0 to 1, and above
    double pan = 0;     // -1 left, 1 right
};

// A sound file (MP3, Ogg Vorbis or WAV, told by its content), from an address or from memory. Raises "progress", then
// "complete" or "ioError". It can be played as soon as its beginning is there.
class Sound : public EventDispatcher {
public:
    static constexpr int kEndless = 65535;  // loops, and everything above

    Sound();
    explicit Sound(const std::string& url);
    ~Sound() override;

    void load(const std::string& url);
    // The device's own copies: `fetch` gives one if there is any, `store` takes what has come and can be played.
    using Fetch = std::function<std::optional<std::string>(const std::string& url)>;
    using Store = std::function<void(const std::string& url, const HttpReply& reply)>;
    static void keepFiles(Fetch fetch, Store store);
    void loadBytes(std::string file);
    // Ends loading; nothing is raised after it. What plays goes on with what is there.
    void close();

    // Plays it `loops` times (0 and 1: once), the first time from a position in milliseconds. The channel plays to its
    // end even when nobody holds it. None when the sound can't be played: broken, or not loading.
    Ref<SoundChannel> play(double start = 0, int loops = 0, SoundTransform transform = {});

    const std::string& url() const { return url_; }
    // Milliseconds that are known so far; all of it after "complete".
    double length() const;
    double bytesLoaded() const { return bytesLoaded_; }
    double bytesTotal() const { return bytesTotal_; }
    bool isLoaded() const { return fLoaded_; }
    int httpStatus() const { return httpStatus_; }  // after "ioError"; 0: no answer came

private:
    struct Decoding;
    void onProgress();
    void onComplete();
    void onError(Event& event);
    void begin();
    void request();
    void take(std::string_view file, bool fAll);
    void decodeMore();
    void decoded(bool fGood);

    std::string url_;
    Ref<HttpRequest> request_;
    std::shared_ptr<Samples> samples_;
    std::shared_ptr<Decoding> decoding_;
    double bytesLoaded_ = 0;
    double bytesTotal_ = 0;
    bool fLoaded_ = false;
    int httpStatus_ = 0;
};

// One playing of a sound. Raises "soundComplete" when it ends by itself.
class SoundChannel : public EventDispatcher {
public:
    explicit SoundChannel(std::uint64_t voice, SoundTransform transform) : voice_(voice), transform_(transform) {}

    void stop();
    // Milliseconds in the sound, from its beginning; after the end, where it ended.
    double position() const;
    bool isPlaying() const;
    SoundTransform transform() const { return transform_; }
    void setTransform(SoundTransform transform);
    void setVolume(double volume) { setTransform({volume, transform_.pan}); }
    void setPan(double pan) { setTransform({transform_.volume, pan}); }

private:
    friend class SoundEngine;

    std::uint64_t voice_;
    SoundTransform transform_;
    double rest_ = 0;
};

// What all sounds go through. Without a sound device, and on the test clock, everything plays silently by the clock.
class SoundMixer {
public:
    static double volume();
    static void setVolume(double volume);
    // Silent whatever the volume is: while the program is in the background.
    static bool isMuted();
    static void setMuted(bool fMuted);
    // For runs without ears: everything plays by the clock from the start.
    static void forbidDevice();
    // Ends all channels; their "soundComplete" does not come.
    static void stopAll();
};

}  // namespace runtime
