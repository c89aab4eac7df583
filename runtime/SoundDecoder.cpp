#include "runtime/SoundDecoder.h"

#include <SDL_audio.h>
#include <mpg123.h>
#include <vorbis/vorbisfile.h>

#include <cerrno>
#include <mutex>

namespace runtime {
namespace {

class Mp3Decoder : public SoundDecoder {
public:
    Mp3Decoder() {
        static const int ready = mpg123_init();
        handle_ = ready == MPG123_OK ? mpg123_new(nullptr, nullptr) : nullptr;
        if (!handle_) return;
        mpg123_param(handle_, MPG123_ADD_FLAGS, MPG123_QUIET, 0);
        mpg123_format_none(handle_);
        mpg123_format2(handle_, 0, MPG123_MONO | MPG123_STEREO, MPG123_ENC_SIGNED_16);
        mpg123_open_feed(handle_);
    }
    ~Mp3Decoder() override { mpg123_delete(handle_); }

    bool decode(std::string_view bytes, bool fLast, std::vector<std::int16_t>& samples) override {
        if (!handle_) return false;
        mpg123_feed(handle_, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
        std::int16_t buffer[16384];
        while (true) {
            std::size_t size = 0;
            int result = mpg123_read(handle_, buffer, sizeof(buffer), &size);
            samples.insert(samples.end(), buffer, buffer + size / 2);
            if (result == MPG123_NEW_FORMAT && rate_ == 0) {
                long rate = 0;
                int encoding = 0;
                mpg123_getformat(handle_, &rate, &channels_, &encoding);
                rate_ = int(rate);
            } else if (result == MPG123_NEED_MORE || result == MPG123_DONE) {
                return rate_ > 0 || !fLast;
            } else if (result != MPG123_OK) {
                return false;  // an error, or another format midway
            }
        }
    }

private:
    mpg123_handle* handle_;
};

class OggDecoder : public SoundDecoder {
public:
    ~OggDecoder() override {
        if (fOpen_) ov_clear(&file_);
    }

    bool decode(std::string_view bytes, bool fLast, std::vector<std::int16_t>& samples) override {
        bytes_ += bytes;
        if (!fOpen_ && !open()) return !fLast && !fOpen_;
        std::int16_t buffer[4096];
        while (true) {
            long size = ov_read(&file_, reinterpret_cast<char*>(buffer), sizeof(buffer), 0, 2, 1, nullptr);
            if (size == OV_HOLE) continue;
            if (size < 0) return false;
            if (size == 0) break;  // all that is here
            samples.insert(samples.end(), buffer, buffer + size / 2);
        }
        bytes_.erase(0, std::exchange(at_, 0));
        return true;
    }

private:
    bool open() {
        at_ = 0;
        ov_callbacks callbacks{&read, nullptr, nullptr, nullptr};
        if (ov_open_callbacks(this, &file_, nullptr, 0, callbacks) != 0) return false;
        fOpen_ = true;
        const vorbis_info* info = ov_info(&file_, -1);
        rate_ = int(info->rate);
        channels_ = info->channels;
        return channels_ <= 2;
    }
    static std::size_t read(void* to, std::size_t, std::size_t count, void* self) {
        auto& decoder = *static_cast<OggDecoder*>(self);
        count = decoder.bytes_.copy(static_cast<char*>(to), count, decoder.at_);
        decoder.at_ += count;
        errno = 0;  // else the library takes "no more yet" for an error
        return count;
    }

    OggVorbis_File file_;
    bool fOpen_ = false;
    std::string bytes_;
    std::size_t at_ = 0;
};

class WavDecoder : public SoundDecoder {
public:
    bool decode(std::string_view bytes, bool fLast, std::vector<std::int16_t>& samples) override {
        bytes_ += bytes;
        if (!fLast) return true;
        SDL_AudioSpec spec;
        Uint8* data = nullptr;
        Uint32 size = 0;
        if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(bytes_.data(), int(bytes_.size())), 1, &spec, &data, &size))
            return false;
        rate_ = spec.freq;
        channels_ = std::min<int>(spec.channels, 2);
        SDL_AudioCVT convert;
        bool fDone = build(convert, spec);
        if (fDone) {
            std::vector<Uint8> room(std::size_t(size) * std::size_t(std::max(convert.len_mult, 1)));
            std::copy_n(data, size, room.data());
            convert.buf = room.data();
            convert.len = convert.len_cvt = int(size);
            fDone = !convert.needed || SDL_ConvertAudio(&convert) == 0;
            auto begin = reinterpret_cast<const std::int16_t*>(room.data());
            samples.insert(samples.end(), begin, begin + convert.len_cvt / 2);
        }
        SDL_FreeWAV(data);
        return fDone;
    }

private:
    // One worker at a time: at its first use the library looks for its converters, without a lock of its own.
    bool build(SDL_AudioCVT& convert, const SDL_AudioSpec& spec) const {
        static std::mutex mutex;
        std::lock_guard lock(mutex);
        return SDL_BuildAudioCVT(&convert, spec.format, spec.channels, rate_, AUDIO_S16SYS, Uint8(channels_), rate_) >=
               0;
    }

    std::string bytes_;
};

}  // namespace

std::unique_ptr<SoundDecoder> SoundDecoder::forFile(std::string_view begin) {
    if (begin.starts_with("OggS")) return std::make_unique<OggDecoder>();
    if (begin.starts_with("RIFF")) return std::make_unique<WavDecoder>();
    bool fFrame = begin.size() > 1 && begin[0] == '\xFF' && (begin[1] & 0xE0) == 0xE0;
    if (fFrame || begin.starts_with("ID3")) return std::make_unique<Mp3Decoder>();
    return nullptr;
}

}  // namespace runtime
