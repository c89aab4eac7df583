#pragma once
#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "client/core/time/Time.h"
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
    static constexpr int itemidDummyGift = 2026496;
    static constexpr double kNoNumber = std::numeric_limits<double>::quiet_NaN();

    // For developers: names with ids, and details of items.
    static inline bool fItemIdPartOfName = false;
    static inline bool fShowDebugInfo = false;

    explicit Item(int id = 0) {
        itemID_ = id;
        status_ = kStatusUnknown;
    }
    // The item's address lies below `pathOffset`, or below the image path when none is given.
    explicit Item(ItemRecord record, std::string_view pathOffset = {});
    ~Item() override;

    static List readItemsFromMessage(const MessageBody& body);
    Ref<Item> clone() const;
    bool equals(const Item& item) const { return itemID_ == item.itemID_; }
    std::string toString() const { return getName() + " id " + std::to_string(itemID_); }

    std::string getName() const;
    const std::string& getNameBase() const { return nameBase_; }  // a key, or as it is
    void setNameBase(std::string text) { nameBase_ = std::move(text); }
    std::string getDescription() const;
    void setDescription(std::string text) { description_ = std::move(text); }
    int getDesigner() const { return designerID_; }
    std::string getDesignerName() const { return s_getDesignerName(designerID_); }
    static std::string s_getDesignerName(int id);

    const std::string& getBaseURL() const { return url_; }
    void setURL(std::string url) { url_ = std::move(url); }
    std::string getInventoryImageURL() const;
    std::string getStoreImageURL() const { return getInventoryImageURL(); }
    std::string getWheelImageURL() const { return getInventoryImageURL(); }
    std::string getPrizeImageURL() const { return getInventoryImageURL(); }
    std::string getStorePreviewImageURL() const;
    std::string getFBImageURL() const { return url_ + "/item512x512.png"; }
    static std::string s_getInventoryImageURL(const std::string& url) { return url + "/item.svg"; }

    int getItemID() const { return itemID_; }
    int getRank() const { return rank_; }
    void setRank(int rank) { rank_ = rank; }
    const std::string& getCategory() const { return category_; }
    void setCategory(std::string text) { category_ = std::move(text); }
    const std::string& getLocation() const { return location_; }
    void setLocation(std::string text) { location_ = std::move(text); }
    int getPowerID() const { return powerID_; }
    double getPowerLevel() const { return powerLevel_; }
    bool fShowPowerIdInItemDisplay() const { return powerID_ != kPowerIdNormal; }
    int getSellPriceCoins() const { return sellPriceCoins_; }
    double getAdded() const { return added_; }
    int getMinimumLevel() const { return minimumLevel_; }
    bool hasMinimumLevelRequirement() const { return minimumLevel_ > 1; }
    void updateMinimumLevelForPurchaseByPlayer(const Player*) {}  // the level stays as the server gave it
    int getTheme() const { return themeID_; }
    int getHowAcquired() const { return howAcquired_; }
    int getDurationInSeconds() const { return durationInSeconds_; }
    bool isSpecial() const { return isSpecial_; }
    bool canSell() const { return isSellable_; }
    bool isTradeable() const { return isTradeable_; }
    int getA() const { return a_; }
    int getB() const { return b_; }
    int getC() const { return c_; }
    void setCanBuy(bool fCan) { canBuy_ = fCan; }
    const Ref<runtime::DisplayObject>& getImage() const { return image_; }
    void setImage(Ref<runtime::DisplayObject> image) { image_ = std::move(image); }
    const Ref<runtime::DisplayObject>& getImage2() const { return image2_; }
    void setImage2(Ref<runtime::DisplayObject> image) { image2_ = std::move(image); }
    ItemShopFields& shopFields();  // made on first use; copies of the item share them
    void detachShopFields();

    const std::string& getStatus() const { return status_; }
    const std::string& getOriginalStatus() const { return originalStatus_; }
    void setStatus(std::string text) { originalStatus_ = status_ = std::move(text); }
    // Here only, until the change is sent.
    void wearItem() { status_ = kStatusWorn; }
    void carryItem() { status_ = kStatusCarried; }
    void sellItem() { status_ = kStatusSold; }
    bool hasStatusChanged() const { return status_ != originalStatus_; }

    int getBuyPriceCoins(bool fApplyDiscount = false) const { return price(buyPriceCoins_, fApplyDiscount); }
    int getBuyPriceGems(bool fApplyDiscount = false) const { return price(buyPriceGems_, fApplyDiscount); }
    int getTradeinValueGems() const;
    int getPrice(Kprice kprice, bool fApplyDiscount = false) const;
    bool isGems() const { return buyPriceGems_ > 0; }
    const Kcurrency& getKcurrencyToBuy() const;
    void configurePricesForMarket();
    double getPctSaleDiscount() const;
    bool fHasSaleDiscount() const;
    bool isForSale() const;
    bool usesInventorySlot() const { return !isSkin() && !isUnderwear() && !isOnGround() && !isSold() && !isGems(); }

    static bool isClothesCategory(std::string_view text) { return text == kCategoryClothes; }
    static bool isSkinCategory(std::string_view text) { return text == kCategorySkin; }
    static bool isMoneyCategory(std::string_view text) { return text == kCategoryMoney; }
    bool isClothes() const { return isClothesCategory(category_); }
    bool isSkin() const { return isSkinCategory(category_); }
    bool isMoney() const { return isMoneyCategory(category_); }
    bool isBadge() const { return category_ == kCategoryBadge; }
    bool isStackable() const { return category_ == kCategoryStackable; }
    bool isFurniture() const { return category_ == kCategoryFurniture; }
    bool isEvolvingBox() const { return category_ == kCategoryEvolBox; }
    bool isExecutable() const {
        return category_ == kCategoryExecutable || category_ == kCategoryExecutableFurniture || isEvolvingBox();
    }
    bool isUnderwear() const { return type_ == "unde"; }
    bool isLimitedEdition() const { return type_ == "le"; }
    bool isEnchantment() const { return type_ == "ench"; }
    bool isEliteFood() const;
    bool isAnyFoodBox() const { return isEliteFood() || type_ == dbvalueTypeFoodBox; }
    bool isDazmoraFoodBox() const;
    bool isTotem() const;
    bool isWorn() const { return status_ == kStatusWorn || status_ == kStatusInHouse; }
    bool isCarried() const { return status_ == kStatusCarried; }
    bool isOnGround() const { return status_ == kStatusOnGround; }
    bool isSold() const { return status_ == kStatusSold; }
    bool isInMarket() const { return marketpost.has_value(); }
    bool isMysteryBox() const { return action_.starts_with("mystery("); }
    bool isLimited() const { return endSaleDate_ || storeRotation_ != 0; }
    bool isRare() const { return rarity_ > 10; }
    bool isEvolvingItem() const { return itemidEvolveParent_ != 0 && itemidEvolveParent_ != itemID_; }
    bool hasAction() const { return !action_.empty(); }
    bool isResidentMonthlyPass() const { return parseActionVerb() == "resident"; }
    bool isAnniversaryBox() const { return parseActionVerb() == "anniversary-box"; }
    bool isClothingSetBox() const {  // others hold furniture
        return parseActionVerb() == "set" && category_ != kCategoryExecutableFurniture;
    }
    bool isValidTemplateItem() const {
        return category_ == kCategoryTemplate && action_.find("template-item") != std::string::npos;
    }

    bool isHair() const { return lies({"hair"}) && type_ != "hat"; }
    bool isFacialHair() const { return lies({"bear", "goat", "mous"}); }
    bool isHat() const { return lies({"hat", "hats"}); }
    bool isTop() const { return lies({"top"}) || isBaggyShirt(); }
    bool isCoat() const { return lies({"coat"}) && subtype_ != "bagg"; }
    bool isBaggyShirt() const { return isClothes() && subtype_ == "bagg"; }
    bool isBottom() const { return lies({"bott", "bell"}); }
    bool isShoes() const { return lies({"shoe"}); }
    bool isSocks() const { return lies({"sock"}); }
    bool isNeckItem() const { return lies({"neck"}); }
    bool isWristItem() const { return lies({"wris"}); }
    bool isHandItem() const { return lies({"hand"}); }
    bool isFullBodyItem() const { return lies({"full", "cost", "big", "belb"}); }
    bool isBelt() const { return lies({"midd"}); }
    bool isTattoo() const { return isClothes() && location_.starts_with("ta"); }

    bool isProperGenderForPurchase(std::uint32_t bodyType) const { return canWear_ == 0 || canWear_ & bodyType; }
    bool canWear(std::uint32_t bodyType) const { return isClothes() && canWear_ & bodyType; }
    bool isAnimationForBodyType(std::uint32_t bodyType) const;

    // Of an action like "set(123, 456)", in lower case; empty without one.
    std::string parseActionVerb() const;
    std::vector<std::string> parseActionNouns() const;
    int getAnniversaryBoxMonthRequirement() const;  // throws for anything but an anniversary box
    std::vector<int> getClothingSetBoxItemids() const;
    static std::vector<int> getResidencyGiftIds();

    Ref<runtime::DisplayObject> image_, image2_;
    std::string originalStatus_;
    std::optional<Marketstat> marketstat;
    std::optional<Marketpost> marketpost;

private:
    Ref<ItemShopFields> shopFields_;

    Item(const Item&) = default;
    int price(int full, bool fApplyDiscount) const;
    bool lies(std::initializer_list<std::string_view> locations) const {
        return isClothes() && std::find(locations.begin(), locations.end(), location_) != locations.end();
    }
};

}  // namespace zantalia
