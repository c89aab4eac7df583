#pragma once
#include <cmath>
#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "client/core/time/Time.h"
#include "client/model/CanDo.h"
#include "client/model/Kpartyset.h"
#include "client/protocol/LockedFeatures.h"
#include "runtime/EventDispatcher.h"

namespace runtime {
class DisplayObject;
}

namespace zantalia {

class LString;
class CasinoGame;
class DefTotem;
class Hotelfloor;
class KunlockGroup;
class MessageBody;
struct PlayerMore;
class VeskBoost;
using runtime::Callback;
using runtime::Ref;

// A present for playing, offered to the player.
struct SpinGift {
    int itemid = 0;
    int citem = 0;
};

// Coins in a record. Everybody may look; they come with the record, or by way of the Purse.
class Coins : public Long {
public:
    Coins() = default;
    Coins(const Coins&) = default;

private:
    friend class Player;
    friend class Purse;
    explicit Coins(Long amount) : Long(amount) {}
    Coins& operator=(const Coins&) = default;
};

// The record of one player, or of a crew, which the server keeps as a player. The player cache holds one for each id,
// and fresh details are merged into it, so that a record once got stays the right one. PlayerFields.def lists its
// fields.
class Player : public runtime::EventDispatcher {
public:
    struct Boost {
        int id, value;
    };
    static constexpr double kNoNumber = std::numeric_limits<double>::quiet_NaN();

    enum MayChange { kNobodyCanChange, kParentOnlyCanChange, kUserCanChange };
    using Permission = Setting::Permission;
    using enum Setting::Access;
    using enum Setting::Permission;
    enum {
        kAlternateChatEnabled = Setting::of(kPermissionAlternateChat).yes,
        kAlternateChatDisabled = Setting::of(kPermissionAlternateChat).no,
        kAutoSpinEnabled = Setting::of(kPermissionAutoSpinEnabled).yes,
        kAutoSpinDisabled = Setting::of(kPermissionAutoSpinEnabled).no,
        kPublishBigWinsOn = Setting::of(kPermissionPublishBigSlotWins).yes,
        kPublishBigWinsOff = Setting::of(kPermissionPublishBigSlotWins).no,
        kAutoEquipFoodEnabled = Setting::of(kPermissionAutoEquipFood).yes,
        kAutoEquipFoodDisabled = Setting::of(kPermissionAutoEquipFood).no,
        kShowAdvancedCharmUIEnabled = Setting::of(kPermissionShowAdvancedCharmUI).yes,
        kShowAdvancedCharmUIDisabled = Setting::of(kPermissionShowAdvancedCharmUI).no,
        kHideMaxBetWarning = Setting::of(kPermissionHideMaxBetWarning).yes,
        kShowMaxBetWarning = Setting::of(kPermissionHideMaxBetWarning).no,
    };
    enum { kCanSendGiftsNeedToSpendMoney = 0, kCanSendGiftsYes = 1 };
    enum Moderator {
        kModeratorVolunteer = 10,
        kModeratorTranslator = 15,
        kModeratorModerator = 20,
        kModeratorAdministrator = 100
    };
    enum { KadminForceDisconnectRights = 1 };
    // Bits of `flags`, by their place. The others belong to the server.
    enum FlagBit { kFlagbitHideFriends = 0 };

    explicit Player(int userid = 0, std::string name = {}, std::string urlInput = {}, int level = 1, Long money = {},
                    bool isMale = false, int membershipLevel = 0, int bodytype = 1);
    ~Player() override;

    // The first child of a details reply.
    void readFromMessage(const MessageBody& body);
    // Takes over fresh details.
    Player& copyFrom(const Player& player);
    Ref<Player> clone() const;
    std::string toString() const;
    void tracePermissions() const;

    // A stored name as it is shown: without markers, a guest's as "Guest 123".
    static std::string formatName(int userid, const std::string& nameToFormat, bool fGuest);
    static std::string getHeadImageUrl(const std::string& urlPlayer);
    static int levelMax();

    int getUserID() const { return userID_; }
    std::string getName() const { return formatName(userID_, name_, isGuest); }
    const std::string& getLongName() const { return name_; }
    LString getHomeName() const;   // a crew has a clubhouse
    std::string getFloor() const;  // in the hotel of the sister world; elsewhere none
    void setName(std::string name) { name_ = std::move(name); }
    bool fChoseName() const { return fChoseName_; }
    std::string getTitle() const;
    bool hasTitle() const { return !title_.empty(); }
    void setTitle(std::string st) { title_ = std::move(st); }
    bool isMe() const;
    bool isCrew() const { return playerType_ == 1; }
    bool isMale() const { return isMale_; }
    std::uint32_t getBodyType() const { return std::uint32_t(bodytype_); }
    const std::string& getExternalUID() const { return externalUID_; }
    const std::string& getSource() const { return source_; }
    std::optional<Date> time() const { return time_; }
    double deltaTime() const { return deltaTime_; }

    std::uint32_t getExpToNextLevel() const { return expToNextLevel_; }
    void setExpToNextLevel(std::uint32_t exp);
    void registerExpToNextLevelChangedHandler(const Callback<void()>& callback);
    std::uint32_t getLifetimeExp() const { return lifetimeExp_; }
    std::uint32_t getLevelCap() const { return levelCap_; }
    double getLevelPercentComplete() const;

    std::uint32_t getGems() const { return std::max(gems_, gemsMinimum_); }
    void setMinimumGems(std::uint32_t gemsMinimum) { gemsMinimum_ = gemsMinimum; }
    double getCoinPendingResident() const { return coinPendingResident_; }
    const std::vector<SpinGift>& getSpinGifts() const { return rgspingift_; }
    int getBoost(int id) const;
    double getRozUzirTotalBets() const { return bzTotalBets_; }
    std::string getRozUzirAccuracy() const;
    Long getTotalPopularity() const { return valuePopularity_; }
    bool canTryForJackpot() const;

    std::optional<Date> getDateCreated() const { return dateCreated_; }
    std::optional<Date> getDateMembershipStarted() const { return dateMembershipStarted_; }
    std::optional<Date> getDateMembershipExpiration() const { return dateMembershipExpiration_; }
    std::optional<Date> getDatePlatinumExpiration() const { return datePlatinumExpiration_; }
    std::optional<Date> getBirthday() const { return dateBirth_; }
    bool getHasRecurringSubscription() const { return hasRecurringSubscription_; }
    bool getHasRecurringPlatinumSubscription() const { return hasRecurringPlatinumSubscription_; }
    int getCreditCardSubscriptionOrderID() const { return ccSubscriptionOrderID_; }
    bool hasQuickBuy() const { return hasQuickBuy_; }
    bool isPlatinumInvited() const { return isPlatinumInvited_; }
    bool isEmailVerified() const { return isEmailVerified_; }
    const std::string& getEmailVerified() const { return emailVerified_; }
    bool isIpVerified() const { return isIpVerified_; }
    bool isYoung() const { return isYoung_; }
    bool isAdult() const { return isAdult_; }
    bool canGamble() const { return fCanGamble_; }
    bool canPerformTransactions() const { return canPerformTransactions_; }
    int getCanSendGifts() const { return canSendGifts_; }
    int getFreeNameChange() const { return freeNameChange_; }
    bool fRequestSecretQuestion() const { return fRequestSecretQuestion_; }
    bool fDemandSecretQuestion() const { return fDemandSecretQuestion_; }
    const KunlockGroup* unlockGroup() const { return unlockGroup_; }
    const std::string& getABTest() const { return aBtest_; }
    std::optional<std::string> getABTestValue(std::string_view key) const;
    int getABTracking() const { return 1; }
    int consecutiveMonthsAsResident() const;  // -1 for who is none
    // By the server's clock, which is asked first.
    void fAccountCreatedToday(const Callback<void(bool)>& callback) const;

    // Whether one of this player's rights lets somebody do what it is about.
    static bool allows(int access, bool fFriend) {
        return access == kAccessAll || (access >= kAccessFriends && fFriend);
    }
    int whoCanICommunicateWith() const { return chatLevel; }
    bool isOpenChat() const { return chatLevel == kAccessAll; }
    void setOpenChat(bool ok) { chatLevel = ok ? kAccessAll : kAccessNone; }
    int whoCanViewMyComments() const { return whoCanViewComments_; }
    int whoCanViewMyProfile() const { return whoCanViewProfile_; }
    int whoCanEnterMyCondo() const { return whoCanEnterCondo_; }
    int whoCanChangePermissions() const { return whoCanChangePermissions_; }
    // What he has chosen in his account, any row of Settings.def.
    int right(Permission permission) const;
    bool isOn(Permission permission) const { return Setting::of(permission).isYes(right(permission)); }
    int whoCanPlaceGiftsInMyCondo() const { return right(kPermissionPlaceGifts); }
    int whoCanSendMeWhisperChat() const { return right(kPermissionWhisperChat); }
    int whoCanSendMeFriendInvites() const { return right(kPermissionFriendInvites); }
    int whoCanInviteMeToGroup() const { return right(kPermissionInviteToGroup); }
    bool fAlternateChat() const { return isOn(kPermissionAlternateChat); }
    bool fLimitTradesToMPA() const { return isOn(kPermissionLimitTradesToMPA); }
    void setFLimitTradesToMPA(bool fLimit) { setOn(kPermissionLimitTradesToMPA, fLimit); }
    bool fAllowInstantFriendInvite() const { return isOn(kPermissionInstantFriend); }
    bool fEnableAutoSpin() const { return isOn(kPermissionAutoSpinEnabled); }
    bool fPublishBigSlotWins() const { return isOn(kPermissionPublishBigSlotWins); }
    bool fAutoEquipFood() const { return isOn(kPermissionAutoEquipFood); }
    void setFAutoEquipFood(bool fEquip);  // raises "event_food_auto_equip_changed"
    bool fShowAdvancedCharmUI() const { return isOn(kPermissionShowAdvancedCharmUI); }
    void setFShowAdvancedCharmUI(bool fShow) { setOn(kPermissionShowAdvancedCharmUI, fShow); }
    bool fHideMaxBetWarning() const { return isOn(kPermissionHideMaxBetWarning); }
    bool canShop() const { return canShop_; }
    bool isCanBeAsked() const { return isCanBeAskedForFriends_; }
    bool canForceDisconnect() const { return admin_ & KadminForceDisconnectRights; }
    bool isModerator() const { return moderator >= kModeratorVolunteer; }
    bool isModeratorVolunteer() const { return moderator == kModeratorVolunteer; }
    bool isModeratorModerator() const { return moderator >= kModeratorModerator; }
    bool isModeratorAdmin() const { return moderator >= kModeratorAdministrator; }
    bool isFeatureLocked(const LockedFeatures& feature) const { return feature.isLocked(lockedFeatures); }
    bool canSetChatFont() const { return !isFeatureLocked(LockedFeatures::kCustomChatText); }
    bool canUseCamera() const { return !isFeatureLocked(LockedFeatures::kUseCamera); }
    bool canGetAJob() const { return !isFeatureLocked(LockedFeatures::kGetAJob); }
    bool canGiveGifts() const { return !isFeatureLocked(LockedFeatures::kGiveGifts); }
    bool canLeaveComments() const { return !isFeatureLocked(LockedFeatures::kLeaveComments); }
    bool canThrow() const { return !isFeatureLocked(LockedFeatures::kThrowing); }
    bool canUseEmoticons() const { return !isFeatureLocked(LockedFeatures::kEmoticons); }
    bool isFlagSet(FlagBit flagbit) const { return flags >> flagbit & 1; }
    void setFlag(FlagBit flagbit) { flags |= 1u << flagbit; }
    void clearFlag(FlagBit flagbit) { flags &= ~(1u << flagbit); }
    bool isStealthMode() const { return isFlagSet(kFlagbitHideFriends); }
    std::uint32_t getNotificationSetting(std::uint32_t knot) const { return notify_.getLower() & knot; }
    bool getGemAdsForResidents() const { return notify_.extractBits(1, 1); }
    void setGemAdsForResidents(bool val) { notify_ = Long::setBit(notify_, 1, val); }
    void dispatchChatStyleChanged(bool fValue);

    // These throw when the player has no pictures.
    std::string getImageUrl(bool fAllowSocialPicture = false);
    std::string getBodyUrl() const;
    std::string getCondoUrl(bool version = false) const;
    std::string getAlbumUrl() const;
    std::string getCrewLogoUrl() const;
    int getPublish() const { return publish_; }
    const std::string& getCrewName() const { return crewName_; }
    bool hasCondo() const { return condoType > 0; }
    int getCondoServerID() const { return condoServerID_; }
    int getServerID() const { return serverID_; }
    std::uint32_t getInventoryCapacity() const { return inventoryCapacity_; }
    int getNumOutfitSlots() const { return numOutfitSlots_; }
    int getNumFurnitureSetSlots() const { return numFurnitureSetSlots_; }
    int getNumTradeOffersUnseen() const { return ctradeofferUnseen_; }
    void resetNumTradeOffersUnseen() { ctradeofferUnseen_ = 0; }
    int getSeedItem() const { return seedItem_; }
    int getFollowGroup() const { return followGroup_; }
    Hotelfloor* getHotelfloorMax() const { return hotelfloorMax_; }
    bool fUseCharmGrouping() const { return fUseCharmGrouping_; }
    Long tickLoveHotelUntil() const { return tickLoveHotelUntil_; }
    bool fNewTransmutationsReady() const { return fNewTransmutationsReady_; }

    int userID_ = 0;
#define PLAYER(access, type, name, initial, merge, when, tag) \
    access:                                                   \
    type name = initial;
#include "client/model/PlayerFields.def"
#undef PLAYER

private:
    friend class Purse;
    void setOn(Permission permission, bool fOn);
    void readOwnAccount(bool fOwn, const PlayerMore& more);
};

}  // namespace zantalia
