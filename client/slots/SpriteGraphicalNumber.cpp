/*
 * Shows a number in gold as one text, which setValue builds anew from sign, digits and percent
 * mark by the options given at construction.
 */
#include "client/slots/SpriteGraphicalNumber.h"

#include <cstdio>

#include "client/core/text/StringUtils.h"
#include "client/ui/Colors.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

SpriteGraphicalNumber::SpriteGraphicalNumber(double value, double size, const Options& options) : options_(options) {
    setTouchable(false);
    digits_ =
        addChild(TextHelper::buildDialogText(FS(""), TextHelper::setFormat(size, Klocalefont::BOLD, Colors::Gold)));
    digits_->setFilters({Filter::glow(Colors::GoldDark, 1, 4, 4, 6), Filter::dropShadow(3, 90, 0, 0.6)});
    setValue(value);
}

void SpriteGraphicalNumber::setValue(double value) {
    char text[64];
    std::snprintf(text, sizeof text, "%.*f", options_.decimals, value);
    // Grouping is for whole numbers; with decimals the printf text stands.
    const bool fGroups = options_.fUseComma && options_.decimals == 0;
    // Zero gets a plus too, and a negative number brings its own minus: 5 becomes +5%, -5 becomes
    // -5%.
    digits_->setText(
        FS((options_.fAlwaysPlus && value >= 0 ? "+" : "") +
           (fGroups ? StringUtils::formatInteger(value) : std::string(text)) + (options_.fPercent ? "%" : "")));
}

}  // namespace zantalia
