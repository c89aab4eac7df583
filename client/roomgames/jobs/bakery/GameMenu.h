#pragma once
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// The bakery advertises two games about cakes. It opens only where one of them can be played.
class GameMenu : public runtime::Sprite {
public:
    GameMenu();
    static bool fHasGames();
    void showPlayGameMenu(bool fShow) { setVisible(fShow); }
};

}  // namespace zantalia
