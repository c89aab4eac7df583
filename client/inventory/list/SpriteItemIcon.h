#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// An item's picture in a square, with a gold ring while the item is worn and a tick when the player has it.
class SpriteItemIcon : public runtime::Sprite {
public:
    SpriteItemIcon(const Ref<runtime::DisplayObject>& picture, int dxdySize, bool fWearing, bool fShowOwnedIndicator);

    void setFWearing(bool fWearing);
    void setFOwned(bool fOwned);
    const Ref<runtime::DisplayObject>& picture() const { return picture_; }

private:
    void mark(Ref<runtime::DisplayObject>& mark, const char* art, bool fShow);

    const int size_;
    const bool fShowOwned_;
    Ref<runtime::DisplayObject> picture_, ring_, tick_;
};

}  // namespace zantalia
