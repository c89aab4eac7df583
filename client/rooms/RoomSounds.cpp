/*
 * Keeps a room's sounds in one list and decides which of them play on their own. Reading the
 * description only sorts them: endless effects go to ambient_, the one called "music" to music_,
 * and the rest wait to be played by name. enable starts and silences the lasting ones. Music goes
 * through Musicman under a single key, and its callbacks act on whatever music_ holds at that
 * moment, so music_ has to be set before a push and cleared only after a removal.
 */
#include "client/rooms/RoomSounds.h"

#include <algorithm>

#include "client/assets/KeptFiles.h"
#include "client/core/audio/Musicman.h"
#include "client/core/web/URLHelper.h"
#include "client/rooms/RoomPerson.h"
#include "client/rooms/RoomWorld.h"
#include "client/world/RoomSound.h"

namespace zantalia {

using runtime::Event;
using runtime::make;
using runtime::SoundChannel;
using runtime::Xml;

static constexpr char kRoomMusic[] = "room music";

// 50 becomes 0.5 and 0.5 stays; exactly 1 is full volume, not one percent.
static double roomVolume(double volume) { return volume > 1 ? volume / 100 : volume; }

RoomSounds::~RoomSounds() = default;

void RoomSounds::readFromXML(const Xml& room, const AddressOf& addressOf) {
    for (const Xml& section : room.children("Sounds")) {
        for (const Xml& sound : section.children("Sound")) readSound(sound, addressOf);
    }
    const Xml radio = room.child("Radio");
    defaultStation_ = radio.integer("default");
    for (const Xml& station : radio.children("Station")) {
        stations_.push_back({station["name"], addressOf(station["file"])});
    }
}

void RoomSounds::readSound(const Xml& element, const AddressOf& addressOf) {
    if (element["file"].empty()) return;
    Ref<RoomSound> sound = addSound(element["name"], addressOf(element["file"]), element.integer("duration", -1));
    if (element.has("volume")) sound->setVolume(roomVolume(element.number("volume", 1)));
    for (const Xml& point : element.children("Point")) {
        sound->addTransformPoint(point.integer("x"), point.integer("vol", 100), point.integer("pan"));
    }
    // What fails this test is still in sounds_, where find reaches it.
    if (element["type"] != "effect" || !element.flag("loop")) return;
    if (element["name"] == "music") {
        music_ = sound;
    } else {
        ambient_.push_back(sound);
    }
}

// The position is remembered too, so that enable can place the ambient sounds before the listener
// moves again.
void RoomSounds::update(const Position& listener) {
    listener_ = listener;
    for (const Ref<RoomSound>& sound : ambient_) sound->update(listener, false);
}

void RoomSounds::enable(bool fOn) {
    // Without a change nothing may happen, or the music would be pushed a second time.
    if (std::exchange(fEnabled_, fOn) == fOn) return;
    // A copy, so that the loops hold even if a handler adds a sound while they run.
    const std::vector<Ref<RoomSound>> sounds = sounds_;
    if (!fOn) {
        Musicman::removeMusic(kRoomMusic);
        for (const Ref<RoomSound>& sound : sounds) sound->isEndless() ? sound->pause() : sound->stop();
        return;
    }
    for (const Ref<RoomSound>& sound : ambient_) {
        sound->play(0, RoomSound::kEndless);
        sound->update(listener_, false);
    }
    if (music_) startMusic(music_, musicLoops_);
    for (const Ref<RoomSound>& sound : sounds) {
        if (sound->isEndless()) sound->resume();  // a band goes on
    }
}

// Music, ambient sounds and those with a known length must be on the device; short effects aren't
// asked for. A room without sounds counts as kept.
bool RoomSounds::areKept() const {
    return std::ranges::all_of(sounds_, [this](const Ref<RoomSound>& sound) {
        const bool fSong = sound == music_ || sound->getDuration() > 0;
        return (!fSong && std::ranges::count(ambient_, sound) == 0) || KeptFiles::fetch(sound->getURL());
    });
}

// --- music: one at a time, below what a game or a dialog plays ---

void RoomSounds::startMusic(const Ref<RoomSound>& sound, int loops) {
    if (music_ && music_ != sound) music_->stop();
    music_ = sound;
    // Remembered for enable, which starts the music again with the same count, and for forgetSong,
    // which tells a song from endless music by it.
    musicLoops_ = loops;
    const auto stop = [this](const Ref<SoundChannel>&) { music_->stop(); };
    Musicman::pushAndPlayMusic(
        kRoomMusic, nullptr, loops, {this, &RoomSounds::playMusic}, {this, &RoomSounds::muteMusic}, {this, stop});
}

Ref<SoundChannel> RoomSounds::playMusic(const Ref<runtime::Sound>&, int loops) {
    // While the room is silent the music is only noted in music_; enable pushes it again later.
    if (fEnabled_) music_->play(0, loops);  // else it isn't even loaded
    return nullptr;                         // the sound keeps it
}

void RoomSounds::muteMusic(const Ref<SoundChannel>&, bool fMute) { music_->mute(fMute); }

void RoomSounds::switchMusic(const std::string& file) {
    if (!music_) return;
    // The query goes first, as the folder is found by the last slash. From "a/b/old.mp3?v=3" and
    // "new.mp3" comes "a/b/new.mp3", which then gets its own version.
    std::string next = music_->getURL().substr(0, music_->getURL().find('?'));
    next = URLHelper::urlWithVersion(next.substr(0, next.rfind('/') + 1) + file);
    // The same file plays on instead of starting over.
    if (next == music_->getURL()) return;
    startMusic(addSound("music", next, -1), RoomSound::kEndless);
}

void RoomSounds::playStation(int index) {
    if (index >= 0 && index < int(stations_.size())) {
        return startMusic(addSound("radio", stations_[index].url, -1), RoomSound::kEndless);
    }
    // Also reached by an index past the end. The stop callback uses music_, so that is cleared
    // last.
    Musicman::removeMusic(kRoomMusic);
    if (music_) music_->stop();
    music_ = nullptr;
}

Ref<RoomSound> RoomSounds::playJukeboxMusic(const std::string& name, double volume) {
    Ref<RoomSound> sound = find(name);
    if (!sound) return nullptr;
    if (volume >= 0) sound->setVolume(roomVolume(volume));
    // Played once, unlike stations and room music, so forgetSong lets go of it at its end.
    startMusic(sound, 1);
    return sound;
}

// A song that is over doesn't come back with the sound.
void RoomSounds::forgetSong(const Ref<RoomSound>& sound) {
    if (sound != music_ || musicLoops_ == RoomSound::kEndless) return;
    Musicman::removeMusic(kRoomMusic);
    music_ = nullptr;
}

// --- single sounds ---

Ref<RoomSound> RoomSounds::addSound(const std::string& name, const std::string& url, int duration, bool fLoadNow) {
    // The same address under the same name gives the sound already there, and its listeners aren't
    // added twice. Under another name the same file becomes a sound of its own; without a name any
    // sound of that address will do.
    for (const Ref<RoomSound>& same : sounds_) {
        if (same->getURL() == url && (name.empty() || same->getName() == name)) return same;
    }
    auto sound = make<RoomSound>(url, duration, 1, fLoadNow);
    if (!name.empty()) sound->setName(name);
    sound->listen(RoomSound::SOUND_START, this, &RoomSounds::onStart);
    sound->listen(RoomSound::SOUND_COMPLETE, this, &RoomSounds::onComplete);
    sounds_.push_back(sound);
    return sound;
}

void RoomSounds::onStart(Event& event) {
    if (world_) world_->onSound(event.targetAs<RoomSound>()->getName(), true);
}
void RoomSounds::onComplete(Event& event) {
    const Ref<RoomSound> sound = event.targetAs<RoomSound>();
    // Before the world hears of it: if it answers by playing the same song again, forgetting
    // afterwards would take that one away.
    forgetSong(sound);
    if (world_) world_->onSound(sound->getName(), false);
}

// The last one of a name counts.
Ref<RoomSound> RoomSounds::find(const std::string& nameOrURL) const {
    for (auto sound = sounds_.rbegin(); sound != sounds_.rend(); ++sound) {
        if ((*sound)->getName() == nameOrURL || (*sound)->getURL() == nameOrURL) return *sound;
    }
    return nullptr;
}

bool RoomSounds::isSoundPlaying(const std::string& nameOrURL) const {
    Ref<RoomSound> sound = find(nameOrURL);
    return sound && sound->isPlaying();
}

Ref<RoomSound> RoomSounds::playSound(const std::string& nameOrURL, double start, int loops, double volume) {
    Ref<RoomSound> sound = find(nameOrURL);
    // Only something with a slash is taken for an address and added on the spot.
    if (!sound && nameOrURL.find('/') == std::string::npos) return nullptr;  // a name that nobody brought
    if (!sound) sound = addSound({}, nameOrURL, -1);
    if (volume >= 0) sound->setVolume(roomVolume(volume));
    sound->play(start, std::max(loops, 1));
    return sound;
}

Ref<RoomSound> RoomSounds::playGenderBasedSound(const std::string& nameOrURL, bool fHasFemale, bool fHasMale) {
    const RoomPerson* me = world_ ? world_->getMe() : nullptr;
    std::string own = nameOrURL;
    if (me && (me->isFemale() ? fHasFemale : fHasMale)) {
        // The ending goes before the last dot: "laugh.mp3" becomes "laugh_female.mp3", and a name
        // without a dot gets it at the end.
        const std::size_t end = own.rfind('.') == std::string::npos ? own.size() : own.rfind('.');
        own.insert(end, me->isFemale() ? "_female" : "_male");
    }
    return playSound(own);
}

void RoomSounds::stopSound(const std::string& nameOrURL) {
    if (nameOrURL.empty()) Musicman::removeMusic(kRoomMusic);
    for (const Ref<RoomSound>& sound : std::vector(sounds_)) {
        const bool fNamed = sound->getName() == nameOrURL || sound->getURL() == nameOrURL;
        // Endless music stays in music_ though it is stopped, so the next enable(true) after a
        // silence brings it back.
        if (fNamed) forgetSong(sound);
        if (fNamed || nameOrURL.empty()) sound->stop();
    }
}

void RoomSounds::destroy() {
    // First, so that nothing raised while the sounds stop still reaches the world.
    world_ = nullptr;
    stopSound({});
    for (const Ref<RoomSound>& sound : sounds_) sound->destroy();
    sounds_.clear();
    ambient_.clear();
}

}  // namespace zantalia
