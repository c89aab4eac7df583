#include "runtime/SoundDecoder.h"

#include <mpg123.h>
#include <vorbis/vorbisfile.h>

#include <cerrno>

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

// Plain samples of 8 or 16 bits.
class WavDecoder : public SoundDecoder {
public:
    bool decode(std::string_view bytes, bool fLast, std::vector<std::int16_t>& samples) override {
        bytes_ += bytes;
        if (!fLast) return true;
        constexpr std::size_t kHead = 8, kFormat = 16;  // a part's name and size; what each format begins with
        std::size_t size = 0, width = 0;
        for (std::size_t at = 12; at + kHead <= bytes_.size(); at += size + size % 2) {
            const std::string_view name = std::string_view(bytes_).substr(at, 4);
            size = number(at + 4, 4);
            at += kHead;
            if (size > bytes_.size() - at) return false;
            if (name == "fmt " && size >= kFormat) {
                const std::uint32_t kind = number(at, 2), channels = number(at + 2, 2), bits = number(at + 14, 2);
                if (kind != 1 || channels < 1 || channels > 2 || (bits != 8 && bits != 16)) return false;
                channels_ = int(channels);
                rate_ = int(number(at + 4, 4));
                width = bits / 8;
            } else if (name == "data" && width) {
                const std::size_t moment = width * std::size_t(channels_);
                for (const std::size_t end = at + size / moment * moment; at < end; at += width) {
                    samples.push_back(std::int16_t(width == 1 ? (number(at, 1) - 128) << 8 : number(at, 2)));
                }
                return true;
            }
        }
        return false;
    }

private:
    std::uint32_t number(std::size_t at, int width) const {
        std::uint32_t number = 0;
        while (width-- > 0) number = number << 8 | std::uint8_t(bytes_[at + std::size_t(width)]);
        return number;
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
