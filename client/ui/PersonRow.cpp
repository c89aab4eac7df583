#include "client/ui/PersonRow.h"

#include "client/ui/DrawUtils.h"
#include "client/ui/Lazyimg.h"
#include "client/ui/RoundHead.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

PersonRow::PersonRow(const LazyimgDob& cell, const Options& options)
    : PersonRow(cell.dxWidth(), cell.dyHeight(), cell.fSelected(), options) {}

PersonRow::PersonRow(int width, int height, bool fSelected, const Options& options) {
    constexpr int kMargin = 8;
    DrawUtils::fillRect(
        graphics(), 0, 0, width, height, fSelected ? Styles::colorInboxItemRollover : Styles::colorInboxItemEven);
    DrawUtils::fillRect(graphics(), 0, height - 1, width, 1, Styles::colorSeparator);

    const int radius = (height - 8) / 2, left = kMargin + 2 * radius + 2 + kMargin;
    auto head = addChild(make<RoundHead>(radius));
    head->setPosition(kMargin + radius, height / 2);
    head->show(options.url);
    head->setOnline(options.fOnline);

    int right = width - kMargin;
    if (options.right) {
        addChild(options.right);
        Layr::alignX(Layr::Right, right, {options.right});
        Layr::centerY(height / 2, {options.right});
        right = int(options.right->x()) - kMargin;
        // Its click isn't the row's.
        if (as<SpriteButton>(options.right)) {
            options.right->addEventListener("click", [](Event& event) { event.stopPropagation(); });
        }
    }

    TextFormat bold = Styles::textformatInboxUnreadMessage;
    bold.size = 15;
    Layr::List lines = {TextHelper::buildDialogText(options.name, bold, Styles::colorStoreTitle, 1, right - left)};
    if (options.note.length() > 0) {
        lines.push_back(-3);
        lines.push_back(TextHelper::buildDialogText(
            options.note, Styles::textformatInboxMessage, Styles::colorStoreSmallText, 1, right - left));
    }
    Layr::listV(Layr::Center, height / 2, lines, this);
    Layr::alignX(Layr::Left, left, lines);
}

}  // namespace zantalia
