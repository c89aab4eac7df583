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

Item::List itemsOf(std::vector<ItemRecord> records) {
    Item::List items;
    for (ItemRecord& record : records) items.push_back(runtime::make<Item>(std::move(record)));
    return items;
}

void readItemInfo(const ItemInfoReply& news) {
    EventReceivedItemInfo event(itemsOf(news.items), MsgSource::kSourceCaches);
    Mcache::onReceivedItemInfo(event);
    MessageHandlerCaches::instance().dispatchEvent(event);
}

void readMarketPrices(const Belongings& news) { Mcache::receivedMarketPrices(news.prices); }

void readPlayer(const MessageBody& body) {
    const int userid = readRecord<AboutUser>(body).userid;
    auto player = runtime::make<Player>(userid, "invalid" + std::to_string(userid));
    if (const MessageBody* details = body.getChild(0)) player->readFromMessage(*details);
    EventReceivedPlayerInfo event({player}, userid == MessageHandlerCaches::useridMe(), MsgSource::kSourceCaches);
    Pcache::onReceivedPlayerInfo(event);
    MessageHandlerCaches::instance().dispatchEvent(event);
}

void readCrewRanks(const CrewRanksMessage& news) {
    constexpr int kAllRanks = 1, kSaved = 2;
    if (news.action == kSaved) return CacheCrewRanks::onSetRank(news.kserror.value_or(Kserror::Success).fSuccess());
    const auto ranks = runtime::make<CrewRanks>(news.crew, news.ranks);
    if (news.action == kAllRanks) return CacheCrewRanks::receivedCrewRanks(ranks);
    CacheCrewRanks::receivedUserRankAndCrew(ranks, ranks->singleRank, ranks->crewID);
}

void readFriends(const FriendList& news) {
    CacheFriends::onReceivedFriends(news.userid, Friend::listOf(news.friends), news.total);
}
void readMembers(const CrewMembers& news) {
    CacheFriends::onReceivedFriends(news.userid, Friend::listOf(news.crew.members), news.total);
}

void readRelationship(const RelationshipReply& news) {
    Relation relation;
    if (!news.friends.empty()) relation.krelation = &Krelation::Friend;
    for (const FriendPair& request : news.requests) {
        relation.krelation =
            request.status == kRefusedFriend ? &Krelation::RequestedFriendDenied : &Krelation::RequestedFriend;
    }
    CacheFriends::onReceivedRelationship(relation);
}

void readBlocks(const BlocksReply& news) {
    std::vector<int> mine, others;
    for (const BlockPair& one : news.mine.list) mine.push_back(one.blockedid);
    for (const BlockPair& one : news.others.list) others.push_back(one.userid);
    CacheFriends::onReceivedBlocks(std::move(mine), std::move(others));
}

// As the player sorted it. What has come since lies in front, the newest first.
void readCart(const CartReply& news, const Kcart& kcart) {
    Item::List items = itemsOf(news.items);
    std::ranges::stable_sort(items, [](const Ref<Item>& a, const Ref<Item>& b) {
        return std::pair(a->position_, b->cartID_) < std::pair(b->position_, a->cartID_);
    });
    CacheCart::receivedCart(kcart, news.userid, std::move(items), news.kserror);
}
void readOwnCart(const CartReply& news) { readCart(news, Kcart::fromValue(news.type)); }
void readMarketCart(const CartReply& news) { readCart(news, Kcart::Marketplace); }
void readCartChange(const CartReply& news) {
    CacheCart::receivedAddCartItems(Kcart::fromValue(news.type), news.kserror);
}

void readInventory(const Belongings& owned) {
    std::map<int, Marketstat> prices;
    for (const MarketPrice& price : owned.prices) prices[price.itemid] = price.stat;
    Item::List items;
    for (ItemRecord record : owned.items) {
        record.startSaleDate_ = record.endSaleDate_ = std::nullopt;  // what is owned is not on sale
        const auto price = prices.find(record.itemID_);
        items.push_back(runtime::make<Item>(std::move(record)));
        if (price != prices.end()) items.back()->marketstat = price->second;
    }
    CacheInventory::onReceivedInventory(items, owned.invcap);
}

using Reader = std::function<void(const MessageBody&)>;
template <class Record>
Reader with(void (*read)(const Record&)) {
    return [read](const MessageBody& body) { read(readRecord<Record>(body)); };
}

// Replies to what the caches asked.
const Reader* readerOfReply(MsgTag kind) {
    static const std::map<MsgTag, Reader> readers = {
        {MsgTag::kTagMessageItemInfo, with(&readItemInfo)},
        {MsgTag::kTagMessageMarketPrices, with(&readMarketPrices)},
        {MsgTag::kTagMessageMyDetails, &readPlayer},
        {MsgTag::kTagMessageCharacterDetail, &readPlayer},
        {MsgTag::kTagMessageGetSystemInfo, with(&CacheSystemInfo::receivedSystemInfo)},
        {MsgTag::kTagMessageCrewRanks, with(&readCrewRanks)},
        {MsgTag::kTagMessageFriends, with(&readFriends)},
        {MsgTag::kTagMessageCrewMembers, with(&readMembers)},
        {MsgTag::kTagMessageRelationship, with(&readRelationship)},
        {MsgTag::kTagMessageGetShoppingCart, with(&readOwnCart)},
        {MsgTag::kTagMessageMarketplaceItemsForPlayer, with(&readMarketCart)},
        {MsgTag::kTagMessageFurniture, with(&readInventory)},
        {MsgTag::kTagMessageInventory, with(&readInventory)},
    };
    const auto found = readers.find(kind);
    return found == readers.end() ? nullptr : &found->second;
}

// News, and replies that only the caches ask for.
const Reader* readerOfNews(MsgTag kind) {
    static const std::map<MsgTag, Reader> readers = {
        {MsgTag::kTagMessageCrewChangeRank, with(&CacheCrewRanks::handleRankSet)},
        {MsgTag::kTagMessageBootCrewMember, with(&CacheCrewRanks::onBoot)},
        {MsgTag::kTagMessageGetBlocks, with(&readBlocks)},
        {MsgTag::kTagMessageBlocked, with(&CacheFriends::onReceivedBlock)},
        {MsgTag::kTagMessageAddShoppingCart, with(&readCartChange)},
        {MsgTag::kTagMessageSetShoppingCart, with(&readCartChange)},
        {MsgTag::kTagMessageOfferTrade, with(&SMessengerItemTrading::receiveMakeTradeOffer)},
        {MsgTag::kTagMessageVerifyOffer, with(&SMessengerItemTrading::receiveVerifyTradeOffer)},
        {MsgTag::kTagMessageGetTradeOffers, with(&SMessengerItemTrading::receiveTradeOffers)},
        {MsgTag::kTagMessageTradeItems, with(&SMessengerItemTrading::receiveAcceptTradeOffer)},
    };
    const auto found = readers.find(kind);
    return found == readers.end() ? nullptr : &found->second;
}

// What depends on who asked.
bool handOnBySource(Message& message, int source) {
    const MessageBody& body = message.getBody();
    switch (message.getTag()) {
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
            // After a success comes the notification of what the player got.
            if (source == MsgSource::kSourceCachesSpecial ||
                (source == MsgSource::kSourceCaches && !body.getKserror().fSuccess())) {
                Mcache::onReceivedItemNotificationOrUseItem(body);
            }
            return false;
        default:
            return false;
    }
}

}  // namespace

bool handOnToCaches(Message& message) {
    const int source = message.getInteger(Tag::kTagSource);
    const Reader* read = source == MsgSource::kSourceCaches ? readerOfReply(message.getTag()) : nullptr;
    if (!read) read = readerOfNews(message.getTag());
    if (!read) return handOnBySource(message, source);
    (*read)(message.getBody());
    return true;
}

}  // namespace zantalia
