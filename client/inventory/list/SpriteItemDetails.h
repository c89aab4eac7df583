#pragma once
#include "client/inventory/list/StyListboxItems.h"
#include "client/model/Item.h"
#include "runtime/Sprite.h"

namespace zantalia {

// Below the line: what the item is, who made it, what it does and how long it lasts. It has no height when there is
// nothing to say.
class SpriteItemDetails : public runtime::Sprite {
public:
    SpriteItemDetails(const StyListboxItems& sty, const Item& item, int width, bool fSelected);
    static std::string lasting(const Item& item);  // "24 hours"
};

}  // namespace zantalia
