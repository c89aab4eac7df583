#pragma once
#include "client/rooms/addons/RoomAddOn.h"
#include "runtime/InputEvents.h"

namespace zantalia {

class ModuleSlot;
class SpriteButton;
class WorldEvent;

// Spark Lane has a piano in the ground: whoever stands on a key plays it, and the whole street hears it. Its pool table
// opens a menu.
class ElectricAvenue : public RoomAddOn {
public:
    ElectricAvenue();
    ~ElectricAvenue() override;

protected:
    void onLoaded() override;
    void onEntry(int userid) override;
    void onExit(int userid) override;
    void onMyEntry() override;
    void onMyExit() override;
    void onAction(const std::string& target) override;
    void onMessage(const Message& message) override;

private:
    using Key = Ref<DisplayObject>;

    void onFrame();
    void onWalkStop(WorldEvent& event);
    void onClickMe(runtime::MouseEvent& event);
    void onRollOver(runtime::MouseEvent& event);
    void placeButton();
    void highlightKeys();

    bool isOnPiano(int userid) const;
    Key keyUnder(int userid) const;  // none
    void playNote();
    void soundSoon(int userid);

    runtime::Weak<RoomObject> keyboard_;
    std::vector<Key> keys_;  // by name; the first that is hit counts
    std::vector<int> present_;
    Key mine_;
    Ref<SpriteButton> note_;
    double height_ = 0;  // of the player
    int activity_ = 0;
    Ref<ModuleSlot> poolMenu_;
};

}  // namespace zantalia
