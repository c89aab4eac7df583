#pragma once
#include "client/core/time/Delayer.h"
#include "client/model/PlayingCard.h"
#include "client/videopoker/CardHold.h"

namespace zantalia {

// How the cards of a machine move.
struct CardMoves {
    bool cardFlipAxisX = false;  // they turn over like a page of a wall calendar, else like one of a book
    bool useAnimateIn2 = false;  // they fly in from the middle, else they rise into their places
};

// One card of the machine. Its origin is its middle. It comes face down, turns over, can be held by a paw from behind,
// and leaves through the air. The row that it lies in has the projection.
class SpriteCard : public runtime::Sprite {
public:
    static constexpr double kRestingScale = 0.9;
    static constexpr PlayingCard kBlankCard{};
    // The flat face; a blank card is its background alone.
    static Ref<runtime::Sprite> buildFace(PlayingCard card, double w = 55, double h = 85);

    explicit SpriteCard(PlayingCard card, CardMoves moves = {});

    void animateIn(double delay, bool fFlip);           // rises into its slot
    void animateIn2(double delay, bool fFlip);          // is tossed there
    void animateFlip(double delay);                     // turns face up
    void animateOut();                                  // flies away with its whole hand
    void animateOut2(double delay);                     // is exchanged: tips over and falls
    void animateOut4(double delay);                     // or turns face down and drops
    void highlight();                                   // it won
    void setHolding(bool isHolding, double delay = 0);  // of the paw; it counts as held at once
    bool isHolding() const { return isHolding_; }
    bool isBlank() const { return card == kBlankCard; }
    bool isOpen() const { return isOpen_; }  // its face has landed

    const PlayingCard card;

private:
    // `step` gets the milliseconds since the start.
    void move(double delay, double duration, std::function<void(double t)> step, std::function<void()> end = {});
    void turn(double aboutX, double aboutY);
    void turnOver(double angle) { moves_.cardFlipAxisX ? turn(angle, 0) : turn(0, angle); }
    struct Throw {
        double x, y, z, turnX, turnY;  // for each millisecond
    };
    void fall(double delay, const Throw& speeds);
    void showHold();

    const CardMoves moves_;
    Ref<runtime::Sprite> spriteFront_, spriteBack_;
    Ref<runtime::DisplayObject> highlight_;
    Ref<CardHold> hold_;
    Ref<Cancellable> waiting_;
    Ref<ValueTween> motion_;
    bool isOpen_ = false, isHolding_ = false, fSounds_ = false;  // the next turn is heard
};

}  // namespace zantalia
