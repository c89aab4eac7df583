#include "client/shopping/SpriteButtonPrice.h"

#include "client/ui/Colors.h"
#include "client/ui/SpriteMoney.h"

namespace zantalia {

static Ref<runtime::DisplayObject> priceLabel(const Kcurrency& kcurrency, int money) {
    constexpr int kSize = 18;
    auto label = runtime::make<SpriteMoney>(money, kcurrency, kSize, Colors::White, true);
    label->setMouseEnabled(false);
    label->setMouseChildren(false);
    return label;
}

SpriteButtonPrice::SpriteButtonPrice(const Kcurrency& kcurrency, int money, Btncontrol::Function onClick, int width,
                                     const Ref<KbuttonBase>& kbutton)
    : SpriteButtonIcon(kbutton, priceLabel(kcurrency, money), {}, nullptr, true, std::move(onClick), width) {}

}  // namespace zantalia
