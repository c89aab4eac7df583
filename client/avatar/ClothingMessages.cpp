// What the server says of somebody's clothes, and what it is told.
#include <algorithm>

#include "client/avatar/ClothingHelper.h"
#include "client/avatar/ClothingHold.h"
#include "client/avatar/ClothingManager.h"
#include "client/avatar/Person.h"
#include "client/avatar/PersonBuilder.h"
#include "client/avatar/PersonFace.h"
#include "client/avatar/SpecialItemTimer.h"
#include "client/diag/Output.h"
#include "client/model/ItemList.h"
#include "runtime/Clock.h"

namespace zantalia {

static bool isTopOrBottom(const ClothingItem& record) {
    return record.isLocationMatch("top") || record.isLocationMatch("bott");
}

// --- clothes ---

std::string ClothingManager::shownHeadType() const {
    const PersonFace* face = m_person->getFace();
    const PersonPart* head = face ? face->getHeadPart() : nullptr;
    if (!head) return "001";
    std::string type = head->isItem("head") ? ClothingHelper::getHeadType(head->getUrl())
                                            : ClothingHelper::getBeardType(head->getUrl());
    return type.empty() ? "001" : type;
}

void ClothingManager::takeOffBeforeReading(bool fEverything) {
    try {
        if (m_specialItemTimer) m_specialItemTimer->stop();
        m_person->removeDynamicParts();
        if (ClothingItem* beard = getClothingItemWornAtLocation("bear")) beard->remove();
        forEach([](ClothingItem& record) { record.setTryingOn(false); });
        if (fEverything) removeAll();
    } catch (const std::exception& error) {
        Output::warn(std::string("ClothingManager ") + error.what());
        clear();
        m_person->removeAllItems(false);
    }
}

void ClothingManager::wearLooks(const OutfitLooks& looks) {
    const auto differs = [](std::int32_t color, std::uint32_t now) { return std::uint32_t(color) != now; };
    if (differs(looks.skinColor, m_person->getSkinColor())) setSkinColor(std::uint32_t(looks.skinColor));
    if (differs(looks.eyeColor, m_person->getEyeColor())) setEyeColor(std::uint32_t(looks.eyeColor));
    if (differs(looks.hairColor, m_person->getHairColor())) setHairColor(std::uint32_t(looks.hairColor));
    if (differs(looks.eyebrowColor, m_person->getEyebrowColor())) setEyebrowColor(std::uint32_t(looks.eyebrowColor));
    const auto size = [](std::int32_t thousandths) {
        return thousandths ? thousandths / 1000.0 : 1;  // nobody is gone for want of a number
    };
    m_person->setScale(size(looks.upperLeg), size(looks.lowerLeg), size(looks.upperArm), size(looks.lowerArm),
                       size(looks.overall), size(looks.width));
    m_person->setEyeScale(size(looks.eyeScale));
    m_person->setEyeOffset({looks.eyeOffsetX / 100.0, looks.eyeOffsetY / 100.0});
}

OutfitLooks ClothingManager::looks() const {
    const auto parts = [](double size, int of = 1000) { return std::int32_t(std::lround(size * of)); };
    const Person& who = *m_person;
    const runtime::Point eyes = who.getEyeOffset();
    return {
        std::int32_t(who.getSkinColor()),
        std::int32_t(who.getHairColor()),
        std::int32_t(who.getEyeColor()),
        std::int32_t(who.getEyebrowColor()),
        parts(who.getScaleUpperLeg()),
        parts(who.getScaleLowerLeg()),
        parts(who.getScaleUpperArm()),
        parts(who.getScaleLowerArm()),
        parts(who.getOverallScale()),
        parts(who.getWidthScale()),
        parts(who.getEyeScale()),
        parts(eyes.x, 100),
        parts(eyes.y, 100)};
}

bool ClothingManager::wearFromServer(const Records& records) {
    bool fDressed = false;
    for (const auto& record : records) {
        if (!record->m_isWearingOnServer) continue;
        wear(record->m_url, record->m_location, false, false, false, record->m_id, 0, record->m_rank);
        fDressed = fDressed || isTopOrBottom(*record);
    }
    return fDressed;
}

// Those put on first come first: the latest stays.
bool ClothingManager::wearTimedClothes(const Records& records) {
    bool fDressed = false;
    for (const auto& record : records) {
        if (record->isExpired()) {
            m_hasExpiredItems = true;
            continue;
        }
        record->m_isSpecial = true;
        ClothingItem* worn = getClothingItemWornAtLocation(record->m_location, false, false);
        const bool fMakesWay =
            !worn || worn->isUnderwear() || (worn->isSpecial() && worn->m_timePutOn < record->m_timePutOn);
        if (!fMakesWay) continue;
        if (worn) worn->remove();
        wearSpecial(record->m_url, record->m_location, record->m_duration, record->getTimeWorn(), false, record->m_id);
        fDressed = fDressed || isTopOrBottom(*record);
    }
    return fDressed;
}

bool ClothingManager::readFromClothesMessage(const MessageBody& body, const std::string& pathOffset, bool fMale) {
    if (!m_person) return false;
    const auto message = readRecord<ClothesMessage>(body);
    listenToItems(false);
    if (!pathOffset.empty()) m_pathOffset = pathOffset;
    m_hasExpiredItems = m_isNakedOnServer = m_isOutfitNew = false;
    bool fConflict = false;
    Records read;
    {
        const ClothingHold hold(m_disableSynch);
        Person::kCacheLimit = std::max(Person::kCacheLimit, unsigned(body.getNumberChildren()));
        m_headtype = shownHeadType();
        forEach([](ClothingItem& record) { record.m_isWearingOnServer = false; });
        for (const OutfitEntry& entry : message.items) {
            const std::string url = m_pathOffset + entry.url;
            fConflict = fConflict || entry.url.find(fMale ? "/female/" : "/male/") != std::string::npos;
            const double duration = std::max(entry.duration, 0) * 1000.0, worn = double(entry.worn) * 1000;
            ClothingItem& record = add(url, entry.location, duration > 0 && entry.isWorn(), entry.id, worn, entry.rank);
            record.m_duration = std::uint32_t(std::min(duration, 4294967295.0));
            record.m_isWearingOnServer = entry.isWorn();
            record.m_isOwnHair = record.isHair() && Item::isSkinCategory(entry.category);
            if (worn != 0) record.m_timePutOn = double(runtime::Clock::date()) - worn;
            read.push_back(&record);
        }
        std::stable_sort(
            read.begin(), read.end(), [](const auto& a, const auto& b) { return a->m_timePutOn < b->m_timePutOn; });
        std::vector<double> putOn;  // taking off forgets when that was
        for (const auto& record : read) putOn.push_back(record->m_timePutOn);
        takeOffBeforeReading(!read.empty());
        for (std::size_t i = 0; i < read.size(); ++i) read[i]->m_timePutOn = putOn[i];
        Records skin, lasting, timed;
        for (const auto& record : read) {
            if (record->m_isWearingOnServer) {
                (record->isFeature() ? skin : record->isTemporary() ? timed : lasting).push_back(record);
            }
        }
        wearFromServer(skin);
        if (message.looks) wearLooks(*message.looks);
        bool fDressed = wearFromServer(lasting);
        fDressed = wearTimedClothes(timed) || fDressed;
        removeTemporaryUnderwear();
        listenToItems(true);
        m_isNakedOnServer = !fDressed;
        if (fDressed) {
            updateDefaultOutfit();
        } else if (hasDefaultOutfit()) {
            wearDefaultOutfit(true);
        }
    }
    synch();
    for (const auto& record : m_clothes) {
        if (std::find(read.begin(), read.end(), record) == read.end()) record->m_isWearingOnServer = false;
        if (record->m_item) {
            record->m_item->m_OriginalStatus = record->m_isWearingOnServer ? Item::kStatusWorn : Item::kStatusCarried;
        }
        if (!record->m_isWearingOnServer && !record->isSpecial()) record->m_timePutOn = 0;
    }
    return fConflict;
}

void ClothingManager::wearClothesFromServer() {
    if (!m_person) return;
    {
        const ClothingHold hold(m_disableSynch);
        removeAll();
        forEach([&](ClothingItem& record) {
            if (record.m_isWearingOnServer) putOn(record, false);
        });
    }
    synch();
}

// --- trying on ---

void ClothingManager::removeTryClothes() {
    forEach([](ClothingItem& record) {
        if (!record.isWorn() || !record.isTryingOn() || record.isSpecial()) return;
        record.remove();
        record.setTryingOn(false);
    });
}

void ClothingManager::readFromTryClothesMessage(const MessageBody& body, const std::string& pathOffset) {
    if (!m_person) return;
    if (!pathOffset.empty()) m_pathOffset = pathOffset;
    listenToItems(false);
    bool fSkinDeep = false;
    {
        const ClothingHold hold(m_disableSynch);
        removeTryClothes();
        const auto tries = readRecord<ClothesMessage>(body);
        if (tries.items.empty()) wearClothesFromServer();  // he has his own on again
        for (const OutfitEntry& entry : tries.items) {
            const std::string url = m_pathOffset + entry.url;
            fSkinDeep = fSkinDeep || entry.url.find("skindeep") != std::string::npos;
            if (entry.status != "c") {
                wear(url, entry.location, false, true);
            } else if (ClothingItem* worn = getClothingItemForURL(url, &ClothingItem::isWorn)) {
                worn->remove();
            }
        }
        if (fSkinDeep) wearUnderwear("skindeep");
    }
    listenToItems(true);
    synch();
}

ClothingManager::Records ClothingManager::getTryOnClothes() const {
    Records tries;
    std::copy_if(m_clothes.begin(), m_clothes.end(), std::back_inserter(tries), [](const auto& record) {
        return record->isWorn() && record->isTryingOn() && !record->isSpecial();
    });
    return tries;
}
bool ClothingManager::isTryingOnClothes() const { return !getTryOnClothes().empty(); }

void ClothingManager::removeJacketIfTryingOnShirt() {
    for (const auto& record : getTryOnClothes()) {
        const bool fShirt = record->m_location == "top" || record->m_location == "full";
        if (fShirt && !isTryingOnClothesAtLocation("coat")) removeClothesAtLocation(std::string("coat"), true);
    }
}

void ClothingManager::wearUnderwear(const std::string& type) {
    if (!m_person) return;
    const bool fSkinDeep = type == "skindeep";
    {
        const ClothingHold hold(m_disableSynch);
        uncover();
        forEach([&](ClothingItem& record) {
            if (!record.isWorn() || record.isSkin() || record.isTattoo() || record.isUnderwear()) return;
            if (record.isFacialHair()) return;
            if ((record.isHair() && !fSkinDeep) || m_person->isEffect(record.m_url)) return;
            takeOff(record, !record.isHair());
        });
        if (fSkinDeep) {
            const auto& urls = m_person->isFemale() ? ClothingHelper::SkinDeepFemaleUnderwearURLs
                                                    : ClothingHelper::SkinDeepMaleUnderwearURLs;
            for (const auto& [location, url] : urls) wear(m_pathOffset + url, location, false, true);
        }
    }
    synch();
}

void ClothingManager::cacheUnderwear(const std::string& pathOffset) {
    if (!m_person) return;
    const std::string path = pathOffset.empty() ? m_pathOffset : pathOffset;
    const auto& urls = m_person->isMale() ? ClothingHelper::MaleUnderwearURLs : ClothingHelper::FemaleUnderwearURLs;
    for (const auto& [location, url] : urls) add(path + url, location);
    PersonBuilder::loadClothesModule(
        path + "i/avatars/attire/underwear/" + (m_person->isFemale() ? "female1" : "male1"),
        {this, [this, path](const PersonBuilder::ClothesModule& module) {
             if (!m_person) return;
             for (auto item = module.items.rbegin(); item != module.items.rend(); ++item) {
                 const std::string url = path + (*item)["url"];
                 if (m_person->isWearingItem(url) || m_person->isCachedItem(url)) continue;
                 m_person->holdItem(url);
                 m_person->createPartsForItem(url, *item, 0, module.clip.get());
             }
         }});
}

// --- outfits ---

Ref<ClothingItem> ClothingManager::findPermanent(const ClothingItem& record) const {
    return find([&](const ClothingItem& other) {
        if (other.isSpecial()) return false;
        if (record.getRank() != 0) return other.m_rank == record.getRank() && other.m_id == record.m_id;
        return record.m_id != 0 ? other.m_id == record.m_id : other.m_url == record.m_url;
    });
}

bool ClothingManager::readOutfitFromMessage(const MessageBody& body, const std::string& pathOffset) {
    if (!m_person) return false;
    const std::string path = pathOffset.empty() ? m_pathOffset : pathOffset;
    const auto outfit = readRecord<OutfitMessage>(body);
    const auto refuse = [](const char* why) {
        Output::error(why);
        return false;
    };
    if (outfit.type != OutfitMessage::kClothing) return refuse("invalid outfit type");
    if (outfit.slot != kDefaultSlot && outfit.slot != kCurrentSlot) return refuse("Invalid slot not 99");
    if (!outfit.items) return refuse("missing items?");
    if (outfit.items->list.empty()) return false;
    if (outfit.slot == kCurrentSlot) {
        wearOutfit(outfit.items->list, path);
        return true;
    }
    if (m_isOutfitNew) return true;  // he has chosen something since
    std::erase_if(m_defaultOutfit, [](const Ref<ClothingItem>& one) {
        return !one->isTemporary() && !one->isSpecial();  // no server keeps what passes
    });
    for (const OutfitEntry& entry : outfit.items->list) {
        const std::string url = path + entry.url;
        ClothingItem* record = findClothingItem(url, entry.id, entry.rank, false);
        if (!record) record = &add(url, entry.location, false, entry.id, 0, entry.rank);
        if (record->m_location != "all" && !record->isExpired()) m_defaultOutfit.push_back(record);
    }
    if (m_isNakedOnServer) wearDefaultOutfit(true);
    return true;
}

void ClothingManager::wearOutfit(const std::vector<OutfitEntry>& items, const std::string& pathOffset) {
    if (!m_person) return;
    const std::string path = pathOffset.empty() ? m_pathOffset : pathOffset;
    bool fAll = false;
    {
        const ClothingHold hold(m_disableSynch);
        m_lastShoesURL.clear();
        removeAll();
        forEach([](ClothingItem& record) { record.setTryingOn(false); });
        for (auto entry = items.rbegin(); entry != items.rend(); ++entry) {
            if (!Item::isClothesCategory(entry->category) && !Item::isSkinCategory(entry->category)) continue;
            if (fAll && ClothingHelper::compareLocations(entry->location, "all")) continue;
            fAll = fAll || entry->location == "all";
            wear(path + entry->url, entry->location, false, false, false, entry->id, 0, entry->rank);
        }
        m_isWearingAllItem = fAll;
    }
    synch();
}

// What runs for a time is kept in none, and stays on. What somebody else is heard to wear is all that he wears.
void ClothingManager::wearKeptOutfit(const std::vector<OutfitEntry>& items) {
    if (!m_person) return;
    updateDefaultOutfit();  // the kept one may be another shape
    {
        const ClothingHold hold(m_disableSynch);
        wearOutfit(items);
        wearWaiting();
    }
    synch();
}

void ClothingManager::updateDefaultOutfit() {
    if (isWearingItemAtLocation("all")) return;
    const auto owns = [&](const char* location) {
        return find([&](const ClothingItem& record) {
            return !record.isSkin() && !record.isUnderwear() && record.isLocationMatch(location);
        });
    };
    if (!owns("top") || !owns("bott")) return;
    m_defaultOutfit.clear();
    for (const auto& record : m_clothes) {
        if (record->isWorn() && !record->isTryingOn()) m_defaultOutfit.push_back(record);
    }
    m_isOutfitNew = true;
}

void ClothingManager::wearDefaultOutfit(bool fKeepClothes) {
    if (!hasDefaultOutfit() || !m_person) return Output::info("wearDefaultOutfit but doesn't have one");
    {
        const ClothingHold hold(m_disableSynch);
        if (!fKeepClothes) removeAll();
        for (const auto& record : Records(m_defaultOutfit)) {
            const ClothingItem* worn = getClothingItemWornAtLocation(record->m_location, false);
            if (!fKeepClothes || !worn || worn->isUnderwear()) putOn(*record, false);
        }
    }
    synch();
}

bool ClothingManager::shouldSaveDefaultOutfit() const {
    const auto all = [&](auto flag) {
        return find([&](const ClothingItem& record) { return record.m_location == "all" && record.*flag; });
    };
    return !m_isNakedOnServer && all(&ClothingItem::m_isWearing) &&
           (m_isOutfitNew || !all(&ClothingItem::m_isWearingOnServer));
}

bool ClothingManager::isUncovered() const {
    return find([](const ClothingItem& record) {
        return record.m_location == "all" && record.m_isWearingOnServer && !record.isWorn();
    });
}

bool ClothingManager::isCoveredAnew() const {
    const ClothingItem* shape = getClothingItemWornAtLocation("all");
    return m_isOutfitNew && shape && shape->m_isWearingOnServer;
}

bool ClothingManager::isOutfitEmpty() const {
    return !find([](const ClothingItem& r) {
        return r.isWorn() && !r.isUnderwear() && !r.isSkin() && !r.isHair() && !r.isFacialHair();
    });
}

bool ClothingManager::isDressed() const {
    return std::ranges::all_of(std::array{"top", "bott"}, [this](const char* place) {
        return find([place](const ClothingItem& r) {
            return r.isWorn() && !r.isUnderwear() && r.isLocationMatch(place);
        });
    });
}

// --- for the server ---

static std::string withoutPath(std::string url, const std::string& path) {
    const std::size_t at = path.empty() ? std::string::npos : url.find(path);
    return at == std::string::npos ? url : url.erase(at, path.size());
}

OutfitMessage ClothingManager::outfit(std::int32_t userid, bool fDefault) const {
    OutfitMessage outfit{.slot = fDefault ? kDefaultSlot : kCurrentSlot, .userid = userid, .items = {{}}};
    for (const auto& record : fDefault ? m_defaultOutfit : m_clothes) {
        if (fDefault ? record->isTemporary() || record->isSpecial() : !record->isWorn()) continue;
        OutfitEntry& entry = outfit.items->list.emplace_back();
        entry.url = withoutPath(record->m_url, m_pathOffset);
        entry.location = record->m_location;
        entry.id = record->m_id;
        entry.rank = record->getRank();
        entry.duration = std::int32_t(record->m_duration / 1000);
        entry.category = record->getCategory();
    }
    return outfit;
}

UpdateClothes ClothingManager::changes(std::int32_t userid) {
    UpdateClothes update{true, userid, {}};
    for (const auto& record : m_clothes) {
        if (!record->isRanked() || record->isFeature() || record->isWorn() == record->m_isWearingOnServer) continue;
        if (record->isSpecial() && !record->isWorn()) continue;
        if (record->isWorn() && record->isTemporary()) record->m_isSpecial = true;
        const std::string status = record->isWorn() ? Item::kStatusWorn : Item::kStatusCarried;
        update.items.push_back({record->getRank(), record->m_id, status});
        if (record->m_item) record->m_item->setStatus(status);
    }
    return update;
}

void ClothingManager::keepChanges() {
    m_isOutfitNew = false;
    forEach([](ClothingItem& record) {
        if (record.isRanked() && !record.isFeature()) record.m_isWearingOnServer = record.isWorn();
    });
}

void ClothingManager::setInventory(const ItemList& items) {
    Records merged;
    for (const Ref<Item>& item : items.items()) {
        if (item->isSkin() || item->isSold() || item->isStackable()) continue;
        ClothingItem* record = addItem(item);
        if (record && std::find(merged.begin(), merged.end(), record) == merged.end()) merged.push_back(record);
    }
    const std::size_t owned = merged.size();
    for (const auto& record : m_clothes) {
        if (std::find(merged.begin(), merged.end(), record) != merged.end()) continue;
        const auto same = std::find_if(merged.begin(), merged.begin() + std::ptrdiff_t(owned), [&](const auto& other) {
            return record->m_rank != 0 && other->m_rank == record->m_rank;
        });
        if (same != merged.begin() + std::ptrdiff_t(owned)) {
            (*same)->m_timePutOn = record->m_timePutOn;
            (*same)->m_isSpecial = record->m_isSpecial;
            continue;
        }
        merged.push_back(record);
        if (record->isTemporary() && record->m_item) activateTempItem(*record->m_item);
    }
    m_clothes = std::move(merged);
    if (!hasDefaultOutfit()) return;
    Records outfit;
    for (const auto& record : m_defaultOutfit) {
        const bool fThere = std::find(m_clothes.begin(), m_clothes.end(), record) != m_clothes.end();
        if (const Ref<ClothingItem> kept = fThere ? record : findPermanent(*record)) outfit.push_back(kept);
    }
    m_defaultOutfit = std::move(outfit);
    updateDefaultOutfit();
}

}  // namespace zantalia
