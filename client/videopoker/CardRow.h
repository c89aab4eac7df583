#pragma once
#include <bitset>

#include "client/ui/SpriteButton.h"
#include "client/videopoker/SpriteCard.h"

namespace zantalia {

// The five cards of a hand. While the player may hold some, a tap on a card or on the button below it does so.
class CardRow : public runtime::Sprite {
public:
    static constexpr int kSlots = 5;
    using Cards = std::vector<PlayingCard>;

    CardRow();
    void setMoves(CardMoves moves) { moves_ = moves; }

    void addBlankCards();
    void deal(const Cards& cards);
    void updateHolds(const Cards& suggested);
    // What isn't held falls off the table.
    Cards exchange();
    // Fills the gaps. Returns how long that takes.
    double complete(const Cards& cards);
    // Where the amount won belongs: above the middle one of the winners.
    runtime::Point highlight(const Cards& winners);
    void clear();

private:
    void put(int slot, PlayingCard card, double delay, bool fBehind = false);
    void onClickCard(int slot);
    void showHoldButtons();

    std::vector<Ref<SpriteCard>> cards_;
    std::vector<Ref<SpriteButton>> holdButtons_;
    bool fDealt_ = false, fHolding_ = false;
    std::bitset<kSlots> chosen_;  // by the player, before the suggestions came
    CardMoves moves_;
};

}  // namespace zantalia
