#include "client/menus/ItemCounter.h"

#include <algorithm>

#include "client/core/text/HelperString.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

ItemCounter::ItemCounter() : number_(addChild(make<LocaleTextField>())) {
    setMouseEnabled(false);
    setMouseChildren(false);
    const double size = TextHelper::isOnPhone() ? 14 : 11;  // it has no room around it there
    number_->setDefaultTextFormat(
        {.font = Klocalefont::NORMAL, .size = size, .color = Colors::Cream, .bold = true, .align = TextAlign::Center});
    setScale(TextHelper::legible(size) / size);
    number_->setSize(2 * kRadius, 18);
    number_->setPosition(-kRadius, -9);
    setColor(kDefaultColor);
}

void ItemCounter::set(int value) {
    constexpr double kDigits = 2.4;  // so many fit; more of them are smaller
    const std::string digits = std::to_string(value);
    number_->setText(FS(digits));
    number_->setScale(std::min(1.0, kDigits / double(digits.size())));
    number_->setWidth(2 * kRadius);
    number_->setY(-9 * number_->scaleY());
}

int ItemCounter::get() const { return int(HelperString::toWholeNumber(number_->text()).value_or(0)); }

void ItemCounter::setColor(std::uint32_t color) {
    graphics().clear();
    DrawUtils::fillCircle(graphics(), 0, 0, kRadius, color);
}

}  // namespace zantalia
