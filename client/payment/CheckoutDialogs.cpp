#include "client/payment/CheckoutDialogs.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kworld.h"
#include "client/core/PlayerReset.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/text/HelperString.h"
#include "client/payment/DialogPayment.h"
#include "client/payment/PaymentHelper.h"
#include "client/payment/Prod.h"
#include "client/protocol/UntilAnswered.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/KspriteLoading.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

// --- notices ---

Ref<DialogBase2> noticeOfLoading() {
    constexpr int kHalf = 18;  // of the sign
    auto notice = make<DialogBase2>(
        300, 100, DialogBase2::Dlbs(), LS("quickshop.dialog.loading"), DialogBase2::Options{.fCloseX = true});
    notice->addChild(KspriteLoading::Wave.create(Styles::colorBusy))
        ->setPosition(notice->xCenter() - kHalf, notice->yCenter() - kHalf);
    return notice;
}

static Ref<DialogMessageBox>& processingBox() {
    static auto& box = *new Ref<DialogMessageBox>;
    return box;
}

void ProcessingNotice::show(Closable closable) {
    if (processingBox()) return;
    DialogBase2::Dlbs buttons;
    if (closable == Closable::Yes) buttons.push_back(DialogBase2::createDlbClose());
    const auto box = processingBox() = make<DialogMessageBox>(LS("paymentchoice.popup_processing"), "", buttons);
    box->listen("close", box, [] { processingBox() = nullptr; });
    box->showModal();
}

void ProcessingNotice::close() {
    if (const Ref<DialogMessageBox> box = std::exchange(processingBox(), nullptr)) box->close();
}

static const PlayerReset::Entry kCloseNotice(&ProcessingNotice::close);

bool ProcessingNotice::isShown() { return bool(processingBox()); }

static void onBack(Event&) {
    stageGlobal()->removeEventListener("foreground", &onBack);
    PaymentHelper::updateGems();
    DialogPayment::notifyServerOfGemUpdate();
}

void ProcessingNotice::goOnInBrowser(const FString& title, const FString& text) {
    close();
    stageGlobal()->addEventListener("foreground", &onBack);
    inform(title, text);
}

void showCheckoutError(const std::string& error) {
    stage2d()->dispatchEvent(Event("updateGems"));  // perhaps they have come all the same
    make<DialogMessageBox>(LS("paymentchoice.checkout_error.title"), PaymentHelper::wordsFor(error), std::nullopt, 400)
        ->showModal();
}

void showCheckoutSuccess() {
    inform(LS("purchase_center.quickbuy.success.title"), LS("purchase_center.quickbuy.success.text"));
}

void askForHigherLimit(int idprod) {
    const auto ask = [idprod] {
        sendUntilAnswered(
            WebserverRequest::kPaymentRequestLimitIncrease, {{"productID", std::to_string(idprod)}}, nullptr, nullptr);
        inform(LS("paymentchoice.checkout.transaction_limits.confirmation.title"),
               LS("paymentchoice.checkout.transaction_limits.confirmation.message"));
    };
    const auto yes = DialogBase2::createDlbYes();
    yes->listen(EventDlbClick::DLB_CLICK, yes, ask);  // nobody else may be left who knows the product
    static Weak<DialogMessageBox> asking;             // another order may have been refused behind it
    if (asking) asking->close();
    const auto box = make<DialogMessageBox>(
        LS("paymentchoice.checkout_error.title"), LS("paymentchoice.checkout.transaction_limits.message"),
        DialogBase2::Dlbs{yes, DialogBase2::createDlbNo()}, 500);
    asking = box;
    box->showModal();
}

// --- presents ---

DialogConfirmGift::DialogConfirmGift(const Prod& prod, const std::string& nameTo, const Callback<void()>& onContinue)
    : DialogMessageBox(
          LS("paymentchoice.dialog_gift_confirm.title"),
          LS(prod.isMembership() ? "paymentchoice.dialog_gift_confirm.message_membership"
                                 : "paymentchoice.dialog_gift_confirm.message_gems",
             prod.description, nameTo),
          Dlbs{make<Dlb>(LS("dialog.button_continue")), createDlbCancel()}, 550) {
    rgdlb[0]->listen(EventDlbClick::DLB_CLICK, this, [onContinue] { onContinue(); });
    constexpr int kReminder = 35;
    auto reminder = TextHelper::buildWrappedText(
        TextHelper::setFormat(15, *Styles::textformatDialogHeading.font, Colors::TealDark),
        LS("paymentchoice.dialog_gift_confirm.reminder", nameTo), dxWidthInner());
    resize(-1, dyHeightInner() + kReminder, true);
    reminder->setPosition(xLeft(), yBottom() - reminder->height());
    addChild(reminder);
}

// --- gift cards ---

static constexpr int kCardWidth = 830, kEntryAt = 280;

DialogGiftCard::DialogGiftCard(int gemsNow, bool fGemOffer, const Callback<void()>& onRedeem)
    : DialogBase2(kCardWidth, Kworld::current().fDazmora() ? 395 : 370, {}, LS("paymentchoice.giftcard.title"),
                  {.fCloseX = true}),
      onRedeem_(onRedeem) {
    layout();
    buildCard(gemsNow, fGemOffer);
    buildEntry();
}

void DialogGiftCard::buildCard(int gemsNow, bool fGemOffer) {
    const auto card = ArtLibrary::create<Container>("GiftCard_ZT");
    static constexpr std::pair<const char*, const char*> kTexts[] = {
        {"card_description", "description"},
        {"plus_residency", "plus_residency"},
        {"enter_pin", "enter_pin"},
        {"back_of_card", "back_of_card"},
        {"pin_is_here", "pin_is_here"}};
    for (const auto& [name, key] : kTexts) {
        DisplayObject* field = card->childByName(name);
        if (!field) field = static_cast<Container*>(card->childByName("residencyText"))->childByName(name);
        LocaleTextField::replaceTextField(
            dynamic_cast<TextField*>(field), LS(std::string("paymentchoice.giftcard.") + key));
    }
    SpriteHelper::setTextByName(card.get(), "world", Kworld::current().toString());
    card->setPosition(xCenter() - card->width() / 2, yTop());
    addChild(card);
    if (!fGemOffer) return;
    auto badge = make<Sprite>();
    auto number = TextHelper::buildDialogText(std::to_string(2 * gemsNow), Styles::textformatButtonHuge, Colors::White);
    DrawUtils::fillRoundRect(badge->graphics(), -10, -4, number->width() + 20, number->height() + 8, Colors::Black, 10);
    badge->addChild(number);
    badge->setRotation(-12);
    badge->setPosition(card->x() + 240, card->y() + 60);
    addChild(badge);
}

void DialogGiftCard::buildEntry() {
    pin_ = buildTextEntry(275, 32, false, false, std::nullopt,
                          TextHelper::setFormat(18, *Styles::textformatTextboxEntry.font, Colors::Ink));
    pin_->setName("pin");
    pin_->setTabIndex(1);
    auto label = TextHelper::buildDialogText(
        LS("paymentchoice.giftcard.enter_pin.label"), Styles::textformatButtonBig, Styles::textformatDialogText.color);
    auto button = make<SpriteButtonText>(
        Kbutton::BigOrange(), LS("paymentchoice.giftcard.enter_pin.redeem"),
        Btncontrol::Function(this, &DialogGiftCard::redeem), 140);
    constexpr double kGap = 12;
    double x = xCenter() - (label->width() + pin_->width() + button->width() + 2 * kGap) / 2;
    for (const Ref<DisplayObject>& part :
         {Ref<DisplayObject>(label), Ref<DisplayObject>(pin_), Ref<DisplayObject>(button)}) {
        part->setPosition(x, yTop() + kEntryAt - 26 - part->height() / 2 + 20);
        x += part->width() + kGap;
        addChild(part);
    }
}

std::string DialogGiftCard::stPin() const { return HelperString::trim(pin_->text()); }

void DialogGiftCard::redeem() {
    if (!stPin().empty()) return onRedeem_();
    inform(LS("paymentchoice.giftcard.enter_pin.error.title"), LS("paymentchoice.giftcard.enter_pin.error.message"));
}

}  // namespace zantalia
