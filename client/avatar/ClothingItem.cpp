#include "client/avatar/ClothingItem.h"

#include <algorithm>

#include "client/avatar/ClothingHelper.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Clock;

ClothingItem::ClothingItem(std::string url, std::string location, bool fWearing, bool fTryingOn, bool fSpecial, int id,
                           std::optional<double> timeWorn, int rank)
    : url_(std::move(url)),
      location_(std::move(location)),
      id_(id),
      isWearing_(fWearing),
      isUnderwear_(ClothingHelper::isUnderwearURL(url_)),
      isTryingOn_(fTryingOn),
      isSpecial_(fSpecial),
      timePutOn_(timeWorn ? double(Clock::date()) - *timeWorn : 0),
      rank_(rank) {}

Ref<ClothingItem> ClothingItem::getDefaultUnderwear(bool fMale, const std::string& location,
                                                    const std::string& pathOffset) {
    const std::string url = ClothingHelper::getDefaultUnderwearURL(fMale, location);
    return url.empty() ? nullptr : runtime::make<ClothingItem>(pathOffset + url, location);
}

Ref<ClothingItem> ClothingItem::clone() const {
    auto copy = runtime::make<ClothingItem>(url_, location_, isWearing_, isTryingOn_);
    copy->isUnderwear_ = isUnderwear_;
    copy->isSpecial_ = isSpecial_;
    return copy;
}

void ClothingItem::fromItem(const Ref<Item>& item, bool fTryingOn) {
    url_ = item->getBaseURL();
    location_ = item->getLocation();
    isWearing_ = item->isWorn();
    if (!item->getCategory().empty()) isUnderwear_ = item->isUnderwear();
    item_ = item;
    isTryingOn_ = fTryingOn;
    duration_ = std::uint32_t(std::min(std::max(item->getDurationInSeconds(), 0) * 1000.0, 4294967295.0));
    id_ = item->getItemID();
    if (item->getRank() != 0) rank_ = item->getRank();
    isWearingOnServer_ = item->getOriginalStatus() == Item::kStatusWorn;
}

Ref<Item> ClothingItem::toItem() const {
    auto item = runtime::make<Item>(id_);
    item->setURL(url_);
    item->setLocation(location_);
    item->status_ = isWearing_ ? Item::kStatusWorn : Item::kStatusCarried;
    item->durationInSeconds_ = int(duration_ / 1000);
    item->setCategory(getCategory());
    item->rank_ = getRank();
    item->originalStatus_ = isWearingOnServer_ ? Item::kStatusWorn : Item::kStatusCarried;
    return item;
}

std::string ClothingItem::getCategory() const {
    if (item_ && !item_->getCategory().empty()) return item_->getCategory();
    return isSkin() ? Item::kCategorySkin : Item::kCategoryClothes;
}

bool ClothingItem::isLocationMatch(const std::string& location) const {
    return !location.empty() && ClothingHelper::compareLocations(location_, location);
}

bool ClothingItem::canWearThisWithThat(const ClothingItem& other) const {
    return &other == this || !isLocationMatch(other.location_);
}

void ClothingItem::wear() {
    isWearing_ = true;
    if (item_) item_->wearItem();
    if (timePutOn_ == 0) timePutOn_ = double(Clock::date());
}

void ClothingItem::remove() {
    isWearing_ = false;
    if (isSpecial_ && !isExpired()) return;
    if (item_) item_->carryItem();
    if (isExpired() || isTryingOn_) timePutOn_ = 0;
    isTryingOn_ = false;
}

void ClothingItem::setDuration(double duration, double timeWorn) {
    if (!(duration > 0)) {
        duration_ = 0;
        return;
    }
    duration_ = std::uint32_t(std::min(duration, 4294967295.0));
    timePutOn_ = double(Clock::date()) - timeWorn;
}

double ClothingItem::getTimeWorn() const { return timePutOn_ == 0 ? 0 : double(Clock::date()) - timePutOn_; }

double ClothingItem::getExpirationTime() const {
    return duration_ == 0 ? 0 : timePutOn_ + duration_ + (Clock::now() - double(Clock::date()));
}

std::string ClothingItem::getBeardBaseURL() const { return isBeard() ? ClothingHelper::getBeardBaseURL(url_) : ""; }
void ClothingItem::setBeardURL(const std::string& headType) {
    if (isBeard()) url_ = ClothingHelper::buildBeardURL(url_, headType);
}
std::string ClothingItem::getHeadType() const { return isHead() ? ClothingHelper::getHeadType(url_) : ""; }
std::string ClothingItem::getBeardType() const { return isBeard() ? ClothingHelper::getBeardType(url_) : ""; }
bool ClothingItem::isColorVariation(const ClothingItem& other) const {
    return location_ == other.location_ && ClothingHelper::isColorVariation(other.url_, url_);
}

int ClothingItem::getRank() const { return rank_ != 0 || !item_ ? rank_ : item_->getRank(); }
void ClothingItem::setRank(int rank) {
    rank_ = rank;
    if (item_) item_->rank_ = rank;
}

bool ClothingItem::isSkin() const { return ClothingHelper::isSkin(url_, location_); }
bool ClothingItem::isTattoo() const { return ClothingHelper::isTattooLocation(location_); }
bool ClothingItem::isVehicle() const {
    return ClothingHelper::isVehicleLocation(location_) || (location_ == "shoe" && ClothingHelper::isVehicleURL(url_));
}
bool ClothingItem::isNPCMarker() const { return ClothingHelper::isNPCMarker(url_); }

std::string ClothingItem::toString() const {
    std::string text = "[ClothingItem " + url_ + " " + location_;
    if (isWearing_) text += " worn";
    if (isTryingOn_) text += " trying on";
    if (isSpecial_) text += " special";
    return text + " put on " + std::to_string(std::int64_t(timePutOn_)) + " rank " + std::to_string(getRank()) + "]";
}

}  // namespace zantalia
