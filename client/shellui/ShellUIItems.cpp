// What the server tells about the things of the action bar.
#include <algorithm>

#include "client/core/helpers/SpriteStage2d.h"
#include "client/menus/DialogGoldenKey.h"
#include "client/menus/Moves.h"
#include "client/model/ActionItemCache.h"
#include "client/model/GoldenKey.h"
#include "client/model/Pcache.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MsgSource.h"
#include "client/quests/QuestCache.h"
#include "client/shell/ShellPlayers.h"
#include "client/shell/ShellWorld.h"
#include "client/shellui/ShellUIBase.h"
#include "client/shellui/ShellUIMessageHandler.h"
#include "client/world/WorldClientInterface.h"

namespace zantalia {

static bool fMine(const MessageBody& body) { return readRecord<SentFrom>(body).source == MsgSource::kSourceShell; }

static bool fMove(int itemid) {
    return std::ranges::count(ActionItem::kMaleMoveItemIDs, itemid) ||
           std::ranges::count(ActionItem::kFemaleMoveItemIDs, itemid);
}

void ShellUIMessageHandler::requestActionItems(bool fMale) {
    ActionItem::Ids ids = ActionItem::kThrowItemIDs;
    const ActionItem::Ids& moves = fMale ? ActionItem::kMaleMoveItemIDs : ActionItem::kFemaleMoveItemIDs;
    ids.insert(ids.end(), ActionItem::kEmoticonItemIDs.begin(), ActionItem::kEmoticonItemIDs.end());
    ids.insert(ids.end(), moves.begin(), moves.end());
    requestItemInfo(ids);
}

// First what there is, then what he has of it.
void ShellUIMessageHandler::receivedItemInfo(const MessageBody& body) {
    if (!fMine(body) || !ui_.getMoves()) return;
    ActionItemCache::addItemsToCache(Item::readItemsFromMessage(body));
    ui_.getMoves()->refresh();
    requestStackables();
    requestAnimations();
}

void ShellUIMessageHandler::receivedStackables(const CountedThings& things) {
    for (const auto& [id, count] : things.items) {
        if (ActionItem* item = ActionItemCache::getCachedItem(id)) item->setCount(count);
    }
    if (!ui_.getMoves()) return;
    fCounted_ = true;
    ui_.getMoves()->refresh();
    ui_.getMoves()->addGoldenKeyTab(ui_.getServerTime());
}

// --- the key ---

void ShellUIMessageHandler::receivedGoldenKey(const MessageBody&) {
    if (ui_.getMoves()) ui_.getMoves()->addGoldenKeyTab(ui_.getServerTime());
}

// The player has just found the key: it is shown large, then goes to its tab.
void ShellUIMessageHandler::onGoldenKey() {
    if (!GoldenKey::getInstance().isPickedUp() || !GoldenKey::getInstance().getItem()) return;
    const auto take = [this](const Ref<runtime::DisplayObject>& picture) {
        if (ui_.getMoves()) ui_.getMoves()->addGoldenKeyTab(ui_.getServerTime(), picture);
    };
    runtime::make<DialogGoldenKey>(DialogGoldenKey::Taken(this, take))
        ->show(&ui_, int(stage2d()->width() / 2), int(stage2d()->height() / 2));
}

void ShellUIMessageHandler::receivedGoldenKeyPrize(const StatusReply& news) {
    if (!news.kserror.fSuccess()) return;
    if (ui_.getMoves()) ui_.getMoves()->removeGoldenKeyTab();
    ui_.updatePlayer(ShellPlayers::getMe().get());
    ui_.updatePlayerState();
}

// --- moves and purchases ---

void ShellUIMessageHandler::receivedAnimations(const Belongings& known) {
    if (known.userid != ShellPlayers::useridMe()) return;
    Item::List moves;
    for (const ItemRecord& record : known.items) {
        moves.push_back(runtime::make<Item>(record));
        moves.back()->setCategory(Item::kCategoryAnimation);
    }
    Pcache::waitForPlayerMe(
        {this, [this, moves]() mutable {
             if (!ui_.getMoves()) return;
             const std::uint32_t bodyType = Pcache::playerMe()->getBodyType();
             std::erase_if(moves, [&](const Ref<Item>& item) { return !item->isAnimationForBodyType(bodyType); });
             ActionItemCache::addItemsToCache(moves, ActionItem::kUnlimited);
             fCounted_ ? ui_.getMoves()->onCounted() : ui_.getMoves()->refresh();
         }});
}

void ShellUIMessageHandler::receivedBoughtItems(const MessageBody& body) {
    if (!ui_.getMoves()) return;
    // Whoever has bought something: the bar is free again.
    if (!fMine(body)) return ui_.getMoves()->confirmBuy(false, {});
    const int bought = std::exchange(itemBought_, 0);
    const auto reply = readRecord<PurchaseReply>(body);
    const bool fDone = reply.kserror.fSuccess();
    std::vector<int> ids;
    for (const OwnedThing& thing : reply.items) {
        if (!std::ranges::count(ids, thing.itemid)) ids.push_back(thing.itemid);
    }
    // An answer with the balance has set the purse right already.
    if (!fDone && !body.fHasField(Tag::kTagMoney)) ui_.refundItem(bought);
    if (!fDone) {
        ui_.showPopup(
            LS("store.market.buy_error.title"),
            LS(reply.kserror == Kserror::InsufficientMoney ? "store.market.buy_error.message_insufficient_coins"
                                                           : "store.market.buy_error.message_unexpected"));
    }
    ui_.getMoves()->confirmBuy(fDone, ids);
}

void ShellUIMessageHandler::onLost(const std::string& type) {
    if (type != ClientSocket::kTypeInfo || !itemBought_ || !ui_.getMoves()) return;
    ui_.refundItem(std::exchange(itemBought_, 0));
    ui_.getMoves()->confirmBuy(false, {});
    requestStackables();  // perhaps it is bought all the same
}

void ShellUIMessageHandler::receivedItemNotification(const ItemNotification& news) {
    const bool fBox = news.type == 1 || news.type == 2;
    const auto isMove = [](const FoundThing& thing) { return fMove(thing.itemid); };
    if (fBox && std::ranges::any_of(news.things, isMove)) requestAnimations();
}

void ShellUIMessageHandler::receivedEarnedItem(const WardrobeNews& news) {
    if (news.fMore) requestStackables();
}

// A step of a quest is done: things that only quests bring are handed out with it.
void ShellUIMessageHandler::receivedQuestEvent(const QuestNews& news) {
    if (news.action == QuestAction::kCompleted) requestStackables();
    if (news.action != QuestAction::kLegCompleted) return;
    const auto showDetails = [this, id = news.id] {
        if (WorldClientInterface* world = ui_.getWorld().worldInterface()) world->showQuestDetails(id);
    };
    const Quest* quest = QuestCache::getInstance(ShellPlayers::useridMe())->getQuest(news.id);
    const bool fPays = quest && news.leg < quest->getNumLegs() && quest->getLeg(news.leg)->isReward();
    ui_.showToast(
        {.text = fPays ? LS("toaster.questcomplete", quest->getRewarderName()) : LS("toaster.questlegcomplete"),
         .icon = "UC_Challenges",
         .onLink = {this, showDetails},
         .priority = 1});
    for (int itemid : quest ? ActionItem::kItemsEarned : ActionItem::Ids()) {
        const ActionItem* item = ActionItemCache::getCachedItem(itemid);
        if (item && item->getCount() < 0 && quest->hasRewardItem(itemid)) earnItem(itemid);
    }
}

}  // namespace zantalia
