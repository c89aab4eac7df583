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
    if (face_) face_->removeFromParent();
    const std::string art = fOn_ ? "Filled_Star" : "emptyStar";
    face_ = addChild(ArtLibrary::create(art + (fOver_ ? "_mouseOver" : "")));
    face_->setX((kWidth - face_->width()) / 2);
}

void VoteButton::play(const Ref<Clip>& light) {
    constexpr double kLightX = -140, kLightY = -35;
    addChildAt(light, 0)->setPosition(kLightX, kLightY);
    ClipHelper::play(light.get(), 1, light->totalFrames());
}

void VoteButton::onPointer(bool fOver) {
    fOver_ = fOver;
    if (rollover_) {
        if (fOver && !selected_->parent()) play(rollover_);
        if (!fOver) rollover_->removeFromParent();
    }
    showFace();
}

void VoteButton::setState(const std::string& state) {
    fOn_ = state == "on";
    if (rollover_) {
        rollover_->removeFromParent();
        if (fOn_) {
            play(selected_);
        } else {
            selected_->removeFromParent();
        }
    }
    if (!fOn_) fOver_ = false;
    showFace();
}

void VoteButton::enable(bool fEnable) {
    setState("off");
    setTouchable(fEnable);
}

void VoteButton::setLights(bool fLights) {
    if (!fLights) return;
    rollover_ = as<Clip>(ArtLibrary::create("kCatwalkRollover"));
    selected_ = as<Clip>(ArtLibrary::create("kCatwalkSelected"));
}

// --- the stars of all others ---

Star::Star() : fader_(make<TweenHelper>(Ref<DisplayObject>(this), "alpha", 0, 1, 300)) {
    addChild(ArtLibrary::create("Filled_Star"))->setScale(0.5);
    setTouchable(false);
    setAlpha(0);
}

void Star::animate(Point around) {
    constexpr double kLeast = 50, kMost = 80, kPhase = 5000;
    center_ = {around.x - width() / 2, around.y - height() / 2};
    radiusX_ = std::floor(Chance::between(kLeast, kMost));
    radiusY_ = std::floor(Chance::between(kLeast, kMost));
    angle_ = Chance::between(-pi / 8, pi / 8);
    started_ = Clock::now() - Chance::between(0, kPhase);
    fader_->setRange(alpha(), 1);
    fader_->start();
    setTicking(true);
    tick();
}

void Star::tick() {
    constexpr double kTurn = 8000, kWobble = 2000, kDepth = 10;
    const double t = Clock::now() - started_, turn = 2 * pi * t / kTurn;
    const double a = radiusX_ + kDepth * std::cos(2 * pi * t / kWobble), b = radiusY_;
    setPosition(center_.x + a * std::cos(turn) * std::cos(angle_) - b * std::sin(turn) * std::sin(angle_),
                center_.y + a * std::cos(turn) * std::sin(angle_) - b * std::sin(turn) * std::cos(angle_));
}

void Star::fadeOut() {
    setTicking(false);
    fader_->setRange(alpha(), 0);
    fader_->start(0, true);
}

void Star::stop() {
    setTicking(false);
    fader_->stop(false, true);
    removeFromParent();
}

}  // namespace zantalia
