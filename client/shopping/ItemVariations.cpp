#include "client/shopping/ItemVariations.h"

#include "client/model/ItemEvents.h"
#include "client/model/Mcache.h"
#include "client/shopping/MessageHandlerBuyItem.h"

namespace zantalia {

ItemVariations::ItemVariations(std::vector<int> rgitemid, bool fOtherLooks, Ready ready)
    : rgitemid_(std::move(rgitemid)), ready_(std::move(ready)) {
    for (int itemid : rgitemid_) related_[itemid] = {itemid};
    if (!fOtherLooks || rgitemid_.empty()) {
        requestItems();
        return;
    }
    handler_ = runtime::make<MessageHandlerDialogBuyItems>();
    handler_->listen(EventReceivedRelatedItems::RECEIVED_RELATED_ITEMS, this, &ItemVariations::onRelatedItems);
    cAwaited_ = rgitemid_.size();
    for (int itemid : rgitemid_) handler_->requestRelatedItems(itemid);
}

ItemVariations::~ItemVariations() {
    if (handler_) handler_->term();
}

void ItemVariations::onRelatedItems(EventReceivedRelatedItems& event) {
    const auto asked = related_.find(event.itemid);
    if (asked == related_.end() || cAwaited_ == 0) return;
    for (int itemid : event.rgitemid) {
        if (!std::ranges::count(asked->second, itemid)) asked->second.push_back(itemid);
    }
    if (--cAwaited_ == 0) requestItems();
}

void ItemVariations::requestItems() {
    std::vector<int> wanted;
    for (const auto& [itemid, related] : related_) wanted.insert(wanted.end(), related.begin(), related.end());
    Mcache::getItemInfo(wanted, {this, &ItemVariations::onItems});
}

// The same for coins and for gems is shown as one.
static void add(ItemLooks& looks, const Ref<Item>& item) {
    for (std::size_t i = 0; i < looks.rgitem.size(); ++i) {
        const Item& other = *looks.rgitem[i];
        if (looks.rgitemTwin[i] || other.url_ != item->url_ || other.isGems() == item->isGems()) continue;
        if (other.getDurationInSeconds() != item->getDurationInSeconds()) continue;
        looks.rgitemTwin[i] = item;
        return;
    }
    looks.rgitem.push_back(item);
    looks.rgitemTwin.push_back(nullptr);
}

void ItemVariations::onItems(ParamsGetItemInfo* params) {
    if (!params) return ready_(nullptr);
    std::vector<ItemLooks> things;
    for (int itemid : rgitemid_) {
        ItemLooks looks;
        for (int related : related_[itemid]) {
            Item* item = params->getItem(related);
            if (item && !item->isSkin() && !item->isUnderwear()) add(looks, item->clone());
        }
        if (!looks.rgitem.empty()) things.push_back(std::move(looks));
    }
    ready_(&things);
}

}  // namespace zantalia
