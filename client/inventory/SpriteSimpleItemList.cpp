#include "client/inventory/SpriteSimpleItemList.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

SpriteSimpleItemList::SpriteSimpleItemList(int width, int height, bool fClickable, std::uint32_t colorBackground,
                                           int alphaBackground)
    : fClickable_(fClickable) {
    using Items = RecordList<Ref<Item>>;
    const auto makeRow = [this](const Ref<Item>& item, const LazyimgDob& cell) {
        return makeCell(item, cell.dxWidth());
    };
    list_ = addChild(make<Items>(
        width, height, Items::Rows{.height = 0, .make = makeRow},
        Items::Options{.fSupportSelection = false,
                       .colorBackground = colorBackground,
                       .alphaBackground = double(alphaBackground),
                       .dobScrollGutter = ArtLibrary::create("Scroll_Gutter")}));
}

Ref<DisplayObject> SpriteSimpleItemList::makeCell(const Ref<Item>& item, int width) {
    constexpr double kHighlight = 0.25;
    const double kForFinger = Plat::current().fSupportsTouchInput() ? 5 : 0, kTop = 2 + kForFinger,
                 kBelow = 3 + kForFinger;
    auto cell = make<Sprite>();
    cell->setName(item->getName());
    auto text = TextHelper::buildWrappedText(
        TextHelper::setFormat(13, Klocalefont::NORMAL, Colors::Cream), FS(item->getName()), width - 8);
    text->setPosition(4, kTop);
    const double height = kTop + text->height() + kBelow;
    auto over = cell->addChild(make<Sprite>());
    DrawUtils::fillRect(over->graphics(), 0, 0, width, height, Colors::Black, 1);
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
