#include "client/roomgames/jukebox/JukeboxMessageHandler.h"

#include <algorithm>
#include <limits>

#include "client/diag/Output.h"
#include "client/quests/NpcProperties.h"
#include "client/roomgames/jukebox/Jukebox.h"

namespace zantalia {

static constexpr int kLeftToStart = 3000;  // a song that ends sooner isn't begun any more
static constexpr int kStopLasts = 10000;
static constexpr char kStop[] = "stop";

void JukeboxMessageHandler::requestTimedEvents() {
    m_jukebox.sendMessage(*Message::makeMessage(MsgTag::kTagMessageTimedEvent));
}

void JukeboxMessageHandler::startTimed(int id, std::int64_t duration, const std::string& text) {
    if (duration <= 0 || duration > std::numeric_limits<std::int32_t>::max()) {
        return Output::error("Timed event with invalid duration");
    }
    m_jukebox.sendMessage(*messageWith(MsgTag::kTagMessageStartTimed, StartTimed{id, true, int(duration), {text}}));
}

void JukeboxMessageHandler::sendPlaylist(const std::string& names) {
    startTimed(kIDPlayList, std::numeric_limits<std::int32_t>::max(), names);
}
void JukeboxMessageHandler::sendSong(const Song& song) { startTimed(kIDSong, song.getDuration(), song.getName()); }
void JukeboxMessageHandler::sendStop() { startTimed(kIDSong, kStopLasts, kStop); }

void JukeboxMessageHandler::receivedMessage(const Message& message) {
    const MsgTag kind = message.getTag();
    if (kind == MsgTag::kTagMessageTimedEvent) return receivedTimedEvents(readRecord<TimedList>(message));
    if (kind == MsgTag::kTagMessagePeopleStatus) return receivedPeople(readRecord<PeopleList>(message));
    // The connection was lost, and with it perhaps the end of a song.
    if (kind == MsgTag::kTagMessageTownStatus && std::exchange(m_timedEventReceived, false)) {
        m_lastSongStarted.clear();
        return requestTimedEvents();
    }
    const int slot = m_jukebox.whoCanChangeMusic();
    if (slot < 0) return;
    if (kind == MsgTag::kTagMessageSlotChange) {
        const auto news = readRecord<SlotChange>(message);
        if (news.slot == slot) receivedSlot(news.fTaken.value_or(false) ? news.userid : 0);
    } else if (kind == MsgTag::kTagMessageGetSlots) {
        const std::vector<UserStatus> slots = readRecord<SlotList>(message).slots;
        if (slot >= int(slots.size())) return;
        const auto [holder, fTaken] = slots[std::size_t(slot)];
        receivedSlot(fTaken ? holder : 0);
    }
}

// --- songs ---

void JukeboxMessageHandler::receivedTimedEvents(const TimedList& list) {
    const bool fFirst = !std::exchange(m_timedEventReceived, true);
    bool fSong = false;
    for (const TimedNews& event : list.events) {
        if (event.id == kIDSong) {
            fSong = true;
            receivedSong(event);
        } else if (event.id == kIDPlayList && event.isOn()) {
            m_jukebox.receivedPlaylistUpdate(event.details.value_or(TimedDetails()).text);
        }
    }
    if (fFirst && !fSong) m_jukebox.begin();
}

void JukeboxMessageHandler::receivedSong(const TimedNews& event) {
    if (!event.details) return;
    const std::string& name = event.details->text;
    const std::int64_t left = std::int64_t(event.duration) - event.time;
    if (event.status == TimedStatus::Ended) {
        if (left <= 0) return m_jukebox.receivedSongEnd(name);
        return Output::trace("jukebox: ignoring song end because song hasn't played to completion");
    }
    if (!event.isOn()) return;
    m_lastSongStarted = name;
    if (left < kLeftToStart) {
        return Output::trace("Song Start but duration-elapsed is less than 3 sec so ignoring");
    }
    m_jukebox.receivedSongStart(name);
    if (event.status == TimedStatus::Started && m_jukeboxOwner <= 0 && m_jukebox.isPersonInRoom(event.owner))
        m_jukeboxOwner = event.owner;
}

// --- who announces what comes next ---

void JukeboxMessageHandler::updateOwner() {
    if (m_peopleInRoom && m_peopleInRoom->size() < 2) m_jukeboxOwner = m_userID;
    if (m_jukebox.whoCanChangeMusic() != Jukebox::kRoomOwner) return;
    const std::int32_t owner = m_jukebox.getRoomOwner();
    if (owner == m_userID || m_jukebox.isPersonInRoom(owner)) m_jukeboxOwner = owner;
}

void JukeboxMessageHandler::receivedPeople(const PeopleList& list) {
    std::vector<std::int32_t> players;
    for (const PersonInfo& one : list.people.value_or(PeopleInRoom()).list) {
        if (!NpcProperties::isInhabitant(one.userid)) players.push_back(one.userid);
    }
    std::ranges::sort(players);
    const bool fAnnounced = shouldSendTimedEvent();
    if (m_jukebox.whoCanChangeMusic() == Jukebox::kRoomOwner) m_jukeboxOwner = m_jukebox.getRoomOwner();
    if (!std::ranges::binary_search(players, m_jukeboxOwner)) {
        const std::int32_t next = players.empty() ? 0 : players.front();
        Output::trace("jukebox owner " + std::to_string(m_jukeboxOwner) + " is not in room so changing ownership to " +
                      std::to_string(next));
        m_jukeboxOwner = next;
    }
    m_peopleInRoom = std::move(players);
    // Until now this program played to itself: who comes must hear the same. After a lost connection it asks first.
    const Ref<Song>& song = m_jukebox.getLastSongPlayed();
    if (m_timedEventReceived && !fAnnounced && shouldSendTimedEvent() && song && song->isPlaying() &&
        song->getName() != m_lastSongStarted) {
        sendSong(*song);
    }
}

// Whoever holds the slot of the music.
void JukeboxMessageHandler::receivedSlot(std::int32_t holder) {
    m_jukebox.setCanChangeMusic(holder == m_userID);
    if (holder) m_jukeboxOwner = holder;
}

}  // namespace zantalia
