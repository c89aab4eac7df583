#pragma once
#include <optional>
#include <string>

#include "client/core/time/Delayer.h"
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
    runtime::DisplayObject* worldClient() const { return worldClient_.get(); }  // none until it has loaded
    bool isRoomSeen() const;

    // --- the current place ---
    void setCurrentPlace(const std::string& game, const std::string& room, int owner, const std::string& name,
                         const RoomDetails& details);
    const RoomRequest& getCurrentRoomRequest() const { return room_; }
    const std::string& getCurrentRoom() const { return room_.room(); }
    int getCurrentRoomOwner() const { return room_.useridOwner(); }
    const std::string& getGame() const { return room_.game(); }
    const RoomDetails& getCurrentRoomDetails() const { return room_.details(); }
    const std::string& getCurrentRoomName() const { return roomName_; }  // as players read it
    FieldValue getCurrentRoomDetailByTag(Tag tag) const { return room_.getDetailValueByTag(tag); }
    Place* getCurrentPlace() const;
    bool isGameWrapper() const { return !room_.game().empty(); }
    bool isCurrentRoomFull(int numPeople) const;

    const std::string& getStartRoom() const { return start_.room(); }
    int getStartRoomOwner() const { return start_.useridOwner(); }
    const std::string& getStartAction() const { return startAction_; }
    bool isInStartRoom() const { return room_.isSameRoom(start_); }
    RoomRequest roomToReturnTo() const;
    bool hasJustBeenSeen() const { return fJustSeen_; }  // by a program in whose place this one has begun
    const std::string& getLastCondoRoom() const { return lastCondoRoom_; }
    std::string findNpc(int npcUserID) const;  // the room where he stands, or nothing

    // What the room allows; nothing before its settings have come.
    const Ref<RoomUISettings>& roomUISettings() const { return settings_; }
    bool isPhotosAllowed() const { return settings_ && settings_->isPhotosEnabled(); }
    bool isThrowingAllowed() const { return settings_ && settings_->isThrowingEnabled(); }
    bool isDanceOffEnabled() const { return settings_ && settings_->isDanceOffEnabled(); }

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
    void showMiniProfile(int userid, CardShown onShown) override;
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

    Shell& shell_;
    RoomRequest room_, start_;
    std::string roomName_, startAction_, lastCondoRoom_;
    bool fJustSeen_ = false;
    Ref<RoomUISettings> settings_;
    Ref<Cancellable> startWatch_;
    Ref<runtime::Sprite> worldClient_;
    Ref<runtime::Bitmap> still_;
    Ref<runtime::Sprite> darkness_, withheld_;
};

}  // namespace zantalia
