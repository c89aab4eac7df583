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

    JukeboxMessageHandler(Jukebox& jukebox, int userid) : jukebox_(jukebox), userID_(userid) {}

    void requestTimedEvents();
    void sendPlaylist(const std::string& names);
    void sendSong(const Song& song);
    void sendStop();
    bool shouldSendTimedEvent() const { return jukeboxOwner_ == userID_; }
    const std::string& lastSongStarted() const { return lastSongStarted_; }

    void updateOwner();  // after a description
    void receivedMessage(const Message& message);

private:
    void startTimed(int id, std::int64_t duration, const std::string& text);
    void receivedTimedEvents(const TimedList& list);
    void receivedSong(const TimedNews& event);
    void receivedPeople(const PeopleList& list);
    void receivedSlot(int holder);

    Jukebox& jukebox_;
    int userID_;
    std::optional<std::vector<int>> peopleInRoom_;  // players, by their ids
    int jukeboxOwner_ = 0;
    bool timedEventReceived_ = false;
    std::string lastSongStarted_;
};

}  // namespace zantalia
