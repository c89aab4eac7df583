#pragma once
#include <cmath>
#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "client/core/helpers/Time.h"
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
    std::int32_t itemid = 0;
    std::int32_t citem = 0;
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
        std::int32_t id, value;
    };
    static constexpr double kNoNumber = std::numeric_limits<double>::quiet_NaN();

    enum Access { kAccessNone = 1, kAccessBestFriends, kAccessFriends, kAccessFriendsOfFriends, kAccessAll };
    enum MayChange { kNobodyCanChange, kParentOnlyCanChange, kUserCanChange };
    // The numbers by which the server is told of a changed right.
    enum Permission {
        kPermissionChatLevel = 1,
        kPermissionViewProfile = 2,
        kPermissionEnterCondo = 3,
        kPermissionChangePermission = 4,
        kPermissionAlternateChat = 11,
        kPermissionLimitTradesToMPA = 12,
        kPermissionInstantFriend = 13,
        kPermissionAutoSpinEnabled = 14,
        kPermissionPublishBigSlotWins = 15,
        kPermissionAutoEquipFood = 16,
        kPermissionShowAdvancedCharmUI = 17,
        kPermissionHideMaxBetWarning = 18,
    };
    enum { kAlternateChatEnabled = 1, kAlternateChatDisabled = 2 };
    enum { kAutoSpinEnabled = 1, kAutoSpinDisabled = 2 };
    enum { kPublishBigWinsOff = 1, kPublishBigWinsOn = 5 };
    enum { kAutoEquipFoodEnabled = 1, kAutoEquipFoodDisabled = 2 };
    enum { kShowAdvancedCharmUIDisabled = 0, kShowAdvancedCharmUIEnabled = 1 };
    enum { kShowMaxBetWarning = 0, kHideMaxBetWarning = 1 };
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

    explicit Player(int userID = 0, std::string name = {}, std::string urlInput = {}, int level = 1, Long money = {},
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
    static std::string formatName(int userID, const std::string& nameToFormat, bool fGuest);
    static std::string getHeadImageUrl(const std::string& urlPlayer);
    static int levelMax();

    int getUserID() const { return m_userID; }
    std::string getName() const { return formatName(m_userID, m_name, isGuest); }
    const std::string& getLongName() const { return m_name; }
    LString getHomeName() const;   // a crew has a clubhouse
    std::string getFloor() const;  // in the hotel of the sister world; elsewhere none
    void setName(std::string name) { m_name = std::move(name); }
    bool fChoseName() const { return _fChoseName; }
    std::string getTitle() const;
    bool hasTitle() const { return !m_stTitle.empty(); }
    void setTitle(std::string st) { m_stTitle = std::move(st); }
    bool isMe() const;
    bool isCrew() const { return m_playerType == 1; }
    bool isMale() const { return m_isMale; }
    std::uint32_t getBodyType() const { return std::uint32_t(m_bodytype); }
    const std::string& getExternalUID() const { return m_externalUID; }
    const std::string& getSource() const { return _stSource; }
    std::optional<Date> time() const { return m_time; }
    double deltaTime() const { return m_delta_time; }

    std::uint32_t getExpToNextLevel() const { return m_expToNextLevel; }
    void setExpToNextLevel(std::uint32_t exp);
    void registerExpToNextLevelChangedHandler(const Callback<void()>& functionCallBack);
    std::uint32_t getLifetimeExp() const { return m_lifetimeExp; }
    std::uint32_t getLevelCap() const { return m_levelCap; }
    double getLevelPercentComplete() const;

    std::uint32_t getGems() const { return std::max(m_gems, m_gemsMinimum); }
    void setMinimumGems(std::uint32_t gemsMinimum) { m_gemsMinimum = gemsMinimum; }
    double getCoinPendingResident() const { return m_coinPendingResident; }
    const std::vector<SpinGift>& getSpinGifts() const { return m_rgspingift; }
    std::int32_t getBoost(std::int32_t id) const;
    double getRozUzirTotalBets() const { return m_bzTotalBets; }
    std::string getRozUzirAccuracy() const;
    Long getTotalPopularity() const { return m_valuePopularity; }
    bool canTryForJackpot() const;

    std::optional<Date> getDateCreated() const { return m_dateCreated; }
    std::optional<Date> getDateMembershipStarted() const { return m_dateMembershipStarted; }
    std::optional<Date> getDateMembershipExpiration() const { return m_dateMembershipExpiration; }
    std::optional<Date> getDatePlatinumExpiration() const { return m_datePlatinumExpiration; }
    std::optional<Date> getBirthday() const { return m_dateBirth; }
    bool getHasRecurringSubscription() const { return m_hasRecurringSubscription; }
    bool getHasRecurringPlatinumSubscription() const { return m_hasRecurringPlatinumSubscription; }
    std::int32_t getCreditCardSubscriptionOrderID() const { return m_ccSubscriptionOrderID; }
    bool hasQuickBuy() const { return m_hasQuickBuy; }
    bool isPlatinumInvited() const { return m_isPlatinumInvited; }
    bool isEmailVerified() const { return m_isEmailVerified; }
    const std::string& getEmailVerified() const { return m_emailVerified; }
    bool isIpVerified() const { return m_isIpVerified; }
    bool isYoung() const { return m_isYoung; }
    bool isAdult() const { return m_isAdult; }
    bool canGamble() const { return m_fCanGamble; }
    bool canPerformTransactions() const { return m_canPerformTransactions; }
    std::int32_t getCanSendGifts() const { return m_canSendGifts; }
    std::int32_t getFreeNameChange() const { return m_freeNameChange; }
    bool fRequestSecretQuestion() const { return m_fRequestSecretQuestion; }
    bool fDemandSecretQuestion() const { return m_fDemandSecretQuestion; }
    const KunlockGroup* unlockGroup() const { return m_unlockGroup; }
    const std::string& getABTest() const { return m_ABtest; }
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
    int whoCanViewMyComments() const { return m_whoCanViewComments; }
    int whoCanViewMyProfile() const { return m_whoCanViewProfile; }
    int whoCanEnterMyCondo() const { return m_whoCanEnterCondo; }
    int whoCanChangePermissions() const { return m_whoCanChangePermissions; }
    int whoCanPlaceGiftsInMyCondo() const { return m_canDo.getMultiValue(4); }
    int whoCanSendMeWhisperChat() const { return m_canDo.getMultiValue(5); }
    int whoCanSendMeFriendInvites() const { return m_canDo.getMultiValue(6); }
    int whoCanInviteMeToGroup() const { return m_canDo.getMultiValue(7); }
    bool fAlternateChat() const { return m_canDo.getMultiValue(10) == kAlternateChatEnabled; }
    bool fLimitTradesToMPA() const { return m_canDo.getMultiValue(11) == kAccessAll; }
    void setFLimitTradesToMPA(bool fLimit) { m_canDo.setMultiValue(11, fLimit ? kAccessAll : kAccessNone); }
    bool fAllowInstantFriendInvite() const { return m_canDo.getMultiValue(12) == kAccessAll; }
    bool fEnableAutoSpin() const { return m_canDo.getMultiValue(13) == kAutoSpinEnabled; }
    bool fPublishBigSlotWins() const { return m_canDo.getMultiValue(14) == kPublishBigWinsOn; }
    bool fAutoEquipFood() const { return m_canDo.getMultiValue(15) != kAutoEquipFoodDisabled; }
    void setFAutoEquipFood(bool fEquip);  // raises "event_food_auto_equip_changed"
    bool fShowAdvancedCharmUI() const { return m_canDo.getBooleanValue(0); }
    void setFShowAdvancedCharmUI(bool fShow) { m_canDo.setBooleanValue(0, fShow); }
    bool fHideMaxBetWarning() const { return m_canDo.getBooleanValue(1); }
    bool canShop() const { return m_canShop; }
    bool isCanBeAsked() const { return m_isCanBeAskedForFriends; }
    bool canForceDisconnect() const { return m_admin & KadminForceDisconnectRights; }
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
    std::uint32_t getNotificationSetting(std::uint32_t knot) const { return m_notify.getLower() & knot; }
    bool getGemAdsForResidents() const { return m_notify.extractBits(1, 1); }
    void setGemAdsForResidents(bool val) { m_notify = Long::setBit(m_notify, 1, val); }
    void dispatchChatStyleChanged(bool fValue);

    // These throw when the player has no pictures.
    std::string getImageUrl(bool fAllowSocialPicture = false);
    std::string getBodyUrl() const;
    std::string getCondoUrl(bool version = false) const;
    std::string getAlbumUrl() const;
    std::string getCrewLogoUrl() const;
    std::int32_t getPublish() const { return m_publish; }
    const std::string& getCrewName() const { return m_crewName; }
    bool hasCondo() const { return condoType > 0; }
    std::int32_t getCondoServerID() const { return m_condoServerID; }
    std::int32_t getServerID() const { return m_serverID; }
    std::uint32_t getInventoryCapacity() const { return m_inventoryCapacity; }
    std::int32_t getNumOutfitSlots() const { return m_numOutfitSlots; }
    std::int32_t getNumFurnitureSetSlots() const { return m_numFurnitureSetSlots; }
    std::int32_t getNumTradeOffersUnseen() const { return m_ctradeofferUnseen; }
    void resetNumTradeOffersUnseen() { m_ctradeofferUnseen = 0; }
    std::int32_t getSeedItem() const { return m_seedItem; }
    std::int32_t getFollowGroup() const { return m_followGroup; }
    Hotelfloor* getHotelfloorMax() const { return m_hotelfloorMax; }
    bool fUseCharmGrouping() const { return m_fUseCharmGrouping; }
    Long tickLoveHotelUntil() const { return m_tickLoveHotelUntil; }
    bool fNewTransmutationsReady() const { return m_fNewTransmutationsReady; }

    std::int32_t m_userID = 0;
#define PLAYER(access, type, name, initial, merge, when, tag) \
    access:                                                   \
    type name = initial;
#include "client/model/PlayerFields.def"
#undef PLAYER

private:
    friend class Purse;
    void readOwnAccount(bool fOwn, const PlayerMore& more);
};

}  // namespace zantalia
