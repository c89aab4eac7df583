#include "client/videopoker/SpritePuppy.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/Delayer.h"
#include "client/videopoker/VideoPokerAssets.h"

namespace zantalia {

using runtime::make;

static constexpr double kCharacterPathLength = 520, kCharacterStart = -110, kSpeed = 0.25;

SpritePuppy::SpritePuppy() : m_x(kCharacterStart) {
    addChild(ArtLibrary::create("MC_Dog_Bowl"))->setPosition(kCharacterPathLength + 50, 53);
    setTouchable(false);
    show("MC_Dog_Wag");
}

void SpritePuppy::show(const char* name) {
    if (m_shown) m_shown->removeFromParent();
    m_shown = addChild(ArtLibrary::create(name));
    m_shown->setX(m_x);
}

void SpritePuppy::walkTo(double x, void (SpritePuppy::*onArrival)()) {
    if (m_way) m_way->stop();
    show("MC_Dog_Walk");
    const auto arrived = [this, x, onArrival](double) {
        m_x = x;
        show("MC_Dog_Wag");
        if (onArrival) (this->*onArrival)();
    };
    m_way = make<ValueTween>(ValueTween::Function(this, [this](double at) { m_shown->setX(m_x = at); }),
                             ValueTween::Function(this, arrived), m_x, x, std::abs(x - m_x) / kSpeed);
    m_way->setEasing(&Easing::linear);
}

void SpritePuppy::enter() {
    m_x = kCharacterStart;
    VideoPokerAssets::playSound("MoveForward", this);
    walkTo(0);
}

void SpritePuppy::exit(double x) { walkTo(x, &SpritePuppy::comeBack); }

void SpritePuppy::comeBack() {
    constexpr double kAway = 2000;
    Delayer::call(kAway, {this, &SpritePuppy::enter});
}

void SpritePuppy::setProgress(double part) {
    if (kCharacterPathLength * part <= m_x) return;
    VideoPokerAssets::playSound("MoveForward", this);
    walkTo(kCharacterPathLength * part);
}

void SpritePuppy::reactToTreat(bool fGood) {
    if (m_way) m_way->stop();
    show(fGood ? "MC_Dog_Yes" : "MC_Dog_No");
    if (auto* clip = dynamic_cast<runtime::Clip*>(m_shown.get()))
        clip->setFrameScript(clip->totalFrames(), {this, [clip] { clip->stop(); }});
}

}  // namespace zantalia
