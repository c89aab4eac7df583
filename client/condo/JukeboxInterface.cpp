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
    each([&](const JukeboxInterface& jukebox) { fAny = fAny || (jukebox.m_object && jukebox.m_object->stage()); });
    return fAny;
}

void JukeboxInterface::enableChangeMusic(bool fCan) {
    jukeboxes().fCanChangeMusic = fCan;
    each([&](const JukeboxInterface& jukebox) {
        if (jukebox.m_jukebox) jukebox.m_jukebox->setCanChangeMusic(fCan);
    });
}

void StereoPlaylist::apply(JukeboxInterface& jukebox) const { jukebox.addMusic(m_xml); }
void StereoPlaylist::remove(JukeboxInterface& jukebox) const { jukebox.removeMusic(m_xml); }

// --- one of them ---

JukeboxInterface::JukeboxInterface(Xml description) : m_xml(std::move(description)) {
    jukeboxes().all.emplace_back(this);
}

void JukeboxInterface::init(FurnitureObject* object, const Ref<WorldClientInterface>&) { m_object = object; }

void JukeboxInterface::onPlaced(bool) {
    const Ref<WorldClientInterface>& world = jukeboxes().world;
    if (m_state == 0) m_object->stopAnimation();
    if (!m_jukebox) {
        const std::string module = Interface::imagePathOffset() + "i/world/shared/bin/jukebox";
        if (std::exchange(m_fLoading, true) || !ComponentFactory::isRegistered(module)) return;
        ComponentFactory::createComponent(module, runtime::make<NamedValues>(), {this, &JukeboxInterface::onLoaded});
        return;
    }
    m_jukebox->worldClientInit(world);
    m_jukebox->init();
    applyState();
    onShown();
    setListening(true);
    for (const Ref<StereoPlaylist>& pack : jukeboxes().playlists) pack->apply(*this);
    if (jukeboxes().fCanChangeMusic) m_jukebox->setCanChangeMusic(true);
}

void JukeboxInterface::onLoaded(const Ref<runtime::DisplayObject>& module) {
    auto* jukebox = dynamic_cast<IJukebox*>(module.get());
    const Ref<WorldClientInterface>& world = jukeboxes().world;
    if (!jukebox || !world) return;
    m_module = module;
    m_jukebox = jukebox;
    m_fLoading = false;
    world->addItemToRoomXY(module, kPanelX, kPanelY, 0, WorldClientInterface::UI_LAYER);
    module->setPosition(kPanelX, kPanelY);
    m_jukebox->readFromXML(m_xml);
    if (m_object && m_object->stage()) onPlaced(false);
}

void JukeboxInterface::setListening(bool fListen) {
    const std::tuple<runtime::EventDispatcher*, const char*, runtime::Listener> all[] = {
        {m_object.get(), "click", {this, &JukeboxInterface::onClick}},
        {m_module.get(), IJukebox::PLAY, {this, &JukeboxInterface::onPlay}},
        {m_module.get(), IJukebox::STOP, {this, &JukeboxInterface::onStop}},
        {m_module.get(), IJukebox::VOLUME, {this, &JukeboxInterface::onChange}}};
    for (const auto& [source, type, listener] : all) {
        if (!source) continue;
        fListen ? source->addEventListener(type, listener) : source->removeEventListener(type, listener);
    }
}

void JukeboxInterface::onClick(runtime::Event& event) {
    const auto* tap = dynamic_cast<runtime::MouseEvent*>(&event);
    if (!jukeboxes().fEnabled || !m_jukebox || (tap && (tap->ctrlKey() || tap->shiftKey()))) return;
    m_jukebox->showUI();
    event.stopPropagation();
}

// Nothing of this is a change to be told.
void JukeboxInterface::applyState() {
    m_fApplying = true;
    m_jukebox->setVolume(((m_state >> kVolumeShift) + kHalf) / (2.0 * kHalf));
    m_state & 1 ? m_jukebox->resume() : m_jukebox->pause();
    m_fApplying = false;
}

void JukeboxInterface::setState(std::int32_t state) {
    if (std::exchange(m_state, state) != state && m_jukebox) applyState();
}

void JukeboxInterface::onPlay() {
    if (m_object) m_object->playAnimation();
    onChange();
}
void JukeboxInterface::onStop() {
    if (m_object) m_object->stopAnimation();
    onChange();
}

void JukeboxInterface::onChange() {
    if (m_fApplying) return;
    const int volume = int(m_jukebox->getVolume() * 2 * kHalf) - kHalf;
    m_state = volume * (1 << kVolumeShift) + (m_jukebox->getMode() == IJukebox::PLAY);
    if (m_object) m_object->dispatchEvent(FurnitureEvent(m_object.get(), m_state));
}

void JukeboxInterface::onShown() {
    if (m_jukebox && m_jukebox->getMode() == IJukebox::PLAY) m_object->playAnimation();
}

void JukeboxInterface::onRemoved() {
    if (!m_jukebox) return;
    setListening(false);
    hideUI();
    setState(0);
}

void JukeboxInterface::addMusic(const Xml& songs) {
    if (m_jukebox) m_jukebox->addSongsFromXML(songs);
}
void JukeboxInterface::removeMusic(const Xml& songs) {
    if (m_jukebox) m_jukebox->removeSongsFromXML(songs);
}
void JukeboxInterface::hideUI() {
    if (m_jukebox) m_jukebox->hideUI();
}

}  // namespace zantalia
