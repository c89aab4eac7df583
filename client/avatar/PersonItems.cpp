// What a figure wears and keeps, and how the parts of its items arrive.
#include <algorithm>

#include "client/avatar/ClothesItemLoader.h"
#include "client/avatar/CritterAura.h"
#include "client/avatar/Person.h"
#include "client/avatar/PersonAnimationLibrary.h"
#include "client/avatar/PersonEffect.h"
#include "client/avatar/PersonFace.h"
#include "client/avatar/PersonPartGroup.h"
#include "client/avatar/PersonPartKinds.h"
#include "client/avatar/PersonView.h"
#include "client/diag/Output.h"

namespace zantalia {

using namespace runtime;

using Urls = std::vector<std::string>;

static bool holds(const Urls& urls, const std::string& url) {
    return std::find(urls.begin(), urls.end(), url) != urls.end();
}
static void addOnce(Urls& urls, const std::string& url) {
    if (!holds(urls, url)) urls.push_back(url);
}
static bool isAmong(const Person::Parts& parts, const PersonPart& part) {
    return std::find(parts.begin(), parts.end(), &part) != parts.end();
}
static void addOnce(Person::Parts& parts, const Ref<PersonPart>& part) {
    if (!isAmong(parts, *part)) parts.push_back(part);
}
static void takeOut(Person::Parts& parts, const PersonPart& part) {
    std::erase_if(parts, [&](const Ref<PersonPart>& other) { return other == &part; });
}

// --- putting on ---

void Person::guessBodyType(const std::string& url) {
    if (getBodyType() != kUnknown) return;
    std::string path(PersonPart::itemPath(url));
    std::transform(path.begin(), path.end(), path.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; });
    const auto has = [&](const char* word) { return path.find(word) != std::string::npos; };
    if (has("female") || has("/fall")) {
        setBodyType(kFemale);
    } else if (has("male") || has("/mall")) {
        setBodyType(kMale);
    }
}

void Person::addItem(const std::string& url, bool fBypassCache, int itemid) {
    if (fDestroyed_ || url.empty()) return;
    library_->removeBitmapAnimations();
    guessBodyType(url);
    if (isWearingItem(url)) {
        if (PersonEffect* effect = getEffect(url)) effect->wear(*this);
        return;
    }
    if (!fBypassCache && isCachedItem(url) && takeFromCache(url)) {
        addOnce(wornItems_, url);
        if (itemid > 0) updateItemAura(url, itemid);
        return;
    }
    addOnce(wornItems_, url);
    if (PersonEffect* effect = getEffect(url)) return effect->wear(*this);
    startLoader(url, itemid);
}

void Person::startLoader(const std::string& url, int itemid) {
    auto loader = make<ClothesItemLoader>(url, itemid);
    loaders_.push_back(loader);
    const auto listener = [this, loader = loader.get()](void (Person::*next)(ClothesItemLoader&)) {
        return Listener(this, [this, loader, next](Event&) {
            const Ref<ClothesItemLoader> keep(loader);
            std::erase(loaders_, keep);
            if (!fDestroyed_) (this->*next)(*keep);
        });
    };
    loader->addEventListener("complete", listener(&Person::onItemLoaded));
    loader->addEventListener("ioError", listener(&Person::onItemFailed));
    loader->startLoad();
}

void Person::onItemLoaded(ClothesItemLoader& loader) {
    if (loader.getXML().empty()) return failItem(loader.getURL());
    for (const Xml& item : loader.getXML()) {
        createPartsForItem(loader.getURL(), item, loader.getItemID(), loader.getClip());
    }
}

void Person::onItemFailed(ClothesItemLoader& loader) { failItem(loader.getURL()); }

void Person::failItem(const std::string& url) {
    removeItem(url, false);
    addOnce(failedItemURLs_, url);
    dispatchEvent(PersonEvent(PersonEvent::LOAD_FAILED, url));
}

bool Person::takeFromCache(const std::string& url) {
    std::erase(cachedItems_, url);
    bool fFound = false, fWhole = true;
    const Parts cached = cachedParts_;
    for (auto part = cached.rbegin(); part != cached.rend(); ++part) {
        if (!(*part)->isPartOfItem(url) || !isAmong(cachedParts_, **part)) continue;
        fFound = true;
        if (isHeadOnly() && (*part)->getMarker() != "head_marker") continue;
        takeOut(cachedParts_, **part);
        addOnce(wornItems_, url);
        addPartToDisplayList(*part, (*part)->isInGroup());
        if ((*part)->isLoaded()) {
            partLoaded(**part, true);
        } else {
            (*part)->DisplayObject::setVisible(false);
            fWhole = false;
        }
    }
    if (!fFound) return false;
    addOnce(wornItems_, url);
    sortByDepth();
    if (fWhole) itemLoaded(url);
    return true;
}

void Person::cacheItem(const std::string& url, int itemid) {
    if (fDestroyed_ || url.empty() || isCachedItem(url)) return;
    if (cachedItems_.size() >= kCacheLimit) removeCachedItem(std::string(cachedItems_.front()));
    guessBodyType(url);
    removeCachedItem(url);
    cachedItems_.push_back(url);
    if (isWearingItem(url) && isItemLoaded(url)) {
        forEachPartOfItem(url, [&](PersonPart& part) { addOnce(cachedParts_, &part); });
    } else {
        startLoader(url, itemid);
    }
}

void Person::holdItem(const std::string& url) { addOnce(cachedItems_, url); }

// --- taking off ---

void Person::removeItem(const std::string& url, bool fCache) {
    for (const auto& effect : std::vector(effects_)) {
        if (effect->getUrl() != url) continue;
        effect->remove(*this);
        fCache = false;
    }
    const bool fWorn = isWearingItem(url);
    if (fWorn) {
        if (!isItemLoaded(url)) {
            fCache = false;
        } else if (fCache && !isCachedItem(url)) {
            cacheItem(url);
        }
        std::erase(wornItems_, url);
    }
    if (!fCache && holds(cachedItems_, url)) removeCachedItem(url);
    Parts parts;
    forEachPartOfItem(url, [&](PersonPart& part) { parts.push_back(&part); });
    for (const auto& part : parts) removePart(*part, fCache);
    if (!fWorn) return;
    updateShoeOffsetY();
    forceRedraw();
    dispatchEvent(PersonEvent(PersonEvent::ITEM_REMOVED, url));
}

void Person::removePart(PersonPart& part, bool fCache) {
    const Ref<PersonPart> keep(&part);
    if (fCache) {
        for (const auto& effect : effects_) effect->removeFromPart(part);
        addOnce(cachedParts_, keep);
    } else {
        unqueuePart(part);
        takeOut(cachedParts_, part);
    }
    leaveGroup(part);
    if (face_) {
        if (auto* feature = dynamic_cast<PersonFaceFeature*>(&part)) face_->removeFeature(*feature);
        if (face_->getHeadPart() == &part) face_->removeHead();
    }
    part.remove();
    removeMasksAndTattoos(part, fCache);
    if (dynamic_cast<PersonPartCar*>(&part)) updateCar();
    if (!fCache) part.destroy();
}

void Person::removeAllItems(bool fCache) {
    Parts parts;
    forEachPart([&](PersonPart& part) { parts.push_back(&part); });
    for (const auto& part : parts) removePart(*part, fCache);
    if (fCache) {
        for (const std::string& url : wornItems_) {
            if (!isCachedItem(url)) cachedItems_.push_back(url);
        }
    } else {
        clearCache();
        loadQueue_.clear();
        for (const auto& loader : loaders_) loader->stop();
        loaders_.clear();
        removeChildren();
        makeGroups();
    }
    if (face_) face_->removeFromParent();
    face_ = nullptr;
    tattoos_.clear();
    masks_.clear();
    wornItems_.clear();
    for (const auto& effect : std::exchange(effects_, {})) effect->remove(*this);
    shoeOffset_ = vehicleOffset_ = 0;
    offset_->setShoeOffset(0);
}

void Person::removeCachedItem(const std::string& url, bool fDestroy) {
    const std::string item = url;  // it may be the list's own
    std::erase(cachedItems_, item);
    for (const auto& part : Parts(cachedParts_)) {
        if (!part->isPartOfItem(item)) continue;
        takeOut(cachedParts_, *part);
        unqueuePart(*part);
        if (fDestroy && !isWearingItem(item)) part->destroy();
    }
}

void Person::clearCache() {
    for (const auto& part : std::exchange(cachedParts_, {})) {
        if (!isWearingItem(part->getUrl())) part->destroy();
    }
    cachedItems_.clear();
}

// --- what there is ---

bool Person::isWearingItem(const std::string& url) const { return holds(wornItems_, url); }
bool Person::isCachedItem(const std::string& url) const { return holds(cachedItems_, url) || isEffect(url); }

static bool isWhole(int parts, int loaded) { return parts > 0 && parts == loaded; }

bool Person::isItemLoaded(const std::string& url) const {
    if (isEffect(url)) return true;
    int parts = 0, loaded = 0;
    forEachPartOfItem(url, [&](PersonPart& part) {
        ++parts;
        loaded += part.isLoaded() || !loadsInThisMode(part);
    });
    return isWhole(parts, loaded);
}

bool Person::isCachedItemLoaded(const std::string& url) const {
    if (isEffect(url)) return true;
    int parts = 0, loaded = 0;
    forEachPartOfCachedItem(url, [&](PersonPart& part) {
        ++parts;
        loaded += part.isLoaded() || !loadsInThisMode(part);
    });
    return isWhole(parts, loaded);
}

bool Person::isAllWornItemsLoaded() const {
    return std::all_of(wornItems_.begin(), wornItems_.end(), [&](const std::string& url) {
        if (isItemLoaded(url)) return true;
        if (!isHeadOnly()) return false;
        int parts = 0, heads = 0;
        forEachPartOfCachedItem(url, [&](PersonPart& part) {
            ++parts;
            heads += part.getMarker() == "head_marker";
        });
        return parts > 0 && heads == 0;
    });
}

bool Person::isAllCachedItemsLoaded() const {
    return std::all_of(
        cachedItems_.begin(), cachedItems_.end(), [&](const std::string& url) { return isCachedItemLoaded(url); });
}

bool Person::hasFailed(const std::string& url) { return holds(failedItemURLs_, url); }

unsigned Person::getPercentLoaded() const {
    const auto all = cachedItems_.size() + wornItems_.size();
    if (all == 0) return 0;
    const auto loaded =
        std::count_if(
            cachedItems_.begin(), cachedItems_.end(), [&](const auto& url) { return isCachedItemLoaded(url); }) +
        std::count_if(wornItems_.begin(), wornItems_.end(), [&](const auto& url) { return isItemLoaded(url); });
    return unsigned(100 * std::size_t(loaded) / all);
}

// --- walking the parts ---

void Person::forEachPart(const PartFunction& function) const {
    Parts parts;
    for (auto child = children().rbegin(); child != children().rend(); ++child) {
        if (auto* group = dynamic_cast<PersonPartGroup*>(child->get())) {
            group->placeParts();
            for (const auto& part : group->parts()) {
                if (part != face_) parts.push_back(part);
            }
        } else if (auto* part = dynamic_cast<PersonPart*>(child->get()); part && part != face_.get()) {
            parts.push_back(part);
        }
    }
    if (face_) {
        for (const auto& part : face_->getParts()) parts.push_back(part);
    }
    parts.insert(parts.end(), tattoos_.begin(), tattoos_.end());
    parts.insert(parts.end(), masks_.begin(), masks_.end());
    for (const auto& part : parts) function(*part);
}

void Person::forEachPartOfItem(const std::string& url, const PartFunction& function) const {
    forEachPart([&](PersonPart& part) {
        if (part.isPartOfItem(url)) function(part);
    });
}

void Person::forEachCachedPart(const PartFunction& function) const {
    const Parts parts = cachedParts_;
    for (auto part = parts.rbegin(); part != parts.rend(); ++part) function(**part);
}

void Person::forEachPartOfCachedItem(const std::string& url, const PartFunction& function) const {
    forEachCachedPart([&](PersonPart& part) {
        if (part.isPartOfItem(url)) function(part);
    });
}

void Person::setItemVisible(const std::string& url, bool fVisible) {
    forEachPartOfItem(url, [&](PersonPart& part) { part.setVisible(fVisible && loadsInThisMode(part)); });
}

bool Person::isTattoo(const std::string& url) const {
    return std::any_of(tattoos_.begin(), tattoos_.end(), [&](const auto& part) { return part->isPartOfItem(url); });
}

std::string Person::findItemUrl(const std::string& text) const {
    std::string found;
    forEachPart([&](PersonPart& part) {
        if (part.isItem(text)) found = part.getUrl();
    });
    return found;
}

// --- effects ---

PersonEffect* Person::getEffect(const std::string& url) const {
    for (const auto& effect : effects_) {
        if (effect->getUrl() == url) return effect.get();
    }
    return nullptr;
}

void Person::wearEffect(const Ref<PersonEffect>& effect) {
    effect->wear(*this);
    if (std::find(effects_.begin(), effects_.end(), effect) == effects_.end()) effects_.push_back(effect);
    addOnce(wornItems_, effect->getUrl());
}

void Person::onEffectLoaded(const Ref<PersonEffect>& effect) {
    if (fDestroyed_) return;
    if (std::find(effects_.begin(), effects_.end(), effect) == effects_.end()) effects_.push_back(effect);
    removeCachedItem(effect->getUrl());
    if (isWearingItem(effect->getUrl())) effect->wear(*this);
    itemLoaded(effect->getUrl());
}

void Person::removeAllEffects() {
    for (const auto& effect : std::vector(effects_)) removeItem(effect->getUrl(), false);
    effects_.clear();
}

// --- descriptions ---

struct Person::Description {
    std::string url;
    bool fTattoo, fHairDecoration, fCar, fHead, fFeature;
};

void Person::clearItem(const std::string& url) {
    Parts shown;
    forEachPartOfItem(url, [&](PersonPart& part) { shown.push_back(&part); });
    for (const auto& part : shown) removePart(*part, false);
    for (const auto& part : Parts(cachedParts_)) {
        if (!part->isPartOfItem(url)) continue;
        takeOut(cachedParts_, *part);
        unqueuePart(*part);
    }
}

void Person::createPartsForItem(const std::string& url, const Xml& description, int itemid, Container* partsClip) {
    clearItem(url);
    const bool fWorn = isWearingItem(url);
    if (!fWorn && !holds(cachedItems_, url)) {
        return Output::info("item neither cached nor worn - ignoring " + url);
    }
    if (const auto effects = description.children("effect"); !effects.empty()) {
        for (const Xml& effect : effects) PersonEffect::createFromXML(effect, url, {this, &Person::onEffectLoaded});
        return;
    }
    const std::string name = description["name"];
    const std::string path(PersonPart::itemPath(url));
    const Description item{
        url,
        name.find("tattoo") != std::string::npos,
        name.find("hairdec") != std::string::npos,
        name == "car",
        path.find("head") != std::string::npos || path.find("beard") != std::string::npos,
        PersonFaceFeature::isFeatureURL(path)};
    const Xml own = isMale() ? description.child("male") : isFemale() ? description.child("female") : Xml();
    const std::vector<Xml> elements = (own ? own : description).children("part");
    if (elements.empty()) {
        Output::warn("Error: item has no parts " + url);
        return failItem(url);
    }
    bool fMade = false;
    for (const Xml& element : elements) {
        if (!element.child("view")) continue;
        const Ref<PersonPart> part = makePart(item, element);
        if (element["aura"] == "true") {
            if (const std::uint32_t color = CritterAura::getColor(itemid)) part->addAura(color);
        }
        const bool fGrouped = !item.fHead && !item.fFeature && part->group_ != "false";
        addNewPart(part, fGrouped, fWorn);
        if (!takeArtFrom(partsClip, *part)) queuePart(part);
        fMade = true;
    }
    if (!fMade) itemLoaded(url);
}

void Person::addNewPart(const Ref<PersonPart>& part, bool fGrouped, bool fWorn) {
    part->setInGroup(fGrouped);
    if (!fWorn) return cachedParts_.push_back(part);
    addPartToDisplayList(part, fGrouped);
    part->setVisible(false);  // the item shows as a whole
}

Ref<PersonPart> Person::makePart(const Description& item, const Xml& element) const {
    const Xml view = element.child("view");
    const std::string category = element["category"], source = view["source"];
    int layer = element.integer("layer");
    if (kForceHairdecOnTopOfHat && item.fHairDecoration) {
        if (layer >= -30 && layer <= -1) layer = -31;
        if (layer >= 1 && layer <= 160) layer = 161;
    }
    Ref<PersonPart> part;
    if (item.fFeature && !item.fHead) {
        part = make<PersonFaceFeature>(item.url, source, element["mask"] == "true");
    } else if (item.fCar && !item.fHead) {
        part = make<PersonPartCar>(item.url, category, layer, source);
    } else if (element["custom"] == "crew" && !item.fHead) {
        auto logo = make<PersonPartCrewLogo>(item.url, category, layer, source);
        logo->setUserID(userid_);
        logo->setCrewLogoSize(element["size"]);
        part = logo;
    } else {
        part = make<PersonPart>(item.url, category, layer, source);
    }
    part->group_ = element["group"];
    if (element["type"] == "mask") part->isMask_ = true;
    if (element["type"] == "erase") part->setEraser();
    part->minLayer_ = element.integer("minlayer");
    part->isTattoo_ = item.fTattoo;
    for (int i = 1; i <= PersonPartView::kNumViews; ++i) {
        const std::string name = std::string(PersonPartView::ViewStrings[std::size_t(i)]) + "layer";
        if (!element[name].empty()) part->setLayer(i, element.integer(name));
    }
    if (element.has("animation")) part->setAnimationMarker(element["animation"]);
    part->disableForeshorten_ = element["foreshorten"] == "false";
    part->setShoeOffset(element.integer("lift"));
    if (element["drawUnderLeg"] == "true") {
        part->canDrawUnderLeg_ = true;
        for (int i : {PersonPartView::kViewLeft, PersonPartView::kViewFrontLeft}) part->setLayer(i, -1);
        for (int i : {PersonPartView::kViewFrontRight, PersonPartView::kViewRight}) part->setLayer(i, -2);
    }
    return part;
}

// Children of the clip are named by their files, from "i/" on.
bool Person::takeArtFrom(Container* clip, PersonPart& part) {
    std::string file = part.getPartUrl();
    if (const std::size_t at = file.find("/i/"); at != std::string::npos) file.erase(0, at + 1);
    bool fFound = false;
    while (clip) {
        const Ref<DisplayObject> art = clip->childByName(file);
        if (!art) break;
        part.constructPart(*art, {this, &Person::onPartLoaded});
        clip->removeChild(art);
        fFound = true;
    }
    return fFound;
}

// --- the load queue: parts come together, and are put on one after the other ---

bool Person::loadsInThisMode(const PersonPart& part) const {
    return !isHeadOnly() || part.getMarker() == "head_marker";
}

void Person::queuePart(const Ref<PersonPart>& part) {
    loadQueue_.push_back(part);
    if (loadQueue_.size() == 1) return loadNextPart();
    if (loadsInThisMode(*part)) part->fetchAhead();
}

void Person::unqueuePart(const PersonPart& part) {
    const bool fFirst = !loadQueue_.empty() && loadQueue_.front() == &part;
    takeOut(loadQueue_, part);
    if (fFirst) loadNextPart();
}

void Person::loadNextPart() {
    while (!loadQueue_.empty()) {
        const Ref<PersonPart> part = loadQueue_.front();
        if (loadsInThisMode(*part)) return part->load({this, &Person::onPartLoaded});
        loadQueue_.erase(loadQueue_.begin());
    }
}

void Person::partLoaded(PersonPart& part, bool fFromCache) {
    if (fDestroyed_) return;
    const Ref<PersonPart> keep(&part);
    const std::string url = part.getUrl();
    if (!part.isLoaded()) return partFailed(part, fFromCache);
    bool fWhole = false;
    try {
        fWhole = holds(cachedItems_, url) ? isCachedItemLoaded(url) : showLoadedPart(part);
        if (fWhole) std::erase(failedItemURLs_, url);
    } catch (const std::exception& error) {
        Output::warn(url + " " + error.what());
    }
    if (fFromCache) return;
    unqueuePart(part);
    if (fWhole) itemLoaded(url);
}

void Person::partFailed(PersonPart& part, bool fFromCache) {
    if (!loadsInThisMode(part)) {
        if (!fFromCache) unqueuePart(part);
        return;
    }
    const std::string url = part.getUrl();
    Output::warn("part failed to load: " + part.toString());
    removeItem(url, false);
    if (!holds(failedItemURLs_, url)) {
        failedItemURLs_.push_back(url);
        addItem(url, true);
    }
    dispatchEvent(PersonEvent(PersonEvent::LOAD_FAILED, url));
}

bool Person::showLoadedPart(PersonPart& part) {
    if (!part.isTattoo() && !part.isMask()) {
        for (const auto& layer : part.createPartLayers()) {
            addPartToDisplayList(layer);
            layer->setView(getViewAngle(getCameraAngle()));
            layer->setVisible(false);
            customizePart(*layer);
        }
    }
    customizePart(part);
    if (!isItemLoaded(part.getUrl())) return false;
    setItemVisible(part.getUrl(), true);
    sortByDepth();
    updateCar();
    forceRedraw();
    update();
    return true;
}

void Person::itemLoaded(const std::string& url) {
    const Ref<Person> keep(this);
    itemLoadCallback_(url);
    dispatchEvent(PersonEvent(PersonEvent::ITEM_LOADED, url));
    if (!loadQueue_.empty() || !isAllPartsLoaded()) return;
    dispatchEvent(PersonEvent(PersonEvent::LOAD_COMPLETE));
    if (!fDestroyed_) updateShoeOffsetY();
}

}  // namespace zantalia
