#pragma once
#include "runtime/DisplayObject.h"

namespace zantalia {

class Game;

// The pictures of games.
class GameMenuResources {
public:
    // The program's own drawing, or that of the room where it is played, in a square of that size.
    static runtime::Ref<runtime::DisplayObject> getIcon(const Game& game, int size);
};

}  // namespace zantalia
