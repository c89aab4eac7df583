#include "client/shell/Places.h"

#include <algorithm>
#include <map>

#include "client/boot/Kworld.h"
#include "client/model/Game.h"
#include "client/shell/ShellSettings.h"
#include "runtime/Files.h"

namespace zantalia {

using runtime::Xml;

namespace {

struct PlacesData {
    Place::List districts, shops;
    std::map<std::string, std::string> startmap;
    Ref<Place> current;
    std::string unlockMethod;
};

using PlaceTest = std::function<bool(Place&)>;

}  // namespace

static PlacesData& placesData() {
    static PlacesData data;
    return data;
}

static Place* findPlace(const Place::List& places, const PlaceTest& test) {
    for (const Ref<Place>& place : places) {
        if (test(*place)) return place.get();
        if (Place* inside = findPlace(place->getPlacesInside(), test)) return inside;
    }
    return nullptr;
}

static void readPlacesInside(Place& parent, const Xml& element) {
    for (const Xml& child : element.children("Place")) {
        Ref<Place> place = runtime::make<Place>();
        place->readFromXML(child);
        parent.addPlace(place);
        readPlacesInside(*place, child);
    }
}

void Places::init() {
    std::string error;
    Xml document = Xml::parse(runtime::Files::readShipped(ShellSettings::kPlacesXML).value_or(""), &error);
    if (!document) throw std::runtime_error(std::string(ShellSettings::kPlacesXML) + ": " + error);
    readFromXML(document);
    Game::fPlaceIsOpen = [](const std::string& url) {
        const Place* place = getPlace(url);
        return place && !place->isFuture();
    };
}

void Places::readFromXML(const Xml& document) {
    PlacesData& data = placesData();
    data = PlacesData();
    data.unlockMethod = document.child("Unlock")["method"];
    for (const Xml& element : document.child("Districts").children("District")) {
        Ref<Place> district = runtime::make<Place>();
        district->readFromXML(element);
        readPlacesInside(*district, element);
        district->lock(useUnlockedPlacesMessage() || district->hasLock());
        data.districts.push_back(district);
    }
    for (const Xml& element : document.child("Shops").children("Category")) {
        Ref<Place> category = runtime::make<Place>();
        category->readFromXML(element);
        category->setDisplayName(LS("shell.shop.cat" + std::to_string(category->getID())));
        readPlacesInside(*category, element);
        data.shops.push_back(category);
    }
    for (const Xml& element : document.child("Startmap").children("Place")) {
        data.startmap[element["url"]] = element["starturl"];
    }
}

void Places::reset() { placesData() = PlacesData(); }

Ref<Place> Places::currentPlace() { return placesData().current; }
void Places::setCurrentPlace(Ref<Place> place) { placesData().current = std::move(place); }
const Place::List& Places::getPlaces() { return placesData().districts; }
const Place::List& Places::getShops() { return placesData().shops; }

static int countShown(const Place::List& places) {
    bool fFuture = ShellSettings::isFutureOn();
    return int(std::ranges::count_if(
        places, [&](const Ref<Place>& place) { return (!place->isFuture() || fFuture) && !place->excludeFromMenu(); }));
}

int Places::getNumDistricts() { return countShown(getPlaces()); }
int Places::getNumShops() { return countShown(getShops()); }

// --- finding ---

static PlaceTest hasAddress(std::string_view url) {
    return [url](Place& place) { return place.getName() == url; };
}

Place* Places::getPlace(std::string_view url) { return findPlace(getPlaces(), hasAddress(url)); }

Place* Places::getShop(std::string_view url) { return findPlace(getShops(), hasAddress(url)); }

Place* Places::getPlaceByID(int id) {
    if (id == 0) return nullptr;
    auto hasID = [id](Place& place) { return place.getID() == id; };
    Place* place = findPlace(getPlaces(), hasID);
    return place ? place : findPlace(getShops(), hasID);
}

int Places::getPlaceID(std::string_view url) {
    Place* place = getPlace(url);
    return place ? place->getID() : 0;
}

Place* Places::getPlaceWithDetails(std::string_view url, const RoomDetails& details) {
    if (details.empty()) return getPlace(url);
    return findPlace(
        getPlaces(), [&](Place& place) { return place.getName() == url && place.getDetails().containsAll(details); });
}

static Place* districtOf(const Place::List& districts, std::string_view url) {
    for (const Ref<Place>& district : districts) {
        if (findPlace({district}, hasAddress(url))) return district.get();
    }
    return nullptr;
}

Place* Places::getPlaceDistrict(std::string_view url) { return districtOf(getPlaces(), url); }
Place* Places::getShopDistrict(std::string_view url) { return districtOf(getShops(), url); }

bool Places::isDistrict(const Place& place) { return std::ranges::count(getPlaces(), &place, &Ref<Place>::get); }

bool Places::isShop(const Place& place) {
    return findPlace(getShops(), [&](Place& shop) { return shop.getID() == place.getID(); });
}

void Places::forEachPlace(const std::function<bool(Place&)>& function) {
    findPlace(getPlaces(), [&](Place& place) { return !function(place); });
}

std::string Places::getStartURL(const std::string& url) {
    auto found = placesData().startmap.find(url);
    return found == placesData().startmap.end() ? url : found->second;
}

bool Places::canStartIn(const std::string& url) { return !placesData().startmap.contains(url); }

// --- locks ---

void Places::updateLocks(Long lockedFeatures) {
    for (const Ref<Place>& district : getPlaces()) district->updateLocks(lockedFeatures);
}

void Places::unlockPlaceByUnlockID(int unlockID) {
    Place* place = unlockID > 0 ? getPlaceByUnlockID(unlockID) : nullptr;
    if (place) place->lock(false, true);
}

Place* Places::getPlaceByUnlockID(int unlockID) {
    Place* last = nullptr;
    forEachPlace([&](Place& place) {
        if (place.getUnlockID() == unlockID) last = &place;
        return true;
    });
    return last;
}

bool Places::useUnlockedPlacesMessage() { return placesData().unlockMethod == "message"; }

// --- layers ---

Place* Places::currentDistrict() { return currentPlace() ? getPlaceDistrict(currentPlace()->getName()) : nullptr; }

int Places::currentLayer() {
    Place* district = currentDistrict();
    return district ? district->getLayer() : 1;
}

int Places::maxUnlockedLayer() {
    int layer = 1;
    for (const Ref<Place>& district : getPlaces()) {
        if (district->getLayer() == 1) continue;
        bool fClosed = std::ranges::any_of(district->getPlacesInside(), [](const Ref<Place>& place) {
            return place->getUnlockID() > 0 && place->isLocked();
        });
        if (fClosed) break;
        layer = district->getLayer();
    }
    return layer;
}

Place* Places::getHubForLayer(int layer) {
    for (const Ref<Place>& district : getPlaces()) {
        for (const Ref<Place>& place : district->getPlacesInside()) {
            if (place->isHub() && place->getLayer() == layer) return place.get();
        }
    }
    return nullptr;
}

std::string Places::hub() {
    for (int layer = currentLayer(); layer > 1; --layer) {
        Place* hub = getHubForLayer(layer);
        if (hub && !hub->isLocked()) return hub->getName();
    }
    Place* first = Kworld::current().fDazmora() ? nullptr : getHubForLayer(1);
    return first ? first->getName() : ShellSettings::defaultRoom();
}

}  // namespace zantalia
