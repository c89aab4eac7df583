/*
 * Draws the two things that can stand at the right of an item's line: a price column and the mark
 * of an item that is in the market. SpritePrice stacks up to three rows on a plate, the required
 * level, the old price struck out and the price or words from makePrice(), and shrinks what is too
 * wide. SpriteMarketIndicator shows the asking price or that the item is for trade. It raises
 * EventCancelMarket when its cross is clicked.
 */
#include "client/inventory/list/SpritePrice.h"

#include <algorithm>
#include <stdexcept>

#include "client/assets/ArtLibrary.h"
#include "client/core/text/StringUtils.h"
#include "client/inventory/list/LibAsset.h"
#include "client/model/Pcache.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "runtime/Meant.h"

namespace zantalia {

using namespace runtime;

static Ref<Sprite> makeStruckOut(int price) {
    auto before = make<Sprite>();
    auto label = TextHelper::addDialogText(
        *before, FS(StringUtils::formatInteger(price)), 0, 0, Styles::textformatDialogTextSmall, Colors::Cream);
    setMeant(*label, Meant::Outside);
    DrawUtils::fillRect(before->graphics(), 0, label->height() / 2, label->width(), 1, Colors::LilacLight);
    return before;
}

static Ref<Sprite> makePrice(const SpritePrice::Options& options, int width) {
    auto price = make<Sprite>();
    TextFormat format = Styles::textformatStore2ItemPriceAndLevel;
    // Up to 99999 the size stays, from 100000 it is 2 smaller and from 10000000 it is 3 smaller.
    // The item is read without a test, so makePrice() must not be called without one; the
    // constructor returns earlier in that case.
    if (options.fSmallText && !options.item->isInMarket() && options.price > 99999) {
        *format.size -= options.price > 9999999 ? 3 : 2;
    }
    if (options.stkeyWords) {
        format.color = Colors::Cream;
        price->addChild(TextHelper::buildCenteredLabel(format, LS(options.stkeyWords), width));
        return price;
    }
    const Ref<DisplayObject> icon = options.fGem ? LibAsset::createIconGem() : LibAsset::createIconCoin();
    const Ref<DisplayObject> number =
        TextHelper::buildDialogText(FS(StringUtils::formatInteger(options.price)), format, Colors::Cream);
    // Of icon and number, the number has to be read.
    if (icon->width() + number->width() > width) icon->setScale(0.6 * icon->scaleX());
    const Layr::List row = {icon, number};
    Layr::listH(Layr::Left, 0, row, price.get());
    Layr::alignY(Layr::Center, 10, row);
    // If the smaller icon wasn't enough, the whole row shrinks: 72.5 in a width of 58 gives a
    // scale of 0.8.
    if (price->width() > width) price->setScale(width / price->width());
    return price;
}

SpritePrice::SpritePrice(const Player* player, int width, int height, const Options& options) {
    auto background = addChild(ArtLibrary::create("Item_InteriorBG"));
    background->setWidth(width);
    background->setHeight(height);
    // The blank plate keeps the place of a column that has no price.
    if (!options.item) return;

    Layr::List rows;
    if (options.item->hasMinimumLevelRequirement()) {
        rows = {LibAsset::createLevelIndicator(player, *options.item, width - 4), 2};
    }
    constexpr int kRoomForThree = 60;
    const Ref<Sprite> price = makePrice(options, width - 4);
    // A level row and the price fill a low column, so the old price gives way to them below a
    // height of 60.
    if (options.before && (rows.empty() || height >= kRoomForThree)) {
        const Ref<Sprite> before = makeStruckOut(options.before);
        // It never gets a larger scale than the price below it, and shrinks further if it is still
        // too wide.
        before->setScale(std::min(price->scaleX(), (width - 4) / before->width()));
        rows.insert(rows.end(), {before, 1});
    }
    rows.push_back(price);
    Layr::listV(Layr::Center, height / 2, rows, this);
    Layr::centerX(width / 2, rows);
}

SpriteMarketIndicator::SpriteMarketIndicator(const Ref<Item>& item, int height) {
    constexpr int kNarrowest = 127, kMargin = 5;
    auto first = TextHelper::buildDialogText(
        LS("store.market.in_marketplace"), Styles::textformatDialogHeadingSmall, Colors::Cream);
    Layr::List second;
    // The item must have a market post here. A sale type other than these two is a mistake in the
    // program and throws.
    if (item->marketpost->ksaletype == &Ksaletype::Marketplace) {
        second = {LibAsset::createIconCoin(),
                  TextHelper::buildDialogText(FS(StringUtils::formatInteger(item->marketpost->ccoinAskingPrice)),
                                              Styles::textformatStore2ItemPriceAndLevel, Colors::Cream)};
    } else if (item->marketpost->ksaletype == &Ksaletype::Trade) {
        second = {TextHelper::buildDialogText(
            LS("store.market.in_marketplace.for_trade"), Styles::textformatStore2ItemPriceAndLevel, Colors::Cream)};
    } else {
        throw std::logic_error("Uknown saletype");
    }

    Layr::List top = {first};
    const int owner = item->shopFields().ownerID_;
    // An owner of 0 counts as the player's own item; for any other owner the player must be known
    // and be the same user.
    if (owner == 0 || (Pcache::playerMe() && owner == Pcache::useridMe())) {
        auto cancel = make<SpriteButton>(
            Kbutton::CloseXMini(),
            Btncontrol::Function(this, [this, item] { dispatchEvent(EventCancelMarket(item)); }));
        SpriteHelper::keepTaps(*cancel);
        top.push_back(4);
        top.push_back(cancel);
    }
    // The plate is measured by the top row alone, so the second row has no say in its width.
    const int width = std::max(kNarrowest, Layr::dxRglayp(top) + 2 * kMargin);  // words are larger on phones
    DrawUtils::fillRoundRect(graphics(), 0, 0, width, height, Colors::Ink, 7, 1);
    Layr::listH(Layr::Center, width / 2, top, this);
    Layr::alignY(Layr::Center, height / 2 - 10, top);
    Layr::listH(Layr::Center, width / 2, second, this);
    Layr::alignY(Layr::Center, height / 2 + 10, second);
}

}  // namespace zantalia
