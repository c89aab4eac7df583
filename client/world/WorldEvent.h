#pragma once
#include "client/protocol/SocketEvent.h"
#include "client/rooms/Position.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

// What happens in the world, as the add-ons of a room hear it from the world interface.
class WorldEvent : public MessageEvent {
public:
    static constexpr char RECEIVED_MESSAGE[] = "receivedMessage";  // message: after the world's own handling
    static constexpr char ROOM_LOADED[] = "roomLoaded";
    static constexpr char REVEAL[] = "reveal";
    static constexpr char RETURN[] = "return";  // back after a short loss of the connection: he never left the room
    static constexpr char USER_ENTER[] = "userEnter";      // user: his avatar is dressed
    static constexpr char USER_EXIT[] = "userExit";        // user: the player's own id when he leaves the room
    static constexpr char SOUND_START[] = "soundStart";    // sound
    static constexpr char SOUND_STOP[] = "soundStop";      // sound
    static constexpr char AUDIO_TOGGLE[] = "audioToggle";  // the world's sound went on or off
    static constexpr char LEAVE[] = "leave";               // the player signs out
    static constexpr char PATH_BLOCKED[] = "pathBlocked";  // user: there is no way
    static constexpr char WALK_START[] = "walkStart";      // user, start and destination
    static constexpr char WALK_STOP[] = "walkStop";        // user, start and where he stands
    static constexpr char GROUP_INVITE[] = "groupInvite";  // user, dialog
    static constexpr char CHAT[] = "chat";                 // user, chat bubble
    static constexpr char CARD[] = "card";                 // user, his card; none when it closes
    static constexpr char CHARACTER_VISIBLE[] = "characterVisible";  // user
    static constexpr char CHARACTER_CHANGED[] = "characterChanged";  // user: other clothes

    explicit WorldEvent(runtime::EventType type) : MessageEvent(type) {}
    WorldEvent(runtime::EventType type, Ref<Message> message) : MessageEvent(type, std::move(message)) {}
    WorldEvent(runtime::EventType type, int userid, Ref<runtime::DisplayObject> dialog = nullptr)
        : MessageEvent(type), userid_(userid), dialog_(std::move(dialog)) {}
    WorldEvent(runtime::EventType type, std::string sound) : MessageEvent(type), sound_(std::move(sound)) {}

    // Without the walk and the dialog.
    std::unique_ptr<Event> clone() const override;

    int getUserID() const { return userid_; }
    const std::string& getSound() const { return sound_; }
    const std::optional<Position>& getWalkStart() const { return start_; }
    const std::optional<Position>& getWalkDestination() const { return destination_; }
    void setStartStop(const Position& start, const Position& stop) {
        start_ = start;
        destination_ = stop;
    }
    runtime::DisplayObject* getDialog() const;
    runtime::DisplayObject* getChatBubble() const;

private:
    int userid_ = 0;
    std::string sound_;
    std::optional<Position> start_, destination_;
    Ref<runtime::DisplayObject> dialog_;
};

}  // namespace zantalia
