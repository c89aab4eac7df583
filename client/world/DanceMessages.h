#pragma once
#include "client/protocol/Fields.h"

namespace zantalia {

// A duel of moves. What the two tell each other, as UserAction; busy is who dances with somebody else.
struct DanceAction {
    enum Kind { kAsk = 1, kAccept, kRefuse, kStart, kEnd, kBusy };
};
// What both have danced, and who has won with it.
RECORD(DancedMove, (int, userid, kTagUser), (std::string, animation, kTagAnimation), (bool, fWon, kTagResult),
       (int, reward, kTagReward), (int, color, kTagType))
RECORD(DanceResult, (std::vector<DancedMove>, moves, kTagMoving))
// A player's duels of today.
RECORD(DanceRecord, (int, userid, kTagUser), (int, won, kDBWin), (int, total, kTagTotal),
       (int, toLeaderboard, kTagNext))

}  // namespace zantalia
