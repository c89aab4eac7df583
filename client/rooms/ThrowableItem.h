#pragma once
#include "client/rooms/ThrowAnimation.h"
#include "client/rooms/ThrowManager.h"
#include "client/world/RoomObject3D.h"

namespace zantalia {

// One thing on its way from a thrower to a point of the stage, and after.
class ThrowableItem : public RoomObject3D {
public:
    using Complete = runtime::Callback<void()>;

    ThrowableItem(const ThrowAnimation& animation, RoomPerson& thrower, runtime::Point dest, std::string url,
                  ThrowManager& manager, double scale, Complete onComplete, bool fReturned);

    // The flight begins.
    void start();
    RoomPerson* getThrower() const;  // none once he has left
    const std::string& getURL() const { return url_; }
    double getTimeThrown() const { return thrownAt_; }
    bool isGone() const { return !stage() || numChildren() == 0; }
    void removeSelf();

protected:
    void tick() override;

private:
    Position destination(runtime::Point dest);
    Position onTheWay(double part) const;
    void turn(double part);
    void glide();
    void fly(double part);
    void land(const Position& at);
    void hit(RoomPerson* person);
    void fall(double seconds);
    void end(bool fStays);
    void show(const char* frame);

    const ThrowAnimation& animation_;
    runtime::Weak<ThrowManager> manager_;  // which holds what lies around
    int throwerID_;
    std::string url_;
    Complete complete_;
    bool fReturned_;
    Ref<DisplayObject> art_;
    Position from_, to_;
    Position tested_;  // for what it could hit
    double arc_ = 0, duration_ = 0;
    double thrownAt_, hitAt_ = 0;       // 0: it flies
    bool fHitSomebody_ = false;         // or a target
    runtime::Weak<RoomObject> opened_;  // what it flies to and opens
};

}  // namespace zantalia
