#pragma once
#include "client/model/ItemRecord.h"

namespace zantalia {

constexpr int kFriendsGate = 2030107;                   // where it stands, friends may hatch the eggs, too
constexpr int kMostFlowers = 20;                        // in a garden
constexpr int kBloomFrom = 3600;                        // seconds after a flower was planted
constexpr int kEggsWait = 2;                            // times what they take to ripen; then who was in them has left
constexpr double kSaleBonus[] = {0, 0, 0.1, 0.2, 0.3};  // of what critters sell for, by their nest's level

// What visitors think of a home: one's own vote on its way to the server, or the average that comes back.
struct HomeRating {
    static constexpr int kHomes = 1;
    static constexpr int kMostStars = 5;
    int owner = 0;
    std::optional<int> hundredths;  // of a star
    int target = kHomes;
    void fields(const auto& field) {
        field(Tag::kTagUser, owner, Tag::kTagRating, hundredths, Tag::kTagTarget, target);
    }
};

// Where a piece of furniture is and how it stands: what a home saves.
RECORD(FurniturePlace, (int, rank_, kDBRank), (int, itemID_, kDBItemID), (std::string, status_, kDBStatus),
       (int, a_, kDBPosA), (int, b_, kDBPosB), (int, c_, kDBPosC), (int, facing_, kDBfacing),
       (std::uint32_t, state_, kDBState), (int, room_, kDBRoom))
RECORD(FurnitureUpdate, (int, owner, kTagUser), (std::vector<FurniturePlace>, items, kDBItems))
struct FurnitureRecord : FurniturePlace {
    std::string name_, type_, subtype_, location_, baseURL_;
    std::uint32_t duration_ = 0;
    int upgradeItemID_ = 0, giftedFrom_ = 0, sellPrice_ = 0, buyPriceCoins_ = 0, buyPriceGems_ = 0;
    double timeAdded_ = std::numeric_limits<double>::quiet_NaN();
    void fields(const auto& field) {
        FurniturePlace::fields(field);
        field(Tag::kDBName, name_, Tag::kDBType, type_, Tag::kDBSubType, subtype_, Tag::kDBLocation, location_);
        field(Tag::kDBDuration, duration_, Tag::kDBUpgrade, upgradeItemID_, Tag::kDBGift, giftedFrom_);
        field(Tag::kDBSellPrice, sellPrice_, Tag::kDBCoinsBuyPrice, buyPriceCoins_);
        field(Tag::kDBGemsBuyPrice, buyPriceGems_);
        field.time(Tag::kDBAdded, timeAdded_);
        field(Tag::kDBItemURL, baseURL_);
    }
};

RECORD(FurnitureWish, (int, owner, kTagUser), (std::optional<int>, room, kDBRoom))
struct HomeFurniture {
    int owner = 0;
    std::vector<FurnitureRecord> items;
    Invcap invcap;
    void fields(const auto& field) {
        field(Tag::kTagUser, owner, Tag::kDBItems, items);
        invcap.fields(field);
    }
};
// An Echo: what somebody moves, the others in the room see.
RECORD(FurnitureEcho, (int, userid, kTagUser), (int, owner, kTagOwner), (std::string, text, kTagText),
       (std::vector<FurnitureRecord>, items, kDBItems, anyTag))

// An egg and its nest.
RECORD(CombineItems, (int, flowersInBloom, kDBRarity), (std::vector<OwnedThing>, items, kDBItems))
RECORD(CombinedItems, (Kserror, kserror, kTagStatus), (OwnedThing, critter, kDBItems))
RECORD(ChangeEgg, (int, action, kTagAction), (int, rank, kDBRank), (int, itemid, kDBItemID), (int, state, kDBState),
       (int, owner, kTagUser), (std::optional<bool>, fMail, kTagEmail), (std::optional<Kserror>, kserror, kTagStatus))
// A nest, and the better one that it shall be.
RECORD(NestUpgradeWish, (std::vector<OwnedThing>, nests, kDBItems))
RECORD(NestUpgrade, (Kserror, status, kTagStatus), (int, itemid, kDBItemID), (int, rank, kDBRank))
RECORD(RoomOffer, (int, itemid, kDBItemID), (std::string, name, kDBName), (int, gems, kDBGemsBuyPrice))
RECORD(RoomOffers, (std::vector<RoomOffer>, rooms, kDBItems, anyTag))
RECORD(RoomCount, (int, placeid, kTagID), (int, count, kTagTotal))
RECORD(PlayersInHome, (std::optional<int>, owner, kTagUser), (std::vector<RoomCount>, rooms, kTagPlaceName, anyTag))

}  // namespace zantalia
