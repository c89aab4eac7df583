#include "client/roomgames/jobs/HoverList.h"

#include "client/core/localization/Klocalefont.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/ui/DrawUtils.h"

namespace zantalia {

using runtime::Event;
using runtime::make;
using runtime::Sprite;

HoverList::HoverList(const Look& look, const std::vector<Row>& rows, const Chosen& onChosen) : look_(look) {
    const auto [width, rowHeight, size, color, light] = look;
    constexpr double kMargin = 8;
    light_ = addChild(make<Sprite>());
    light_->setTouchable(false);
    for (const Row& row : rows) {
        const int index = int(rows_.size());
        auto line = rows_.emplace_back(addChild(make<Sprite>()));
        line->setName("row" + std::to_string(index));
        line->setY(index * rowHeight);
        line->graphics().beginFill(0, 0);
        line->graphics().drawRect(0, 0, width, rowHeight);
        line->graphics().endFill();
        double x = kMargin;
        if (row.icon) {
            line->addChild(row.icon)->setPosition(x, 3);
            x += rowHeight + kMargin;
        }
        auto text = line->addChild(make<LocaleTextField>());
        text->setDefaultTextFormat({.font = Klocalefont::BOLD, .size = size, .color = color});
        text->setWidth(width - x - kMargin);
        text->setHeight(size * 1.5);
        text->setReduceFontSizeToFit(true);
        text->setText(row.text);
        text->setPosition(x, (rowHeight - text->height()) / 2);
        line->setButtonMode(true);
        line->setMouseChildren(false);
        line->listen("rollOver", this, [this, line = line.get()] { this->light(line); });
        line->listen("rollOut", this, [this] { this->light(nullptr); });
        line->listen("click", this, [onChosen, index](Event& event) {
            event.stopPropagation();
            onChosen(index);
        });
    }
}

void HoverList::light(const Sprite* row) {
    light_->graphics().clear();
    if (row) DrawUtils::fillRoundRect(light_->graphics(), 0, row->y(), look_.width, look_.rowHeight, look_.light, 10);
}

void HoverList::mark(int row, std::uint32_t color) {
    for (int i = 0; i < int(rows_.size()); ++i) {
        auto& text = dynamic_cast<LocaleTextField&>(*rows_[std::size_t(i)]->children().back());
        text.setTextColor(i == row ? color : look_.color);
    }
}

}  // namespace zantalia
