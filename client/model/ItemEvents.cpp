#include "client/model/ItemEvents.h"

#include "client/model/ShopMessages.h"

namespace zantalia {

EventReceivedItemNotification::EventReceivedItemNotification(
    const MessageBody& body, std::optional<Kserror> kserrorOverride)
    : Event(RECEIVED_ITEM_NOTIFICATION) {
    const auto news = readRecord<ItemNotification>(body);
    kserror = kserrorOverride.value_or(news.kserror);
    ktype = news.type;
    for (const FoundThing& thing : news.things) {
        rgitemid.push_back(thing.itemid);
        rgrank.push_back(thing.rank);
        rgcitem.push_back(thing.count);
    }
}

EventReceivedItemNotification::Numbers EventReceivedItemNotification::expandArray(
    const Numbers& values, const Numbers& counts) {
    constexpr int kMostOfOne = 10000;  // no box holds more; a reply may say anything
    Numbers expanded;
    for (std::size_t i = 0; i < values.size(); ++i) {
        expanded.insert(expanded.end(), std::size_t(std::clamp(counts[i], 0, kMostOfOne)), values[i]);
    }
    return expanded;
}

}  // namespace zantalia
