#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

// A coin and a large amount, their middle at (0, 0). No finger meets it.
class BigMoney : public runtime::Sprite {
public:
    explicit BigMoney(double dxMost, double size = 100);
    void setAmount(double amount);

private:
    double most_, size_;
    Ref<runtime::Sprite> row_;
    Ref<DisplayObject> icon_;
    Ref<LocaleTextField> text_;
};

}  // namespace zantalia
