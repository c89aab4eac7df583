#pragma once
#include "runtime/InputEvents.h"
#include "runtime/Timer.h"

namespace zantalia {

class Room;
class WorldClient;
class WorldPerson;

// The player's pointer and keys in the room: he looks where it points, walks where it taps, follows while it is held.
class WorldInput : public runtime::Shared {
public:
    explicit WorldInput(WorldClient& world);
    ~WorldInput() override;

    // Pointer and keys. What hides the cursor and ends a hold goes on.
    void enable(bool fEnable);
    bool isEnabled() const { return fEnabled_; }
    void stopFollowing();

    static bool isInRoom(const runtime::DisplayObject& object);

private:
    void onMove(runtime::MouseEvent& event);
    void onDown(runtime::MouseEvent& event);
    void onFollow();
    void onClick(runtime::MouseEvent& event);
    void onRollOut();
    void onRollOver();
    void onKey(runtime::KeyboardEvent& event);
    void turn(int step);
    void walk(runtime::Point stage, bool fShowMarker);
    static bool isOnControl(const runtime::MouseEvent& event);
    static bool isOnCard(const runtime::MouseEvent& event);

    WorldClient& world_;
    runtime::Ref<runtime::Timer> follow_;
    runtime::Point last_;
    double lastTime_ = 0;
    bool fEnabled_ = false;
};

}  // namespace zantalia
