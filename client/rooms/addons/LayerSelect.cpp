#include "client/rooms/addons/LayerSelect.h"

#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/ShellButtonUtils.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using runtime::make;
using runtime::Sprite;

LayerSelect::LayerSelect(std::vector<std::string> names, Chosen onChosen)
    : names_(std::move(names)), chosen_(std::move(onChosen)) {
    constexpr double kNameWidth = 200, kSize = 15.5;
    constexpr std::uint32_t kBrass = 0xA8602F, kNight = 0x2A1A5C;
    DrawUtils::fillRoundRect(graphics(), -228, -9, 276, 40, kBrass, 9);
    DrawUtils::fillRoundRect(graphics(), -224, -6, 268, 34, kNight, 7);
    name_ = addChild(make<LocaleTextField>(kNameWidth));
    name_->setDefaultTextFormat(
        {.font = Klocalefont::BOLD,
         .size = TextHelper::legible(kSize),
         .color = Colors::Cream,
         .align = runtime::TextAlign::Right});
    name_->setWidth(kNameWidth);
    name_->setTouchable(false);
    name_->setPosition(-8 - kNameWidth, -2 - (TextHelper::legible(kSize) - kSize) / 2);
    left_ = addArrow(-1, 270, 0, 18);
    right_ = addArrow(1, 90, 32, 0);
    show(0);
}

Ref<Sprite> LayerSelect::addArrow(int by, double rotation, double x, double y) {
    Ref<Sprite> arrow = addChild(ShellButtonUtils::makeArrowButton(18, 12));
    arrow->setRotation(rotation);
    arrow->setPosition(x, y);
    arrow->listen("click", this, [this, by] {
        show(index_ + by);
        chosen_(index_);
    });
    return arrow;
}

void LayerSelect::show(int index) {
    index_ = index;
    name_->setText(LS(names_[std::size_t(index)]));
    left_->setVisible(index > 0);
    right_->setVisible(index + 1 < int(names_.size()));
}

}  // namespace zantalia
