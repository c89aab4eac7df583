// What a figure must have on, and how it comes to show exactly what is worn.
#include <algorithm>

#include "client/avatar/ChangeAnimation.h"
#include "client/avatar/ClothingHelper.h"
#include "client/avatar/ClothingHold.h"
#include "client/avatar/ClothingManager.h"
#include "client/avatar/Person.h"
#include "client/avatar/PersonPart.h"
#include "client/core/helpers/Delayer.h"
#include "client/diag/Output.h"

namespace zantalia {

using runtime::Event;
using runtime::Rect;

// --- underwear ---

bool ClothingManager::wearUnderwearAtLocation(const std::string& location) {
    if (location.empty() || !m_person) return false;
    bool fFound = false, fWorn = false;
    const auto show = [&](ClothingItem& record) {
        record.wear();
        fWorn = true;
        if (m_person->isCachedItem(record.m_url) && m_person->isCachedItemLoaded(record.m_url)) {
            m_person->addItem(record.m_url, false, record.m_id);
        } else {
            m_person->cacheItem(record.m_url, record.m_id);
        }
    };
    forEach([&](ClothingItem& record) {
        // What shows tattoos is only worn for them.
        const bool fSkinDeep = record.m_url.find("skindeep") != std::string::npos;
        if (!record.isUnderwear() || fSkinDeep || !record.isLocationMatch(location)) return;
        if (m_failedUnderwear.contains(record.m_url)) return;
        fFound = true;
        if (!record.isWorn()) show(record);
    });
    const auto& mustWear = ClothingHelper::kMustWear;
    if (!fFound && std::find(mustWear.begin(), mustWear.end(), location) != mustWear.end()) {
        if (auto underwear = ClothingItem::getDefaultUnderwear(m_person->isMale(), location, m_pathOffset)) {
            if (m_failedUnderwear.contains(underwear->m_url)) return false;
            show(append(underwear));
        }
    }
    return fWorn;
}

bool ClothingManager::removeUnderwearAtLocation(const std::string& location, bool fLeaveOnPerson) {
    if (location.empty() || !m_person) return false;
    bool fRemoved = false;
    forEach([&](ClothingItem& record) {
        if (!record.isWorn() || !record.isUnderwear() || !record.isLocationMatch(location)) return;
        record.remove();
        record.setTryingOn(false);
        if (!fLeaveOnPerson) m_person->removeItem(record.m_url);
        fRemoved = true;
    });
    return fRemoved;
}

void ClothingManager::removeTemporaryUnderwear(bool fLeaveOnPerson) {
    forEach([&](ClothingItem& record) {
        if (record.isWorn() && !record.isUnderwear()) removeUnderwearAtLocation(record.m_location, fLeaveOnPerson);
    });
}

// --- face and must-wear ---

void ClothingManager::checkFace() {
    if (m_isWearingAllItem || !m_person) return;
    for (const std::string& code : ClothingHelper::kFace) {
        if (isWearingItemAtLocation(code) || (code == "head" && isWearingItemAtLocation("bear"))) continue;
        auto known = m_face.find(code);
        if (known == m_face.end()) continue;
        known->second->wear();
        m_person->addItem(known->second->m_url, false, known->second->m_id);
    }
}

bool ClothingManager::isOptionalLocation(const std::string& location) {
    const auto matches = [&](const std::string& code) { return ClothingHelper::compareLocations(location, code); };
    return std::none_of(ClothingHelper::kMustWear.begin(), ClothingHelper::kMustWear.end(), matches) &&
           std::none_of(ClothingHelper::kFace.begin(), ClothingHelper::kFace.end(), matches);
}

bool ClothingManager::checkClothes(bool fFill) {
    if (!m_person) return false;
    checkFace();
    if (m_person->isHeadOnly()) return true;
    bool fComplete = true;
    for (const std::string& code : ClothingHelper::kMustWear) {
        const bool fCovered = getClothingItemWornAtLocation(code, false);
        fComplete = (fCovered || (fFill && wearUnderwearAtLocation(code))) && fComplete;
    }
    return fComplete;
}

bool ClothingManager::isValidCharacter(bool fRequireCached) {
    if (!m_person || m_person->getBodyType() == Person::kUnknown) return false;
    if (fRequireCached && !m_person->isAllCachedItemsLoaded()) return false;
    return m_person->isAllWornItemsLoaded() && checkClothes();
}

// --- colours ---

void ClothingManager::setSkinColor(std::uint32_t color) {
    removeClothesAtLocation(std::string("cans"), false);
    m_person->setSkinColor(color);
}
void ClothingManager::setHairColor(std::uint32_t color) {
    removeClothesAtLocation(std::string("canh"), false);
    m_person->setHairColor(color);
}
void ClothingManager::setEyeColor(std::uint32_t color) {
    removeClothesAtLocation(std::string("cane"), false);
    m_person->setEyeColor(color);
}
void ClothingManager::setEyebrowColor(std::uint32_t color) { m_person->setEyebrowColor(color); }

// --- marks over the heads of inhabitants ---

void ClothingManager::enableNPCMarkers(bool fOn, const std::string& url) {
    m_npcMarkerEnabled = fOn;
    if (!fOn) return removeNPCMarkers();
    Ref<ClothingItem> marker;
    if (!url.empty()) {
        forEach([&](ClothingItem& record) {
            if (record.isNPCMarker() && record.m_url != url) record.remove();
        });
        marker = &add(url, "npc");
        marker->wear();
    } else {
        forEach([&](ClothingItem& record) {
            if (record.isNPCMarker()) marker = &record;
        });
    }
    if (!marker || !marker->isWorn()) return;
    m_person->addItem(marker->m_url);
    adjustNPCMarker();
}

void ClothingManager::removeNPCMarkers() {
    forEach([&](ClothingItem& record) {
        if (record.isNPCMarker()) m_person->removeItem(record.m_url);
    });
}

void ClothingManager::adjustNPCMarker() {
    constexpr double kAboveHead = 40;
    const auto head = m_person->getHeadBounds(m_person);
    if (!head || head->width == 0) return;
    forEach([&](ClothingItem& record) {
        if (!record.isNPCMarker() || !record.isWorn()) return;
        m_person->forEachPartOfItem(record.m_url, [&](PersonPart& part) {
            const double bottom = part.bounds(m_person).bottom();
            const runtime::Point pivot = part.getPivot();
            if (part.isLoaded()) part.setPivot({pivot.x, pivot.y - (head->y - bottom - kAboveHead)});
        });
    });
}

void ClothingManager::enableItemAnimation(bool fOn) {
    m_itemAnimationEnabled = fOn;
    if (m_person) m_person->enableItemAnimationAll(fOn);
}

// --- showing what is worn ---

void ClothingManager::listenToItems(bool fListen) {
    m_person->removeEventListener(PersonEvent::ITEM_LOADED, {this, &ClothingManager::onItemLoaded});
    if (fListen) m_person->addEventListener(PersonEvent::ITEM_LOADED, {this, &ClothingManager::onItemLoaded}, false, 1);
}

void ClothingManager::onItemLoaded(PersonEvent& event) {
    if (isWearing(event.getUrl())) synch();
}

void ClothingManager::onLoadFail(PersonEvent& event) {
    const Ref<ClothingManager> keep(this);
    const std::string url = event.getUrl();
    Output::warn("ClothingManager " + m_person->toString() + ": Error - >>>>> clothing load failure " + url);
    m_person->removeItem(url, false);
    if (Ref<ClothingItem> record = getClothingItemForURL(url)) {
        // What nobody can get is not put on again and again.
        if (record->isUnderwear()) m_failedUnderwear.insert(url);
        if (record->isSpecial()) removeSpecialItem(*record);  // he wears his own clothes again
        if (!record->isSkin()) forget(*record);               // his face is his, seen or not
        record->remove();
        std::erase_if(m_face, [&](const auto& face) { return face.second == record; });
        std::erase(m_defaultOutfit, record);
    }
    synch();
    dispatchEvent(Event(CLOTHING_CHANGE_ERROR));
}

// Everything that is to be shown has come: people change as a whole.
bool ClothingManager::isReadyToShow() const {
    return m_person && m_disableSynch == 0 && m_person->isAllWornItemsLoaded() &&
           std::none_of(m_clothes.begin(), m_clothes.end(), [&](const Ref<ClothingItem>& record) {
               return record->isWorn() && !m_person->isWearingItem(record->m_url) &&
                      m_person->isCachedItem(record->m_url) && !m_person->isCachedItemLoaded(record->m_url);
           });
}

void ClothingManager::whenShown(const Callback<void()>& shown) {
    constexpr double kLookAgain = 100;
    if (isReadyToShow()) return shown();
    if (m_person) Delayer::call(kLookAgain, {this, [this, shown] { whenShown(shown); }});
}

void ClothingManager::changeAtOnce(const std::function<void()>& steps) {
    {
        const ClothingHold hold(m_disableSynch);
        steps();
    }
    synch();
}

void ClothingManager::synch(bool fAnnounce) {
    if (!isReadyToShow()) return;
    listenToItems(false);
    if (m_changeAnimation) {
        m_changeAnimation->start({this, [this] { finishSynch(); }});
    } else {
        finishSynch(fAnnounce);
    }
}

ClothingManager::Records ClothingManager::sortOut() {
    std::map<std::string, int> stacked;
    Records shown;
    m_isWearingAllItem = false;
    const Records records = m_clothes;
    for (auto i = records.rbegin(); i != records.rend(); ++i) {
        ClothingItem& record = **i;
        try {
            if (record.isWorn()) {
                forEach([&](ClothingItem& other) {
                    if (!other.isWorn() || other.canWearThisWithThat(record)) return;
                    other.remove();
                    m_person->removeItem(other.m_url);
                });
                if (ClothingHelper::isLocationStackable(record.m_location)) {
                    if (++stacked[record.m_location] <= ClothingHelper::getStackableLimit(record.m_location)) {
                        shown.push_back(*i);
                        continue;
                    }
                    record.remove();
                } else {
                    shown.push_back(*i);
                    if (record.m_location == "all") m_isWearingAllItem = true;
                }
            }
            const bool fShownByOther = find([&](const ClothingItem& other) {
                return &other != &record && other.isWorn() && other.m_url == record.m_url;
            });
            if (!record.isWorn() && m_person->isWearingItem(record.m_url) && !fShownByOther) {
                m_person->removeItem(record.m_url);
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
    if (!m_person) return;
    if (!isReadyToShow()) return listenToItems(true);
    const Ref<ClothingManager> keep(this);
    {
        const ClothingHold hold(m_disableSynch);
        std::stable_sort(m_clothes.begin(), m_clothes.end(), [](const auto& a, const auto& b) {
            return a->m_timePutOn < b->m_timePutOn;
        });
        try {
            removeUnknownItems();
            removeTemporaryUnderwear();
            removeHeadIfWearingBeard();
        } catch (const std::exception& error) {
            Output::warn(std::string("ClothingManager ") + error.what());
            m_person->removeAllItems(false);
        }
        const Records shown = sortOut();
        removeJacketIfTryingOnShirt();
        for (const auto& record : shown) {
            if (record->isWorn()) m_person->addItem(record->m_url, false, record->m_id);
        }
        checkClothes(true);
        freeHands();
        if (m_npcMarkerEnabled) {
            adjustNPCMarker();
        } else {
            removeNPCMarkers();
        }
        m_person->enableItemAnimationAll(m_itemAnimationEnabled);
        updateSpecialTimer();
        listenToItems(true);
        if (m_changeAnimation && m_changeAnimation->stage()) m_changeAnimation = nullptr;
    }
    std::string list;
    for (const std::string& url : m_person->getWornItems()) list += (list.empty() ? "" : ",") + url;
    Output::debug("synchronize exit: wearing list is " + list);
    if (!fAnnounce || !m_person->isAllWornItemsLoaded()) return;
    Delayer::nextFrame({this, [this] { dispatchEvent(Event(CLOTHING_CHANGE_COMPLETE)); }});
}

}  // namespace zantalia
