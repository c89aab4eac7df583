#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// A game that a machine lays over itself. What it brings is decided and paid already: it only shows it, and says when
// it is over. One serves every play.
class BonusGame : public runtime::Sprite {
public:
    static constexpr double kWidth = 695, kHeight = 522;  // the space that these games are drawn for

    struct Prize {
        double winnings = 0;  // before the multiplier
        int type = 1;         // of DataPayout
        double multiplier = 1;
        int betPerLine = 1;
        double jackpot = 0;  // that the safe promises
        int rank = 0;
    };

    BonusGame();
    virtual void update(const Prize& prize);  // a new play
    virtual void animateIn();
    // Also when the player goes in the middle. May be called twice.
    virtual void animateOut();
    virtual bool hasMusic() const { return true; }  // else the machine's goes on

    const Prize& prize() const { return prize_; }
    runtime::Callback<void()> onOver;

private:
    Prize prize_;
};

}  // namespace zantalia
