#pragma once
#include "client/core/localization/LocaleTextField.h"
#include "runtime/Sprite.h"

namespace zantalia {

// A number in golden digits, for a machine that wants to be grand.
class SpriteGraphicalNumber : public runtime::Sprite {
public:
    struct Options {
        int decimals = 0;
        bool fAlwaysPlus = false, fPercent = false;
        bool fUseComma = true;  // where there are no decimals
    };
    SpriteGraphicalNumber(double value, double size, const Options& options);
    void setValue(double value);

private:
    Options options_;
    Ref<LocaleTextField> digits_;
};

}  // namespace zantalia
