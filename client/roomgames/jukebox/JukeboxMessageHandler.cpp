/*
 * Turns what the jukebox does into timed events on the server, and the server's news into calls on
 * the jukebox. One event id carries the song and another the waiting list, so each can be replaced
 * without the other. From the people, slots and starts it hears of, it also works out
 * jukeboxOwner_, whose program alone announces what follows by itself. timedEventReceived_ tells
 * whether the server has answered yet, and is cleared when the town's status arrives again.
 */
#include "client/roomgames/jukebox/JukeboxMessageHandler.h"

#include <algorithm>
#include <limits>

#include "client/diag/Output.h"
#include "client/quests/NpcProperties.h"
#include "client/roomgames/jukebox/Jukebox.h"

namespace zantalia {

static constexpr int kLeftToStart = 3000;  // a song that ends sooner isn't begun any more
// A stop is an event like a song and needs a duration above 0. Whoever asks 4 seconds later finds
// 6000 left and obeys; after 8 seconds only 2000 are left, which is below kLeftToStart, and he
// ignores it.
static constexpr int kStopLasts = 10000;
static constexpr char kStop[] = "stop";

void JukeboxMessageHandler::requestTimedEvents() {
    jukebox_.sendMessage(*Message::makeMessage(MsgTag::kTagMessageTimedEvent));
}

void JukeboxMessageHandler::startTimed(int id, std::int64_t duration, const std::string& text) {
    // Checked in 64 bits, before it is cut to an int. A song with duration 0 is refused here, so
    // it plays without an event and Jukebox::onSoundStopped() moves on from it.
    if (duration <= 0 || duration > std::numeric_limits<std::int32_t>::max()) {
        return Output::error("Timed event with invalid duration");
    }
    jukebox_.sendMessage(*messageWith(MsgTag::kTagMessageStartTimed, StartTimed{id, true, int(duration), {text}}));
}

void JukeboxMessageHandler::sendPlaylist(const std::string& names) {
    // The longest duration there is, about 24 days, so that the list doesn't run out while people
    // are here.
    startTimed(kIDPlayList, std::numeric_limits<std::int32_t>::max(), names);
}
void JukeboxMessageHandler::sendSong(const Song& song) { startTimed(kIDSong, song.getDuration(), song.getName()); }
void JukeboxMessageHandler::sendStop() { startTimed(kIDSong, kStopLasts, kStop); }

void JukeboxMessageHandler::receivedMessage(const Message& message) {
    const MsgTag kind = message.getTag();
    if (kind == MsgTag::kTagMessageTimedEvent) return receivedTimedEvents(readRecord<TimedList>(message));
    if (kind == MsgTag::kTagMessagePeopleStatus) return receivedPeople(readRecord<PeopleList>(message));
    // The connection was lost, and with it perhaps the end of a song.
    if (kind == MsgTag::kTagMessageTownStatus && std::exchange(timedEventReceived_, false)) {
        // With the flag cleared, the next answer counts as the first again, and begin() may start
        // the music if no song is in it.
        lastSongStarted_.clear();
        return requestTimedEvents();
    }
    const int slot = jukebox_.whoCanChangeMusic();
    if (slot < 0) return;
    if (kind == MsgTag::kTagMessageSlotChange) {
        const auto news = readRecord<SlotChange>(message);
        // News that doesn't say whether the slot is taken counts as nobody holding it.
        if (news.slot == slot) receivedSlot(news.fTaken.value_or(false) ? news.userid : 0);
    } else if (kind == MsgTag::kTagMessageGetSlots) {
        const std::vector<UserStatus> slots = readRecord<SlotList>(message).slots;
        // A list too short for the slot changes nothing.
        if (slot >= int(slots.size())) return;
        const auto [holder, fTaken] = slots[std::size_t(slot)];
        receivedSlot(fTaken ? holder : 0);
    }
}

// --- songs ---

void JukeboxMessageHandler::receivedTimedEvents(const TimedList& list) {
    const bool fFirst = !std::exchange(timedEventReceived_, true);
    bool fSong = false;
    for (const TimedNews& event : list.events) {
        if (event.id == kIDSong) {
            fSong = true;
            receivedSong(event);
        } else if (event.id == kIDPlayList && event.isOn()) {
            jukebox_.receivedPlaylistUpdate(event.details.value_or(TimedDetails()).text);
        }
    }
    // Only the first answer may start the music, and only if it names no song, not even an ended
    // one. Later lists may hold just the playlist, and would otherwise start a song over the one
    // playing.
    if (fFirst && !fSong) jukebox_.begin();
}

void JukeboxMessageHandler::receivedSong(const TimedNews& event) {
    if (!event.details) return;
    const std::string& name = event.details->text;
    // With a duration of 200000 and 198000 gone, 2000 are left: too little to begin. The name is
    // noted all the same, so the song counts as known to the server.
    const std::int64_t left = std::int64_t(event.duration) - event.time;
    if (event.status == TimedStatus::Ended) {
        // An event that ended with time left was cut short, and mustn't bring on the next song.
        if (left <= 0) return jukebox_.receivedSongEnd(name);
        return Output::trace("jukebox: ignoring song end because song hasn't played to completion");
    }
    if (!event.isOn()) return;
    lastSongStarted_ = name;
    if (left < kLeftToStart) {
        return Output::trace("Song Start but duration-elapsed is less than 3 sec so ignoring");
    }
    jukebox_.receivedSongStart(name);
    // Whoever starts a song becomes the owner only while there is none and if he is in this room.
    if (event.status == TimedStatus::Started && jukeboxOwner_ <= 0 && jukebox_.isPersonInRoom(event.owner))
        jukeboxOwner_ = event.owner;
}

// --- who announces what comes next ---

void JukeboxMessageHandler::updateOwner() {
    // Before the first list of people arrives nobody can be said to be alone, so the owner stays
    // open.
    if (peopleInRoom_ && peopleInRoom_->size() < 2) jukeboxOwner_ = userID_;
    if (jukebox_.whoCanChangeMusic() != Jukebox::kRoomOwner) return;
    const int owner = jukebox_.getRoomOwner();
    if (owner == userID_ || jukebox_.isPersonInRoom(owner)) jukeboxOwner_ = owner;
}

void JukeboxMessageHandler::receivedPeople(const PeopleList& list) {
    std::vector<int> players;
    for (const PersonInfo& one : list.people.value_or(PeopleInRoom()).list) {
        // Inhabitants are left out, so that none of them can become the owner.
        if (!NpcProperties::isInhabitant(one.userid)) players.push_back(one.userid);
    }
    std::ranges::sort(players);
    // Taken before the owner changes, to see below whether the duty has just come to this program.
    const bool fAnnounced = shouldSendTimedEvent();
    if (jukebox_.whoCanChangeMusic() == Jukebox::kRoomOwner) jukeboxOwner_ = jukebox_.getRoomOwner();
    if (!std::ranges::binary_search(players, jukeboxOwner_)) {
        // Sorted ids let all programs agree without a word: of 12, 7 and 30 each one picks 7. The
        // search above needs the order, too.
        const int next = players.empty() ? 0 : players.front();
        Output::trace("jukebox owner " + std::to_string(jukeboxOwner_) + " is not in room so changing ownership to " +
                      std::to_string(next));
        jukeboxOwner_ = next;
    }
    peopleInRoom_ = std::move(players);
    // Until now this program played to itself: who comes must hear the same. After a lost connection it asks first.
    const Ref<Song>& song = jukebox_.getLastSongPlayed();
    if (timedEventReceived_ && !fAnnounced && shouldSendTimedEvent() && song && song->isPlaying() &&
        song->getName() != lastSongStarted_) {
        sendSong(*song);
    }
}

// Whoever holds the slot of the music.
void JukeboxMessageHandler::receivedSlot(int holder) {
    jukebox_.setCanChangeMusic(holder == userID_);
    // When the slot is empty nobody may choose, but the last owner goes on announcing.
    if (holder) jukeboxOwner_ = holder;
}

}  // namespace zantalia
