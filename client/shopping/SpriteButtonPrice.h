#pragma once
#include "client/model/Kcurrency.h"
#include "client/ui/SpriteButton.h"

namespace zantalia {

// A button that says nothing but a price.
class SpriteButtonPrice : public SpriteButtonIcon {
public:
    SpriteButtonPrice(const Kcurrency& kcurrency, int money, Btncontrol::Function onClick = nullptr, int width = -1,
                      const Ref<KbuttonBase>& kbutton = Kbutton::BigOrange());
};

}  // namespace zantalia
