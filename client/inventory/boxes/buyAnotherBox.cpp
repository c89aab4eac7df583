#include "client/inventory/boxes/buyAnotherBox.h"

#include "client/shopping/HelperBuyItem.h"
#include "client/ui/DialogBase2.h"

namespace zantalia {

using namespace runtime;

static void askToOpen(const Ref<Item>& box, const std::function<void(const Ref<Item>&)>& onOpen) {
    const DialogBase2::Dlbs buttons = {DialogBase2::createDlbYes(), DialogBase2::createDlbNo()};
    buttons[0]->listen(EventDlbClick::DLB_CLICK, buttons[0], [box, onOpen] {
        box->setStatus(Item::kStatusCarried);
        onOpen(box);
    });
    make<DialogMessageBox>(FS(box->getName()), LS("profile.mystery_box.button_open_now"), buttons, 450)->showModal();
}

void buyAnotherBox(const Item& box, Player& receiver, const std::function<void(const Ref<Item>&)>& onOpen) {
    auto purchase = make<HelperBuyItem>();
    purchase->listen(EventBuyItemComplete::BUY_ITEM_COMPLETE, purchase, [onOpen](EventBuyItemComplete& event) {
        if (event.kserror.fSuccess()) askToOpen(event.rgitem.front(), onOpen);
    });
    purchase->buyItem(box, receiver, {.kshoppingmethod = KshoppingMethod::MysteryBoxDialog, .fShowSuccess = false});
}

}  // namespace zantalia
