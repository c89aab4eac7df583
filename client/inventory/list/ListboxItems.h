#pragma once
#include "client/assets/Qloadmgr.h"
#include "client/inventory/list/ItemListEvents.h"
#include "client/inventory/list/Itg.h"
#include "client/inventory/list/SpriteItem.h"
#include "client/ui/SpriteListboxLazy.h"

namespace zantalia {

class LazyimgItem;

// A list of things, each with its picture, name and prices; the chosen one opens and shows what can be done with it.
// What the player wants comes as an event (ItemListEvents.h): the list itself buys, sells and wears nothing.
//
//     auto list = addChild(make<ListboxItems>(style, player, width, height));
//     list->listen(EventAddToCart::EVENT, this, &Store::onAdd);   // void onAdd(EventAddToCart& event)
//     list->showItems(Itg::rgitgBuild(items));
class ListboxItems : public runtime::Sprite {
public:
    static constexpr char EVENT_SELECTION_CHANGED[] = "ListboxItems_selectionChanged";
    static constexpr char CONTENTS_CHANGED[] = "contents_changed";

    // The owned test is for fShowOwnedIndicator.
    ListboxItems(StyListboxItems sty, Ref<Player> player, int width, int height, OwnedTest fItemOwned = nullptr,
                 bool fHideScrollbar = false);
    // One item, just to be looked at.
    static Ref<ListboxItems> createSingleItemDisplay(
        const Ref<Player>& player, const Ref<Item>& item, int width, Kprice kpriceToShow, bool fMarketplace = false,
        bool fShowDetails = false);

    int duScroll() const { return listbox_->duScroll(); }
    void setDuScroll(int du) { listbox_->setDuScroll(du); }
    void scrollIn(int duration, int delay);  // slides the things into place, in milliseconds
    void resize(int width, int height);      // -1 keeps a side
    int getScrollbarWidth() const { return listbox_->duScrollbarMinor(); }

    // In place of all there was; what was open stays open, in the colour that it had, and where it was.
    void showItems(const Itg::List& rgitg);
    void showLooks(const std::vector<ItemLooks>& things);
    // These three and removeItem are for lists that don't combine items.
    void addItem(const Ref<Item>& item) { addRange({item}); }
    void addRange(const Item::List& rgitem);
    void updateItem(const Item& item);
    void removeItem(const Item& item);
    void removeItemGroup(const Item& item);
    void removeAllItems();

    Ref<Item> getSelectedItem() const;
    int getSelectedItemIndex() const { return listbox_->lazyimgSelectedIndex(); }
    void selectItem(const Item* item);  // none: nothing
    void moveSelectedItemUp() { listbox_->moveSelectedItemUp(); }
    void moveSelectedItemDown() { listbox_->moveSelectedItemDown(); }
    Item::List getSelectedItems() const;  // what each entry shows, but for those that fade away
    Item::List getItems() const;          // all looks, without twins
    int itemCount() const { return int(listbox_->rglazyimg().size()); }

    void updateWearingIndicators(bool fCheckForNewWearing = true);
    void updateOwnedIndicators();

    std::optional<FString> buttonAdd;          // says something else on the buttons that buy
    std::function<FString(const Item&)> note;  // below its name

protected:
    // An entry has faded away.
    virtual void onItemDeleted(const Ref<Item>& /*item*/) {}

private:
    using Test = std::function<bool(const LazyimgItem&)>;
    void refuseIfCombining(const char* operation) const;
    Ref<LazyimgItem> makeEntry(ItemLooks looks);
    SpriteListboxLazy::Cells makeEntries(const std::vector<ItemLooks>& entries, const Item* open);
    Ref<SpriteItem> buildCell(LazyimgItem& entry);
    void releaseCell(LazyimgItem& entry, SpriteItem& cell);
    void setListening(SpriteItem& cell, bool fListen);
    Ref<LazyimgItem> find(const Test& test) const;
    void remove(const Ref<LazyimgItem>& entry);

    void passUp(runtime::Event& event) { dispatchEvent(*event.clone()); }
    void onSelectionChanged(EventLazyimgSelectionChanged& event);
    void onTryOnTakeOff(EventTryOnTakeOff& event);
    void onCellResized(runtime::Event& event);
    void onContentsChanged(runtime::Event& event);
    void showFew();
    void fadeOut(runtime::Event& event);
    void onFadedOut(SpriteItem& cell);

    const StyListboxItems sty_;
    bool fBothCurrencies_ = false;  // some things cost coins, others gems
    Ref<Player> player_;
    OwnedTest fItemOwned_;
    Ref<SpriteListboxLazy> listbox_;
    Ref<runtime::DisplayObject> few_;  // lies below a short list
    Ref<ValueTween> scrollIn_;
    Ref<DictionaryItemDobCache> cache_;
    Ref<Qloadmgr> qloadmgr_;
    std::vector<Ref<LazyimgItem>> wearing_;  // shown with the mark
};

}  // namespace zantalia
