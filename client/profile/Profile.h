#pragma once
#include "client/boot/Component.h"
#include "client/diag/Tracking.h"
#include "client/model/CacheFriends.h"
#include "client/model/Item.h"
#include "client/profile/ProfileEvents.h"
#include "client/profile/SpriteProfileContent.h"
#include "client/shell/ShellModules.h"
#include "client/ui/StaysTrue.h"

namespace zantalia {

class CacheInventory;
class InfoMessageHandler;
class ItemList;
class Player;
struct ParamsCrewRanks;
class AppearancePage;
class FriendsTab;
class ProfileActions;
class ProfileMessageHandler;
class SpriteAvatar;
class SpriteButton;
class SpriteContents;
class SpriteNav;
class SpriteTitlebar;
class Startup;

// The module that shows the profile of a player or a crew, a page at a time. "Viewer" is who looks, "profilee" whose
// profile it is. Raises "close" when it wants to leave the screen.
class Profile : public runtime::Sprite, public IComponentParams, public IProfile {
public:
    Profile();
    ~Profile() override;
    bool initComponent(const Ref<NamedValues>& params) override;

    // --- IProfile ---
    void switchUser(int userid, bool fRecordInHistory = true) override;
    void setTrackpath(const TrackPath& path) override { trackpath = path; }
    void setBoost(const Ref<VeskBoost>& boost) override { myBoost = boost; }
    void gotoTab(const std::string& tab) override;
    Page page() const override;
    void showFriendBenefits() override;
    void updateInventory() override;
    void clearAvatar() override;
    bool updateHeadShot(bool fAllClothesLoaded) override;

    // --- for its pages ---
    ProfileDisplay* getDisplay() const { return display_.get(); }
    ProfileMessageHandler& getMessageHandler() const { return *handler_; }
    SpriteContents* getContents() const { return contents_.get(); }
    const Ref<SpriteNav>& getNav() const { return nav_; }
    int getUserID() const { return useridProfilee_; }
    bool isMe(int userid) const { return userid == useridMe_; }
    bool meIsBlocked() const { return CacheFriends::fBlockingMe(useridProfilee_); }
    bool fMay(const std::string& right) const;  // by his rank, where it is his crew
    bool isSwitchingUser() const { return useridTarget_ != useridProfilee_; }
    void navigate(const Ref<Npath>& npath);
    void refresh();
    void updateTitlebar();
    void updateNumberOfCrewMembers();
    void renew();  // the player has another body
    void close();
    // Guests are asked to save their character first. Of another guest nothing can be asked.
    bool blockGuestAction();
    // Who is young and lets nobody write to him confirms his address first.
    bool blockUnverified();
    bool checkOkayToAddFriends();
    static void askToRemoveFriend(const std::string& name, const runtime::Callback<void()>& remove);
    void removeFriend(int userid);
    void sendGift();
    void updateCrush();
    void onReceivedComments(const Comments& comments, int total);
    void onLevelUp(int level);  // of the one who looks
    void onReceivedFeatures(const Item::List& features);
    void onChangedClothes(const Item::List& worn);  // his face included
    void onReceivedInventory(ItemList& items);
    void requestFriendList();
    void onReceivedFindFriend(std::vector<int> users);

    static constexpr char RECEIVED_CRUSH[] = "event_received_crush", RECEIVED_ADMIRERS[] = "event_received_admirers";
    static inline Profile* instance = nullptr;
    static inline TrackPath trackpath;
    static inline Ref<VeskBoost> myBoost;
    static void needHeadShot();                         // he looks otherwise now
    static inline bool isHeadShotUpdateNeeded = false;  // his pictures show him as he was

    Ref<Player> playerProfilee;
    const Krelation* krelationProfilee = &Krelation::Unknown;  // of the viewer to him
    int cfriendMe = 0;
    int rankLastRecorded = -1;  // of what was looked at for the brag bag
    // Who has whose heart: -1 not yet known, 0 nobody.
    int useridMeCrush = -1, useridProfileeCrush = -1;
    std::optional<std::vector<int>> rguseridAdmirers;
    Ref<runtime::Sprite> spriteAvatarHolder;
    Ref<SpriteAvatar> spriteAvatar;

private:
    FriendsTab* friendsPage() const;
    AppearancePage* appearancePage() const;
    void lookForRareThings();
    void fillBragBag(const ItemList& items, const Item::List& bag);
    void saveLooks();
    void keepClothes();
    void updateClothes(const Item::List& worn);
    void leave();
    struct History {
        int userid;
    };

    void buildNav();
    void onAcceptedConnection();
    void onPlayer(int userid);
    void tellNobody();
    void completeUserSwitch();
    void onRelation(const Relation& relation);
    void look();
    using Rights = std::map<std::string, bool>;
    Rights rightsHere(const ParamsCrewRanks* mine) const;
    void onRights(const Rights& rights);
    void renewAbout();
    std::pair<int, int> crews() const;  // of whoever looks, and of whom he looks at
    void onNews();
    bool isHidden() const;
    void build();
    void clean();
    void buildAvatar();
    void buildDisplay();
    void buildPages();
    void hideFromStrangers();
    void start();
    void sync(const Ref<IProfileContent>& page, const Ref<Npath>& crumbs);
    void back();
    void onReceivedMarks(EventReceivedMarks& event);

    Ref<ProfileMessageHandler> handler_;
    const Ref<CacheInventory> inventory_;
    Ref<Startup> startup_;
    bool fAccepted_ = false;
    int useridMe_ = 0, useridProfilee_ = 0, useridTarget_ = 0;  // 0 until known
    std::vector<History> history_;

    Ref<ProfileDisplay> display_;  // whole from the end of a switch to the next one
    bool fBuilt_ = false;
    Ref<SpriteNav> nav_;
    Ref<SpriteTitlebar> titlebar_;
    Ref<SpriteContents> contents_;
    Ref<runtime::DisplayObject> privacyNotice_;
    Ref<SpriteButton> closeButton_;
    Ref<ProfileActions> actions_;
    std::pair<int, int> crews_;
    Rights rights_;
    int ways_ = 0;        // to somebody's profile; only the last one is gone to its end
    Ref<Npe> npeStart_;   // where to begin once it is built
    int navigation_ = 0;  // counts
    StaysTrue true_{*this, {this, &Profile::look}};
};

}  // namespace zantalia
