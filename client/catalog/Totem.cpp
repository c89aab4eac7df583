/*
 * Keeps the player's charms and works out how much of each is used up. getTotems() asks the
 * inventory and replaces the cached list in one go, from the items that are charms. Ondeck is a
 * queue beside it, in which rank tells one charm from another.
 */
#include "client/catalog/Totem.h"

#include "client/boot/Interface.h"
#include "client/model/CacheInventory.h"
#include "client/model/CacheSystemInfo.h"

namespace zantalia {

using runtime::make;

Totem::Totem(const Item& item)
    : def(make<DefTotem>(item)),
      rank(item.getRank()),
      useridGiftedFrom(item.giftedFrom_),
      fEquipped(item.isWorn()),
      added_(item.getAdded()),
      lasts_(item.getDurationInSeconds() * 1000.0) {}

// A charm that lasts an hour and was added 15 minutes ago gives 25. The result is not capped at
// 100, and a start in the future counts as 0.
double Totem::percentFull() const {
    if (lasts_ <= 0 || !std::isfinite(added_)) return 0;
    return std::max(0.0, (double(CacheSystemInfo::now()) - added_) / lasts_ * 100);
}

double Totem::timeLeft() const {
    // True for a charm without an end. For others the result turns negative once their time is
    // over.
    const bool fLasts = lasts_ <= 0 || !std::isfinite(added_);
    return fLasts ? std::numeric_limits<double>::infinity() : added_ + lasts_ - double(CacheSystemInfo::now());
}

// --- what the player has ---

static Totems& ownTotems() {
    static Totems& totems = *new Totems;
    return totems;
}

const Totems& CacheTotemsOwned::getMyTotemsFromCache() { return ownTotems(); }

void CacheTotemsOwned::set(Totems totems) { ownTotems() = std::move(totems); }

void CacheTotemsOwned::getTotems(const runtime::Callback<void()>& onComplete) {
    static const auto& cache = *new Ref<CacheInventory>(make<CacheInventory>());
    cache->requestInventory(
        Kinventory::Personal, false, Interface::userID(),
        {cache, [onComplete](ParamsInventory* params) {
             // Without an answer the old list stays, and the caller still hears back.
             if (params) {
                 Totems totems;
                 for (const Ref<Item>& item : params->rgitem->items()) {
                     if (item->isTotem()) totems.push_back(make<Totem>(*item));
                 }
                 set(std::move(totems));
             }
             onComplete();
         }});
}

// --- who waits ---

void Ondeck::add(const Ref<Totem>& totem) {
    // A charm that already waits moves to the end of the queue.
    remove(*totem);
    waiting_.push_back(totem);
}

void Ondeck::remove(const Totem& totem) {
    std::erase_if(waiting_, [&](const Ref<Totem>& other) { return other->rank == totem.rank; });
}

Ref<Totem> Ondeck::getTotemToReequip() {
    while (!waiting_.empty()) {
        const Ref<Totem> next = waiting_.front();
        waiting_.pop_front();
        if (!next->fEquipped && !next->fSpent()) return next;
    }
    return nullptr;
}

}  // namespace zantalia
