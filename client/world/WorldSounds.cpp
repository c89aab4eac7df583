#include "client/world/WorldSounds.h"

#include <algorithm>

#include "runtime/Sound.h"

namespace zantalia {

static constexpr double kLoudness = 1;  // of all sounds and music, 0 to 1
static bool fWorldSoundsOn = true;

WorldSounds& WorldSounds::instance() {
    static runtime::Ref<WorldSounds> sounds = runtime::make<WorldSounds>();
    return *sounds;
}

bool WorldSounds::enabled() { return fWorldSoundsOn; }

void WorldSounds::setEnabled(bool fOn) {
    if (fWorldSoundsOn == fOn) return;
    setVolume(fOn ? kLoudness : 0);
    fWorldSoundsOn = fOn;
    instance().dispatchEvent(runtime::Event("change"));
}

double WorldSounds::volume() { return runtime::SoundMixer::volume(); }

void WorldSounds::setVolume(double volume) { runtime::SoundMixer::setVolume(std::clamp(volume, 0.0, 1.0)); }

}  // namespace zantalia
