#include "client/payment/DialogUpsell.h"

#include "client/payment/DialogPayment.h"

namespace zantalia {

DialogUpsell::DialogUpsell(const FString& text, const runtime::Callback<void()>& onGemCentralLink)
    : DialogMessageBox(LS("store.upsell.gems.title"), text,
                       Dlbs{runtime::make<Dlb>(LS("store.upsell.gems.button_buy_gems")), createDlbClose()}, 360) {
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, [onGemCentralLink] {
        if (onGemCentralLink) {
            return onGemCentralLink();
        }
        DialogPayment::showModal(DialogPayment::ktabGems);
    });
}

}  // namespace zantalia
