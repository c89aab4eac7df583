#include "client/model/CacheReplies.h"

#include "client/model/CacheAuctions.h"
#include "client/model/CacheCart.h"
#include "client/model/CacheFriends.h"
#include "client/model/CacheInventory.h"
#include "client/model/CacheSystemInfo.h"
#include "client/model/CrewRanks.h"
#include "client/model/ItemEvents.h"
#include "client/model/Mcache.h"
#include "client/model/MessageHandlerCaches.h"
#include "client/model/Pcache.h"
#include "client/model/SMessengerItemTrading.h"
#include "client/protocol/MsgSource.h"

namespace zantalia {

namespace {

// Whatever the children are called.
Item::List readItems(const MessageBody& body) {
    Item::List items;
    for (const MessageBody* child : body.children()) {
        items.push_back(runtime::make<Item>(readRecord<ItemRecord>(*child)));
    }
    return items;
}

void readItemInfo(const MessageBody& body) {
    EventReceivedItemInfo event(readItems(body), MsgSource::kSourceCaches);
    Mcache::onReceivedItemInfo(event);
    MessageHandlerCaches::instance().dispatchEvent(event);
}

void readMarketPrices(const MessageBody& body) {
    Mcache::receivedMarketPrices(readRecord<Belongings>(body).prices);
}

void readPlayer(const MessageBody& body) {
    const int userid = body.getInteger(Tag::kTagUser);
    auto player = runtime::make<Player>(userid, "invalid" + std::to_string(userid));
    if (const MessageBody* details = body.getChild(0)) player->readFromMessage(*details);
    EventReceivedPlayerInfo event({player}, userid == MessageHandlerCaches::useridMe(), MsgSource::kSourceCaches);
    Pcache::onReceivedPlayerInfo(event);
    MessageHandlerCaches::instance().dispatchEvent(event);
}

void readCrewRanks(const MessageBody& body) {
    constexpr int kAllRanks = 1, kSaved = 2;
    const int action = body.getInteger(Tag::kTagAction);
    if (action == kSaved) return CacheCrewRanks::onSetRank(body.getInteger(Tag::kTagStatus) == 0);
    const Ref<CrewRanks> ranks = CrewRanks::parseCrewRanks(body);
    if (action == kAllRanks) return CacheCrewRanks::receivedCrewRanks(ranks);
    CacheCrewRanks::receivedUserRankAndCrew(ranks, ranks->singleRank, ranks->crewID);
}

void readFriends(const MessageBody& body, bool fCrew) {
    const MessageBody* list = fCrew ? body.getChildByTag(Tag::kDBCrew) : &body;
    Friend::List friends;
    for (int i = 0; list && i < list->getNumberChildren(); ++i) {
        friends.push_back(runtime::make<Friend>());
        friends.back()->readFromMessage(*list->getChild(i), fCrew);
    }
    CacheFriends::onReceivedFriends(body.getInteger(Tag::kTagUser), std::move(friends),
                                    body.getInteger(Tag::kTagTotal));
}

void readRelationship(const MessageBody& body) {
    Relation relation;
    for (const MessageBody* child : body.children()) {
        if (child->getTag() == Tag::kDBFriends) relation.krelation = &Krelation::Friend;
        if (child->getTag() != Tag::kDBFriendRequest) continue;
        relation.krelation =
            child->viewString(Tag::kDBStatus) == "x" ? &Krelation::RequestedFriendDenied : &Krelation::RequestedFriend;
    }
    CacheFriends::onReceivedRelationship(relation);
}

std::vector<int> readUserids(const MessageBody* list, Tag tag) {
    std::vector<int> ids;
    for (int i = 0; list && i < list->getNumberChildren(); ++i) ids.push_back(list->getChild(i)->getInteger(tag));
    return ids;
}

void readBlocks(const MessageBody& body) {
    CacheFriends::onReceivedBlocks(readUserids(body.getChildByTag(Tag::kTagBlocking), Tag::kDBBlockedID),
                                   readUserids(body.getChildByTag(Tag::kTagBlocked), Tag::kDBUserId));
}

// As the player sorted it, or the newest first.
void readCart(const MessageBody& body, const Kcart& kcart) {
    Item::List items = readItems(body);
    const bool fSorted =
        std::any_of(items.begin(), items.end(), [](const Ref<Item>& one) { return one->m_position != 0; });
    std::stable_sort(items.begin(), items.end(), [&](const Ref<Item>& a, const Ref<Item>& b) {
        return fSorted ? a->m_position < b->m_position : a->m_CartID > b->m_CartID;
    });
    CacheCart::receivedCart(kcart, body.getInteger(Tag::kTagUser), std::move(items), body.getKserror());
}

void readInventory(const MessageBody& body) {
    auto owned = readRecord<Belongings>(body);
    std::map<int, Marketstat> prices;
    for (const MarketPrice& price : owned.prices) prices[price.itemid] = price.stat;
    Item::List items;
    for (ItemRecord& record : owned.items) {
        record.m_StartSaleDate = record.m_EndSaleDate = std::nullopt;  // what is owned is not on sale
        if (record.m_WearLevel > 0) record.m_MinimumLevel = record.m_WearLevel;
        const auto price = prices.find(record.m_ItemID);
        items.push_back(runtime::make<Item>(std::move(record)));
        if (price != prices.end()) items.back()->marketstat = price->second;
    }
    CacheInventory::onReceivedInventory(items, owned.invcap);
}

void readUseItem(const MessageBody& body, int source) {
    // After a success comes the notification of what the player got.
    const bool fAnswer = source == MsgSource::kSourceCachesSpecial ||
                         (source == MsgSource::kSourceCaches && !body.getKserror().fSuccess());
    if (fAnswer) Mcache::onReceivedItemNotificationOrUseItem(body);
}

// Replies to what the caches asked.
bool handOnReply(Message& message) {
    const MessageBody& body = message.getBody();
    switch (message.getTag()) {
        case MsgTag::kTagMessageItemInfo:
            return readItemInfo(body), true;
        case MsgTag::kTagMessageMarketPrices:
            return readMarketPrices(body), true;
        case MsgTag::kTagMessageMyDetails:
        case MsgTag::kTagMessageCharacterDetail:
            return readPlayer(body), true;
        case MsgTag::kTagMessageGetSystemInfo:
            return CacheSystemInfo::receivedSystemInfo(SystemInfo::parseSystemInfo(body)), true;
        case MsgTag::kTagMessageCrewRanks:
            return readCrewRanks(body), true;
        case MsgTag::kTagMessageFriends:
            return readFriends(body, false), true;
        case MsgTag::kTagMessageCrewMembers:
            return readFriends(body, true), true;
        case MsgTag::kTagMessageRelationship:
            return readRelationship(body), true;
        case MsgTag::kTagMessageGetShoppingCart:
            return readCart(body, Kcart::fromValue(body.getInteger(Tag::kTagType))), true;
        case MsgTag::kTagMessageMarketplaceItemsForPlayer:
            return readCart(body, Kcart::Marketplace), true;
        case MsgTag::kTagMessageFurniture:
        case MsgTag::kTagMessageInventory:
            return readInventory(body), true;
        default:
            return false;
    }
}

// News, and replies that only the caches ask for.
bool handOnAny(Message& message, int source) {
    const MessageBody& body = message.getBody();
    switch (message.getTag()) {
        case MsgTag::kTagMessageCrewChangeRank:
            return CacheCrewRanks::handleRankSet(body.getKserror()), true;
        case MsgTag::kTagMessageBootCrewMember:
            return CacheCrewRanks::onBoot(body.getKserror(), body.getInteger(Tag::kTagUser)), true;
        case MsgTag::kTagMessageGetBlocks:
            return readBlocks(body), true;
        case MsgTag::kTagMessageBlocked:
            return CacheFriends::onReceivedBlock(body.getInteger(Tag::kTagUser), body.getBoolean(Tag::kTagStatus)),
                   true;
        case MsgTag::kTagMessageAddShoppingCart:
        case MsgTag::kTagMessageSetShoppingCart:
            return CacheCart::receivedAddCartItems(Kcart::fromValue(body.getInteger(Tag::kTagType)), body.getKserror()),
                   true;
        case MsgTag::kTagMessageOfferTrade:
            return SMessengerItemTrading::receiveMakeTradeOffer(body), true;
        case MsgTag::kTagMessageVerifyOffer:
            return SMessengerItemTrading::receiveVerifyTradeOffer(body), true;
        case MsgTag::kTagMessageGetTradeOffers:
            return SMessengerItemTrading::receiveTradeOffers(body), true;
        case MsgTag::kTagMessageTradeItems:
            return SMessengerItemTrading::receiveAcceptTradeOffer(body), true;
        case MsgTag::kTagMessageGetAuctions:  // typed requests read their own replies
            if (source != MsgSource::kSourceSreqInfo) CacheAuctions::updateAuctionsFromMessage(body);
            return true;
        case MsgTag::kTagMessageGetPlayersBids:
            if (source != MsgSource::kSourceSreqInfo) CacheAuctions::updateAuctionBids(body);
            return true;
        case MsgTag::kTagMessageItemNotification:
            if (source != MsgSource::kSourceCaches) return false;
            return Mcache::onReceivedItemNotificationOrUseItem(body, &Kserror::Success), true;
        case MsgTag::kTagMessageUseItem:
            return readUseItem(body, source), false;
        default:
            return false;
    }
}

}  // namespace

bool handOnToCaches(Message& message) {
    const int source = message.getInteger(Tag::kTagSource);
    if (source == MsgSource::kSourceCaches && handOnReply(message)) return true;
    return handOnAny(message, source);
}

}  // namespace zantalia
