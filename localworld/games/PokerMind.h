#pragma once
#include "localworld/games/PokerRound.h"

namespace localworld {

// How one of the townspeople plays: each value from 0 to 1. He knows his own cards and those on the table.
struct PokerMind {
    double care = 0.5;   // wants more than a fair price for staying
    double nerve = 0.5;  // raises early, and much
    double bluff = 0.2;  // as if he had something

    // When it is his turn: the raise above the call, or none to fold.
    std::optional<int> choose(const PokerRound& round) const;

    // How often he wins against so many, if the other cards lie anyhow.
    static double chanceToWin(const std::vector<PlayingCard>& own, const std::vector<PlayingCard>& table, int others);
};

}  // namespace localworld
