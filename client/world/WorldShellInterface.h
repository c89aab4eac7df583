#pragma once
#include <deque>

#include "client/shell/ShellConnection.h"

namespace zantalia {

class WorldClient;
class WorldPerson;

// The world's end of the channel between shell and world client.
class WorldShellInterface : public runtime::Shared, public WorldCommands {
public:
    explicit WorldShellInterface(WorldClient& world);
    ~WorldShellInterface() override;

    // Does nothing without a shell.
    void gotoRoom(const RoomRequest& request);
    void showMiniProfile(const WorldPerson& person, ShellCommands::CardShown onShown = nullptr);
    void hideMiniProfile();
    void enableUI();   // by the room's settings
    void disableUI();  // all of it
    void sendToShell(Message& message);
    void sendToServerFromShell(Message& message);
    // What comes while the player's dig is answered reaches the shell 10 s later, when everybody has seen his prize.
    void holdBack() { fHolding_ = true; }
    void stopHolding() { fHolding_ = false; }
    void passOn();  // at once

    // --- the shell's commands ---
    ServerLine& town() override;
    void receiveMessage(Message& message) override;
    void dispatchToRoom(runtime::Event& event) override;
    void putCharacterAt(int left, int right) override;
    void disconnect() override;
    void reconnect(const RoomRequest& room, bool fReload) override;
    void switchRoom(const PlaceRequest& place) override;
    void showGame(bool fShow, const std::string& game = {}) override;
    void pause(bool fPause) override;
    void cleanup() override;
    WorldClientInterface* worldInterface() override;

private:
    void passOldest();

    WorldClient& world_;
    bool fHolding_ = false;
    std::deque<Ref<Message>> held_;  // none: passed on before its time
};

}  // namespace zantalia
