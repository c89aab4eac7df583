#pragma once
#include <string>

#include "client/protocol/Tag.h"

namespace zantalia {

// A card by its number: 13 of each suit, from the two to the ace.
struct PlayingCard {
    enum Suit { Clubs, Diamonds, Hearts, Spades };
    enum Rank { Two, Ten = 8, Jack, Queen, King, Ace };
    static constexpr int kNone = -1, kCount = 52;

    int number = kNone;

    static constexpr PlayingCard of(int rank, int suit) { return {suit * 13 + rank}; }
    // None for a text that is no card's number.
    static PlayingCard read(const std::string& number);
    constexpr int rank() const { return number % 13; }
    constexpr int suit() const { return number / 13; }
    bool isRed() const { return suit() == Diamonds || suit() == Hearts; }
    std::string rankText() const;
    bool operator==(const PlayingCard&) const = default;
    void fields(const auto& field) {
        field(Tag::kTagValue, number);
        if (number >= kCount) number = kNone;  // there is no such card
    }
};

}  // namespace zantalia
