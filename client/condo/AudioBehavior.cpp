#include "client/condo/AudioBehavior.h"

#include "client/world/RoomSound.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/WorldEvent.h"

namespace zantalia {

static constexpr int kLoops = 65535;

AudioBehavior::AudioBehavior(const runtime::Xml& xml, const std::string& folder) {
    for (const runtime::Xml& sound : xml.child("sounds").children("sound")) {
        m_files.push_back(folder + "/" + sound["source"]);
    }
}

AudioBehavior::~AudioBehavior() {
    for (const Ref<RoomSound>& sound : m_audio) sound->destroy();
}

void AudioBehavior::init(FurnitureObject*, const Ref<WorldClientInterface>& world) {
    m_wci = world;
    for (const std::string& file : m_files) m_audio.push_back(runtime::make<RoomSound>(file));
}

void AudioBehavior::onPlaced(bool) {
    m_wci->listen(WorldEvent::AUDIO_TOGGLE, this, &AudioBehavior::onSoundSwitch);
    playAudio();
}

void AudioBehavior::onRemoved() {
    m_wci->removeEventListener(WorldEvent::AUDIO_TOGGLE, {this, &AudioBehavior::onSoundSwitch});
    stopAudio();
}

void AudioBehavior::onSoundSwitch() { m_wci->isSoundEnabled() ? playAudio() : stopAudio(); }

void AudioBehavior::playAudio() {
    if (!m_wci || !m_wci->isSoundEnabled()) return;
    for (const Ref<RoomSound>& sound : m_audio) {
        if (!sound->isPlaying()) sound->play(0, kLoops);
    }
}

void AudioBehavior::stopAudio() {
    for (const Ref<RoomSound>& sound : m_audio) sound->stop();
}

}  // namespace zantalia
