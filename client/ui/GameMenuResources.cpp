#include "client/ui/GameMenuResources.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Interface.h"
#include "client/model/Game.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/SpriteLoader.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

Ref<DisplayObject> GameMenuResources::getIcon(const Game& game, int size) {
    if (ArtLibrary::has(game.getIconSymbol())) {
        Ref<DisplayObject> icon = ArtLibrary::create(game.getIconSymbol());
        SpriteHelper::scaleToFit(*icon, size, size);
        return icon;
    }
    auto unknown = TextHelper::buildDialogText(FS("?"), TextHelper::setFormat(size * 0.8, "_sans", Colors::Cream));
    return make<SpriteLoader>(size, size, Interface::imagePathOffset() + "i/world/" + game.getName() + "/icon.svg",
                              SpriteLoader::Options{.dobDefault = unknown});
}

}  // namespace zantalia
