/*
 * Plays a room's songs one at a time and keeps sound, panel and the other players' jukeboxes in
 * line. worldClientInit() comes first, since it makes the message handler that init() needs;
 * init() asks the server what plays, and the answer returns through onMessage() to begin() or one
 * of the received...() methods. What people do here takes effect at once and is sent afterwards,
 * so the same news may come back and must do no harm. Songs start in playSong(), which moves them
 * from playlist_ to songPlaying_.
 */
#include "client/roomgames/jukebox/Jukebox.h"

#include <map>

#include "client/boot/ComponentFactory.h"
#include "client/boot/Plat.h"
#include "client/core/text/HelperString.h"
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
        // Only its own removal counts: the panel and the pop-up are children that come and go, and
        // hiding them must not end the music.
        if (event.target() == this) end();
    });
}

Jukebox::~Jukebox() = default;

void Jukebox::worldClientInit(const Ref<WorldClientInterface>& wci) {
    // Takes the listeners off an earlier world, if there was one, while wci_ still points to it.
    // The description is read last, because reading it uses both the world and the handler.
    setListening(false);
    wci_ = wci;
    msgHandler_ = make<JukeboxMessageHandler>(*this, wci->getMyUserID());
    setListening(true);
    readFromXML(wci->getRoomXML());
}

// The same table serves both ways: a listener is named by object and method, so what was added can
// be taken off again. Without a world this does nothing.
void Jukebox::setListening(bool fListen) {
    if (!wci_) return;
    const std::pair<const char*, runtime::Listener> all[] = {
        {WorldEvent::RECEIVED_MESSAGE, {this, &Jukebox::onMessage}},
        {WorldEvent::SOUND_START, {this, &Jukebox::onSoundStarted}},
        {WorldEvent::SOUND_STOP, {this, &Jukebox::onSoundStopped}},
        {WorldEvent::REVEAL, {this, &Jukebox::onReveal}},
        {RoomActionEvent::ACTION, {this, &Jukebox::onAction}}};
    for (const auto& [type, listener] : all) {
        fListen ? wci_->addEventListener(type, listener) : wci_->removeEventListener(type, listener);
    }
}

// May be called again: the panel is built once, while the question to the server is repeated each
// time. A uiType_ of 0 or less gives music without a panel.
void Jukebox::init() {
    if (!msgHandler_) {
        throw std::logic_error(
            "Jukebox - m_msgHandler is null.  Looks like we called init() before calling worldClientInit()");
    }
    askWhatPlays();
    if (ui_ || uiType_ <= 0) return;
    ui_ = make<JukeboxUI>(*this, FS(title_));
    ui_->setScale(Plat::current().pctShellMenuScale());
    ui_->enableChangeMusic(canChangeMusic_);
    ui_->showPlaybackControls(uiType_ == 1);
    ui_->showVolume(uiType_ != 3);
    if (!queueEnabled_) ui_->showStatus(false);
}

void Jukebox::onReveal() {
    // Only the first reveal starts the jukebox.
    wci_->removeEventListener(WorldEvent::REVEAL, {this, &Jukebox::onReveal});
    init();
}

// The player has left the room, or the piece of furniture is gone.
void Jukebox::end() {
    // Stopping the sound and taking off the listeners both need wci_, so it is let go after them.
    removeChildren();
    if (wci_) wci_->stopSound();
    setListening(false);
    ui_ = nullptr;
    wci_ = nullptr;
    msgHandler_ = nullptr;
    soundPlaying_ = nullptr;
    songPlaying_ = songQueued_ = nullptr;
    library_.clear();
    playlist_.clear();
}

// --- what a description says ---

void Jukebox::readFromXML(const Xml& description) {
    // The order matters: updateOwner() and canChangeMusic_ depend on the settings just read. If a
    // slot decides about the music, canChangeMusic_ is false here until news of the slot reaches
    // setCanChangeMusic().
    addSongsFromXML(description);
    if (const Xml settings = description.child("Jukebox")) readSettings(settings);
    msgHandler_->updateOwner();
    canChangeMusic_ =
        whoCanChangeMusic_ == kAnybody || (whoCanChangeMusic_ == kRoomOwner && getRoomOwner() == wci_->getMyUserID());
    if (description.child("Jukebox").flag("init")) init();
}

// An attribute that is missing leaves the value as it was, except for the title, which is set
// anew.
void Jukebox::readSettings(const Xml& settings) {
    if (settings.has("ui")) uiType_ = settings.integer("ui");
    if (settings.has("queue")) queueEnabled_ = settings.flag("queue");
    const std::string who = settings["whocanchangemusic"];
    if (who == "owner") {
        whoCanChangeMusic_ = kRoomOwner;
        // A room whose owner chooses starts silent, unless "mode" says otherwise: it is read
        // further down and wins.
        setMode(STOP);
    } else if (who == "any") {
        // A slot number must be 0 or more, as negative ones mean kAnybody and kRoomOwner.
        whoCanChangeMusic_ = kAnybody;
    } else if (!who.empty() && settings.integer("whocanchangemusic") >= 0) {
        whoCanChangeMusic_ = settings.integer("whocanchangemusic");
    }
    if (settings.has("mode")) setMode(settings["mode"]);
    // The name serves as a key for a text; where there is no text, it is the title itself.
    const std::string name = settings["name"], title = name.empty() ? "" : getString(name);
    title_ = title.empty() ? name : title;
}

static void eachSong(const Xml& description, auto&& function) {
    for (const Xml& sounds : description.children("Sounds")) {
        for (const Xml& sound : sounds.children("Sound")) function(sound);
    }
}

void Jukebox::addSongsFromXML(const Xml& description) {
    eachSong(description, [this](const Xml& sound) {
        const std::string name = sound["name"];
        // Sound effects are no songs, and a name already in the library keeps its first file and
        // duration.
        if (sound["type"] == "effect" || library_.getSong(name)) return;
        const std::string title = getString(name);
        // A negative duration becomes 0, since the cast to an unsigned number would turn it into a
        // huge one.
        const auto duration = std::uint32_t(std::max(sound.number("duration", 0), 0.0));
        library_.addSong(make<Song>(name, title.empty() ? name : title, sound["file"], duration));
        if (Room* room = wci_->getRoom()) room->addJukeboxMusic(name, sound["file"], duration);
    });
    if (ui_) ui_->updateLibrary(library_);
}

void Jukebox::removeSongsFromXML(const Xml& description) {
    eachSong(description, [this](const Xml& sound) {
        const Ref<Song> song = library_.getSong(sound["name"]);
        if (!song) return;
        // stop() silences what it finds in the library, so it must run before the song is taken
        // out.
        if (song == songPlaying_) stop();
        if (song == songQueued_) songQueued_ = nullptr;  // the player may choose another one
        library_.removeSong(song.get());
        playlist_.remove(song.get());
    });
    if (ui_) ui_->updateLibrary(library_);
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
    // "jukebox.start" loses its first 8 characters, sizeof less the closing zero, and leaves
    // "start". A word that isn't in the table is passed over.
    const auto operation = operations.find(target.substr(sizeof(kActions) - 1));
    if (operation != operations.end()) operation->second(*this);
}

// Without a name the next waiting song is asked for. If none waits, or the name is unknown, a
// random one takes its place.
Ref<Song> Jukebox::songToStart(const std::string& name) const {
    const Ref<Song> asked = name.empty() ? playlist_.getNextSong() : library_.getSong(name);
    return asked ? asked : library_.getRandomSong();
}

// Whoever presses "play", all hear it.
void Jukebox::start(const std::string& songName) {
    if (!msgHandler_) return;
    if (const Ref<Song> song = songToStart(songName)) {
        // Asked before playSong(), which takes the song off the playlist; afterwards the answer
        // would be no, and the others would go on showing it as waiting.
        const bool fWaited = playlist_.contains(song.get());
        playSong(song);
        msgHandler_->sendSong(*song);
        if (fWaited) msgHandler_->sendPlaylist(playlist_.toString());
    }
    refresh();
}

void Jukebox::begin() {
    // A stopped jukebox tells the others so; otherwise a song begins here, and playSong()
    // announces it only if this program is the owner's.
    if (mode_ == STOP) return stop();
    if (const Ref<Song> song = songToStart({})) playSong(song, true);
    refresh();
}

void Jukebox::stop() {
    setMode(STOP);
    silence();
    refresh();
    if (msgHandler_) msgHandler_->sendStop();
}

// Unlike stop(), this silences only this client and sends nothing, so the others hear on.
void Jukebox::pause() {
    setMode(STOP);
    silence();
}
void Jukebox::resume() {
    setMode(PLAY);
    if (msgHandler_) askWhatPlays();
}

// What was silenced here may still play for all others, and begins again.
void Jukebox::askWhatPlays() {
    // Otherwise the server's answer with the same song would be taken for one that already plays,
    // and it would stay silent here.
    if (songPlaying_ && !songPlaying_->isPlaying()) songPlaying_ = nullptr;
    msgHandler_->requestTimedEvents();
}

// False tells the panel to drop the selection.
bool Jukebox::addToPlaylist(const std::string& songName) {
    const Ref<Song> song = library_.getSong(songName);
    if (!song) Output::trace("Jukebox: requested invalid song " + songName);
    if (!song || playlist_.contains(song.get())) return false;
    if (!queueEnabled_) {
        // While the music is stopped the choice just stays selected, and the play button starts
        // it.
        if (mode_ != PLAY) return true;
        silence();
        playSong(song);
        msgHandler_->sendSong(*song);
    } else if (songQueued_ && playlist_.contains(songQueued_.get())) {  // somebody's later queue may have lost it
        showWaiting();
        return false;
    } else {
        playlist_.add(song);
        msgHandler_->sendPlaylist(playlist_.toString());
        // Kept until playSong() reaches it, so that receivedPlaylistUpdate() can tell whether
        // somebody's list has dropped it.
        songQueued_ = song;
        insistsUntil_ = runtime::Clock::now() + kOthersChoose;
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
    popUp->show(ui_->title(), LS("vinyl.06"));
    constexpr double kBeside = 20, kBelowBar = 10;  // so that its cross shows
    popUp->setPosition(ui_->x() + JukeboxUI::kWidth * ui_->scaleX() + kBeside, ui_->y() + kBelowBar);
    addChild(popUp);
}

// The volume stays this player's own: nothing is sent, and fSendMsg only decides whether the panel
// is refreshed.
void Jukebox::setVolume(double volume, bool fSendMsg) {
    volume_ = volume;
    if (soundPlaying_) soundPlaying_->setVolume(volume);
    if (!fSendMsg) refresh();
    dispatchEvent(Event(VOLUME));
}

// --- playing ---

void Jukebox::setMode(const std::string& mode) {
    // Tells listeners of a change only; setting the same mode twice is silent.
    if (std::exchange(mode_, mode) != mode && (mode == PLAY || mode == STOP)) dispatchEvent(Event(mode));
}

// Goes through the whole library rather than just songPlaying_, and leaves that pointer alone, so
// the panel can start the last song again.
void Jukebox::silence(const Song* except) {
    library_.forEachSong([&](Song& song) {
        if (&song == except) return;
        if (wci_) wci_->stopSound(song.getName());
        song.setPlaying(false);
    });
}

void Jukebox::playSong(const Ref<Song>& song, bool fSendMsg) {
    setMode(PLAY);
    if (songQueued_ == song) {
        songQueued_ = nullptr;
        closeWaiting();
    }
    // Set before the sound begins, because onSoundStarted() reports a song that isn't marked as
    // playing.
    song->setPlaying(true);
    songPlaying_ = song;
    Room* room = wci_->getRoom();
    // Without a room there is no sound, but the song still counts as playing and the others may
    // still hear of it.
    soundPlaying_ = room ? room->playJukeboxMusic(song->getName(), volume_) : nullptr;
    silence(song.get());
    playlist_.remove(song.get());
    // Callers that pass false either send the song themselves or heard of it from the server.
    if (fSendMsg && msgHandler_->shouldSendTimedEvent()) msgHandler_->sendSong(*song);
    refresh();
}

void Jukebox::playNextSong(const Song* last) {
    // Waiting songs go first. With A just over and C waiting, C plays and the owner sends the list
    // without it; with nobody waiting, the library names the one after A.
    const Ref<Song> waiting = playlist_.getNextSong(), next = waiting ? waiting : library_.getNextSong(last);
    if (!next) return;
    playSong(next, true);
    if (waiting && msgHandler_->shouldSendTimedEvent()) msgHandler_->sendPlaylist(playlist_.toString());
}

void Jukebox::receivedPlaylistUpdate(const std::string& names) {
    playlist_.clear();
    for (const std::string& name : HelperString::split(names, ',')) {
        if (const Ref<Song> song = library_.getSong(name)) playlist_.add(song);
    }
    // Each list replaces the whole of the last one. If one player sends "x" while another sends
    // "y", the first receives "y" and misses his song; within 5 seconds he sends "y,x". The
    // exchange sets the time to 0, so he insists once and two programs can't go on correcting each
    // other.
    const bool fLost = songQueued_ && !playlist_.contains(songQueued_.get());
    if (fLost && runtime::Clock::now() < std::exchange(insistsUntil_, 0)) {
        playlist_.add(songQueued_);
        msgHandler_->sendPlaylist(playlist_.toString());
    }
    refresh();
}

void Jukebox::receivedSongStart(const std::string& name) {
    // A stop travels as a song's name. songPlaying_ is emptied, so that the same song can begin
    // anew later.
    if (name == STOP) {
        setMode(STOP);
        if (soundPlaying_) soundPlaying_->stop();
        silence();
        songPlaying_ = nullptr;
        return refresh();
    }
    const Ref<Song> song = library_.getSong(name);
    if (!song) return Output::trace("Error: song started not in library");
    // A song started here comes back as news from the server; starting it again would throw it to
    // its beginning.
    if (song == songPlaying_) {
        Output::trace("song is already playing");
    } else {
        silence();
        playSong(song);
    }
    refresh();
}

void Jukebox::receivedSongEnd(const std::string& name) {
    // The announcement of a stop runs out as well, and nothing must follow it.
    if (name == STOP) return;
    const Ref<Song> song = library_.getSong(name);
    if (!song) return Output::trace("Error: song ended not in song library");
    // The end of a song that has been replaced may come late and mustn't cut off the new one.
    if (song != songPlaying_) return Output::trace("ignoring song end because not playing");
    wci_->stopSound(name);
    song->setPlaying(false);
    // Each program goes on by itself, but only the owner's announces the next song.
    if (mode_ != STOP) playNextSong(song.get());
}

void Jukebox::onSoundStarted(Event& event) {
    const Ref<Song> song = library_.getSong(static_cast<WorldEvent&>(event).getSound());
    if (song && !song->isPlaying()) {
        Output::trace("Error: song started but we didn't start it? " + song->toString());
    }
}

void Jukebox::onSoundStopped(Event& event) {
    const Ref<Song> song = library_.getSong(static_cast<WorldEvent&>(event).getSound());
    if (!song || !song->isPlaying()) return;
    song->setPlaying(false);
    // For a song the server knows, its timed event brings on the next one. Going on here too would
    // skip a song, so this is left to those that no event covers.
    if (mode_ != PLAY || song->getName() == msgHandler_->lastSongStarted()) return;
    Output::trace("Jukebox: no start timed event for song " + song->toString());
    playNextSong(song.get());
}

// --- the world, and the panel ---

void Jukebox::onMessage(Event& event) {
    // Keeps the handler alive to the end of its own method, should the message lead to end().
    const Ref<JukeboxMessageHandler> keep = msgHandler_;
    keep->receivedMessage(*static_cast<WorldEvent&>(event).getMessage());
}

std::string Jukebox::getString(const std::string& key) const { return wci_->getString(key); }
int Jukebox::getRoomOwner() const { return wci_->getRoomOwner(); }
// An id of 0 means nobody, so it is never looked up.
bool Jukebox::isPersonInRoom(int userid) const { return userid > 0 && wci_->getCharacterLocation(userid); }
void Jukebox::sendMessage(Message& message) { wci_->keep(message); }

void Jukebox::setCanChangeMusic(bool fCan) {
    canChangeMusic_ = fCan;
    // The right is remembered even without a panel; init() passes it on when it builds one.
    if (!ui_) return;
    if (!fCan) return ui_->collapse();
    ui_->uncollapse();
    ui_->enableChangeMusic(true);
}

void Jukebox::refresh() {
    if (ui_) ui_->refresh();
}

// init() only builds the panel; here it gets on the stage. Buttons appear for uiType_ 1, and then
// just for a player who may change the music.
void Jukebox::showUI() {
    if (!ui_) return Output::trace("jukebox: showUI called but no ui");
    addChild(ui_);
    ui_->setVisible(true);
    ui_->refresh();
    ui_->enableChangeMusic(canChangeMusic_);
    if (uiType_ == 1) ui_->showPlaybackControls(canChangeMusic_);
    canChangeMusic_ ? ui_->uncollapse() : ui_->collapse();
}

// The panel is kept for the next showUI(), and the music goes on.
void Jukebox::hideUI() {
    if (ui_) ui_->removeFromParent();
    closeWaiting();
}

static const Components::Entry<Jukebox> kJukeboxModule("jukebox");

}  // namespace zantalia
