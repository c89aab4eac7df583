#include "client/model/ItemEvents.h"

namespace zantalia {

EventBuyItems::EventBuyItems(MessageBody& body)
    : Event(BUY_COMPLETE),
      kserror(body.getKserror()),
      ccoinSpent(body.getInteger(Tag::kTagTotal)),
      ccoinLeft(body.getLong(Tag::kTagMoney)),
      cgemSpent(body.getInteger(Tag::kTagCashChange)),
      cgemLeft(body.getInteger(Tag::kTagCash)),
      msgbody(body.share()) {
    for (int i = body.getNumberChildren(); i-- > 0;) {
        const MessageBody& child = *body.getChild(i);
        if (child.getTag() == Tag::kDBItems) {
            rgitemid.push_back(child.getInteger(Tag::kDBItemID));
            rgrank.push_back(child.getInteger(Tag::kDBRank));
        } else if (child.getTag() == Tag::kDBTradeable) {
            itemidTradedIn = child.getInteger(Tag::kDBItemID);
            rankTradedIn = child.getInteger(Tag::kDBRank);
            cgemTradeInValue = child.getInteger(Tag::kDBGems);
        }
    }
}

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
