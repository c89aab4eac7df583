#pragma once
#include "client/rooms/Position.h"
#include "runtime/Clip.h"

namespace zantalia {

using runtime::Ref;

class Beach;
class RoomObject3D;

// The ripple round a swimmer, and the splash where a diver goes in. One thing of the room carries both in turn.
class WaterEffects {
public:
    WaterEffects(int userid, Beach& parent);
    ~WaterEffects() { destroy(); }
    void destroy();

    void playRipple();   // he swims
    void resetRipple();  // he stands: it calms down
    void hideRipple();
    void updateRipple();  // to where he is
    void addRipple();     // after a dive

    // Which one and how large is the room's chance, the same on every screen.
    void loadSplash();
    void addSplash(const Position& position);

private:
    void place(const Position& position);
    void stopSplash();

    const int userID_;
    Beach& parent_;
    Ref<runtime::Clip> ripple_;
    Ref<RoomObject3D> holder_;
    Ref<runtime::Sprite> splash_;  // ready for the next dive, or under way
};

}  // namespace zantalia
