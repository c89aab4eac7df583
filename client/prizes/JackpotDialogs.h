#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// Somebody has won the jackpot, and it is the player. Raises "close".
class JackpotWinDialog2 : public runtime::Sprite {
public:
    JackpotWinDialog2(int amount, bool fGems);
};

// The try has missed. It paid a few coins, and there is something else to see in town. Raises "close".
class JackpotLoseDialog2 : public runtime::Sprite {
public:
    static constexpr int kAdWidth = 320, kAdHeight = 220;

    JackpotLoseDialog2(int coins, bool fResident);

private:
    void addAd(std::size_t ad);
};

}  // namespace zantalia
