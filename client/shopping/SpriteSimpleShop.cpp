#include "client/shopping/SpriteSimpleShop.h"

#include "client/model/Kcurrency.h"
#include "client/model/Mcache.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/SpriteMoney.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

SpriteSimpleShop::SpriteSimpleShop(int width, int height, int duCell)
    : duCell_(duCell),
      list_(addChild(make<SpriteListboxLazy>(
          width, height,
          SpriteListboxLazy::Options{
              .crocoGrid = std::max(1, width / duCell), .fSupportSelection = false, .alphaBackground = 0}))) {
    list_->setFAutoShowScrollbar(true);
}

void SpriteSimpleShop::showItemIds(const std::vector<int>& rgitemid, const Callback<void()>& onShown) {
    const auto onItems = [this, onShown](ParamsGetItemInfo* params) {
        if (!params) return;
        list_->removeAll();
        cells_.clear();
        selected_ = -1;
        for (const Ref<Item>& item : params->rgitem) {
            if (!item) continue;
            const int index = int(cells_.size());
            auto image = make<LazyimgDob>(item->getItemID(), duCell_, duCell_, [this, index](LazyimgDob&) {
                return build(*cells_[index].item, index == selected_);
            });
            image->listen(Lazyimg::MOUSE_CLICK, this, [this, index] {
                select(index);
                dispatchEvent(Event(SELECTION));
            });
            cells_.push_back({item, image});
        }
        for (const Cell& cell : cells_) list_->add(cell.image);
        onShown();
    };
    Mcache::getItemInfo(rgitemid, {this, onItems});
}

Ref<Sprite> SpriteSimpleShop::build(const Item& item, bool fSelected) const {
    constexpr int kGap = 3, kMargin = 8, kLargest = 46;
    auto cell = make<Sprite>();
    cell->setName("item." + std::to_string(item.getItemID()));
    const int size = duCell_ - 2 * kGap;
    DrawUtils::fillRoundRect(cell->graphics(), kGap, kGap, size, size, Colors::Paper, 14, 1);
    DrawUtils::drawRoundRect(cell->graphics(), kGap, kGap, size, size, fSelected ? Colors::Coral : Colors::PaperEdge,
                             14, 1, fSelected ? 4 : 1);
    constexpr double kSmallest = 0.75;  // part of its size; whatever is longer takes two lines
    TextFormat letters = TextHelper::setFormat(11, Klocalefont::BOLD, Colors::Ink);
    auto name = TextHelper::buildDialogText(item.getName(), letters);
    if (size - 6 < kSmallest * name->width()) {
        letters.size = kSmallest * *letters.size;
        name = TextHelper::buildCenteredLabel(letters, item.getName(), size - 6);
    }
    TextHelper::scaleToSize(*name, size - 6);
    Layr::centerX(duCell_ / 2, name, cell.get());
    auto price = make<SpriteMoney>(item.getBuyPriceGems(), Kcurrency::Gem, 13, Colors::Ink, true);
    Layr::centerX(duCell_ / 2, price, cell.get());
    // From below: the picture gets what larger letters leave.
    price->setY(duCell_ - kMargin - price->height());
    name->setY(price->y() - name->height() + 1);
    const int picture = std::min(kLargest, int(name->y()) - kMargin);
    cell->addChild(make<SpriteLoader>(picture, picture, item.getInventoryImageURL()))
        ->setPosition((duCell_ - picture) / 2, kMargin);
    return cell;
}

void SpriteSimpleShop::setItemidSelected(int itemid) {
    for (int i = 0; i < int(cells_.size()); ++i) {
        if (cells_[i].item->getItemID() == itemid) select(i);
    }
}

void SpriteSimpleShop::select(int index) {
    const int before = std::exchange(selected_, index);
    if (before >= 0) cells_[before].image->refreshImage();
    cells_[index].image->refreshImage();
}

}  // namespace zantalia
