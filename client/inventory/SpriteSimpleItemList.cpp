#include "client/inventory/SpriteSimpleItemList.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

SpriteSimpleItemList::SpriteSimpleItemList(int width, int height, bool fClickable, std::uint32_t colorBackground,
                                           int alphaBackground)
    : width_(width),
      fClickable_(fClickable),
      list_(addChild(
          make<SpriteListbox>(width, height,
                              ScrollableTabPane::Options{.topMargin = 0,
                                                         .bottomMargin = 0,
                                                         .color = colorBackground,
                                                         .alpha = double(alphaBackground),
                                                         .dobScrollGutter = ArtLibrary::create("Scroll_Gutter")}))) {
    list_->setAutoHideScrollBar(true);
}

void SpriteSimpleItemList::showItems(const Item::List& rgitem) {
    list_->removeAllItems();
    for (const Ref<Item>& item : rgitem) list_->addItem(makeCell(item));
}

Ref<DisplayObject> SpriteSimpleItemList::makeCell(const Ref<Item>& item) {
    constexpr double kHighlight = 0.25;
    const double kForFinger = Plat::current().fSupportsTouchInput() ? 5 : 0, kTop = 2 + kForFinger,
                 kBelow = 3 + kForFinger;
    auto cell = make<Sprite>();
    cell->setName(item->getName());
    auto text = TextHelper::buildWrappedText(TextHelper::setFormat(13, "FFF_LT55", Colors::Cream), FS(item->getName()),
                                             width_ - 8);
    text->setPosition(4, kTop);
    const double height = kTop + text->height() + kBelow;
    auto over = cell->addChild(make<Sprite>());
    DrawUtils::fillRect(over->graphics(), 0, 0, width_, height, Colors::Black, 1);
    over->setAlpha(0);
    cell->addChild(text);
    cell->setMouseChildren(false);
    if (!fClickable_) return cell;
    cell->setButtonMode(true);
    cell->listen("rollOver", cell, [over = over.get()] { over->setAlpha(kHighlight); });
    cell->listen("rollOut", cell, [over = over.get()] { over->setAlpha(0); });
    cell->listen("click", this, [this, item] { dispatchEvent(EventClickItem(item)); });
    return cell;
}

}  // namespace zantalia
