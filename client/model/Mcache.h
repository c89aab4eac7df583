#pragma once
#include "client/model/Item.h"
#include "client/protocol/ServerRequest.h"

namespace zantalia {

class EventReceivedItemInfo;
class EventReceivedItemNotification;
class Kserror;

struct ParamsGetItemInfo : Params {
    // The only record of a single id, or none when the server does not know it. Throws unless one was asked for.
    const Ref<Item>& item() const;
    Item* getItem(int itemid) const;  // none when it was not asked for, or is not known
    std::map<int, Ref<Item>> mpitemid_item() const;

    std::vector<int> rgitemid;  // as asked for
    Item::List rgitem;          // beside them; none for an id that the server does not know
};

// Items by their ids, what they go for on the marketplace, and using what one owns. Holds the newest hundred records.
class Mcache {
public:
    static constexpr std::size_t citemMax = 100;

    static void getItemInfo(const std::vector<int>& rgitemid, Callback<void(ParamsGetItemInfo*)> callback);
    // Fills `marketstat` of these records; calls back also when no answer will come.
    static void populateMarketPrices(const Item::List& rgitem, bool fGetLatest, Callback<void()> callback);
    // With none when no answer will come: the item may have been used all the same.
    static void useItem(int itemid, int rank, bool fExpectItemNotification,
                        Callback<void(EventReceivedItemNotification*)> callback = nullptr);

    static void onReceivedItemInfo(const EventReceivedItemInfo& event);
    static void receivedMarketPrices(const std::vector<MarketPrice>& prices);
    static void onReceivedItemNotificationOrUseItem(const MessageBody& msgbody,
                                                    const Kserror* kserrorOverride = nullptr);
    static void reset();
};

}  // namespace zantalia
