#pragma once
#include "client/core/tweening/ValueTween.h"
#include "client/model/PlayingCard.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// One card of the machine. Its origin is its middle; it comes face down, turns over, can be held, and falls away.
class SpriteCard : public runtime::Sprite {
public:
    static constexpr double kRestingScale = 0.9;
    // The flat face; a blank card is its background alone.
    static Ref<runtime::Sprite> buildFace(PlayingCard card, double w = 55, double h = 85);

    explicit SpriteCard(PlayingCard card);

    void animateIn(double delay, bool fFlip);
    void animateFlip(double delay);
    void animateOut();  // falls off the table and is gone
    void highlight();   // it won
    void setHeld(bool fHeld);
    bool isHeld() const { return fHeld_; }
    bool isBlank() const { return card.number < 0; }

    const PlayingCard card;

private:
    void show(double angle);
    void move(double delay, double duration, std::function<void(double part)> step, std::function<void()> end = {});

    Ref<runtime::Sprite> front_, back_;
    Ref<runtime::DisplayObject> hold_;
    Ref<ValueTween> motion_;
    bool fHeld_ = false;
};

}  // namespace zantalia
