#include "client/roomgames/jobs/Menu.h"

#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

Menu::Menu(const HoverList::Look& look, const std::vector<HoverList::Row>& menuItems, const HoverList::Chosen& onChosen)
    : look_(look) {
    const double height = look.rowHeight * double(menuItems.size());
    DrawUtils::fillRoundRect(graphics(), -kMarginLeft, -kMarginTop, look.width + 2 * kMarginLeft,
                             height + 2 * kMarginTop, Colors::PlumDeep, 20, 0.96);
    addChild(runtime::make<HoverList>(look, menuItems, onChosen));
}

// Above the panel, which it makes taller.
void Menu::addTitle(const FString& title, const runtime::Callback<void()>& onClose) {
    constexpr double kHeight = 36;
    DrawUtils::fillRoundRect(graphics(), -kMarginLeft, -kHeight - kMarginTop, look_.width + 2 * kMarginLeft,
                             kHeight + 20, Colors::Violet, 20);
    auto text = TextHelper::buildDialogText(title, TextHelper::setFormat(17, "FFF_LT65Bold", Colors::Cream));
    addChild(text)->setPosition(6, -kHeight - kMarginTop + (kHeight - text->height()) / 2);
    auto close =
        addChild(runtime::make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, [onClose] { onClose(); })));
    close->setName("closeMenuCard");
    close->setPosition(look_.width - close->width(), -kHeight - kMarginTop + (kHeight - close->height()) / 2);
}

}  // namespace zantalia
