#pragma once
#include "client/garden/DialogSellCritter.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/RecordList.h"

namespace zantalia {

// Several critters sold in one go.
class DialogSellAll : public DialogBase2 {
public:
    DialogSellAll(const std::vector<Ref<Hatchling>>& critters, const DialogSellCritter::Sold& onSold);

private:
    struct Sale {
        Ref<Hatchling> critter;
        bool fChosen = true;
    };
    static Ref<runtime::DisplayObject> makeSale(const Sale& sale, const LazyimgDob& cell);
    std::vector<Ref<Hatchling>> chosen() const;
    void toggle(const Sale& sale);
    void show();

    std::vector<Sale> sales_;
    Ref<RecordList<Sale>> list_;
    Ref<LocaleTextField> total_;
};

}  // namespace zantalia
