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
    const PersonFace* face = person_->getFace();
    const PersonPart* head = face ? face->getHeadPart() : nullptr;
    if (!head) return "001";
    std::string type = head->isItem("head") ? ClothingHelper::getHeadType(head->getUrl())
                                            : ClothingHelper::getBeardType(head->getUrl());
    return type.empty() ? "001" : type;
}

void ClothingManager::takeOffBeforeReading(bool fEverything) {
    try {
        if (specialItemTimer_) specialItemTimer_->stop();
        person_->removeDynamicParts();
        if (ClothingItem* beard = getClothingItemWornAtLocation("bear")) beard->remove();
        forEach([](ClothingItem& record) { record.setTryingOn(false); });
        if (fEverything) removeAll();
    } catch (const std::exception& error) {
        Output::warn(std::string("ClothingManager ") + error.what());
        clear();
        person_->removeAllItems(false);
    }
}

void ClothingManager::wearLooks(const OutfitLooks& looks) {
    const auto differs = [](int color, std::uint32_t now) { return std::uint32_t(color) != now; };
    if (differs(looks.skinColor, person_->getSkinColor())) setSkinColor(std::uint32_t(looks.skinColor));
    if (differs(looks.eyeColor, person_->getEyeColor())) setEyeColor(std::uint32_t(looks.eyeColor));
    if (differs(looks.hairColor, person_->getHairColor())) setHairColor(std::uint32_t(looks.hairColor));
    if (differs(looks.eyebrowColor, person_->getEyebrowColor())) setEyebrowColor(std::uint32_t(looks.eyebrowColor));
    const auto size = [](int thousandths) {
        return thousandths ? thousandths / 1000.0 : 1;  // nobody is gone for want of a number
    };
    person_->setScale(size(looks.upperLeg), size(looks.lowerLeg), size(looks.upperArm), size(looks.lowerArm),
                      size(looks.overall), size(looks.width));
    person_->setEyeScale(size(looks.eyeScale));
    person_->setEyeOffset({looks.eyeOffsetX / 100.0, looks.eyeOffsetY / 100.0});
}

OutfitLooks ClothingManager::looks() const {
    const auto parts = [](double size, int of = 1000) { return int(std::lround(size * of)); };
    const Person& who = *person_;
    const runtime::Point eyes = who.getEyeOffset();
    return {
        int(who.getSkinColor()),
        int(who.getHairColor()),
        int(who.getEyeColor()),
        int(who.getEyebrowColor()),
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
        if (!record->isWearingOnServer_) continue;
        wear(record->url_, record->location_, false, false, false, record->id_, 0, record->rank_);
        fDressed = fDressed || isTopOrBottom(*record);
    }
    return fDressed;
}

// Those put on first come first: the latest stays.
bool ClothingManager::wearTimedClothes(const Records& records) {
    bool fDressed = false;
    for (const auto& record : records) {
        if (record->isExpired()) {
            hasExpiredItems_ = true;
            continue;
        }
        record->isSpecial_ = true;
        ClothingItem* worn = getClothingItemWornAtLocation(record->location_, false, false);
        const bool fMakesWay =
            !worn || worn->isUnderwear() || (worn->isSpecial() && worn->timePutOn_ < record->timePutOn_);
        if (!fMakesWay) continue;
        if (worn) worn->remove();
        wearSpecial(record->url_, record->location_, record->duration_, record->getTimeWorn(), false, record->id_);
        fDressed = fDressed || isTopOrBottom(*record);
    }
    return fDressed;
}

bool ClothingManager::readFromClothesMessage(const MessageBody& body, const std::string& pathOffset, bool fMale) {
    if (!person_) return false;
    const auto message = readRecord<ClothesMessage>(body);
    listenToItems(false);
    if (!pathOffset.empty()) pathOffset_ = pathOffset;
    hasExpiredItems_ = isNakedOnServer_ = isOutfitNew_ = false;
    bool fConflict = false;
    Records read;
    {
        const ClothingHold hold(disableSynch_);
        Person::kCacheLimit = std::max(Person::kCacheLimit, unsigned(body.getNumberChildren()));
        headtype_ = shownHeadType();
        forEach([](ClothingItem& record) { record.isWearingOnServer_ = false; });
        for (const OutfitEntry& entry : message.items) {
            const std::string url = pathOffset_ + entry.url;
            fConflict = fConflict || entry.url.find(fMale ? "/female/" : "/male/") != std::string::npos;
            const double duration = std::max(entry.duration, 0) * 1000.0, worn = double(entry.worn) * 1000;
            ClothingItem& record = add(url, entry.location, duration > 0 && entry.isWorn(), entry.id, worn, entry.rank);
            record.duration_ = std::uint32_t(std::min(duration, 4294967295.0));
            record.isWearingOnServer_ = entry.isWorn();
            record.isOwnHair_ = record.isHair() && Item::isSkinCategory(entry.category);
            if (worn != 0) record.timePutOn_ = double(runtime::Clock::date()) - worn;
            read.push_back(&record);
        }
        std::stable_sort(
            read.begin(), read.end(), [](const auto& a, const auto& b) { return a->timePutOn_ < b->timePutOn_; });
        std::vector<double> putOn;  // taking off forgets when that was
        for (const auto& record : read) putOn.push_back(record->timePutOn_);
        takeOffBeforeReading(!read.empty());
        for (std::size_t i = 0; i < read.size(); ++i) read[i]->timePutOn_ = putOn[i];
        Records skin, lasting, timed;
        for (const auto& record : read) {
            if (record->isWearingOnServer_) {
                (record->isFeature() ? skin : record->isTemporary() ? timed : lasting).push_back(record);
            }
        }
        wearFromServer(skin);
        if (message.looks) wearLooks(*message.looks);
        bool fDressed = wearFromServer(lasting);
        fDressed = wearTimedClothes(timed) || fDressed;
        removeTemporaryUnderwear();
        listenToItems(true);
        isNakedOnServer_ = !fDressed;
        if (fDressed) {
            updateDefaultOutfit();
        } else if (hasDefaultOutfit()) {
            wearDefaultOutfit(true);
        }
    }
    synch();
    for (const auto& record : clothes_) {
        if (std::find(read.begin(), read.end(), record) == read.end()) record->isWearingOnServer_ = false;
        if (record->item_) {
            record->item_->originalStatus_ = record->isWearingOnServer_ ? Item::kStatusWorn : Item::kStatusCarried;
        }
        if (!record->isWearingOnServer_ && !record->isSpecial()) record->timePutOn_ = 0;
    }
    return fConflict;
}

void ClothingManager::wearClothesFromServer() {
    if (!person_) return;
    {
        const ClothingHold hold(disableSynch_);
        removeAll();
        forEach([&](ClothingItem& record) {
            if (record.isWearingOnServer_) putOn(record, false);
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
    if (!person_) return;
    if (!pathOffset.empty()) pathOffset_ = pathOffset;
    forgetOld();
    listenToItems(false);
    bool fSkinDeep = false;
    {
        const ClothingHold hold(disableSynch_);
        removeTryClothes();
        const auto tries = readRecord<ClothesMessage>(body);
        if (tries.items.empty()) wearClothesFromServer();  // he has his own on again
        for (const OutfitEntry& entry : tries.items) {
            const std::string url = pathOffset_ + entry.url;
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
    std::copy_if(clothes_.begin(), clothes_.end(), std::back_inserter(tries), [](const auto& record) {
        return record->isWorn() && record->isTryingOn() && !record->isSpecial();
    });
    return tries;
}
bool ClothingManager::isTryingOnClothes() const { return !getTryOnClothes().empty(); }

void ClothingManager::removeJacketIfTryingOnShirt() {
    for (const auto& record : getTryOnClothes()) {
        const bool fShirt = record->location_ == "top" || record->location_ == "full";
        if (fShirt && !isTryingOnClothesAtLocation("coat")) removeClothesAtLocation(std::string("coat"), true);
    }
}

void ClothingManager::wearUnderwear(const std::string& type) {
    if (!person_) return;
    const bool fSkinDeep = type == "skindeep";
    {
        const ClothingHold hold(disableSynch_);
        uncover();
        forEach([&](ClothingItem& record) {
            if (!record.isWorn() || record.isSkin() || record.isTattoo() || record.isUnderwear()) return;
            if (record.isFacialHair()) return;
            if ((record.isHair() && !fSkinDeep) || person_->isEffect(record.url_)) return;
            takeOff(record, !record.isHair());
        });
        if (fSkinDeep) {
            const auto& urls = person_->isFemale() ? ClothingHelper::SkinDeepFemaleUnderwearURLs
                                                   : ClothingHelper::SkinDeepMaleUnderwearURLs;
            for (const auto& [location, url] : urls) wear(pathOffset_ + url, location, false, true);
        }
    }
    synch();
}

void ClothingManager::cacheUnderwear(const std::string& pathOffset) {
    if (!person_) return;
    const std::string path = pathOffset.empty() ? pathOffset_ : pathOffset;
    const auto& urls = person_->isMale() ? ClothingHelper::MaleUnderwearURLs : ClothingHelper::FemaleUnderwearURLs;
    for (const auto& [location, url] : urls) add(path + url, location);
    PersonBuilder::loadClothesModule(
        path + "i/avatars/attire/underwear/" + (person_->isFemale() ? "female1" : "male1"),
        {this, [this, path](const PersonBuilder::ClothesModule& module) {
             if (!person_) return;
             for (auto item = module.items.rbegin(); item != module.items.rend(); ++item) {
                 const std::string url = path + (*item)["url"];
                 if (person_->isWearingItem(url) || person_->isCachedItem(url)) continue;
                 person_->holdItem(url);
                 person_->createPartsForItem(url, *item, 0, module.clip.get());
             }
         }});
}

// --- outfits ---

Ref<ClothingItem> ClothingManager::findPermanent(const ClothingItem& record) const {
    return find([&](const ClothingItem& other) {
        if (other.isSpecial()) return false;
        if (record.getRank() != 0) return other.rank_ == record.getRank() && other.id_ == record.id_;
        return record.id_ != 0 ? other.id_ == record.id_ : other.url_ == record.url_;
    });
}

bool ClothingManager::readOutfitFromMessage(const MessageBody& body, const std::string& pathOffset) {
    if (!person_) return false;
    const std::string path = pathOffset.empty() ? pathOffset_ : pathOffset;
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
        forgetOld();
        wearOutfit(outfit.items->list, path);
        return true;
    }
    if (isOutfitNew_) return true;  // he has chosen something since
    std::erase_if(defaultOutfit_, [](const Ref<ClothingItem>& one) {
        return !one->isTemporary() && !one->isSpecial();  // no server keeps what passes
    });
    for (const OutfitEntry& entry : outfit.items->list) {
        const std::string url = path + entry.url;
        ClothingItem* record = findClothingItem(url, entry.id, entry.rank, false);
        if (!record) record = &add(url, entry.location, false, entry.id, 0, entry.rank);
        if (record->location_ != "all" && !record->isExpired()) defaultOutfit_.push_back(record);
    }
    if (isNakedOnServer_) wearDefaultOutfit(true);
    return true;
}

void ClothingManager::wearOutfit(const std::vector<OutfitEntry>& items, const std::string& pathOffset) {
    if (!person_) return;
    const std::string path = pathOffset.empty() ? pathOffset_ : pathOffset;
    bool fAll = false;
    {
        const ClothingHold hold(disableSynch_);
        lastShoesURL_.clear();
        removeAll();
        forEach([](ClothingItem& record) { record.setTryingOn(false); });
        for (auto entry = items.rbegin(); entry != items.rend(); ++entry) {
            if (!Item::isClothesCategory(entry->category) && !Item::isSkinCategory(entry->category)) continue;
            if (fAll && ClothingHelper::compareLocations(entry->location, "all")) continue;
            fAll = fAll || entry->location == "all";
            wear(path + entry->url, entry->location, false, false, false, entry->id, 0, entry->rank);
        }
        isWearingAllItem_ = fAll;
    }
    synch();
}

// What runs for a time is kept in none, and stays on. What somebody else is heard to wear is all that he wears.
void ClothingManager::wearKeptOutfit(const std::vector<OutfitEntry>& items) {
    if (!person_) return;
    updateDefaultOutfit();  // the kept one may be another shape
    {
        const ClothingHold hold(disableSynch_);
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
    defaultOutfit_.clear();
    for (const auto& record : clothes_) {
        if (record->isWorn() && !record->isTryingOn()) defaultOutfit_.push_back(record);
    }
    isOutfitNew_ = true;
}

void ClothingManager::wearDefaultOutfit(bool fKeepClothes) {
    if (!hasDefaultOutfit() || !person_) return Output::info("wearDefaultOutfit but doesn't have one");
    {
        const ClothingHold hold(disableSynch_);
        if (!fKeepClothes) removeAll();
        for (const auto& record : Records(defaultOutfit_)) {
            const ClothingItem* worn = getClothingItemWornAtLocation(record->location_, false);
            if (!fKeepClothes || !worn || worn->isUnderwear()) putOn(*record, false);
        }
    }
    synch();
}

bool ClothingManager::shouldSaveDefaultOutfit() const {
    const auto all = [&](auto flag) {
        return find([&](const ClothingItem& record) { return record.location_ == "all" && record.*flag; });
    };
    return !isNakedOnServer_ && all(&ClothingItem::isWearing_) &&
           (isOutfitNew_ || !all(&ClothingItem::isWearingOnServer_));
}

bool ClothingManager::isUncovered() const {
    return find([](const ClothingItem& record) {
        return record.location_ == "all" && record.isWearingOnServer_ && !record.isWorn();
    });
}

bool ClothingManager::isCoveredAnew() const {
    const ClothingItem* shape = getClothingItemWornAtLocation("all");
    return isOutfitNew_ && shape && shape->isWearingOnServer_;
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

OutfitMessage ClothingManager::outfit(int userid, bool fDefault) const {
    OutfitMessage outfit{.slot = fDefault ? kDefaultSlot : kCurrentSlot, .userid = userid, .items = {{}}};
    for (const auto& record : fDefault ? defaultOutfit_ : clothes_) {
        if (fDefault ? record->isTemporary() || record->isSpecial() : !record->isWorn()) continue;
        OutfitEntry& entry = outfit.items->list.emplace_back();
        entry.url = withoutPath(record->url_, pathOffset_);
        entry.location = record->location_;
        entry.id = record->id_;
        entry.rank = record->getRank();
        entry.duration = int(record->duration_ / 1000);
        entry.category = record->getCategory();
    }
    return outfit;
}

UpdateClothes ClothingManager::changes(int userid) {
    UpdateClothes update{true, userid, {}};
    for (const auto& record : clothes_) {
        if (!record->isRanked() || record->isFeature() || record->isWorn() == record->isWearingOnServer_) continue;
        if (record->isSpecial() && !record->isWorn()) continue;
        if (record->isWorn() && record->isTemporary()) record->isSpecial_ = true;
        const std::string status = record->isWorn() ? Item::kStatusWorn : Item::kStatusCarried;
        update.items.push_back({record->getRank(), record->id_, status});
        if (record->item_) record->item_->setStatus(status);
    }
    return update;
}

void ClothingManager::keepChanges() {
    isOutfitNew_ = false;
    forEach([](ClothingItem& record) {
        if (record.isRanked() && !record.isFeature()) record.isWearingOnServer_ = record.isWorn();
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
    for (const auto& record : clothes_) {
        if (std::find(merged.begin(), merged.end(), record) != merged.end()) continue;
        const auto same = std::find_if(merged.begin(), merged.begin() + std::ptrdiff_t(owned), [&](const auto& other) {
            return record->rank_ != 0 && other->rank_ == record->rank_;
        });
        if (same != merged.begin() + std::ptrdiff_t(owned)) {
            (*same)->timePutOn_ = record->timePutOn_;
            (*same)->isSpecial_ = record->isSpecial_;
            continue;
        }
        merged.push_back(record);
        if (record->isTemporary() && record->item_) activateTempItem(*record->item_);
    }
    clothes_ = std::move(merged);
    if (!hasDefaultOutfit()) return;
    Records outfit;
    for (const auto& record : defaultOutfit_) {
        const bool fThere = std::find(clothes_.begin(), clothes_.end(), record) != clothes_.end();
        if (const Ref<ClothingItem> kept = fThere ? record : findPermanent(*record)) outfit.push_back(kept);
    }
    defaultOutfit_ = std::move(outfit);
    updateDefaultOutfit();
}

}  // namespace zantalia
