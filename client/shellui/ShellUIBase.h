#pragma once
#include <deque>
#include <optional>

#include "client/chat/Chat.h"
#include "client/core/time/Time.h"
#include "client/shell/ShellScreen.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

class ActionEvent;
class ActionItem;
class ChatWindow;
class EventOpenWindowFromChat;
class ShellFriendEvent;
class ShellMiniProfile;
class AddFriendsButton;
class Friends;
class HelperEvent;
class IChatModule;
class LiveHelpButton;
class Moves;
class OpenCloseButton;
class OverRoom;
class Shell;
class ShellCamera;
class ShellMenuParent;
class ShellTopBar;
class ShellUIMessageHandler;
class ShellWorld;
class SpriteActionBar;
class SpriteBottomBar;
class ToasterTips;
class Toasters;

// A line on its way out. From the chat bar everything is empty: the line stands there.
struct OutgoingChat {
    std::string text = {};
    int useridTo = 0;
    bool fWhisperChatOpen = false;  // the chat window shows its whispers
    bool fIsGroupMessage = false;
};

// The screen around the room, as every world has it: bars, chat, friends, moves, notices, dialogs. It is empty before
// create(), when only the menu layer exists. ShellUIBase.cpp has the frame; the chat road, the updates from the server
// and the action bar's wishes have files of their own.
class ShellUIBase : public ShellScreen, public ChatOwner {
public:
    static constexpr int kFriendsWidth = 300, kChatWidth = 280, kChatLogWidth = 280;
    static constexpr int kMovesWidth = 212, kMovesOnPhones = 180;

    explicit ShellUIBase(Shell& shell);
    ~ShellUIBase() override;

    // --- life and layout ---
    void create() override;
    void destroy() override;
    void createTopBar();
    void resize();
    virtual void fitLetters();  // and keys, as large as the window of now needs them; what is open there stays
    double width() const override;
    double height() const override;
    void setWidth(double width) override;
    void setHeight(double height) override;
    void updateLayout();

    // --- bars, menus, input ---
    void showTopBar(bool fShow) override;
    void updateTopBar(const Ref<NamedValues>& options) override;
    void enableUI(const Ref<RoomUISettings>& settings) override;
    void closeMenus(bool fKeepGameHidden = false) override;
    void closeAll() override;
    bool isMenuOpen() override;
    bool isRoomFree() const override;
    void actionWindowShowChatLog(bool fOpenNow, double pctOpen = 1);

    // --- notices and boxes ---
    bool showToast(const Toast& toast) override;
    void forgetToast(const std::string& link) override;
    void showToasterTip(int index);
    DialogMessageBox* showPopup(const DialogRows& title, const FString& text, int x = 0, int y = 0,
                                std::optional<DialogBase2::Dlbs> buttons = std::nullopt, int delay = 0,
                                bool fCloseX = false);

    // --- who belongs to it; none before create() ---
    Shell& getShell() const { return shell_; }
    ShellWorld& getWorld() const;
    std::optional<Date> getServerTime() const;
    ShellMenuParent* getMenus() const { return menus_.get(); }
    ShellUIMessageHandler* getMessageHandler() const { return msgHandler_.get(); }
    ShellTopBar* getTopBar() const { return topBar_.get(); }
    Moves* getMoves() const { return moves_.get(); }
    Friends* getFriends() const { return friends_.get(); }
    Chat* getChat() const { return chat_.get(); }
    ShellCamera* getCamera() const { return camera_.get(); }
    Toasters* getToasts() const { return toasts_.get(); }
    SpriteBottomBar* getBottomBar() const { return bottomBar_.get(); }
    SpriteActionBar* getTabs() const { return sideBar_.get(); }

    // --- chat: out (ShellUIChat.cpp) ---
    void sendChat(const OutgoingChat& line = {});
    void compressedViewChatModule() override;
    void expandedViewChatModule() override;
    void hideLegacyControl() override;
    void closeChatModuleWindow(bool fSnapClosed = false) override;
    runtime::Container& chatOverlays() override { return *this; }

    // --- chat: in ---
    void chatModuleHandleMessage(Message& message) override;
    void setChatRoomAnswers(const std::map<int, int>& mapUseridToAnswer);
    void logChat(const ChatLine& line) override;
    std::string getChatLog() override;
    bool displayWhisperChat(int userid, const std::string& text, bool fHelp) override;
    bool displayGroupInvite(const Ref<GroupInvite>& invite) override;
    void whisperFromElsewhere(int userid, const std::string& text) override;
    void askIntoGroup(const Ref<GroupInvite>& invite);
    void answerGroupInvite(const Ref<GroupInvite>& invite, bool fYes);
    bool displayCrewInvite(int inviter, int crew, const std::string& crewName) override;
    void replyToWhisperChat(int userid) override;
    void whisperChatTo(int userid);
    void filterUserChat(const std::vector<int>& users) override;
    void resetChatFilter() override;

    // --- news of the player, the place, his friends (ShellUIUpdates.cpp) ---
    void updatePlayer(Player* player) override;
    void updatePlace(const Ref<Place>& place, int owner, const std::string& game) override;
    void updatePlayerState() override;
    void updateLockedFeatures() override;
    void updateGroup() override;
    void friendCame(Friend& entry) override;
    void updatePlayersInRoom() override;
    void updateAlbum() override;
    void changeLocale(const std::string& locale = {}) override;
    void receivedTownMessage(Message& message) override;

    // --- players' cards (ShellUICards.cpp) ---
    MiniProfile* showMiniProfile(Player& player, const MiniProfileAt& at) override;
    void updateMiniProfiles(Player* player, PlayerLocation* location) override;
    void hideMiniProfile() override;
    bool isCardOpen() const;
    void enableCrewInvites(bool fOn) override;
    void capturePicture(const runtime::Rect& part) override;

    // --- action bar and banners (ShellUIActions.cpp) ---
    void onAction(ActionEvent& event);
    void buyItem(int itemid);
    void refundItem(int itemid);  // the server sold nothing
    void addMiniTab(const std::string& imageURL, const std::string& name) override;
    void notifyIncentiveBannerComplete(int actionID, int coinAward);
    void hideSaveBanner() override;
    void updateTotems() override;

    // --- live help (ShellUIHelp.cpp) ---
    void showLiveHelpQuestion(int userid, const std::string& question) override;
    void endLiveHelp(int useridHelper, int useridHelpee);
    void respondToQuestion(HelperEvent& event);
    void onHelpEvent(HelperEvent& event);

    // --- what the screen of one world adds ---
    virtual runtime::DisplayObject* meter() const { return nullptr; }  // sticks out of the bottom bar
    virtual void updatePlacesMenu() {}
    virtual void notifyBetPlaced(int /*count*/ = 1) {}
    virtual void unhideTotemSidebar() {}
    virtual void resurrectSlotBenefitsDialog() {}

protected:
    static constexpr int kNoToasts = 65535;  // the floor before the top bar has come
    // What lies over the bars and below the menus.
    virtual void addWorldParts() {}

    Shell& shell_;
    Ref<ShellMenuParent> menus_;
    Ref<ShellUIMessageHandler> msgHandler_;
    Ref<ShellTopBar> topBar_;
    Ref<SpriteBottomBar> bottomBar_;
    Ref<SpriteActionBar> sideBar_;
    Ref<Friends> friends_;
    Ref<Chat> chat_;
    Ref<Moves> moves_;
    Ref<LiveHelpButton> liveHelpButton_;
    std::string helpQuestion_;  // of the player whom this one helps
    Ref<OpenCloseButton> openCloseButton_;
    Ref<AddFriendsButton> addFriendsButton_;
    Ref<ShellCamera> camera_;
    Ref<runtime::Sprite> expanderContainer_;
    Ref<Toasters> toasts_;
    std::vector<Toast> earlyToasts_;                          // told before there was a screen
    std::vector<std::pair<int, std::string>> earlyWhispers_;  // who, and what
    std::vector<Ref<GroupInvite>> earlyInvites_;
    Ref<ToasterTips> toasterTips_;
    Ref<OverRoom> overRoom_;
    Ref<ChatWindow> chatWindow_;
    Ref<ShellMiniProfile> cards_;

private:
    void createFriends();
    void createChat();
    void createActionBar();
    void rememberTopBar();

    // Of the chat bar, the friends bar and the chat window.
    void onChatWindowLoaded();
    void placeChatWindow();
    void onChatWindowOpened();
    void showEitherWindow(bool fChat);
    void putChatAway();
    void bringChatBack();
    void putMenusInFront(bool fFront);
    void closeChatInFront(runtime::Event& event);
    void onChatHistory();
    void onKey(runtime::KeyboardEvent& event);
    void showCardFor(runtime::Event& event);
    void openCardBesideChatWindow(EventOpenWindowFromChat& event);
    void onFriendsEvent(ShellFriendEvent& event);
    void offerSignUp();
    void sendLine(const std::string& line, const OutgoingChat& from);
    bool sendWhisper(const std::string& line, const OutgoingChat& from);
    bool standsInRoom(int userid) const;
    void askForEmail();
    void updateFriendCounts();
    void followWindow();
    void nameCondo(const Player& owner);
    void namePlace(const Ref<Place>& place, int owner, const std::string& game);
    FString placeText(const Ref<Place>& place, int owner, const std::string& game);
    void updateLiveHelpButton(const Player& me);
    void addVolunteersTab(const Player& me);
    void onLiveHelpButton();

    bool fChatLogShown_ = true;                          // by the chat window, not by the expander
    bool fChatPutAway_ = false;                          // it was open until he went where it can't be
    bool fShownNewTransmute_ = false;                    // its notice, once
    int commentsTold_ = 0, mailTold_ = 0;                // the counts last announced
    double letters_ = 0;                                 // of the window that the bars were made for
    std::vector<Ref<runtime::Sprite>> headsOnTheirWay_;  // of friends who come
};

}  // namespace zantalia
