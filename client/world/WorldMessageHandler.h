#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "client/core/time/Delayer.h"
#include "client/model/GroupInvite.h"
#include "client/model/Kearnitem.h"
#include "client/model/RoomMessages.h"
#include "client/model/ShopMessages.h"
#include "client/protocol/MessageHandler.h"
#include "client/protocol/PlainMessages.h"
#include "client/quests/QuestMessages.h"
#include "client/world/DanceMessages.h"
#include "runtime/Geometry.h"

namespace zantalia {

class Quest;
class RoomDetails;
class Startup;
class WorldClient;
class WorldPerson;

// The world's own connection to the game server: which room the player is in, who else is there, and what they do.
class WorldMessageHandler : public MessageHandler {
public:
    using Accepted = Callback<void(int userid)>;
    using ItemEarned = Callback<void(int status, Long dtickNext)>;
    using CrewCreated = Callback<void(int status, int crewid)>;

    // An animation that everybody in the room shall see.
    struct Animation {
        int user;
        std::string animation = {};        // its name or address; empty: only turn
        std::optional<double> angle = {};  // radians
        std::string type = {};             // "idle0", "idle1", "vesk"
        bool fLoop = false;
        bool fInterrupt = false;            // at once, not after the present one
        std::optional<double> offset = {};  // height above the floor
        bool fNoEcho = false;               // not back to the player himself
        bool fEarn = false;                 // a move that may earn something
    };
    struct Throw {
        int user;
        std::string url;
        runtime::Point stage;  // where to
        int count = 1;
        std::string chat = {};
        bool fForceDisplay = false;  // shown to the thrower, too, when it comes back
        bool fToAll = false;         // from one to the next through the room
    };

    WorldMessageHandler(WorldClient& world, Accepted onAccepted, std::string sessionID, int privateID = 0);
    ~WorldMessageHandler() override;

    // --- the connection ---
    bool receivedMessage(Message& message) override;
    // Also for what comes on the info connection. With the flag, the add-ons hear it afterwards.
    bool handleMessage(Message& message, bool fForward = false);
    void onClose() override;
    // For add-ons and shell. Some kinds go out on the info connection. False: it was refused or lost.
    bool sendMessageToServer(Message& message) { return sendMessage(message); }
    bool hasWay(const Message& message) const override;
    using MessageHandler::ask;
    void exitRoom(bool fDisconnect = false);
    void requestRoom(const std::string& room, bool fChangeServer = false);
    void requestGame(const std::string& game = {}, bool fChangeServer = false);
    void setGame(const std::string& game) { gameName_ = game; }
    // Nothing reconnects until the next room is asked for.
    void disconnect();
    // Opens the connection, or opens it again. With the flag, to the server that the host description names now.
    void connect(bool fUpdateHost = false);
    bool isConnected() const;
    const std::string& getSessionID() const { return sessionID_; }
    int getUserID() const { return userID_; }

    void sendAlive();
    void sendPosition(int x, int y, int z);
    void sendLastPosition();  // as he told it before the connection was lost

    // --- people ---
    void sendMoveRequest(double x, double y, double z, unsigned speed = kWalkingSpeed);
    void requestClothes(int userid);
    void requestInventory(int userid, const std::string& fields = "location");
    void requestAnimations(int userid);
    bool requestStartAnimation(const Animation& animation);
    void requestDefaultOutfit();
    void saveDefaultOutfit();
    // Everybody in the room handles the message as if the server had sent it.
    void echoMessage(Message& message);
    void wearSpecialItem(int userid, const std::string& url, const std::string& location);
    void removeSpecialItem(int userid, const std::string& url);
    void removeExpiredItems();
    void sendEmote(const std::string& url, int itemid);
    void sendHelperStatus(bool fHelper);

    // --- chat, slots, activity ---
    void sendChat(int userid, const std::string& text, const std::string& format = {});
    // Only into the shell's chat log.
    void logChat(int userid, const std::string& text);
    void sendRoomActivity(int pointsToAdd);
    [[nodiscard]] bool requestSlot(int slot);
    void releaseSlot(int slot);
    [[nodiscard]] bool replyToInvite(const GroupInvite& invite, bool fAccept);

    // --- room features ---
    [[nodiscard]] bool sendThrow(const Throw& thrown);
    void startTimedEvent(int id, bool fReplace, int duration, const std::string& details = {});
    void stopTimedEvent(int id);
    void requestTimedEvents();
    void sendChangeGame(const std::string& game);
    void sendBoardState(int score, int level, const std::string& stats = {});
    void requestSystemInfo();

    // --- quests ---
    void setQuestIntroSeen();
    void requestAvailableQuests();
    void requestQuestDetails(int quest);
    void requestQuestAction(int npc, int quest, const std::string& action, int reward);
    void sendQuestEvent(const std::string& action, const std::string& details = {});
    void requestQuestStatus();
    void earnMiniquestItem(int item);
    void addMiniquestTab(const std::string& url, const std::string& name);
    void removeMiniquestTab();

    // --- items, dance-offs, keys, crews ---
    void earnItem(int item, int kearnitem, ItemEarned onEarned = nullptr);
    void requestDanceOff(int userid) { (void)sendDanceOffStatus(userid, 1); }
    [[nodiscard]] bool sendDanceOffStatus(int userid, int status);  // asks, or accepts
    void tellDanceOffStatus(int userid, int status);                // all else
    [[nodiscard]] bool sendDanceOffMove(const std::string& animation, int item);
    void sendRequestPlayerRecord(int sort);
    void grabGoldenKey();
    void askForGoldenKey();
    void createCrew(const std::string& name, CrewCreated onCreated = nullptr);
    void sendIsAvatarNameOK(const std::string& name);

    // For developers: how many such game messages came, and who shows it.
    int custom12counter() const { return custom12counter_; }
    void setMessageCount(int count);
    Callback<void(int count)> onMessageCount;

private:
    // How far the player is on his way into a room.
    enum class Way {
        Left,     // the next room isn't asked for before its files are there
        Back,     // in the one before: what he said there last must be heard first
        Asked,    // for the next
        Arrives,  // nobody has told yet who is there
        Returns,  // as before, but to people who know him: only the line was lost
        Here,
    };

    bool sendMessage(Message& message) override;
    void hold(Message& deed) override;
    void sayAgain(const std::vector<Ref<Message>>& deeds);
    void forgetWords();
    bool isAllowed(Message& message);
    // What players tell the room may name files of the content only.
    static bool isTrusted(const Message& message);
    WorldPerson* person(const MessageBody& body) const;  // of its user; none when he is not here
    WorldPerson* wearer(const MessageBody& body) const;
    bool isMe(int userid) const { return userid == userID_; }
    bool isBetweenRooms() const { return way_ < Way::Arrives; }
    bool isOfRoomBefore(const Message& message) const;
    bool isOfGameBefore(const Message& message) const;
    bool isGameRoom() const;

    // The connection.
    void receivedNewConnection();
    void receivedAcceptedConnection(const Welcome& news);
    void goOn();
    void receivedForOthers() {}
    RoomWish roomWish();
    void enterRoom(bool fChangeServer);
    void reconnectSocket();
    void reconnectNow();
    Ref<Message> echo(int userid, const std::string& kind);

    // People.
    void receivedTown(Message& message);
    void receivedPeople(const PeopleList& people);
    void addNewPerson(const PersonInfo& info);
    void greetNewcomers();
    void receivedMove(const MoveNews& move);
    void receivedPlayerInfo(const PersonInfo& info);
    void receivedCharacterDetails(const AboutUser& news);
    void receivedClothes(Message& message);
    void receivedTryClothes(Message& message);
    void receivedChangedClothes(Message& message);
    void receivedDefaultOutfit(Message& message);
    void receivedAnimations(const Belongings& known);
    void receivedStartAnimation(const StartAnimation& start);
    void receivedDig(const DigReply& reply);

    // Chat, slots, activity.
    void receivedChat(const RoomChat& chat);
    void receivedWhisperChat(const WhisperChat& chat);
    void receivedInvite(const GroupNews& news);
    void receivedErrorMessage(const TextNews& news) { setLastError(news.text); }
    void receivedRoomActivity(const BoardStateReply& news);
    void receivedSlots(const SlotList& list);
    void receivedSlotChange(const SlotChange& change);
    void takePositionSlot();

    // Features of the room.
    void receivedEcho(const MessageBody& body);
    void receivedThrow(WorldPerson& thrower, const Echo& echo);
    void receivedSpecialItem(WorldPerson& person, const std::string& kind);
    void receivedAFK(const UserStatus& news);
    void receivedPlayerActivity(const UserAction& news);
    void receivedGetCandidates();
    void receivedLevelUp(const LevelUp& news);
    void receivedEvent(const ShopNews& news);
    void receivedSystemInfo(const GetSystemInfoReply& news);
    void receivedEarnItem(const EarnedItem& news);
    void receivedCrewAdmin(const CrewAdminReply& news);
    void receivedAvatarNameOK(const AvatarNameReply& reply);
    void receivedPlayerRecord(const DanceRecord& record);
    void receivedDanceOffStatus(const UserAction& news);
    void receivedDanceOffResult(const DanceResult& result);
    void receivedGoldenKeyAvailable(const GoldenKeyAvailableNews& news);
    void showGoldenKey();
    void receivedGrabGoldenKey(const GrabGoldenKeyReply& news);

    // Inhabitants: see WorldMessagesQuests.cpp.
    void receivedAvailableQuests(const QuestOffers& offers);
    void receivedQuestDetails(const QuestDescriptions& news);
    void receivedQuestEvent(const QuestNews& news);
    void receivedQuestStatus(Message& message);
    void receivedHelper(const NpcHelpers& helpers);
    Quest* ensureQuest(int quest, int giver);

    WorldClient& world_;
    Accepted onAccepted_;
    std::string sessionID_;
    int privateID_;
    int userID_ = -1;
    std::string gameName_;
    Way way_ = Way::Here;
    bool fAccepted_ = false;  // the connection, since it was opened
    StandAt standsAt_{};      // for the server: who sits on a chair stands beside it
    double connectStart_ = 0;
    Ref<Startup> startup_;
    Ref<Cancellable> reconnectDelay_;
    std::vector<RoomWish> askedRooms_;  // not answered yet
    RoomWish here_;                     // where the server has let him in
    std::vector<Ref<Message>> unsaid_;  // what the player did and said while the connection was lost
    bool fSlotsKnown_ = false;
    int activityPoints_ = 0;
    int custom12counter_ = 0;
    std::optional<std::map<int, ItemEarned>> earnCallbacks_;
    CrewCreated crewCallback_;
    int goldenKeyGrabID_ = 0;  // of the key that lies in this room; 0: there is none
};

}  // namespace zantalia
