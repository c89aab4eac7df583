/*
 * Builds the list of ways to pay: a header with the price, and one row for each method. Rows are
 * made anew for each chosen product, and each has a mediator that connects it to the context. A
 * press raises PURCHASE on the row; the mediator writes the details into the shared choice and
 * only then passes the event on to the context. A row for the stored card differs from the others:
 * it asks for the security code and has a second button for paying without that card.
 */
#include "client/payment/center/PaymentsContainer.h"

#include "client/assets/ArtLibrary.h"
#include "client/diag/Output.h"
#include "client/diag/Tracking.h"
#include "client/payment/center/Mediator.h"
#include "client/payment/center/UIButton.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/SpriteHelper.h"
#include "client/ui/TextHelper.h"
#include "client/ui/textFields.h"

namespace zantalia {

using namespace runtime;

namespace {

class PaymentContainerHeaderMediator : public Mediator<PaymentsContainerHeader> {
public:
    using Mediator::Mediator;
    void onRegister() {
        context_.listen(ProductEvent::SELECTED, this, [this] {
            const Ref<Prod> prod = context_.payments->getProductById(context_.choice.selectedProductId);
            // An unknown product and one without a localized price both show as "0.00".
            const bool fPrice = prod && !prod->localizedPrice.empty();
            view_.setCart(fPrice ? prod->localizedPrice : "0.00");
        });
    }
};

class PaymentOptionMediator : public Mediator<PaymentOption> {
public:
    using Mediator::Mediator;
    void onRegister() {
        // An id of 0 counts as not set.
        if (!view_.id()) throw std::logic_error("PaymentOptionMediator.onRegister()... payment id is not set!!!");
        view_.listen(ProductEvent::PURCHASE, this, &PaymentOptionMediator::onPurchase);
        const Ref<Prod> prod = context_.payments->getProductById(context_.choice.selectedProductId);
        view_.setPrice(prod ? prod->localizedPrice : "A$0.00");
    }

private:
    void onPurchase(PayloadEvent& event) {
        // The whole choice is written before the event reaches the context, whose listeners may
        // read it. An ordinary purchase carries neither flag nor code, so it stores false and an
        // empty text, replacing what an earlier attempt left there.
        context_.choice.isQuickBuy = event.payload->flag("isQuickBuy");
        context_.choice.cvv = event.payload->text("cvv").value_or("");
        if (!context_.choice.isQuickBuy) context_.payments->clearQuickBuyInfo();
        context_.choice.selectedPaymentId = int(event.payload->number("id").value_or(0));
        // A copy is sent, since the original is still being dispatched by the row.
        context_.dispatchEvent(*event.clone());
    }
};

}  // namespace

// --- header ---

PaymentsContainerHeader::PaymentsContainerHeader(PaymentCenterContext& context)
    : art_(addChild(ArtLibrary::create<Container>("PaymentHeaderAsset"))) {
    setText("title_tf", LS("paymentcenter.cart_type").toString());
    setCart("");
    mediate<PaymentContainerHeaderMediator>(*this, context);
}

void PaymentsContainerHeader::setText(const char* field, const std::string& text) {
    TextHelper::setFieldText(dynamic_cast<TextField*>(art_->childByName(field)), text, 0, true);
}

void PaymentsContainerHeader::setCart(const std::string& price) {
    setText("cart_tf", price.empty() ? "" : LS("paymentcenter.cart_title").toString() + " " + price);
}

// --- one way to pay ---

PaymentOption::PaymentOption(const PaymentData& data, PaymentCenterContext& context)
    : id_(data.id), art_(addChild(ArtLibrary::create<Clip>("PaymentItemAsset"))) {
    GoogleTrack::trackLowVolume("Payment_ButtonCreated");
    // The layout is picked before any field is looked up, because the stored card's row uses
    // fields of its own, such as "cvv_tf".
    art_->gotoAndStop(data.isQuickBuy() ? "quick_buy" : "default");
    setText("label_tf", data.label);
    if (data.isQuickBuy()) {
        showQuickBuy(data);
    } else {
        // The whole row reacts to a click, so its button gets no callback. A row with the stored
        // card has a field to type in, so there only the two buttons act.
        setButtonMode(true);
        listen("click", this, &PaymentOption::buy);
        button_ = make<PaymentButton>();
    }
    auto* place = dynamic_cast<Container*>(art_->childByName("button_container"));
    place->removeChildren();
    place->addChild(button_);
    button_->setName("pay_" + std::to_string(id_));
    showIcon();
    // Comes last: the mediator calls setPrice(), which needs button_.
    mediate<PaymentOptionMediator>(*this, context);
}

void PaymentOption::setText(const char* field, const std::string& text) {
    auto* shown = dynamic_cast<TextField*>(art_->childByName(field));
    TextHelper::setFieldText(shown, text, 0, true);
    // Keeps the text from catching the click meant for the row.
    if (shown) shown->setTouchable(false);
}

// The label is the same for every price; the amount itself stands in the header.
void PaymentOption::setPrice(const std::string&) {
    GoogleTrack::trackLowVolume("Payment_ButtonValueSet");
    button_->setLabel(LS("store.navigation.button_checkout"));
}

void PaymentOption::showIcon() {
    auto* icons = dynamic_cast<Clip*>(art_->childByName("icons_container"));
    // Method 59 looks for the frame "payment_59"; without one the row shows "payment_other" and a
    // warning is logged.
    const std::string label = FRAME_LABEL_TOKEN + std::to_string(id_);
    if (!icons) return;
    if (icons->labelFrame(label)) return icons->gotoAndStop(label);
    Output::warn("Payment Icon Missing for: " + std::to_string(id_));
    icons->gotoAndStop("payment_other");
}

// An ordinary purchase forgets the stored card: the player chose another way.
void PaymentOption::buy() {
    GoogleTrack::trackLowVolume("Payment_ButtonClicked");
    // Leaving out "isQuickBuy" is what makes the mediator clear the stored card.
    dispatchEvent(PayloadEvent(ProductEvent::PURCHASE, make<NamedValues>(PaymentCenterContext::Payload{{"id", id_}})));
}

// --- with the stored card ---

void PaymentOption::showQuickBuy(const PaymentData& data) {
    button_ = make<PaymentButton>(Callback<void()>(this, &PaymentOption::buyWithStoredCard));
    setText("label_tf", LS("purchase_center.quickbuy.use", data.quickBuyCardType(), data.quickBuyLast4()).toString());
    setText("message_tf", LS("paymentcenter.quickbuy.cvv2").toString());
    auto* place = dynamic_cast<Container*>(art_->childByName("switch_button"));
    if (auto* clip = dynamic_cast<Clip*>(place)) clip->stop();
    place->removeChildren();
    // Switching buys at once with the same payment id, but as an ordinary purchase.
    auto other = make<UIButton>("SwitchButtonAsset", Callback<void()>(this, &PaymentOption::buy));
    other->setLabel(LS("paymentcenter.quickbuy.switch_credit_card"));
    place->addChild(other);
    cvv_ = dynamic_cast<TextField*>(art_->childByName("cvv_tf"));
    cvv_->setMouseEnabled(true);
    cvv_->setType(TextField::Type::Input);
    cvv_->setMaxChars(4);
    cvv_->setRestrict("0-9");
    cvv_->setText(DEFAULT_CVV_CODE);
    leaveOnEnter(*cvv_);
    cvv_->listen("focusIn", this, [this] { onCvvFocus(true); });
    cvv_->listen("focusOut", this, [this] { onCvvFocus(false); });
}

void PaymentOption::onCvvFocus(bool fFocused) {
    // The placeholder vanishes when the field gains focus and returns if it is left empty; a typed
    // code stays.
    if (fFocused && cvv_->text() == DEFAULT_CVV_CODE) cvv_->setText("");
    if (!fFocused && cvv_->text().empty()) cvv_->setText(DEFAULT_CVV_CODE);
}

void PaymentOption::buyWithStoredCard() {
    const std::string code = cvv_->text();
    // The field admits only digits, at most four, so length is what remains to check: "12" brings
    // the message, "123" and "1234" go through. An untouched placeholder is refused too.
    if (code.size() < 3 || code.size() > 4 || code == DEFAULT_CVV_CODE) {
        make<DialogMessageBox>(
            LS("purchase_center.error.title"), LS("purchase_center.error.enter_cvv"), std::nullopt, 450)
            ->showModal();
        return;
    }
    // code is a copy, so the field can be reset before the event goes out, and the typed digits do
    // not stay on the screen.
    cvv_->setText(DEFAULT_CVV_CODE);
    dispatchEvent(PayloadEvent(
        ProductEvent::PURCHASE,
        make<NamedValues>(PaymentCenterContext::Payload{{"id", id_}, {"isQuickBuy", true}, {"cvv", code}})));
}

// --- the list ---

PaymentsContainer::PaymentsContainer(PaymentCenterContext& context)
    : context_(context), rows_(addChild(make<Sprite>())) {
    constexpr int kHeader = 42;
    auto header = addChild(make<PaymentsContainerHeader>(context));
    // The header stands above the origin, so the rows begin at y = 0 and the container's position
    // is that of the first row.
    header->setY(-kHeader);
    header->setCart("0.00");
}

void PaymentsContainer::setPaymentOptions(const std::vector<PaymentData>& options) {
    rows_->removeChildren();
    // Each row starts below the real height of the one before: rows 60 high stand at 0, 70 and
    // 140. An empty list leaves just the header.
    double y = 0;
    for (const PaymentData& data : options) {
        auto row = make<PaymentOption>(data, context_);
        row->setY(y);
        rows_->addChild(row);
        y += row->height() + OPTION_MARGIN;
    }
}

}  // namespace zantalia
