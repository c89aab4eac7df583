#pragma once
#include "client/protocol/Fields.h"

namespace zantalia {

// The games that are open to a player.
struct OpenGames {
    std::vector<int> games;
    void fields(const auto& field) { field.each(Tag::kDBGames, Tag::kDBGameID, games); }
};

// How much each game is played.
RECORD(GamePopularity, (int, game, kDBGameID), (std::int64_t, visits, kDBAverage))
RECORD(GameChart, (std::vector<GamePopularity>, games, kDBGames, anyTag))
RECORD(PopularGames, (GameChart, result, kTagResult))

// Coins for who has run out of them on his first day.
RECORD(CoinsBoost, (Kserror, kserror, kTagStatus), (Long, coins, kDBCoins, ifSet))

}  // namespace zantalia
