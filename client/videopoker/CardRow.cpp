#include "client/videopoker/CardRow.h"

#include <random>

#include "client/core/localization/Klocalefont.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/ui/Colors.h"
#include "client/videopoker/VideoPokerSounds.h"

namespace zantalia {

using runtime::make;

static constexpr double kSlotWidth = 98, kApart = 200;

static bool isIn(const CardRow::Cards& cards, PlayingCard card) {
    return std::ranges::find(cards, card) != cards.end();
}

CardRow::CardRow() : cards_(kSlots) {
    constexpr double kFieldOfView = 40, kAcross = 695;
    setProjection(Projection{kFieldOfView, {kSlotWidth * 2, 0}, kAcross});
    const auto skin = make<Kbutton>("MC_Btn_Hold", "MC_Btn_Hold", "MC_Btn_Hold",
                                    runtime::TextFormat{.font = Klocalefont::BOLD, .size = 14, .color = Colors::White});
    for (int i = 0; i < kSlots; ++i) {
        const Btncontrol::Function hold(this, [this, i] { toggleHold(i); });
        auto button = make<SpriteButtonText>(skin, FS("HOLD"), hold, 64, 30);
        button->setName("hold" + std::to_string(i + 1));
        button->setPosition(kSlotWidth * i - 32, 64);
        button->setVisible(false);
        buttons_.push_back(addChild(button));
    }
}

// A blank card turns over where it lies; else the new one comes from below.
void CardRow::put(int slot, PlayingCard card, double delay) {
    Ref<SpriteCard>& place = cards_[std::size_t(slot)];
    const bool fOnBlank = place && place->isBlank();
    const bool fTurns = fOnBlank && card.number >= 0;
    if (fOnBlank) place->removeFromParent();
    place = make<SpriteCard>(card, moves_);
    place->setName("card" + std::to_string(slot + 1));
    place->setX(kSlotWidth * slot);
    place->setButtonMode(true);
    place->addEventListener("click", {this, [this, slot] { toggleHold(slot); }});
    addChild(place);
    if (fTurns) return place->animateFlip(delay);
    moves_.fTossed ? place->animateIn2(delay, !place->isBlank()) : place->animateIn(delay, !place->isBlank());
}

void CardRow::addBlankCards() {
    clear();
    for (int i = 0; i < kSlots; ++i) put(i, {}, kApart * i);
    VideoPokerSounds::play("Deal", this);
}

void CardRow::clear() {
    fHolding_ = false;
    showHoldButtons();
    for (Ref<SpriteCard>& card : cards_) {
        if (card && !card->isBlank()) std::exchange(card, nullptr)->animateOut();
    }
}

void CardRow::deal(const Cards& cards) {
    if (!cards_[0] || !cards_[0]->isBlank()) VideoPokerSounds::play("Deal", this);
    for (int i = 0; i < kSlots; ++i) put(i, cards[std::size_t(i)], kApart * i);
}

void CardRow::startHolding(const Cards& suggested) {
    constexpr double kOneByOne = 150;
    fHolding_ = true;
    std::vector<double> delays;
    for (std::size_t i = 0; i < suggested.size(); ++i) delays.push_back(1 + kOneByOne * double(i));
    std::ranges::shuffle(delays, std::minstd_rand(unsigned(std::rand())));
    if (!suggested.empty()) VideoPokerSounds::play("Hold", this);
    for (const Ref<SpriteCard>& card : cards_) {
        if (delays.empty() || !isIn(suggested, card->card)) continue;
        card->setHeld(true, delays.back());
        delays.pop_back();
    }
    showHoldButtons();
}

void CardRow::toggleHold(int slot) {
    const Ref<SpriteCard>& card = cards_[std::size_t(slot)];
    if (!fHolding_) return;
    card->setHeld(!card->isHeld());
    if (card->isHeld()) VideoPokerSounds::play("Hold", this);
    showHoldButtons();
}

void CardRow::showHoldButtons() {
    for (std::size_t i = 0; i < kSlots; ++i) buttons_[i]->setVisible(fHolding_ && !cards_[i]->isHeld());
}

CardRow::Cards CardRow::exchange() {
    constexpr double kOneByOne = 100;
    Cards gone;
    fHolding_ = false;
    showHoldButtons();
    for (const Ref<SpriteCard>& card : cards_) {
        if (card->isHeld()) {
            card->setHeld(false);
            continue;
        }
        if (moves_.fAboutX) {
            card->animateOut4(1 + kOneByOne * double(gone.size()));
        } else {
            card->animateOut2(gone.empty() ? 1 : 50 + std::rand() % 300);
        }
        gone.push_back(card->card);
    }
    return gone;
}

double CardRow::complete(const Cards& cards) {
    double delay = 0;
    for (int i = 0; i < kSlots; ++i) {
        if (cards_[std::size_t(i)]->card == cards[std::size_t(i)]) continue;
        put(i, cards[std::size_t(i)], delay);
        delay += kApart;
    }
    if (delay > 0) VideoPokerSounds::play("Deal", this);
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
    return {places.empty() ? 2 * kSlotWidth : places[(places.size() - 1) / 2], -kHalfCard};
}

}  // namespace zantalia
