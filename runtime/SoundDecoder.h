#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace runtime {

// Turns a sound file into samples while the file still comes in. Used by one thread at a time.
class SoundDecoder {
public:
    // By the first bytes of the file; none for what is no sound.
    static std::unique_ptr<SoundDecoder> forFile(std::string_view begin);
    virtual ~SoundDecoder() = default;

    // Takes the next bytes and appends the samples that can be told now, the channels of each moment side by side.
    // False when the file is broken; what came out before stays good.
    virtual bool decode(std::string_view bytes, bool fLast, std::vector<std::int16_t>& samples) = 0;

    int rate() const { return rate_; }  // samples a second; 0 until known
    int channels() const { return channels_; }

protected:
    int rate_ = 0;
    int channels_ = 0;
};

}  // namespace runtime
