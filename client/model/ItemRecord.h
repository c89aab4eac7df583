#pragma once
#include <limits>

#include "client/core/time/Time.h"
#include "client/protocol/Fields.h"

namespace zantalia {

// What a server tells of an item. Whatever is nothing doesn't travel.
struct ItemRecord {
    int itemID_ = 0;
    std::string url_;  // below the image path
    std::string nameBase_, description_, category_, location_, type_, subtype_, action_;
    std::uint32_t canWear_ = 0;
    int minimumLevel_ = 0, buyPriceCoins_ = 0, buyPriceGems_ = 0, sellPriceCoins_ = 0;
    bool canBuy_ = false, isSellable_ = false, isTradeable_ = false, isSpecial_ = false;
    int designerID_ = 0, durationInSeconds_ = 0, rarity_ = 0, powerID_ = 0, powerLevel_ = 0;
    int itemidEvolveParent_ = 0, themeID_ = 0, maxStatGenerationLevel_ = 0, amount_ = 0;
    int onSale_ = 0;         // percent * 100 + day
    int storeRotation_ = 0;  // not 0: not for long
    std::optional<Date> startSaleDate_, endSaleDate_;

    // Of one that somebody owns.
    int rank_ = 0, state_ = 0, howAcquired_ = 0, giftedFrom_ = 0, wearLevel_ = 0, position_ = 0;
    std::string status_;
    double added_ = std::numeric_limits<double>::quiet_NaN();
    Long cartID_;
    int a_ = 0, b_ = 0, c_ = 0, facing_ = 0, room_ = 0, upgrade_ = 0;

    // Of one that he sells on the marketplace.
    std::optional<Date> saleDate_;
    int saleType_ = 0, askingPrice_ = 0, ownerID_ = 0;
    std::string ownerName_, tradeDescription_;

    void fields(const auto& field) {
        field.ifSet(Tag::kDBItemID, itemID_, Tag::kDBItemURL, url_, Tag::kDBName, nameBase_);
        field.ifSet(Tag::kDBCategory, category_, Tag::kDBLocation, location_);
        field.ifSet(Tag::kDBType, type_, Tag::kDBSubType, subtype_);
        field.ifSet(Tag::kDBCanWear, canWear_, Tag::kDBMinimumLevel, minimumLevel_);
        field.ifSet(Tag::kDBCoinsBuyPrice, buyPriceCoins_, Tag::kDBGemsBuyPrice, buyPriceGems_);
        field.ifSet(Tag::kDBSellPrice, sellPriceCoins_, Tag::kDBSellable, isSellable_);
        field.ifSet(Tag::kDBTradeable, isTradeable_, Tag::kDBCanBuy, canBuy_, Tag::kDBSpecial, isSpecial_);
        field.ifSet(Tag::kDBDesignerID, designerID_, Tag::kDBDuration, durationInSeconds_);
        field.ifSet(Tag::kDBRarity, rarity_, Tag::kDBPowerID, powerID_, Tag::kDBPowerLevel, powerLevel_);
        field.ifSet(Tag::kDBParentItemID, itemidEvolveParent_, Tag::kDBThemeID, themeID_);
        field.ifSet(Tag::kDBMaxLevel, maxStatGenerationLevel_, Tag::kDBAmount, amount_, Tag::kDBOnSale, onSale_);
        field.ifSet(Tag::kDBDescription, description_, Tag::kDBAction, action_);
        field.ifSet(Tag::kDBStoreRotation, storeRotation_);
        field.time(Tag::kDBStart, startSaleDate_, Tag::kDBEnd, endSaleDate_);

        field.ifSet(Tag::kDBRank, rank_, Tag::kDBStatus, status_, Tag::kDBState, state_);
        field.ifSet(Tag::kDBHowAcquired, howAcquired_, Tag::kDBGift, giftedFrom_, Tag::kDBWearLevel, wearLevel_);
        field.ifSet(Tag::kDBCartID, cartID_, Tag::kDBPosition, position_);
        field.ifSet(Tag::kDBPosA, a_, Tag::kDBPosB, b_, Tag::kDBPosC, c_, Tag::kDBfacing, facing_);
        field.ifSet(Tag::kDBRoom, room_, Tag::kDBUpgrade, upgrade_);
        field.time(Tag::kDBAdded, added_);

        field.time(Tag::kDBSaleDate, saleDate_);
        field.ifSet(Tag::kDBSaleType, saleType_, Tag::kDBPrice, askingPrice_, Tag::kDBText, tradeDescription_);
        field.ifSet(Tag::kDBOwnerID, ownerID_, Tag::kDBPublicName, ownerName_);
    }
};

// One thing among many, by the number that its owner has for it.
RECORD(OwnedThing, (int, itemid, kDBItemID), (int, rank, kDBRank))
RECORD(OwnedThings, (std::vector<OwnedThing>, items, kDBItems))
// These things are sold to the store, or used up.
RECORD(UseThings, (int, action, kTagAction, ifSet), (int, userid, kTagUser, ifSet),
       (std::vector<OwnedThing>, items, kDBItems))

// What an item went for on the marketplace.
struct Marketstat {
    int ccoinAverageSale = 0;
    int ccoinLastSale = 0;
};
struct MarketPrice {
    int itemid = 0;
    Marketstat stat;
    void fields(const auto& field) {
        field(Tag::kDBItemID, itemid, Tag::kDBAverage, stat.ccoinAverageSale, Tag::kDBLast, stat.ccoinLastSale);
    }
};

// How much a player holds and how much he may.
struct Invcap {
    static constexpr int kUsualClothes = 500, kUsualFurniture = 500;  // before somebody has more room

    int citemPersonalUsed = 0, citemPersonalMax = 0;
    int citemCondoUsed = 0, citemCondoMax = 0;
    int cphotoUsed = 0, cphotoMax = 0;

    struct Part {
        int &used, &max;
        void fields(const auto& field) { field(Tag::kTagValue, used, Tag::kTagMax, max); }
    };
    void fields(const auto& field) {
        Part personal{citemPersonalUsed, citemPersonalMax}, condo{citemCondoUsed, citemCondoMax};
        Part photos{cphotoUsed, cphotoMax};
        field(Tag::kTagClothes, personal, Tag::kTagFurniture, condo, Tag::kTagPhoto, photos);
    }
};

// What somebody owns: the clothes, or the furniture with what he sells of it.
struct Belongings {
    int userid = 0;
    std::vector<ItemRecord> items;
    std::vector<MarketPrice> prices;
    Invcap invcap;
    void fields(const auto& field) {
        field(Tag::kTagUser, userid, Tag::kDBItems, items, Tag::kDBMarketPrices, prices);
        invcap.fields(field);
    }
};
RECORD(BelongingsQuestion, (int, source, kTagSource), (int, userid, kTagUser), (std::string, which, kTagFields, ifSet),
       (bool, fMarketPrices, kDBMarketPrices))
struct InvcapReply {
    Kserror kserror = Kserror::Success;
    Invcap invcap;
    void fields(const auto& field) {
        field(Tag::kTagStatus, kserror);
        invcap.fields(field);
    }
};
RECORD(PriceQuestion, (std::vector<AboutItem>, items, kDBItems))

// Shopping carts, wish lists and what else players keep lists of.
RECORD(CartWish, (int, type, kTagType), (int, userid, kTagUser))
RECORD(CartItem, (int, itemid, kTagID), (int, position, kDBPosition))
RECORD(CartItems, (int, type, kTagType), (std::vector<CartItem>, items, kTagItem))
RECORD(CartEntry, (Long, id, kTagID))
RECORD(RemoveShoppingCart, (int, type, kTagType), (bool, fTotal, kTagTotal),
       (std::vector<CartEntry>, entries, kTagItem))
// One of them, or a stall, or what became of a change to it.
RECORD(CartReply, (int, type, kTagType), (Kserror, kserror, kTagStatus), (int, userid, kTagUser),
       (std::vector<ItemRecord>, items, kDBItems, anyTag))
// What is for sale somewhere, or was described.
RECORD(Goods, (std::vector<ItemRecord>, items, kDBItems, anyTag))
struct ItemInfoReply : Goods {
    int source = 0;
    void fields(const auto& field) {
        field.ifSet(Tag::kTagSource, source);
        Goods::fields(field);
    }
};

// The answer to every purchase: what it took from the purse, and what is left there.
RECORD(TradedIn, (int, itemid, kDBItemID), (int, rank, kDBRank), (int, gems, kDBGems))
RECORD(PurchaseReply, (Kserror, kserror, kTagStatus), (int, ccoinSpent, kTagTotal), (Long, ccoinLeft, kTagMoney),
       (int, cgemSpent, kTagCashChange), (int, cgemLeft, kTagCash), (std::vector<OwnedThing>, items, kDBItems),
       (std::optional<TradedIn>, tradedIn, kDBTradeable))

// A player has reached a level.
RECORD(LevelUp, (int, userid, kTagUser), (int, level, kTagLevel), (Long, lockedFeatures, kDBLockedFeatures),
       (int, maxChildren, kDBMaxChildren), (int, coins, kTagMoney), (std::vector<Goods>, gifts, kTagItems))

}  // namespace zantalia
