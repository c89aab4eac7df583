#include "client/roomgames/jobs/bakery/GameMenu.h"

#include <algorithm>

#include "client/assets/ArtLibrary.h"
#include "client/boot/Plat.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Game.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"

namespace zantalia {

using runtime::make;

static constexpr const char* kCakeGames[] = {"viravarur", "viravarur2"};

bool GameMenu::fHasGames() {
    return Plat::current().fSupportsFeature("Vira Varur External") &&
           std::ranges::any_of(kCakeGames, [](const char* name) {
               const Game* game = Game::getGameByName(name);
               return game && game->fCanBePlayed();
           });
}

GameMenu::GameMenu() {
    setName("gameMenu");
    const Ref<DisplayObject> art = addChild(ArtLibrary::create("play_vira_varur"));
    for (const auto& [field, key] : {std::pair("PlayNow", "cake.playnow"), {"text", "cake.choose"}}) {
        auto* text = SpriteHelper::getByName<runtime::TextField>(art.get(), field);
        if (text) LocaleTextField::replaceTextField(text, LS(key))->setTouchable(false);
    }
    for (int i = 0; i < 2; ++i) {
        runtime::DisplayObject* button = SpriteHelper::getByName(art.get(), "btn" + std::to_string(i + 1));
        const std::string link = std::string("game/") + kCakeGames[i] + "?wrapper=gamewrappers/viravarur";
        if (button) button->listen("click", this, [link] { SystemLink::navigateTo(link); });
    }
    auto close = addChild(
        make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, [this] { showPlayGameMenu(false); })));
    close->setPosition(art->width() - close->width() * 0.7, -close->height() * 0.3);
}

}  // namespace zantalia
