#pragma once
#include "client/protocol/Fields.h"

namespace zantalia {

// What somebody did for a thing that he wants from the server.
struct Kearnitem {
    enum { ChristmasStockingPrizes = 1, TickOrTreat, MiniQuest, EasterEggs };
};
RECORD(EarnItem, (int, itemid, kTagItem), (int, kearnitem, kTagEvent), (int, details, kTagDetails))
// In the room a status of 0 grants it, and `next` tells after how many milliseconds there is another. On the player's
// own connection anything else says that there is more in his wardrobe.
RECORD(EarnedItem, (int, itemid, kTagItem), (int, status, kTagStatus), (Long, next, kTagNext, ifSet))

}  // namespace zantalia
