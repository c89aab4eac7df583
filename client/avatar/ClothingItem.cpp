#include "client/avatar/ClothingItem.h"

#include <algorithm>

#include "client/avatar/ClothingHelper.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Clock;

ClothingItem::ClothingItem(std::string url, std::string location, bool fWearing, bool fTryingOn, bool fSpecial,
                           std::int32_t id, std::optional<double> timeWorn, std::int32_t rank)
    : m_url(std::move(url)),
      m_location(std::move(location)),
      m_id(id),
      m_isWearing(fWearing),
      m_isUnderwear(ClothingHelper::isUnderwearURL(m_url)),
      m_isTryingOn(fTryingOn),
      m_isSpecial(fSpecial),
      m_timePutOn(timeWorn ? double(Clock::date()) - *timeWorn : 0),
      m_rank(rank) {}

Ref<ClothingItem> ClothingItem::getDefaultUnderwear(bool fMale, const std::string& location,
                                                    const std::string& pathOffset) {
    const std::string url = ClothingHelper::getDefaultUnderwearURL(fMale, location);
    return url.empty() ? nullptr : runtime::make<ClothingItem>(pathOffset + url, location);
}

Ref<ClothingItem> ClothingItem::clone() const {
    auto copy = runtime::make<ClothingItem>(m_url, m_location, m_isWearing, m_isTryingOn);
    copy->m_isUnderwear = m_isUnderwear;
    copy->m_isSpecial = m_isSpecial;
    return copy;
}

void ClothingItem::fromItem(const Ref<Item>& item, bool fTryingOn) {
    m_url = item->getBaseURL();
    m_location = item->getLocation();
    m_isWearing = item->isWorn();
    if (!item->getCategory().empty()) m_isUnderwear = item->isUnderwear();
    m_item = item;
    m_isTryingOn = fTryingOn;
    m_duration = std::uint32_t(std::min(std::max(item->getDurationInSeconds(), 0) * 1000.0, 4294967295.0));
    m_id = item->getItemID();
    if (item->getRank() != 0) m_rank = item->getRank();
    m_isWearingOnServer = item->getOriginalStatus() == Item::kStatusWorn;
}

Ref<Item> ClothingItem::toItem() const {
    auto item = runtime::make<Item>(m_id);
    item->setURL(m_url);
    item->setLocation(m_location);
    item->m_Status = m_isWearing ? Item::kStatusWorn : Item::kStatusCarried;
    item->m_DurationInSeconds = std::int32_t(m_duration / 1000);
    item->setCategory(getCategory());
    item->m_Rank = getRank();
    item->m_OriginalStatus = m_isWearingOnServer ? Item::kStatusWorn : Item::kStatusCarried;
    return item;
}

std::string ClothingItem::getCategory() const {
    if (m_item && !m_item->getCategory().empty()) return m_item->getCategory();
    return isSkin() ? Item::kCategorySkin : Item::kCategoryClothes;
}

bool ClothingItem::isLocationMatch(const std::string& location) const {
    return !location.empty() && ClothingHelper::compareLocations(m_location, location);
}

bool ClothingItem::canWearThisWithThat(const ClothingItem& other) const {
    return &other == this || !isLocationMatch(other.m_location);
}

void ClothingItem::wear() {
    m_isWearing = true;
    if (m_item) m_item->wearItem();
    if (m_timePutOn == 0) m_timePutOn = double(Clock::date());
}

void ClothingItem::remove() {
    m_isWearing = false;
    if (m_isSpecial && !isExpired()) return;
    if (m_item) m_item->carryItem();
    if (isExpired() || m_isTryingOn) m_timePutOn = 0;
    m_isTryingOn = false;
}

void ClothingItem::setDuration(double duration, double timeWorn) {
    if (!(duration > 0)) {
        m_duration = 0;
        return;
    }
    m_duration = std::uint32_t(std::min(duration, 4294967295.0));
    m_timePutOn = double(Clock::date()) - timeWorn;
}

double ClothingItem::getTimeWorn() const { return m_timePutOn == 0 ? 0 : double(Clock::date()) - m_timePutOn; }

double ClothingItem::getExpirationTime() const {
    return m_duration == 0 ? 0 : m_timePutOn + m_duration + (Clock::now() - double(Clock::date()));
}

std::string ClothingItem::getBeardBaseURL() const { return isBeard() ? ClothingHelper::getBeardBaseURL(m_url) : ""; }
void ClothingItem::setBeardURL(const std::string& headType) {
    if (isBeard()) m_url = ClothingHelper::buildBeardURL(m_url, headType);
}
std::string ClothingItem::getHeadType() const { return isHead() ? ClothingHelper::getHeadType(m_url) : ""; }
std::string ClothingItem::getBeardType() const { return isBeard() ? ClothingHelper::getBeardType(m_url) : ""; }
bool ClothingItem::isColorVariation(const ClothingItem& other) const {
    return m_location == other.m_location && ClothingHelper::isColorVariation(other.m_url, m_url);
}

std::int32_t ClothingItem::getRank() const { return m_rank != 0 || !m_item ? m_rank : m_item->getRank(); }
void ClothingItem::setRank(std::int32_t rank) {
    m_rank = rank;
    if (m_item) m_item->m_Rank = rank;
}

bool ClothingItem::isSkin() const { return ClothingHelper::isSkin(m_url, m_location); }
bool ClothingItem::isTattoo() const { return ClothingHelper::isTattooLocation(m_location); }
bool ClothingItem::isVehicle() const {
    return ClothingHelper::isVehicleLocation(m_location) ||
           (m_location == "shoe" && ClothingHelper::isVehicleURL(m_url));
}
bool ClothingItem::isNPCMarker() const { return ClothingHelper::isNPCMarker(m_url); }

std::string ClothingItem::toString() const {
    std::string text = "[ClothingItem " + m_url + " " + m_location;
    if (m_isWearing) text += " worn";
    if (m_isTryingOn) text += " trying on";
    if (m_isSpecial) text += " special";
    return text + " put on " + std::to_string(std::int64_t(m_timePutOn)) + " rank " + std::to_string(getRank()) + "]";
}

}  // namespace zantalia
