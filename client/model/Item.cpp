#include "client/model/Item.h"

#include <charconv>
#include <cmath>
#include <stdexcept>

#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/core/localization/LString.h"
#include "client/core/text/Parsing.h"
#include "client/core/text/Utf.h"
#include "client/core/web/URLHelper.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/Desnr.h"
#include "client/model/GiftConstantsQV.h"
#include "client/model/Kcurrency.h"
#include "client/model/NativeProperties.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

namespace {

constexpr int kCrewItem = 2027116;  // its picture shows a crew's logo

int wholeNumber(const std::string& text) {
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

// Servers name texts by their keys, or give them as they are.
std::string textOrKey(const std::string& text) { return text.empty() ? text : LS(text).toString(); }

}  // namespace

Item::~Item() = default;

Item::Item(ItemRecord record, std::string_view pathOffset) : ItemRecord(std::move(record)) {
    setStatus(status_.empty() ? kStatusUnknown : status_);
    if (wearLevel_ > 0) minimumLevel_ = wearLevel_;
    url_.insert(0, pathOffset.empty() ? Interface::imagePathOffset() : pathOffset);
    if (onSale_ > 0) shopFields().parseSaleDiscount(onSale_);
    marketpost = Marketpost::of(*this);
    if (!marketpost) return;
    shopFields().ownerID_ = ownerID_;
    shopFields().ownerName_ = ownerName_;
}

Item::List Item::readItemsFromMessage(const MessageBody& body) {
    List items;
    for (ItemRecord& record : readRecord<Goods>(body).items) items.push_back(runtime::make<Item>(std::move(record)));
    return items;
}

Ref<Item> Item::clone() const { return Ref<Item>(runtime::Adopt{}, new Item(*this)); }

// Looked up each time: the language may have changed.
std::string Item::getName() const {
    std::string name = textOrKey(nameBase_);
    if (fItemIdPartOfName) name += "[" + std::to_string(itemID_) + "]" + std::to_string(canWear_);
    return name;
}

std::string Item::getDescription() const { return textOrKey(description_); }

std::string Item::s_getDesignerName(int id) {
    const Desnr* designer = Desnr::desnrFromId(Desnr::rgdesnrAllDefinitions(), id);
    return designer ? designer->label.toString() : std::string();
}

std::string Item::getInventoryImageURL() const {
    const std::string movie = s_getInventoryImageURL(url_);
    if (itemID_ == kCrewItem) return movie + (state_ ? "?crew=" + std::to_string(state_) : "");
    if (location_ == "pixi") return movie + "?itemid=" + std::to_string(itemID_);
    for (const char* flat : {"floo", "wall", "them", "door"}) {
        if (location_ == flat) return url_ + "/item.jpg";
    }
    return movie;
}

std::string Item::getStorePreviewImageURL() const {
    return URLHelper::urlWithVersion(isFurniture() ? url_ + "/store_preview.svg" : s_getInventoryImageURL(url_));
}

void Item::detachShopFields() { shopFields_ = shopFields_ ? runtime::make<ItemShopFields>(*shopFields_) : nullptr; }

ItemShopFields& Item::shopFields() {
    if (!shopFields_) shopFields_ = runtime::make<ItemShopFields>();
    return *shopFields_;
}

int Item::price(int full, bool fApplyDiscount) const {
    return fApplyDiscount ? full - int(full * getPctSaleDiscount()) : full;
}

int Item::getTradeinValueGems() const {
    if (!isGems()) return 0;
    const double value = std::floor(buyPriceGems_ * NativeProperties::pctStoreGemSellbackRate + 0.5);
    return value >= 1 ? int(value) : 1;
}

int Item::getPrice(Kprice kprice, bool fApplyDiscount) const {
    switch (kprice) {
        case Kprice::Buy:
            return isGems() ? getBuyPriceGems(fApplyDiscount) : getBuyPriceCoins(fApplyDiscount);
        case Kprice::Sellback:
            return sellPriceCoins_;
        case Kprice::TradeIn:
            return isGems() ? getTradeinValueGems() : sellPriceCoins_;
        case Kprice::MarketAverage:
            return marketstat ? marketstat->ccoinAverageSale : 0;
        case Kprice::MarketLast:
            return marketstat ? marketstat->ccoinLastSale : 0;
        case Kprice::None:
            break;
    }
    throw std::logic_error("Can't compute price for given Kprice");
}

const Kcurrency& Item::getKcurrencyToBuy() const { return isGems() ? Kcurrency::Gem : Kcurrency::Coin; }

void Item::configurePricesForMarket() {
    if (!marketpost || marketpost->ksaletype != &Ksaletype::Marketplace) return;
    canBuy_ = true;
    buyPriceCoins_ = marketpost->ccoinAskingPrice;
    buyPriceGems_ = 0;
}

double Item::getPctSaleDiscount() const {
    const Ref<SystemInfo>& info = CacheSystemInfo::systeminfo();
    if (!info || !info->fSaleOnNow() || !shopFields_) return 0;
    return shopFields_->dateOnSale == info->dbOnSale ? shopFields_->pctDiscount : 0;
}

bool Item::fHasSaleDiscount() const {
    return shopFields_ && shopFields_->dateOnSale != 0 && shopFields_->pctDiscount != 0;
}

bool Item::isForSale() const {
    const Ref<SystemInfo>& info = CacheSystemInfo::systeminfo();
    if (!canBuy_ || !info) return canBuy_ && !startSaleDate_ && !endSaleDate_;
    const Date now = info->dateCurrentTime();
    return (!startSaleDate_ || Time::compareDays(now, *startSaleDate_) >= 0) &&
           (!endSaleDate_ || Time::compareDays(now, *endSaleDate_) <= 0);
}

bool Item::isEliteFood() const {
    const auto& elite = GiftConstantsQV::rgitemidEliteFood;
    return type_ == dbvalueTypeEliteFoodBox || std::find(elite.begin(), elite.end(), itemID_) != elite.end();
}

bool Item::isDazmoraFoodBox() const {
    return Kworld::current().fDazmora() && (type_ == dbvalueTypeFoodBox || type_ == dbvalueTypeEliteFoodBox);
}

bool Item::isTotem() const { return Kworld::current().fDazmora() && url_.find("qv/totems") != std::string::npos; }

bool Item::isAnimationForBodyType(std::uint32_t bodyType) const {
    return url_.find(bodyType == 1 ? "animation/female" : "animation/male") != std::string::npos;
}

std::string Item::parseActionVerb() const {
    const std::vector<std::string> words = Parsing::parseVerbNoun(lowerCase(action_));
    return words.empty() ? std::string() : words[0];
}

std::vector<std::string> Item::parseActionNouns() const {
    std::vector<std::string> words = Parsing::parseVerbNoun(lowerCase(action_));
    if (!words.empty()) words.erase(words.begin());
    return words;
}

int Item::getAnniversaryBoxMonthRequirement() const {
    if (!isAnniversaryBox()) throw std::logic_error("This is not an anniversary box");
    const std::vector<std::string> nouns = parseActionNouns();
    return nouns.empty() ? 0 : wholeNumber(nouns[0]);
}

std::vector<int> Item::getClothingSetBoxItemids() const {
    std::vector<int> ids;
    for (const std::string& noun : parseActionNouns()) ids.push_back(wholeNumber(noun));
    return ids;
}

std::vector<int> Item::getResidencyGiftIds() {
    if (!Kworld::current().fDazmora()) return {};
    return {13000345, 13000346};
}

}  // namespace zantalia
