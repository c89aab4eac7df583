#pragma once
#include <string>
#include <string_view>

#include "runtime/DisplayObject.h"

namespace zantalia {

// While a game or feature animates an amount itself, it holds a lock, and the shown balance does not jump ahead. Kinds
// are compared by identity.
class Kmoneylock {
public:
    static const Kmoneylock DialogReviveTotem, CrackSequence, BuyCoinPack, BuyGumball, WishingFountain, PrizeWheel,
        SpriteSpinWheel, SlotmachineSpin, DazmoraLevelUp, VideoPoker, Blackjack, CashBackCoins, InRoomSlots, Solitaire,
        CharmBar, DailyCoins, Tollimar, LimitedEdition, TotemDirectBuy, TexasHoldEm, Bingo, FirstOutOfCoins, RozUzir,
        CouponCodeCoins, CouponCodeGems, Zuzez21, TumblegatePoker, DailyFantasy, ScratchCard;

    static bool fAnyLock();
    static bool fLockedBy(const Kmoneylock& kind);
    static std::string getDebugText();
    static void reset();

    // Held until unlock, the kind's time is over, or the object leaves the stage.
    void lock(runtime::DisplayObject* dobRemovedFromStage = nullptr, bool fRemovePrevious = true) const;
    void unlock(bool fUnlockAll = true) const;
    std::string stDebugName() const { return std::string(name_); }
    bool fGems() const { return fGems_; }

    constexpr Kmoneylock(std::string_view name, int seconds, bool fGems = false)
        : name_(name), seconds_(seconds), fGems_(fGems) {}
    Kmoneylock(const Kmoneylock&) = delete;
    bool operator==(const Kmoneylock& other) const { return this == &other; }

private:
    void tellBalance(bool fFree) const;

    std::string_view name_;
    int seconds_;  // 0: without end
    bool fGems_;
};

}  // namespace zantalia
