#include "client/model/Item.h"

#include <charconv>
#include <cmath>
#include <stdexcept>

#include "client/boot/Interface.h"
#include "client/boot/Kworld.h"
#include "client/core/helpers/Parsing.h"
#include "client/core/helpers/URLHelper.h"
#include "client/core/helpers/Utf.h"
#include "client/core/localization/LString.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/Desnr.h"
#include "client/model/GiftConstantsQV.h"
#include "client/model/Kcurrency.h"
#include "client/model/NativeProperties.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

namespace {

constexpr std::int32_t kCrewItem = 2027116;  // its picture shows a crew's logo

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
    m_NameBase = textOrKey(m_NameBase);
    m_Description = textOrKey(m_Description);
    setStatus(m_Status.empty() ? kStatusUnknown : m_Status);
    if (m_WearLevel > 0) m_MinimumLevel = m_WearLevel;
    m_URL.insert(0, pathOffset.empty() ? Interface::imagePathOffset() : pathOffset);
    if (m_OnSale > 0) shopFields().parseSaleDiscount(m_OnSale);
    marketpost = Marketpost::of(*this);
    if (!marketpost) return;
    shopFields().m_OwnerID = m_OwnerID;
    shopFields().m_OwnerName = m_OwnerName;
}

Item::List Item::readItemsFromMessage(const MessageBody& body) {
    List items;
    for (ItemRecord& record : readRecord<Goods>(body).items) items.push_back(runtime::make<Item>(std::move(record)));
    return items;
}

Ref<Item> Item::clone() const { return Ref<Item>(runtime::Adopt{}, new Item(*this)); }

const std::string& Item::getName() const {
    if (m_NameCached.empty()) {
        m_NameCached = m_NameBase;
        if (fItemIdPartOfName) m_NameCached += "[" + std::to_string(m_ItemID) + "]" + std::to_string(m_CanWear);
    }
    return m_NameCached;
}

void Item::setNameBase(std::string text) {
    m_NameBase = std::move(text);
    m_NameCached.clear();
}

std::string Item::s_getDesignerName(std::int32_t id) {
    const Desnr* designer = Desnr::desnrFromId(Desnr::rgdesnrAllDefinitions(), id);
    return designer ? designer->stLabel.toString() : std::string();
}

std::string Item::getInventoryImageURL() const {
    const std::string movie = s_getInventoryImageURL(m_URL);
    if (m_ItemID == kCrewItem) return movie + (m_State ? "?crew=" + std::to_string(m_State) : "");
    if (m_Location == "pixi") return movie + "?itemid=" + std::to_string(m_ItemID);
    for (const char* flat : {"floo", "wall", "them", "door"}) {
        if (m_Location == flat) return m_URL + "/item.jpg";
    }
    return movie;
}

std::string Item::getStorePreviewImageURL() const {
    return URLHelper::urlWithVersion(isFurniture() ? m_URL + "/store_preview.svg" : s_getInventoryImageURL(m_URL));
}

void Item::detachShopFields() { m_shopFields = m_shopFields ? runtime::make<ItemShopFields>(*m_shopFields) : nullptr; }

ItemShopFields& Item::shopFields() {
    if (!m_shopFields) m_shopFields = runtime::make<ItemShopFields>();
    return *m_shopFields;
}

std::int32_t Item::price(std::int32_t full, bool fApplyDiscount) const {
    return fApplyDiscount ? full - std::int32_t(full * getPctSaleDiscount()) : full;
}

std::int32_t Item::getTradeinValueGems() const {
    if (!isGems()) return 0;
    const double value = std::floor(m_BuyPriceGems * NativeProperties::pctStoreGemSellbackRate + 0.5);
    return value >= 1 ? std::int32_t(value) : 1;
}

std::int32_t Item::getPrice(Kprice kprice, bool fApplyDiscount) const {
    switch (kprice) {
        case Kprice::Buy:
            return isGems() ? getBuyPriceGems(fApplyDiscount) : getBuyPriceCoins(fApplyDiscount);
        case Kprice::Sellback:
            return m_SellPriceCoins;
        case Kprice::TradeIn:
            return isGems() ? getTradeinValueGems() : m_SellPriceCoins;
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
    m_CanBuy = true;
    m_BuyPriceCoins = marketpost->ccoinAskingPrice;
    m_BuyPriceGems = 0;
}

double Item::getPctSaleDiscount() const {
    const Ref<SystemInfo>& info = CacheSystemInfo::systeminfo();
    if (!info || !info->fSaleOnNow() || !m_shopFields) return 0;
    return m_shopFields->dateOnSale == info->dbOnSale ? m_shopFields->pctDiscount : 0;
}

bool Item::fHasSaleDiscount() const {
    return m_shopFields && m_shopFields->dateOnSale != 0 && m_shopFields->pctDiscount != 0;
}

bool Item::isForSale() const {
    const Ref<SystemInfo>& info = CacheSystemInfo::systeminfo();
    if (!m_CanBuy || !info) return m_CanBuy && !m_StartSaleDate && !m_EndSaleDate;
    const Date now = info->dateCurrentTime();
    return (!m_StartSaleDate || Time::compareDays(now, *m_StartSaleDate) >= 0) &&
           (!m_EndSaleDate || Time::compareDays(now, *m_EndSaleDate) <= 0);
}

bool Item::isEliteFood() const {
    const auto& elite = GiftConstantsQV::rgitemidEliteFood;
    return m_Type == dbvalueTypeEliteFoodBox || std::find(elite.begin(), elite.end(), m_ItemID) != elite.end();
}

bool Item::isDazmoraFoodBox() const {
    return Kworld::current().fDazmora() && (m_Type == dbvalueTypeFoodBox || m_Type == dbvalueTypeEliteFoodBox);
}

bool Item::isTotem() const { return Kworld::current().fDazmora() && m_URL.find("qv/totems") != std::string::npos; }

bool Item::isAnimationForBodyType(std::uint32_t bodyType) const {
    return m_URL.find(bodyType == 1 ? "animation/female" : "animation/male") != std::string::npos;
}

std::string Item::parseActionVerb() const {
    const std::vector<std::string> words = Parsing::parseVerbNoun(lowerCase(m_Action));
    return words.empty() ? std::string() : words[0];
}

std::vector<std::string> Item::parseActionNouns() const {
    std::vector<std::string> words = Parsing::parseVerbNoun(lowerCase(m_Action));
    if (!words.empty()) words.erase(words.begin());
    return words;
}

int Item::getAnniversaryBoxMonthRequirement() const {
    if (!isAnniversaryBox()) throw std::logic_error("This is not an anniversary box");
    const std::vector<std::string> nouns = parseActionNouns();
    return nouns.empty() ? 0 : wholeNumber(nouns[0]);
}

std::vector<std::int32_t> Item::getClothingSetBoxItemids() const {
    std::vector<std::int32_t> ids;
    for (const std::string& noun : parseActionNouns()) ids.push_back(wholeNumber(noun));
    return ids;
}

std::vector<std::int32_t> Item::getResidencyGiftIds() {
    if (!Kworld::current().fDazmora()) return {};
    return {13000345, 13000346};
}

}  // namespace zantalia
