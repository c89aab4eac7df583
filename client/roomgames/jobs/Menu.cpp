/*
 * Draws a panel behind a list of rows and can put a title bar with a close button on top. The rows
 * start at y = 0 and never move: a title goes into negative y, and the ground is drawn again to
 * reach up behind it.
 */
#include "client/roomgames/jobs/Menu.h"

#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

Menu::Menu(const HoverList::Look& look, const std::vector<HoverList::Row>& menuItems, const HoverList::Chosen& onChosen)
    : look_(look), height_(look.rowHeight * double(menuItems.size())) {
    drawGround(0);
    addChild(runtime::make<HoverList>(look, menuItems, onChosen));
}

void Menu::drawGround(double above) {
    // Drawn anew each time, so the taller ground replaces the first. With above = 36 it begins at
    // y = -44 and is 36 + 16 higher than the rows.
    graphics().clear();
    DrawUtils::fillRoundRect(graphics(), -kMarginLeft, -above - kMarginTop, look_.width + 2 * kMarginLeft,
                             above + height_ + 2 * kMarginTop, Colors::PlumDeep, 20, 0.96);
}

// Above the panel, which it makes taller.
void Menu::addTitle(const FString& title, const runtime::Callback<void()>& onClose) {
    constexpr double kHeight = 36;
    // Must come before the bar, since it clears all that was drawn.
    drawGround(kHeight);
    DrawUtils::fillRoundRect(
        graphics(), -kMarginLeft, -kHeight - kMarginTop, look_.width + 2 * kMarginLeft, kHeight, Colors::Violet, 20);
    auto text = TextHelper::buildDialogText(title, TextHelper::setFormat(17, Klocalefont::BOLD, Colors::Cream));
    addChild(text)->setPosition(6, -kHeight - kMarginTop + (kHeight - text->height()) / 2);
    auto close =
        addChild(runtime::make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, [onClose] { onClose(); })));
    close->setName("closeMenuCard");
    close->setPosition(look_.width - close->width(), -kHeight - kMarginTop + (kHeight - close->height()) / 2);
}

}  // namespace zantalia
