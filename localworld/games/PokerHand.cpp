#include "localworld/games/PokerHand.h"

#include <algorithm>
#include <vector>

namespace localworld {
namespace {

constexpr int kRanks = 13;

// The five cards in a row that end highest, an ace may stand below the two; empty when there are none.
std::vector<PlayingCard> straightOf(std::span<const PlayingCard> highestFirst) {
    std::vector<PlayingCard> row;
    for (std::size_t i = 0; i <= highestFirst.size() && row.size() < 5; ++i) {
        const bool fAgain = i == highestFirst.size();
        const PlayingCard card = highestFirst[fAgain ? 0 : i];
        if (fAgain && card.rank() != PlayingCard::Ace) break;
        if (!row.empty() && row.back().rank() == card.rank()) continue;
        if (!row.empty() && row.back().rank() != (card.rank() + 1) % kRanks) row.clear();
        row.push_back(card);
    }
    return row.size() == 5 ? row : std::vector<PlayingCard>();
}

PokerHand handOf(PokerHand::Kind kind, std::span<const PlayingCard> cards) {
    PokerHand hand{.kind = kind, .cards = {}};
    std::copy_n(cards.begin(), 5, hand.cards.begin());
    return hand;
}

// By equal ranks: from four of a kind down to a high card.
PokerHand groupsOf(std::vector<PlayingCard> cards) {
    std::array<int, kRanks> counts{};
    for (PlayingCard card : cards) ++counts[std::size_t(card.rank())];
    const auto count = [&](PlayingCard card) { return counts[std::size_t(card.rank())]; };
    std::ranges::stable_sort(cards, std::greater(), count);

    const int first = count(cards[0]), second = first < int(cards.size()) ? count(cards[std::size_t(first)]) : 0;
    PokerHand::Kind kind = PokerHand::HighCard;
    if (first == 4) kind = PokerHand::FourOfAKind;
    if (first == 3) kind = second >= 2 ? PokerHand::FullHouse : PokerHand::ThreeOfAKind;
    if (first == 2) kind = second == 2 ? PokerHand::TwoPair : PokerHand::Pair;
    const int relevant = PokerHand{.kind = kind, .cards = {}}.relevantCards();
    std::stable_sort(cards.begin() + relevant, cards.end(), [](auto a, auto b) { return a.rank() > b.rank(); });
    return handOf(kind, cards);
}

}  // namespace

int PokerHand::relevantCards() const {
    static constexpr int kCounts[] = {0, 1, 2, 4, 3, 5, 5, 5, 4, 5, 5};
    return kCounts[kind];
}

std::strong_ordering PokerHand::operator<=>(const PokerHand& other) const {
    if (kind != other.kind) return kind <=> other.kind;
    const auto byRank = [](PlayingCard a, PlayingCard b) { return a.rank() <=> b.rank(); };
    return std::lexicographical_compare_three_way(
        cards.begin(), cards.end(), other.cards.begin(), other.cards.end(), byRank);
}

PokerHand PokerHand::best(std::span<const PlayingCard> given) {
    std::vector<PlayingCard> cards(given.begin(), given.end());
    std::ranges::stable_sort(cards, std::greater(), &PlayingCard::rank);

    PokerHand best = groupsOf(cards);
    if (const auto row = straightOf(cards); !row.empty()) best = std::max(best, handOf(Straight, row));
    for (int suit = 0; suit < 4; ++suit) {
        std::vector<PlayingCard> flush;
        std::ranges::copy_if(cards, std::back_inserter(flush), [&](PlayingCard card) { return card.suit() == suit; });
        if (flush.size() < 5) continue;
        best = std::max(best, handOf(Flush, flush));
        const auto row = straightOf(flush);
        if (!row.empty()) best = handOf(row[0].rank() == PlayingCard::Ace ? RoyalFlush : StraightFlush, row);
    }
    return best;
}

}  // namespace localworld
