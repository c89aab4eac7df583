/*
 * Lays out one line of an item list: background, name area with signs and notes, and at the right
 * prices, a sell button, a delete cross or a market mark. The constructor works from right to
 * left: addRightSide() moves right_ inwards for what it places, and addNameArea() fills what
 * remains between the picture and right_. Prices come from makeCoinColumn() and makeGemColumn(),
 * where null means no column and a SpritePrice without an item is a blank one. The picture is put
 * in separately through showIcon(), and clicks on the buttons leave the line as events.
 */
#include "client/inventory/list/SpriteItemLine.h"

#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/catalog/SpriteCharmStars.h"
#include "client/inventory/list/LibAsset.h"
#include "client/inventory/list/SpriteItem.h"
#include "client/inventory/list/SpriteItemIcon.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/Mys.h"
#include "client/model/Player.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

static constexpr int kLineMargin = 2, kColumnGap = 2, kWideColumn = 126;

bool ItemCellContent::fTwoPriceColumns(const Ref<Item>& item) const {
    if (!sty.fCombineItems) return false;
    // With single column pricing a second column is needed just for an item that has both a coin
    // look and a gem look; otherwise a list that combines items gives each line two.
    return !sty.fSingleColumnPricing || (looks.itemCoin(item) && looks.itemGem(item));
}

// By a store, a player, or a shop that opens when it likes.
bool ItemCellContent::fSold(const Ref<Item>& item) {
    return item->isForSale() || item->isInMarket() || item->isSpecial_ || item->shopFields().mys;
}

// --- when it can be had ---

namespace {

struct Availability {
    FString text;
    std::uint32_t color;
};
constexpr std::uint32_t kOver = Colors::Ink, kHurry = Colors::RoseDark, kCalm = Colors::VioletDeep;

// "…one_minute", "…more_minute" or "…hours".
FString minutesOf(const std::string& key, int minutes) {
    if (minutes == 1) return LS(key + ".one_minute");
    // Hours are whole and rounded down: 119 stays "119 minutes", 120 becomes 2 hours, and so does
    // 179.
    return minutes < 120 ? LS(key + ".more_minute", minutes) : LS(key + ".hours", minutes / 60);
}

std::optional<Availability> availabilityOf(const Mys& mys) {
    switch (mys.kmys) {
        case Kmys::SoldOut:
            return Availability{LS("store.item_availability.sold_out"), kOver};
        case Kmys::TooLate:
            return Availability{LS("store.item_availability.too_late"), kOver};
        case Kmys::ForSale:
            // An offer without an end needs no plate; one with fewer than 10 minutes left gets the
            // hurry colour.
            if (mys.dminute == Mys::kAlways) return std::nullopt;
            return Availability{
                minutesOf("store.item_availability.time_remaining", mys.dminute), mys.dminute < 10 ? kHurry : kCalm};
        case Kmys::ComingSoon:
            break;
    }
    // ComingSoon arrives here, and dminute then counts the minutes until the offer opens.
    return Availability{minutesOf("store.item_availability.available", mys.dminute), kOver};
}

std::optional<Availability> availabilityOf(Item& item, const StyListboxItems& sty) {
    const Ref<Mys>& mys = item.shopFields().mys;
    // The first case that applies wins: the state of a mystery offer, then the limited sale, then
    // the store's discount. A limited item therefore doesn't show its discount here, except in the
    // marketplace, where the middle case is skipped.
    if (sty.fMysteryMart && mys) return availabilityOf(*mys);
    if (item.isLimited() && !sty.fMarketplace) {  // players trade it whenever they like
        if (!item.endSaleDate_) return Availability{LS("store.item_availability.limited_time"), kHurry};
        const Ref<SystemInfo>& info = CacheSystemInfo::systeminfo();
        // Without system info there is no current date to compare with, and the end date is shown
        // anyway.
        if (info && Time::compareDays(info->dateCurrentTime(), *item.endSaleDate_) > 0) return std::nullopt;
        return Availability{LS("store.item_availability.date", Time::formatDate(item.endSaleDate_)), kOver};
    }
    const double pct = sty.kpriceToShow == Kprice::Buy ? item.getPctSaleDiscount() : 0;  // of the store
    if (pct <= 0) return std::nullopt;
    // Rounded rather than cut, because a fraction such as 0.29 times 100 comes out just below 29
    // in floating point and would read as 28.
    return Availability{LS("store.item_discount", int(std::lround(pct * 100))), kHurry};
}

// White on a plate of its colour.
Ref<Sprite> makePlate(const Availability& availability) {
    auto plate = make<Sprite>();
    auto label = TextHelper::buildDialogText(availability.text, Styles::textformatTimeDurationText, Colors::Cream);
    DrawUtils::fillRoundRect(plate->graphics(), 0, 0, label->width() + 8, label->height(), availability.color, 5);
    label->setX(4);
    plate->addChild(label);
    return plate;
}

}  // namespace

// --- the line ---

SpriteItemLine::SpriteItemLine(const ItemCellContent& content, const Ref<Item>& item)
    : item_(item),
      metrics_(Itemmetrics::of(*content.looks.rgitem.front(), content.sty.fSmallPictures)),
      height_(metrics_.dyLineItemHeight),
      width_(content.width),
      right_(width_ - kLineMargin) {
    auto background = addChild(ArtLibrary::create(item->isLimited() ? "item_BG_gold" : "item_BG"));
    background->setWidth(width_);
    background->setHeight(height_);
    // The right side has to come first: it settles right_, from which the name area takes its
    // width. The height was measured from the first look, not from the item shown, so it doesn't
    // depend on which look is chosen.
    addRightSide(content);
    addNameArea(content);
}

void SpriteItemLine::showIcon(const Ref<SpriteItemIcon>& icon) {
    if (icon_) icon_->removeFromParent();
    icon_ = icon;
    // Centred in the strip left of the name, and one pixel above the middle of the line.
    icon->setPosition((metrics_.xLabelName - metrics_.dxdyMainIcon) / 2, (height_ - metrics_.dxdyMainIcon) / 2 - 1);
    addChild(icon);
}

void SpriteItemLine::addRightSide(const ItemCellContent& content) {
    // In the marketplace itself a posted item shows its price like the others; elsewhere the mark
    // takes the place of prices, cross and sell button.
    fInMarket_ = !content.sty.fMarketplace && item_->isInMarket();
    if (fInMarket_) {
        auto mark = addChild(make<SpriteMarketIndicator>(item_, height_ - 6));
        // The mark is a child, so its event is raised again as a copy from the line, where the
        // cell can listen for it.
        mark->listen(EventCancelMarket::CANCEL, this, [this](Event& e) { dispatchEvent(*e.clone()); });
        right_ -= int(mark->width());
        mark->setPosition(right_, kLineMargin);
    } else if (content.sty.kpriceToShow != Kprice::None) {
        addPrices(content);
    }
}

int SpriteItemLine::columnWidth(const ItemCellContent& content) const {
    if (content.sty.fMarketplace) return kWideColumn;
    const bool fLarge = TextHelper::isOnPhone() && content.sty.kpriceToShow == Kprice::Buy;
    // Digits beyond those that fit: a price of 1234567 has 7, which is 2 too many, so the column
    // is 62 + 2 * 8 = 78 wide. In the large phone layout it is 3 too many, giving 62 + 3 * 22 =
    // 128. An item with a gem look keeps the plain width.
    const int more = int(std::to_string(item_->getBuyPriceCoins()).size()) - (fLarge ? 4 : 5);
    if (more <= 0 || content.looks.itemGem(item_)) return dxSingleColumnWidth;
    return dxSingleColumnWidth + (fLarge ? 22 : 8) * more;
}

// What one pays for it, and above that, struck out, what it costs at other times.
SpritePrice::Options SpriteItemLine::priceOf(const ItemCellContent& content, const Ref<Item>& item) {
    const Kprice kprice = content.sty.kpriceToShow;
    const int full = item->getPrice(kprice);
    if (kprice != Kprice::Buy) return {.price = full, .item = item};
    // The larger of the two discounts counts, not their sum, and the cut is rounded down. With 199
    // and 0.25 the cut is 49, the price 150 and 199 is struck out. If the cut comes to 0, before
    // stays 0 and nothing is struck out.
    const int price = full - int(full * std::max(content.sty.pctDiscount, item->getPctSaleDiscount()));
    return {.price = price, .before = price < full ? full : 0, .item = item};
}

Ref<DisplayObject> SpriteItemLine::makeCoinColumn(const ItemCellContent& content, int dxColumn) const {
    const Kprice kprice = content.sty.kpriceToShow;
    const Player* player = content.player.get();
    const auto column = [&](const SpritePrice::Options& options) {
        return make<SpritePrice>(player, dxColumn, height_ - 6, options);
    };
    // The order of the cases matters: words for trade or for an unsold item come before any
    // number. Posts are compared by the address of their sale type.
    const bool fTrade = item_->isInMarket() && item_->marketpost->ksaletype == &Ksaletype::Trade;
    if (content.sty.fMarketplace && fTrade && kprice == Kprice::Buy) {
        return column({.item = item_, .stkeyWords = "store.item_display.for_trade"});
    }
    if (kprice == Kprice::Buy && !content.fSold(item_)) {
        return column({.item = item_, .stkeyWords = "store.item_display.not_for_sale"});
    }
    const bool fCrew = player && player->isCrew();
    if (kprice == Kprice::Sellback && (fCrew || item_->getPrice(kprice) <= 0)) return nullptr;  // nothing comes back
    if (kprice == Kprice::Sellback || fMarketPrice(kprice)) return column(priceOf(content, item_));
    // In a single column a gem item leaves the place to makeGemColumn().
    if (!content.fTwoPriceColumns(item_) && item_->isGems()) return nullptr;
    const Ref<Item> coin = content.looks.itemCoin(item_);
    // No coin look, but the column is kept as a blank plate so that the gem price stays in the
    // second one.
    if (!coin) return column({});
    SpritePrice::Options options = priceOf(content, coin);
    options.fSmallText = true;
    return column(options);
}

Ref<DisplayObject> SpriteItemLine::makeGemColumn(const ItemCellContent& content) const {
    const Kprice kprice = content.sty.kpriceToShow;
    const Ref<Item> gem = content.looks.itemGem(item_);
    const bool fSold = kprice != Kprice::Buy || content.fSold(item_);
    if (content.sty.fMarketplace || kprice == Kprice::Sellback || !fSold ||
        (!gem && !content.fTwoPriceColumns(item_))) {
        return nullptr;
    }
    SpritePrice::Options options;
    // A missing or free gem look leaves options without an item, which makes SpritePrice draw a
    // blank plate.
    if (gem && gem->getPrice(kprice) > 0) options = priceOf(content, gem);
    options.fGem = true;
    return make<SpritePrice>(content.player.get(), dxSingleColumnWidth, height_ - 6, options);
}

Ref<DisplayObject> SpriteItemLine::makeSellButton(const Player* player) {
    const bool fCrew = player && player->isCrew();
    const FString label = LS(fCrew ? "store.item_display.button.sell_crew" : "store.item_display.button.sell");
    // A clone, since the text format is changed below and the skin may serve other buttons.
    const auto skin = Kbutton::SmallLowerCase()->clone();
    skin->textformat = Styles::textformatButtonLarge;
    auto button = make<SpriteButtonText>(
        skin, label, Btncontrol::Function(this, [this] { dispatchEvent(EventItemSell(item_)); }), 40, 30);
    // It sells the item, and doesn't choose it as well.
    button->addEventListener("click", [](Event& event) { event.stopPropagation(); });
    // Hidden rather than left out, so the button still has its place and the columns of
    // neighbouring lines agree.
    button->setVisible(item_->canSell());
    return button;
}

// The columns of all lines stand below each other, so the area keeps its width where there may be two.
void SpriteItemLine::addPrices(const ItemCellContent& content) {
    const StyListboxItems& sty = content.sty;
    if (sty.fIncludeDeleteItem) {
        auto cross = addChild(LibAsset::createIconDelete());
        cross->listen("click", this, [this](Event& event) {
            // Without this the click would travel on to the cell as well as delete.
            event.stopPropagation();
            dispatchEvent(Event(SpriteItem::DELETE_CLICK));
        });
        right_ -= int(cross->width()) + kColumnGap;
        cross->setPosition(right_ + kColumnGap, (height_ - cross->height()) / 2 - 1);
    }
    const int dxColumn = columnWidth(content);
    Columns columns;
    if (auto coin = makeCoinColumn(content, dxColumn)) columns.push_back(coin);
    if (auto gem = makeGemColumn(content)) columns.push_back(gem);

    // Nothing to show, so right_ stays and the name area gets the room.
    if (sty.fShowSellButton && columns.empty() && !item_->canSell()) return;
    const bool fBoth = sty.fSingleColumnPricing ? columns.size() == 2 : content.fTwoPriceColumns(item_);
    // Room for two is kept even if just one column was made, as with a sell button, which uses the
    // second place.
    const bool fWide = !sty.fMarketplace && ((sty.fCombineItems && fBoth) || sty.fShowSellButton);
    const int count = fWide ? 2 : int(columns.size());
    // A long price makes its own column wider, not the second one.
    int x = right_ - (count > 0 ? dxColumn : 0) - (count > 1 ? kColumnGap + dxSingleColumnWidth : 0);
    right_ = x - kColumnGap;
    for (const auto& column : columns) {
        addChild(column)->setPosition(x, kLineMargin);
        x += dxColumn + kColumnGap;
    }
    if (!sty.fShowSellButton) return;
    auto button = addChild(makeSellButton(content.player.get()));
    // The loop has moved x past the columns drawn, so after one price the button is centred in the
    // place behind it.
    button->setPosition(x + (dxSingleColumnWidth - button->width()) / 2, (height_ - 30) / 2 - 1);
}

Ref<Sprite> SpriteItemLine::makeSigns() const {
    Layr::List signs;
    // Each sign brings a gap of 4 after it; with no signs the row has no width, which
    // addNameArea() tests for.
    const auto add = [&](const Ref<DisplayObject>& sign) { signs.insert(signs.end(), {sign, 4}); };
    if (item_->isRare()) add(LibAsset::createRarityIndicator(*item_, true));
    if (item_->durationInSeconds_ != 0) add(LibAsset::createDurationIndicator(item_->durationInSeconds_, true));
    if (item_->fShowPowerIdInItemDisplay()) add(LibAsset::createPowerIndicator(*item_, true));
    auto row = make<Sprite>();
    Layr::listH(Layr::Left, 0, signs, row.get());
    return row;
}

void SpriteItemLine::addNameArea(const ItemCellContent& content) {
    const int left = metrics_.xLabelName, middle = height_ / 2 - 1;
    auto area = addChild(ArtLibrary::create("Item_InteriorBG"));
    area->setPosition(left, kLineMargin);
    area->setWidth(right_ - left);
    area->setHeight(height_ - 6);

    auto signs = makeSigns();
    const int dxSigns = int(signs->width());
    // From 60 to 270 with signs 30 wide, the text gets 270 - 60 - 10 - 34 = 166.
    const int dxText = right_ - left - 10 - (dxSigns ? dxSigns + 4 : 0);
    TextFormat format = Styles::textformatDialogText;
    format.size = TextHelper::legible(14);
    auto name = TextHelper::buildDialogText(item_->getName(), format, Colors::Cream);
    name->setWordWrap(true);
    name->setWidth(dxText);
    Layr::List lines = {name};
    if (content.sty.fCharmStars) {
        lines.push_back(make<SpriteCharmStars>(item_->getBuyPriceGems(), item_->isAnyFoodBox(), 16));
    }
    // The function is optional, and calling an empty std::function throws.
    const FString note = content.note ? content.note(*item_) : FString();
    if (note.length()) {
        lines.push_back(TextHelper::buildWrappedText(
            TextHelper::setFormat(12, Klocalefont::NORMAL, Colors::LilacLight), note, dxText));
    }
    const auto availability = availabilityOf(*item_, content.sty);
    // The plate has to be pushed last: lines.back() below is taken to be the plate when there is
    // one.
    if (availability) lines.push_back(makePlate(*availability));
    Layr::listV(Layr::Center, middle, lines, this);
    Layr::alignX(Layr::Left, left + 5, lines);
    if (availability) lines.back().dob()->setX(left + 7);
    if (dxSigns) {
        Layr::alignX(Layr::Right, right_ - 4, signs, this);
        Layr::centerY(middle, {signs});
    }

    // The cast gives null both for an item without an offer and for an offer of another kind;
    // neither has a count to show.
    auto* offer = dynamic_cast<MysPlatinum*>(item_->shopFields().mys.get());
    if (!offer || offer->kmys == Kmys::SoldOut) return;
    auto stock = TextHelper::buildDialogText(
        offer->citemForSale == 1 ? LS("store.item_availability.count_single")
                                 : LS("store.item_availability.count_plural", offer->citemForSale),
        Styles::textformatDialogHeading, Colors::Cream);
    Layr::alignX(Layr::Right, right_ - 4 - (dxSigns ? dxSigns + 4 : 0), stock, this);
    // Level with the last line on the left, which is the plate or, failing that, the note, the
    // stars or the name.
    Layr::alignY(Layr::Center, lines.back().dob(), {stock});
}

}  // namespace zantalia
