#pragma once
#include "client/model/Item.h"
#include "client/model/Kcart.h"
#include "client/protocol/Kserror.h"
#include "client/protocol/ServerRequest.h"

namespace zantalia {

struct ParamsEnsureCart : Params {
    ParamsEnsureCart(const Kcart& cart, int userid, Item::List items, Kserror status)
        : kcart(&cart), userid(userid), rgitem(std::move(items)), kserror(status) {}
    const Kcart* kcart;
    int userid;
    Item::List rgitem;
    Kserror kserror;
};
struct ParamsAddToCart : Params {
    ParamsAddToCart(const Kcart& cart, int userid, Kserror status) : kcart(&cart), userid(userid), kserror(status) {}
    const Kcart* kcart;
    int userid;
    Kserror kserror;
};

// What is in the carts, wish lists, brag bags and market stalls of players. Only one's own are changed.
class CacheCart {
public:
    static void ensureCart(const Kcart& kcart, int userid, Callback<void(ParamsEnsureCart*)> callback,
                           bool fRequestLatest = true);
    // None when nothing is held.
    static const Item::List* getRgitem(const Kcart& kcart, int userid);
    static std::optional<Kserror> getKserror(const Kcart& kcart, int userid);

    static void addItems(const Kcart& kcart, const Item::List& rgitem,
                         Callback<void(ParamsAddToCart*)> callback = nullptr);
    // These three throw for a list that cannot be changed.
    static void setCart(const Kcart& kcart, const Item::List& rgitem,
                        Callback<void(ParamsAddToCart*)> callback = nullptr);
    static void removeItem(const Kcart& kcart, Long cartid);
    static void removeAll(const Kcart& kcart);
    static std::optional<Long> cartidFromItemid(const Item::List& rgitem, int itemid);

    static void receivedCart(const Kcart& kcart, int userid, Item::List rgitem, Kserror kserror);
    static void receivedAddCartItems(const Kcart& kcart, Kserror kserror);
    static void reset();
};

}  // namespace zantalia
