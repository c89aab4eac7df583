#include "client/roomgames/jobs/bakery/CakeMenu.h"

#include "client/assets/ArtLibrary.h"
#include "client/roomgames/jobs/HoverList.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"

namespace zantalia {

using runtime::make;

CakeMenu::CakeMenu(JobRoom& room, const std::vector<CakeShape>& shapes,
                   const runtime::Callback<void(int shape)>& onChosen) {
    constexpr double kWidth = 190, kListX = 8, kListY = 98, kIconScale = 0.2;
    setName("cakeMenu");
    const Ref<DisplayObject> card = addChild(ArtLibrary::create("Cake_Menu_Other"));
    for (const auto& [field, key] : {std::pair("title", "cake.menu"), {"text", "cake.selectcake"}}) {
        auto* text = SpriteHelper::getByName<runtime::TextField>(card.get(), field);
        if (text) LocaleTextField::replaceTextField(text, LS(key));
    }
    std::vector<HoverList::Row> rows;
    for (const CakeShape& shape : shapes) {
        auto icon = make<Sprite>();
        const CakeShape::Frosted* frosted = shape.inColor(shape.menuColor);
        room.loadPicture(
            frosted ? frosted->icon : shape.icon,
            {this, [icon](const Ref<DisplayObject>& picture) { icon->addChild(picture)->setScale(kIconScale); }});
        rows.push_back({LS("cake." + shape.name), icon});
    }
    auto list = addChild(
        make<HoverList>(HoverList::Look{kWidth - 2 * kListX, kRow, 13, Colors::Ink, Colors::Paper}, rows, onChosen));
    list->setPosition(kListX, kListY);
    auto close = addChild(make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, [this] {
                                                 if (parent()) parent()->removeFromParent();
                                             })));
    close->setPosition(kWidth - close->width() / 2, -close->height() / 2);
}

}  // namespace zantalia
