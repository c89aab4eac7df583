/*
 * Holds the carts and similar lists of players, by kind and user, and keeps them in step with the
 * server. Fetches and changes wait in two separate queues; receivedCart and receivedAddCartItems
 * take the waiting request, update the held list and call back. Additions and replacements show up
 * in the held list once the server has confirmed them, while removals are made there at once and
 * sent without a callback. reset fails what is waiting and forgets the carts.
 */
#include "client/model/CacheCart.h"

#include <algorithm>
#include <stdexcept>

#include "client/core/PlayerReset.h"
#include "client/core/time/Delayer.h"
#include "client/model/MessageHandlerCaches.h"
#include "client/model/Pcache.h"
#include "client/protocol/ClientSocket.h"

namespace zantalia {

namespace {

struct CartFetch : ServerRequestFor<ParamsEnsureCart> {
    CartFetch(const Kcart& cart, int userid, Callback<void(ParamsEnsureCart*)> function)
        : ServerRequestFor(std::move(function)), kcart(cart), userid(userid) {}
    // Held by reference here and in the lambdas below, so a Kcart must outlive the requests that
    // name it.
    const Kcart& kcart;
    int userid;
};
struct CartChange : ServerRequestFor<ParamsAddToCart> {
    CartChange(const Kcart& cart, Item::List list, bool fReplaces, Callback<void(ParamsAddToCart*)> function)
        : ServerRequestFor(std::move(function)), kcart(cart), items(std::move(list)), fSet(fReplaces) {}
    const Kcart& kcart;
    Item::List items;
    bool fSet;
};

// Items and status are separate: after removeAll the items are known to be empty while the status
// is unset, which makes ensureCart ask the server again.
struct HeldCart {
    std::optional<Item::List> items;
    std::optional<Kserror> status;
};

struct CartCache {
    std::map<std::pair<int, int>, HeldCart> carts;  // by kind and user
    Ref<ServerRequestQueue> fetches = makeCacheQueue(), changes = makeCacheQueue();
};

CartCache& cartCache() {
    static auto& cache = *new CartCache;
    return cache;
}

// Looking up a cart also creates its entry. An entry without items means nothing is known, which
// is not the same as an empty cart.
HeldCart& cartOf(const Kcart& kcart, int userid) { return cartCache().carts[{kcart.value(), userid}]; }

void requireChangeable(const Kcart& kcart) {
    if (kcart.fReadOnly()) throw std::logic_error("Cannot modify read only cart");
}

using OnChanged = Callback<void(ParamsAddToCart*)>;

void changeCart(const Kcart& kcart, const Item::List& rgitem, bool fSet, const OnChanged& callback);

// Whether the answer got lost or the question: the cart itself tells.
void lookIntoCart(const Kcart& kcart, const Item::List& rgitem, const OnChanged& callback) {
    const int userid = Pcache::useridMe();
    const auto look = [=, &kcart](ParamsEnsureCart* cart) {
        const auto isThere = [cart](const Ref<Item>& item) {
            return CacheCart::cartidFromItemid(cart->rgitem, item->getItemID()).has_value();
        };
        if (!cart) return callback(nullptr);
        if (!std::ranges::all_of(rgitem, isThere)) return changeCart(kcart, rgitem, false, callback);
        // All the items are there, so the addition is taken to have arrived. The fetched cart was
        // stored by receivedCart, so nothing is inserted here.
        callback(runtime::make<ParamsAddToCart>(kcart, userid, Kserror::Success).get());
    };
    CacheCart::ensureCart(kcart, userid, {cartCache().changes, look}, true);
}

void changeCart(const Kcart& kcart, const Item::List& rgitem, bool fSet, const OnChanged& callback) {
    const auto onEnd = [=, &kcart](ParamsAddToCart* changed) {
        // A null answer while the connection is away leaves open whether an addition got through.
        // Setting a list needs no such look, since doing it twice gives the same cart.
        const bool fLost = !changed && !fSet && ClientSocket::isAway(ClientSocket::kTypeInfo);
        fLost ? lookIntoCart(kcart, rgitem, callback) : callback(changed);
    };
    cartCache().changes->ask(
        runtime::make<CartChange>(kcart, rgitem, fSet, OnChanged(cartCache().changes, onEnd)),
        [=, &kcart] { return MessageHandlerCaches::instance().requestAddOrSetCartItems(kcart, rgitem, fSet); },
        fSet ? Repeat::AfterReconnect : Repeat::UntilSent);
}

const PlayerReset::Entry kForgetCarts(&CacheCart::reset);

}  // namespace

void CacheCart::ensureCart(const Kcart& kcart, int userid, Callback<void(ParamsEnsureCart*)> callback,
                           bool fRequestLatest) {
    const HeldCart& held = cartOf(kcart, userid);
    if (!fRequestLatest && held.items && held.status) {
        auto params = runtime::make<ParamsEnsureCart>(kcart, userid, *held.items, *held.status);
        // Called later even though the answer is at hand, so the callback does not run inside
        // ensureCart. The lambda's copy of params keeps it alive until then.
        if (callback) Delayer::queue([=] { callback(params.get()); });
        return;
    }
    cartCache().fetches->ask(
        runtime::make<CartFetch>(kcart, userid, std::move(callback)),
        [=, &kcart] { return MessageHandlerCaches::instance().requestCart(kcart, userid); }, Repeat::AfterReconnect);
}

const Item::List* CacheCart::getRgitem(const Kcart& kcart, int userid) {
    const HeldCart& held = cartOf(kcart, userid);
    return held.items ? &*held.items : nullptr;
}

std::optional<Kserror> CacheCart::getKserror(const Kcart& kcart, int userid) { return cartOf(kcart, userid).status; }

void CacheCart::receivedCart(const Kcart& kcart, int userid, Item::List rgitem, Kserror kserror) {
    const Ref<CartFetch> fetch = cartCache().fetches->take<CartFetch>();
    if (!fetch) return;
    HeldCart& held = cartOf(fetch->kcart, fetch->userid);
    // An answer for another cart is not stored; the caller then gets what is held for the cart he
    // asked about, or an empty list.
    if (kcart == fetch->kcart && userid == fetch->userid) held = {std::move(rgitem), kserror};
    fetch->doCallback(
        runtime::make<ParamsEnsureCart>(fetch->kcart, fetch->userid, held.items.value_or(Item::List()), kserror).get());
}

void CacheCart::addItems(const Kcart& kcart, const Item::List& rgitem, Callback<void(ParamsAddToCart*)> callback) {
    changeCart(kcart, rgitem, false, std::move(callback));
}

void CacheCart::setCart(const Kcart& kcart, const Item::List& rgitem, Callback<void(ParamsAddToCart*)> callback) {
    requireChangeable(kcart);
    changeCart(kcart, rgitem, true, std::move(callback));
}

void CacheCart::receivedAddCartItems(const Kcart& kcart, Kserror kserror) {
    const Ref<CartChange> change = cartCache().changes->take<CartChange>();
    if (!change) return;
    if (!(kcart == change->kcart)) kserror = Kserror::UnexpectedError;
    const int userid = Pcache::useridMe();
    std::optional<Item::List>& items = cartOf(change->kcart, userid).items;
    // With no list held, nothing is inserted, as the new items alone would pass for the whole
    // cart.
    if (kserror.fSuccess() && items) {
        if (change->fSet) items->clear();
        // Puts the last item first: adding A, B to a held C gives B, A, C. For a set the list was
        // cleared before, which leaves B, A.
        items->insert(items->begin(), change->items.rbegin(), change->items.rend());
    }
    change->doCallback(runtime::make<ParamsAddToCart>(change->kcart, userid, kserror).get());
}

void CacheCart::removeItem(const Kcart& kcart, Long cartid) {
    requireChangeable(kcart);
    if (std::optional<Item::List>& items = cartOf(kcart, Pcache::useridMe()).items) {
        const auto found =
            std::find_if(items->begin(), items->end(), [&](const Ref<Item>& one) { return one->cartID_ == cartid; });
        if (found != items->end()) items->erase(found);
    }
    // Sent even when the item was not in the held list, which may be missing or old.
    MessageHandlerCaches::instance().requestRemoveCartItem(kcart, cartid);
}

void CacheCart::removeAll(const Kcart& kcart) {
    requireChangeable(kcart);
    cartOf(kcart, Pcache::useridMe()) = {Item::List(), std::nullopt};
    MessageHandlerCaches::instance().requestClearCart(kcart);
}

// If the item is there more than once, the first one's cart id is returned.
std::optional<Long> CacheCart::cartidFromItemid(const Item::List& rgitem, int itemid) {
    for (const Ref<Item>& item : rgitem) {
        if (item->getItemID() == itemid) return item->cartID_;
    }
    return std::nullopt;
}

void CacheCart::reset() {
    cartCache().fetches->failAll();
    cartCache().changes->failAll();
    cartCache().carts.clear();
}

}  // namespace zantalia
