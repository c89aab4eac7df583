#pragma once
#include "client/roomgames/beach/WaterEffects.h"
#include "client/rooms/Position.h"
#include "client/world/WorldEvent.h"
#include "runtime/Timer.h"

namespace zantalia {

class WorldCharacter;

// What of a swimmer lies under the water: it is not drawn.
class PoolPersonMask {
public:
    PoolPersonMask(int userid, Beach& parent);

    void updateMask(bool fInWater, bool fFloats, const WorldCharacter& character);
    void setSwimmingMask();
    void setDiveMask();
    void removeMask();

private:
    const int userID_;
    Beach& parent_;
    Ref<runtime::Sprite> mask_, diveMask_;
    std::optional<int> line_;  // where the swimmer was cut last
    bool fMasked_ = false;
};

// One of the people in a pool room: whether he is wet, how deep he sinks, and his dives. Every program does this for
// everybody, from their walks and movements alone.
class PoolPerson : public runtime::Shared {
public:
    PoolPerson(int userid, Beach& parent);
    ~PoolPerson() override { destroy(); }
    void destroy();

    void userVisible();
    void userLoaded();  // or wears something else
    void onWalkStart(const WorldEvent& event);
    void onWalkStop(const WorldEvent& event);
    void onStartDiveAnimation();

    bool isDiving() const { return fDiving_; }
    bool isToxic() const { return fToxic_; }
    void setToxic(bool fToxic) { fToxic_ = fToxic; }
    int getInPoolOffset();

private:
    int isInWater() const;  // as Beach::isPointInWater, under his feet
    void swim(bool fOn);    // the update of every frame
    void onEnterFrame();
    void enterWater();
    void leaveWater();
    void checkWalkDestination(const Position& position);
    void sinkIntoDrain();

    void onEnterFrameDiving();
    void onDiveTimer();
    void comeUp();
    void endDive();
    void swimAside();

    const int userID_;
    Beach& parent_;
    PoolPersonMask mask_;
    WaterEffects effects_;
    Ref<runtime::Timer> diveTimer_;
    double diveStart_ = 0;
    double enteredWater_ = 0;  // 0: he isn't in it
    int offset_ = 0;
    bool fCanWalk_ = false, fInWater_ = false, fDiving_ = false, fExiting_ = false, fToxic_ = false;
    bool fFloats_ = false;  // on something that he rides
    bool fShapeShifter_ = false;
    bool fGone_ = false;
};

}  // namespace zantalia
