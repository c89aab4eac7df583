#pragma once
#include <map>

#include "client/inventory/list/ItemLooks.h"
#include "runtime/Callback.h"

namespace zantalia {

class EventReceivedRelatedItems;
class MessageHandlerDialogBuyItems;
struct ParamsGetItemInfo;

// Fetches things, each in all its looks, the one asked for first. What is sold for coins and for gems is one look.
class ItemVariations : public runtime::Shared {
public:
    using Ready = runtime::Callback<void(const std::vector<ItemLooks>*)>;  // none: the world doesn't answer

    ItemVariations(std::vector<int> rgitemid, bool fOtherLooks, Ready ready);
    ~ItemVariations();

private:
    void onRelatedItems(EventReceivedRelatedItems& event);
    void requestItems();
    void onItems(ParamsGetItemInfo* params);

    const std::vector<int> rgitemid_;
    const Ready ready_;
    runtime::Ref<MessageHandlerDialogBuyItems> handler_;
    std::size_t cAwaited_ = 0;
    std::map<int, std::vector<int>> related_;  // the looks of each, itself first
};

}  // namespace zantalia
