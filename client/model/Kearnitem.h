#pragma once
#include "client/protocol/Fields.h"

namespace zantalia {

// What somebody did for a thing that he wants from the server.
struct Kearnitem {
    enum { ChristmasStockingPrizes = 1, TickOrTreat, MiniQuest, EasterEggs };
};
RECORD(EarnItem, (int, itemid, kTagItem), (int, kearnitem, kTagEvent), (int, details, kTagDetails))
// The answer in the room: a status of 0 grants it; after `next` milliseconds there is another.
RECORD(EarnedItem, (int, itemid, kTagItem), (int, status, kTagStatus), (Long, next, kTagNext, ifSet))
// On the player's own connection: there is more in his wardrobe.
RECORD(WardrobeNews, (int, itemid, kTagItem), (bool, fMore, kTagStatus))

}  // namespace zantalia
