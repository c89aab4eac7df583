#pragma once
#include <vector>

#include "runtime/Callback.h"

namespace zantalia {

using runtime::Callback;

// The games that the server has unlocked for the signed-in player. The catalogue asks here whether a game is open.
class CacheGames {
public:
    using Function = Callback<void(const std::vector<int>&)>;

    // Calls back at once when the list is held; with an empty one when no answer will come.
    static void ensure(Function callback = nullptr);
    static bool fUnlocked(int gameid);
    static void reset();
};

}  // namespace zantalia
