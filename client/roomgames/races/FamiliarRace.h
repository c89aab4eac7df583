#pragma once
#include <map>

#include "client/roomgames/races/RaceMessages.h"
#include "client/rooms/addons/RoomAddOn.h"

namespace zantalia {

struct Echo;
class IceCube;
class RaceControl;
class RaceDisplay;

// The Crab Races: six crabs, six lanes, and the flags of those who trust one of them. The server draws who wins; this
// is the part that talks to it, and brings the others together.
class FamiliarRace : public RoomAddOn, public RaceMessages {
public:
    FamiliarRace();
    ~FamiliarRace() override;

    // --- to the server ---
    void sendPlaceFlag(int lane, int itemidFlag);
    void sendStart() { send(kCustomMessageRaceStart); }
    void sendFinish() { send(kCustomMessageRaceFinish); }
    void throwIceCube(runtime::Point destination);  // on the 2D stage
    void updatePlayerEmoticons();
    void updatePlayerInventory();

    // --- what is shown and heard ---
    RaceDisplay& getDisplay() const { return *display_; }
    void enableIce(bool fEnable);
    bool awaitsHit() { return std::exchange(fThrown_, false); }
    void showIce(bool fShow);
    void showDialog(const Ref<DisplayObject>& dialog);  // in place of the last one
    std::string getPlayerName(int userid) const { return world().getName(userid); }
    void playSound(const std::string& name) { world().playSound(name); }
    void startMusic() { world().playSound("race_music", 0); }
    void stopMusic() { world().stopSound("race_music"); }

protected:
    void onStart() override;
    void onReveal() override;
    void onReturn() override;
    void onMyExit() override;
    void onMessage(const Message& message) override;

private:
    void send(MsgTag kind);
    void askForStatus();
    void onThrow(const Echo& echo);
    void onFreeze(const IceThrown& news);
    void showMoreRooms();

    Ref<RaceControl> control_;
    Ref<RaceDisplay> display_;
    Ref<IceCube> ice_;
    Ref<runtime::Sprite> dialogs_;
    int itemidFlag_ = 0;  // 0 until the first status
    bool fInRoom_ = false;
    bool fThrown_ = false;              // his ice, and the server hasn't said yet whether it hit
    std::map<int, double> throwTimes_;  // of ice that is in the air, by who has thrown it
};

}  // namespace zantalia
