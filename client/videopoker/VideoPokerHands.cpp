#include "client/videopoker/VideoPokerHands.h"

#include <algorithm>

namespace zantalia {

const VideoPokerGameType VideoPokerGameType::kJacksOrBetter{
    2, "Jacks or Better", "Jacks or Better is basic 5-card draw poker, with payout starting at a pair of jacks.",
    "If you like royalty!"};
const VideoPokerGameType VideoPokerGameType::kDeucesWild{
    3, "Deuces Wild", "Twos are wild! A two substitutes for any other card in the deck to make a better hand.",
    "If you like to go wild!"};
const VideoPokerGameType VideoPokerGameType::kDoubleDouble{
    4, "Double Double Bonus",
    "Double Double Bonus is a variation of Jacks or Better which offers bonus payoffs for different 4 of a kinds.",
    "If you like special bonuses!"};

const std::vector<const VideoPokerGameType*>& VideoPokerGameType::all() {
    static const std::vector<const VideoPokerGameType*> types{&kJacksOrBetter, &kDeucesWild, &kDoubleDouble};
    return types;
}

const VideoPokerGameType* VideoPokerGameType::fromValue(int id) {
    const auto found = std::ranges::find_if(all(), [&](const auto* type) { return type->id == id; });
    return found == all().end() ? nullptr : *found;
}

const VideoPokerWinningHand VideoPokerWinningHand::kNothing{};

// The last hand of each game pays more for a credit when all are bet.
static constexpr int kAllCredits = VideoPokerMessages::kMostCredits, kRoyal = 800;

// "KsKhKd9c4s"; T is the ten.
static std::vector<PlayingCard> exampleOf(std::string_view text) {
    constexpr std::string_view kRanks = "23456789TJQKA", kSuits = "cdhs";
    std::vector<PlayingCard> cards;
    for (std::size_t i = 0; i + 1 < text.size(); i += 2)
        cards.push_back(PlayingCard::of(int(kRanks.find(text[i])), int(kSuits.find(text[i + 1]))));
    return cards;
}

static std::vector<VideoPokerWinningHand> readHands(
    std::initializer_list<std::tuple<const char*, int, const char*, const char*>> rows) {
    std::vector<VideoPokerWinningHand> hands;
    for (const auto& [name, coins, example, description] : rows) {
        VideoPokerWinningHand hand;
        hand.name = name;
        hand.description = description;
        hand.coinsForCredit = coins;
        hand.exampleCards = exampleOf(example);
        hands.push_back(std::move(hand));
    }
    hands.back().description +=
        " With " + std::to_string(kAllCredits) + " credits it pays " + std::to_string(kRoyal) + " for each.";
    return hands;
}

const std::vector<VideoPokerWinningHand>& VideoPokerWinningHand::getHands(const VideoPokerGameType& type) {
    static const auto jacks = readHands({
        {"Jacks or Better", 1, "JsJh9d5c2s", "A pair of jacks, queens, kings or aces."},
        {"Two Pair", 2, "9s9h5d5c2s", "Two cards of one rank, and two of another."},
        {kThreeOfKind, 3, "8s8h8dKc2s", "Three cards of one rank."},
        {"Straight", 4, "5s6h7d8c9s", "Five cards in a row."},
        {"Flush", 5, "2h6h9hJhKh", "Five cards of one suit."},
        {"Full House", 7, "KsKhKd9c9s", "Three of one rank, and a pair."},
        {kFourOfKind, 25, "7s7h7d7c2s", "All four cards of one rank."},
        {"Straight Flush", 50, "5s6s7s8s9s", "Five cards in a row, of one suit."},
        {"Royal Flush", 250, "ThJhQhKhAh", "Ten to ace of one suit."},
    });
    static const auto deuces = readHands({
        {kThreeOfKind, 1, "2s8h8dKc5s", "Three cards of one rank."},
        {"Straight", 2, "5s6h2d8c9s", "Five cards in a row."},
        {"Flush", 3, "2c6h9hJhKh", "Five cards of one suit."},
        {"Full House", 4, "2sKhKd9c9s", "Three of one rank, and a pair."},
        {kFourOfKind, 4, "2s2h7d7cKs", "Four cards of one rank."},
        {"Straight Flush", 9, "5s6s2h8s9s", "Five cards in a row, of one suit."},
        {"Five of a Kind", 12, "2s2h9d9c9s", "Four of one rank and a two, or fewer and more twos."},
        {"Wild Royal", 20, "2cJhQhKhAh", "Ten to ace of one suit, with the help of twos."},
        {"Four Deuces", 200, "2s2h2d2c9s", "All four twos."},
        {"Natural Royal", 250, "ThJhQhKhAh", "Ten to ace without a two."},
    });
    static const auto doubles = readHands({
        {"Jacks or Better", 1, "JsJh9d5c2s", "A pair of jacks, queens, kings or aces."},
        {"Two Pair", 1, "9s9h5d5c2s", "Two cards of one rank, and two of another."},
        {kThreeOfKind, 3, "8s8h8dKc2s", "Three cards of one rank."},
        {"Straight", 4, "5s6h7d8c9s", "Five cards in a row."},
        {"Flush", 5, "2h6h9hJhKh", "Five cards of one suit."},
        {"Full House", 8, "KsKhKd9c9s", "Three of one rank, and a pair."},
        {"Four 5s to Kings", 50, "9s9h9d9c2s", "All four cards of one rank, from the five to the king."},
        {"Straight Flush", 50, "5s6s7s8s9s", "Five cards in a row, of one suit."},
        {"Four 2s to 4s", 80, "3s3h3d3c9s", "All four twos, threes or fours."},
        {"Four Aces", 160, "AsAhAdAc9s", "All four aces."},
        {"2s-4s with A-4", 160, "3s3h3d3cAs", "Four twos, threes or fours, with an ace, two, three or four."},
        {"Aces with 2-4", 400, "AsAhAdAc3s", "All four aces, with a two, three or four."},
        {"Royal Flush", 250, "ThJhQhKhAh", "Ten to ace of one suit."},
    });
    return type.id == 3 ? deuces : type.id == 4 ? doubles : jacks;
}

const VideoPokerWinningHand& VideoPokerWinningHand::fromResult(const VideoPokerGameType& type, int result) {
    const auto& hands = getHands(type);
    return result < 1 || result > int(hands.size()) ? kNothing : hands[std::size_t(result) - 1];
}

int VideoPokerWinningHand::getPayout(const VideoPokerGameType& type, int credits) const {
    const bool fRoyal = !name.empty() && getHands(type).back().name == name;
    return credits * (fRoyal && credits == kAllCredits ? kRoyal : coinsForCredit);
}

VideoPokerHand::VideoPokerHand(const VideoPokerCards& news)
    : VideoPokerResult(news.result.value_or(VideoPokerResult())), cards(news.cards) {
    const VideoPokerGameType& wild = VideoPokerGameType::kDeucesWild;
    if (news.action == VideoPokerMessages::kActionDeal && news.gameID == wild.id)
        marked = holdDeuces(VideoPokerWinningHand::fromResult(wild, result), cards, marked);
}

std::vector<PlayingCard> holdDeuces(const VideoPokerWinningHand& dealt, const std::vector<PlayingCard>& cards,
                                    std::vector<PlayingCard> suggested) {
    std::vector<PlayingCard> deuces;
    std::ranges::copy_if(
        cards, std::back_inserter(deuces), [](PlayingCard card) { return card.rank() == PlayingCard::Two; });
    const std::size_t count = deuces.size();
    if ((count == 3 && dealt.name == VideoPokerWinningHand::kFourOfKind) ||
        (count == 2 && dealt.name == VideoPokerWinningHand::kThreeOfKind))
        return deuces;
    for (const PlayingCard deuce : deuces) {
        if (std::ranges::find(suggested, deuce) == suggested.end()) suggested.push_back(deuce);
    }
    return suggested;
}

}  // namespace zantalia
