#pragma once
#include <optional>

#include "client/catalog/CharmAutoEquip.h"
#include "client/catalog/Totem.h"
#include "client/core/time/Delayer.h"
#include "client/protocol/Sreq.h"
#include "runtime/EventDispatcher.h"

namespace zantalia {

class SreqCharmAutoEquip : public SreqFor<SretvalOf<CharmAutoEquip>> {
public:
    explicit SreqCharmAutoEquip(const CharmAutoEquip& wish);
};

// The charms (totems) that the player wears in the sister world, four at most, the newest first. It decides which one
// makes room for another, brings that one back later, and tells the server after every change. Raises "change".
class Eqtotem : public runtime::EventDispatcher {
public:
    static constexpr int ctotemMax = kCharmsWorn;
    static Eqtotem& instance();

    int ctotemEquipped() const { return int(equipped_.size()); }
    const Totems& rgtotem() const { return equipped_; }

    void start();
    void reset();
    // Once the player has come, and whenever he has bought one.
    void updateTotemsFromServer(const runtime::Callback<void()>& onComplete = nullptr);
    void equip(const Ref<Totem>& totem) { equip(totem, false); }
    void unequip(const Ref<Totem>& totem, bool fReequipDisplacedTotem = true);
    void wear(int rank, bool fOn);  // one of his things
    Totems unequipAll();            // those that he wore
    // Food takes the places that are free.
    void doAutoEquipTotems();
    bool hasBurnedOutTotemEquipped() const;
    bool isFull() const;  // and none of them is spent
    bool wouldBringLuck(const Item& item) const;
    Ref<Totem> maxRatingEquipped() const;

    bool fAutoEquipInfoInitialized() const { return autoEquip_.has_value(); }
    void updateAutoEquipInfoFromServer(const runtime::Callback<void()>& onComplete = nullptr);
    void sendAutoEquipInfoToServer();
    void clearDoNotAutoEquipList();

private:
    // Several changes, told at once.
    class Together;
    void equip(const Ref<Totem>& totem, bool fToTheBottom);
    void pushOut(const Totem& by);
    void remove(const Totem& totem);
    void rebuildWaiting();
    void waitForEnd();
    void replaceSpent();
    void getTotems(const runtime::Callback<void()>& onComplete);
    void send();
    void onFoodSetting();
    void onLost(const std::string& type);

    Totems equipped_;
    Ondeck waiting_;
    Ref<Cancellable> nextEnd_;
    std::optional<CharmAutoEquip> autoEquip_;
    int together_ = 0;
    bool fStarted_ = false, fLost_ = false, fPending_ = false, fListening_ = false;
};

}  // namespace zantalia
