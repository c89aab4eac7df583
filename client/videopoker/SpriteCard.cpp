#include "client/videopoker/SpriteCard.h"

#include <numbers>

#include "client/assets/ArtLibrary.h"
#include "client/ui/Colors.h"
#include "client/ui/FilterHelper.h"
#include "client/videopoker/VideoPokerAssets.h"
#include "runtime/Chance.h"

namespace zantalia {

using runtime::Chance;
using runtime::make;
using runtime::Sprite;

static constexpr const char* kSuitClasses[] = {"MC_Suit_Club", "MC_Suit_Diamond", "MC_Suit_Heart", "MC_Suit_Spade"};
static constexpr double kCardWidth = 98, kCardHeight = 132;

static Ref<Sprite> rankSign(PlayingCard card) {
    auto sign = make<Sprite>();
    const std::string rank = card.rankText();
    const bool fTen = rank == "10";
    const auto first = sign->addChild(ArtLibrary::create("MC_Char_" + (fTen ? std::string("1") : rank)));
    if (fTen) {
        first->setX(-4);
        sign->addChild(ArtLibrary::create("MC_Char_0"))->setX(13);
    }
    const double red = card.isRed();
    sign->setColorTransform(runtime::ColorTransform::tint(red ? 0xD8203E : 0x1C1338));
    sign->setScale(0.5);
    return sign;
}

Ref<Sprite> SpriteCard::buildFace(PlayingCard card, double w, double h) {
    struct Pips {
        int left, middle, right;
    };
    static constexpr Pips kPips[] = {{0, 2, 0}, {0, 3, 0}, {2, 0, 2}, {2, 1, 2}, {3, 0, 3}, {3, 1, 3}, {3, 2, 3},
                                     {4, 1, 4}, {4, 2, 4}, {1, 0, 1}, {1, 0, 1}, {1, 0, 1}, {0, 0, 0}};
    auto face = make<Sprite>();
    face->setMouseChildren(false);
    face->addChild(ArtLibrary::create("MC_Card_Front"));
    if (card.number < 0) return face;
    auto layer = face->addChild(make<Sprite>());
    layer->setPosition((kCardWidth - w) / 2, (kCardHeight - h) / 2);
    const int rank = card.rank();
    const bool fPicture = rank >= PlayingCard::Jack && rank < PlayingCard::Ace;
    const char* suit = kSuitClasses[card.suit()];
    if (rank >= PlayingCard::Jack) {
        static constexpr const char* kPictures[] = {"MC_Jack", "MC_Queen", "MC_King"};
        const char* name = fPicture ? kPictures[rank - PlayingCard::Jack] : suit;
        const runtime::Point size = ArtLibrary::size(name);
        const double scale = std::min((w - 10) / size.x, (h - 10) / size.y);
        const auto picture = layer->addChild(ArtLibrary::create(name));
        picture->setScale(scale);
        picture->setPosition((w - size.x * scale) / 2, (h - size.y * scale) / 2);
    }
    const Pips pips = kPips[rank];
    const double margin = w / 5, spacing = (w - 2 * margin) / 2;
    const auto addPips = [&](int count, double x, double first) {
        const double step = count > 1 ? std::trunc((h - 2 * first) / (count - 1)) : 0;
        for (int i = 0; i < count; ++i) {
            constexpr double kScale = 0.25, kHalf = 30 * kScale;
            const double y = first + i * step;
            const bool fTurned = y > h / 2;
            const auto pip = layer->addChild(ArtLibrary::create(suit));
            pip->setScale(kScale, fTurned ? -kScale : kScale);
            pip->setPosition(x - kHalf, fTurned ? y + kHalf : y - kHalf);
        }
        return step;
    };
    if (fPicture) {
        addPips(pips.left, -4, margin + 4);
        addPips(pips.right, w + 4, h - margin - 4);
    } else {
        const double step = addPips(pips.left, margin, margin);
        addPips(pips.middle, margin + spacing, margin + step / 2);
        addPips(pips.right, margin + 2 * spacing, pips.right > 1 ? margin : h - margin);
    }
    face->addChild(rankSign(card))->setPosition(5, 5);
    const auto other = face->addChild(rankSign(card));
    other->setRotation(180);
    other->setPosition(kCardWidth - 5, kCardHeight - 5);
    return face;
}

SpriteCard::SpriteCard(PlayingCard card, CardMoves moves)
    : card(card), moves_(moves), spriteFront_(buildFace(card)), spriteBack_(make<Sprite>()) {
    spriteBack_->addChild(ArtLibrary::create("MC_Card_Back"));
    for (const Ref<Sprite>& side : {spriteFront_, spriteBack_}) {
        side->setPosition(-kCardWidth / 2, -kCardHeight / 2);
        addChild(side);
    }
    // It is only seen when the card is turned.
    if (moves_.cardFlipAxisX) {
        spriteBack_->setScaleY(-1);
        spriteBack_->setY(kCardHeight / 2);
    } else {
        spriteBack_->setScaleX(-1);
        spriteBack_->setX(kCardWidth / 2);
    }
    FilterHelper::setFiltersFor(this, {runtime::Filter::dropShadow(2, 45, Colors::Black, 0.75, 6, 6)});
    setScale(kRestingScale);
    setMouseChildren(false);
    turnOver(180);
}

void SpriteCard::turn(double aboutX, double aboutY) {
    const auto isOver = [](double angle) {
        const double turned = std::fmod(std::fmod(angle, 360) + 360, 360);
        return turned > 90 && turned < 270;
    };
    setRotationX(aboutX);
    setRotationY(aboutY);
    const bool fBack = isOver(aboutX) != isOver(aboutY);
    spriteFront_->setVisible(!fBack);
    spriteBack_->setVisible(fBack);
}

void SpriteCard::move(double delay, double duration, std::function<void(double)> step, std::function<void()> end) {
    if (waiting_) std::exchange(waiting_, nullptr)->cancel();
    if (motion_) motion_->stop();
    const auto start = [this, duration, step = std::move(step), end = std::move(end)] {
        const auto ended = [step, end](double duration) {
            step(duration);
            if (end) end();
        };
        motion_ = make<ValueTween>(ValueTween::Function(this, [step](double t) { step(t); }),
                                   ValueTween::Function(this, ended), 0, duration, duration);
        motion_->setEasing(&Easing::linear);
    };
    delay > 0 ? void(waiting_ = Delayer::call(delay, {this, start})) : start();
}

void SpriteCard::animateIn(double delay, bool fFlip) {
    constexpr double kBelow = 200, kRise = 300, kUneven = 100;
    static const EasingFunction backOut = Easing::out(&Easing::backIn);
    const double duration = kRise + (fFlip ? Chance::between(0, kUneven) : 0);
    setVisible(false);
    move(
        delay, duration,
        [this, duration](double t) {
            setVisible(true);
            setY(backOut(t, kBelow, -kBelow, duration));
        },
        [this, fFlip] {
            if (fFlip) animateFlip(0);
        });
}

// From below the middle of the row, in an arc that ends in its place.
void SpriteCard::animateIn2(double delay, bool fFlip) {
    constexpr double kFlight = 500, kMiddle = 190, kBelow = 300, kDepth = 500, kGravity = 0.01 / 2;
    const double up = -kBelow / kFlight - kGravity * kFlight, slot = x();
    setVisible(false);
    const auto step = [this, fFlip, up, slot](double t) {
        const double part = t / kFlight;
        setVisible(true);
        setPosition(kMiddle + (slot - kMiddle) * part, kBelow + up * t + kGravity * t * t);
        setZ(kDepth * (1 - part));
        if (fFlip) turnOver(-180 + 180 * part);
    };
    move(delay, kFlight, step, [this, fFlip] { isOpen_ = fFlip; });
}

void SpriteCard::animateFlip(double delay) {
    constexpr double kTurn = 400, kSwell = 0.2;
    fSounds_ = true;
    const auto step = [this](double t) {
        if (std::exchange(fSounds_, false)) VideoPokerAssets::playSound("CardFlip", this);
        turnOver(180 - 180 * t / kTurn);
        if (moves_.cardFlipAxisX) setScale(kRestingScale + kSwell * std::sin(std::numbers::pi * t / kTurn));
    };
    move(delay, kTurn, step, [this] { isOpen_ = true; });
}

void SpriteCard::animateOut() {
    VideoPokerAssets::playSound("CardFlipAway", this);
    fall(0, {.x = Chance::between(-0.133, 0.133),
             .y = Chance::between(-0.567, -0.4),
             .z = Chance::between(0.4, 0.567),
             .turnX = Chance::between(-0.6, 0.6),
             .turnY = Chance::between(-0.6, 0.6)});
}

void SpriteCard::animateOut2(double delay) {
    fall(delay, {.x = 0, .y = 0, .z = 0.333, .turnX = Chance::between(-0.4, -0.2), .turnY = 0});
}

void SpriteCard::animateOut4(double delay) {
    constexpr double kTurn = 400, kBeforeFall = 200, kGravity = 0.001, kGone = 350;
    const double y = this->y(), fall = std::sqrt(std::max(0.0, kGone - y) / kGravity);
    setTouchable(false);
    setHolding(false);
    fSounds_ = true;
    const auto step = [this, y](double t) {
        if (std::exchange(fSounds_, false)) VideoPokerAssets::playSound("CardFlip", this);
        const double falling = std::max(0.0, t - kBeforeFall);
        turn(180 * std::min(1.0, t / kTurn), 0);
        setY(y + kGravity * falling * falling);
    };
    move(delay, kBeforeFall + fall, step, [this] { removeFromParent(); });
}

void SpriteCard::fall(double delay, const Throw& speeds) {
    constexpr double kGravity = 0.0003, kGone = 350, kLongest = 3000;
    const double x = this->x(), y = this->y(), turned = rotationY();
    const double landing =
        (-speeds.y + std::sqrt(speeds.y * speeds.y + 4 * kGravity * std::max(0.0, kGone - y))) / (2 * kGravity);
    setTouchable(false);
    setHolding(false);
    if (highlight_) highlight_->removeFromParent();
    const auto step = [this, speeds, x, y, turned](double t) {
        setScale(std::max(kRestingScale, scaleY() - 0.05));
        turn(speeds.turnX * t, turned + speeds.turnY * t);
        setPosition(x + speeds.x * t, y + speeds.y * t + kGravity * t * t);
        setZ(speeds.z * t);
    };
    move(delay, std::min(kLongest, landing), step, [this] { removeFromParent(); });
}

void SpriteCard::highlight() {
    constexpr double kGrow = 300;
    highlight_ = ArtLibrary::create("MC_Card_Highlight");
    highlight_->setPosition(x() - 70, y() - 87);
    parent()->addChildAt(highlight_, 0);
    move(0, kGrow, [this](double t) { setScale(Easing::sineInOut(t, kRestingScale, 1 - kRestingScale, kGrow)); });
}

void SpriteCard::setHolding(bool isHolding, double delay) {
    if (std::exchange(isHolding_, isHolding) == isHolding) return;
    delay > 1 ? void(Delayer::call(delay, {this, &SpriteCard::showHold})) : showHold();
}

void SpriteCard::showHold() {
    if (!hold_) hold_ = make<CardHold>(*this);
    isHolding_ ? hold_->addToCard() : hold_->removeFromCard();
}

}  // namespace zantalia
