#include "client/videopoker/SpritePayouts.h"

#include "client/core/localization/Klocalefont.h"
#include "client/ui/Colors.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

void SpritePayouts::show(const std::vector<Row>& rows, int winner) {
    constexpr double kSize = 22, kRow = 31, kMargin = 12;
    removeChildren();
    graphics().clear();
    DrawUtils::fillRoundRect(
        graphics(), 0, 0, width_, kRow * double(rows.size()) + 2 * kMargin, Colors::PlumDeep, 14, 0.9);
    double y = kMargin;
    for (int i = 0; i < int(rows.size()); ++i, y += kRow) {
        const bool fWon = i == winner;
        if (fWon) DrawUtils::fillRoundRect(graphics(), 4, y, width_ - 8, kRow, Colors::Gold, 8);
        const auto text = [&](const std::string& words, std::uint32_t color, double width) {
            auto field = TextHelper::buildDialogText(
                FS(words), TextHelper::setFormat(kSize, Klocalefont::BOLD, fWon ? Colors::Ink : color));
            TextHelper::scaleToSize(*field, width);
            return addChild(field);
        };
        const auto amount = text(rows[std::size_t(i)].amount, Colors::Gold, width_ / 3);
        amount->setPosition(width_ - kMargin - amount->width(), y + (kRow - amount->height()) / 2);
        const auto name = text(rows[std::size_t(i)].name, Colors::Cream, amount->x() - 2 * kMargin);
        name->setPosition(kMargin, y + (kRow - name->height()) / 2);
    }
}

}  // namespace zantalia
