#pragma once
#include "client/model/Item.h"

namespace zantalia {

class Player;

// Buys one more box of that kind and asks whether to open it at once.
void buyAnotherBox(const Item& box, Player& receiver, const std::function<void(const Ref<Item>&)>& onOpen);

}  // namespace zantalia
