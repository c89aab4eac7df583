#pragma once
#include "client/core/localization/LString.h"
#include "client/model/Item.h"
#include "runtime/Sprite.h"

namespace zantalia {

// The small signs of an item's line.
class LibAsset {
public:
    using DisplayObject = runtime::DisplayObject;

    // An icon with a short text: "3 d", "+10 %".
    static Ref<DisplayObject> createDurationIndicator(int seconds, bool fSmall);
    static Ref<DisplayObject> createPowerIndicator(const Item& item, bool fSmall);
    static Ref<DisplayObject> createRarityIndicator(const Item& item, bool fSmall);

    static Ref<runtime::Sprite> createIconDelete();
    static Ref<DisplayObject> createSelectedItemOutline(double width, double height);
    static Ref<DisplayObject> createIconCoin();  // 14 x 14
    static Ref<DisplayObject> createIconGem();   // 19 x 14
    // The level that the item asks for; rose while the player hasn't reached it, empty when it asks for none.
    static Ref<DisplayObject> createLevelIndicator(const Player* player, const Item& item, int width);

    // "3 d": the largest unit that fills.
    static FString shortDuration(int seconds);
    // "+10 %", or "x 2" for what multiplies.
    static FString power(const Item& item);
};

}  // namespace zantalia
