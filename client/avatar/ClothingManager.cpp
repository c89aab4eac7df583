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

ClothingManager::ClothingManager(Person& person) : m_person(&person), m_pathOffset(Interface::imagePathOffset()) {
    setEnabled(true);
}

ClothingManager::~ClothingManager() = default;

void ClothingManager::setEnabled(bool fEnabled) {
    if (!m_person) return;
    listenToItems(fEnabled);
    if (fEnabled) {
        m_person->listen(PersonEvent::LOAD_FAILED, this, &ClothingManager::onLoadFail);
    } else {
        m_person->removeEventListener(PersonEvent::LOAD_FAILED, {this, &ClothingManager::onLoadFail});
    }
}

void ClothingManager::clear() {
    m_clothes.clear();
    m_defaultOutfit.clear();
    m_face.clear();
}

void ClothingManager::destroy() {
    setEnabled(false);
    clear();
    m_changeAnimation = nullptr;
    m_person = nullptr;
    if (!m_specialItemTimer) return;
    m_specialItemTimer->removeEventListener("timer", {this, &ClothingManager::onSpecialTimerExpiration});
    m_specialItemTimer->stop();
    m_specialItemTimer = nullptr;
}

// --- finding ---

void ClothingManager::forEach(const std::function<void(ClothingItem&)>& function) const {
    const Records records = m_clothes;
    for (const Ref<ClothingItem>& record : records) function(*record);
}

ClothingItem* ClothingManager::find(const std::function<bool(const ClothingItem&)>& test) const {
    for (const Ref<ClothingItem>& record : m_clothes) {
        if (test(*record)) return record.get();
    }
    return nullptr;
}

ClothingItem* ClothingManager::findClothingItem(const std::string& url, std::int32_t id, std::int32_t rank,
                                                bool fSpecial) {
    if (rank != 0) {
        ClothingItem* found = find([&](const ClothingItem& record) { return record.m_rank == rank; });
        if (!found || found->m_id == id) return found;
        forget(*found);  // the server gave the number to something else
        return nullptr;
    }
    return find([&](const ClothingItem& record) {
        return record.isSpecial() == fSpecial && (id != 0 ? record.m_id == id : record.m_url == url);
    });
}

ClothingItem* ClothingManager::getClothingItemForURL(const std::string& url, Test filter) const {
    return find([&](const ClothingItem& record) {
        return (record.m_url == url || (record.isBeard() && record.getBeardBaseURL() == url)) &&
               (!filter || (record.*filter)());
    });
}

ClothingItem* ClothingManager::getClothingItemForItemID(std::int32_t id, Test filter) const {
    return id <= 0 ? nullptr : find([&](const ClothingItem& record) {
        return record.m_id == id && (!filter || (record.*filter)());
    });
}

ClothingItem* ClothingManager::getClothingItemForRank(std::int32_t rank) const {
    return rank == 0 ? nullptr : find([&](const ClothingItem& record) { return record.m_rank == rank; });
}

ClothingItem* ClothingManager::getClothingItemForItem(const Item& item) const {
    const std::int32_t rank = item.getRank();
    return find([&](const ClothingItem& record) {
        if (record.m_item == &item) return true;
        return rank != 0 && ((record.m_item && record.m_item->getRank() == rank) || record.m_rank == rank);
    });
}

ClothingItem* ClothingManager::getClothingItemWornAtLocation(
    const std::string& location, bool fExact, bool fAllowSkin) const {
    return find([&](const ClothingItem& record) {
        if (!record.isWorn() || (!fAllowSkin && record.isSkin())) return false;
        return fExact ? record.m_location == location : record.isLocationMatch(location);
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

std::vector<std::int32_t> ClothingManager::getWornClothingItemids() const {
    std::vector<std::int32_t> ids;
    for (const auto& record : m_clothes) {
        if (record->isWorn() && record->m_id != 0 && !record->isUnderwear() && !record->isSkin()) {
            ids.push_back(record->m_id);
        }
    }
    return ids;
}

std::vector<std::string> ClothingManager::getWornItems() const {
    return m_person ? m_person->getWornItems() : std::vector<std::string>();
}
bool ClothingManager::isAllWornItemsLoaded() const { return m_person && m_person->isAllWornItemsLoaded(); }

// --- records ---

ClothingItem& ClothingManager::append(const Ref<ClothingItem>& record) {
    m_clothes.push_back(record);
    return *record;
}

void ClothingManager::forget(const ClothingItem& record) {
    std::erase_if(m_clothes, [&](const auto& other) { return other == &record; });
}

ClothingItem& ClothingManager::add(const std::string& url, const std::string& location, bool fSpecial, std::int32_t id,
                                   double timeWorn, std::int32_t rank) {
    ClothingItem* record = findClothingItem(url, id, rank, fSpecial);
    if (!record) {
        record = &append(runtime::make<ClothingItem>(
            url, location, m_person && m_person->isWearingItem(url), false, fSpecial, id, timeWorn));
        record->setBeardURL(m_headtype);
    }
    if (rank != 0) record->setRank(rank);
    if (id != 0) record->m_id = id;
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
            m_person->cacheItem(item->getBaseURL(), item->getItemID());
        }
    }
    record->isWorn() ? item->wearItem() : item->carryItem();
    record->fromItem(item);
    record->setBeardURL(m_headtype);
    return record;
}

// --- putting on ---

static bool isIn(const ClothingManager::Records& records, const ClothingItem& record) {
    return std::find(records.begin(), records.end(), &record) != records.end();
}

void ClothingManager::wear(const std::string& url, const std::string& location, bool fUnderwearUntilLoaded,
                           bool fTryingOn, bool fSpecial, std::int32_t id, double timeWorn, std::int32_t rank) {
    if (!m_person) return;
    Ref<ClothingItem> record = findClothingItem(url, id, rank, fSpecial);
    if (!record) {
        record = runtime::make<ClothingItem>(url, location, false, fTryingOn, fSpecial, id, timeWorn);
        append(record);
    } else if (record->m_location.empty()) {
        record->m_location = location;
    }
    if (record->isWorn() || record->isExpired()) return;
    removeSpecialItemAtLocation(location);
    record->setTryingOn(fTryingOn && !isIn(m_defaultOutfit, *record));
    if (record->isBeard()) updateBeard(*record);
    record->isHead() ? wearHead(*record) : putOn(*record, fUnderwearUntilLoaded);
}

void ClothingManager::wearItem(const Ref<Item>& item, bool fUnderwearUntilLoaded, bool fTryingOn) {
    if (!m_person || !item) return;
    Ref<ClothingItem> record = getClothingItemForItem(*item);
    if (!record) record = addItem(item);
    if (!record) return Output::error("tried to wear an item that is not clothes: " + item->toString());
    record->setBeardURL(m_headtype);
    record->setTryingOn(fTryingOn && !isIn(m_defaultOutfit, *record));
    if (record->isWorn()) return;
    record->m_timePutOn = 0;
    record->setDuration(record->m_duration);
    if (record->m_location == "all" && !isTryingOnClothes()) updateDefaultOutfit();
    removeSpecialItemAtLocation(record->m_location);
    if (record->isBeard()) updateBeard(*record);
    record->isHead() ? wearHead(*record) : putOn(*record, fUnderwearUntilLoaded);
}

void ClothingManager::wearItems(const Item::List& items, bool fUnderwearUntilLoaded, bool fTryingOn) {
    {
        const ClothingHold hold(m_disableSynch);
        for (const Ref<Item>& item : items) wearItem(item, fUnderwearUntilLoaded, fTryingOn);
    }
    synch();
}

void ClothingManager::putOn(ClothingItem& record, bool fUnderwearUntilLoaded) {
    if (!m_person || record.isWorn() || record.isExpired()) return;
    const Ref<ClothingItem> keep(&record);
    if (record.isVehicle()) removeVehicles();
    const bool fOtherShape = m_isWearingAllItem;
    removeClothesAtLocation(record, fUnderwearUntilLoaded);
    if (fOtherShape) removeClothesAtLocation(record, false);  // of the outfit that came back when it went
    if (ClothingHelper::isLocationStackable(record.m_location) && record.m_location != "potg") {
        removeColorVariations(record);
    }
    if (record.isVehicle()) removeVehicles();
    record.wear();
    if (record.m_location == "all") m_isWearingAllItem = true;
    if (record.isSkin()) m_face[record.m_location] = keep;
    if (record.m_location == "shoe" && !record.isVehicle()) m_lastShoesURL = record.m_url;
    if (m_person->isWearingItem(record.m_url)) return;
    if (m_person->isCachedItem(record.m_url)) {
        synch();
    } else {
        m_person->cacheItem(record.m_url, record.m_id);
    }
}

void ClothingManager::wearHead(ClothingItem& record) {
    if (!record.isHead()) return;
    m_headtype = record.getHeadType();
    putOn(record, false);
    if (ClothingItem* beard = getClothingItemWornAtLocation("bear")) updateBeard(*beard);
}

void ClothingManager::updateBeard(ClothingItem& record) {
    if (!record.isBeard() || record.m_url == ClothingHelper::buildBeardURL(record.m_url, m_headtype)) return;
    const Ref<ClothingItem> keep(&record);
    if (!record.getBeardType().empty()) m_oldBeardURL = record.m_url;
    const bool fTryingOn = record.isTryingOn();
    takeOff(record, false);
    record.setBeardURL(m_headtype);
    record.setTryingOn(fTryingOn);
    putOn(record, false);
}

void ClothingManager::removeHeadIfWearingBeard() {
    ClothingItem* beard = getClothingItemWornAtLocation("bear");
    if (!beard) return;
    if (ClothingItem* head = getClothingItemWornAtLocation("head")) {
        m_person->removeItem(head->m_url);
        head->remove();
    }
    if (!m_oldBeardURL.empty() && m_oldBeardURL != beard->m_url) m_person->removeItem(m_oldBeardURL);
    m_oldBeardURL.clear();
}

// --- taking off ---

void ClothingManager::forgetShoes(const ClothingItem& record) {
    if (record.m_location == "shoe" && !record.isVehicle()) m_lastShoesURL.clear();
}

void ClothingManager::wearLastShoes() {
    if (!m_lastShoesURL.empty()) wear(std::string(m_lastShoesURL), "shoe");
}

// It was below what came off.
void ClothingManager::wearOwnHair() {
    const Ref<ClothingItem> own =
        find([](const ClothingItem& one) { return one.m_isOwnHair && one.m_isWearingOnServer; });
    if (own) putOn(*own, false);
}

void ClothingManager::remove(const std::string& url, const std::string& location, bool fUnderwear, bool fTryingOn) {
    Ref<ClothingItem> record = getClothingItemForURL(url, &ClothingItem::isWorn);
    if (!record) record = getClothingItemForURL(url);
    if (!record || !m_person) return;
    if (record->m_location.empty()) record->m_location = location;
    if (!record->isWorn()) return;
    forgetShoes(*record);
    record->isSpecial() ? removeSpecialItem(*record) : takeOff(*record, fUnderwear);
    record->setTryingOn(fTryingOn);
    if (record->isHair()) wearOwnHair();
    synch();
}

void ClothingManager::removeItem(const Ref<Item>& item, bool fUnderwear, bool fTryingOn) {
    if (!item || !m_person) return;
    Ref<ClothingItem> record = getClothingItemForItem(*item);
    if (!record) record = addItem(item);
    if (!record || !record->isWorn()) return;
    forgetShoes(*record);
    takeOff(*record, fUnderwear);
    record->m_timePutOn = 0;
    if (record->isSpecial()) std::erase(m_defaultOutfit, record);
    record->setTryingOn(fTryingOn);
    wearWaiting(record.get());
    if (record->isHair()) wearOwnHair();
    synch();
}

void ClothingManager::partWith(const Ref<Item>& item) {
    removeItem(item);
    const ClothingItem* record = getClothingItemForItem(*item);
    std::erase_if(m_defaultOutfit, [record](const auto& one) { return one == record; });
}

void ClothingManager::takeOff(ClothingItem& record, bool fUnderwear) {
    if (!record.isWorn() || !m_person) return;
    const Ref<ClothingItem> keep(&record);
    if (record.isUnderwear() && fUnderwear) {  // is only ever exchanged
        const Ref<ClothingItem> other = find([&](const ClothingItem& one) {
            return one.isUnderwear() && one.isLocationMatch(record.m_location) && one.m_url != record.m_url;
        });
        if (!other) return;
        record.remove();  // first, so that the other one doesn't take it off in turn
        putOn(*other, false);
        fUnderwear = false;
    }
    record.remove();
    if (record.m_location == "all") return takeOffAllItem(fUnderwear);
    const std::string url = record.m_url, location = record.m_location;
    if (m_person->isEffect(url)) {
        m_person->removeItem(url, false);
    } else if (isOptionalLocation(location)) {
        m_person->removeItem(url);
    } else if (fUnderwear && !record.isSkin()) {
        wearUnderwearAtLocation(location);
    }
    if (location == "belb") wearLastShoes();
}

// What it stood in for comes back.
void ClothingManager::takeOffAllItem(bool fUnderwear) {
    m_isWearingAllItem = false;
    if (m_defaultOutfit.empty()) return;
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
        if (m_isWearingAllItem || (fUnderwear && !record.isSkin())) {
            takeOff(record, fUnderwear);
        } else {
            record.remove();  // the figure shows it until the change is complete
        }
        if (m_person->isEffect(record.m_url)) m_person->removeItem(record.m_url, false);
    });
}

void ClothingManager::removeClothesAtLocation(const std::string& location, bool fUnderwear) {
    if (m_person) removeMatching([&](const ClothingItem& r) { return r.isLocationMatch(location); }, fUnderwear);
}

void ClothingManager::removeClothesAtLocation(ClothingItem& record, bool fUnderwear) {
    if (m_person) removeMatching([&](const ClothingItem& r) { return !r.canWearThisWithThat(record); }, fUnderwear);
}

void ClothingManager::removeColorVariations(ClothingItem& record) {
    forEach([&](ClothingItem& other) {
        if (&other == &record || !other.isWorn() || !record.isColorVariation(other)) return;
        m_isWearingAllItem ? takeOff(other, false) : other.remove();
        other.setTryingOn(false);
    });
}

ClothingItem* ClothingManager::removeVehicles() {
    ClothingItem* last = nullptr;
    forEach([&](ClothingItem& record) {
        if (!record.isWorn() || !record.isVehicle()) return;
        record.remove();
        m_person->removeItem(record.m_url);
        if (record.m_location == "shoe") wearLastShoes();
        last = &record;
    });
    return last;
}

void ClothingManager::removeOutfit(bool fKeepTattoos, bool fKeepHair, bool fAnnounce) {
    if (!m_person) return;
    {
        const ClothingHold hold(m_disableSynch);
        uncover();
        forEach([&](ClothingItem& record) {
            if (record.isSkin() || (fKeepTattoos && record.isTattoo())) return;
            if (fKeepHair && (record.isHair() || record.isFacialHair())) return;
            record.remove();
            m_person->removeItem(record.m_url);
        });
    }
    synch(fAnnounce);
}

void ClothingManager::removeAll(bool fSkin) {
    forEach([&](ClothingItem& record) {
        if (record.isSkin() && !fSkin) return;
        record.remove();
        if (!m_person->isItemLoaded(record.m_url) && !m_person->isCachedItemLoaded(record.m_url)) {
            m_person->removeItem(record.m_url, false);
        }
    });
}

void ClothingManager::removeUnknownItems() {
    for (const std::string& url : m_person->getWornItems()) {
        if (!find([&](const ClothingItem& record) { return record.m_url == url; })) m_person->removeItem(url, false);
    }
}

// --- items for a time ---

ClothingItem* ClothingManager::wearSpecial(const std::string& url, const std::string& location, double duration,
                                           double elapsed, bool fTryingOn, std::int32_t id) {
    if (!m_person) return nullptr;
    duration = std::max(duration, 0.0);
    Ref<ClothingItem> record = getClothingItemForURL(url, &ClothingItem::isSpecial);
    if (!record) record = &add(url, location, true, id, elapsed);
    record->setDuration(duration, elapsed);
    if (record->isExpired()) return record.get();
    if (!record->isWorn()) wear(url, location, false, fTryingOn, true, id);
    if (duration > 0) {
        makeSpecialTimer();
        m_specialItemTimer->add(record);
    }
    return record.get();
}

void ClothingManager::makeSpecialTimer() {
    if (!m_specialItemTimer) m_specialItemTimer = runtime::make<SpecialItemTimer>(*m_person);
    m_specialItemTimer->removeEventListener("timer", {this, &ClothingManager::onSpecialTimerExpiration});
    m_specialItemTimer->listen("timer", this, &ClothingManager::onSpecialTimerExpiration);
}

void ClothingManager::removeSpecialItem(ClothingItem& record) {
    if (!record.isWorn() || !m_person) return;
    const Ref<ClothingItem> keep(&record);
    record.remove();
    record.setTryingOn(false);
    if (m_person->isEffect(record.m_url)) m_person->removeItem(record.m_url, false);
    if (m_specialItemTimer) m_specialItemTimer->remove(record);
    const Records outfit = m_defaultOutfit;
    for (auto entry = outfit.rbegin(); entry != outfit.rend(); ++entry) {
        if (*entry == &record) {
            std::erase_if(m_defaultOutfit, [&](const auto& other) { return other == &record; });
        } else if ((*entry)->isLocationMatch(record.m_location)) {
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
        if (waiting.m_timePutOn == 0) return;  // was never put on
        ClothingItem* worn = getClothingItemWornAtLocation(waiting.m_location, false, false);
        if (worn && !(worn->isSpecial() && waiting.m_timePutOn > worn->m_timePutOn)) return;
        if (worn) worn->remove();
        waiting.wear();
        m_person->addItem(waiting.m_url, false, waiting.m_id);
    });
}

void ClothingManager::activateTempItem(const Item& item) {
    ClothingItem* record = getClothingItemForItem(item);
    if (record && record->isTemporary()) record->m_isSpecial = true;
}

ClothingManager::Records ClothingManager::getSpecialItemsWorn() const {
    Records worn;
    std::copy_if(m_clothes.begin(), m_clothes.end(), std::back_inserter(worn), [](const auto& record) {
        return record->isWorn() && record->isSpecial();
    });
    return worn;
}
bool ClothingManager::isWearingSpecialItem() const { return !getSpecialItemsWorn().empty(); }

void ClothingManager::updateSpecialTimer() {
    if (!m_specialItemTimer) return;
    const Records counted = m_specialItemTimer->getItems();
    for (auto record = counted.rbegin(); record != counted.rend(); ++record) {
        if (!(*record)->isWorn()) m_specialItemTimer->remove(**record);
    }
    const Records worn = getSpecialItemsWorn();
    for (auto record = worn.rbegin(); record != worn.rend(); ++record) {
        if ((*record)->isTemporary() && !(*record)->isExpired()) m_specialItemTimer->add(*record);
    }
    if (worn.empty()) m_specialItemTimer->stop();
    m_specialItemTimer->setVisible(!worn.empty());
}

void ClothingManager::onSpecialTimerExpiration() {
    {
        const ClothingHold hold(m_disableSynch);
        for (const auto& record : m_specialItemTimer->getExpiredItems()) removeSpecialItem(*record);
    }
    synch();
}

}  // namespace zantalia
