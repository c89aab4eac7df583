#include "client/videopoker/SpriteCard.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/Delayer.h"
#include "client/core/localization/Klocalefont.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using runtime::make;
using runtime::Sprite;

static constexpr const char* kSuitArt[] = {"MC_Suit_Club", "MC_Suit_Diamond", "MC_Suit_Heart", "MC_Suit_Spade"};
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
    const char* suit = kSuitArt[card.suit()];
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

SpriteCard::SpriteCard(PlayingCard card) : card(card), front_(buildFace(card)), back_(make<Sprite>()) {
    back_->addChild(ArtLibrary::create("MC_Card_Back"));
    for (const Ref<Sprite>& side : {front_, back_}) {
        side->setPosition(-kCardWidth / 2, -kCardHeight / 2);
        addChild(side);
    }
    setScale(kRestingScale);
    setMouseChildren(false);
    show(180);
}

// Seen from the front it is as narrow as a card that turns.
void SpriteCard::show(double angle) {
    const double width = std::cos(angle * 3.14159265358979 / 180);
    front_->setVisible(width > 0);
    back_->setVisible(width <= 0);
    setScaleX(std::max(0.02, std::abs(width)) * kRestingScale);
}

void SpriteCard::move(double delay, double duration, std::function<void(double)> step, std::function<void()> end) {
    const auto start = [this, duration, step = std::move(step), end = std::move(end)] {
        const auto ended = [step, end](double) {
            step(1);
            if (end) end();
        };
        motion_ = make<ValueTween>(ValueTween::Function(this, [step](double part) { step(part); }),
                                   ValueTween::Function(this, ended), 0, 1, duration);
    };
    delay > 0 ? void(Delayer::call(delay, {this, start})) : start();
}

void SpriteCard::animateIn(double delay, bool fFlip) {
    constexpr double kBelow = 200, kRise = 300;
    setVisible(false);
    move(delay, kRise, [this](double part) {
        setVisible(true);
        setY(kBelow * (1 - part));
    });
    if (fFlip) animateFlip(delay + kRise);
}

void SpriteCard::animateFlip(double delay) {
    constexpr double kTurn = 400;
    move(delay, kTurn, [this](double part) { show(180 * (1 - part)); });
}

void SpriteCard::animateOut() {
    constexpr double kFall = 500, kDeep = 400;
    setTouchable(false);
    setHeld(false);
    const double y = this->y(), turn = std::rand() % 90 - 45;
    move(
        0, kFall,
        [this, y, turn](double part) {
            setY(y + kDeep * part * part);
            setRotation(turn * part);
            setAlpha(1 - part);
        },
        [this] { removeFromParent(); });
}

void SpriteCard::highlight() {
    const auto light = ArtLibrary::create("MC_Card_Highlight");
    light->setPosition(-70, -87);
    addChildAt(light, 0);
    setScale(1);
}

void SpriteCard::setHeld(bool fHeld) {
    if (std::exchange(fHeld_, fHeld) == fHeld) return;
    if (!fHeld) return std::exchange(hold_, nullptr)->removeFromParent();
    hold_ = ArtLibrary::create("MC_Hold_Front");
    hold_->setY(-kCardHeight / 2);
    const auto word =
        TextHelper::buildCenteredLabel({.font = Klocalefont::BOLD, .size = 17, .color = Colors::White}, FS("HOLD"), 70);
    word->setPosition(-35, -37);
    dynamic_cast<runtime::Container&>(*hold_).addChild(word);
    addChild(hold_);
}

}  // namespace zantalia
