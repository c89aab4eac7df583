#include "client/roomgames/jobs/Menu.h"

#include "client/ui/DrawUtils.h"

namespace zantalia {

Menu::Menu(const HoverList::Look& look, const std::vector<HoverList::Row>& menuItems,
           const HoverList::Chosen& onChosen) {
    const double height = look.rowHeight * double(menuItems.size());
    DrawUtils::fillRoundRect(graphics(), -kMarginLeft, -kMarginTop, look.width + 2 * kMarginLeft,
                             height + 2 * kMarginTop, Colors::PlumDeep, 20, 0.96);
    addChild(runtime::make<HoverList>(look, menuItems, onChosen));
}

}  // namespace zantalia
