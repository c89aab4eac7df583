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
enum TimedStatus { kRuns = 1, kStarted = 2, kEnded = 3 };

void JukeboxMessageHandler::requestTimedEvents() {
    m_jukebox.sendMessage(*Message::makeMessage(MsgTag::kTagMessageTimedEvent));
}

void JukeboxMessageHandler::startTimed(int id, std::int64_t duration, const std::string& text) {
    if (duration <= 0 || duration > std::numeric_limits<std::int32_t>::max()) {
        return Output::error("Timed event with invalid duration");
    }
    const Ref<Message> message = Message::makeMessage(MsgTag::kTagMessageStartTimed);
    message->addInteger(Tag::kTagID, id);
    message->addBoolean(Tag::kTagReplace, true);
    message->addInteger(Tag::kTagDuration, duration);
    message->createChild(Tag::kTagDetails).addString(Tag::kTagDescription, text);
    m_jukebox.sendMessage(*message);
}

void JukeboxMessageHandler::sendPlaylist(const std::string& names) {
    startTimed(kIDPlayList, std::numeric_limits<std::int32_t>::max(), names);
}
void JukeboxMessageHandler::sendSong(const Song& song) {
    startTimed(kIDSong, song.getDuration(), song.getName());
}
void JukeboxMessageHandler::sendStop() {
    startTimed(kIDSong, kStopLasts, kStop);
}

void JukeboxMessageHandler::receivedMessage(const Message& message) {
    const MsgTag kind = message.getTag();
    if (kind == MsgTag::kTagMessageTimedEvent) return receivedTimedEvents(message);
    if (kind == MsgTag::kTagMessagePeopleStatus) return receivedPeople(message);
    // The connection was lost, and with it perhaps the end of a song.
    if (kind == MsgTag::kTagMessageTownStatus && std::exchange(m_timedEventReceived, false)) {
        m_lastSongStarted.clear();
        return requestTimedEvents();
    }
    const int slot = m_jukebox.whoCanChangeMusic();
    if (slot < 0) return;
    if (kind == MsgTag::kTagMessageSlotChange && message.getInteger(Tag::kTagSlot) == slot) {
        receivedSlot(message.getBody());
    } else if (const MessageBody* state = message.getChild(slot); state && kind == MsgTag::kTagMessageGetSlots) {
        receivedSlot(*state);
    }
}

// --- songs ---

void JukeboxMessageHandler::receivedTimedEvents(const Message& message) {
    const bool fFirst = !std::exchange(m_timedEventReceived, true);
    bool fSong = false;
    for (const MessageBody* event : message.children()) {
        const int id = event->getInteger(Tag::kTagID), status = event->getInteger(Tag::kTagStatus);
        if (id == kIDSong) {
            fSong = true;
            receivedSong(*event);
        } else if (id == kIDPlayList && (status == kRuns || status == kStarted)) {
            const MessageBody* details = event->getChildByTag(Tag::kTagDetails);
            m_jukebox.receivedPlaylistUpdate(details ? details->getString(Tag::kTagDescription) : "");
        }
    }
    if (fFirst && !fSong) m_jukebox.begin();
}

void JukeboxMessageHandler::receivedSong(const MessageBody& event) {
    const MessageBody* details = event.getChildByTag(Tag::kTagDetails);
    if (!details) return;
    const std::string name = details->getString(Tag::kTagDescription);
    const int status = event.getInteger(Tag::kTagStatus);
    const std::int64_t left = std::int64_t(event.getInteger(Tag::kTagDuration)) - event.getInteger(Tag::kTagTime);
    if (status == kEnded) {
        if (left <= 0) return m_jukebox.receivedSongEnd(name);
        return Output::trace("jukebox: ignoring song end because song hasn't played to completion");
    }
    if (status != kRuns && status != kStarted) return;
    m_lastSongStarted = name;
    if (left < kLeftToStart) {
        return Output::trace("Song Start but duration-elapsed is less than 3 sec so ignoring");
    }
    m_jukebox.receivedSongStart(name);
    const std::int32_t by = event.getInteger(Tag::kTagOwner);
    if (status == kStarted && m_jukeboxOwner <= 0 && m_jukebox.isPersonInRoom(by)) m_jukeboxOwner = by;
}

// --- who announces what comes next ---

void JukeboxMessageHandler::updateOwner() {
    if (m_peopleInRoom && m_peopleInRoom->size() < 2) m_jukeboxOwner = m_userID;
    if (m_jukebox.whoCanChangeMusic() != Jukebox::kRoomOwner) return;
    const std::int32_t owner = m_jukebox.getRoomOwner();
    if (owner == m_userID || m_jukebox.isPersonInRoom(owner)) m_jukeboxOwner = owner;
}

void JukeboxMessageHandler::receivedPeople(const Message& message) {
    std::vector<std::int32_t> players;
    if (const MessageBody* people = message.getChildByTag(Tag::kTagPeople)) {
        for (const MessageBody* one : people->children()) {
            const std::int32_t userid = one->getInteger(Tag::kTagUser);
            if (!NpcProperties::isInhabitant(userid)) players.push_back(userid);
        }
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
    // Until now this program played to itself: who comes must hear the same.
    const Ref<Song>& song = m_jukebox.getLastSongPlayed();
    if (!fAnnounced && shouldSendTimedEvent() && song && song->isPlaying() && song->getName() != m_lastSongStarted) {
        sendSong(*song);
    }
}

// Whoever holds the slot of the music.
void JukeboxMessageHandler::receivedSlot(const MessageBody& slot) {
    const std::int32_t holder = slot.getBoolean(Tag::kTagStatus) ? slot.getInteger(Tag::kTagUser) : 0;
    m_jukebox.setCanChangeMusic(holder == m_userID);
    if (holder) m_jukeboxOwner = holder;
}

}  // namespace zantalia
