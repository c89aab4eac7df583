#pragma once
#include <deque>

#include "client/catalog/CharmStars.h"
#include "client/model/Item.h"
#include "runtime/Callback.h"

namespace zantalia {

// What a charm is.
class DefTotem : public runtime::Shared {
public:
    explicit DefTotem(const Item& item)
        : itemid(item.getItemID()),
          name(item.getName()),
          picture(item.getInventoryImageURL()),
          fFood(item.type_ == Item::dbvalueTypeFood),
          fFoodBox(item.isAnyFoodBox()),
          gems(item.getBuyPriceGems()) {}
    int stars() const { return charmStars(gems, fFoodBox); }
    const int itemid;
    const std::string name, picture;
    const bool fFood;  // eaten by itself, if the player likes
    const bool fFoodBox;
    const int gems;  // what it costs tells how good it is, a box of food a little less
};

// A charm of the player. It brings luck for as long as it lasts, if he wears it.
class Totem : public runtime::Shared {
public:
    explicit Totem(const Item& item);
    double percentFull() const;  // 100 and more: nothing is left of it
    double timeLeft() const;     // in milliseconds; infinite for one that lasts for good
    bool fSpent() const { return percentFull() >= 100; }

    const Ref<DefTotem> def;
    const int rank;
    const int useridGiftedFrom;  // 0: no present
    bool fEquipped;

private:
    const double added_, lasts_;
};

using Totems = std::vector<Ref<Totem>>;

// The player's charms, as the server last named them.
class CacheTotemsOwned {
public:
    static const Totems& getMyTotemsFromCache();
    // Asks anew. Calls back with what there is, too, when no answer comes.
    static void getTotems(const runtime::Callback<void()>& onComplete);
    static void set(Totems totems);
};

// Charms that wait for a place; each of them once.
class Ondeck {
public:
    void add(const Ref<Totem>& totem);
    void remove(const Totem& totem);
    // The next one that can still be worn; those before it are dropped.
    Ref<Totem> getTotemToReequip();
    void clear() { waiting_.clear(); }
    bool fEmpty() const { return waiting_.empty(); }
    const std::deque<Ref<Totem>>& waiting() const { return waiting_; }

private:
    std::deque<Ref<Totem>> waiting_;
};

}  // namespace zantalia
