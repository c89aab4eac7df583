#pragma once
#include <functional>

#include "client/shell/Place.h"

namespace zantalia {

// All places of the world: districts and shops with what is inside them, from places_zt.xml. The server changes them
// as the program runs: it unlocks places, names their servers and adds contests.
class Places {
public:
    static void init();  // the shipped file
    static void readFromXML(const runtime::Xml& document);
    static void reset();

    static Ref<Place> currentPlace();  // none before the first room
    static void setCurrentPlace(Ref<Place> place);

    static const Place::List& getPlaces();  // the districts
    static const Place::List& getShops();   // their categories
    // Those that menus show.
    static int getNumDistricts();
    static int getNumShops();

    // The first in the file's order, a place before those inside it; none when there is no such place.
    static Place* getPlace(std::string_view url);
    static Place* getShop(std::string_view url);
    static Place* getPlaceByID(int id);
    static int getPlaceID(std::string_view url);
    static Place* getPlaceWithDetails(std::string_view url, const RoomDetails& details);
    static Place* getPlaceDistrict(std::string_view url);
    static Place* getShopDistrict(std::string_view url);
    static bool isDistrict(const Place& place);
    static bool isShop(const Place& place);
    // Parents before their children; ends when the function gives false.
    static void forEachPlace(const std::function<bool(Place&)>& function);

    // Where to start instead of a room in which nobody can start.
    static std::string getStartURL(const std::string& url);
    static bool canStartIn(const std::string& url);

    static void updateLocks(Long lockedFeatures);
    static void unlockPlaceByUnlockID(int unlockID);
    static Place* getPlaceByUnlockID(int unlockID);  // the last one
    static bool useUnlockedPlacesMessage();

    static Place* currentDistrict();
    static int currentLayer();
    static int maxUnlockedLayer();
    static Place* getHubForLayer(int layer);
    // The room of the highest open hub below the player's layer, or the default room.
    static std::string hub();
};

}  // namespace zantalia
