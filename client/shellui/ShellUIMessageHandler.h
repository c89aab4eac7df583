#pragma once
#include <functional>
#include <string>
#include <vector>

#include "client/model/CollectionRecords.h"
#include "client/model/ContestRecord.h"
#include "client/model/Jackpot.h"
#include "client/model/Kearnitem.h"
#include "client/model/ShopMessages.h"
#include "client/protocol/InfoMessageHandler.h"
#include "client/protocol/PlaceMessages.h"
#include "client/protocol/PlainMessages.h"
#include "client/quests/QuestMessages.h"

namespace zantalia {

struct ClothesMessage;
struct GroupInvite;
class ShellUIBase;

// Thins out what moves earn: dancing without end makes nobody rich.
class MovesVeskThrottle {
public:
    static constexpr double kEarnsAgainAfter = 10000;
    bool shouldDisableVeskForMoves();

private:
    double last_ = -kEarnsAgainAfter;
};

// The screen's own ear on the shared info connection, and its voice: what the player says and does with the bars goes
// out here. Messages about the room go by way of the world's connection.
class ShellUIMessageHandler : public InfoMessageHandler {
public:
    explicit ShellUIMessageHandler(ShellUIBase& ui);
    ~ShellUIMessageHandler() override;
    void close();

    bool receivedMessage(Message& message) override;
    void onClose() override {}  // the connection is the shell's

    // --- what the player says (ShellUIOutgoing.cpp) ---
    void sendChat(const std::string& chat, const std::string& format);
    void sendWhisperChat(int useridTo, const std::string& chat, bool fHelp, bool fWhisperChatOpen = false);
    void sendGroupChat(const std::string& chat, bool fHelp, bool fWhisperChatOpen = false);

    // --- what he does with the action bar ---
    void requestItemInfo(const std::vector<int>& rgitemid);
    void requestStackables();
    void requestAnimations();
    void earnItem(int itemid);
    [[nodiscard]] bool buyItem(int itemid, int count);  // false when nothing was sent
    void useItem(int itemid);
    void requestStartAnimation(const std::string& animation);

    // --- himself, his group, help ---
    void requestCollections();
    void leaveGroup();
    void setPropertyFlag(int bit, bool fOn);
    void setUIVisible(std::uint32_t flags);
    void requestJackpotStatus();
    [[nodiscard]] bool sendICanHelp();
    void sendPlayerOfferingHelp(bool fOn);
    void sendFinishHelp(int useridHelper, int useridHelpee, bool fHelped = true);

private:
    void receivedMyDetails(const MessageBody& body);
    void receivedLevelUp(const MessageBody& body);
    void receivedChangedClothes(const ClothesMessage& news);
    void receivedClothes(const ClothesMessage& news);
    void receivedCrewChange(const CrewAdminReply& news);
    void receivedBecomeVolunteer(const StatusReply& news);
    void receivedFinishHelping(const FinishHelpingReply& news);
    void receivedIncentive(const IncentiveNotificationNews& news);
    void receivedContests();
    void receivedVotingContestStatus(const ContestNews& news);
    void receivedCollections(const CollectionList& list);
    void receivedCollectionChanged(const CollectionChanges& news);
    void receivedSoldMarketItem(const SoldMarketItemNews& news);
    void receivedJackpot(const JackpotWon& news);
    void receivedJackpotStatus(const Jackpots& news);
    void receivedAddressBook(const AddressBookReply& news);
    void receivedTownStatus(const TownStatus& news);
    void receivedAnswers(const GuestAnswers& news);

    // --- the action bar (ShellUIItems.cpp) ---
    void requestActionItems(bool fMale);
    void receivedItemInfo(const MessageBody& body);
    void receivedStackables(const CountedThings& things);
    void receivedGoldenKey(const MessageBody& body);
    void onGoldenKey();
    void receivedGoldenKeyPrize(const StatusReply& news);
    void receivedAnimations(const Belongings& known);
    void receivedBoughtItems(const MessageBody& body);
    void onLost(const std::string& type);
    void receivedItemNotification(const ItemNotification& news);
    void receivedEarnedItem(const WardrobeNews& news);
    void receivedQuestEvent(const QuestNews& news);
    void receivedRequestForHelp(const MessageBody& body);

    ShellUIBase& ui_;
    MovesVeskThrottle movesThrottle_;
    int itemBought_ = 0;         // until the answer comes
    bool fCounted_ = false;      // how many of each thing to throw and to feel there are
    std::optional<bool> fMale_;  // none until the player's details have come
    TownStatus town_;            // the last one
};

}  // namespace zantalia
