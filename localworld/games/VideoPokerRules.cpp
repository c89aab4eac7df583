#include "localworld/games/VideoPokerRules.h"

#include <algorithm>

#include "localworld/games/PokerHand.h"

namespace localworld {
namespace {

using Cards = std::vector<PlayingCard>;
using Winning = zantalia::VideoPokerWinningHand;

int placeOf(const VideoPokerGameType& type, std::string_view name) {
    const auto& hands = Winning::getHands(type);
    const auto found = std::ranges::find(hands, name, &Winning::name);
    return found == hands.end() ? 0 : int(found - hands.begin()) + 1;
}

template <class Condition>
Cards those(std::span<const PlayingCard> cards, Condition condition) {
    Cards chosen;
    std::ranges::copy_if(cards, std::back_inserter(chosen), condition);
    return chosen;
}

// The cards of the rank that is there most often, the highest of those.
Cards mostOf(std::span<const PlayingCard> cards) {
    Cards most;
    for (int rank = 0; rank < 13; ++rank) {
        Cards group = those(cards, [&](PlayingCard card) { return card.rank() == rank; });
        if (group.size() >= most.size()) most = std::move(group);
    }
    return most;
}

bool isFlush(std::span<const PlayingCard> cards) {
    return std::ranges::all_of(cards, [&](PlayingCard card) { return card.suit() == cards[0].suit(); });
}

// All different, and within five ranks that begin there; an ace may stand below the two.
bool fitsRow(std::span<const PlayingCard> cards, int lowest) {
    return mostOf(cards).size() == 1 && std::ranges::all_of(cards, [&](PlayingCard card) {
               const int rank = lowest < 0 && card.rank() == PlayingCard::Ace ? -1 : card.rank();
               return rank >= lowest && rank < lowest + 5;
           });
}

const char* wildName(std::span<const PlayingCard> rest) {
    const std::size_t wild = 5 - rest.size();
    if (wild == 4) return "Four Deuces";
    const std::size_t same = mostOf(rest).size() + wild;
    const bool fSuit = isFlush(rest);
    bool fRow = false;
    for (int lowest = -1; lowest <= PlayingCard::Ten; ++lowest) fRow |= fitsRow(rest, lowest);
    if (fSuit && fitsRow(rest, PlayingCard::Ten)) return wild ? "Wild Royal" : "Natural Royal";
    if (same == 5) return "Five of a Kind";
    if (fSuit && fRow) return "Straight Flush";
    if (same == 4) return Winning::kFourOfKind;
    const int group = mostOf(rest)[0].rank();
    const Cards others = those(rest, [&](PlayingCard card) { return card.rank() != group; });
    if (same == 3 && others.size() == 2 && others[0].rank() == others[1].rank()) return "Full House";
    if (fSuit) return "Flush";
    if (fRow) return "Straight";
    return same == 3 ? Winning::kThreeOfKind : "";
}

const char* nameOf(const PokerHand& hand, bool fDouble) {
    const int rank = hand.cards[0].rank(), kicker = hand.cards[4].rank();
    constexpr int kFour = 2;
    switch (hand.kind) {
        case PokerHand::Pair:
            return rank >= PlayingCard::Jack ? "Jacks or Better" : "";
        case PokerHand::TwoPair:
            return "Two Pair";
        case PokerHand::ThreeOfAKind:
            return Winning::kThreeOfKind;
        case PokerHand::Straight:
            return "Straight";
        case PokerHand::Flush:
            return "Flush";
        case PokerHand::FullHouse:
            return "Full House";
        case PokerHand::FourOfAKind:
            if (!fDouble) return Winning::kFourOfKind;
            if (rank == PlayingCard::Ace) return kicker <= kFour ? "Aces with 2-4" : "Four Aces";
            if (rank > kFour) return "Four 5s to Kings";
            return kicker <= kFour || kicker == PlayingCard::Ace ? "2s-4s with A-4" : "Four 2s to 4s";
        case PokerHand::StraightFlush:
            return "Straight Flush";
        case PokerHand::RoyalFlush:
            return "Royal Flush";
        default:
            return "";
    }
}

bool isDeuce(PlayingCard card) { return card.rank() == PlayingCard::Two; }

}  // namespace

VideoPokerScore VideoPokerScore::of(const VideoPokerGameType& type, std::span<const PlayingCard> cards) {
    VideoPokerScore score;
    if (type.id != VideoPokerGameType::kDeucesWild.id) {
        const PokerHand hand = PokerHand::best(cards);
        score.result = placeOf(type, nameOf(hand, type.id == VideoPokerGameType::kDoubleDouble.id));
        if (score.result) score.cards.assign(hand.cards.begin(), hand.cards.begin() + hand.relevantCards());
        return score;
    }
    const Cards rest = those(cards, [](PlayingCard card) { return !isDeuce(card); });
    const std::string_view name = wildName(rest);
    score.result = placeOf(type, name);
    if (!score.result) return score;
    if (name != Winning::kThreeOfKind && name != Winning::kFourOfKind) {
        score.cards.assign(cards.begin(), cards.end());
    } else {
        score.cards = those(cards, isDeuce);
        for (PlayingCard card : mostOf(rest)) score.cards.push_back(card);
    }
    return score;
}

std::vector<PlayingCard> VideoPokerScore::holds(const VideoPokerGameType& type, std::span<const PlayingCard> cards) {
    const VideoPokerScore now = of(type, cards);
    if (now.result) return now.cards;
    const bool fWild = type.id == VideoPokerGameType::kDeucesWild.id;
    const Cards wild = fWild ? those(cards, isDeuce) : Cards();
    const Cards rest = those(cards, [&](PlayingCard card) { return !fWild || !isDeuce(card); });
    const auto withWild = [&](Cards held) {
        held.insert(held.end(), wild.begin(), wild.end());
        return held;
    };
    for (int suit = 0; suit < 4; ++suit) {
        const Cards same = those(rest, [&](PlayingCard card) { return card.suit() == suit; });
        if (same.size() + wild.size() >= 4 && wild.size() <= 1) return withWild(same);
    }
    if (const Cards pair = mostOf(rest); pair.size() == 2) return withWild(pair);
    if (fWild) return wild;
    return those(rest, [](PlayingCard card) { return card.rank() >= PlayingCard::Jack; });
}

}  // namespace localworld
