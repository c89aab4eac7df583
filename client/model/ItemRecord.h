#pragma once
#include <limits>

#include "client/core/helpers/Time.h"
#include "client/protocol/Fields.h"

namespace zantalia {

// What a server tells of an item. Whatever is nothing doesn't travel.
struct ItemRecord {
    std::int32_t m_ItemID = 0;
    std::string m_URL;  // below the image path
    std::string m_NameBase, m_Description, m_Category, m_Location, m_Type, m_Subtype, m_Action;
    std::uint32_t m_CanWear = 0;
    std::int32_t m_MinimumLevel = 0, m_BuyPriceCoins = 0, m_BuyPriceGems = 0, m_SellPriceCoins = 0;
    bool m_CanBuy = false, m_IsSellable = false, m_IsTradeable = false, m_IsSpecial = false;
    std::int32_t m_DesignerID = 0, m_DurationInSeconds = 0, m_Rarity = 0, m_PowerID = 0, m_PowerLevel = 0;
    std::int32_t m_itemidEvolveParent = 0, m_ThemeID = 0, m_MaxStatGenerationLevel = 0, m_Amount = 0;
    std::int32_t m_OnSale = 0;         // percent * 100 + day
    std::int32_t m_StoreRotation = 0;  // not 0: not for long
    std::optional<Date> m_StartSaleDate, m_EndSaleDate;

    // Of one that somebody owns.
    std::int32_t m_Rank = 0, m_State = 0, m_HowAcquired = 0, m_GiftedFrom = 0, m_WearLevel = 0, m_position = 0;
    std::string m_Status;
    double m_Added = std::numeric_limits<double>::quiet_NaN();
    Long m_CartID;
    std::int32_t m_a = 0, m_b = 0, m_c = 0, m_Facing = 0, m_Room = 0, m_Upgrade = 0;

    // Of one that he sells on the marketplace.
    std::optional<Date> m_SaleDate;
    std::int32_t m_SaleType = 0, m_AskingPrice = 0, m_OwnerID = 0;
    std::string m_OwnerName, m_TradeDescription;

    void fields(const auto& field) {
        field.ifSet(Tag::kDBItemID, m_ItemID, Tag::kDBItemURL, m_URL, Tag::kDBName, m_NameBase);
        field.ifSet(Tag::kDBCategory, m_Category, Tag::kDBLocation, m_Location);
        field.ifSet(Tag::kDBType, m_Type, Tag::kDBSubType, m_Subtype);
        field.ifSet(Tag::kDBCanWear, m_CanWear, Tag::kDBMinimumLevel, m_MinimumLevel);
        field.ifSet(Tag::kDBCoinsBuyPrice, m_BuyPriceCoins, Tag::kDBGemsBuyPrice, m_BuyPriceGems);
        field.ifSet(Tag::kDBSellPrice, m_SellPriceCoins, Tag::kDBSellable, m_IsSellable);
        field.ifSet(Tag::kDBTradeable, m_IsTradeable, Tag::kDBCanBuy, m_CanBuy, Tag::kDBSpecial, m_IsSpecial);
        field.ifSet(Tag::kDBDesignerID, m_DesignerID, Tag::kDBDuration, m_DurationInSeconds);
        field.ifSet(Tag::kDBRarity, m_Rarity, Tag::kDBPowerID, m_PowerID, Tag::kDBPowerLevel, m_PowerLevel);
        field.ifSet(Tag::kDBParentItemID, m_itemidEvolveParent, Tag::kDBThemeID, m_ThemeID);
        field.ifSet(Tag::kDBMaxLevel, m_MaxStatGenerationLevel, Tag::kDBAmount, m_Amount, Tag::kDBOnSale, m_OnSale);
        field.ifSet(Tag::kDBDescription, m_Description, Tag::kDBAction, m_Action);
        field.ifSet(Tag::kDBStoreRotation, m_StoreRotation);
        field.time(Tag::kDBStart, m_StartSaleDate, Tag::kDBEnd, m_EndSaleDate);

        field.ifSet(Tag::kDBRank, m_Rank, Tag::kDBStatus, m_Status, Tag::kDBState, m_State);
        field.ifSet(Tag::kDBHowAcquired, m_HowAcquired, Tag::kDBGift, m_GiftedFrom, Tag::kDBWearLevel, m_WearLevel);
        field.ifSet(Tag::kDBCartID, m_CartID, Tag::kDBPosition, m_position);
        field.ifSet(Tag::kDBPosA, m_a, Tag::kDBPosB, m_b, Tag::kDBPosC, m_c, Tag::kDBfacing, m_Facing);
        field.ifSet(Tag::kDBRoom, m_Room, Tag::kDBUpgrade, m_Upgrade);
        field.time(Tag::kDBAdded, m_Added);

        field.time(Tag::kDBSaleDate, m_SaleDate);
        field.ifSet(Tag::kDBSaleType, m_SaleType, Tag::kDBPrice, m_AskingPrice, Tag::kDBText, m_TradeDescription);
        field.ifSet(Tag::kDBOwnerID, m_OwnerID, Tag::kDBPublicName, m_OwnerName);
    }
};

// One thing among many, by the number that its owner has for it.
RECORD(OwnedThing, (int, itemid, kDBItemID), (int, rank, kDBRank))
RECORD(OwnedThings, (std::vector<OwnedThing>, items, kDBItems))
// They are sold to the store, or used up.
RECORD(UseThings, (int, action, kTagAction, ifSet), (int, userid, kTagUser, ifSet),
       (std::vector<OwnedThing>, items, kDBItems))

// What an item went for on the marketplace.
struct Marketstat {
    std::int32_t ccoinAverageSale = 0;
    std::int32_t ccoinLastSale = 0;
};
struct MarketPrice {
    std::int32_t itemid = 0;
    Marketstat stat;
    void fields(const auto& field) {
        field(Tag::kDBItemID, itemid, Tag::kDBAverage, stat.ccoinAverageSale, Tag::kDBLast, stat.ccoinLastSale);
    }
};

// How much a player holds and how much he may.
struct Invcap {
    static constexpr int kUsualClothes = 500, kUsualFurniture = 500;  // before somebody has more room

    std::int32_t citemPersonalUsed = 0, citemPersonalMax = 0;
    std::int32_t citemCondoUsed = 0, citemCondoMax = 0;
    std::int32_t cphotoUsed = 0, cphotoMax = 0;

    struct Part {
        std::int32_t &used, &max;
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
    std::int32_t userid = 0;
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
