#include "client/avatar/ClothingManager.h"

#include <algorithm>

#include "client/avatar/ChangeAnimation.h"
#include "client/avatar/ClothingHelper.h"
#include "client/avatar/ClothingHold.h"
#include "client/avatar/Person.h"
#include "client/avatar/SpecialItemTimer.h"
#include "client/boot/Interface.h"
#include "client/diag/Output.h"

namespace zantalia {

ClothingManager::ClothingManager(Person& person) : person_(&person), pathOffset_(Interface::imagePathOffset()) {
    setEnabled(true);
}

ClothingManager::~ClothingManager() = default;

void ClothingManager::setEnabled(bool fEnabled) {
    if (!person_) return;
    listenToItems(fEnabled);
    if (fEnabled) {
        person_->listen(PersonEvent::LOAD_FAILED, this, &ClothingManager::onLoadFail);
    } else {
        person_->removeEventListener(PersonEvent::LOAD_FAILED, {this, &ClothingManager::onLoadFail});
    }
}

void ClothingManager::clear() {
    clothes_.clear();
    defaultOutfit_.clear();
    face_.clear();
}

void ClothingManager::destroy() {
    setEnabled(false);
    clear();
    changeAnimation_ = nullptr;
    person_ = nullptr;
    if (!specialItemTimer_) return;
    specialItemTimer_->removeEventListener("timer", {this, &ClothingManager::onSpecialTimerExpiration});
    specialItemTimer_->stop();
    specialItemTimer_ = nullptr;
}

// --- finding ---

void ClothingManager::forEach(const std::function<void(ClothingItem&)>& function) const {
    const Records records = clothes_;
    for (const Ref<ClothingItem>& record : records) function(*record);
}

ClothingItem* ClothingManager::find(const std::function<bool(const ClothingItem&)>& test) const {
    for (const Ref<ClothingItem>& record : clothes_) {
        if (test(*record)) return record.get();
    }
    return nullptr;
}

ClothingItem* ClothingManager::findClothingItem(const std::string& url, int id, int rank, bool fSpecial) {
    if (rank != 0) {
        ClothingItem* found = find([&](const ClothingItem& record) { return record.rank_ == rank; });
        if (!found || found->id_ == id) return found;
        forget(*found);  // the server gave the number to something else
        return nullptr;
    }
    return find([&](const ClothingItem& record) {
        return record.isSpecial() == fSpecial && (id != 0 ? record.id_ == id : record.url_ == url);
    });
}

ClothingItem* ClothingManager::getClothingItemForURL(const std::string& url, Test filter) const {
    return find([&](const ClothingItem& record) {
        return (record.url_ == url || (record.isBeard() && record.getBeardBaseURL() == url)) &&
               (!filter || (record.*filter)());
    });
}

ClothingItem* ClothingManager::getClothingItemForItemID(int id, Test filter) const {
    return id <= 0 ? nullptr : find([&](const ClothingItem& record) {
        return record.id_ == id && (!filter || (record.*filter)());
    });
}

ClothingItem* ClothingManager::getClothingItemForRank(int rank) const {
    return rank == 0 ? nullptr : find([&](const ClothingItem& record) { return record.rank_ == rank; });
}

ClothingItem* ClothingManager::getClothingItemForItem(const Item& item) const {
    const int rank = item.getRank();
    return find([&](const ClothingItem& record) {
        if (record.item_ == &item) return true;
        return rank != 0 && ((record.item_ && record.item_->getRank() == rank) || record.rank_ == rank);
    });
}

ClothingItem* ClothingManager::getClothingItemWornAtLocation(
    const std::string& location, bool fExact, bool fAllowSkin) const {
    return find([&](const ClothingItem& record) {
        if (!record.isWorn() || (!fAllowSkin && record.isSkin())) return false;
        return fExact ? record.location_ == location : record.isLocationMatch(location);
    });
}

bool ClothingManager::isWearing(const std::string& url) const {
    return getClothingItemForURL(url, &ClothingItem::isWorn);
}
bool ClothingManager::isWearingItemAtLocation(const std::string& location) const {
    return getClothingItemWornAtLocation(location);
}
bool ClothingManager::isTryingOnClothesAtLocation(const std::string& location) const {
    return find([&](const ClothingItem& record) {
        return record.isWorn() && record.isTryingOn() && record.isLocationMatch(location);
    });
}
bool ClothingManager::isLocationMatch(const std::string& worn, const std::string& other) {
    return ClothingHelper::compareLocations(worn, other);
}

std::vector<int> ClothingManager::getWornClothingItemids() const {
    std::vector<int> ids;
    for (const auto& record : clothes_) {
        if (record->isWorn() && record->id_ != 0 && !record->isUnderwear() && !record->isSkin()) {
            ids.push_back(record->id_);
        }
    }
    return ids;
}

std::vector<std::string> ClothingManager::getWornItems() const {
    return person_ ? person_->getWornItems() : std::vector<std::string>();
}
bool ClothingManager::isAllWornItemsLoaded() const { return person_ && person_->isAllWornItemsLoaded(); }

// --- records ---

ClothingItem& ClothingManager::append(const Ref<ClothingItem>& record) {
    clothes_.push_back(record);
    return *record;
}

void ClothingManager::forget(const ClothingItem& record) {
    std::erase_if(clothes_, [&](const auto& other) { return other == &record; });
}

// What others try on and wear by turns adds up: all of it is looked through for each thing.
void ClothingManager::forgetOld() {
    constexpr std::size_t kMost = 1000;
    if (clothes_.size() <= kMost) return;
    std::erase_if(clothes_, [this](const auto& one) {
        return !one->isWorn() && !one->item_ && !one->isSpecial() && std::ranges::count(defaultOutfit_, one) == 0;
    });
}

ClothingItem& ClothingManager::add(const std::string& url, const std::string& location, bool fSpecial, int id,
                                   double timeWorn, int rank) {
    ClothingItem* record = findClothingItem(url, id, rank, fSpecial);
    if (!record) {
        record = &append(runtime::make<ClothingItem>(
            url, location, person_ && person_->isWearingItem(url), false, fSpecial, id, timeWorn));
        record->setBeardURL(headtype_);
    }
    if (rank != 0) record->setRank(rank);
    if (id != 0) record->id_ = id;
    return *record;
}

ClothingItem* ClothingManager::addItem(const Ref<Item>& item, bool fCacheUnderwear) {
    if (!item || (!item->isClothes() && !item->isSkin() && !item->isUnderwear())) return nullptr;
    ClothingItem* record = getClothingItemForItem(*item);
    if (!record) {
        record = getClothingItemForItemID(item->getItemID(), &ClothingItem::isUnranked);
        if (!record) record = getClothingItemForURL(item->getBaseURL(), &ClothingItem::isUnranked);
        if (!record) record = &append(runtime::make<ClothingItem>());
        if (fCacheUnderwear && !item->getCategory().empty() && item->isUnderwear() && !record->isWorn()) {
            person_->cacheItem(item->getBaseURL(), item->getItemID());
        }
    }
    record->isWorn() ? item->wearItem() : item->carryItem();
    record->fromItem(item);
    record->setBeardURL(headtype_);
    return record;
}

// --- putting on ---

static bool isIn(const ClothingManager::Records& records, const ClothingItem& record) {
    return std::find(records.begin(), records.end(), &record) != records.end();
}

void ClothingManager::wear(const std::string& url, const std::string& location, bool fUnderwearUntilLoaded,
                           bool fTryingOn, bool fSpecial, int id, double timeWorn, int rank) {
    if (!person_) return;
    Ref<ClothingItem> record = findClothingItem(url, id, rank, fSpecial);
    if (!record) {
        record = runtime::make<ClothingItem>(url, location, false, fTryingOn, fSpecial, id, timeWorn);
        append(record);
    } else if (record->location_.empty()) {
        record->location_ = location;
    }
    if (record->isWorn() || record->isExpired()) return;
    removeSpecialItemAtLocation(location);
    record->setTryingOn(fTryingOn && !isIn(defaultOutfit_, *record));
    if (record->isBeard()) updateBeard(*record);
    record->isHead() ? wearHead(*record) : putOn(*record, fUnderwearUntilLoaded);
}

void ClothingManager::wearItem(const Ref<Item>& item, bool fUnderwearUntilLoaded, bool fTryingOn) {
    if (!person_ || !item) return;
    Ref<ClothingItem> record = getClothingItemForItem(*item);
    if (!record) record = addItem(item);
    if (!record) return Output::error("tried to wear an item that is not clothes: " + item->toString());
    record->setBeardURL(headtype_);
    record->setTryingOn(fTryingOn && !isIn(defaultOutfit_, *record));
    if (record->isWorn()) return;
    record->timePutOn_ = 0;
    record->setDuration(record->duration_);
    if (record->location_ == "all" && !isTryingOnClothes()) updateDefaultOutfit();
    removeSpecialItemAtLocation(record->location_);
    if (record->isBeard()) updateBeard(*record);
    record->isHead() ? wearHead(*record) : putOn(*record, fUnderwearUntilLoaded);
}

void ClothingManager::wearItems(const Item::List& items, bool fUnderwearUntilLoaded, bool fTryingOn) {
    {
        const ClothingHold hold(disableSynch_);
        for (const Ref<Item>& item : items) wearItem(item, fUnderwearUntilLoaded, fTryingOn);
    }
    synch();
}

void ClothingManager::putOn(ClothingItem& record, bool fUnderwearUntilLoaded) {
    if (!person_ || record.isWorn() || record.isExpired()) return;
    const Ref<ClothingItem> keep(&record);
    if (record.isVehicle()) removeVehicles();
    const bool fOtherShape = isWearingAllItem_;
    removeClothesAtLocation(record, fUnderwearUntilLoaded);
    if (fOtherShape) removeClothesAtLocation(record, false);  // of the outfit that came back when it went
    if (ClothingHelper::isLocationStackable(record.location_) && record.location_ != "potg") {
        removeColorVariations(record);
    }
    if (record.isVehicle()) removeVehicles();
    record.wear();
    if (record.location_ == "all") isWearingAllItem_ = true;
    if (record.isSkin()) face_[record.location_] = keep;
    if (record.location_ == "shoe" && !record.isVehicle()) lastShoesURL_ = record.url_;
    if (person_->isWearingItem(record.url_)) return;
    if (person_->isCachedItem(record.url_)) {
        synch();
    } else {
        person_->cacheItem(record.url_, record.id_);
    }
}

void ClothingManager::wearHead(ClothingItem& record) {
    if (!record.isHead()) return;
    headtype_ = record.getHeadType();
    putOn(record, false);
    if (ClothingItem* beard = getClothingItemWornAtLocation("bear")) updateBeard(*beard);
}

void ClothingManager::updateBeard(ClothingItem& record) {
    if (!record.isBeard() || record.url_ == ClothingHelper::buildBeardURL(record.url_, headtype_)) return;
    const Ref<ClothingItem> keep(&record);
    if (!record.getBeardType().empty()) oldBeardURL_ = record.url_;
    const bool fTryingOn = record.isTryingOn();
    takeOff(record, false);
    record.setBeardURL(headtype_);
    record.setTryingOn(fTryingOn);
    putOn(record, false);
}

void ClothingManager::removeHeadIfWearingBeard() {
    ClothingItem* beard = getClothingItemWornAtLocation("bear");
    if (!beard) return;
    if (ClothingItem* head = getClothingItemWornAtLocation("head")) {
        person_->removeItem(head->url_);
        head->remove();
    }
    if (!oldBeardURL_.empty() && oldBeardURL_ != beard->url_) person_->removeItem(oldBeardURL_);
    oldBeardURL_.clear();
}

// --- taking off ---

void ClothingManager::forgetShoes(const ClothingItem& record) {
    if (record.location_ == "shoe" && !record.isVehicle()) lastShoesURL_.clear();
}

void ClothingManager::wearLastShoes() {
    if (!lastShoesURL_.empty()) wear(std::string(lastShoesURL_), "shoe");
}

// His own hair was below what came off.
void ClothingManager::wearOwnHair() {
    const Ref<ClothingItem> own =
        find([](const ClothingItem& one) { return one.isOwnHair_ && one.isWearingOnServer_; });
    if (own) putOn(*own, false);
}

void ClothingManager::remove(const std::string& url, const std::string& location, bool fUnderwear, bool fTryingOn) {
    Ref<ClothingItem> record = getClothingItemForURL(url, &ClothingItem::isWorn);
    if (!record) record = getClothingItemForURL(url);
    if (!record || !person_) return;
    if (record->location_.empty()) record->location_ = location;
    if (!record->isWorn()) return;
    forgetShoes(*record);
    record->isSpecial() ? removeSpecialItem(*record) : takeOff(*record, fUnderwear);
    record->setTryingOn(fTryingOn);
    if (record->isHair()) wearOwnHair();
    synch();
}

void ClothingManager::removeItem(const Ref<Item>& item, bool fUnderwear, bool fTryingOn) {
    if (!item || !person_) return;
    Ref<ClothingItem> record = getClothingItemForItem(*item);
    if (!record) record = addItem(item);
    if (!record || !record->isWorn()) return;
    forgetShoes(*record);
    takeOff(*record, fUnderwear);
    record->timePutOn_ = 0;
    if (record->isSpecial()) std::erase(defaultOutfit_, record);
    record->setTryingOn(fTryingOn);
    wearWaiting(record.get());
    if (record->isHair()) wearOwnHair();
    synch();
}

void ClothingManager::partWith(const Ref<Item>& item) {
    removeItem(item);
    const ClothingItem* record = getClothingItemForItem(*item);
    std::erase_if(defaultOutfit_, [record](const auto& one) { return one == record; });
}

void ClothingManager::takeOff(ClothingItem& record, bool fUnderwear) {
    if (!record.isWorn() || !person_) return;
    const Ref<ClothingItem> keep(&record);
    if (record.isUnderwear() && fUnderwear) {  // is only ever exchanged
        const Ref<ClothingItem> other = find([&](const ClothingItem& one) {
            return one.isUnderwear() && one.isLocationMatch(record.location_) && one.url_ != record.url_;
        });
        if (!other) return;
        record.remove();  // first, so that the other one doesn't take it off in turn
        putOn(*other, false);
        fUnderwear = false;
    }
    record.remove();
    if (record.location_ == "all") return takeOffAllItem(fUnderwear);
    const std::string url = record.url_, location = record.location_;
    if (person_->isEffect(url)) {
        person_->removeItem(url, false);
    } else if (isOptionalLocation(location)) {
        person_->removeItem(url);
    } else if (fUnderwear && !record.isSkin()) {
        wearUnderwearAtLocation(location);
    }
    if (location == "belb") wearLastShoes();
}

// What it stood in for comes back.
void ClothingManager::takeOffAllItem(bool fUnderwear) {
    isWearingAllItem_ = false;
    if (defaultOutfit_.empty()) return;
    if (fUnderwear) wearUnderwearAtLocation("all");
    wearDefaultOutfit(true);
}

// What goes and what stays is also chosen from what another shape covers.
void ClothingManager::uncover() {
    if (ClothingItem* shape = getClothingItemWornAtLocation("all")) takeOff(*shape, false);
}

void ClothingManager::removeMatching(const std::function<bool(const ClothingItem&)>& test, bool fUnderwear) {
    forEach([&](ClothingItem& record) {
        if (!record.isWorn() || !test(record)) return;
        if (isWearingAllItem_ || (fUnderwear && !record.isSkin())) {
            takeOff(record, fUnderwear);
        } else {
            record.remove();  // the figure shows it until the change is complete
        }
        if (person_->isEffect(record.url_)) person_->removeItem(record.url_, false);
    });
}

void ClothingManager::removeClothesAtLocation(const std::string& location, bool fUnderwear) {
    if (person_) removeMatching([&](const ClothingItem& r) { return r.isLocationMatch(location); }, fUnderwear);
}

void ClothingManager::removeClothesAtLocation(ClothingItem& record, bool fUnderwear) {
    if (person_) removeMatching([&](const ClothingItem& r) { return !r.canWearThisWithThat(record); }, fUnderwear);
}

void ClothingManager::removeColorVariations(ClothingItem& record) {
    forEach([&](ClothingItem& other) {
        if (&other == &record || !other.isWorn() || !record.isColorVariation(other)) return;
        isWearingAllItem_ ? takeOff(other, false) : other.remove();
        other.setTryingOn(false);
    });
}

ClothingItem* ClothingManager::removeVehicles() {
    ClothingItem* last = nullptr;
    forEach([&](ClothingItem& record) {
        if (!record.isWorn() || !record.isVehicle()) return;
        record.remove();
        person_->removeItem(record.url_);
        if (record.location_ == "shoe") wearLastShoes();
        last = &record;
    });
    return last;
}

void ClothingManager::removeOutfit(bool fKeepTattoos, bool fKeepHair, bool fAnnounce) {
    if (!person_) return;
    {
        const ClothingHold hold(disableSynch_);
        uncover();
        forEach([&](ClothingItem& record) {
            if (record.isSkin() || (fKeepTattoos && record.isTattoo())) return;
            if (fKeepHair && (record.isHair() || record.isFacialHair())) return;
            record.remove();
            person_->removeItem(record.url_);
        });
    }
    synch(fAnnounce);
}

void ClothingManager::removeAll(bool fSkin) {
    forEach([&](ClothingItem& record) {
        if (record.isSkin() && !fSkin) return;
        record.remove();
        if (!person_->isItemLoaded(record.url_) && !person_->isCachedItemLoaded(record.url_)) {
            person_->removeItem(record.url_, false);
        }
    });
}

void ClothingManager::removeUnknownItems() {
    for (const std::string& url : person_->getWornItems()) {
        if (!find([&](const ClothingItem& record) { return record.url_ == url; })) person_->removeItem(url, false);
    }
}

// --- items for a time ---

ClothingItem* ClothingManager::wearSpecial(const std::string& url, const std::string& location, double duration,
                                           double elapsed, bool fTryingOn, int id) {
    if (!person_) return nullptr;
    duration = std::max(duration, 0.0);
    Ref<ClothingItem> record = getClothingItemForURL(url, &ClothingItem::isSpecial);
    if (!record) record = &add(url, location, true, id, elapsed);
    record->setDuration(duration, elapsed);
    if (record->isExpired()) return record.get();
    if (!record->isWorn()) wear(url, location, false, fTryingOn, true, id);
    if (duration > 0) {
        makeSpecialTimer();
        specialItemTimer_->add(record);
    }
    return record.get();
}

void ClothingManager::makeSpecialTimer() {
    if (!specialItemTimer_) specialItemTimer_ = runtime::make<SpecialItemTimer>(*person_);
    specialItemTimer_->removeEventListener("timer", {this, &ClothingManager::onSpecialTimerExpiration});
    specialItemTimer_->listen("timer", this, &ClothingManager::onSpecialTimerExpiration);
}

void ClothingManager::removeSpecialItem(ClothingItem& record) {
    if (!record.isWorn() || !person_) return;
    const Ref<ClothingItem> keep(&record);
    record.remove();
    record.setTryingOn(false);
    if (person_->isEffect(record.url_)) person_->removeItem(record.url_, false);
    if (specialItemTimer_) specialItemTimer_->remove(record);
    const Records outfit = defaultOutfit_;
    for (auto entry = outfit.rbegin(); entry != outfit.rend(); ++entry) {
        if (*entry == &record) {
            std::erase_if(defaultOutfit_, [&](const auto& other) { return other == &record; });
        } else if ((*entry)->isLocationMatch(record.location_)) {
            putOn(**entry, false);
        }
    }
}

void ClothingManager::removeSpecialItemAtLocation(const std::string& location) {
    forEach([&](ClothingItem& record) {
        if (record.isWorn() && record.isSpecial() && record.isLocationMatch(location)) removeSpecialItem(record);
    });
}

// What still runs, and has its place free again.
void ClothingManager::wearWaiting(const ClothingItem* removed) {
    forEach([&](ClothingItem& waiting) {
        if (&waiting == removed || !waiting.isSpecial() || waiting.isExpired() || waiting.isWorn()) return;
        if (waiting.timePutOn_ == 0) return;  // was never put on
        ClothingItem* worn = getClothingItemWornAtLocation(waiting.location_, false, false);
        if (worn && !(worn->isSpecial() && waiting.timePutOn_ > worn->timePutOn_)) return;
        if (worn) worn->remove();
        waiting.wear();
        person_->addItem(waiting.url_, false, waiting.id_);
    });
}

void ClothingManager::activateTempItem(const Item& item) {
    ClothingItem* record = getClothingItemForItem(item);
    if (record && record->isTemporary()) record->isSpecial_ = true;
}

ClothingManager::Records ClothingManager::getSpecialItemsWorn() const {
    Records worn;
    std::copy_if(clothes_.begin(), clothes_.end(), std::back_inserter(worn), [](const auto& record) {
        return record->isWorn() && record->isSpecial();
    });
    return worn;
}
bool ClothingManager::isWearingSpecialItem() const { return !getSpecialItemsWorn().empty(); }

void ClothingManager::updateSpecialTimer() {
    if (!specialItemTimer_) return;
    const Records counted = specialItemTimer_->getItems();
    for (auto record = counted.rbegin(); record != counted.rend(); ++record) {
        if (!(*record)->isWorn()) specialItemTimer_->remove(**record);
    }
    const Records worn = getSpecialItemsWorn();
    for (auto record = worn.rbegin(); record != worn.rend(); ++record) {
        if ((*record)->isTemporary() && !(*record)->isExpired()) specialItemTimer_->add(*record);
    }
    if (worn.empty()) specialItemTimer_->stop();
    specialItemTimer_->setVisible(!worn.empty());
}

void ClothingManager::onSpecialTimerExpiration() {
    {
        const ClothingHold hold(disableSynch_);
        for (const auto& record : specialItemTimer_->getExpiredItems()) removeSpecialItem(*record);
    }
    synch();
}

}  // namespace zantalia
