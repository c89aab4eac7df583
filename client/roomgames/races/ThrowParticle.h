#pragma once
#include "runtime/DisplayObject.h"

namespace zantalia {

using runtime::Point;
using runtime::Ref;

// A small thing that flies in an arc, and fades or grows on its way. Times are those of the program's clock.
class ThrowParticle : public runtime::Shared {
public:
    explicit ThrowParticle(Ref<runtime::DisplayObject> particle) : particle_(std::move(particle)) {}

    virtual void init(Point start, double duration = 0);  // 0: until it has faded
    virtual void update(double curtime);
    Point getVelocity(double curtime) const;
    void remove();
    bool isGone() const { return !particle_; }

    double fadeTime_ = 150, scaleTime_ = 1000;
    Point velocity_;                      // pixels a millisecond
    double accelY_ = 0.002;               // downward
    double scaleFrom_ = 0, scaleTo_ = 0;  // 0: its size stays

protected:
    Ref<runtime::DisplayObject> particle_;  // none once it is gone
    Point start_;
    double startTime_ = 0, endTime_ = 0;

private:
    void updatePosition(double time);
    void updateAlpha(double curtime);
    void updateScale(double time);
};

// A snippet of paper, thrown up; it is gone soon after it has come down again.
class ConfettiParticle : public ThrowParticle {
public:
    ConfettiParticle();
    void init(Point start, double duration = 0) override;
    void update(double curtime) override;
    const Ref<runtime::DisplayObject>& picture() const { return particle_; }
};

}  // namespace zantalia
