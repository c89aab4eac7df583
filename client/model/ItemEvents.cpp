#include "client/model/ItemEvents.h"

namespace zantalia {

EventReceivedItemNotification::EventReceivedItemNotification(const MessageBody& body,
                                                             std::optional<Kserror> kserrorOverride)
    : Event(RECEIVED_ITEM_NOTIFICATION),
      kserror(kserrorOverride.value_or(body.getKserror())),
      ktype(body.getInteger(Tag::kTagType)) {
    for (const MessageBody* child : body.children()) {
        if (child->getTag() != Tag::kTagItem) continue;
        rgitemid.push_back(child->getInteger(Tag::kDBItemID));
        rgrank.push_back(child->getInteger(Tag::kDBRank));
        rgcitem.push_back(child->getInteger(Tag::kDBCount));
    }
}

EventReceivedItemNotification::Numbers EventReceivedItemNotification::expandArray(const Numbers& values,
                                                                                  const Numbers& counts) {
    constexpr std::int32_t kMostOfOne = 10000;  // no box holds more; a reply may say anything
    Numbers expanded;
    for (std::size_t i = 0; i < values.size(); ++i) {
        expanded.insert(expanded.end(), std::size_t(std::clamp(counts[i], 0, kMostOfOne)), values[i]);
    }
    return expanded;
}

}  // namespace zantalia
