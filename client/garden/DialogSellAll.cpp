#include "client/garden/DialogSellAll.h"

#include "client/ui/DrawUtils.h"
#include "client/ui/ScrollableTabPane.h"
#include "client/ui/SpriteRadio.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kSalesHeight = 200, kPricesRight = 280, kNameWidth = 160, kListMargins = 8;

DialogSellAll::Parts DialogSellAll::build(const std::vector<Ref<Hatchling>>& critters) {
    Parts parts;
    parts.list = make<ScrollableTabPane>(
        kWidthInside, kSalesHeight, ScrollableTabPane::Options{.fScroll = true, .topMargin = 4, .bottomMargin = 4});
    double y = 0;
    for (const Ref<Hatchling>& critter : critters) {
        auto box = make<SpriteCheckbox>(critter->getName(), true);
        box->setPosition(4, y);
        auto price = TextHelper::buildDialogText(LS("condo.hatch.sell_price", critter->getItem()->m_sellPrice));
        price->setPosition(kPricesRight - price->width(), y);
        parts.list->insert(box);
        parts.list->insert(price);
        parts.boxes.push_back(box);
        y += std::max(box->height(), price->height()) + 4;
    }
    parts.list->updateScrollBar(int(y) + kListMargins);
    parts.total = TextHelper::buildDialogText(FS(" "));
    parts.sell = make<Dlb>(LS("store.item_display.button.sell"));
    return parts;
}

DialogSellAll::DialogSellAll(std::vector<Ref<Hatchling>> critters, DialogSellCritter::Sold onSold)
    : DialogSellAll(critters, std::move(onSold), build(critters)) {}

DialogSellAll::DialogSellAll(std::vector<Ref<Hatchling>> critters, DialogSellCritter::Sold onSold, const Parts& parts)
    : DialogMessageBox(LS("condo.hatch.sellall"),
                       DialogRows{Ref<DisplayObject>(parts.list), 8, Ref<DisplayObject>(parts.total)},
                       Dlbs{parts.sell, createDlbCancel()}, kWidth),
      m_critters(std::move(critters)),
      m_parts(parts) {
    for (const Ref<SpriteCheckbox>& box : m_parts.boxes) {
        box->listen(SpriteCheckbox::CHECK_STATE_CHANGED, this, &DialogSellAll::updateTotal);
    }
    const auto sell = [this, onSold = std::move(onSold)](EventDlbClick&) {
        const auto sold = chosen();
        if (!sold.empty()) onSold(sold);
    };
    m_parts.sell->listen(EventDlbClick::DLB_CLICK, this, sell);
    updateTotal();
}

std::vector<Ref<Hatchling>> DialogSellAll::chosen() const {
    std::vector<Ref<Hatchling>> all;
    for (std::size_t i = 0; i < m_critters.size(); ++i) {
        if (m_parts.boxes[i]->fChecked()) all.push_back(m_critters[i]);
    }
    return all;
}

void DialogSellAll::updateTotal() {
    int sales = 0, costs = 0;
    for (const Ref<Hatchling>& critter : chosen()) {
        sales += critter->getItem()->m_sellPrice;
        costs += critter->getItem()->m_buyPriceCoins;
    }
    m_parts.total->setText(LS("condo.hatch.selltotal", sales, sales - costs));
}

}  // namespace zantalia
