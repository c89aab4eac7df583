#include "client/payment/DialogUpsell.h"

#include "client/payment/DialogPayment.h"

namespace zantalia {

DialogUpsell::DialogUpsell(const FString& text, const runtime::Callback<void()>& functionOnGemCentralLink)
    : DialogMessageBox(LS("store.upsell.gems.title"), text,
                       Dlbs{runtime::make<Dlb>(LS("store.upsell.gems.button_buy_gems")), createDlbClose()}, 360) {
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, [functionOnGemCentralLink] {
        if (functionOnGemCentralLink) {
            return functionOnGemCentralLink();
        }
        DialogPayment::showModal(DialogPayment::ktabGems);
    });
}

}  // namespace zantalia
