#pragma once
#include "client/ui/SpriteCombobox.h"
#include "runtime/Callback.h"

namespace zantalia {

// The entries of a combo box over the whole screen: cells for fingers, side by side when there are many, and they
// scroll when that is not enough.
class SpriteCbitemsMobile : public runtime::Sprite {
public:
    using Chosen = runtime::Callback<void(int icbitem)>;  // -1: somebody tapped beside them

    SpriteCbitemsMobile(const std::vector<Cbitem>& items, int selected, const Chosen& chosen);

private:
    Ref<runtime::Sprite> buildCell(const Cbitem& item, bool fSelected, runtime::Point size) const;

    double labelScale_ = 1;
};

}  // namespace zantalia
