#pragma once
#include "client/model/ItemRecord.h"

namespace zantalia {

constexpr int kMostFlowers = 20;                        // in a garden
constexpr int kBloomFrom = 3600;                        // seconds after a flower was planted
constexpr int kEggsWait = 2;                            // times what they take to ripen; then who was in them has left
constexpr double kSaleBonus[] = {0, 0, 0.1, 0.2, 0.3};  // of what critters sell for, by their nest's level

// What visitors think of a home: one's own vote on its way to the server, or the average that comes back.
struct HomeRating {
    static constexpr std::int32_t kHomes = 1;
    static constexpr int kMostStars = 5;
    std::int32_t owner = 0;
    std::optional<std::int32_t> hundredths;  // of a star
    std::int32_t target = kHomes;
    void fields(const auto& field) {
        field(Tag::kTagUser, owner, Tag::kTagRating, hundredths, Tag::kTagTarget, target);
    }
};

// Where a piece of furniture is and how it stands: what a home saves.
RECORD(FurniturePlace, (int, m_rank, kDBRank), (int, m_itemID, kDBItemID), (std::string, m_status, kDBStatus),
       (int, m_a, kDBPosA), (int, m_b, kDBPosB), (int, m_c, kDBPosC), (int, m_facing, kDBfacing),
       (std::uint32_t, m_state, kDBState), (int, m_room, kDBRoom))
RECORD(FurnitureUpdate, (int, owner, kTagUser), (std::vector<FurniturePlace>, items, kDBItems))
struct FurnitureRecord : FurniturePlace {
    std::string m_name, m_type, m_subtype, m_location, m_baseURL;
    std::uint32_t m_duration = 0;
    std::int32_t m_upgradeItemID = 0, m_giftedFrom = 0, m_sellPrice = 0, m_buyPriceCoins = 0, m_buyPriceGems = 0;
    double m_timeAdded = std::numeric_limits<double>::quiet_NaN();
    void fields(const auto& field) {
        FurniturePlace::fields(field);
        field(Tag::kDBName, m_name, Tag::kDBType, m_type, Tag::kDBSubType, m_subtype, Tag::kDBLocation, m_location);
        field(Tag::kDBDuration, m_duration, Tag::kDBUpgrade, m_upgradeItemID, Tag::kDBGift, m_giftedFrom);
        field(Tag::kDBSellPrice, m_sellPrice, Tag::kDBCoinsBuyPrice, m_buyPriceCoins);
        field(Tag::kDBGemsBuyPrice, m_buyPriceGems);
        field.time(Tag::kDBAdded, m_timeAdded);
        field(Tag::kDBItemURL, m_baseURL);
    }
};

RECORD(FurnitureWish, (int, owner, kTagUser), (std::optional<int>, room, kDBRoom))
struct HomeFurniture {
    std::int32_t owner = 0;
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
