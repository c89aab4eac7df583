#pragma once
#include "client/boot/Component.h"
#include "client/core/web/SystemLink.h"
#include "client/model/Friend.h"
#include "client/model/GroupInvite.h"
#include "client/shell/IShell.h"
#include "client/shell/PlaceRequest.h"
#include "client/shell/PlayerLocation.h"
#include "client/shell/ShellScreen.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

class CrewInviteManager;
class Item;
class QuestHintDisplay;
class ResourceBundle;
class ShellExternalComponents;
class ShellMessageBox;
class ShellMessageHandler;
class ShellPreloader;
class ShellStats;
class ShellWorld;
class SplashScreen;
class VeskBoost;

// The top of the program once somebody has signed in. It owns the player's connection, the view of the world and the
// screen around it. Shell.cpp has its beginning and end; each other part of it has a file of its own.
class Shell : public runtime::Sprite, public IShell, public ShellDialog {
public:
    Shell(const Ref<NamedValues>& parameters, ShellPreloader* preloader);
    ~Shell() override;

    void destroy();       // the player goes: nothing of his stays behind
    void leaveScreens();  // whatever is open saves what it saves when it is closed
    void logout() override;
    void restart();
    void switchUser(int privateID);  // for developers
    // How much of the world has loaded, for the splash picture.
    void progressHandler(double loaded, double total);
    void setAudio(bool fOn);
    // The first thing to do, once: when the player's record, the server's time and the screen are all there.
    void doStartAction();
    bool hasDoneStartAction() const { return hasDoneStartAction_; }

    ShellScreen& getUI() const { return *ui_; }
    ShellMessageHandler& getMessageHandler() const { return *msgHandler_; }
    ShellWorld& getWorld() const { return *world_; }
    ShellStats& getStats() const { return *stats_; }
    CrewInviteManager& getCrewInviteManager() const { return *crewInviteManager_; }
    ShellMessageBox& getDialogMessageBoxContainer() const { return *msgBox_; }
    // None before the server has accepted the player.
    ShellExternalComponents* getExtras() const { return extras_.get(); }
    Ref<Player> getMe() const;
    int getUserId() const { return userID_; }
    int getNumTokens() const;
    std::optional<Date> getServerTime() const;
    bool isGameWrapper() const;

    // --- from place to place (ShellTravel.cpp) ---
    // Every wish to go somewhere passes the shell's rules: they let it through, refuse it in words, or keep it until
    // the server has answered. Without a room, the places menu. True when the player is on his way.
    bool gotoPlace(PlaceRequest request);
    void gotoGame(const std::string& game, const std::string& wrapper = {}, const RoomDetails& details = {}) override;
    void gotoCondo(int owner = 0, std::string room = {});  // 0: the player's own home
    void gotoCondo(const PlayerLocation& location);
    bool canEnterCondo(const Player& owner) const;
    void gotoHome();  // where the player was last; from there to the first room
    // To where a player is. `fChangedServer`: that server has taken the player over.
    bool gotoPlayerLocation(const PlayerLocation& location, bool fChangedServer = false, bool fGoingToHelp = false);
    void gotoNpc(int userid);
    void goToLoveHotel() override;
    // Where the player is now. Rooms that the places don't list are called by the server's name.
    void setCurrentPlace(const std::string& game, const std::string& url, int owner, const RoomDetails& details = {},
                         const std::string& publicName = {});

    // --- dialogs, boxes, notices, cards (ShellDialogs.cpp) ---
    // "payment", "upsell", "whatsnew", "save" ... One that is open already comes to the front.
    void showDialog(const std::string& type) override { showDialog(type, 0); }
    void showDialog(const std::string& type, int userid);
    void openScreen(const std::string& name);
    // Whether what the link leads to has come yet: rows say "soon" until then.
    static bool isReady(const std::string& link);
    runtime::DisplayObject* bringDialogToFront(const std::string& type);
    // Refusals and notices. At (0, 0) it stands in the middle.
    DialogMessageBox* showPopup(const DialogRows& title, const FString& message, int x = 0, int y = 0,
                                std::optional<DialogBase2::Dlbs> buttons = std::nullopt, int delay = 0,
                                bool fCloseBox = false);
    bool showToasterMessage(const Toast& toast);  // false when the player does not want it
    // None when nobody knows the player.
    MiniProfile* showMiniProfile(int userid, const MiniProfileAt& at = {});
    void updateMiniProfiles(Player* player = nullptr, PlayerLocation* location = nullptr);
    void hideMiniProfile() override;
    void openMiniProfile(int userid, int x, int y) override;
    // "unfriend", "block", "flag", "disconnect", "report": what the dialog about a player leads to.
    void onBlockPlayerAction(const std::string& action, int userid, const std::string& text = {},
                             std::optional<int> category = std::nullopt);
    // Says why not. With the flag, also warns of what keeps the other from reading it.
    bool checkWhisperChatPermission(int userid, bool fCheckRecipient = false);
    void showEmailVerifyPopup();
    bool isUserBlocked(int userid) override;
    bool isUserBlockingMe(int userid) const;
    void blockUser(int userid, bool fBlock, bool fRequest = false) override;
    void updateUserBlockingMe(int userid, bool fBlock);
    void reportUser(int userid, const std::string& text = {}, std::optional<int> category = std::nullopt) override;
    // The game of a game room lies in front of everything, so it hides while something is to be seen.
    void showGame(bool fShow);
    bool shouldHideGame() const;
    void hideGameUntilDialogRemoved(runtime::DisplayObject* dialog);
    bool hidGameForDialog = false;
    void clearAll();
    // The shell's dialogs, menus and boxes close together.
    void onEscape();

    // --- what links lead to (ShellLinks.cpp) ---
    bool doLink(const std::string& link, const LinkParameter& parameter = nullptr);
    void showProfile(const std::string& tab = {}, int userid = 0, const std::string& tracking = {},
                     bool fImageCapture = false);
    void showSettings(const std::string& tab = "settings");
    bool hideSettings();                     // false when they don't show
    void openShop(const std::string& type);  // "omni", "marketplace", "marketplace_stampbook", "platinum", "auction"
    void gotoPrizes();
    void showChat(int userid);

    // --- services for modules (ShellServices.cpp) ---
    void reloadProfile(const std::string& tab = {}) override;
    void updateAlbum() override;
    void forceAccountCenterReload() override;
    void updateStackables() override;
    void updateInventory() override;
    void updatePlayer() override;
    void updateMenuGames() override;
    bool hasInviteFromCrew(int crewID) override;
    void closeMenus() override;
    void showChatPlayers(bool fShow) override;
    bool fChatPlayersHidden() override;
    void filterUserChat(const std::vector<int>& users) override;
    void resetChatFilter() override;
    void triggerIntroCharmParty() override;
    void requestRoomFull(Long eventID, int placeID, int ownerID, RoomFullFunction callback) override;
    void sendQuestEvent(const std::string& action, const std::string& details = {});
    void showQuestHint(const std::string& hint);
    void updateQuestHint();
    void enableProfile(bool fOn);
    void changeLocale(const std::string& locale = {});
    void pingServer();
    bool doCheat(const std::string& text);

    // --- what the server tells (ShellReactions.cpp) ---
    void onReceivedFriends(const Friend::List& friends);
    void updateOnlineFriend(int userid, bool fOnline, bool fNew = false);
    void onReceivedChat(const ChatLine& line);
    // These are true when the player shall not see it in the room.
    bool onReceivedWhisperChat(const ChatLine& line, bool fHelp);
    bool onReceivedGroupInvite(const Ref<GroupInvite>& invite);
    void onReceivedPlayerInfo(Player& player);
    void onReceivedBoardState(int userid, int percent);
    void onReceivedVeskBoost(const Ref<VeskBoost>& boost);
    void onReceivedXPBoost(const Ref<VeskBoost>& boost);
    void onReceivedCoinBoost(const Ref<VeskBoost>& boost);
    void onReceivedTokens(int userid, int tokens, bool fLevelUp = false, int level = 0);
    void onReceivedCharacterDetail(Player& player);
    bool checkForNameChange(int userid, const std::string& name);
    void onReceivedInboxMessages(int unread);
    void onReceivedComments(int unread);
    void onReceivedEvents(int today);
    void onReceivedGroup(std::vector<int> users);
    void onReceivedJoin(const GroupNews& group);
    void onReceivedFollowMe(PlayerLocation location);
    void onReceivedLocation(PlayerLocation location);
    void onReceivedUnlockedPlaces();
    void onReceivedUnlockItemsOwned(const std::vector<Ref<Item>>& items);
    void receivedCrewInvite(int inviter, int crewID, const std::string& crewName);
    void answerCrewInvite(int crewID, bool fAccept);
    void updateCrewJoinDialog(bool fProfileOpen, int userid = 0);  // 0: whose profile was opened
    void updateLockedFeatures(std::optional<Long> lockedFeatures = std::nullopt);

private:
    // Shell.cpp
    void readParameters(const NamedValues& parameters);
    void readLocale();
    void addDeveloperCommands();  // DeveloperCommands.cpp
    Ref<ShellMessageHandler> makeHandler(const std::string& sessionID, int privateID);
    void watchStage();
    void onAcceptedConnection();
    void onAcceptedConnectionContinue();
    void readQueryParameters();
    void runStartAction(const std::string& action);
    bool isFirstDay() const;
    bool showWhatsNew();
    void readSoundSwitch();
    void onSoundChange();
    void onAdded(runtime::Event& event);
    void setSleepEnabled(bool fEnabled);
    void reload();
    void hardReset();

    // ShellTravel.cpp
    enum class Rule { Passed, Stopped };
    bool mustConfirmLeaving(const PlaceRequest& request);
    void clearScreen();
    bool takesOtherMachine(PlaceRequest& request);
    bool enterGame(const PlaceRequest& request);
    Rule checkPlace(PlaceRequest& request);
    Rule checkLock(const Place& place, const PlaceRequest& request);
    Rule checkCondo(const Place& place, PlaceRequest& request);
    Rule checkMembership(const Place& place, const PlaceRequest& request);
    Rule checkServer(const Place& place, const PlaceRequest& request);
    void park(const Place& place, const PlaceRequest& request);
    void visitCondo(int owner, std::string room, Player* record);
    void completeCondoRequest(const Player& owner);

    // ShellDialogs.cpp
    void onModalRemoved(runtime::Event& event);

    // ShellServices.cpp
    void onTexts();

    // ShellReactions.cpp
    void updateOwnRecord(Player& me);
    void askToFollow(const PlayerLocation& location, int setting);

    // ShellUnlocks.cpp
    bool unlockWithOwnedItems(const std::vector<Ref<Item>>& items, int upTo);
    void offerUnlockItem(Place& place, const PlayerLocation& wish);
    void buyUnlockItem(const Item& item, const Ref<Place>& door, const PlayerLocation& wish);
    void openDoor(const Item& key, const Ref<Place>& door, const PlayerLocation& wish);

    struct Links;  // ShellLinks.cpp

    Ref<NamedValues> parameters_;
    runtime::Weak<ShellPreloader> preloader_;
    Ref<ShellMessageBox> msgBox_;
    Ref<ShellMessageHandler> msgHandler_;
    Ref<ShellWorld> world_;
    Ref<ShellStats> stats_;
    Ref<ShellScreen> ui_;
    Ref<ShellExternalComponents> extras_;
    Ref<CrewInviteManager> crewInviteManager_;
    Ref<QuestHintDisplay> questHint_;
    Ref<SplashScreen> splashScreen_;
    int userID_ = 0;
    bool fAccepted_ = false;  // the first-time steps have begun
    bool initialized_ = false;
    bool fLeaving_ = false;
    bool hasDoneStartAction_ = false;
    std::string startLink_;
    std::string opensFirst_;  // a screen that the command line asks for
    std::string locale_;      // whose texts are on their way
    Ref<ResourceBundle> texts_;
    // The one wish to go somewhere that waits for an answer of the server, and who is still asked where he is.
    std::optional<PlayerLocation> pendingPlaceRequest_;
    std::vector<int> locationsAsked_;
};

// The main class of the shell's module. After another sign-in it starts a new shell.
class ShellPreloader : public runtime::Sprite, public IComponentParams, public IShellPreloader {
public:
    ~ShellPreloader() override;
    bool initComponent(const Ref<NamedValues>& params) override;
    void restart() override;

private:
    void startShell();

    Ref<NamedValues> parameters_;
    Ref<Shell> shell_;
};

}  // namespace zantalia
