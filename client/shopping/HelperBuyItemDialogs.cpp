#include "client/shopping/HelperBuyItemDialogs.h"

#include "client/boot/Kworld.h"
#include "client/catalog/SpriteFirstOutOfCoins.h"
#include "client/core/web/SystemLink.h"
#include "client/payment/DialogQuickBuy.h"
#include "client/payment/QuickBuyInfo.h"
#include "client/shell/ShellDialogs.h"

namespace zantalia {

static constexpr int kWidth = 400;

static const ShellDialogs::Entry kNoGems("needgems", [](Shell&, int) -> Ref<runtime::DisplayObject> {
    HelperBuyItemDialogs::showNeedGemsDialog(LS("store.upsell.gems.title"), LS("quickshop.buying.not_enough_gems"));
    return nullptr;
});
static const ShellDialogs::Entry kNoCoins("needcoins", [](Shell&, int) -> Ref<runtime::DisplayObject> {
    HelperBuyItemDialogs::showNeedCoinsDialog(LS("quickshop.buying.not_enough_coins"));
    return nullptr;
});

static Ref<Dlb> link(const char* key, const char* to) {
    auto button = runtime::make<Dlb>(LS(key));
    button->listen(EventDlbClick::DLB_CLICK, button, [to] { SystemLink::navigateTo(to); });
    return button;
}

static void showOnce(const FString& title, const FString& message, const DialogBase2::Dlbs& buttons) {
    static runtime::Weak<DialogMessageBox> shown;
    if (const auto before = shown.lock(); before && before->stage()) return;
    const auto box = runtime::make<DialogMessageBox>(title, message, buttons, kWidth);
    box->showModal();
    shown = box;
}

void HelperBuyItemDialogs::showNeedGemsDialog(const FString& errorTitle, const FString& message) {
    const auto show = [errorTitle, message](const Ref<QuickBuyInfo>& card) {
        if (card != QuickBuyInfo::None()) return DialogQuickBuy::show();
        const DialogBase2::Dlbs buttons{
            link("quickshop.buying.button_buy_gems", "payment/buygems"), DialogBase2::createDlbClose()};
        showOnce(errorTitle, message, buttons);
    };
    QuickBuyInfo::getQuickBuyInfo({QuickBuyInfo::None(), show});
}

void HelperBuyItemDialogs::showNeedCoinsDialog(const FString& message) {
    const auto show = [message] {
        DialogBase2::Dlbs buttons{DialogBase2::createDlbCancel()};
        FString text = message;
        if (Kworld::current().fDazmora()) {
            buttons.insert(buttons.begin(), link("dialog.not_enough_coins.button_coins", "menu/coin_default"));
        } else {  // nobody sells them here
            text = FS(message.toString() + "\n\n" + LS("poker.getCoins.text").toString());
        }
        showOnce(LS("dialog.not_enough_coins.title"), text, buttons);
    };
    SpriteFirstOutOfCoins::show({QuickBuyInfo::None(), show});
}

}  // namespace zantalia
