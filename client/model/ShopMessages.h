#pragma once
#include "client/model/ItemRecord.h"
#include "client/model/KshoppingMethod.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

// What shops and those who buy and sell there tell each other.

// The goods of a store, or of the marketplace: of these groups and that kind, for that body.
struct GoodsWish {
    bool fNew = false, fLimited = false, fLeftovers = false, fReduced = false;
    int bodyType = 0, lowestLevel = 0, highestLevel = 500;
    std::vector<int> groups;
    std::vector<std::string> subtypes;  // one at most

    void fields(const auto& field) {
        field.ifSet(Tag::kTagNew, fNew, Tag::kTagLimit, fLimited, Tag::kTagSpecial, fLeftovers);
        field.ifSet(Tag::kDBOnSale, fReduced);
        field(Tag::kDBBodyType, bodyType, Tag::kDBMinimumLevel, lowestLevel, Tag::kDBMaxLevel, highestLevel);
        field.each(Tag::kDBShopGroup, Tag::kTagValue, groups);
        field.each(Tag::kDBSubType, Tag::kTagValue, subtypes);
    }
};
// The same thing in its other looks.
struct ItemVariationsReply {
    int itemid = 0;
    std::vector<int> others;
    void fields(const auto& field) {
        field(Tag::kTagItem, itemid);
        field.eachAnyTag(Tag::kDBItems, Tag::kDBItemID, others);
    }
};
// A few things a week, for members of the club.
RECORD(ClubOffer, (Long, rowid, kDBRowID), (int, itemid, kDBItemID), (int, count, kDBCount), (int, gems, kDBGems),
       (Long, start, kDBStart), (Long, end, kDBEnd))
RECORD(ClubOfferList, (std::vector<ClubOffer>, offers, kDBItems, anyTag))
RECORD(ClubOffers, (Long, now, kTagTime), (ClubOfferList, all, kTagAll))

// A purchase, or a present for `receiver`: then there is paper among the things, which tells what it wraps. A jackpot
// may have made a charm cheaper.
RECORD(WantedThing, (int, itemid, kDBItemID), (std::optional<int>, count, kDBCount), (int, wrapped, kDBState, ifSet))
RECORD(WonJackpot, (Long, id, kDBID), (int, winner, kDBUserId))
RECORD(BuyItems, (int, source, kTagSource), (KshoppingMethod, method, kTagMethod), (bool, fSpecial, kTagSpecial, ifSet),
       (int, receiver, kTagGift, ifSet), (std::optional<int>, seed, kDBItemSeed),
       (std::vector<WantedThing>, items, kDBItems), (std::optional<WonJackpot>, jackpot, kDBJackpotTokens))

constexpr int kSoldAtOnce = 5;                                        // emotes and things to throw, at one price
constexpr std::string_view kEnoughOnce[] = {"gpow", "gard", "musi"};  // furniture for gardens, and records

constexpr int kHighestPrice = 9999999;  // in coins, on the marketplace
constexpr int kLongestWish = 80;        // for a trade
constexpr int kMostTraded = 4;          // things of each side
RECORD(SellMarketItem, (int, itemid, kTagItem), (int, rank, kTagRank), (int, price, kTagPrice),
       (int, saleType, kDBSaleType), (std::string, wish, kDBText, ifSet))
RECORD(SaleCancelled, (bool, fDone, kTagStatus))

RECORD(CountedThings, (std::vector<CountedItem>, items, kDBItems, anyTag))

// The goods of stores have changed, or somebody in the room has bought something.
struct ShopNews {
    enum { kGoods = 1, kBought };
    int userid = 0, type = 0;
    std::vector<ItemRecord> items = {};
    void fields(const auto& field) { field(Tag::kTagUser, userid, Tag::kTagType, type, Tag::kDBItems, items); }
};

// What came out of a thing that was used.
RECORD(FoundThing, (int, itemid, kDBItemID), (int, rank, kDBRank), (int, count, kDBCount))
RECORD(ItemNotification, (Kserror, kserror, kTagStatus), (int, type, kTagType),
       (std::vector<FoundThing>, things, kTagItem))

}  // namespace zantalia
