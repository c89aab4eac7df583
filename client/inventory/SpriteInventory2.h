#pragma once
#include "client/inventory/SpriteSelectCategory.h"
#include "client/model/CacheInventory.h"
#include "client/ui/StaysTrue.h"

namespace zantalia {

class ClothingManager;
class EventCancelMarket;
class EventDeleteItem;
class EventInvcapChanged;
class EventItemReplaced;
class EventItemSold;
class EventReceivedItemNotification;
class LocaleTextField;
class MessageHandlerInventory;
class Person;
class SpriteInventoryItems2;
class SpriteOutfitManager;

// What a player owns: categories with their numbers, and the things of the chosen one. The crumbs belong to the host,
// which hands each chosen path back to navigate(). Raises "change" when the clothes did, "save" when he keeps
// them on, and EventTryOnTakeOff, EventDeleteItem and EventItemSold.
class SpriteInventory2 : public runtime::Sprite {
public:
    struct Options {
        Kinventory kinventory = Kinventory::Personal;
        Ref<ClothingManager> clothingmanager = {};  // none where nobody dresses
        Ref<SpriteNav> spriteNav;
        Ref<Player> player;
        int width = 0, height = 0;
        Callback<void(ItemList&)> onUpdateInventory = {};  // gets every list that arrives
        Callback<FString(const Item&)> lostWith = {};      // what else goes with a thing that is sold
        bool fFuture = false;
        bool fProfile3 = false;  // as the profile shows it
    };
    explicit SpriteInventory2(Options options);
    ~SpriteInventory2() override;
    void term();

    // --- its things ---
    void setDirty();                                        // asks for them now, or when it is shown
    void setStatus(Item& item, const std::string& status);  // as its home has it now
    void requestInventory();
    void onReceivedInventory(ParamsInventory* params);
    void updateItems(const Ref<ItemList>& items, bool fNavigate = true);
    const Ref<ItemList>& getItemList() const { return itemlist; }
    const Item::List& getRunning() const { return running_; }  // clothes for a time, once put on: no list has them
    int citemMaxSeen() const;  // the longest list of that kind so far; 0 before the first
    void updateInventoryCap(const Invcap& invcap);

    // --- where it is ---
    void navigate(const Ref<Npath>& npath);  // none: all categories
    bool isMainCategory(const Npath& npath) const;
    static bool isNewCategory(const Npath& npath);
    const Ref<Npe>& getNpeAll() const { return selectCategory_->npeAll; }
    Npe* getNpeCatg() const { return npeCatg_.get(); }  // none while it shows all of a main category
    void navigateToNewItemsCategory() { selectCategory_->showNewItemsCatg(); }
    void showItem(const Item& item) { selectCategory_->showCategoryForItem(item); }
    void showNpe(const Npe& npe) { selectCategory_->showCatgNpe(npe); }
    void showCategorySelect();  // also from the outfits
    void showOutfits();
    SpriteOutfitManager* getOutfitManager() const { return outfitManager_.get(); }  // none where nobody dresses
    void scrollIn();  // the categories, once they are there

    // --- clothes ---
    void setSpritePerson(const Ref<Person>& person);  // the figure that wears them
    void applyUpdates();                              // what he wears now, he keeps
    bool isUpdateNeeded() const;
    bool updateClothes(const ItemList& worn);  // true: he wears something that isn't in the list
    void removeTemporaryUnderwear();
    void updateWearingIndicators();

    void updateBoosts() {}
    void onCloseItems() {}

private:
    void build();
    void addStampbookButton();
    void joinAnswers();
    void keepChoices(const ItemList& fresh) const;
    void takeOffLost(const Item::List& now);
    void sortIn(const Ref<Item>& item);
    void sortNew();
    void showCounts();
    void showCapacity();
    void showPage(const Ref<DisplayObject>& page);
    Item::List itemsAt(const Npath& npath) const;

    void onItemDeleted(EventDeleteItem& event);
    void onItemSold(EventItemSold& event);
    void onCancelMarket(EventCancelMarket& event);
    void onItemReplaced(EventItemReplaced& event);
    void onNotification(EventReceivedItemNotification& event);
    Item::List& bucket(const Kcatbucket& kcatbucket) { return items_[std::string(kcatbucket.subtype)]; }

    const Options options_;
    Ref<CacheInventory> cache_;
    Ref<MessageHandlerInventory> msghandler_;
    Ref<LocaleTextField> labelTitle_, labelCapacity_;
    Ref<SpriteSelectCategory> selectCategory_;
    Ref<SpriteInventoryItems2> inventoryItems_;
    Ref<SpriteOutfitManager> outfitManager_;
    Ref<DisplayObject> page_;
    Ref<Person> person_;

    Ref<ItemList> itemlist;
    Ref<ItemList> heard_;   // the last list, as long as nothing else has changed it
    ItemsBySubtype items_;  // by subtype, and by bucket
    Item::List rgitemNew_, running_;
    int citemMax_ = 0, citemUsed_ = 0;
    Ref<Npath> npath_;
    Ref<Npe> npeCatg_;
    bool fDirty_ = true, fRequestingInventory_ = false, fScrollInDue_ = false;
    int answersDue_ = 0;
    Ref<ParamsInventory> received_;
    Ref<Item> itemLastExecuted_;
    StaysTrue true_{*this, {this, &SpriteInventory2::setDirty}};
};

}  // namespace zantalia
