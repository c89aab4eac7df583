#pragma once
#include "client/model/ItemRecord.h"

namespace zantalia {

// Somebody's badges, and where he has laid each on his showcase: parts of 10000, degrees and hundredths.
RECORD(BadgeList, (int, userid, kTagUser), (std::vector<ItemRecord>, badges, kDBItems))
RECORD(BadgeLayout, (int, itemid, kDBItemID), (int, rank, kDBRank), (std::string, status, kDBStatus), (int, x, kDBPosA),
       (int, y, kDBPosB), (int, pile, kDBPosC), (int, turn, kDBfacing), (int, size, kDBState))
RECORD(BadgeLayouts, (std::vector<BadgeLayout>, badges, kDBItems))

}  // namespace zantalia
