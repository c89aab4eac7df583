#include "client/inventory/list/SpritePrice.h"

#include <stdexcept>

#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/StringUtils.h"
#include "client/inventory/list/LibAsset.h"
#include "client/model/Pcache.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

SpritePrice::SpritePrice(const Player* player, int dxWidth, int dyHeight, const Options& options) {
    auto background = addChild(ArtLibrary::create("Item_InteriorBG"));
    background->setWidth(dxWidth);
    background->setHeight(dyHeight);
    if (!options.item) return;

    auto level = LibAsset::createLevelIndicator(player, *options.item, dxWidth - 4);
    Layr::centerX(dxWidth / 2, level, this);
    level->setY(3);

    TextFormat format = Styles::textformatStore2ItemPriceAndLevel;
    if (options.fSmallText && !options.item->isInMarket() && options.price > 99999) {
        *format.size -= options.price > 9999999 ? 3 : 2;
    }
    const FString text =
        options.fForTrade ? FString(LS("store.item_display.for_trade")) : FS(StringUtils::formatInteger(options.price));
    auto label = TextHelper::buildDialogText(text, format, Colors::Cream);
    Layr::List row = {label};
    if (!options.fForTrade)
        row.insert(row.begin(), options.fGem ? LibAsset::createIconGem() : LibAsset::createIconCoin());
    Layr::listH(Layr::Center, dxWidth / 2, row, this);
    const int lower = options.item->hasMinimumLevelRequirement() ? 8 : 0;  // below the level
    Layr::alignY(Layr::Center, dyHeight / 2 + lower, row);
}

SpriteMarketIndicator::SpriteMarketIndicator(const Ref<Item>& item, int dyHeight) {
    constexpr int kWidth = 127, kCentre = kWidth / 2;
    DrawUtils::fillRoundRect(graphics(), 0, 0, kWidth, dyHeight, Colors::Ink, 7, 1);
    auto first = TextHelper::buildDialogText(LS("store.market.in_marketplace"), Styles::textformatDialogHeadingSmall,
                                             Colors::Cream);
    Layr::List second;
    if (item->marketpost->ksaletype == &Ksaletype::Marketplace) {
        second = {LibAsset::createIconCoin(),
                  TextHelper::buildDialogText(FS(StringUtils::formatInteger(item->marketpost->ccoinAskingPrice)),
                                              Styles::textformatStore2ItemPriceAndLevel, Colors::Cream)};
    } else if (item->marketpost->ksaletype == &Ksaletype::Trade) {
        second = {TextHelper::buildDialogText(LS("store.market.in_marketplace.for_trade"),
                                              Styles::textformatStore2ItemPriceAndLevel, Colors::Cream)};
    } else {
        throw std::logic_error("Uknown saletype");
    }

    Layr::List top = {first};
    const int owner = item->shopFields().m_OwnerID;
    if (owner == 0 || (Pcache::playerMe() && owner == Pcache::useridMe())) {
        auto cancel =
            make<SpriteButton>(Kbutton::CloseXMini(),
                               Btncontrol::Function(this, [this, item] { dispatchEvent(EventCancelMarket(item)); }));
        SpriteHelper::keepTaps(*cancel);
        top.push_back(4);
        top.push_back(cancel);
    }
    Layr::listH(Layr::Center, kCentre, top, this);
    Layr::alignY(Layr::Center, dyHeight / 2 - 10, top);
    Layr::listH(Layr::Center, kCentre, second, this);
    Layr::alignY(Layr::Center, dyHeight / 2 + 10, second);
}

}  // namespace zantalia
