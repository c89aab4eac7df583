#include "client/videopoker/CardRow.h"

#include "client/core/localization/Klocalefont.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/ui/Colors.h"
#include "client/videopoker/VideoPokerAssets.h"
#include "runtime/Chance.h"

namespace zantalia {

using runtime::Chance;
using runtime::make;

static constexpr double kCardSpacing = 98, kApart = 200;

static bool isIn(const CardRow::Cards& cards, PlayingCard card) {
    return std::ranges::find(cards, card) != cards.end();
}

CardRow::CardRow() : cards_(kSlots) {
    constexpr double kFieldOfView = 40;
    setProjection(Projection{kFieldOfView, {kCardSpacing * 2, 0}, VideoPokerAssets::kWidth});
    const auto kCustomButtonHold = make<Kbutton>(
        "MC_Btn_Hold", "MC_Btn_Hold", "MC_Btn_Hold",
        runtime::TextFormat{.font = Klocalefont::BOLD, .size = 14, .color = Colors::White});
    for (int i = 0; i < kSlots; ++i) {
        const Btncontrol::Function hold(this, [this, i] { onClickCard(i); });
        auto button = make<SpriteButtonText>(kCustomButtonHold, LS("vpoker.hold"), hold, 64, 30);
        button->setName("hold" + std::to_string(i + 1));
        button->setPosition(kCardSpacing * i - 32, 64);
        button->setVisible(false);
        holdButtons_.push_back(addChild(button));
    }
}

// A blank card turns over where it lies; else the new one comes from below.
void CardRow::put(int slot, PlayingCard card, double delay, bool fBehind) {
    Ref<SpriteCard>& place = cards_[std::size_t(slot)];
    const bool fOnBlank = place && place->isBlank();
    const bool fTurns = fOnBlank && card.number >= 0;
    if (fOnBlank) place->removeFromParent();
    place = make<SpriteCard>(card, moves_);
    place->setName("card" + std::to_string(slot + 1));
    place->setX(kCardSpacing * slot);
    place->setButtonMode(true);
    place->listen("click", this, [this, slot] { onClickCard(slot); });
    addChildAt(place, fBehind ? 0 : numChildren());
    if (fTurns) return place->animateFlip(delay);
    moves_.useAnimateIn2 ? place->animateIn2(delay, !place->isBlank()) : place->animateIn(delay, !place->isBlank());
}

void CardRow::addBlankCards() {
    clear();
    for (int i = 0; i < kSlots; ++i) put(i, SpriteCard::kBlankCard, kApart * i);
    VideoPokerAssets::playSound("Deal", this);
}

void CardRow::clear() {
    fDealt_ = fHolding_ = false;
    showHoldButtons();
    for (Ref<SpriteCard>& card : cards_) {
        if (card && !card->isBlank()) std::exchange(card, nullptr)->animateOut();
    }
}

void CardRow::deal(const Cards& cards) {
    if (!cards_[0] || !cards_[0]->isBlank()) VideoPokerAssets::playSound("Deal", this);
    for (int i = 0; i < kSlots; ++i) put(i, cards[std::size_t(i)], kApart * i);
    fDealt_ = true;
    chosen_.reset();
}

void CardRow::updateHolds(const Cards& suggested) {
    constexpr double kOneByOne = 150;
    fHolding_ = true;
    std::vector<double> delays;
    for (std::size_t i = 0; i < suggested.size(); ++i) delays.push_back(1 + kOneByOne * double(i));
    Chance::shuffle(delays, Chance::series());
    if (!suggested.empty()) VideoPokerAssets::playSound("Hold", this);
    for (std::size_t i = 0; i < kSlots; ++i) {
        if (chosen_[i] || delays.empty() || !isIn(suggested, cards_[i]->card)) continue;
        cards_[i]->setHolding(true, delays.back());
        delays.pop_back();
    }
    showHoldButtons();
}

void CardRow::onClickCard(int slot) {
    const Ref<SpriteCard>& card = cards_[std::size_t(slot)];
    if (!fDealt_ || !(fHolding_ || card->isOpen())) return;
    chosen_.set(std::size_t(slot));
    card->setHolding(!card->isHolding());
    if (card->isHolding()) VideoPokerAssets::playSound("Hold", this);
    showHoldButtons();
}

void CardRow::showHoldButtons() {
    for (std::size_t i = 0; i < kSlots; ++i) holdButtons_[i]->setVisible(fHolding_ && !cards_[i]->isHolding());
}

CardRow::Cards CardRow::exchange() {
    constexpr double kOneByOne = 100;
    Cards gone;
    fDealt_ = fHolding_ = false;
    showHoldButtons();
    for (const Ref<SpriteCard>& card : cards_) {
        if (card->isHolding()) {
            card->setHolding(false);
            continue;
        }
        if (moves_.cardFlipAxisX) {
            card->animateOut4(1 + kOneByOne * double(gone.size()));
        } else {
            card->animateOut2(gone.empty() ? 1 : 50 + Chance::below(300));
        }
        gone.push_back(card->card);
    }
    return gone;
}

double CardRow::complete(const Cards& cards) {
    double delay = 0;
    for (int i = 0; i < kSlots; ++i) {
        if (cards_[std::size_t(i)]->card == cards[std::size_t(i)]) continue;
        put(i, cards[std::size_t(i)], delay, true);  // one sees the old one go
        delay += kApart;
    }
    if (delay > 0) VideoPokerAssets::playSound("Deal", this);
    return delay;
}

runtime::Point CardRow::highlight(const Cards& winners) {
    constexpr double kHalfCard = 66;
    std::vector<double> places;
    for (const Ref<SpriteCard>& card : cards_) {
        if (!isIn(winners, card->card)) continue;
        card->highlight();
        places.push_back(card->x());
    }
    return {places.empty() ? 2 * kCardSpacing : places[(places.size() - 1) / 2], -kHalfCard};
}

}  // namespace zantalia
