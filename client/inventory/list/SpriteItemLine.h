#pragma once
#include <functional>

#include "client/core/localization/LString.h"
#include "client/inventory/list/DictionaryItemDobCache.h"
#include "client/inventory/list/ItemLooks.h"
#include "client/inventory/list/Itemmetrics.h"
#include "client/inventory/list/SpritePrice.h"
#include "client/inventory/list/StyListboxItems.h"
#include "runtime/Sprite.h"

namespace zantalia {

class SpriteItemIcon;
using OwnedTest = std::function<bool(int itemid)>;

// What a cell is made from.
struct ItemCellContent {
    StyListboxItems sty = {};
    Ref<Player> player = {};  // whose level and crew count
    ItemLooks looks;
    Ref<runtime::DisplayObject> dobItem = {};             // its picture, if it is there already
    std::vector<Ref<runtime::DisplayObject>> rgdob = {};  // small pictures of the looks
    Ref<Item> itemToShow = {};                            // the first look unless given
    int width = 400;
    Ref<DictionaryItemDobCache> cache = {};
    OwnedTest fItemOwned = {};
    std::optional<FString> buttonAdd = {};
    std::function<FString(const Item&)> note = {};
    bool fSelected = false;

    bool fTwoPriceColumns(const Ref<Item>& item) const;
    static bool fSold(const Ref<Item>& item);
};

// The line of a cell: picture, name and signs, and at the right prices and buttons. Raises EventItemSell,
// EventCancelMarket and SpriteItem::DELETE_CLICK.
class SpriteItemLine : public runtime::Sprite {
public:
    static constexpr int dxSingleColumnWidth = 62;  // of a price

    SpriteItemLine(const ItemCellContent& content, const Ref<Item>& item);

    bool fInMarket() const { return fInMarket_; }
    int dyHeight() const { return height_; }
    void showIcon(const Ref<SpriteItemIcon>& icon);
    static SpritePrice::Options priceOf(const ItemCellContent& content, const Ref<Item>& item);

private:
    using Columns = std::vector<Ref<runtime::DisplayObject>>;
    void addRightSide(const ItemCellContent& content);
    void addPrices(const ItemCellContent& content);
    Ref<runtime::DisplayObject> makeCoinColumn(const ItemCellContent& content, int dxColumn) const;
    Ref<runtime::DisplayObject> makeGemColumn(const ItemCellContent& content) const;
    Ref<runtime::DisplayObject> makeSellButton(const Player* player);
    int columnWidth(const ItemCellContent& content) const;
    void addNameArea(const ItemCellContent& content);
    Ref<runtime::Sprite> makeSigns() const;

    const Ref<Item> item_;
    const Itemmetrics metrics_;
    const int height_, width_;
    int right_;  // where what stands at the right begins
    bool fInMarket_ = false;
    Ref<SpriteItemIcon> icon_;
};

}  // namespace zantalia
