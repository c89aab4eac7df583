#include "client/condo/AudioBehavior.h"

#include "client/world/RoomSound.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/WorldEvent.h"

namespace zantalia {

static constexpr int kLoops = 65535;

AudioBehavior::AudioBehavior(const runtime::Xml& xml, const std::string& folder) {
    for (const runtime::Xml& sound : xml.child("sounds").children("sound")) {
        files_.push_back(folder + "/" + sound["source"]);
    }
}

AudioBehavior::~AudioBehavior() {
    for (const Ref<RoomSound>& sound : audio_) sound->destroy();
}

void AudioBehavior::init(FurnitureObject*, const Ref<WorldClientInterface>& world) {
    wci_ = world;
    for (const std::string& file : files_) audio_.push_back(runtime::make<RoomSound>(file));
}

void AudioBehavior::onPlaced(bool) {
    wci_->listen(WorldEvent::AUDIO_TOGGLE, this, &AudioBehavior::onSoundSwitch);
    playAudio();
}

void AudioBehavior::onRemoved() {
    wci_->removeEventListener(WorldEvent::AUDIO_TOGGLE, {this, &AudioBehavior::onSoundSwitch});
    stopAudio();
}

void AudioBehavior::onSoundSwitch() { wci_->isSoundEnabled() ? playAudio() : stopAudio(); }

void AudioBehavior::playAudio() {
    if (!wci_ || !wci_->isSoundEnabled()) return;
    for (const Ref<RoomSound>& sound : audio_) {
        if (!sound->isPlaying()) sound->play(0, kLoops);
    }
}

void AudioBehavior::stopAudio() {
    for (const Ref<RoomSound>& sound : audio_) sound->stop();
}

}  // namespace zantalia
