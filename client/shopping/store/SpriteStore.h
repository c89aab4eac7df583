#pragma once

namespace zantalia {

struct Kgift;
class Player;

// The store with more presents of that kind, for him.
void showGiftStore(const Kgift& kgift, Player& playerTo);

}  // namespace zantalia
