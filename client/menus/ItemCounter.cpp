#include "client/menus/ItemCounter.h"

#include "client/core/helpers/HelperString.h"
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
        {.font = "FFF_LT55", .size = size, .color = Colors::Cream, .bold = true, .align = TextAlign::Center});
    setScale(TextHelper::legible(size) / size);
    number_->setSize(2 * kRadius, 18);
    number_->setPosition(-kRadius, -9);
    setColor(kDefaultColor);
}

void ItemCounter::set(int value) { number_->setText(FS(std::to_string(value))); }

int ItemCounter::get() const { return int(HelperString::toWholeNumber(number_->text()).value_or(0)); }

void ItemCounter::setColor(std::uint32_t color) {
    graphics().clear();
    DrawUtils::fillCircle(graphics(), 0, 0, kRadius, color);
}

}  // namespace zantalia
