#include "runtime/Sound.h"

#include "runtime/HttpRequest.h"
#include "runtime/LoadEvents.h"
#include "runtime/Loop.h"
#include "runtime/SoundDecoder.h"
#include "runtime/SoundEngine.h"

namespace runtime {

// A worker takes the file in slices, so that it can be heard before all of it is decoded.
static constexpr std::size_t kSlice = 32768;
static constexpr std::int64_t kLongestMinutes = 30;
static constexpr int kHighestRate = 192'000;  // the minutes go by it

static Sound::Fetch fetchKept;
static Sound::Store storeKept;

void Sound::keepFiles(Fetch fetch, Store store) {
    fetchKept = std::move(fetch);
    storeKept = std::move(store);
}

struct Sound::Decoding {
    std::string file;
    std::size_t taken = 0;
    bool fAll = false;
    bool fWorking = false;
    std::unique_ptr<SoundDecoder> decoder;
    std::vector<std::int16_t> samples;
};

Sound::Sound() = default;

Sound::Sound(const std::string& url) { load(url); }

Sound::~Sound() { close(); }

void Sound::begin() {
    close();
    samples_ = std::make_shared<Samples>();
    decoding_ = std::make_shared<Decoding>();
    bytesLoaded_ = bytesTotal_ = 0;
    fLoaded_ = false;
    httpStatus_ = 0;
}

static constexpr std::size_t kLargestSound = 128u << 20;  // an hour of music

void Sound::load(const std::string& url) {
    begin();
    url_ = url;
    const auto kept = fetchKept ? fetchKept(url) : std::nullopt;
    if (!kept) return request();
    bytesLoaded_ = bytesTotal_ = double(kept->size());
    take(*kept, true);
}

void Sound::request() {
    request_ = make<HttpRequest>(url_);
    request_->setStreamed(true);
    request_->setLargest(kLargestSound);
    request_->listen("progress", this, &Sound::onProgress);
    request_->listen("complete", this, &Sound::onComplete);
    request_->listen("ioError", this, &Sound::onError);
    request_->listen("securityError", this, &Sound::onError);
    request_->start();
}

void Sound::loadBytes(std::string file) {
    begin();
    url_.clear();
    bytesLoaded_ = bytesTotal_ = double(file.size());
    take(file, true);
}

void Sound::close() {
    request_ = nullptr;
    if (!decoding_) return;
    decoding_ = nullptr;
    SoundEngine::get().append(*samples_, {}, {}, 0, 0, true);
}

void Sound::onProgress() {
    bytesLoaded_ = request_->bytesLoaded();
    bytesTotal_ = request_->bytesTotal();
    take(request_->bytes(), false);
    dispatchEvent(ProgressEvent(bytesLoaded_, bytesTotal_));
}

void Sound::onComplete() { take(request_->bytes(), true); }

void Sound::onError(Event& event) {
    httpStatus_ = request_->status();
    close();
    samples_ = nullptr;
    dispatchEvent(*event.clone());
}

void Sound::take(std::string_view file, bool fAll) {
    if (!decoding_) return;
    if (file.size() > decoding_->file.size()) decoding_->file += file.substr(decoding_->file.size());
    decoding_->fAll = fAll;
    decodeMore();
}

void Sound::decodeMore() {
    Decoding& d = *decoding_;
    std::size_t size = std::min(kSlice, d.file.size() - d.taken);
    bool fLast = d.fAll && d.taken + size == d.file.size();
    if (d.fWorking || (size < kSlice && !fLast)) return;
    d.fWorking = true;
    auto slice = std::make_shared<std::string>(d.file, d.taken, size);
    d.taken += size;
    auto fGood = std::make_shared<bool>(false);
    auto work = [decoding = decoding_, slice, fLast, fGood] {
        if (!decoding->decoder) decoding->decoder = SoundDecoder::forFile(*slice);
        *fGood = decoding->decoder && decoding->decoder->decode(*slice, fLast, decoding->samples);
    };
    Loop::get().work(work, [self = Weak<Sound>(this), decoding = decoding_, fGood] {
        Ref<Sound> sound = self.lock();
        if (sound && sound->decoding_ == decoding) sound->decoded(*fGood);
    });
}

void Sound::decoded(bool fGood) {
    Decoding& d = *decoding_;
    d.fWorking = false;
    int rate = d.decoder ? d.decoder->rate() : 0;
    if (rate < 0 || rate > kHighestRate) rate = 0, fGood = false;
    bool fTooLong = rate > 0 && samples_->count > kLongestMinutes * 60 * rate;
    bool fLast = (d.fAll && d.taken == d.file.size()) || !fGood || fTooLong;
    if (rate > 0) {
        const auto file = std::string_view(d.file).substr(0, d.taken).substr(samples_->file.size());
        SoundEngine::get().append(*samples_, file, std::exchange(d.samples, {}), rate, d.decoder->channels(), fLast);
    }
    if (!fLast) return decodeMore();

    const Ref<HttpRequest> request = request_;
    close();
    if (samples_->count == 0) {
        samples_ = nullptr;
        dispatchEvent(ErrorEvent("ioError", "No sound that can be played"));
    } else {
        fLoaded_ = true;
        if (request && request->isComplete() && fGood && storeKept) storeKept(url_, request->reply());
        dispatchEvent(Event("complete"));
    }
}

Ref<SoundChannel> Sound::play(double start, int loops, SoundTransform transform) {
    if (!samples_) return nullptr;
    SoundEngine& engine = SoundEngine::get();
    std::uint64_t voice = engine.start(samples_, start, loops, transform);
    auto channel = make<SoundChannel>(voice, transform);
    engine.hold(voice, channel);
    return channel;
}

double Sound::length() const { return samples_ ? samples_->milliseconds(double(samples_->count)) : 0; }

void SoundChannel::stop() {
    if (isPlaying()) SoundEngine::get().stop(voice_);
}

double SoundChannel::position() const { return isPlaying() ? SoundEngine::get().position(voice_) : rest_; }

bool SoundChannel::isPlaying() const { return SoundEngine::get().isPlaying(voice_); }

void SoundChannel::setTransform(SoundTransform transform) {
    transform_ = transform;
    SoundEngine::get().setTransform(voice_, transform);
}

double SoundMixer::volume() { return SoundEngine::get().volume(); }
void SoundMixer::setVolume(double volume) { SoundEngine::get().setVolume(volume); }
bool SoundMixer::isMuted() { return SoundEngine::get().isMuted(); }
void SoundMixer::setMuted(bool fMuted) { SoundEngine::get().setMuted(fMuted); }
void SoundMixer::stopAll() { SoundEngine::get().stopAll(); }
void SoundMixer::forbidDevice() { SoundEngine::get().forbidDevice(); }

}  // namespace runtime
