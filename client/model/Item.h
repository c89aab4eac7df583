#pragma once
#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "client/core/helpers/Time.h"
#include "client/model/ItemRecord.h"
#include "client/model/ItemShopFields.h"
#include "client/model/Kprice.h"

namespace runtime {
class DisplayObject;
}

namespace zantalia {

class Kcurrency;
class MessageBody;
class Player;
using runtime::Ref;

// The record of an item: what a store sells (rank 0), or one that somebody owns, told apart by its rank.
class Item : public runtime::Shared, public ItemRecord {
public:
    using List = std::vector<Ref<Item>>;

    static constexpr const char* kCategoryClothes = "c";
    static constexpr const char* kCategorySkin = "s";
    static constexpr const char* kCategoryMoney = "m";
    static constexpr const char* kCategoryFurniture = "f";
    static constexpr const char* kCategoryAnimation = "a";
    static constexpr const char* kCategoryExecutable = "x";
    static constexpr const char* kCategoryExecutableFurniture = "xf";
    static constexpr const char* kCategoryEvolBox = "magi";
    static constexpr const char* kCategoryMysteryBox = "myst";
    static constexpr const char* kCategoryMysteryCondoBox = "mysc";
    static constexpr const char* kCategoryBadge = "b";
    static constexpr const char* kCategoryStackable = "e";
    static constexpr const char* kCategoryGift = "g";
    static constexpr const char* kCategoryTemplate = "r";
    static constexpr const char* kStatusWorn = "w";
    static constexpr const char* kStatusCarried = "c";
    static constexpr const char* kStatusOnGround = "g";
    static constexpr const char* kStatusSold = "s";
    static constexpr const char* kStatusUsed = "u";
    static constexpr const char* kStatusUnknown = "?";
    static constexpr const char* kStatusInHouse = "h";
    static constexpr const char* kStatusInAttic = "a";
    enum Acquired {
        kAcquiredStarter = 1,
        kAcquiredWon,
        kAcquiredBought,
        kAcquiredTraded,
        kAcquiredLevelItem,
        kAcquiredFeature
    };
    enum PowerId {
        kPowerIdNormal = 0,
        kPowerIdXPPercentBoost = 11,
        kPowerIdHPPercentBoost = 12,
        kPowerIdCoinPercentBoost = 13,
        kPowerIdPersonalVeskBoost = 101,
        kPowerIdGroupVeskBoost = 102
    };
    static constexpr const char* dbvalueTypeFood = "fd";
    static constexpr const char* dbvalueTypeFoodBox = "food";
    static constexpr const char* dbvalueTypeEliteFoodBox = "elfd";
    static constexpr std::int32_t itemidDummyGift = 2026496;
    static constexpr double kNoNumber = std::numeric_limits<double>::quiet_NaN();

    // For developers: names with ids, and details of items.
    static inline bool fItemIdPartOfName = false;
    static inline bool fShowDebugInfo = false;

    explicit Item(std::int32_t id = 0) {
        m_ItemID = id;
        m_Status = kStatusUnknown;
    }
    // The item's address lies below `pathOffset`, or below the image path when none is given.
    explicit Item(ItemRecord record, std::string_view pathOffset = {});
    ~Item() override;

    static List readItemsFromMessage(const MessageBody& body);
    Ref<Item> clone() const;
    bool equals(const Item& item) const { return m_ItemID == item.m_ItemID; }
    std::string toString() const { return getName() + " id " + std::to_string(m_ItemID); }

    const std::string& getName() const;
    const std::string& getNameBase() const { return m_NameBase; }
    void setNameBase(std::string text);
    void updateName() { m_NameCached.clear(); }
    const std::string& getDescription() const { return m_Description; }
    void setDescription(std::string text) { m_Description = std::move(text); }
    std::int32_t getDesigner() const { return m_DesignerID; }
    std::string getDesignerName() const { return s_getDesignerName(m_DesignerID); }
    static std::string s_getDesignerName(std::int32_t id);

    const std::string& getBaseURL() const { return m_URL; }
    void setURL(std::string url) { m_URL = std::move(url); }
    std::string getInventoryImageURL() const;
    std::string getStoreImageURL() const { return getInventoryImageURL(); }
    std::string getWheelImageURL() const { return getInventoryImageURL(); }
    std::string getPrizeImageURL() const { return getInventoryImageURL(); }
    std::string getStorePreviewImageURL() const;
    std::string getFBImageURL() const { return m_URL + "/item512x512.png"; }
    static std::string s_getInventoryImageURL(const std::string& url) { return url + "/item.svg"; }

    std::int32_t getItemID() const { return m_ItemID; }
    std::int32_t getRank() const { return m_Rank; }
    void setRank(std::int32_t rank) { m_Rank = rank; }
    const std::string& getCategory() const { return m_Category; }
    void setCategory(std::string text) { m_Category = std::move(text); }
    const std::string& getLocation() const { return m_Location; }
    void setLocation(std::string text) { m_Location = std::move(text); }
    std::int32_t getPowerID() const { return m_PowerID; }
    double getPowerLevel() const { return m_PowerLevel; }
    bool fShowPowerIdInItemDisplay() const { return m_PowerID != kPowerIdNormal; }
    std::int32_t getSellPriceCoins() const { return m_SellPriceCoins; }
    double getAdded() const { return m_Added; }
    std::int32_t getMinimumLevel() const { return m_MinimumLevel; }
    bool hasMinimumLevelRequirement() const { return m_MinimumLevel > 1; }
    void updateMinimumLevelForPurchaseByPlayer(const Player*) {}  // the level stays as the server gave it
    std::int32_t getTheme() const { return m_ThemeID; }
    std::int32_t getHowAcquired() const { return m_HowAcquired; }
    std::int32_t getDurationInSeconds() const { return m_DurationInSeconds; }
    bool isSpecial() const { return m_IsSpecial; }
    bool canSell() const { return m_IsSellable; }
    bool isTradeable() const { return m_IsTradeable; }
    std::int32_t getA() const { return m_a; }
    std::int32_t getB() const { return m_b; }
    std::int32_t getC() const { return m_c; }
    void setCanBuy(bool fCan) { m_CanBuy = fCan; }
    const Ref<runtime::DisplayObject>& getImage() const { return m_Image; }
    void setImage(Ref<runtime::DisplayObject> image) { m_Image = std::move(image); }
    const Ref<runtime::DisplayObject>& getImage2() const { return m_Image2; }
    void setImage2(Ref<runtime::DisplayObject> image) { m_Image2 = std::move(image); }
    ItemShopFields& shopFields();  // made on first use; copies of the item share them
    void detachShopFields();

    const std::string& getStatus() const { return m_Status; }
    const std::string& getOriginalStatus() const { return m_OriginalStatus; }
    void setStatus(std::string text) { m_OriginalStatus = m_Status = std::move(text); }
    // Here only, until the change is sent.
    void wearItem() { m_Status = kStatusWorn; }
    void carryItem() { m_Status = kStatusCarried; }
    void sellItem() { m_Status = kStatusSold; }
    bool hasStatusChanged() const { return m_Status != m_OriginalStatus; }

    std::int32_t getBuyPriceCoins(bool fApplyDiscount = false) const { return price(m_BuyPriceCoins, fApplyDiscount); }
    std::int32_t getBuyPriceGems(bool fApplyDiscount = false) const { return price(m_BuyPriceGems, fApplyDiscount); }
    std::int32_t getTradeinValueGems() const;
    std::int32_t getPrice(Kprice kprice, bool fApplyDiscount = false) const;
    bool isGems() const { return m_BuyPriceGems > 0; }
    const Kcurrency& getKcurrencyToBuy() const;
    void configurePricesForMarket();
    double getPctSaleDiscount() const;
    bool fHasSaleDiscount() const;
    bool isForSale() const;
    bool usesInventorySlot() const { return !isSkin() && !isUnderwear() && !isOnGround() && !isSold() && !isGems(); }

    static bool isClothesCategory(std::string_view text) { return text == kCategoryClothes; }
    static bool isSkinCategory(std::string_view text) { return text == kCategorySkin; }
    static bool isMoneyCategory(std::string_view text) { return text == kCategoryMoney; }
    bool isClothes() const { return isClothesCategory(m_Category); }
    bool isSkin() const { return isSkinCategory(m_Category); }
    bool isMoney() const { return isMoneyCategory(m_Category); }
    bool isBadge() const { return m_Category == kCategoryBadge; }
    bool isStackable() const { return m_Category == kCategoryStackable; }
    bool isFurniture() const { return m_Category == kCategoryFurniture; }
    bool isEvolvingBox() const { return m_Category == kCategoryEvolBox; }
    bool isExecutable() const {
        return m_Category == kCategoryExecutable || m_Category == kCategoryExecutableFurniture || isEvolvingBox();
    }
    bool isUnderwear() const { return m_Type == "unde"; }
    bool isLimitedEdition() const { return m_Type == "le"; }
    bool isEnchantment() const { return m_Type == "ench"; }
    bool isEliteFood() const;
    bool isAnyFoodBox() const { return isEliteFood() || m_Type == dbvalueTypeFoodBox; }
    bool isDazmoraFoodBox() const;
    bool isTotem() const;
    bool isWorn() const { return m_Status == kStatusWorn || m_Status == kStatusInHouse; }
    bool isCarried() const { return m_Status == kStatusCarried; }
    bool isOnGround() const { return m_Status == kStatusOnGround; }
    bool isSold() const { return m_Status == kStatusSold; }
    bool isInMarket() const { return marketpost.has_value(); }
    bool isMysteryBox() const { return m_Action.starts_with("mystery("); }
    bool isLimited() const { return m_EndSaleDate || m_StoreRotation != 0; }
    bool isRare() const { return m_Rarity > 10; }
    bool isEvolvingItem() const { return m_itemidEvolveParent != 0 && m_itemidEvolveParent != m_ItemID; }
    bool hasAction() const { return !m_Action.empty(); }
    bool isResidentMonthlyPass() const { return parseActionVerb() == "resident"; }
    bool isAnniversaryBox() const { return parseActionVerb() == "anniversary-box"; }
    bool isClothingSetBox() const {  // others hold furniture
        return parseActionVerb() == "set" && m_Category != kCategoryExecutableFurniture;
    }
    bool isValidTemplateItem() const {
        return m_Category == kCategoryTemplate && m_Action.find("template-item") != std::string::npos;
    }

    bool isHair() const { return lies({"hair"}) && m_Type != "hat"; }
    bool isFacialHair() const { return lies({"bear", "goat", "mous"}); }
    bool isHat() const { return lies({"hat", "hats"}); }
    bool isTop() const { return lies({"top"}) || isBaggyShirt(); }
    bool isCoat() const { return lies({"coat"}) && m_Subtype != "bagg"; }
    bool isBaggyShirt() const { return isClothes() && m_Subtype == "bagg"; }
    bool isBottom() const { return lies({"bott", "bell"}); }
    bool isShoes() const { return lies({"shoe"}); }
    bool isSocks() const { return lies({"sock"}); }
    bool isNeckItem() const { return lies({"neck"}); }
    bool isWristItem() const { return lies({"wris"}); }
    bool isHandItem() const { return lies({"hand"}); }
    bool isFullBodyItem() const { return lies({"full", "cost", "big", "belb"}); }
    bool isBelt() const { return lies({"midd"}); }
    bool isTattoo() const { return isClothes() && m_Location.starts_with("ta"); }

    bool isProperGenderForPurchase(std::uint32_t bodyType) const { return m_CanWear == 0 || m_CanWear & bodyType; }
    bool canWear(std::uint32_t bodyType) const { return isClothes() && m_CanWear & bodyType; }
    bool isAnimationForBodyType(std::uint32_t bodyType) const;

    // Of an action like "set(123, 456)", in lower case; empty without one.
    std::string parseActionVerb() const;
    std::vector<std::string> parseActionNouns() const;
    int getAnniversaryBoxMonthRequirement() const;  // throws for anything but an anniversary box
    std::vector<std::int32_t> getClothingSetBoxItemids() const;
    static std::vector<std::int32_t> getResidencyGiftIds();

    Ref<runtime::DisplayObject> m_Image, m_Image2;
    std::string m_OriginalStatus;
    std::optional<Marketstat> marketstat;
    std::optional<Marketpost> marketpost;

private:
    mutable std::string m_NameCached;
    Ref<ItemShopFields> m_shopFields;

    Item(const Item&) = default;
    std::int32_t price(std::int32_t full, bool fApplyDiscount) const;
    bool lies(std::initializer_list<std::string_view> locations) const {
        return isClothes() && std::find(locations.begin(), locations.end(), m_Location) != locations.end();
    }
};

}  // namespace zantalia
