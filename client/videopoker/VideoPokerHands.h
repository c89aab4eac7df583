#pragma once
#include <string>
#include <vector>

#include "client/core/localization/LString.h"
#include "client/videopoker/VideoPokerMessages.h"

namespace zantalia {

// The three games of the machine.
class VideoPokerGameType {
public:
    static const VideoPokerGameType kJacksOrBetter, kDeucesWild, kDoubleDouble;
    // None for any other number.
    static const VideoPokerGameType* fromValue(int id);
    static const std::vector<const VideoPokerGameType*>& all();

    int id;
    std::string name;
    FString description, blurb;
    std::string toString() const { return name; }
};

// A hand that pays, in one of the games. The server's result is its place in the list, from 1; 0 is nothing.
class VideoPokerWinningHand {
public:
    static const VideoPokerWinningHand kNothing;
    static constexpr char kThreeOfKind[] = "Three of a Kind", kFourOfKind[] = "Four of a Kind";

    std::string name;
    FString description;
    int coinsForCredit = 0;
    std::vector<PlayingCard> exampleCards;

    // The weakest first.
    static const std::vector<VideoPokerWinningHand>& getHands(const VideoPokerGameType& type);
    static const VideoPokerWinningHand& fromResult(const VideoPokerGameType& type, int result);
    // In credits. The last royal flush pays more when all are bet.
    int getPayout(const VideoPokerGameType& type, int credits) const;
};

// What the server says of a hand.
struct VideoPokerHand : VideoPokerResult {
    explicit VideoPokerHand(const VideoPokerCards& news);
    std::vector<PlayingCard> cards;
};

// What is held after a deal where twos are wild: they all, beside what the server suggests; alone, if they make the
// hand by themselves.
std::vector<PlayingCard> holdDeuces(const VideoPokerWinningHand& dealt, const std::vector<PlayingCard>& cards,
                                    std::vector<PlayingCard> suggested);

}  // namespace zantalia
