#pragma once
#include "client/model/ItemList.h"
#include "client/ui/RecordList.h"

namespace zantalia {

// An item in a list was clicked.
class EventClickItem : public runtime::Event {
public:
    static constexpr char CLICK_ITEM[] = "click_item";
    explicit EventClickItem(Ref<Item> clicked) : Event(CLICK_ITEM), item(std::move(clicked)) {}
    std::unique_ptr<Event> clone() const override { return std::make_unique<EventClickItem>(item); }

    const Ref<Item> item;
};

// The names of items, one below the other. Raises EventClickItem.
class SpriteSimpleItemList : public runtime::Sprite {
public:
    SpriteSimpleItemList(int width, int height, bool fClickable = true, std::uint32_t colorBackground = 0,
                         int alphaBackground = 1);

    void showItems(const Item::List& rgitem) { list_->show(rgitem); }
    void showItemList(const ItemList& list) { showItems(list.items()); }

private:
    Ref<runtime::DisplayObject> makeCell(const Ref<Item>& item, int width);

    const bool fClickable_;
    Ref<RecordList<Ref<Item>>> list_;
};

}  // namespace zantalia
