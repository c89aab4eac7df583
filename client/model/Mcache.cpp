/*
 * Answers questions about items from a cache and asks the server for what is not held there.
 * Questions about items, prices and use share one queue; an answer takes its request out of the
 * queue, fills in the results and calls whoever asked. reset(), which is registered with
 * PlayerReset, fails what still waits and empties the cache.
 */
#include "client/model/Mcache.h"

#include <stdexcept>

#include "client/core/PlayerReset.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/model/ItemEvents.h"
#include "client/model/MessageHandlerCaches.h"
#include "runtime/Log.h"

namespace zantalia {

namespace {

struct ItemInfoRequest : ServerRequest {
    ItemInfoRequest(Ref<ParamsGetItemInfo> params, std::vector<int> missing,
                    Callback<void(ParamsGetItemInfo*)> callback)
        : result(std::move(params)), asked(std::move(missing)), function(std::move(callback)) {}

    // Fills only the gaps, so an item that came from the cache stays, and an id that was asked for
    // twice gets its item in both places.
    void fill(const Item::List& items) {
        for (const Ref<Item>& item : items) {
            for (std::size_t i = 0; i < result->rgitemid.size(); ++i) {
                if (result->rgitemid[i] == item->getItemID() && !result->rgitem[i]) result->rgitem[i] = item;
            }
        }
        // Taken out before the callback, because call() would otherwise hand the followers this
        // request's result. Each has its own list of ids and must be filled by itself.
        const auto others = std::exchange(followers, {});
        runtime::guarded("Item info", [&] { doCallback(result.get()); });
        for (const Ref<ItemInfoRequest>& one : others) one->fill(items);
    }
    // Passes the same params on to the followers, so a null reaches them as null too.
    void call(Params* params) override {
        const auto others = std::exchange(followers, {});
        function(dynamic_cast<ParamsGetItemInfo*>(params));
        for (const Ref<ItemInfoRequest>& one : others) one->doCallback(params);
    }

    Ref<ParamsGetItemInfo> result;
    std::vector<int> asked;
    std::vector<Ref<ItemInfoRequest>> followers;  // who want no more than this one asked for
    Callback<void(ParamsGetItemInfo*)> function;
};

// Holds references to the items, so they still exist when their prices arrive.
struct MarketRequest : ServerRequest {
    MarketRequest(Item::List list, Callback<void()> callback) : items(std::move(list)), function(std::move(callback)) {}
    void call(Params*) override { function(); }
    Item::List items;
    Callback<void()> function;
};

struct UseItemParams : Params {
    UseItemParams(const MessageBody& body, std::optional<Kserror> status) : event(body, status) {}
    EventReceivedItemNotification event;
};
struct UseItemRequest : ServerRequest {
    explicit UseItemRequest(Callback<void(EventReceivedItemNotification*)> callback) : function(std::move(callback)) {}
    void call(Params* params) override {
        // Null when there are no params or they are of another type; the callback must expect
        // that.
        auto* answer = dynamic_cast<UseItemParams*>(params);
        function(answer ? &answer->event : nullptr);
    }
    Callback<void(EventReceivedItemNotification*)> function;
};

struct ItemCache {
    Item::List items;  // the oldest first
    Ref<ServerRequestQueue> requests = makeCacheQueue();

    Ref<Item> find(int itemid) const {
        for (const Ref<Item>& item : items) {
            if (item->getItemID() == itemid) return item;
        }
        return nullptr;
    }
};

ItemCache& itemCache() {
    // Never deleted, so code that runs while the program ends can still use it.
    static auto& cache = *new ItemCache;
    return cache;
}

void addOnce(std::vector<int>& ids, int itemid) {
    if (std::find(ids.begin(), ids.end(), itemid) == ids.end()) ids.push_back(itemid);
}

const PlayerReset::Entry kForgetItems(&Mcache::reset);

}  // namespace

// For callers that asked for exactly one id. The reference may still be null if no item came for
// it.
const Ref<Item>& ParamsGetItemInfo::item() const {
    if (rgitem.empty()) throw std::logic_error("Item was requested but none was found");
    if (rgitem.size() > 1) throw std::logic_error("A single item was requested but multiple were found");
    return rgitem[0];
}

// rgitem runs parallel to rgitemid. Null means either that the id was not asked for or that no
// item came.
Item* ParamsGetItemInfo::getItem(int itemid) const {
    const auto found = std::find(rgitemid.begin(), rgitemid.end(), itemid);
    return found == rgitemid.end() ? nullptr : rgitem[std::size_t(found - rgitemid.begin())].get();
}

std::map<int, Ref<Item>> ParamsGetItemInfo::mpitemid_item() const {
    std::map<int, Ref<Item>> map;
    for (const Ref<Item>& one : rgitem) {
        if (one) map[one->getItemID()] = one;
    }
    return map;
}

void Mcache::getItemInfo(const std::vector<int>& rgitemid, Callback<void(ParamsGetItemInfo*)> callback) {
    auto params = runtime::make<ParamsGetItemInfo>();
    params->rgitemid = rgitemid;
    std::vector<int> missing;
    for (int itemid : rgitemid) {
        // Adds an entry even when nothing is found: the null keeps both lists in step and marks
        // the gap that fill() closes.
        params->rgitem.push_back(itemCache().find(itemid));
        if (!params->rgitem.back()) addOnce(missing, itemid);
    }
    // An empty list of ids ends here too. The lambda's copy of params keeps the result alive until
    // the callback has run.
    if (missing.empty()) return Delayer::queue([=] { callback(params.get()); });
    if (std::find(missing.begin(), missing.end(), 0) != missing.end()) {
        throw std::invalid_argument("Invalid item request");
    }
    auto request = runtime::make<ItemInfoRequest>(params, missing, std::move(callback));
    // Joins a waiting request if that one asks for everything missing here. With 5, 7 and 9 under
    // way, a wish for 7 and 9 follows it, while 7 and 11 need a question of their own.
    auto* pending = itemCache().requests->find<ItemInfoRequest>([&](ItemInfoRequest& one, bool) {
        return std::all_of(missing.begin(), missing.end(), [&](int itemid) {
            return std::find(one.asked.begin(), one.asked.end(), itemid) != one.asked.end();
        });
    });
    if (pending) return pending->followers.push_back(request);
    itemCache().requests->ask(
        request, [missing] { return MessageHandlerCaches::instance().requestItemInfo(missing); },
        Repeat::AfterReconnect);
}

void Mcache::onReceivedItemInfo(const EventReceivedItemInfo& event) {
    Item::List& items = itemCache().items;
    // Stored before the request is filled, so a callback that asks again can find the new items.
    // Items that nobody waits for are kept as well.
    items.insert(items.end(), event.rgitem.begin(), event.rgitem.end());
    // Drops the oldest from the front, as many as there are above citemMax.
    if (items.size() > citemMax) items.erase(items.begin(), items.end() - citemMax);
    if (auto request = itemCache().requests->take<ItemInfoRequest>()) request->fill(event.rgitem);
}

void Mcache::populateMarketPrices(const Item::List& rgitem, bool fGetLatest, Callback<void()> callback) {
    Item::List missing;
    std::vector<int> ids;
    for (const Ref<Item>& item : rgitem) {
        // A price that the cached item already has saves a question, unless the latest one is
        // wanted.
        if (!fGetLatest && !item->marketstat) {
            if (const Ref<Item> held = itemCache().find(item->getItemID())) item->marketstat = held->marketstat;
        }
        if (!fGetLatest && item->marketstat) continue;
        // Two objects with the same id both wait for the price, but the id is asked for once.
        missing.push_back(item);
        addOnce(ids, item->getItemID());
    }
    if (missing.empty()) return Delayer::queue([=] { callback(); });
    itemCache().requests->ask(
        runtime::make<MarketRequest>(std::move(missing), std::move(callback)),
        [ids] { return MessageHandlerCaches::instance().requestMarketPrices(ids); }, Repeat::AfterReconnect);
}

void Mcache::receivedMarketPrices(const std::vector<MarketPrice>& prices) {
    const Ref<MarketRequest> request = itemCache().requests->take<MarketRequest>();
    if (!request) return;
    for (const auto& [itemid, stat] : prices) {
        for (const Ref<Item>& item : request->items) {
            // No break here, since several objects may share the id. An item without a price in
            // the answer keeps what it had, and the callback runs all the same.
            if (item->getItemID() == itemid) item->marketstat = stat;
        }
        if (const Ref<Item> held = itemCache().find(itemid)) held->marketstat = stat;
    }
    request->doCallback(nullptr);
}

void Mcache::useItem(int itemid, int rank, bool fExpectItemNotification,
                     Callback<void(EventReceivedItemNotification*)> callback) {
    // Not repeated after a reconnect, unlike the questions above, because this one changes what
    // the player has.
    itemCache().requests->ask(
        runtime::make<UseItemRequest>(std::move(callback)),
        [=] { return MessageHandlerCaches::instance().useItem(itemid, rank, fExpectItemNotification); }, Repeat::Never);
}

void Mcache::onReceivedItemNotificationOrUseItem(const MessageBody& msgbody, const Kserror* kserrorOverride) {
    const Ref<UseItemRequest> request = itemCache().requests->take<UseItemRequest>();
    if (!request) {
        Output::error("Mcache onReceivedItemNotificationOrUseItem called but serverrequest is null.");
        return;
    }
    const std::optional<Kserror> status = kserrorOverride ? std::optional(*kserrorOverride) : std::nullopt;
    // The params are held by a temporary, so the callback should not keep the pointer to the event
    // after it returns.
    request->doCallback(runtime::make<UseItemParams>(msgbody, status).get());
}

void Mcache::reset() {
    itemCache().requests->failAll();
    itemCache().items.clear();
}

}  // namespace zantalia
