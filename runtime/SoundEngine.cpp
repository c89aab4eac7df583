#include "runtime/SoundEngine.h"

#include <numbers>
#include <tuple>

#include "runtime/Clock.h"
#include "runtime/Log.h"
#include "runtime/Loop.h"

namespace runtime {
namespace {

// How loud a voice is to become, left and right.
std::pair<float, float> loudness(const SoundTransform& transform) {
    double volume = std::max(transform.volume, 0.0);
    double pan = std::clamp(transform.pan, -1.0, 1.0);
    return {float(volume * std::min(1 - pan, 1.0)), float(volume * std::min(1 + pan, 1.0))};
}

// Between two samples lies what 16 of them around the place tell, by a windowed sinc.
constexpr int kTaps = 16;
constexpr int kPhases = 256;

// A long sound is decoded while it plays, in slices of its file. So few at a time that the device never waits for them.
constexpr std::size_t kSliceAhead = 2048;
constexpr int kSlicesAtOnce = 8;

using Taps = std::array<std::array<float, kTaps>, kPhases + 1>;

const Taps& interpolation() {
    static const Taps table = [] {
        Taps t;
        for (int phase = 0; phase <= kPhases; ++phase) {
            double sum = 0;
            std::array<double, kTaps> row;
            for (int i = 0; i < kTaps; ++i) {
                double x = i - (kTaps / 2 - 1) - double(phase) / kPhases;
                double sinc = x == 0 ? 1 : std::sin(std::numbers::pi * x) / (std::numbers::pi * x);
                double window = std::cos(std::numbers::pi * x / (kTaps + 1));
                sum += row[std::size_t(i)] = sinc * window * window;
            }
            for (int i = 0; i < kTaps; ++i) t[std::size_t(phase)][std::size_t(i)] = float(row[std::size_t(i)] / sum);
        }
        return t;
    }();
    return table;
}

}  // namespace

void Samples::append(const std::vector<std::int16_t>& samples) {
    const bool fAll = file.starts_with("RIFF");  // as large as its samples
    std::size_t used = std::size_t(count) * std::size_t(channels);
    count += std::int64_t(samples.size()) / channels;
    for (std::size_t i = 0; i < samples.size() && (fAll || used < kBlocks * kBlock);) {
        if (used % kBlock == 0) blocks.push_back(std::make_unique<std::int16_t[]>(kBlock));
        std::size_t part = std::min(samples.size() - i, kBlock - used % kBlock);
        std::copy_n(samples.data() + i, part, blocks.back().get() + used % kBlock);
        used += part;
        i += part;
    }
}

void SoundEngine::Ahead::decode(const Samples& sound, std::int64_t from) {
    const std::string_view slice = std::string_view(sound.file).substr(taken, kSliceAhead);
    taken += slice.size();
    if (!decoder) decoder = SoundDecoder::forFile(slice);
    if (!decoder || !decoder->decode(slice, false, samples)) taken = sound.file.size();
    const std::int64_t past = std::clamp<std::int64_t>(from - first, 0, end(sound.channels) - first);
    samples.erase(samples.begin(), samples.begin() + past * sound.channels);
    first += past;
}

bool SoundEngine::Voice::decodeAhead(double moments, int& slices) {
    const std::int64_t kept = samples->countKept(), now = std::int64_t(at);
    if (kept == samples->count) return true;
    if (ahead.first > now && now >= kTaps) ahead = {};  // a new pass, and nothing of the last one sounds any more
    for (; slices > 0 && ahead.taken < samples->file.size() && ahead.end(samples->channels) < now + samples->rate;
         --slices) {
        ahead.decode(*samples, now - kTaps);
    }
    const double next = std::min(at + moments + kTaps, double(samples->count));
    return ahead.taken == samples->file.size() || double(std::max(kept, ahead.end(samples->channels))) >= next;
}

bool SoundEngine::Voice::advance(double moments) {
    double count = double(samples->count);
    if (!samples->fEnded) {
        if (at < count) at = std::min(at + moments, count);  // waits there for more
        return true;
    }
    if (count <= 0) return false;
    while (at + moments >= count) {
        if (passesLeft <= 1) {
            at = count;
            return false;
        }
        moments -= count - at;
        at = 0;
        fRepeated = true;
        if (passesLeft < Sound::kEndless) {
            --passesLeft;
        } else {
            moments = std::fmod(moments, count);
        }
    }
    at += moments;
    return true;
}

double SoundEngine::Voice::millisecondsLeft() const {
    if (!samples->fEnded || passesLeft >= Sound::kEndless) return HUGE_VAL;
    return samples->milliseconds(double(samples->count) * passesLeft - at);
}

float SoundEngine::Voice::sample(std::int64_t moment, int channel) const {
    std::int64_t count = samples->count;
    if (moment < 0) {
        if (!fRepeated) return 0;
        moment = count + moment % count;
    } else if (moment >= count) {
        if (!samples->fEnded || passesLeft <= 1) return 0;
        moment %= count;
    }
    if (moment >= count) return 0;
    channel = std::min(channel, samples->channels - 1);
    if (moment < samples->countKept()) return samples->at(moment, channel);
    const std::int64_t i = (moment - ahead.first) * samples->channels + channel;
    return i >= 0 && i < std::ssize(ahead.samples) ? float(ahead.samples[std::size_t(i)]) / 32768 : 0;
}

SoundEngine& SoundEngine::get() {
    Loop::get();  // must still be there when this ends
    static SoundEngine engine;
    return engine;
}

SoundEngine::SoundEngine() : self_(make<EventDispatcher>()) {}

void SoundEngine::openDevice() {
    if (std::exchange(fDeviceTried_, true)) return;
    fOpening_ = true;
    struct Opened {
        std::unique_ptr<SoundDevice> device;
        std::string problem;
    };
    auto opened = std::make_shared<Opened>();
    auto open = [this, opened] {
        try {
            opened->device =
                std::make_unique<SoundDevice>(kRate, [this](float* out, int moments) { mix(out, moments); });
        } catch (const std::exception& error) {
            opened->problem = error.what();
        }
    };
    Loop::get().work(open, [this, opened] {
        fOpening_ = false;
        device_ = std::move(opened->device);
        if (device_) return device_->start();
        log(LogLevel::Info, "No sound device: " + opened->problem);
        caughtUp_ = Clock::now();
        plan();
    });
}

std::uint64_t SoundEngine::start(std::shared_ptr<Samples> samples, double milliseconds, int passes,
                                 SoundTransform transform) {
    if (fDeviceAllowed_ && !Clock::isTestTime()) openDevice();
    if (isByClock()) catchUp();
    static std::uint64_t last = 0;
    Voice voice;
    voice.id = ++last;
    voice.samples = std::move(samples);
    voice.passesLeft = std::max(passes, 1);
    voice.transform = transform;
    std::tie(voice.left, voice.right) = loudness(transform);
    {
        std::lock_guard lock(mutex_);
        double at = std::max(milliseconds, 0.0) * voice.samples->rate / 1000;
        if (!voice.samples->fEnded || at < double(voice.samples->count)) voice.at = at;
        voices_.push_back(std::move(voice));
    }
    if (isByClock()) plan();
    return last;
}

SoundEngine::Voice* SoundEngine::find(std::uint64_t voice) {
    auto found = std::find_if(voices_.begin(), voices_.end(), [&](const Voice& v) { return v.id == voice; });
    return found == voices_.end() ? nullptr : &*found;
}

void SoundEngine::stop(std::uint64_t voice) {
    auto channel = channels_.find(voice);
    if (channel != channels_.end()) channel->second->rest_ = position(voice);
    {
        std::lock_guard lock(mutex_);
        if (Voice* v = find(voice)) v->fStopping = true;  // sinks to nothing first: a cut would click
        if (!device_) std::erase_if(voices_, [](const Voice& v) { return v.fStopping; });
    }
    channels_.erase(voice);
}

void SoundEngine::stopAll() {
    auto channels = std::exchange(channels_, {});
    for (auto& [voice, channel] : channels) stop(voice);
}

double SoundEngine::position(std::uint64_t voice) {
    if (isByClock()) catchUp();
    std::lock_guard lock(mutex_);
    const Voice* v = find(voice);
    return v ? v->samples->milliseconds(v->at) : 0;
}

void SoundEngine::setTransform(std::uint64_t voice, SoundTransform transform) {
    std::lock_guard lock(mutex_);
    if (Voice* v = find(voice)) v->transform = transform;
}

void SoundEngine::append(Samples& samples, std::string_view file, const std::vector<std::int16_t>& more, int rate,
                         int channels, bool fLast) {
    if (isByClock()) catchUp();
    {
        std::lock_guard lock(mutex_);
        if (samples.count == 0 && rate > 0) {
            // A start that was given before the rate was known.
            for (Voice& v : voices_) {
                if (v.samples.get() == &samples) v.at *= double(rate) / samples.rate;
            }
            samples.rate = rate;
            samples.channels = channels;
        }
        samples.file += file;
        samples.append(more);
        samples.fEnded = samples.fEnded || fLast;
        if (samples.fEnded && samples.countKept() == samples.count) samples.file.clear();
        if (samples.fEnded) samples.file.shrink_to_fit();
        for (Voice& v : voices_) {
            bool fBeyond = v.samples.get() == &samples && fLast && v.at > double(samples.count);
            if (fBeyond) v.at = 0;
        }
    }
    if (isByClock()) plan();
}

// By the clock: lets all voices go on to the present.
void SoundEngine::catchUp() {
    double passed = Clock::now() - caughtUp_;
    caughtUp_ = Clock::now();
    std::vector<Ended> ended;
    {
        std::lock_guard lock(mutex_);
        std::erase_if(voices_, [&](Voice& v) {
            // A hair more, so that a call at the very end doesn't find a last fraction of a sample.
            if (v.advance(passed * v.samples->rate / 1000 + 1e-6)) return false;
            ended.push_back({v.id, v.samples->milliseconds(v.at)});
            return true;
        });
    }
    if (!ended.empty()) Loop::get().post([this, ended] { tellEnded(ended); });
}

// By the clock: comes back when the next voice ends.
void SoundEngine::plan() {
    if (planned_) Loop::get().cancel(planned_);
    planned_ = 0;
    double left = HUGE_VAL;
    {
        std::lock_guard lock(mutex_);
        for (const Voice& v : voices_) left = std::min(left, v.millisecondsLeft());
    }
    if (left == HUGE_VAL) return;
    planned_ = Loop::get().callAt(caughtUp_ + left, {self_, [this] {
                                                         planned_ = 0;
                                                         catchUp();
                                                         plan();
                                                     }});
}

void SoundEngine::tellEnded(const std::vector<Ended>& voices) {
    for (const auto& [voice, milliseconds] : voices) {
        auto found = channels_.find(voice);
        if (found == channels_.end()) continue;
        Ref<SoundChannel> channel = found->second;
        channels_.erase(found);
        channel->rest_ = milliseconds;
        channel->dispatchEvent(Event("soundComplete"));
    }
}

void SoundEngine::mixVoice(Voice& v, float* out, int moments) {
    double step = double(v.samples->rate) / kRate;
    auto [left, right] = v.fStopping ? std::pair(0.0f, 0.0f) : loudness(v.transform);
    float leftStep = (left - v.left) / float(moments);
    float rightStep = (right - v.right) / float(moments);

    // All samples of this stretch side by side, those of its neighbourhood included.
    std::int64_t first = std::int64_t(v.at) - (kTaps / 2 - 1);
    std::size_t count = std::size_t(moments * step) + kTaps + 2;
    static thread_local std::vector<float> source[2];
    int channels = v.samples->channels;
    for (int c = 0; c < channels; ++c) {
        source[c].resize(count);
        for (std::size_t i = 0; i < count; ++i) source[c][i] = v.sample(first + std::int64_t(i), c);
    }
    double at = v.at - std::floor(v.at);
    for (int m = 0; m < moments; ++m, at += step) {
        std::size_t whole = std::size_t(at);
        const auto& taps = interpolation()[std::size_t((at - double(whole)) * kPhases + 0.5)];
        float sums[2] = {0, 0};
        for (int c = 0; c < channels; ++c) {
            for (std::size_t i = 0; i < kTaps; ++i) sums[c] += taps[i] * source[c][whole + i];
        }
        v.left += leftStep;
        v.right += rightStep;
        out[2 * m] += v.left * sums[0];
        out[2 * m + 1] += v.right * sums[channels - 1];
    }
    v.left = left;
    v.right = right;
}

void SoundEngine::mix(float* out, int moments) {
    std::fill_n(out, 2 * moments, 0.0f);
    std::vector<Ended> ended;
    int slices = kSlicesAtOnce;
    {
        std::lock_guard lock(mutex_);
        std::erase_if(voices_, [&](Voice& v) {
            double passing = double(moments) * v.samples->rate / kRate;
            bool fWaiting = !v.decodeAhead(passing, slices) ||
                            (!v.samples->fEnded && v.at + passing + kTaps >= double(v.samples->count));
            if (!fWaiting && v.samples->count > 0) mixVoice(v, out, moments);
            if (v.fStopping) return true;
            if (fWaiting || v.advance(passing)) return false;
            ended.push_back({v.id, v.samples->milliseconds(v.at)});
            return true;
        });
    }
    float target = fMuted_ ? 0 : volume_.load();
    float step = (target - master_) / float(moments);
    for (int m = 0; m < moments; ++m) {
        master_ += step;
        for (int c : {0, 1}) out[2 * m + c] = std::clamp(out[2 * m + c] * master_, -1.0f, 1.0f);
    }
    master_ = target;
    if (!ended.empty()) Loop::get().post([this, ended] { tellEnded(ended); });
}

}  // namespace runtime
