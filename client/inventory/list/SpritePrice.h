#pragma once
#include "client/inventory/list/ItemListEvents.h"
#include "runtime/Sprite.h"

namespace zantalia {

class Player;

// A price column of an item's line. Without an item it is empty.
class SpritePrice : public runtime::Sprite {
public:
    struct Options {
        int price = 0;
        int before = 0;  // struck out; 0: it is not reduced
        Ref<Item> item = {};
        bool fGem = false;
        const char* stkeyWords = nullptr;  // in place of a price
        bool fSmallText = false;           // long prices in smaller letters
    };
    SpritePrice(const Player* player, int width, int height, const Options& options);
};

// In the place of prices: the item is on the marketplace. Its owner may take it back, which raises EventCancelMarket.
class SpriteMarketIndicator : public runtime::Sprite {
public:
    SpriteMarketIndicator(const Ref<Item>& item, int height);
};

}  // namespace zantalia
