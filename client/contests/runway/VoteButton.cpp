#include "client/contests/runway/VoteButton.h"

#include <cmath>
#include <numbers>

#include "client/assets/ArtLibrary.h"
#include "client/ui/ClipHelper.h"
#include "client/ui/DrawUtils.h"
#include "runtime/Chance.h"
#include "runtime/Clock.h"

namespace zantalia {

using namespace runtime;
using std::numbers::pi;

VoteButton::VoteButton() {
    resize(0, 0, kWidth, kHeight);
    setButtonMode(true);
    setMouseChildren(false);
    listen("rollOver", this, [this] { onPointer(true); });
    listen("rollOut", this, [this] { onPointer(false); });
    listen("click", this, [this] { setState("on"); });
    enable(false);
}

void VoteButton::resize(double x, double y, double width, double height) {
    DrawUtils::fillRect(graphics(), x, y, width, height, 0, 0);
}

void VoteButton::showFace() {
    if (m_face) m_face->removeFromParent();
    const std::string art = m_fOn ? "Filled_Star" : "emptyStar";
    m_face = addChild(ArtLibrary::create(art + (m_fOver ? "_mouseOver" : "")));
    m_face->setX((kWidth - m_face->width()) / 2);
}

void VoteButton::play(const Ref<Clip>& light) {
    constexpr double kLightX = -140, kLightY = -35;
    addChildAt(light, 0)->setPosition(kLightX, kLightY);
    ClipHelper::play(light.get(), 1, light->totalFrames());
}

void VoteButton::onPointer(bool fOver) {
    m_fOver = fOver;
    if (m_rollover) {
        if (fOver && !m_selected->parent()) play(m_rollover);
        if (!fOver) m_rollover->removeFromParent();
    }
    showFace();
}

void VoteButton::setState(const std::string& state) {
    m_fOn = state == "on";
    if (m_rollover) {
        m_rollover->removeFromParent();
        if (m_fOn) {
            play(m_selected);
        } else {
            m_selected->removeFromParent();
        }
    }
    if (!m_fOn) m_fOver = false;
    showFace();
}

void VoteButton::enable(bool fEnable) {
    setState("off");
    setTouchable(fEnable);
}

void VoteButton::setLights(bool fLights) {
    if (!fLights) return;
    m_rollover = as<Clip>(ArtLibrary::create("kCatwalkRollover"));
    m_selected = as<Clip>(ArtLibrary::create("kCatwalkSelected"));
}

// --- the stars of all others ---

Star::Star() : m_fader(make<TweenHelper>(Ref<DisplayObject>(this), "alpha", 0, 1, 300)) {
    addChild(ArtLibrary::create("Filled_Star"))->setScale(0.5);
    setTouchable(false);
    setAlpha(0);
}

void Star::animate(Point around) {
    constexpr double kLeast = 50, kMost = 80, kPhase = 5000;
    m_center = {around.x - width() / 2, around.y - height() / 2};
    m_radiusX = std::floor(Chance::between(kLeast, kMost));
    m_radiusY = std::floor(Chance::between(kLeast, kMost));
    m_angle = Chance::between(-pi / 8, pi / 8);
    m_started = Clock::now() - Chance::between(0, kPhase);
    m_fader->setRange(alpha(), 1);
    m_fader->start();
    setTicking(true);
    tick();
}

void Star::tick() {
    constexpr double kTurn = 8000, kWobble = 2000, kDepth = 10;
    const double t = Clock::now() - m_started, turn = 2 * pi * t / kTurn;
    const double a = m_radiusX + kDepth * std::cos(2 * pi * t / kWobble), b = m_radiusY;
    setPosition(m_center.x + a * std::cos(turn) * std::cos(m_angle) - b * std::sin(turn) * std::sin(m_angle),
                m_center.y + a * std::cos(turn) * std::sin(m_angle) - b * std::sin(turn) * std::cos(m_angle));
}

void Star::fadeOut() {
    setTicking(false);
    m_fader->setRange(alpha(), 0);
    m_fader->start(0, true);
}

void Star::stop() {
    setTicking(false);
    m_fader->stop(false, true);
    removeFromParent();
}

}  // namespace zantalia
