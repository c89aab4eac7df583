#pragma once
#include <optional>
#include <string>

#include "client/core/helpers/Delayer.h"
#include "client/rooms/RoomUISettings.h"
#include "client/shell/ShellConnection.h"
#include "client/world/RoomRequest.h"
#include "runtime/Bitmap.h"
#include "runtime/Sprite.h"

namespace zantalia {

class Place;
class Shell;

// The shell's holder of the world: loads the world client, decides where the player starts, knows where he is, and is
// the shell's end of the channel between the two.
class ShellWorld : public runtime::Sprite, public ShellCommands {
public:
    explicit ShellWorld(Shell& shell);
    ~ShellWorld() override;

    // `experiment` stands for launch parameters that a test group gets: "landing=103&act=profile".
    void load(const std::string& experiment = {});
    runtime::DisplayObject* worldClient() const { return m_worldClient.get(); }  // none until it has loaded
    bool isRoomSeen() const;

    // --- the current place ---
    void setCurrentPlace(const std::string& game, const std::string& room, int owner, const std::string& name,
                         const RoomDetails& details);
    const RoomRequest& getCurrentRoomRequest() const { return m_room; }
    const std::string& getCurrentRoom() const { return m_room.room(); }
    int getCurrentRoomOwner() const { return m_room.useridOwner(); }
    const std::string& getGame() const { return m_room.game(); }
    const RoomDetails& getCurrentRoomDetails() const { return m_room.details(); }
    const std::string& getCurrentRoomName() const { return m_roomName; }  // as players read it
    FieldValue getCurrentRoomDetailByTag(Tag tag) const { return m_room.getDetailValueByTag(tag); }
    Place* getCurrentPlace() const;
    bool isGameWrapper() const { return !m_room.game().empty(); }
    bool isCurrentRoomFull(int numPeople) const;

    const std::string& getStartRoom() const { return m_start.room(); }
    int getStartRoomOwner() const { return m_start.useridOwner(); }
    const std::string& getStartAction() const { return m_startAction; }
    bool isInStartRoom() const { return m_room.isSameRoom(m_start); }
    const std::string& getLastCondoRoom() const { return m_lastCondoRoom; }
    std::string findNpc(int npcUserID) const;  // the room where he stands, or nothing

    // What the room allows; nothing before its settings have come.
    const Ref<RoomUISettings>& roomUISettings() const { return m_settings; }
    bool isPhotosAllowed() const { return m_settings && m_settings->isPhotosEnabled(); }
    bool isThrowingAllowed() const { return m_settings && m_settings->isThrowingEnabled(); }
    bool isDanceOffEnabled() const { return m_settings && m_settings->isDanceOffEnabled(); }

    // --- to the world client, when there is one ---
    ServerLine& town() const;                // the town connection
    void receivedByShell(Message& message);  // came on the info connection
    void putCharacterAt(int left, int right);
    void disconnect();
    void cleanup();
    void showGame(bool fShow, const std::string& game = {});
    void switchRoom(const PlaceRequest& place);
    void reconnect(bool fReload = false);
    void pause(bool fPause);
    // For everything that happens in the room: throws, emotes, quests. None between two rooms.
    WorldClientInterface* worldInterface() const;
    void dispatchEventToWorld(runtime::Event& event);
    void leave();

    // --- under large dialogs the world is a still picture, or darker and without input ---
    void replaceWithBitmap();
    // In a wide window the room shows beside a page: a door there would lead him away from what he reads or writes.
    void withholdTaps();
    void removeBitmap();  // and lets them through

    // --- the world client's commands ---
    void sendMessage(Message& message) override;
    void receiveMessage(Message& message) override;
    void gotoRoom(const RoomRequest& request) override;
    bool isRoomFree() const override;
    void updateUI(const Ref<RoomUISettings>& settings) override;
    void showMiniProfile(std::int32_t userid, CardShown onShown) override;
    void hideMiniProfile() override;
    void miniQuestItem(const std::string& imageURL, const std::string& name) override;
    void hideTopBar(bool fHide) override;
    void setGame(const std::string& game) override;

private:
    RoomRequest storedStart();
    RoomRequest startRequest(std::string room, int owner = 0, RoomDetails details = {}) const;
    void readLaunchParameters(const std::string& experiment, std::string& room, int& owner, RoomDetails& details);
    void markStart();
    void startWasGood();
    void onLoaded(const Ref<runtime::DisplayObject>& module);
    void onRoomProgress(runtime::Event& event);
    void darken();

    Shell& m_shell;
    RoomRequest m_room, m_start;
    std::string m_roomName, m_startAction, m_lastCondoRoom;
    Ref<RoomUISettings> m_settings;
    Ref<Cancellable> m_startWatch;
    Ref<runtime::Sprite> m_worldClient;
    Ref<runtime::Bitmap> m_still;
    Ref<runtime::Sprite> m_darkness, m_withheld;
};

}  // namespace zantalia
