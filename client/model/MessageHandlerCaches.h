#pragma once
#include "client/model/Item.h"
#include "client/model/Kinventory.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/protocol/ServerRequest.h"

namespace zantalia {

class CrewRanks;
class Kcart;
class Tradeoffer;

// The way of all caches to the server: sends what they ask on the shared info connection, and reads each reply and
// hands it to the cache that it is for. What each of them waits for lies in the caches' own queues.
class MessageHandlerCaches : public MessageHandler {
public:
    // Made on first use.
    static MessageHandlerCaches& instance();
    // Every caller of a cache hears that no answer will come. For the shell, when the connection is given up and at
    // its tear-down.
    static void giveUp();
    static void destroy();
    static int useridMe();

    MessageHandlerCaches();

    bool receivedMessage(Message& message) override;
    void close();

    // These are false when nothing could be sent.
    bool requestItemInfo(const std::vector<int>& rgitemid);
    bool requestMarketPrices(const std::vector<int>& rgitemid);
    bool requestPlayerDetails(int userid, bool forceDatabaseRead = false);
    void requestGemUpdate();
    bool requestRanks(int crewID, int action);
    bool setRank(const CrewRanks& cr);
    bool boot(int userid);
    bool requestChangeCrewRank(int rank, int uid);
    bool requestSystemInfo();
    bool requestFriendOrMembers(int userid, bool fCrew, bool fCountOnly);
    void requestDropFriend(int userid);
    bool requestRelationship(int useridAsking, int useridAskingAbout);
    bool requestBlocks();
    void sendBlock(int userid, bool fBlock);
    bool requestCart(const Kcart& kcart, int userid);
    bool requestAddOrSetCartItems(const Kcart& kcart, const Item::List& rgitem, bool fSet);
    void requestClearCart(const Kcart& kcart);
    void requestRemoveCartItem(const Kcart& kcart, Long cartid);
    void sendUIFlags(std::uint32_t uiflag);
    bool requestInventory(Kinventory kinventory, bool fRequestMarketPrices, int userid);
    bool sendMakeTradeOffer(const Tradeoffer& tradeoffer);
    bool requestTradeOffers();
    bool sendAcceptTradeOffer(const Tradeoffer& tradeoffer, bool fAccept);
    bool sendVerifyTradeOffer(const Tradeoffer& tradeoffer);
    bool useItem(int itemid, int rank, bool fExpectItemNotification);

    bool hasWay(const Message& message) const override { return fReady_ && MessageHandler::hasWay(message); }

protected:
    bool sendMessage(Message& message) override;

private:
    // What a cache waits for.
    template <class Record = Nothing>
    bool askForCache(MsgTag kind, const Record& record = {});
    void attach();
    void onLost(const std::string& type);

    bool fReady_ = false;  // the server has accepted the connection
};

inline Ref<ServerRequestQueue> makeCacheQueue() { return runtime::make<ServerRequestQueue>(ClientSocket::kTypeInfo); }

}  // namespace zantalia
