#pragma once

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
    enum PrizeType { kTypeGems = 1, kTypeCoins, kTypeVesk, kTypeItem, kTypeExperience };
};

}  // namespace zantalia
