#pragma once
#include "client/core/time/Time.h"
#include "client/protocol/Fields.h"

namespace zantalia {

// Numbers that messages about golden keys carry.
struct GoldenKeyValues {
    enum ItemID { kGoldenKey = 2029098, kDiamondKey = 2029100, kVeskKey = 2029101, kObsidianKey = 2034359 };
    enum Status {
        kStatusUnknown = -1,
        kStatusNotAvailable = 0,
        kStatusAvailable = 1,
        kStatusPickedUp = 2,
        kStatusExpired = 4,
        kStatusPrizeClaimed = 5
    };
    static constexpr int kMistress = 96019;  // minds the cellars
    enum PrizeType { kTypeGems = 1, kTypeCoins, kTypeVesk, kTypeItem, kTypeExperience };
};

// The key of the moment, what its chests hold, and what was in the one that was opened.
RECORD(KeyRecord, (Long, id, kDBKeyID), (int, status, kDBStatus), (int, itemid, kDBItemID), (Date, target, kDBTarget),
       (Date, start, kDBStart), (Date, end, kDBEnd))
RECORD(KeyPrize, (int, type, kDBType), (int, count, kDBCount), (int, itemid, kDBItemID))
RECORD(KeyNews, (std::optional<KeyRecord>, key, kDBGoldenKeys), (std::vector<KeyPrize>, prizes, kDBGoldenKeyPrizes))
RECORD(ChestOpened, (Kserror, kserror, kTagStatus), (Long, keyID, kDBKeyID),
       (std::optional<KeyPrize>, prize, kDBGoldenKeyPrizes, first))

}  // namespace zantalia
