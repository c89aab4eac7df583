#include "client/ui/PlayerNameIconFactory.h"

#include <string>

#include "client/assets/ArtLibrary.h"
#include "client/ui/Colors.h"

namespace zantalia {

using namespace runtime;

Ref<DisplayObject> PlayerNameIconFactory::createIconFromId(std::uint32_t id, bool fPlatinum) {
    const std::string art = "NameIcon_" + std::to_string(id);
    if (id == 0 || !ArtLibrary::has(art)) return nullptr;
    const Ref<DisplayObject> icon = ArtLibrary::create(art);
    if (!fPlatinum) return icon;
    constexpr double kRadius = 16, kSmaller = 0.74;
    auto disc = make<Sprite>();
    disc->graphics().beginFill(Colors::GoldDark);
    disc->graphics().drawCircle(0, 0, kRadius);
    disc->graphics().beginFill(Colors::Gold);
    disc->graphics().drawCircle(0, 0, kRadius - 1.5);
    disc->graphics().endFill();
    icon->setScale(icon->scaleX() * kSmaller);
    disc->addChild(icon);
    return disc;
}

}  // namespace zantalia
