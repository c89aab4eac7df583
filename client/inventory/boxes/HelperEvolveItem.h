#pragma once
#include "client/model/Item.h"
#include "client/protocol/Sreq.h"

namespace zantalia {

// What an item has become.
struct ParamsOpenCloseEvolvingBox {
    bool fSuccess = false;
    Ref<Item> itemOld = {}, itemNew = {};
    bool fDoneEvolving = false;  // it stays as it is
};
struct ParamsDoEvolveReplace {
    Ref<Item> itemChangeFrom, itemChangeTo;
};
// For gems; the new item's parent is the enchantment that did it.
struct ParamsDoEvolveChoice {
    Ref<Item> itemChangeFrom, itemChangeTo;
};

// Has the server turn things into others: magic boxes into what is inside, and that back into its box or on to its next
// form. It keeps its place among the player's things.
class HelperEvolveItem {
public:
    using Function = Callback<void(const ParamsOpenCloseEvolvingBox&)>;

    static void openEvolvingBox(const Ref<Item>& item, const Function& onDone);
    static void boxUpEvolvingItemToSell(const Ref<Item>& item, bool fForGems, const Function& onDone);
    // With a price in gems or without.
    static void changeInto(const Ref<Item>& item, int itemid, bool fForGems, const Function& onDone);
};

}  // namespace zantalia
