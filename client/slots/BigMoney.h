#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::DisplayObject;

// The picture of what is won: coins, the chips of who may not gamble, or the score of a tournament.
Ref<DisplayObject> makeWinIcon(double height);

// That picture and a large amount, their middle at (0, 0). No finger meets it.
class BigMoney : public runtime::Sprite {
public:
    explicit BigMoney(double dxMost, double size = 100);
    void setAmount(double amount);
    void setHeading(const FString& text);  // above the amount

private:
    double most_, size_;
    Ref<runtime::Sprite> row_;
    Ref<DisplayObject> icon_;
    Ref<LocaleTextField> text_, heading_;
};

}  // namespace zantalia
