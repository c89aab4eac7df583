/*
 * Turns the caches' questions into messages on the shared info connection and keeps track of
 * whether that connection can be used. The first accepted connection creates the one handler and
 * readies the player, system and friend caches. instance() also looks for a new socket whenever
 * the present one is absent or not connected. Nothing goes out through sendMessage until the
 * accepted-connection message has set fReady_; a question refused before that returns false to
 * whoever asked. Replies take the opposite way, through receivedMessage to the caches.
 */
#include "client/model/MessageHandlerCaches.h"

#include <stdexcept>

#include "client/boot/Interface.h"
#include "client/core/PlayerReset.h"
#include "client/model/CacheFriends.h"
#include "client/model/CacheReplies.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/CrewRanks.h"
#include "client/model/FriendMessages.h"
#include "client/model/Kcart.h"
#include "client/model/Pcache.h"
#include "client/model/Tradeoffer.h"
#include "client/protocol/InfoMessageHandler.h"
#include "client/protocol/MsgSource.h"
#include "client/protocol/PlainMessages.h"

namespace zantalia {

namespace {

// The handler and the id of the player it was made for: instance() sets both together, destroy()
// clears both.
struct CachesHandler {
    Ref<MessageHandlerCaches> handler;
    int useridMe = 0;
};

// Made on the first call, so static initialisers may use it in whatever order they run, and never
// deleted, so it outlasts static destructors.
CachesHandler& cachesHandler() {
    static auto& state = *new CachesHandler;
    return state;
}

const PlayerReset::Entry kForgetCachesHandler(&MessageHandlerCaches::destroy);

// With the first accepted connection of a player.
void startCaches() {
    MessageHandlerCaches::instance();
    Pcache::ensureInit();
    CacheSystemInfo::ensureInit();
    CacheFriends::ensureInit();
}
// The comma expression makes the registration run during static initialisation and then yields
// true; the constant just gives that call a place.
const bool kStarted = (InfoMessageHandler::addAcceptedStep(&startCaches), true);

}  // namespace

MessageHandlerCaches::MessageHandlerCaches() {}

MessageHandlerCaches& MessageHandlerCaches::instance() {
    CachesHandler& state = cachesHandler();
    if (!state.handler) {
        state.handler = runtime::make<MessageHandlerCaches>();
        state.useridMe = Interface::userID();
        ClientSocket::addLostListener({state.handler, &MessageHandlerCaches::onLost});
    }
    // This local Ref holds the object through attach(), whatever the calls made from there do to
    // state.handler.
    const Ref<MessageHandlerCaches> handler = state.handler;
    if (!handler->getSocket() || !handler->getSocket()->isConnected()) handler->attach();
    return *handler;
}

// Not yet possible while there is no shared connection.
void MessageHandlerCaches::attach() {
    // With no socket to clone, the handler keeps what it has, and the next instance() call tries
    // again because its connection test still fails.
    if (Ref<ClientSocket> socket = ClientSocket::cloneInfoSocket(*this)) setSocket(socket);
    // The flag may already be set: when the accepted message arrives while no socket is attached,
    // receivedMessage sets fReady_ but tells no queue. This call makes up for that.
    if (fReady_) ServerRequestQueue::connected(ClientSocket::kTypeInfo);
}

void MessageHandlerCaches::giveUp() { ServerRequestQueue::givenUp(ClientSocket::kTypeInfo); }

// Waiting callers are told first, while the handler still exists. It is then taken out of the
// shared state before it is closed, so instance() can no longer hand out the closing object.
// Without a handler just the callers are told and the id is cleared.
void MessageHandlerCaches::destroy() {
    giveUp();
    CachesHandler& state = cachesHandler();
    state.useridMe = 0;
    if (const Ref<MessageHandlerCaches> handler = std::exchange(state.handler, nullptr)) handler->close();
}

int MessageHandlerCaches::useridMe() { return cachesHandler().useridMe; }

void MessageHandlerCaches::close() {
    MessageHandler::close();
    fReady_ = false;
}

// Losses of other connection types are ignored. After a loss of the info connection, requests
// return false again until the server accepts a new one.
void MessageHandlerCaches::onLost(const std::string& type) {
    if (type == ClientSocket::kTypeInfo) fReady_ = false;
}

bool MessageHandlerCaches::receivedMessage(Message& message) {
    if (message.getTag() != MsgTag::kTagMessageAcceptedConnection) return handOnToCaches(message);
    // Must be set before the queues are told: what they send in answer passes through sendMessage,
    // which refuses while the flag is false.
    fReady_ = true;
    if (getSocket()) ServerRequestQueue::connected(ClientSocket::kTypeInfo);
    return false;
}

// Before the server has accepted the connection, requests wait in their queues.
bool MessageHandlerCaches::sendMessage(Message& message) { return fReady_ && MessageHandler::sendMessage(message); }

// Marks the question with the caches' source and passes on whether it could be sent. Questions
// without content, such as requestBlocks, use the default empty record. Requests that return
// nothing go through keep instead, so their callers learn no result.
template <class Record>
bool MessageHandlerCaches::askForCache(MsgTag kind, const Record& record) {
    const Ref<Message> question = messageWith(kind, record);
    question->addInteger(Tag::kTagSource, MsgSource::kSourceCaches);
    return sendMessage(*question);
}

// --- items ---

bool MessageHandlerCaches::requestItemInfo(const std::vector<int>& rgitemid) {
    ItemsWish wish{.which = 2};
    for (int itemid : rgitemid) {
        // One bad id refuses the whole list: {5, 0, 7} throws before anything is sent, so 5 is not
        // asked for either.
        if (itemid == 0) throw std::invalid_argument("Invalid item request");
        wish.items.push_back({itemid});
    }
    return askForCache(MsgTag::kTagMessageItemInfo, wish);
}

bool MessageHandlerCaches::requestMarketPrices(const std::vector<int>& rgitemid) {
    PriceQuestion wish;
    for (int itemid : rgitemid) wish.items.push_back({itemid});
    return askForCache(MsgTag::kTagMessageMarketPrices, wish);
}

// The kind of inventory is not sent itself; it just decides between the furniture message and the
// inventory message, which asks for "all".
bool MessageHandlerCaches::requestInventory(Kinventory kinventory, bool fRequestMarketPrices, int userid) {
    const bool fRoom = fFurniture(kinventory);
    return askForCache(
        fRoom ? MsgTag::kTagMessageFurniture : MsgTag::kTagMessageInventory,
        BelongingsQuestion{.userid = userid, .which = fRoom ? "" : "all", .fMarketPrices = fRequestMarketPrices});
}

// Uses send instead of askForCache because the source varies with whether a notification is
// expected. The acting player is the id held by Pcache, which is 0 until Pcache::ensureInit has
// run.
bool MessageHandlerCaches::useItem(int itemid, int rank, bool fExpectItemNotification) {
    constexpr int kUse = 1;
    return send(MsgTag::kTagMessageUseItem, UseThings{kUse, Pcache::useridMe(), {{itemid, rank}}},
                fExpectItemNotification ? MsgSource::kSourceCaches : MsgSource::kSourceCachesSpecial);
}

// --- players and friends ---

bool MessageHandlerCaches::requestPlayerDetails(int userid, bool forceDatabaseRead) {
    // The player's own details have a message of their own that carries neither an id nor
    // forceDatabaseRead.
    if (userid == useridMe()) return askForCache(MsgTag::kTagMessageMyDetails);
    return askForCache(MsgTag::kTagMessageCharacterDetail, CharacterDetail{userid, forceDatabaseRead});
}

void MessageHandlerCaches::requestGemUpdate() { keep(MsgTag::kTagMessageNotifyServer, NotifyServer{.fGems = true}); }

void MessageHandlerCaches::sendUIFlags(std::uint32_t uiflag) {
    keep(MsgTag::kTagMessageSetProperty, SetProperty{.uiVisible = uiflag});
}

bool MessageHandlerCaches::requestSystemInfo() { return askForCache(MsgTag::kTagMessageGetSystemInfo); }

bool MessageHandlerCaches::requestFriendOrMembers(int userid, bool fCrew, bool fCountOnly) {
    return askForCache(
        fCrew ? MsgTag::kTagMessageCrewMembers : MsgTag::kTagMessageFriends, FriendsWish{userid, fCountOnly});
}

void MessageHandlerCaches::requestDropFriend(int userid) { keep(MsgTag::kTagMessageDropFriend, DropFriend{userid}); }

bool MessageHandlerCaches::requestRelationship(int useridAsking, int useridAskingAbout) {
    return askForCache(MsgTag::kTagMessageRelationship, Relationship{useridAsking, useridAskingAbout});
}

bool MessageHandlerCaches::requestBlocks() { return askForCache(MsgTag::kTagMessageGetBlocks); }

void MessageHandlerCaches::sendBlock(int userid, bool fBlock) {
    keep(MsgTag::kTagMessageBlockRequest, UserStatus{userid, fBlock});
}

// --- crews ---

bool MessageHandlerCaches::requestRanks(int crewID, int action) {
    return askForCache(MsgTag::kTagMessageCrewRanks, CrewRanksMessage{.action = action, .crew = crewID});
}

// Shares its message kind with requestRanks and differs by the action number; it sends the list of
// ranks from cr, not a single change.
bool MessageHandlerCaches::setRank(const CrewRanks& cr) {
    constexpr int kSaveTable = 2;
    return askForCache(
        MsgTag::kTagMessageCrewRanks, CrewRanksMessage{.action = kSaveTable, .crew = cr.crewID, .ranks = cr.list()});
}

bool MessageHandlerCaches::boot(int userid) {
    return askForCache(MsgTag::kTagMessageBootCrewMember, AboutUser{userid});
}

bool MessageHandlerCaches::requestChangeCrewRank(int rank, int uid) {
    // The record is filled by field name because this method takes the rank first and the user
    // second.
    return askForCache(MsgTag::kTagMessageCrewChangeRank, CrewChangeRank{.userid = uid, .rank = rank});
}

// --- carts ---

bool MessageHandlerCaches::requestCart(const Kcart& kcart, int userid) {
    if (kcart == Kcart::Marketplace) {
        return askForCache(MsgTag::kTagMessageMarketplaceItemsForPlayer, AboutUser{userid});
    }
    return askForCache(MsgTag::kTagMessageGetShoppingCart, CartWish{kcart.value(), userid});
}

// Setting and adding send the same list and differ in the message kind alone. Each entry pairs an
// item id with its position_, so positions must be right before the call.
bool MessageHandlerCaches::requestAddOrSetCartItems(const Kcart& kcart, const Item::List& rgitem, bool fSet) {
    CartItems wish{kcart.value()};
    for (const Ref<Item>& item : rgitem) wish.items.push_back({item->getItemID(), item->position_});
    return askForCache(fSet ? MsgTag::kTagMessageSetShoppingCart : MsgTag::kTagMessageAddShoppingCart, wish);
}

void MessageHandlerCaches::requestClearCart(const Kcart& kcart) {
    keep(MsgTag::kTagMessageRemoveShoppingCart, RemoveShoppingCart{.type = kcart.value(), .fTotal = true});
}

// Names the entry by its cart id, not by the item's id.
void MessageHandlerCaches::requestRemoveCartItem(const Kcart& kcart, Long cartid) {
    keep(MsgTag::kTagMessageRemoveShoppingCart, RemoveShoppingCart{.type = kcart.value(), .entries = {{cartid}}});
}

// --- trades ---

bool MessageHandlerCaches::sendMakeTradeOffer(const Tradeoffer& tradeoffer) {
    return askForCache(MsgTag::kTagMessageOfferTrade, tradeoffer.createOfferTradeMessage());
}

bool MessageHandlerCaches::requestTradeOffers() { return askForCache(MsgTag::kTagMessageGetTradeOffers); }

bool MessageHandlerCaches::sendAcceptTradeOffer(const Tradeoffer& tradeoffer, bool fAccept) {
    return askForCache(MsgTag::kTagMessageTradeItems, tradeoffer.createAcceptTradeOfferMessage(fAccept));
}

bool MessageHandlerCaches::sendVerifyTradeOffer(const Tradeoffer& tradeoffer) {
    return askForCache(MsgTag::kTagMessageVerifyOffer, VerifyOffer{tradeoffer.useridSelling, tradeoffer.offerid});
}

}  // namespace zantalia
