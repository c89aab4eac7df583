#pragma once
#include "client/inventory/boxes/HelperEvolveItem.h"
#include "client/model/CacheEvolveItems.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

// A thing that changes, large, and what it can become.
class DialogDoItemEvolve : public DialogBase2 {
public:
    using Replaced = runtime::Callback<void(const ParamsDoEvolveReplace&)>;
    using Chosen = runtime::Callback<void(const ParamsDoEvolveChoice&)>;
    DialogDoItemEvolve(Ref<Item> item, Replaced onReplace, Chosen onChoice);

private:
    void showChoices(ParamsGetEvolveChoice* params);
    Ref<runtime::Sprite> makeChoice(const Evoform& form);
    void choose(int itemid, int gems);
    void change(int itemid, bool fForGems);

    Ref<Item> item_;
    Replaced replaced_;
    Chosen chosen_;
};

}  // namespace zantalia
