#include "client/condo/JukeboxInterface.h"

#include "client/boot/ComponentFactory.h"
#include "client/boot/Interface.h"
#include "client/condo/FurnitureObject.h"
#include "client/condo/StereoPlaylist.h"
#include "client/core/helpers/NamedValues.h"
#include "client/roomgames/IJukebox.h"
#include "client/world/WorldClientInterface.h"
#include "runtime/InputEvents.h"

namespace zantalia {

using runtime::Xml;

static constexpr int kVolumeShift = 16, kHalf = 128;  // volumes are kept from -128 to 128
static constexpr int kPanelX = 100, kPanelY = 40;

struct Jukeboxes {
    Ref<WorldClientInterface> world;
    std::vector<runtime::Weak<JukeboxInterface>> all;
    std::vector<Ref<StereoPlaylist>> playlists;
    bool fCanChangeMusic = false, fEnabled = true;
};
static Jukeboxes& jukeboxes() {
    static Jukeboxes state;
    return state;
}

static void each(auto&& function) {
    for (const auto& jukebox : std::vector(jukeboxes().all)) {
        if (Ref<JukeboxInterface> one = jukebox.lock()) function(*one);
    }
}

void JukeboxInterface::sinit(Ref<WorldClientInterface> world) {
    jukeboxes() = Jukeboxes();
    jukeboxes().world = std::move(world);
}

void JukeboxInterface::addPlaylist(const Ref<StereoPlaylist>& pack) {
    jukeboxes().playlists.push_back(pack);
    each([&](JukeboxInterface& jukebox) { pack->apply(jukebox); });
}

void JukeboxInterface::removePlaylist(const Ref<StereoPlaylist>& pack) {
    auto& packs = jukeboxes().playlists;
    if (auto found = std::ranges::find(packs, pack); found != packs.end()) packs.erase(found);
    each([&](JukeboxInterface& jukebox) { pack->remove(jukebox); });
}

void JukeboxInterface::enable(bool fTaps) { jukeboxes().fEnabled = fTaps; }

bool JukeboxInterface::isJukeboxInRoom() {
    bool fAny = false;
    each([&](const JukeboxInterface& jukebox) { fAny = fAny || (jukebox.object_ && jukebox.object_->stage()); });
    return fAny;
}

void JukeboxInterface::enableChangeMusic(bool fCan) {
    jukeboxes().fCanChangeMusic = fCan;
    each([&](const JukeboxInterface& jukebox) {
        if (jukebox.jukebox_) jukebox.jukebox_->setCanChangeMusic(fCan);
    });
}

void StereoPlaylist::apply(JukeboxInterface& jukebox) const { jukebox.addMusic(xml_); }
void StereoPlaylist::remove(JukeboxInterface& jukebox) const { jukebox.removeMusic(xml_); }

// --- one of them ---

JukeboxInterface::JukeboxInterface(Xml description) : xml_(std::move(description)) {
    jukeboxes().all.emplace_back(this);
}

void JukeboxInterface::init(FurnitureObject* object, const Ref<WorldClientInterface>&) { object_ = object; }

void JukeboxInterface::onPlaced(bool) {
    const Ref<WorldClientInterface>& world = jukeboxes().world;
    if (state_ == 0) object_->stopAnimation();
    if (!jukebox_) {
        const std::string module = Interface::imagePathOffset() + "i/world/shared/bin/jukebox";
        if (std::exchange(fLoading_, true) || !ComponentFactory::isRegistered(module)) return;
        ComponentFactory::createComponent(module, runtime::make<NamedValues>(), {this, &JukeboxInterface::onLoaded});
        return;
    }
    jukebox_->worldClientInit(world);
    jukebox_->init();
    applyState();
    onShown();
    setListening(true);
    for (const Ref<StereoPlaylist>& pack : jukeboxes().playlists) pack->apply(*this);
    if (jukeboxes().fCanChangeMusic) jukebox_->setCanChangeMusic(true);
}

void JukeboxInterface::onLoaded(const Ref<runtime::DisplayObject>& module) {
    auto* jukebox = dynamic_cast<IJukebox*>(module.get());
    const Ref<WorldClientInterface>& world = jukeboxes().world;
    if (!jukebox || !world) return;
    module_ = module;
    jukebox_ = jukebox;
    fLoading_ = false;
    world->addItemToRoomXY(module, kPanelX, kPanelY, 0, WorldClientInterface::UI_LAYER);
    module->setPosition(kPanelX, kPanelY);
    jukebox_->readFromXML(xml_);
    if (object_ && object_->stage()) onPlaced(false);
}

void JukeboxInterface::setListening(bool fListen) {
    const std::tuple<runtime::EventDispatcher*, const char*, runtime::Listener> all[] = {
        {object_.get(), "click", {this, &JukeboxInterface::onClick}},
        {module_.get(), IJukebox::PLAY, {this, &JukeboxInterface::onPlay}},
        {module_.get(), IJukebox::STOP, {this, &JukeboxInterface::onStop}},
        {module_.get(), IJukebox::VOLUME, {this, &JukeboxInterface::onChange}}};
    for (const auto& [source, type, listener] : all) {
        if (!source) continue;
        fListen ? source->addEventListener(type, listener) : source->removeEventListener(type, listener);
    }
}

void JukeboxInterface::onClick(runtime::Event& event) {
    const auto* tap = dynamic_cast<runtime::MouseEvent*>(&event);
    if (!jukeboxes().fEnabled || !jukebox_ || (tap && (tap->ctrlKey() || tap->shiftKey()))) return;
    jukebox_->showUI();
    event.stopPropagation();
}

// Nothing of this is a change to be told.
void JukeboxInterface::applyState() {
    fApplying_ = true;
    jukebox_->setVolume(((state_ >> kVolumeShift) + kHalf) / (2.0 * kHalf));
    state_ & 1 ? jukebox_->resume() : jukebox_->pause();
    fApplying_ = false;
}

void JukeboxInterface::setState(int state) {
    if (std::exchange(state_, state) != state && jukebox_) applyState();
}

void JukeboxInterface::onPlay() {
    if (object_) object_->playAnimation();
    onChange();
}
void JukeboxInterface::onStop() {
    if (object_) object_->stopAnimation();
    onChange();
}

void JukeboxInterface::onChange() {
    if (fApplying_) return;
    const int volume = int(jukebox_->getVolume() * 2 * kHalf) - kHalf;
    state_ = volume * (1 << kVolumeShift) + (jukebox_->getMode() == IJukebox::PLAY);
    if (object_) object_->dispatchEvent(FurnitureEvent(object_.get(), state_));
}

void JukeboxInterface::onShown() {
    if (jukebox_ && jukebox_->getMode() == IJukebox::PLAY) object_->playAnimation();
}

void JukeboxInterface::onRemoved() {
    if (!jukebox_) return;
    setListening(false);
    hideUI();
    setState(0);
}

void JukeboxInterface::addMusic(const Xml& songs) {
    if (jukebox_) jukebox_->addSongsFromXML(songs);
}
void JukeboxInterface::removeMusic(const Xml& songs) {
    if (jukebox_) jukebox_->removeSongsFromXML(songs);
}
void JukeboxInterface::hideUI() {
    if (jukebox_) jukebox_->hideUI();
}

}  // namespace zantalia
