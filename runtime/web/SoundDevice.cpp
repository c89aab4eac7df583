#include "runtime/SoundDevice.h"

#include <emscripten.h>

#include <stdexcept>
#include <vector>

EM_JS(unsigned, web_open_sound, (int rate), { return Sound.open(rate); });
EM_JS(void, web_start_sound, (), { Sound.start(); });
EM_JS(void, web_close_sound, (), { Sound.close(); });

namespace runtime {

static SoundDevice::Mix* soundMix;

SoundDevice::SoundDevice(int rate, Mix mix) : mix_(std::move(mix)) {
    number_ = web_open_sound(rate);
    if (!number_) throw std::runtime_error("This browser has no sound");
    soundMix = &mix_;
}

SoundDevice::~SoundDevice() {
    soundMix = nullptr;
    web_close_sound();
}

void SoundDevice::start() { web_start_sound(); }

extern "C" EMSCRIPTEN_KEEPALIVE float* web_mix(int moments) {
    static std::vector<float> out;
    out.assign(std::size_t(moments) * 2, 0);
    if (soundMix) (*soundMix)(out.data(), moments);
    return out.data();
}

}  // namespace runtime
