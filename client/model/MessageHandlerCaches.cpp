#include "client/model/MessageHandlerCaches.h"

#include <stdexcept>

#include "client/boot/Interface.h"
#include "client/core/PlayerReset.h"
#include "client/model/CacheFriends.h"
#include "client/model/CacheReplies.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/CrewRanks.h"
#include "client/model/Kcart.h"
#include "client/model/Pcache.h"
#include "client/model/Tradeoffer.h"
#include "client/protocol/InfoMessageHandler.h"
#include "client/protocol/MsgSource.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

namespace {

struct CachesHandler {
    Ref<MessageHandlerCaches> handler;
    int useridMe = 0;
};

CachesHandler& cachesHandler() {
    static auto& state = *new CachesHandler;
    return state;
}

// A question whose answer is for the caches.
Ref<Message> cacheQuestion(MsgTag kind) {
    Ref<Message> message = Message::makeMessage(kind);
    message->addInteger(Tag::kTagSource, MsgSource::kSourceCaches);
    return message;
}

const PlayerReset::Entry kForgetCachesHandler(&MessageHandlerCaches::destroy);

// With the first accepted connection of a player.
void startCaches() {
    MessageHandlerCaches::instance();
    Pcache::ensureInit();
    CacheSystemInfo::ensureInit();
    CacheFriends::ensureInit();
}
const bool kStarted = (InfoMessageHandler::addAcceptedStep(&startCaches), true);

}  // namespace

MessageHandlerCaches::MessageHandlerCaches() {
    m_type = ClientSocket::kTypeInfo;
}

MessageHandlerCaches& MessageHandlerCaches::instance() {
    CachesHandler& state = cachesHandler();
    if (!state.handler) {
        state.handler = runtime::make<MessageHandlerCaches>();
        state.useridMe = Interface::userID();
        ClientSocket::addLostListener({state.handler, &MessageHandlerCaches::onLost});
    }
    const Ref<MessageHandlerCaches> handler = state.handler;
    if (!handler->getSocket() || !handler->getSocket()->isConnected()) handler->attach();
    return *handler;
}

// Not yet possible while there is no shared connection.
void MessageHandlerCaches::attach() {
    if (Ref<ClientSocket> socket = ClientSocket::cloneInfoSocket(*this)) setSocket(socket);
    if (fReady_) ServerRequestQueue::connected(ClientSocket::kTypeInfo);
}

void MessageHandlerCaches::giveUp() {
    ServerRequestQueue::givenUp(ClientSocket::kTypeInfo);
}

void MessageHandlerCaches::destroy() {
    giveUp();
    CachesHandler& state = cachesHandler();
    state.useridMe = 0;
    if (const Ref<MessageHandlerCaches> handler = std::exchange(state.handler, nullptr)) handler->close();
}

int MessageHandlerCaches::useridMe() {
    return cachesHandler().useridMe;
}

void MessageHandlerCaches::close() {
    if (getSocket()) getSocket()->quit();
    fReady_ = false;
}

void MessageHandlerCaches::onLost(const std::string& type) {
    if (type == ClientSocket::kTypeInfo) fReady_ = false;
}

bool MessageHandlerCaches::receivedMessage(Message& message) {
    if (message.getTag() != MsgTag::kTagMessageAcceptedConnection) return handOnToCaches(message);
    fReady_ = true;
    if (getSocket()) ServerRequestQueue::connected(ClientSocket::kTypeInfo);
    return false;
}

// Before the server has accepted the connection, requests wait in their queues.
bool MessageHandlerCaches::sendMessage(Message& message) {
    return fReady_ && MessageHandler::sendMessage(message);
}

bool MessageHandlerCaches::requestItemInfo(const std::vector<int>& rgitemid) {
    Ref<Message> message = cacheQuestion(MsgTag::kTagMessageItemInfo);
    message->addInteger(Tag::kTagFields, 2);
    for (int itemid : rgitemid) {
        if (itemid == 0) throw std::invalid_argument("Invalid item request");
        message->createChild(Tag::kTagItems).addInteger(Tag::kTagID, itemid);
    }
    return sendMessage(*message);
}

bool MessageHandlerCaches::requestMarketPrices(const std::vector<int>& rgitemid) {
    Ref<Message> message = cacheQuestion(MsgTag::kTagMessageMarketPrices);
    for (int itemid : rgitemid) message->createChild(Tag::kDBItems).addInteger(Tag::kTagItem, itemid);
    return sendMessage(*message);
}

bool MessageHandlerCaches::requestPlayerDetails(int userid, bool forceDatabaseRead) {
    if (userid == useridMe()) return sendMessage(*cacheQuestion(MsgTag::kTagMessageMyDetails));
    return send(MsgTag::kTagMessageCharacterDetail,
                CharacterDetail(MsgSource::kSourceCaches, userid, forceDatabaseRead));
}

bool MessageHandlerCaches::requestGemUpdate() {
    Ref<Message> message = createMessage(MsgTag::kTagMessageNotifyServer);
    message->addBoolean(Tag::kDBGems, true);
    return sendMessage(*message);
}

bool MessageHandlerCaches::requestRanks(int crewID, int action) {
    Ref<Message> message = cacheQuestion(MsgTag::kTagMessageCrewRanks);
    message->addInteger(Tag::kTagAction, action);
    if (crewID != -1) message->addInteger(Tag::kTagUser, crewID);
    return sendMessage(*message);
}

bool MessageHandlerCaches::setRank(const CrewRanks& cr) {
    constexpr int kSaveTable = 2;
    Ref<Message> message = cacheQuestion(MsgTag::kTagMessageCrewRanks);
    message->addInteger(Tag::kTagAction, kSaveTable);
    message->addInteger(Tag::kTagUser, cr.crewID);
    cr.buildMessage(*message);
    return sendMessage(*message);
}

bool MessageHandlerCaches::boot(int userID) {
    return send(MsgTag::kTagMessageBootCrewMember, AboutUser(userID));
}

bool MessageHandlerCaches::requestChangeCrewRank(int rank, int uid) {
    return send(MsgTag::kTagMessageCrewChangeRank, CrewChangeRank(MsgSource::kSourceCaches, uid, rank));
}

bool MessageHandlerCaches::requestSystemInfo() {
    return sendMessage(*cacheQuestion(MsgTag::kTagMessageGetSystemInfo));
}

bool MessageHandlerCaches::requestFriendOrMembers(int userid, bool fCrew, bool fCountOnly) {
    Ref<Message> message = cacheQuestion(fCrew ? MsgTag::kTagMessageCrewMembers : MsgTag::kTagMessageFriends);
    message->addInteger(Tag::kTagUser, userid);
    if (fCountOnly) message->addBoolean(Tag::kTagTotal, true);
    return sendMessage(*message);
}

bool MessageHandlerCaches::requestDropFriend(int userid) {
    return send(MsgTag::kTagMessageDropFriend, DropFriend(userid));
}

bool MessageHandlerCaches::requestRelationship(int useridAsking, int useridAskingAbout) {
    return send(MsgTag::kTagMessageRelationship,
                Relationship(MsgSource::kSourceCaches, useridAsking, useridAskingAbout));
}

bool MessageHandlerCaches::requestBlocks() {
    return sendMessage(*createMessage(MsgTag::kTagMessageGetBlocks));
}

bool MessageHandlerCaches::sendBlock(int userid, bool fBlock) {
    return send(MsgTag::kTagMessageBlockRequest, UserStatus(userid, fBlock));
}

bool MessageHandlerCaches::requestCart(const Kcart& kcart, int userid) {
    const bool fMarket = kcart == Kcart::Marketplace;
    Ref<Message> message =
        cacheQuestion(fMarket ? MsgTag::kTagMessageMarketplaceItemsForPlayer : MsgTag::kTagMessageGetShoppingCart);
    if (!fMarket) message->addInteger(Tag::kTagType, kcart.value());
    message->addInteger(Tag::kTagUser, userid);
    return sendMessage(*message);
}

bool MessageHandlerCaches::requestAddOrSetCartItems(const Kcart& kcart, const Item::List& rgitem, bool fSet) {
    Ref<Message> message =
        createMessage(fSet ? MsgTag::kTagMessageSetShoppingCart : MsgTag::kTagMessageAddShoppingCart);
    message->addInteger(Tag::kTagType, kcart.value());
    for (const Ref<Item>& item : rgitem) {
        MessageBody& child = message->createChild(Tag::kTagItem);
        child.addInteger(Tag::kTagID, item->getItemID());
        child.addInteger(Tag::kDBPosition, item->m_position);
    }
    return sendMessage(*message);
}

bool MessageHandlerCaches::requestClearCart(const Kcart& kcart) {
    return send(MsgTag::kTagMessageRemoveShoppingCart, RemoveShoppingCart(kcart.value(), true));
}

bool MessageHandlerCaches::requestRemoveCartItem(const Kcart& kcart, Long cartid) {
    Ref<Message> message = createMessage(MsgTag::kTagMessageRemoveShoppingCart);
    message->addInteger(Tag::kTagType, kcart.value());
    message->addBoolean(Tag::kTagTotal, false);
    message->createChild(Tag::kTagItem).addLong(Tag::kTagID, cartid);
    return sendMessage(*message);
}

bool MessageHandlerCaches::sendUIFlags(std::uint32_t uiflag) {
    return send(MsgTag::kTagMessageSetProperty, SetProperty{.uiVisible = uiflag});
}

bool MessageHandlerCaches::requestInventory(Kinventory kinventory, bool fRequestMarketPrices, int userid) {
    const bool fRoom = fFurniture(kinventory);
    Ref<Message> message = cacheQuestion(fRoom ? MsgTag::kTagMessageFurniture : MsgTag::kTagMessageInventory);
    message->addInteger(Tag::kTagUser, userid);
    if (!fRoom) message->addString(Tag::kTagFields, "all");
    message->addBoolean(Tag::kDBMarketPrices, fRequestMarketPrices);
    return sendMessage(*message);
}

bool MessageHandlerCaches::sendMakeTradeOffer(const Tradeoffer& tradeoffer) {
    Ref<Message> message = tradeoffer.createOfferTradeMessage();
    message->addInteger(Tag::kTagSource, MsgSource::kSourceCaches);
    return sendMessage(*message);
}

bool MessageHandlerCaches::requestTradeOffers() {
    return sendMessage(*cacheQuestion(MsgTag::kTagMessageGetTradeOffers));
}

bool MessageHandlerCaches::sendAcceptTradeOffer(const Tradeoffer& tradeoffer, bool fAccept) {
    Ref<Message> message = tradeoffer.createAcceptTradeOfferMessage(fAccept);
    message->addInteger(Tag::kTagSource, MsgSource::kSourceCaches);
    return sendMessage(*message);
}

bool MessageHandlerCaches::sendVerifyTradeOffer(const Tradeoffer& tradeoffer) {
    return send(MsgTag::kTagMessageVerifyOffer, VerifyOffer(tradeoffer.useridSelling, tradeoffer.offerid));
}

bool MessageHandlerCaches::useItem(int itemid, int rank, bool fExpectItemNotification) {
    constexpr int kUse = 1;
    Ref<Message> message =
        createMessage(MsgTag::kTagMessageUseItem,
                      fExpectItemNotification ? MsgSource::kSourceCaches : MsgSource::kSourceCachesSpecial);
    message->addInteger(Tag::kTagAction, kUse);
    message->addInteger(Tag::kTagUser, Pcache::useridMe());
    MessageBody& child = message->createChild(Tag::kDBItems);
    child.addInteger(Tag::kDBItemID, itemid);
    child.addInteger(Tag::kDBRank, rank);
    return sendMessage(*message);
}

}  // namespace zantalia
