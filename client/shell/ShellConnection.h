#pragma once
#include <string>

#include "client/protocol/ServerLine.h"
#include "client/shell/PlaceRequest.h"
#include "runtime/EventDispatcher.h"

namespace zantalia {

class MiniProfile;
class RoomRequest;
class RoomUISettings;
class WorldClientInterface;

// What the world asks of the shell. ShellWorld carries it out.
class ShellCommands {
public:
    using CardShown = runtime::Callback<void(MiniProfile* card)>;  // none: nobody knows that player

    virtual ~ShellCommands() = default;
    // Goes out on the shell's info connection, now or once it is there.
    virtual void sendMessage(Message& message) = 0;
    // What arrived on the town connection, or a message that the world makes for the chat log.
    virtual void receiveMessage(Message& message) = 0;
    // The shell's rules decide; a permitted change comes back as WorldCommands::switchRoom.
    virtual void gotoRoom(const RoomRequest& request) = 0;
    virtual bool isRoomFree() const { return true; }  // no window lies over it, so somebody may speak to the player
    virtual void updateUI(const Ref<RoomUISettings>& settings) = 0;
    virtual void showMiniProfile(int userid, CardShown onShown = nullptr) = 0;
    virtual void hideMiniProfile() {}  // all of them, and the box that he has read: something opens where they may lie
    // The tab of the running mini-quest in the action bar; empty texts take it away.
    virtual void miniQuestItem(const std::string& imageURL, const std::string& name) = 0;
    virtual void hideTopBar(bool fHide) = 0;
    virtual void setGame(const std::string& game) = 0;
};

// What the shell asks of the world client.
class WorldCommands {
public:
    virtual ~WorldCommands() = default;
    virtual ServerLine& town() = 0;  // the town connection
    // What arrived on the info connection.
    virtual void receiveMessage(Message& message) = 0;
    // What the room's add-ons hear, when there is a room.
    virtual void dispatchToRoom(runtime::Event& event) = 0;
    // Scrolls the room so that the player's avatar stands between these two places across the stage.
    virtual void putCharacterAt(int left, int right) = 0;
    // Closes the town connection until the next room is asked for.
    virtual void disconnect() = 0;
    // With the flag, the host description is fetched anew.
    virtual void reconnect(const RoomRequest& room, bool fReload) = 0;
    virtual void switchRoom(const PlaceRequest& place) = 0;
    virtual void showGame(bool fShow, const std::string& game = {}) = 0;
    virtual void pause(bool fPause) = 0;
    virtual void cleanup() = 0;
    // The room's operations for all else; none between two rooms.
    virtual WorldClientInterface* worldInterface() = 0;
};

// The world client as the shell starts it.
class WorldModule {
public:
    virtual ~WorldModule() = default;
    // Goes to the first room. The listener gets the progress.
    virtual void init(const std::string& worldPath, const std::string& room, int owner, const RoomDetails& details,
                      runtime::EventDispatcher* progressListener) = 0;
    virtual bool isRoomSeen() const { return true; }  // not while the loading picture lies over it
};

// Where shell and world client find each other. Either end may be missing: before the world has loaded, after a logout.
class ShellConnection {
public:
    static void setShell(ShellCommands* shell);
    static void setWorld(WorldCommands* world);
    // None, and a line in the log, when there is none.
    static ShellCommands* shell();
    static WorldCommands* world();
    static void reset();

    // The kinds of town message that the shell acts on, and the kinds of info message that the world acts on. Each end
    // passes on all it gets.
    static bool isForShell(MsgTag kind);
    static bool isForWorld(MsgTag kind);
};

}  // namespace zantalia
