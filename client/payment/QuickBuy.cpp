/*
 * Sells gem packs for the stored card without the full payment dialog. The constructor asks for
 * the card and the products; once the products are in, the view is built if there is a card, and
 * otherwise the player goes on to the payment dialog. Choosing a pack redraws the column, and
 * buying checks the code and starts the checkout. The owner follows it through the events "ready",
 * "failed" and "complete".
 */
#include "client/payment/QuickBuy.h"

#include "client/boot/ComponentFactory.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/payment/DialogPayment.h"
#include "client/payment/HelperProductCheckout.h"
#include "client/payment/card/CardRules.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"

namespace zantalia {

using namespace runtime;

// The card's part has a fixed place. Four packs take 4 * 50 + 3 * 10 = 230, which leaves 56 above
// kCardTop for the note and the gap below it.
static constexpr double kQuickWidth = 436, kPackHeight = 50, kPackGap = 10, kCardTop = 286;

QuickBuy::QuickBuy() : column_(addChild(make<Sprite>())) {
    // onProducts looks at card_ when the products arrive, and a card that isn't there by then
    // counts as none.
    QuickBuyInfo::getQuickBuyInfo({this, [this](const Ref<QuickBuyInfo>& info) { card_ = info; }});
    PaymentHelper::getProductsAndPaymentMethods({this, &QuickBuy::onProducts}, 0, {}, {this, &QuickBuy::onFailed});
}

void QuickBuy::onFailed() {
    addChild(TextHelper::buildWrappedText(
        Styles::textformatDialogText, LS("purchase_center.quickbuy.no_packs"), kQuickWidth));
    dispatchEvent(Event("failed"));
}

void QuickBuy::onProducts(const Xml& xml) {
    packs_ = Prod::gatherProd(Prod::parse(xml), Kprod::Gems);
    // Also guards what follows: showCard reads card_, and packs_[0] needs at least one pack.
    if (packs_.empty() || !card_) return payOtherwise();
    auto note = TextHelper::buildWrappedText(Styles::textformatDialogText, xml.child("note").text(), kQuickWidth);
    addChild(note);
    column_->setY(note->height() + kPackGap);
    showCard();
    // Draws the column for the first time. From here on chosen_ is the id of a pack in packs_,
    // which buy() relies on.
    choose(packs_[0]->idprod);
    dispatchEvent(Event("ready"));
}

// The chosen one is orange.
void QuickBuy::showPacks() {
    // A button gets its colour when it is made, so a new choice makes all of them anew.
    column_->removeChildren();
    double y = 0;
    for (const Ref<Prod>& pack : packs_) {
        const bool fChosen = pack->idprod == chosen_;
        // The id is captured by value, as the loop's variable is gone by the time of a click.
        auto button = column_->addChild(make<SpriteButtonText>(
            fChosen ? Kbutton::BigOrange() : Kbutton::Standard(), pack->description + "  " + pack->localizedPrice,
            Btncontrol::Function(this, [this, id = pack->idprod] { choose(id); }), int(kQuickWidth), int(kPackHeight)));
        button->setY(y);
        y += kPackHeight + kPackGap;
    }
}

void QuickBuy::choose(int idprod) {
    chosen_ = idprod;
    showPacks();
}

void QuickBuy::showCard() {
    auto card = addChild(TextHelper::buildDialogText(
        LS("purchase_center.quickbuy.use", card_->cardType, card_->last4Digits), Styles::textformatDialogHeading,
        Styles::textformatDialogText.color));
    card->setPosition(0, kCardTop);
    auto label =
        addChild(TextHelper::buildDialogText(LS("purchase_center.quickbuy.entercvv"), Styles::textformatDialogText));
    label->setPosition(0, kCardTop + 28);
    code_ = addChild(DialogBase2::buildTextEntry(70, 25));
    // Placed after the label's real width, which differs with the language.
    code_->setPosition(label->width() + 10, kCardTop + 24);
    code_->setName("quickbuy.code");
    code_->setMaxChars(4);
    // Limits what can be typed; whether it is a full code is decided in buy().
    code_->setRestrict("0-9");
    auto buy = addChild(make<SpriteButtonText>(
        Kbutton::BigOrange(), LS("purchase_center.quickbuy.buy"), Btncontrol::Function(this, &QuickBuy::buy), 150));
    buy->setPosition(kQuickWidth - buy->width(), kCardTop + 66);
    auto other = addChild(make<SpriteButtonText>(Kbutton::Standard(), LS("purchase_center.quickbuy.diffcard"),
                                                 Btncontrol::Function(this, &QuickBuy::payOtherwise)));
    // Centred on the taller or lower neighbour: heights of 40 and 30 would put it 5 further down.
    other->setPosition(0, buy->y() + (buy->height() - other->height()) / 2);
}

void QuickBuy::buy() {
    const std::string code = code_->text();
    if (!CardRules::isCode(code)) {
        make<DialogMessageBox>(
            LS("purchase_center.error.title"), LS("purchase_center.error.enter_cvv"), std::nullopt, 450)
            ->showModal();
        // Nothing is sent and no event goes out, so the player can correct the code and try again.
        return;
    }
    const auto pack =
        std::find_if(packs_.begin(), packs_.end(), [this](const Ref<Prod>& one) { return one->idprod == chosen_; });
    // The code was copied above, so the field can be emptied before the checkout begins.
    code_->setText("");
    // The pack, the card and the stage are still read after this event.
    dispatchEvent(Event("complete"));
    make<HelperProductCheckout>(
        *stage2d(),
        HelperProductCheckout::Purchase{
            .prod = *pack, .kpayid = card_->kpayid, .quickBuyID = card_->quickPayID, .cvv2 = code})
        ->checkout();
}

void QuickBuy::payOtherwise() {
    // Reached by the button as well as from onProducts, so the owner may hear "complete" without a
    // "ready" before it.
    dispatchEvent(Event("complete"));
    DialogPayment::showModal(DialogPayment::ktabGems);
}

static const Components::Entry<QuickBuy> kQuickBuyModule("quickbuy");

}  // namespace zantalia
