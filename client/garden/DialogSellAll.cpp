#include "client/garden/DialogSellAll.h"

#include "client/assets/ArtLibrary.h"
#include "client/core/text/StringUtils.h"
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
    const auto price = text(LS("condo.hatch.sell_price", sale.critter->getItem()->sellPrice_));
    put(price, cell.dxWidth() - price->width() - kMargin);
    return row;
}

DialogSellAll::DialogSellAll(const std::vector<Ref<Hatchling>>& critters, const DialogSellCritter::Sold& onSold)
    : DialogBase2(
          360, 360, {make<Dlb>(LS("store.item_display.button.sell")), createDlbCancel()}, LS("condo.hatch.sellall")) {
    constexpr int kTotal = 24;
    layout();
    for (const Ref<Hatchling>& critter : critters) sales_.push_back({critter});
    list_ = addChild(make<RecordList<Sale>>(
        dxWidthInner(), dyHeightInner() - kTotal,
        RecordList<Sale>::Rows{.height = 32, .make = &makeSale, .chosen = {this, &DialogSellAll::toggle}}));
    list_->setPosition(xLeft(), yTop());
    total_ = addChild(TextHelper::buildDialogText(FS(" ")));
    total_->setPosition(xLeft(), yBottom() - kTotal + 4);
    show();
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, [this, onSold] {
        if (const auto sold = chosen(); !sold.empty()) onSold(sold);
    });
}

std::vector<Ref<Hatchling>> DialogSellAll::chosen() const {
    std::vector<Ref<Hatchling>> all;
    for (const Sale& sale : sales_) {
        if (sale.fChosen) all.push_back(sale.critter);
    }
    return all;
}

void DialogSellAll::toggle(const Sale& sale) {
    std::ranges::find(sales_, sale.critter, &Sale::critter)->fChosen = !sale.fChosen;
    show();
}

void DialogSellAll::show() {
    list_->show(sales_);
    int sales = 0, costs = 0;
    for (const Ref<Hatchling>& critter : chosen()) {
        sales += critter->getItem()->sellPrice_;
        costs += critter->getItem()->buyPriceCoins_;
    }
    total_->setText(
        LS("condo.hatch.selltotal", StringUtils::formatInteger(sales), StringUtils::formatInteger(sales - costs)));
}

}  // namespace zantalia
