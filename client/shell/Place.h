#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "client/core/localization/LString.h"
#include "client/protocol/RoomDetails.h"
#include "runtime/Callback.h"
#include "runtime/Sprite.h"
#include "runtime/Xml.h"

namespace zantalia {

class ImageLoadHelper;
using runtime::Ref;

// Somewhere to go: a district, a room in it, a shop category or a shop. Places hold the places inside them, and pass on
// their lock and age limit.
class Place : public runtime::Shared {
public:
    using List = std::vector<Ref<Place>>;

    static constexpr const char* kPlacePoolGame = "pool_game";
    static constexpr const char* kPlacePoolLobby = "districts/electric_avenue/rack_n_roll_lobby";
    static constexpr const char* kPlaceBeach = "districts/boardwalk/beach";
    static constexpr const char* kPlaceTrialCondo = "condos/condo1_try";
    static constexpr const char* kPlaceCatwalk = "districts/soho/catwalk";
    static constexpr const char* kPlaceGoldenKey = "districts/nevermore/goldenkey_dungeon";
    static constexpr const char* kPlaceDiamondKey = "districts/nevermore/crystalkey_dungeon";
    static constexpr const char* kPlaceObsidianKey = "districts/nevermore/obsidian_dungeon";
    static constexpr const char* kPlaceBlackjack = "blackjack_game";
    static constexpr const char* kPlaceBlackjackSolo = "blackjack_solo_game";
    static constexpr const char* kPlaceBlackjackHula = "blackjack_hula";
    static constexpr const char* kPlaceBlackjackHulaSolo = "blackjack_solo_hula";
    static constexpr const char* kPlacePoker = "card_game";
    static constexpr const char* kPlaceBingo2 = "bingo2_game";
    static constexpr const char* kPlaceBingo2Mega = "bingo2_game/bingo_mega";
    static constexpr const char* kPlaceBingo2Gpu = "bingo2_game_gpu";
    static constexpr const char* kPlaceBingo2MegaGpu = "bingo2_game_gpu/bingo_mega";

    enum WhoCanEnter { kAnyone, kResidentsAndGroupedTourists, kResidentsOnly, kPlatinumOnly };
    // Of a place that the server names but the places file does not.
    static constexpr std::uint32_t kUnlistedID = 0xFFFFFF;

    explicit Place(std::uint32_t id = 0, std::string url = {}, FString displayName = {}, FString description = {},
                   int fixedSize = 0);

    ~Place() override;

    void readFromXML(const runtime::Xml& element);
    static RoomDetails parseDetails(std::string_view text) { return RoomDetails::parse(text); }
    static std::string getCondoRoom(bool fGpu = false) { return fGpu ? "condo_gpu" : "condos/condo1"; }

    int getID() const { return int(idWord_ & 0xFFFF); }
    const std::string& getName() const { return url_; }  // the room's address
    FString getDisplayName() const;                      // empty when the texts have none
    void setDisplayName(FString text) { displayName_ = std::move(text); }
    const FString& getDescription() const { return description_; }
    const std::string& getIconURL() const { return iconURL_; }
    // Fills when the icon has come, and is kept: whoever shows it has it alone.
    Ref<runtime::Sprite> getIcon(const runtime::Callback<void()>& onComplete = nullptr);
    const std::string& getMenuURL() const { return menuURL_; }
    bool hasMenu() const { return !menuURL_.empty(); }
    const std::string& getMapSymbol() const { return mapSymbol_; }
    const std::string& getGame() const { return gameName_; }
    bool isGame() const { return !gameName_.empty(); }
    const std::string& getFrom() const { return from_; }
    void setFrom(std::string from) { from_ = std::move(from); }
    int getFixedSize() const { return fixedSize_; }  // 0: any number of people
    void setFixedSize(int size) { fixedSize_ = size; }
    int getServer() const { return server_; }  // 0: any
    void setServer(int server) { server_ = server; }
    const RoomDetails& getDetails() const { return details_; }
    void setDetails(RoomDetails details) { details_ = std::move(details); }
    bool canBoot() const { return fCanBoot_; }
    bool allowReconnect() const { return fAllowReconnect_; }

    bool isFuture() const { return idWord_ & kFuture; }
    bool isNew() const { return idWord_ & kNew; }
    bool isCondo() const { return idWord_ & kCondo; }
    bool hasCondo() const { return idWord_ & kHasCondo; }
    bool isHot() const { return idWord_ & kHot; }
    bool fillsScreen() const { return fFillsScreen_; }  // with controls of its own: nothing may lie over them
    bool excludeFromMenu() const;
    void setExcludeFromMenu(bool fExclude) { setBit(kExclude, fExclude); }
    bool isGameWrapper() const { return contains("gamewrappers"); }
    bool isSlotMachine() const { return contains("slotmachine"); }
    bool isTutorialRoom() const { return contains("tutorial"); }
    bool isHub() const { return contains("/hub"); }
    int getLayer() const;

    bool isAdultsOnly() const { return fAdultsOnly_; }
    bool isResidentOnly() const {
        return whoCanEnter_ == kResidentsAndGroupedTourists || whoCanEnter_ == kResidentsOnly;
    }
    bool isPlatinumOnly() const { return whoCanEnter_ == kPlatinumOnly; }
    bool canGroupedTouristsEnter() const { return whoCanEnter_ <= kResidentsAndGroupedTourists; }
    const std::string& getUpsell() const { return upsell_; }  // the dialog for those who may not enter

    Place* getParent() const { return parent_; }
    const List& getPlacesInside() const { return placesInside_; }
    void addPlace(Ref<Place> child);
    void removePlace(const Place& child);

    // Locked by level, by the districts' lock, or until an item has opened it.
    bool isLocked() const { return fLocked_ || (unlockID_ > 0 && !fUnlockItemBought_); }
    bool getLock() const { return fLocked_; }  // without regard to items
    bool hasLock() const { return !lockProperty_.empty() || unlockID_ > 0; }
    const std::string& getLockProperty() const { return lockProperty_; }
    void lock(bool fLocked, bool fBought = false);
    void updateLocks(Long lockedFeatures);
    int getUnlockLevel() const;
    int getUnlockID() const { return unlockID_; }
    int getUnlockItemID() const { return unlockItemID_; }
    bool hasUnlocked() const { return fUnlockItemBought_; }
    void setHasUnlocked(bool fUnlocked) { fUnlockItemBought_ = fUnlocked; }
    bool hasVisited() const { return fVisited_; }
    void setHasVisited(bool fVisited) { fVisited_ = fVisited; }

private:
    enum Bit : std::uint32_t {
        kHot = 1u << 25,
        kHasCondo = 1u << 26,
        kCondo = 1u << 27,
        kExclude = 1u << 29,
        kNew = 1u << 30,
        kFuture = 1u << 31
    };
    void setBit(Bit bit, bool fOn) { idWord_ = fOn ? idWord_ | bit : idWord_ & ~bit; }
    bool contains(std::string_view part) const { return url_.find(part) != url_.npos; }
    void readFlags(const runtime::Xml& element);

    std::uint32_t idWord_;  // flags above the low 16 bits
    std::string url_;
    FString displayName_, description_;
    std::string iconURL_, menuURL_, mapSymbol_, gameName_, from_, upsell_, lockProperty_;
    List placesInside_;
    bool fFillsScreen_ = false;
    Place* parent_ = nullptr;
    Ref<runtime::Sprite> icon_;
    Ref<ImageLoadHelper> iconLoader_;
    int fixedSize_, server_ = 0, unlockID_ = 0, unlockItemID_ = 0;
    WhoCanEnter whoCanEnter_ = kAnyone;
    RoomDetails details_;
    bool fAdultsOnly_ = false;
    bool fCanBoot_ = true, fAllowReconnect_ = true;
    bool fLocked_ = false, fUnlockItemBought_ = false, fVisited_ = false;
};

}  // namespace zantalia
