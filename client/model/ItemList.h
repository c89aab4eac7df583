#pragma once
#include <map>

#include "client/model/Item.h"

namespace zantalia {

// A list of items in order, and which of them each pane of a display shows.
class ItemList : public runtime::Shared {
public:
    ItemList() = default;
    explicit ItemList(Item::List items) : items_(std::move(items)) {}

    void addItem(Ref<Item> item) { items_.push_back(std::move(item)); }
    void removeItemAt(int index) { items_.erase(items_.begin() + index); }
    void removeItem(const Item& item);  // the last entry that is this very record
    void concat(const ItemList& list) { items_.insert(items_.end(), list.items_.begin(), list.items_.end()); }
    Ref<ItemList> concatArray(const Item::List& array) const;
    int getNumberItems() const { return int(items_.size()); }
    const Ref<Item>& getItem(int index) const { return items_.at(std::size_t(index)); }
    const Item::List& items() const { return items_; }
    void clear();
    void setLink(const runtime::DisplayObject& pane, Ref<Item> item) { links_[&pane] = std::move(item); }
    Ref<Item> getLink(const runtime::DisplayObject& pane) const;

    Ref<Item> findItemForURL(std::string_view url) const;
    // With the same id and address, and the same rank unless told otherwise.
    Ref<Item> findItem(const Item& item, bool ignoreRank = false) const;
    bool containsItem(const Item& item, bool ignoreRank = false) const { return bool(findItem(item, ignoreRank)); }
    int countByItemId(int itemid) const { return countByItemId2(items_, itemid); }
    // What the store gives for the clothes that only people with that body can wear. What hangs in the market stays.
    int getValueOfItems(std::uint32_t bodyType) const;
    Item::List toArray() const { return items_; }
    std::map<int, Ref<Item>> buildMpItemid_Item() const { return buildMpItemid_Item(items_); }

    static int findFirstIndexById(const Item::List& items, int itemid);  // -1 when there is none
    static Ref<Item> findByRank(const Item::List& rgitem, int rank);
    static int countByItemId2(const Item::List& rgitem, int itemid);
    static std::vector<int> toItemidArray(const Item::List& rgitem);
    static std::map<int, Ref<Item>> buildMpItemid_Item(const Item::List& rgitem);
    // Whether both tell the same of the same things: a list that has come anew then has nothing new.
    static bool fSame(const Item::List& one, const Item::List& other);
    static Item::List deepClone(const Item::List& rgitem);

private:
    Item::List items_;
    std::map<const runtime::DisplayObject*, Ref<Item>> links_;
};

}  // namespace zantalia
