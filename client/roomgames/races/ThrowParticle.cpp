#include "client/roomgames/races/ThrowParticle.h"

#include <algorithm>
#include <numbers>

#include "runtime/Chance.h"
#include "runtime/Clock.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Chance;
using runtime::Clock;

void ThrowParticle::init(Point start, double duration) {
    m_start = start;
    m_startTime = Clock::now();
    if (duration > 0) m_endTime = m_startTime + duration;
    m_particle->setPosition(start.x, start.y);
    if (m_scaleFrom != 0) m_particle->setScale(m_scaleFrom);
}

void ThrowParticle::update(double curtime) {
    if (!m_particle) return;
    const double time = curtime - m_startTime;
    updateScale(time);
    updateAlpha(curtime);
    updatePosition(time);
    if ((m_endTime && curtime >= m_endTime) || m_particle->alpha() <= 0) remove();
}

Point ThrowParticle::getVelocity(double curtime) const {
    return {m_velocity.x, m_velocity.y + m_accelY * (curtime - m_startTime)};
}

void ThrowParticle::remove() {
    if (m_particle) m_particle->removeFromParent();
    m_particle = nullptr;
}

void ThrowParticle::updatePosition(double time) {
    m_particle->setPosition(
        m_start.x + time * m_velocity.x, m_start.y + time * m_velocity.y + m_accelY * 0.5 * time * time);
}

void ThrowParticle::updateAlpha(double curtime) {
    if (!m_endTime || curtime <= m_endTime - m_fadeTime) return;
    m_particle->setAlpha(std::min(m_particle->alpha(), std::max(0.0, (m_endTime - curtime) / m_fadeTime)));
}

void ThrowParticle::updateScale(double time) {
    if (m_scaleTo == 0 || m_particle->scaleX() == m_scaleTo) return;
    m_particle->setScale(m_scaleFrom + (m_scaleTo - m_scaleFrom) * std::min(1.0, time / m_scaleTime));
}

static Ref<runtime::Sprite> makeSnippet() {
    static constexpr std::uint32_t kColors[] = {
        0xF80018, 0xFBCC1B, 0x28DE0D, 0x2155FC, 0xFFFFFF, 0xA300FD, 0xBA5C13, 0x47A8C9, 0x5500C6};
    auto snippet = runtime::make<runtime::Sprite>();
    snippet->graphics().beginFill(Chance::oneOf(kColors));
    snippet->graphics().drawRect(-3, -4, 6, 8);
    snippet->graphics().endFill();
    return snippet;
}

ConfettiParticle::ConfettiParticle() : ThrowParticle(makeSnippet()) {}

void ConfettiParticle::init(Point start, double duration) {
    m_particle->setRotation(360 * Chance::part());
    const double angle = (60 + 60 * Chance::part()) * std::numbers::pi / 180,
                 speed = std::trunc(-60 - 90 * Chance::part());
    m_velocity = {0.25 * speed * std::cos(angle) / 160, 0.44 * speed * std::sin(angle) / 80};
    m_accelY = 0.001;
    ThrowParticle::init(start, duration);
}

void ConfettiParticle::update(double curtime) {
    constexpr double kStaysDown = 100;
    if (m_particle && m_particle->y() > m_start.y && m_endTime - curtime > kStaysDown) m_endTime = curtime + kStaysDown;
    ThrowParticle::update(curtime);
}

}  // namespace zantalia
