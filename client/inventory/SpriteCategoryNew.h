#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "client/inventory/EventCategorySelectionChanged.h"
#include "runtime/Sprite.h"

namespace zantalia {

// The tile of what is new; also that category's icon. Without a category it is the tile of the outfits.
class SpriteCategoryNew : public runtime::Sprite {
public:
    SpriteCategoryNew(int width, Ref<Catg> catg, bool fProfile3 = false);
    void setBackground(int width, int height);

    // Behind a category's tile; of the profile's kind or the usual one.
    static Ref<runtime::DisplayObject> createBackground(bool fProfile3);

    const Ref<Catg> catg;

private:
    const bool fProfile3_;
    Ref<LocaleTextField> labelNew_, labelItems_;
    Ref<runtime::DisplayObject> background_;
};

}  // namespace zantalia
