#include "client/garden/DialogSellAll.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/StringUtils.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/Styles.h"

namespace zantalia {

using namespace runtime;

Ref<DisplayObject> DialogSellAll::makeSale(const Sale& sale, const LazyimgDob& cell) {
    constexpr int kMargin = 8, kName = 36;
    auto row = make<Sprite>();
    DrawUtils::fillRect(row->graphics(), 0, 0, cell.dxWidth(), cell.dyHeight(), 0, 0);  // all of it can be tapped
    const auto put = [&](const Ref<DisplayObject>& thing, double x) {
        row->addChild(thing)->setPosition(x, (cell.dyHeight() - thing->height()) / 2);
    };
    const auto text = [](const FString& words) {
        return TextHelper::buildDialogText(words, Styles::textformatDialogText, Colors::Ink);
    };
    put(ArtLibrary::create(sale.fChosen ? "CheckBoxChecked_default" : "CheckBoxUnchecked_default"), kMargin);
    put(text(sale.critter->getName()), kName);
    const auto price = text(LS("condo.hatch.sell_price", sale.critter->getItem()->m_sellPrice));
    put(price, cell.dxWidth() - price->width() - kMargin);
    return row;
}

DialogSellAll::DialogSellAll(const std::vector<Ref<Hatchling>>& critters, const DialogSellCritter::Sold& onSold)
    : DialogBase2(
          360, 360, {make<Dlb>(LS("store.item_display.button.sell")), createDlbCancel()}, LS("condo.hatch.sellall")) {
    constexpr int kTotal = 24;
    layout();
    for (const Ref<Hatchling>& critter : critters) m_sales.push_back({critter});
    m_list = addChild(make<RecordList<Sale>>(
        dxWidthInner(), dyHeightInner() - kTotal,
        RecordList<Sale>::Rows{.height = 32, .make = &makeSale, .chosen = {this, &DialogSellAll::toggle}}));
    m_list->setPosition(xLeft(), yTop());
    m_total = addChild(TextHelper::buildDialogText(FS(" ")));
    m_total->setPosition(xLeft(), yBottom() - kTotal + 4);
    show();
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, [this, onSold] {
        if (const auto sold = chosen(); !sold.empty()) onSold(sold);
    });
}

std::vector<Ref<Hatchling>> DialogSellAll::chosen() const {
    std::vector<Ref<Hatchling>> all;
    for (const Sale& sale : m_sales) {
        if (sale.fChosen) all.push_back(sale.critter);
    }
    return all;
}

void DialogSellAll::toggle(const Sale& sale) {
    std::ranges::find(m_sales, sale.critter, &Sale::critter)->fChosen = !sale.fChosen;
    show();
}

void DialogSellAll::show() {
    m_list->show(m_sales);
    int sales = 0, costs = 0;
    for (const Ref<Hatchling>& critter : chosen()) {
        sales += critter->getItem()->m_sellPrice;
        costs += critter->getItem()->m_buyPriceCoins;
    }
    m_total->setText(
        LS("condo.hatch.selltotal", StringUtils::formatInteger(sales), StringUtils::formatInteger(sales - costs)));
}

}  // namespace zantalia
