#pragma once
#include "runtime/DisplayObject.h"

namespace zantalia {

using runtime::Point;
using runtime::Ref;

// A small thing that flies in an arc, and fades or grows on its way. Times are those of the program's clock.
class ThrowParticle : public runtime::Shared {
public:
    explicit ThrowParticle(Ref<runtime::DisplayObject> particle) : m_particle(std::move(particle)) {}

    virtual void init(Point start, double duration = 0);  // 0: until it has faded
    virtual void update(double curtime);
    Point getVelocity(double curtime) const;
    void remove();
    bool isGone() const { return !m_particle; }

    double m_fadeTime = 150, m_scaleTime = 1000;
    Point m_velocity;                       // pixels a millisecond
    double m_accelY = 0.002;                // downward
    double m_scaleFrom = 0, m_scaleTo = 0;  // 0: its size stays

protected:
    Ref<runtime::DisplayObject> m_particle;  // none once it is gone
    Point m_start;
    double m_startTime = 0, m_endTime = 0;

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
    const Ref<runtime::DisplayObject>& picture() const { return m_particle; }
};

}  // namespace zantalia
