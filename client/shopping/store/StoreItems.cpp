#include "client/shopping/store/StoreItems.h"

#include "client/model/Player.h"
#include "client/model/ShopMessages.h"
#include "client/protocol/ClientSocket.h"
#include "client/protocol/MessageHandler.h"
#include "client/shell/ServerNews.h"
#include "runtime/Clock.h"

namespace zantalia {

static const CategoryDef& treeOf(const Catg& catg) {
    return catg.catgParent ? treeOf(*catg.catgParent) : *catg.xmlCategory;
}

SreqStoreItems::SreqStoreItems(const Catg& catg, std::uint32_t bodyType, const StoreSettings& store)
    : SreqFor(store.kstore.fMarketplace() ? MsgTag::kTagMessageGetMarketItems : MsgTag::kTagMessageStoreItems,
              Ksocket::Info, Repeat::AfterReconnect) {
    GoodsWish wish{
        .fNew = catg.fNewCategory,
        .fLimited = catg.fLimitedItems,
        .bodyType = int(bodyType),
        .lowestLevel = store.levelItemMin,
        .highestLevel = store.levelItemMax};
    if (!catg.fIgnoreStoregroup) wish.groups = store.rgstoregroup(treeOf(catg));
    if (!catg.dbSubtype.empty()) wish.subtypes = {catg.dbSubtype};
    write(wish);
}

static const ServerNews::Entry kGoodsChanged(MsgTag::kTagMessageEvent, [](Shell&, const MessageBody& body) {
    if (readRecord<ShopNews>(body).type == ShopNews::kGoods) StoreItems::changed().notifyObservers();
});

Subject& StoreItems::changed() {
    static auto& subject = *new Subject;
    return subject;
}

std::optional<Item::List> StoreItems::itemsOf(const Catg& catg) {
    const LockedFeatures* lock = LockedFeatures::fromValue(catg.bitLockedFeature);
    if (lock && player_->isFeatureLocked(*lock)) return Item::List();
    if (!catg.fHasChildren()) {
        const auto known = known_.find(&catg);
        if (known != known_.end()) return known->second;
        ask(catg);
        return std::nullopt;
    }
    Item::List all;
    bool fWhole = true;
    for (const Ref<Catg>& part : catg.rgcatgChild) {
        const std::optional<Item::List> items = itemsOf(*part);
        fWhole = fWhole && items;
        for (const Ref<Item>& item : items.value_or(Item::List())) {
            const bool fTwice = !store_.kstore.fMarketplace() && std::ranges::any_of(all, [&](const Ref<Item>& one) {
                return one->getItemID() == item->getItemID();
            });
            if (!fTwice) all.push_back(item);
        }
    }
    return fWhole ? std::optional(all) : std::nullopt;
}

static void reportTime(int milliseconds) {
    const LogLine report{"store2: request inventory with message parse", "time", milliseconds};
    ClientSocket::info().report(MsgTag::kTagMessageLog, report);
}

// After a lost connection it is asked for anew.
void StoreItems::ask(const Catg& catg) {
    if (asked_.contains(&catg)) return;
    auto request = runtime::make<SreqStoreItems>(catg, player_->getBodyType(), store_);
    asked_[&catg] = request;
    request->send(
        SreqStoreItems::Function(this, [this, &catg, since = runtime::Clock::now()](SretvalStoreItems* answer) {
            asked_.erase(&catg);
            if (answer) known_[&catg] = answer->rgitem;
            if (answer && store_.kstore.fMarketplace()) reportTime(int(runtime::Clock::now() - since));
            dispatchEvent(runtime::Event(RECEIVED));
        }));
}

}  // namespace zantalia
