#pragma once
#include <span>
#include <vector>

#include "client/videopoker/VideoPokerHands.h"

namespace localworld {

using zantalia::PlayingCard;
using zantalia::VideoPokerGameType;

// What five cards are worth in one of the machine's games.
struct VideoPokerScore {
    int result = 0;                  // the hand's place in the game's list, 0: nothing
    std::vector<PlayingCard> cards;  // that make it

    static VideoPokerScore of(const VideoPokerGameType& type, std::span<const PlayingCard> cards);
    // What a careful player keeps.
    static std::vector<PlayingCard> holds(const VideoPokerGameType& type, std::span<const PlayingCard> cards);
};

}  // namespace localworld
