#pragma once

namespace zantalia {

// What somebody did for a thing that he wants from the server.
struct Kearnitem {
    enum { ChristmasStockingPrizes = 1, TickOrTreat, MiniQuest, EasterEggs };
};

}  // namespace zantalia
