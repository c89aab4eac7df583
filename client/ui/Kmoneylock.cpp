/*
 * Keeps the list of locks that hold back the shown coins and gems, and owns the two counters that
 * show them. Taking a lock tells the top bar and the counter to stop; a lock ends through unlock,
 * its timer or its object leaving the stage, and all three paths meet in unlock. Only when no lock
 * on the same currency is left does the counter get the player's real balance. Locks and counters
 * are global and are dropped together when the player is reset.
 */
#include "client/ui/Kmoneylock.h"

#include <stdexcept>

#include "client/boot/Future.h"
#include "client/core/PlayerReset.h"
#include "client/core/time/Delayer.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Pcache.h"
#include "client/ui/MoneyMeUI.h"

namespace zantalia {

using runtime::DisplayObject;
using runtime::make;
using runtime::Shared;
using runtime::Weak;

// The number is the time limit in seconds. Kinds with 0 have no timer, so they rely on unlock or
// on an object that leaves the stage.
constinit const Kmoneylock Kmoneylock::DialogReviveTotem{"DialogReviveTotem", 60};
constinit const Kmoneylock Kmoneylock::CrackSequence{"CrackSequence", 120};
constinit const Kmoneylock Kmoneylock::BuyCoinPack{"BuyCoinPack", 120};
constinit const Kmoneylock Kmoneylock::BuyGumball{"BuyGumball", 300};
constinit const Kmoneylock Kmoneylock::WishingFountain{"WishingFountain", 120};
constinit const Kmoneylock Kmoneylock::PrizeWheel{"PrizeWheel", 120};
constinit const Kmoneylock Kmoneylock::SpriteSpinWheel{"SpriteSpinWheel", 0};
constinit const Kmoneylock Kmoneylock::SlotmachineSpin{"SlotSpin", 0};
constinit const Kmoneylock Kmoneylock::DazmoraLevelUp{"DazmoraLevelUp", 0};
constinit const Kmoneylock Kmoneylock::VideoPoker{"VideoPoker", 0};
constinit const Kmoneylock Kmoneylock::Blackjack{"Blackjack", 300};
constinit const Kmoneylock Kmoneylock::CashBackCoins{"CashBackCoins", 120};
constinit const Kmoneylock Kmoneylock::InRoomSlots{"InRoomSlots", 300};
constinit const Kmoneylock Kmoneylock::Solitaire{"Solitaire", 30000};
constinit const Kmoneylock Kmoneylock::CharmBar{"CharmBar", 60};
constinit const Kmoneylock Kmoneylock::DailyCoins{"DailyCoins", 120};
constinit const Kmoneylock Kmoneylock::Tollimar{"Tollimar", 300};
constinit const Kmoneylock Kmoneylock::LimitedEdition{"LimitedEdition", 60};
constinit const Kmoneylock Kmoneylock::TotemDirectBuy{"TotemDirectBuy", 60};
constinit const Kmoneylock Kmoneylock::TexasHoldEm{"TexasHoldEm", 600};
constinit const Kmoneylock Kmoneylock::Bingo{"Bingo", 300};
constinit const Kmoneylock Kmoneylock::FirstOutOfCoins{"FirstTimeOutOfCoins", 60};
constinit const Kmoneylock Kmoneylock::RozUzir{"RozUzir", 60};
constinit const Kmoneylock Kmoneylock::CouponCodeCoins{"CouponCodeCoins", 60};
// The one kind here that locks gems; the others lock coins.
constinit const Kmoneylock Kmoneylock::CouponCodeGems{"CouponCodeGems", 60, true};
constinit const Kmoneylock Kmoneylock::Zuzez21{"Zuzez21", 120};
constinit const Kmoneylock Kmoneylock::TumblegatePoker{"TumblegatePoker", 120};
constinit const Kmoneylock Kmoneylock::DailyFantasy{"DailyFantasy", 180};
constinit const Kmoneylock Kmoneylock::ScratchCard{"ScratchCard", 0};

namespace {

// One lock that is held. The object is held weakly, so a lock does not keep it alive. Timer and
// stage event both call release, which frees every lock of this kind, not just this one.
struct Coinlock : Shared {
    Coinlock(const Kmoneylock& k, DisplayObject* o) : kind(k), object(o) {}
    void release() { kind.unlock(); }

    const Kmoneylock& kind;
    Weak<DisplayObject> object;
    Ref<Cancellable> timer;
};

// The flag stays set after the last lock is gone, until reset; before the first lock it lets
// unlock return without touching the top bar.
struct MoneyLocks {
    std::vector<Ref<Coinlock>> held;
    bool fEverTaken = false;
};

MoneyLocks& moneyLocks() {
    static MoneyLocks locks;
    return locks;
}

void removeLock(std::vector<Ref<Coinlock>>& held, std::size_t index) {
    // This reference keeps the entry alive after the erase, as its timer and listener must still
    // be undone. A timer left running would later free a newer lock of the same kind.
    Ref<Coinlock> entry = held[index];
    held.erase(held.begin() + index);
    if (entry->timer) entry->timer->cancel();
    if (entry->object) entry->object->removeEventListener("removedFromStage", {entry, &Coinlock::release});
}

void removeLocks(const Kmoneylock& kind, bool fAll) {
    auto& held = moneyLocks().held;
    // After a removal the next entry slides into the same index, so the index moves on only past
    // other kinds. Without fAll the oldest lock of the kind goes and the rest stay.
    for (std::size_t i = 0; i < held.size();) {
        if (!(held[i]->kind == kind)) {
            ++i;
            continue;
        }
        removeLock(held, i);
        if (!fAll) return;
    }
}

}  // namespace

bool Kmoneylock::fAnyLock() { return !moneyLocks().held.empty(); }

bool Kmoneylock::fLockedBy(const Kmoneylock& kind) {
    auto& held = moneyLocks().held;
    return std::any_of(held.begin(), held.end(), [&](auto& entry) { return entry->kind == kind; });
}

std::string Kmoneylock::getDebugText() {
    std::string text;
    for (const Ref<Coinlock>& entry : moneyLocks().held) text += entry->kind.stDebugName() + "\r\n";
    return text.empty() ? "No locks" : text;
}

// Tells neither the top bar nor the counters. Until the next lock, unlock does nothing.
void Kmoneylock::reset() { moneyLocks() = MoneyLocks(); }

void Kmoneylock::lock(DisplayObject* dobRemovedFromStage, bool fRemovePrevious) const {
    // A kind without a time limit needs an object, or nothing but unlock could end it. This is
    // checked before any lock is changed, and only while Future is enabled.
    if (Future::fEnabled() && seconds_ == 0 && !dobRemovedFromStage) {
        throw std::invalid_argument(
            "KmoneyLock " + stDebugName() + " has no timeout. You must pass in dobRemovedFromStage");
    }
    // Older locks of this kind go without a word to the top bar, since the balance is held again a
    // few lines below. With fRemovePrevious false they stack up, and unlock(false) takes off one
    // at a time.
    if (fRemovePrevious) removeLocks(*this, true);
    moneyLocks().fEverTaken = true;
    auto entry = make<Coinlock>(*this, dobRemovedFromStage);
    moneyLocks().held.push_back(entry);
    if (seconds_ > 0) entry->timer = Delayer::call(seconds_ * 1000.0, {entry, &Coinlock::release});
    if (dobRemovedFromStage) {
        dobRemovedFromStage->listen("removedFromStage", entry, &Coinlock::release);
    }
    tellBalance(false);
}

void Kmoneylock::unlock(bool fUnlockAll) const {
    if (!moneyLocks().fEverTaken) return;
    removeLocks(*this, fUnlockAll);
    // Coins do not wait for a lock on gems, nor gems for one on coins.
    auto& held = moneyLocks().held;
    // With Blackjack and Bingo held, unlocking Bingo still reports coins as held; with Blackjack
    // and CouponCodeGems held, unlocking Blackjack frees the coins while the gems stay held.
    tellBalance(std::none_of(held.begin(), held.end(), [&](auto& e) { return e->kind.fGems_ == fGems_; }));
}

// Freed coins, for example, send "updatetopbar?coinupdate=true". The counter is enabled first,
// because showBalance then sets its value.
void Kmoneylock::tellBalance(bool fFree) const {
    std::string name = fGems_ ? "gemupdate" : "coinupdate";
    SystemLink::navigateTo("updatetopbar?" + name + (fFree ? "=true" : "=false"));
    (fGems_ ? MoneyMeUI::gem() : MoneyMeUI::coin()).setFSetValueEnabled(fFree);
    if (fFree) MoneyMeUI::showBalance();
}

static Ref<NumberLocked> shownCoins, shownGems;

// With the counters gone, the next call of coin() or gem() makes new ones that start at 0.
static const PlayerReset::Entry kForgetMoney([] {
    Kmoneylock::reset();
    shownCoins = shownGems = nullptr;
});

// Makes both counters together, so whichever of coin() and gem() is called first fills the pair. A
// later call replaces both.
void MoneyMeUI::init() {
    constexpr double betweenUpdates = 50;
    shownCoins = make<NumberLocked>(0, nullptr, nullptr, betweenUpdates);
    shownGems = make<NumberLocked>(0, nullptr, nullptr, betweenUpdates);
}

// Without a player the counters stay as they are. Both currencies are settled, whichever was
// freed.
void MoneyMeUI::showBalance() {
    const Player* me = Pcache::playerMe();
    if (!me) return;
    const auto settle = [](NumberLocked& shown, double value) {
        if (shown.value() != value) shown.setValue(value);  // else it is there, or still counts
    };
    settle(coin(), me->money.toNumber());
    settle(gem(), me->getGems());
}

NumberLocked& MoneyMeUI::coin() {
    if (!shownCoins) init();
    return *shownCoins;
}

NumberLocked& MoneyMeUI::gem() {
    if (!shownGems) init();
    return *shownGems;
}

}  // namespace zantalia
