#include "runtime/SoundDevice.h"

#include <SDL.h>

#include <stdexcept>

namespace runtime {

SoundDevice::SoundDevice(int rate, Mix mix) : mix_(std::move(mix)) {
    SDL_AudioSpec wish{};
    wish.freq = rate;
    wish.format = AUDIO_F32SYS;
    wish.channels = 2;
    wish.samples = 1024;
    wish.userdata = this;
    wish.callback = [](void* self, Uint8* out, int bytes) {
        static_cast<SoundDevice*>(self)->mix_(reinterpret_cast<float*>(out), bytes / 8);
    };
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) number_ = SDL_OpenAudioDevice(nullptr, 0, &wish, nullptr, 0);
    if (!number_) throw std::runtime_error(SDL_GetError());
}

SoundDevice::~SoundDevice() {
    SDL_CloseAudioDevice(number_);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void SoundDevice::start() { SDL_PauseAudioDevice(number_, 0); }

}  // namespace runtime
