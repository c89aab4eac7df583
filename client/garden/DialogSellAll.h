#pragma once
#include "client/garden/DialogSellCritter.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

class ScrollableTabPane;
class SpriteCheckbox;

// Several critters sold in one go.
class DialogSellAll : public DialogMessageBox {
public:
    static constexpr int kWidth = 332, kWidthInside = 300;

    DialogSellAll(std::vector<Ref<Hatchling>> critters, DialogSellCritter::Sold onSold);

private:
    struct Parts {
        std::vector<Ref<SpriteCheckbox>> boxes;
        Ref<ScrollableTabPane> list;
        Ref<LocaleTextField> total;
        Ref<Dlb> sell;
    };
    DialogSellAll(std::vector<Ref<Hatchling>> critters, DialogSellCritter::Sold onSold, const Parts& parts);
    static Parts build(const std::vector<Ref<Hatchling>>& critters);
    std::vector<Ref<Hatchling>> chosen() const;
    void updateTotal();

    std::vector<Ref<Hatchling>> m_critters;
    Parts m_parts;
};

}  // namespace zantalia
