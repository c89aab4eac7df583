#include "client/roomgames/jukebox/Jukebox.h"

#include <map>

#include "client/boot/ComponentFactory.h"
#include "client/boot/Plat.h"
#include "client/core/helpers/HelperString.h"
#include "client/diag/Output.h"
#include "client/roomgames/jukebox/JukeboxMessageHandler.h"
#include "client/roomgames/jukebox/JukeboxUI.h"
#include "client/rooms/Room.h"
#include "client/ui/PopUpMessage.h"
#include "client/world/RoomActionEvent.h"
#include "client/world/RoomSound.h"
#include "client/world/WorldClientInterface.h"
#include "client/world/WorldEvent.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Event;
using runtime::make;
using runtime::Xml;

static constexpr double kOthersChoose = 5000;  // what is missing later may have been played
static constexpr char kPopUp[] = "popup", kActions[] = "jukebox.";

Jukebox::Jukebox() {
    listen("removedFromStage", this, [this](Event& event) {
        if (event.target() == this) end();
    });
}

Jukebox::~Jukebox() = default;

void Jukebox::worldClientInit(const Ref<WorldClientInterface>& wci) {
    setListening(false);
    m_wci = wci;
    m_msgHandler = make<JukeboxMessageHandler>(*this, wci->getMyUserID());
    setListening(true);
    readFromXML(wci->getRoomXML());
}

void Jukebox::setListening(bool fListen) {
    if (!m_wci) return;
    const std::pair<const char*, runtime::Listener> all[] = {
        {WorldEvent::RECEIVED_MESSAGE, {this, &Jukebox::onMessage}},
        {WorldEvent::SOUND_START, {this, &Jukebox::onSoundStarted}},
        {WorldEvent::SOUND_STOP, {this, &Jukebox::onSoundStopped}},
        {WorldEvent::REVEAL, {this, &Jukebox::onReveal}},
        {RoomActionEvent::ACTION, {this, &Jukebox::onAction}}};
    for (const auto& [type, listener] : all) {
        fListen ? m_wci->addEventListener(type, listener) : m_wci->removeEventListener(type, listener);
    }
}

void Jukebox::init() {
    if (!m_msgHandler) {
        throw std::logic_error(
            "Jukebox - m_msgHandler is null.  Looks like we called init() before calling worldClientInit()");
    }
    askWhatPlays();
    if (m_ui || m_uiType <= 0) return;
    m_ui = make<JukeboxUI>(*this, FS(m_title));
    m_ui->setScale(Plat::current().pctShellMenuScale());
    m_ui->enableChangeMusic(m_canChangeMusic);
    m_ui->showPlaybackControls(m_uiType == 1);
    m_ui->showVolume(m_uiType != 3);
    if (!m_queueEnabled) m_ui->showStatus(false);
}

void Jukebox::onReveal() {
    m_wci->removeEventListener(WorldEvent::REVEAL, {this, &Jukebox::onReveal});
    init();
}

// The player has left the room, or the piece of furniture is gone.
void Jukebox::end() {
    removeChildren();
    if (m_wci) m_wci->stopSound();
    setListening(false);
    m_ui = nullptr;
    m_wci = nullptr;
    m_msgHandler = nullptr;
    m_soundPlaying = nullptr;
    m_songPlaying = m_songQueued = nullptr;
    m_library.clear();
    m_playlist.clear();
}

// --- what a description says ---

void Jukebox::readFromXML(const Xml& description) {
    addSongsFromXML(description);
    if (const Xml settings = description.child("Jukebox")) readSettings(settings);
    m_msgHandler->updateOwner();
    m_canChangeMusic = m_whoCanChangeMusic == kAnybody ||
                       (m_whoCanChangeMusic == kRoomOwner && getRoomOwner() == m_wci->getMyUserID());
    if (description.child("Jukebox").flag("init")) init();
}

void Jukebox::readSettings(const Xml& settings) {
    if (settings.has("ui")) m_uiType = settings.integer("ui");
    if (settings.has("queue")) m_queueEnabled = settings.flag("queue");
    const std::string who = settings["whocanchangemusic"];
    if (who == "owner") {
        m_whoCanChangeMusic = kRoomOwner;
        setMode(STOP);
    } else if (who == "any") {
        m_whoCanChangeMusic = kAnybody;
    } else if (!who.empty() && settings.integer("whocanchangemusic") >= 0) {
        m_whoCanChangeMusic = settings.integer("whocanchangemusic");
    }
    if (settings.has("mode")) setMode(settings["mode"]);
    const std::string name = settings["name"], title = name.empty() ? "" : getString(name);
    m_title = title.empty() ? name : title;
}

static void eachSong(const Xml& description, auto&& function) {
    for (const Xml& sounds : description.children("Sounds")) {
        for (const Xml& sound : sounds.children("Sound")) function(sound);
    }
}

void Jukebox::addSongsFromXML(const Xml& description) {
    eachSong(description, [this](const Xml& sound) {
        const std::string name = sound["name"];
        if (sound["type"] == "effect" || m_library.getSong(name)) return;
        const std::string title = getString(name);
        const auto duration = std::uint32_t(std::max(sound.number("duration", 0), 0.0));
        m_library.addSong(make<Song>(name, title.empty() ? name : title, sound["file"], duration));
        if (Room* room = m_wci->getRoom()) room->addJukeboxMusic(name, sound["file"], duration);
    });
    if (m_ui) m_ui->updateLibrary(m_library);
}

void Jukebox::removeSongsFromXML(const Xml& description) {
    eachSong(description, [this](const Xml& sound) {
        const Ref<Song> song = m_library.getSong(sound["name"]);
        if (!song) return;
        if (song == m_songPlaying) stop();
        if (song == m_songQueued) m_songQueued = nullptr;  // the player may choose another one
        m_library.removeSong(song.get());
        m_playlist.remove(song.get());
    });
    if (m_ui) m_ui->updateLibrary(m_library);
}

// --- what people do ---

void Jukebox::onAction(Event& event) {
    static const std::map<std::string, void (*)(Jukebox&)> operations = {
        {"init", [](Jukebox& jukebox) { jukebox.init(); }},     {"showUI", [](Jukebox& jukebox) { jukebox.showUI(); }},
        {"hideUI", [](Jukebox& jukebox) { jukebox.hideUI(); }}, {"start", [](Jukebox& jukebox) { jukebox.start(); }},
        {"stop", [](Jukebox& jukebox) { jukebox.stop(); }},     {"pause", [](Jukebox& jukebox) { jukebox.pause(); }},
        {"resume", [](Jukebox& jukebox) { jukebox.resume(); }}};
    const std::string& target = static_cast<RoomActionEvent&>(event).getActionTarget();
    if (target.find(kActions) == std::string::npos) return;
    const auto operation = operations.find(target.substr(sizeof(kActions) - 1));
    if (operation != operations.end()) operation->second(*this);
}

Ref<Song> Jukebox::songToStart(const std::string& name) const {
    const Ref<Song> asked = name.empty() ? m_playlist.getNextSong() : m_library.getSong(name);
    return asked ? asked : m_library.getRandomSong();
}

// Whoever presses "play", all hear it.
void Jukebox::start(const std::string& songName) {
    if (!m_msgHandler) return;
    if (const Ref<Song> song = songToStart(songName)) {
        const bool fWaited = m_playlist.contains(song.get());
        playSong(song);
        m_msgHandler->sendSong(*song);
        if (fWaited) m_msgHandler->sendPlaylist(m_playlist.toString());
    }
    refresh();
}

void Jukebox::begin() {
    if (m_mode == STOP) return stop();
    if (const Ref<Song> song = songToStart({})) playSong(song, true);
    refresh();
}

void Jukebox::stop() {
    setMode(STOP);
    silence();
    refresh();
    if (m_msgHandler) m_msgHandler->sendStop();
}

void Jukebox::pause() {
    setMode(STOP);
    silence();
}
void Jukebox::resume() {
    setMode(PLAY);
    if (m_msgHandler) askWhatPlays();
}

// What was silenced here may still play for all others, and begins again.
void Jukebox::askWhatPlays() {
    if (m_songPlaying && !m_songPlaying->isPlaying()) m_songPlaying = nullptr;
    m_msgHandler->requestTimedEvents();
}

bool Jukebox::addToPlaylist(const std::string& songName) {
    const Ref<Song> song = m_library.getSong(songName);
    if (!song) Output::trace("Jukebox: requested invalid song " + songName);
    if (!song || m_playlist.contains(song.get())) return false;
    if (!m_queueEnabled) {
        if (m_mode != PLAY) return true;
        silence();
        playSong(song);
        m_msgHandler->sendSong(*song);
    } else if (m_songQueued && m_playlist.contains(m_songQueued.get())) {  // somebody's later queue may have lost it
        showWaiting();
        return false;
    } else {
        m_playlist.add(song);
        m_msgHandler->sendPlaylist(m_playlist.toString());
        m_songQueued = song;
        m_insistsUntil = runtime::Clock::now() + kOthersChoose;
    }
    refresh();
    dispatchEvent(Event(CHANGE));
    return true;
}

void Jukebox::closeWaiting() {
    if (DisplayObject* popUp = childByName(kPopUp)) removeChild(popUp);
}

void Jukebox::showWaiting() {
    closeWaiting();
    auto popUp = make<PopUpMessage>();
    popUp->setName(kPopUp);
    popUp->show(m_ui->title(), LS("vinyl.06"));
    constexpr double kBeside = 20, kBelowBar = 10;  // so that its cross shows
    popUp->setPosition(m_ui->x() + JukeboxUI::kWidth * m_ui->scaleX() + kBeside, m_ui->y() + kBelowBar);
    addChild(popUp);
}

void Jukebox::setVolume(double volume, bool fSendMsg) {
    m_volume = volume;
    if (m_soundPlaying) m_soundPlaying->setVolume(volume);
    if (!fSendMsg) refresh();
    dispatchEvent(Event(VOLUME));
}

// --- playing ---

void Jukebox::setMode(const std::string& mode) {
    if (std::exchange(m_mode, mode) != mode && (mode == PLAY || mode == STOP)) dispatchEvent(Event(mode));
}

void Jukebox::silence(const Song* except) {
    m_library.forEachSong([&](Song& song) {
        if (&song == except) return;
        if (m_wci) m_wci->stopSound(song.getName());
        song.setPlaying(false);
    });
}

void Jukebox::playSong(const Ref<Song>& song, bool fSendMsg) {
    setMode(PLAY);
    if (m_songQueued == song) {
        m_songQueued = nullptr;
        closeWaiting();
    }
    song->setPlaying(true);
    m_songPlaying = song;
    Room* room = m_wci->getRoom();
    m_soundPlaying = room ? room->playJukeboxMusic(song->getName(), m_volume) : nullptr;
    silence(song.get());
    m_playlist.remove(song.get());
    if (fSendMsg && m_msgHandler->shouldSendTimedEvent()) m_msgHandler->sendSong(*song);
    refresh();
}

void Jukebox::playNextSong(const Song* last) {
    const Ref<Song> waiting = m_playlist.getNextSong(), next = waiting ? waiting : m_library.getNextSong(last);
    if (!next) return;
    playSong(next, true);
    if (waiting && m_msgHandler->shouldSendTimedEvent()) m_msgHandler->sendPlaylist(m_playlist.toString());
}

void Jukebox::receivedPlaylistUpdate(const std::string& names) {
    m_playlist.clear();
    for (const std::string& name : HelperString::split(names, ',')) {
        if (const Ref<Song> song = m_library.getSong(name)) m_playlist.add(song);
    }
    const bool fLost = m_songQueued && !m_playlist.contains(m_songQueued.get());
    if (fLost && runtime::Clock::now() < std::exchange(m_insistsUntil, 0)) {
        m_playlist.add(m_songQueued);
        m_msgHandler->sendPlaylist(m_playlist.toString());
    }
    refresh();
}

void Jukebox::receivedSongStart(const std::string& name) {
    if (name == STOP) {
        setMode(STOP);
        if (m_soundPlaying) m_soundPlaying->stop();
        silence();
        m_songPlaying = nullptr;
        return refresh();
    }
    const Ref<Song> song = m_library.getSong(name);
    if (!song) return Output::trace("Error: song started not in library");
    if (song == m_songPlaying) {
        Output::trace("song is already playing");
    } else {
        silence();
        playSong(song);
    }
    refresh();
}

void Jukebox::receivedSongEnd(const std::string& name) {
    if (name == STOP) return;
    const Ref<Song> song = m_library.getSong(name);
    if (!song) return Output::trace("Error: song ended not in song library");
    if (song != m_songPlaying) return Output::trace("ignoring song end because not playing");
    m_wci->stopSound(name);
    song->setPlaying(false);
    if (m_mode != STOP) playNextSong(song.get());
}

void Jukebox::onSoundStarted(Event& event) {
    const Ref<Song> song = m_library.getSong(static_cast<WorldEvent&>(event).getSound());
    if (song && !song->isPlaying()) {
        Output::trace("Error: song started but we didn't start it? " + song->toString());
    }
}

void Jukebox::onSoundStopped(Event& event) {
    const Ref<Song> song = m_library.getSong(static_cast<WorldEvent&>(event).getSound());
    if (!song || !song->isPlaying()) return;
    song->setPlaying(false);
    if (m_mode != PLAY || song->getName() == m_msgHandler->lastSongStarted()) return;
    Output::trace("Jukebox: no start timed event for song " + song->toString());
    playNextSong(song.get());
}

// --- the world, and the panel ---

void Jukebox::onMessage(Event& event) {
    const Ref<JukeboxMessageHandler> keep = m_msgHandler;
    keep->receivedMessage(*static_cast<WorldEvent&>(event).getMessage());
}

std::string Jukebox::getString(const std::string& key) const { return m_wci->getString(key); }
std::int32_t Jukebox::getRoomOwner() const { return m_wci->getRoomOwner(); }
bool Jukebox::isPersonInRoom(std::int32_t userID) const { return userID > 0 && m_wci->getCharacterLocation(userID); }
void Jukebox::sendMessage(Message& message) { m_wci->keep(message); }

void Jukebox::setCanChangeMusic(bool fCan) {
    m_canChangeMusic = fCan;
    if (!m_ui) return;
    if (!fCan) return m_ui->collapse();
    m_ui->uncollapse();
    m_ui->enableChangeMusic(true);
}

void Jukebox::refresh() {
    if (m_ui) m_ui->refresh();
}

void Jukebox::showUI() {
    if (!m_ui) return Output::trace("jukebox: showUI called but no ui");
    addChild(m_ui);
    m_ui->setVisible(true);
    m_ui->refresh();
    m_ui->enableChangeMusic(m_canChangeMusic);
    if (m_uiType == 1) m_ui->showPlaybackControls(m_canChangeMusic);
    m_canChangeMusic ? m_ui->uncollapse() : m_ui->collapse();
}

void Jukebox::hideUI() {
    if (m_ui) m_ui->removeFromParent();
    closeWaiting();
}

static const Components::Entry<Jukebox> kJukeboxModule("jukebox");

}  // namespace zantalia
