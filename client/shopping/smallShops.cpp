// The shops that the frame opens: for what somebody lacks, and for presents.
#include "client/shell/SmallShop.h"
#include "client/shopping/DialogBuyGift.h"

namespace zantalia {

using namespace runtime;

static Ref<DialogBuyItemsBase> makeShop(const SmallShop& shop) {
    if (shop.type == "quick" || shop.type == "suggested") {
        return make<DialogQuickShop>(*shop.player, shop.itemIDs, true, Purchase(), shop.title);
    }
    if (shop.type != "key") return nullptr;
    const DialogBuyItemsBase::Words words = {shop.title, LS("quickshop.buying.button_buy")};
    return make<DialogBuyItemsBase>(words, *shop.player, shop.itemIDs, false, Purchase());
}

static Ref<DisplayObject> openShop(const SmallShop& shop) {
    const std::pair<const char*, const Kgift*> gifts[] = {
        {"gift", &Kgift::Profile}, {"condogift", &Kgift::Condo}, {"gardengift", &Kgift::Garden}};
    for (const auto& [name, kgift] : gifts) {
        if (shop.type == name) return showGifts(*kgift, *shop.player, shop.onBuy);
    }
    const Ref<DialogBuyItemsBase> dialog = makeShop(shop);
    if (!dialog) return nullptr;
    dialog->listen(EventBuyItemComplete::BUY_ITEM_COMPLETE, dialog, [onBuy = shop.onBuy](EventBuyItemComplete& event) {
        if (!event.kserror.fSuccess()) return;
        for (const Ref<Item>& item : event.rgitem) onBuy(item);
    });
    dialog->showModal();
    return dialog;
}

[[maybe_unused]] static const auto kOpens = SmallShop::open = openShop;

}  // namespace zantalia
