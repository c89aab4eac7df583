// What a figure must have on, and how it comes to show exactly what is worn.
#include <algorithm>

#include "client/avatar/ChangeAnimation.h"
#include "client/avatar/ClothingHelper.h"
#include "client/avatar/ClothingHold.h"
#include "client/avatar/ClothingManager.h"
#include "client/avatar/Person.h"
#include "client/avatar/PersonPart.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"

namespace zantalia {

using runtime::Event;
using runtime::Rect;

// --- underwear ---

bool ClothingManager::wearUnderwearAtLocation(const std::string& location) {
    if (location.empty() || !person_) return false;
    bool fFound = false, fWorn = false;
    const auto show = [&](ClothingItem& record) {
        record.wear();
        fWorn = true;
        if (person_->isCachedItem(record.url_) && person_->isCachedItemLoaded(record.url_)) {
            person_->addItem(record.url_, false, record.id_);
        } else {
            person_->cacheItem(record.url_, record.id_);
        }
    };
    forEach([&](ClothingItem& record) {
        // What shows tattoos is only worn for them.
        const bool fSkinDeep = record.url_.find("skindeep") != std::string::npos;
        if (!record.isUnderwear() || fSkinDeep || !record.isLocationMatch(location)) return;
        if (failedUnderwear_.contains(record.url_)) return;
        fFound = true;
        if (!record.isWorn()) show(record);
    });
    const auto& mustWear = ClothingHelper::kMustWear;
    if (!fFound && std::find(mustWear.begin(), mustWear.end(), location) != mustWear.end()) {
        if (auto underwear = ClothingItem::getDefaultUnderwear(person_->isMale(), location, pathOffset_)) {
            if (failedUnderwear_.contains(underwear->url_)) return false;
            show(append(underwear));
        }
    }
    return fWorn;
}

bool ClothingManager::removeUnderwearAtLocation(const std::string& location, bool fLeaveOnPerson) {
    if (location.empty() || !person_) return false;
    bool fRemoved = false;
    forEach([&](ClothingItem& record) {
        if (!record.isWorn() || !record.isUnderwear() || !record.isLocationMatch(location)) return;
        record.remove();
        record.setTryingOn(false);
        if (!fLeaveOnPerson) person_->removeItem(record.url_);
        fRemoved = true;
    });
    return fRemoved;
}

void ClothingManager::removeTemporaryUnderwear(bool fLeaveOnPerson) {
    forEach([&](ClothingItem& record) {
        if (record.isWorn() && !record.isUnderwear()) removeUnderwearAtLocation(record.location_, fLeaveOnPerson);
    });
}

// --- face and must-wear ---

void ClothingManager::checkFace() {
    if (isWearingAllItem_ || !person_) return;
    for (const std::string& code : ClothingHelper::kFace) {
        if (isWearingItemAtLocation(code) || (code == "head" && isWearingItemAtLocation("bear"))) continue;
        auto known = face_.find(code);
        if (known == face_.end()) continue;
        known->second->wear();
        person_->addItem(known->second->url_, false, known->second->id_);
    }
}

bool ClothingManager::isOptionalLocation(const std::string& location) {
    const auto matches = [&](const std::string& code) { return ClothingHelper::compareLocations(location, code); };
    return std::none_of(ClothingHelper::kMustWear.begin(), ClothingHelper::kMustWear.end(), matches) &&
           std::none_of(ClothingHelper::kFace.begin(), ClothingHelper::kFace.end(), matches);
}

bool ClothingManager::checkClothes(bool fFill) {
    if (!person_) return false;
    checkFace();
    if (person_->isHeadOnly()) return true;
    bool fComplete = true;
    for (const std::string& code : ClothingHelper::kMustWear) {
        const bool fCovered = getClothingItemWornAtLocation(code, false);
        fComplete = (fCovered || (fFill && wearUnderwearAtLocation(code))) && fComplete;
    }
    return fComplete;
}

bool ClothingManager::isValidCharacter(bool fRequireCached) {
    if (!person_ || person_->getBodyType() == Person::kUnknown) return false;
    if (fRequireCached && !person_->isAllCachedItemsLoaded()) return false;
    return person_->isAllWornItemsLoaded() && checkClothes();
}

// --- colours ---

void ClothingManager::setSkinColor(std::uint32_t color) {
    removeClothesAtLocation(std::string("cans"), false);
    person_->setSkinColor(color);
}
void ClothingManager::setHairColor(std::uint32_t color) {
    removeClothesAtLocation(std::string("canh"), false);
    person_->setHairColor(color);
}
void ClothingManager::setEyeColor(std::uint32_t color) {
    removeClothesAtLocation(std::string("cane"), false);
    person_->setEyeColor(color);
}
void ClothingManager::setEyebrowColor(std::uint32_t color) { person_->setEyebrowColor(color); }

// --- marks over the heads of inhabitants ---

void ClothingManager::enableNPCMarkers(bool fOn, const std::string& url) {
    npcMarkerEnabled_ = fOn;
    if (!fOn) return removeNPCMarkers();
    Ref<ClothingItem> marker;
    if (!url.empty()) {
        forEach([&](ClothingItem& record) {
            if (record.isNPCMarker() && record.url_ != url) record.remove();
        });
        marker = &add(url, "npc");
        marker->wear();
    } else {
        forEach([&](ClothingItem& record) {
            if (record.isNPCMarker()) marker = &record;
        });
    }
    if (!marker || !marker->isWorn()) return;
    person_->addItem(marker->url_);
    adjustNPCMarker();
}

void ClothingManager::removeNPCMarkers() {
    forEach([&](ClothingItem& record) {
        if (record.isNPCMarker()) person_->removeItem(record.url_);
    });
}

void ClothingManager::adjustNPCMarker() {
    constexpr double kAboveHead = 40;
    const auto head = person_->getHeadBounds(person_);
    if (!head || head->width == 0) return;
    forEach([&](ClothingItem& record) {
        if (!record.isNPCMarker() || !record.isWorn()) return;
        person_->forEachPartOfItem(record.url_, [&](PersonPart& part) {
            const double bottom = part.bounds(person_).bottom();
            const runtime::Point pivot = part.getPivot();
            if (part.isLoaded()) part.setPivot({pivot.x, pivot.y - (head->y - bottom - kAboveHead)});
        });
    });
}

void ClothingManager::enableItemAnimation(bool fOn) {
    itemAnimationEnabled_ = fOn;
    if (person_) person_->enableItemAnimationAll(fOn);
}

// --- showing what is worn ---

void ClothingManager::listenToItems(bool fListen) {
    person_->removeEventListener(PersonEvent::ITEM_LOADED, {this, &ClothingManager::onItemLoaded});
    if (fListen) person_->addEventListener(PersonEvent::ITEM_LOADED, {this, &ClothingManager::onItemLoaded}, false, 1);
}

void ClothingManager::onItemLoaded(PersonEvent& event) {
    if (isWearing(event.getUrl())) synch();
}

void ClothingManager::onLoadFail(PersonEvent& event) {
    const Ref<ClothingManager> keep(this);
    const std::string url = event.getUrl();
    Output::warn("ClothingManager " + person_->toString() + ": Error - >>>>> clothing load failure " + url);
    person_->removeItem(url, false);
    if (Ref<ClothingItem> record = getClothingItemForURL(url)) {
        // What nobody can get is not put on again and again.
        if (record->isUnderwear()) failedUnderwear_.insert(url);
        if (record->isSpecial()) removeSpecialItem(*record);  // he wears his own clothes again
        if (!record->isSkin()) forget(*record);               // his face is his, seen or not
        record->remove();
        std::erase_if(face_, [&](const auto& face) { return face.second == record; });
        std::erase(defaultOutfit_, record);
    }
    synch();
    dispatchEvent(Event(CLOTHING_CHANGE_ERROR));
}

// Everything that is to be shown has come: people change as a whole.
bool ClothingManager::isReadyToShow() const {
    return person_ && disableSynch_ == 0 && person_->isAllWornItemsLoaded() &&
           std::none_of(clothes_.begin(), clothes_.end(), [&](const Ref<ClothingItem>& record) {
               return record->isWorn() && !person_->isWearingItem(record->url_) &&
                      person_->isCachedItem(record->url_) && !person_->isCachedItemLoaded(record->url_);
           });
}

void ClothingManager::whenShown(const Callback<void()>& shown) {
    constexpr double kLookAgain = 100;
    if (isReadyToShow()) finishSynch(false);  // the last part may have come a moment ago
    if (isReadyToShow()) return shown();      // what is worn below it may still have to come
    if (person_) Delayer::call(kLookAgain, {this, [this, shown] { whenShown(shown); }});
}

void ClothingManager::changeAtOnce(const std::function<void()>& steps) {
    {
        const ClothingHold hold(disableSynch_);
        steps();
    }
    synch();
}

void ClothingManager::synch(bool fAnnounce) {
    if (!isReadyToShow()) return;
    listenToItems(false);
    if (changeAnimation_) {
        changeAnimation_->start({this, [this] { finishSynch(); }});
    } else {
        finishSynch(fAnnounce);
    }
}

ClothingManager::Records ClothingManager::sortOut() {
    std::map<std::string, int> stacked;
    Records shown;
    isWearingAllItem_ = false;
    const Records records = clothes_;
    for (auto i = records.rbegin(); i != records.rend(); ++i) {
        ClothingItem& record = **i;
        try {
            if (record.isWorn()) {
                forEach([&](ClothingItem& other) {
                    if (!other.isWorn() || other.canWearThisWithThat(record)) return;
                    other.remove();
                    person_->removeItem(other.url_);
                });
                if (ClothingHelper::isLocationStackable(record.location_)) {
                    if (++stacked[record.location_] <= ClothingHelper::getStackableLimit(record.location_)) {
                        shown.push_back(*i);
                        continue;
                    }
                    record.remove();
                } else {
                    shown.push_back(*i);
                    if (record.location_ == "all") isWearingAllItem_ = true;
                }
            }
            const bool fShownByOther = find([&](const ClothingItem& other) {
                return &other != &record && other.isWorn() && other.url_ == record.url_;
            });
            if (!record.isWorn() && person_->isWearingItem(record.url_) && !fShownByOther) {
                person_->removeItem(record.url_);
            }
        } catch (const std::exception& error) {
            Output::warn(record.toString() + " " + error.what());
        }
    }
    std::reverse(shown.begin(), shown.end());
    return shown;
}

// In a car nobody holds anything; large costumes bring hands of their own.
void ClothingManager::freeHands() {
    if (isWearingItemAtLocation("vehi")) {
        removeClothesAtLocation(std::string("hold"), true);
        removeClothesAtLocation(std::string("hand"), true);
    }
    if (isWearingItemAtLocation("big") || isWearingItemAtLocation("belu")) removeUnderwearAtLocation("hand");
}

void ClothingManager::finishSynch(bool fAnnounce) {
    if (!person_) return;
    if (!isReadyToShow()) return listenToItems(true);
    const Ref<ClothingManager> keep(this);
    {
        const ClothingHold hold(disableSynch_);
        std::stable_sort(clothes_.begin(), clothes_.end(), [](const auto& a, const auto& b) {
            return a->timePutOn_ < b->timePutOn_;
        });
        try {
            removeUnknownItems();
            removeTemporaryUnderwear();
            removeHeadIfWearingBeard();
        } catch (const std::exception& error) {
            Output::warn(std::string("ClothingManager ") + error.what());
            person_->removeAllItems(false);
        }
        const Records shown = sortOut();
        removeJacketIfTryingOnShirt();
        for (const auto& record : shown) {
            if (record->isWorn()) person_->addItem(record->url_, false, record->id_);
        }
        checkClothes(true);
        freeHands();
        if (npcMarkerEnabled_) {
            adjustNPCMarker();
        } else {
            removeNPCMarkers();
        }
        person_->enableItemAnimationAll(itemAnimationEnabled_);
        updateSpecialTimer();
        listenToItems(true);
        if (changeAnimation_ && changeAnimation_->stage()) changeAnimation_ = nullptr;
    }
    std::string list;
    for (const std::string& url : person_->getWornItems()) list += (list.empty() ? "" : ",") + url;
    Output::debug("synchronize exit: wearing list is " + list);
    if (!fAnnounce || !person_->isAllWornItemsLoaded()) return;
    Delayer::nextFrame({this, [this] { dispatchEvent(Event(CLOTHING_CHANGE_COMPLETE)); }});
}

}  // namespace zantalia
