#pragma once
#include <deque>
#include <map>
#include <optional>
#include <vector>

#include "client/core/time/Delayer.h"
#include "client/core/time/Time.h"
#include "client/model/ContestRecord.h"
#include "client/model/FriendMessages.h"
#include "client/model/GroupInvite.h"
#include "client/model/ItemRecord.h"
#include "client/model/Kearnitem.h"
#include "client/model/PrizeMessages.h"
#include "client/model/RoomMessages.h"
#include "client/model/VeskBoost.h"
#include "client/protocol/InfoMessageHandler.h"
#include "client/protocol/PlainMessages.h"
#include "client/quests/QuestMessages.h"
#include "client/shell/IShell.h"
#include "client/shell/PlayerLocation.h"
#include "client/shell/SretvalRoomFull.h"
#include "client/world/PlayerActivity.h"
#include "runtime/Timer.h"

namespace zantalia {

class Item;
class Shell;
class SocketEvent;
class Startup;

// On whose profile comments are; the profile reads the rest of them.
RECORD(CommentOwner, (int, userid, kDBUserId))
RECORD(CommentOwners, (std::vector<CommentOwner>, comments, kDBEmail))

// The player's own connection: keeps it up, sends what the shell asks and wants, and hands what the server tells to the
// shell. All other parts of the program share it. ShellMessageHandler.cpp has the connection and the table of messages,
// the other files the messages by what they are about.
class ShellMessageHandler : public InfoMessageHandler {
public:
    static constexpr int kMaxReconnectTries = 3;
    static constexpr double kCloseWait = 2000, kReconnectTime = 5000;
    static constexpr double kFirstInboxCheck = 20000, kCheckInboxInterval = 240000;
    static constexpr double kLocationTimeout = 5000;

    ShellMessageHandler(Shell& shell, Accepted onAccepted, const std::string& sessionID, int privateID);
    ~ShellMessageHandler() override;

    void connect();
    void close();  // for good
    void reconnect(bool fChangeServer = false);
    void disconnect(bool fPlayerIsBooted = false);  // and come back
    void groupReconnect(const GroupNews& group);
    // Asks the server to take the player to where that place is.
    void gotoReconnect(const PlayerLocation& location);
    void forgetReconnect();                    // he goes somewhere else: an answer comes too late
    int getServer() const { return server_; }  // 0 until the server has told
    int getUserID() const { return userID_; }
    const std::string& getSessionID() const { return sessionID_; }

    bool receivedMessage(Message& message) override;
    // True when the shell knows that kind. Also gets what the world passes on.
    bool handleMessage(Message& message);
    void sentMessage(Message& message) override;
    void onClose() override;
    void sendMessage2(Message& message) { keep(message); }

    // --- people (ShellPlayerMessages.cpp) ---
    void requestFriends(int userid, bool fAll = true);
    void sendChat(int userid, const std::string& text, const std::string& format = {});

    // --- friends, groups, crews, mail (ShellSocialMessages.cpp) ---
    void checkInbox();
    void readComments();
    void sendPing(int source, Callback<void(int source)> callback);
    [[nodiscard]] bool sendInvite(int invitee, int type = 1);
    [[nodiscard]] bool replyToInvite(const GroupInvite& invite, bool fAccept);
    void requestGroup();
    void leaveGroup();
    void reportUser(int userid, const std::string& text, std::optional<int> category);
    void sendForceDisconnect(int userid);
    void requestLocation(int userid);  // answered in any case, after 5 seconds at the latest
    void dropFriend(int userid);
    [[nodiscard]] bool sendCrewInvite(int invitee);
    [[nodiscard]] bool replyToCrewInvite(int inviter, int crewID, bool fAccept);
    [[nodiscard]] bool sendInstanceFriendAsk(int userid);
    [[nodiscard]] bool sendInstantFriendResponse(int asker, bool fAccept);

    // --- features (ShellFeatureMessages.cpp) ---
    void sendQuestEvent(const std::string& action, const std::string& details = {});
    void requestDanceOff(int userid);
    [[nodiscard]] bool sendBootFlagRequest(int userid);
    void requestStackables();
    void requestRoomFull(Long eventID, int placeID, int ownerID, IShell::RoomFullFunction callback);
    [[nodiscard]] bool requestLiveHelp(const std::string& question);
    void becomeVolunteer();
    void setLocale(const std::string& locale);
    void getNumEvents(int most);
    void requestHasUnlocked();
    [[nodiscard]] bool useItem(const Item& item);
    void getUnlockItemsInInventory();
    void sendPlayerActivity(const PlayerActivity& activity);
    void getABTests();
    bool traceMessageChildren_ = false;                               // for developers, while the log console is open
    std::optional<Date> getServerTime() const;                        // none until the server has told
    const RoomDetails& roomDetails() const { return town_.details; }  // of the last room that he has reached

protected:
    void sendInitializeMessage() override;
    // Waits for the connection when there is none.
    bool sendMessage(Message& message) override;
    void hold(Message& deed) override;

private:
    // The connection.
    void onConfigFilesLoaded();
    void acceptedBy(const Welcome& news);
    void tellFeatures(SocketEvent& event);
    void doReconnect(bool fReload);
    void lost(bool fReload);
    void receivedReconnect(const TextNews& news);
    void receivedGoToServer(const GoToServer& news);

    // People.
    void receivedMyDetails(const MessageBody& body);
    void firstMyDetails(const std::string& locale);
    void receivedCharacterDetail(const MessageBody& body);
    void receivedFriends(const FriendList& news);
    void receivedWhisperChat(Message& message);
    void receivedChat(const RoomChat& chat);
    void receivedGameChat(const GameChatNews& news);
    void receivedPeople(const PeopleList& people);
    void receivedPlayerInfo(const MessageBody& body);
    void updatePlayer(const PersonInfo& info);
    void receivedBoost(const BoostNews& news);
    void receivedBoardState(const BoardStateReply& news);
    void receivedToken(const TokenNews& news);

    // Friends, groups, crews, mail.
    void receivedRelationship(const RelationshipReply& news);
    void receivedInbox(const InboxReply& news);
    void receivedNumberUnreadComments(const CountReply& news);
    void receivedComments(const CommentOwners& news);
    void receivedPing(const PingReply& news);
    void receivedInvite(Message& message);
    void receivedJoinReply(const GroupNews& news);
    void receivedGroup(const GroupMembers& news);
    void receivedLeaveGroup();
    void receivedNothing() {}
    void receivedBlocked(const UserStatus& news);
    void receivedOnOffline(const OnOffline& news);
    void receivedNotification(const MessageBody& body);
    void receivedForceDisconnect();
    void receivedLocation(const Whereabouts& where);
    void receivedCrewAdmin(const CrewAdminReply& news);
    void receivedLeaveCrew(const CrewAdminReply& news);
    void receivedJoinCrew(const JoinCrewReply& news);
    void receivedAcceptCrew(const AcceptCrewReply& news);
    void tellJoining(const AcceptCrewReply& news);
    void receivedFriendToast(const TextNews& news);
    void receivedFollowMe(const Whereabouts& where);
    void receivedInstantFriendAsk(const InstantFriendAskReply& news);
    void askInstantFriend(int asker, const std::string& name);
    void receivedInstantFriendResponse(const InstantFriendResponseReply& news);

    // Features.
    void receivedSpin(const Spin& spin);
    void receivedTownStatus(const TownStatus& news);
    void receivedQuestEvent(const QuestNews& news);
    void receivedEarnItem(const WardrobeNews& news);
    void receivedGetContests(const ContestList& list) { showRunways(list.open.contests); }
    void showRunways(const std::vector<ContestRecord>& all);
    void receivedContestStatus(const ContestNews& news) { showRunways(news.contests); }
    void receivedBootFlag(const BootFlagReply& news);
    void bootMe(int total);
    void receivedPurchase(const MessageBody& body);
    void receivedLevelUp(const LevelUp& news);
    void receivedToast(const TextNews& news);
    void receivedReportMe(const ReportMeNews& news);
    void receivedMultiplayerGames(const ServerList& news);
    void receivedRoomFull(const SretvalRoomFull& reply);
    void receivedCountry(const AdProvidersReply& news);
    void receivedHelpMe(const HelpMeReply& news);
    void receivedICanHelp(const ICanHelpReply& news);
    void receivedSystemInfo(const GetSystemInfoReply& news);
    void receivedABTests(const TextNews& news);
    void receivedGoldenKey(const MessageBody& body);
    void receivedGoldenKeyPrize(const MessageBody& body);
    void receivedEvents(const MessageBody& body);
    void receivedUnlockedPlaces(const UnlockedPlaces& news);
    void receivedHasUnlocked(const UnlockedGroups& news);
    void receivedPartialInventory(const MessageBody& body);

    Shell& shell_;
    Ref<Startup> startup_;
    int userID_ = 0, privateID_;
    int server_ = 0;
    TownStatus town_;                               // the last one
    int groupUserID_ = 0;                           // whose group to join on the next connection
    std::optional<PlayerLocation> playerLocation_;  // where a change of server leads
    int reconnectCount_ = kMaxReconnectTries;
    PlayerActivity activity_ = PlayerActivity::kNone;
    bool fAccepted_ = false;   // this connection
    bool fComesBack_ = false;  // and hasn't heard yet with whom he goes
    bool gotMyDetails_ = false;
    bool fSendingQueue_ = false;
    Ref<Cancellable> comeBack_;
    Ref<runtime::Timer> inboxTimer_;
    Callback<void(int source)> pingCallback_;
    std::map<int, Ref<Cancellable>> locationTimers_;  // by the player asked for
    struct RoomFullQuestion {
        PartyRoom room;
        IShell::RoomFullFunction callback;
    };
    std::vector<RoomFullQuestion> roomFull_;
    std::optional<double> serverTimeOffset_;
};

}  // namespace zantalia
