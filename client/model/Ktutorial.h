#pragma once
#include "client/core/helpers/Kenum.h"
#include "runtime/Callback.h"

namespace zantalia {

// Tutorials that are shown once. Which are done lies in one set of bits for the signed-in player.
class Ktutorial : public Kenum {
public:
    constexpr Ktutorial(int dbvalue, int bit) : Kenum(std::int64_t(dbvalue)), bit_(bit) {}
    static const Ktutorial Unknown, FirstCharm, IntroCharmParty, FirstCharmPayoutSlots, FirstCharmPayoutPoker,
        FirstCharmPayoutVideo, FirstCharmPayoutSolitaire, FirstCharmPayoutKlondike, FirstCharmPayoutBlackjack,
        FirstCharmPayoutBingo, FirstCharmPayoutTollimar;

    static const Ktutorial& fromDbvalue(int dbvalue);
    static void setBitfield(int bitfield) { bitfield_ = bitfield; }

    int dbvalue() const { return int(number()); }
    bool fComplete() const { return bitfield_ & bit_; }
    // Here at once, and on the server; the function is called when the server has it too.
    void setComplete(const runtime::Callback<void()>& callback = nullptr) const;

private:
    static inline int bitfield_ = 0;
    int bit_;
};

}  // namespace zantalia
