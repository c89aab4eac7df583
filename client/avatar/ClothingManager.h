#pragma once
#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "client/avatar/ClothingItem.h"
#include "client/avatar/OutfitMessages.h"
#include "runtime/EventDispatcher.h"

namespace zantalia {

class ChangeAnimation;
class ItemList;
class MessageBody;
class Person;
class PersonEvent;
class SpecialItemTimer;

// The outfit of one figure: what it wears, could wear and owns, what goes together, and what the server knows of it.
// Raises "changeComplete" on the frame after a change, once all is loaded, and "changeError".
class ClothingManager : public runtime::EventDispatcher {
public:
    using Records = std::vector<Ref<ClothingItem>>;
    using Test = bool (ClothingItem::*)() const;

    static constexpr int kDefaultSlot = 99;
    static constexpr int kCurrentSlot = 100;
    static constexpr char CLOTHING_CHANGE_COMPLETE[] = "changeComplete";
    static constexpr char CLOTHING_CHANGE_ERROR[] = "changeError";

    explicit ClothingManager(Person& person);
    ~ClothingManager() override;
    const Person& person() const { return *person_; }
    void setEnabled(bool fEnabled);
    void clear();
    void destroy();

    // --- finding ---
    ClothingItem* getClothingItemForURL(const std::string& url, Test filter = nullptr) const;
    ClothingItem* getClothingItemForItemID(int id, Test filter = nullptr) const;
    ClothingItem* getClothingItemForRank(int rank) const;
    ClothingItem* getClothingItemForItem(const Item& item) const;
    ClothingItem* getClothingItemWornAtLocation(const std::string& location, bool fExact = true,
                                                bool fAllowSkin = true) const;
    bool isWearing(const std::string& url) const;
    bool isWearingItemAtLocation(const std::string& location) const;
    bool isTryingOnClothesAtLocation(const std::string& location) const;
    static bool isLocationMatch(const std::string& worn, const std::string& other);
    std::vector<int> getWornClothingItemids() const;
    std::vector<std::string> getWornItems() const;  // addresses that the figure shows
    bool isAllWornItemsLoaded() const;
    // Calls once the figure shows all of it: until then it stands there in what it wore before, or in underwear.
    void whenShown(const runtime::Callback<void()>& shown);
    void changeAtOnce(const std::function<void()>& steps);  // the figure shows only what comes of them
    bool isWearingAllItem() const { return isWearingAllItem_; }
    bool isClothingAnimationEnabled() const { return itemAnimationEnabled_; }
    const Records& getClothes() const { return clothes_; }

    // --- putting on ---
    ClothingItem& add(const std::string& url, const std::string& location, bool fSpecial = false, int id = 0,
                      double timeWorn = 0, int rank = 0);
    ClothingItem* addItem(const Ref<Item>& item, bool fCacheUnderwear = false);
    void wear(const std::string& url, const std::string& location, bool fUnderwearUntilLoaded = true,
              bool fTryingOn = false, bool fSpecial = false, int id = 0, double timeWorn = 0, int rank = 0);
    void wearItem(const Ref<Item>& item, bool fUnderwearUntilLoaded = true, bool fTryingOn = false);
    void wearItems(const Item::List& items, bool fUnderwearUntilLoaded = true, bool fTryingOn = false);

    // --- taking off ---
    void remove(const std::string& url, const std::string& location = {}, bool fUnderwear = true,
                bool fTryingOn = false);
    void removeItem(const Ref<Item>& item, bool fUnderwear = true, bool fTryingOn = false);
    void partWith(const Ref<Item>& item);  // nor does it come back from below another shape
    void removeClothesAtLocation(const std::string& location, bool fUnderwear = true);
    void removeClothesAtLocation(ClothingItem& record, bool fUnderwear = true);
    void removeColorVariations(ClothingItem& record);
    ClothingItem* removeVehicles();
    void removeOutfit(bool fKeepTattoos = false, bool fKeepHair = false, bool fAnnounce = false);

    // --- underwear, face, colours, marks ---
    bool wearUnderwearAtLocation(const std::string& location);
    bool removeUnderwearAtLocation(const std::string& location, bool fLeaveOnPerson = false);
    void removeTemporaryUnderwear(bool fLeaveOnPerson = true);
    void checkFace();
    static bool isOptionalLocation(const std::string& location);
    bool checkClothes(bool fFill = false);  // whether no place is bare that must not be
    bool isValidCharacter(bool fRequireCached = false);
    void setSkinColor(std::uint32_t color);
    void setHairColor(std::uint32_t color);
    void setEyeColor(std::uint32_t color);
    void setEyebrowColor(std::uint32_t color);
    void enableNPCMarkers(bool fOn, const std::string& url = {});
    void removeNPCMarkers();
    void adjustNPCMarker();
    void enableItemAnimation(bool fOn);

    // --- what the server says ---
    // Whether the clothes are for the other kind of body.
    bool readFromClothesMessage(const MessageBody& body, const std::string& pathOffset = {}, bool fMale = false);
    void readFromTryClothesMessage(const MessageBody& body, const std::string& pathOffset = {});
    bool readOutfitFromMessage(const MessageBody& body, const std::string& pathOffset = {});
    void wearOutfit(const std::vector<OutfitEntry>& items, const std::string& pathOffset = {});
    void wearKeptOutfit(const std::vector<OutfitEntry>& items);
    void wearDefaultOutfit(bool fKeepClothes = false);
    void updateDefaultOutfit();
    bool hasDefaultOutfit() const { return !defaultOutfit_.empty(); }
    bool isNaked() const { return isNakedOnServer_; }
    bool shouldSaveDefaultOutfit() const;
    bool isUncovered() const;    // the server takes him for another shape
    bool isCoveredAnew() const;  // he had taken that off, and may have changed below it
    bool isOutfitEmpty() const;
    bool isDressed() const;  // above and below, in more than underwear
    void setInventory(const ItemList& items);
    void wearClothesFromServer();
    void cacheUnderwear(const std::string& pathOffset = {});
    void wearUnderwear(const std::string& type = {});  // "skindeep"
    Records getTryOnClothes() const;
    bool isTryingOnClothes() const;

    // --- what the server is told ---
    OutfitMessage outfit(int userid, bool fDefault = true) const;
    UpdateClothes changes(int userid);  // what he has put on and taken off
    void keepChanges();                 // the server knows of them, and won't say so
    OutfitLooks looks() const;

    // --- items for a time ---
    ClothingItem* wearSpecial(const std::string& url, const std::string& location, double duration, double elapsed = 0,
                              bool fTryingOn = false, int id = 0);
    void removeSpecialItemAtLocation(const std::string& location);
    void activateTempItem(const Item& item);
    Records getSpecialItemsWorn() const;
    bool isWearingSpecialItem() const;
    bool hasExpiredItems() const { return hasExpiredItems_; }

    Ref<SpecialItemTimer> specialItemTimer_;
    Ref<ChangeAnimation> changeAnimation_;

protected:
    void removeTryClothes();
    void removeJacketIfTryingOnShirt();
    void removeSpecialItem(ClothingItem& record);

private:
    // Runs through a copy: the list may change meanwhile.
    void forEach(const std::function<void(ClothingItem&)>& function) const;
    ClothingItem* find(const std::function<bool(const ClothingItem&)>& test) const;
    ClothingItem* findClothingItem(const std::string& url, int id, int rank, bool fSpecial);
    ClothingItem& append(const Ref<ClothingItem>& record);
    void forget(const ClothingItem& record);
    void forgetOld();
    void putOn(ClothingItem& record, bool fUnderwearUntilLoaded);
    void takeOff(ClothingItem& record, bool fUnderwear);
    void takeOffAllItem(bool fUnderwear);
    void uncover();
    void removeMatching(const std::function<bool(const ClothingItem&)>& test, bool fUnderwear);

    void wearHead(ClothingItem& record);
    void updateBeard(ClothingItem& record);
    void removeHeadIfWearingBeard();
    void removeAll(bool fSkin = false);
    void removeUnknownItems();
    void wearOwnHair();
    void forgetShoes(const ClothingItem& record);
    void wearLastShoes();

    void synch(bool fAnnounce = true);
    void finishSynch(bool fAnnounce = true);
    bool isReadyToShow() const;
    Records sortOut();  // what is left to show, the first put on first
    void freeHands();
    void listenToItems(bool fListen);
    void onItemLoaded(PersonEvent& event);
    void onLoadFail(PersonEvent& event);

    void takeOffBeforeReading(bool fEverything);
    void wearLooks(const OutfitLooks& looks);
    bool wearFromServer(const Records& records);  // whether a top or bottom is among them
    bool wearTimedClothes(const Records& records);
    std::string shownHeadType() const;
    Ref<ClothingItem> findPermanent(const ClothingItem& record) const;
    void wearWaiting(const ClothingItem* removed = nullptr);
    void updateSpecialTimer();
    void onSpecialTimerExpiration();
    void makeSpecialTimer();

    Person* person_;
    Records clothes_;
    Records defaultOutfit_;  // shares records with clothes_
    std::map<std::string, Ref<ClothingItem>> face_;
    int disableSynch_ = 0;
    std::string headtype_ = "001";
    std::string oldBeardURL_;
    bool hasExpiredItems_ = false;
    std::string pathOffset_;
    bool npcMarkerEnabled_ = false;
    bool itemAnimationEnabled_ = true;
    bool isNakedOnServer_ = false;
    std::string lastShoesURL_;
    std::set<std::string> failedUnderwear_;  // in this room
    bool isWearingAllItem_ = false;
    bool isOutfitNew_ = false;  // seen on him: what the server keeps is older
};

}  // namespace zantalia
