#pragma once
#include "client/ui/DialogBase2.h"

namespace zantalia {

class Prod;

// "One moment...", while the products are on their way.
Ref<DialogBase2> noticeOfLoading();

// Says that an order is under way. There is one at most.
class ProcessingNotice {
public:
    enum class Closable { No, Yes };
    static void show(Closable closable = Closable::No);
    // The payment goes on elsewhere: whoever comes back from there finds his new gems.
    static void goOnInBrowser(const FString& title = LS("paymentchoice.popup_processing"),
                              const FString& text = LS("paymentchoice.popup_processing.browser"));
    static void close();
    static bool isShown();  // false, too, once the player has closed it
};

// What went wrong, in the server's words.
void showCheckoutError(const std::string& error);
void showCheckoutSuccess();
// The product costs more than the player may spend.
void askForHigherLimit(int idprod);

// Is it really a present?
class DialogConfirmGift : public DialogMessageBox {
public:
    DialogConfirmGift(const Prod& prod, const std::string& nameTo, const runtime::Callback<void()>& onContinue);
};

// Takes the PIN of a gift card.
class DialogGiftCard : public DialogBase2 {
public:
    // With a bonus it shows twice the gems.
    DialogGiftCard(int gemsNow, bool fGemOffer, const runtime::Callback<void()>& onRedeem);
    std::string stPin() const;

private:
    void buildCard(int gemsNow, bool fGemOffer);
    void buildEntry();
    void redeem();

    Ref<LocaleTextField> pin_;
    runtime::Callback<void()> onRedeem_;
};

}  // namespace zantalia
