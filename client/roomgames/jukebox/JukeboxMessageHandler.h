#pragma once
#include <optional>
#include <vector>

#include "client/model/RoomMessages.h"
#include "client/model/TimedEvents.h"

namespace zantalia {

class Jukebox;
class Song;

// What the jukeboxes of a room say to each other, by way of the server's timed events: one holds the song that plays,
// one those that wait. Of all who are here one program, the jukebox owner's, announces what comes next.
class JukeboxMessageHandler : public runtime::Shared {
public:
    static constexpr int kIDPlayList = 1, kIDSong = 2;

    JukeboxMessageHandler(Jukebox& jukebox, std::int32_t userID) : m_jukebox(jukebox), m_userID(userID) {}

    void requestTimedEvents();
    void sendPlaylist(const std::string& names);
    void sendSong(const Song& song);
    void sendStop();
    bool shouldSendTimedEvent() const { return m_jukeboxOwner == m_userID; }
    const std::string& lastSongStarted() const { return m_lastSongStarted; }

    void updateOwner();  // after a description
    void receivedMessage(const Message& message);

private:
    void startTimed(int id, std::int64_t duration, const std::string& text);
    void receivedTimedEvents(const TimedList& list);
    void receivedSong(const TimedNews& event);
    void receivedPeople(const PeopleList& list);
    void receivedSlot(std::int32_t holder);

    Jukebox& m_jukebox;
    std::int32_t m_userID;
    std::optional<std::vector<std::int32_t>> m_peopleInRoom;  // players, by their ids
    std::int32_t m_jukeboxOwner = 0;
    bool m_timedEventReceived = false;
    std::string m_lastSongStarted;
};

}  // namespace zantalia
