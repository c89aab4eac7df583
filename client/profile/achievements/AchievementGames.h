#pragma once
#include "client/catalog/CasinoGame.h"
#include "client/ui/Colors.h"

namespace zantalia {

// What achievements are filed under: the games of the catalogue, and what players do besides, which counts as games of
// its own. All belong to every edition.
struct AchievementGames {
    static const CasinoGameCat &CasinoGameCatGeneral(), &CasinoGameCatComplete(), &CasinoGameCatOther(),
        &CasinoGameCatCardGames();
    static void unlock();  // the own ones, once it is known which games are open

    // The own game of that number, or else the catalogue's. None: nobody can show it.
    static CasinoGame* getCasinoGameAchievement(int gameid, bool fDazmora);

    struct Theme {
        std::uint32_t color1 = Colors::TealDark, color2 = 0x1F3F62, textcolor = Colors::White;
    };
    static Theme getGradientCasinoGameValues(const CasinoGame* game);
};

}  // namespace zantalia
