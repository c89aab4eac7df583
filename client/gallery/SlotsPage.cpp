#include "client/gallery/WidgetPages.h"
#include "client/slots/vodedudo/VodedudoBonusGame.h"
#include "client/slots/vodedudo/VodedudoBonusSafeCracker.h"
#include "client/slots/ziziruraz/ZizirUrazBonusGameMobile.h"

namespace zantalia {

using namespace runtime;

// The games that a slot machine brings now and then. Each begins anew when it is over.
Ref<DisplayObject> buildSlotsPage() {
    auto page = make<Sprite>();
    const auto add = [&](const Ref<BonusGame>& game, const BonusGame::Prize& prize, double x, double y) {
        game->setScale(0.46);
        game->setPosition(x, y);
        const auto begin = [page = page.get(), game = game.get(), prize] {
            page->addChild(game);
            game->update(prize);
            game->animateIn();
        };
        game->onOver = {page, begin};
        begin();
    };
    add(make<ZizirUrazBonusGameMobile>(), {.winnings = 1500, .multiplier = 2, .betPerLine = 10}, 5, 60);
    add(make<VodedudoBonusGame>(), {.winnings = 1750, .betPerLine = 10}, 335, 60);
    add(make<VodedudoBonusSafeCracker>(), {.winnings = 15000, .betPerLine = 10, .jackpot = 15000, .rank = 2}, 665, 60);
    return page;
}

}  // namespace zantalia
