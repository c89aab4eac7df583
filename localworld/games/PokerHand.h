#pragma once
#include <array>
#include <span>

#include "client/model/PlayingCard.h"

namespace localworld {

using zantalia::PlayingCard;

// Five cards and what they are worth.
struct PokerHand {
    enum Kind {
        Nothing,
        HighCard,
        Pair,
        TwoPair,
        ThreeOfAKind,
        Straight,
        Flush,
        FullHouse,
        FourOfAKind,
        StraightFlush,
        RoyalFlush
    };
    Kind kind = Nothing;
    std::array<PlayingCard, 5> cards;  // what makes the kind comes first

    int relevantCards() const;
    // Suits decide nothing: hands that are equal share the pot.
    std::strong_ordering operator<=>(const PokerHand& other) const;
    bool operator==(const PokerHand& other) const { return (*this <=> other) == 0; }

    // Of five to seven cards.
    static PokerHand best(std::span<const PlayingCard> cards);
};

}  // namespace localworld
