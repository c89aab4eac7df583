#include "client/videopoker/VideoPokerHands.h"

#include <algorithm>

namespace zantalia {

const VideoPokerGameType VideoPokerGameType::kJacksOrBetter{
    2, "Jacks or Better", LS("vpoker.jacks"), LS("vpoker.jacks.blurb")};
const VideoPokerGameType VideoPokerGameType::kDeucesWild{
    3, "Deuces Wild", LS("vpoker.deuces"), LS("vpoker.deuces.blurb")};
const VideoPokerGameType VideoPokerGameType::kDoubleDouble{
    4, "Double Double Bonus", LS("vpoker.double"), LS("vpoker.double.blurb")};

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
    for (const auto& [name, coins, example, key] : rows) {
        VideoPokerWinningHand hand;
        hand.name = name;
        hand.description = LS(std::string("vpoker.hand.") + key);
        hand.coinsForCredit = coins;
        hand.exampleCards = exampleOf(example);
        hands.push_back(std::move(hand));
    }
    FString& best = hands.back().description;
    best = LS("vpoker.hand.best", best, kAllCredits, kRoyal);
    return hands;
}

const std::vector<VideoPokerWinningHand>& VideoPokerWinningHand::getHands(const VideoPokerGameType& type) {
    static const auto jacks = readHands({
        {"Jacks or Better", 1, "JsJh9d5c2s", "pair"},
        {"Two Pair", 2, "9s9h5d5c2s", "pairs"},
        {kThreeOfKind, 3, "8s8h8dKc2s", "three"},
        {"Straight", 4, "5s6h7d8c9s", "straight"},
        {"Flush", 5, "2h6h9hJhKh", "flush"},
        {"Full House", 7, "KsKhKd9c9s", "house"},
        {kFourOfKind, 25, "7s7h7d7c2s", "four"},
        {"Straight Flush", 50, "5s6s7s8s9s", "straight_flush"},
        {"Royal Flush", 250, "ThJhQhKhAh", "royal"},
    });
    static const auto deuces = readHands({
        {kThreeOfKind, 1, "2s8h8dKc5s", "three"},
        {"Straight", 2, "5s6h2d8c9s", "straight"},
        {"Flush", 3, "2c6h9hJhKh", "flush"},
        {"Full House", 4, "2sKhKd9c9s", "house"},
        {kFourOfKind, 4, "2s2h7d7cKs", "four.wild"},
        {"Straight Flush", 9, "5s6s2h8s9s", "straight_flush"},
        {"Five of a Kind", 12, "2s2h9d9c9s", "five"},
        {"Wild Royal", 20, "2cJhQhKhAh", "royal.wild"},
        {"Four Deuces", 200, "2s2h2d2c9s", "four.twos"},
        {"Natural Royal", 250, "ThJhQhKhAh", "royal.natural"},
    });
    static const auto doubles = readHands({
        {"Jacks or Better", 1, "JsJh9d5c2s", "pair"},
        {"Two Pair", 1, "9s9h5d5c2s", "pairs"},
        {kThreeOfKind, 3, "8s8h8dKc2s", "three"},
        {"Straight", 4, "5s6h7d8c9s", "straight"},
        {"Flush", 5, "2h6h9hJhKh", "flush"},
        {"Full House", 8, "KsKhKd9c9s", "house"},
        {"Four 5s to Kings", 50, "9s9h9d9c2s", "four.fives"},
        {"Straight Flush", 50, "5s6s7s8s9s", "straight_flush"},
        {"Four 2s to 4s", 80, "3s3h3d3c9s", "four.low"},
        {"Four Aces", 160, "AsAhAdAc9s", "four.aces"},
        {"2s-4s with A-4", 160, "3s3h3d3cAs", "four.low.more"},
        {"Aces with 2-4", 400, "AsAhAdAc3s", "four.aces.more"},
        {"Royal Flush", 250, "ThJhQhKhAh", "royal"},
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
