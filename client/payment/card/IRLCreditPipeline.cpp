#include "client/payment/card/IRLCreditPipeline.h"

#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/core/PlayerReset.h"
#include "client/core/localization/GlobalStringResources.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "client/model/NativeProperties.h"
#include "client/model/Pcache.h"
#include "client/payment/PaymentHelper.h"
#include "client/payment/card/IRLCreditCardInfo.h"
#include "client/protocol/WebserverRequest.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/DrawUtils.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "client/ui/ask.h"

namespace zantalia {

using namespace runtime;

static constexpr double kFooterHeight = 28;

static Ref<IRLCreditPipeline>& presentForm() {
    static auto& form = *new Ref<IRLCreditPipeline>;
    return form;
}

// Whose card is being charged, also when the form was closed meanwhile: the player hears how it went.
static std::vector<Ref<IRLCreditPipeline>>& chargingForms() {
    static auto& forms = *new std::vector<Ref<IRLCreditPipeline>>;
    return forms;
}

static const PlayerReset::Entry kDropForm([] {
    presentForm() = nullptr;
    chargingForms().clear();
});

void IRLCreditPipeline::open(int orderid, const Callback<void()>& onReady) {
    presentForm() = make<IRLCreditPipeline>(orderid);
    presentForm()->ready_ = onReady;
    presentForm()->ask();
}

// --- who pays ---

void IRLCreditPipeline::ask() {
    const WebserverRequest::Function failed(this, [this] { fail("no answer"); });
    WebserverRequest::kPaymentGetCustomerDetails.send(
        {{"orderID", std::to_string(orderid_)}},
        {this, [this](Event& event) { onDetails(event.targetAs<HttpRequest>()->text()); }}, failed, failed);
}

void IRLCreditPipeline::fail(const std::string& reason) {
    Output::warn("getCustomerDetails returned with error " + reason);
    ready_();
    inform(LS("paymentchoice.checkout_error.title"), LS("paymentchoice.PaymentForm.error.closed"));
    presentForm() = nullptr;
}

void IRLCreditPipeline::onDetails(const std::string& text) {
    const Xml reply = Xml::parse(text);
    if (reply.child("status").text() != "1") return fail(reply.child("statusMessage").text());
    static constexpr std::pair<const char*, const char*> kKnown[] = {
        {"email", "userEmail"}, {"country", "countryCode"}, {"street", "streetAddress"},
        {"city", "city"},       {"zipCode", "zip"},         {"name", "name"}};
    IRLCreditCardInfo::Values values;
    for (const auto& [field, child] : kKnown) {
        const std::string known = reply.child(child).text();
        values[field] = known == "null" ? "" : known;
    }
    DESCSTR = description_ = reply.child("productBillingDescription").text();
    PRICESTR = reply.child("productPrice").text();
    card_ = make<IRLCreditCardInfo>(orderid_, values, reply.child("testCard").text());
    auto validator = make<IRLCreditCardInfoVal>();
    validator->listen("change", this, &IRLCreditPipeline::onSending);
    validator->listen("Error", this, &IRLCreditPipeline::onRefused);
    validator->listen("complete", this, &IRLCreditPipeline::onComplete);
    dxWidth = 940;
    dyHeight = 450;
    auto layer = make<SpriteModal>();
    if (!registerPipeline(layer, {card_}, {validator})) return;
    startPipe();
    ready_();
    layer->showModal();
}

// --- the frame ---

void IRLCreditPipeline::drawPipelineUI() {
    SpriteModal& layer = *background();
    Graphics& g = layer.graphics();
    DrawUtils::fillRoundRect(g, 0, 0, dxWidth, dyHeight + kFooterHeight, Colors::Ink, 14);
    DrawUtils::fillRoundRect(g, 0, 0, dxWidth, dyHeight, Colors::Paper, 14);
    auto heading =
        TextHelper::buildDialogText(LS("paymentchoice.PaymentForm"), Styles::textformatButtonBig, Colors::Ink);
    heading->setPosition(panelX, 10);
    layer.addChild(heading);
    GenericPipeline::drawPipelineUI();
    auto close =
        layer.addChild(make<SpriteButton>(Kbutton::CloseX(), Btncontrol::Function(this, &IRLCreditPipeline::onClose)));
    close->setPosition(dxWidth - close->width() - 12, 8);
    drawFooter();
}

Ref<LocaleTextField> IRLCreditPipeline::addLink(const FString& text, double x, void (*follow)()) {
    auto link =
        background()->addChild(TextHelper::buildDialogText("", Styles::textformatDialogHeadingWhite, Colors::Lilac));
    link->setHtmlText(text);
    link->setPosition(x, dyHeight + (kFooterHeight - link->height()) / 2);
    link->listen("click", this, [follow] { follow(); });
    return link;
}

// Without an address nobody can be written to.
void IRLCreditPipeline::drawFooter() {
    addLink(LS("paymentchoice.PaymentForm.copyright", Kworld::current().name()), panelX, [] {});
    if (!NativeProperties::kSupportEmail.empty()) {
        addLink(LS("paymentchoice.PaymentForm.contact"), 300,
                [] { URLHelper::openWindow("mailto:" + NativeProperties::kSupportEmail, "_self"); });
    }
    errorLink_ = addLink(LS("paymentchoice.PaymentForm.transfail"), 700, [] {
        URLHelper::openWindow(Interface::getHostPathOffset() + "linkpage.jsp?page=paymenterror&env=" +
                              Kenv::current().toString() + "&locale=" + GlobalStringResources::getLocale());
    });
    errorLink_->setVisible(false);
}

void IRLCreditPipeline::refreshPipeNav() {
    setNext(activeStep().submitButton({this, &IRLCreditPipeline::clickNext}), dxWidth - 30, dyHeight - 10);
}

void IRLCreditPipeline::commonBackground(PipeStep& step, const std::string& stepKey) {
    constexpr int kBar = 30;
    step.setPosition(panelX, panelY);
    step.removeChildren();
    Graphics& g = step.graphics();
    g.clear();
    DrawUtils::fillRoundRect(g, 0, 0, panelWidth, panelHeight, Colors::PaperEdge, 8);
    DrawUtils::fillRoundRect(g, 1, 1, panelWidth - 2, panelHeight - 2, Colors::PaperShade, 8);
    DrawUtils::fillRoundRect(g, 0, 0, panelWidth, kBar, Colors::Violet, 8);
    auto title =
        step.addChild(TextHelper::buildDialogText(LS(stepKey), Styles::textformatDialogHeadingWhite, Colors::Cream));
    title->setPosition(12, (kBar - title->height()) / 2);
    const Player* me = Pcache::playerMe();
    auto order = step.addChild(TextHelper::buildDialogText(LS("paymentchoice.order_for", me ? me->getName() : "")));
    order->setPosition(12, panelHeight + 12);
    auto product = step.addChild(
        TextHelper::buildDialogText(DESCSTR + " / " + PRICESTR, Styles::textformatButtonBig, Colors::Ink));
    product->setPosition(12, panelHeight + 30);
}

// --- the payment ---

void IRLCreditPipeline::onSending() {
    chargingForms().emplace_back(this);
    hideNext();
    errorLink_->setVisible(true);
}

void IRLCreditPipeline::onRefused() {
    const Ref<IRLCreditPipeline> keep(this);
    std::erase(chargingForms(), keep);
    showNext();
    errorLink_->setVisible(true);
}

void IRLCreditPipeline::onComplete() {
    const Ref<IRLCreditPipeline> keep(this);
    std::erase(chargingForms(), keep);
    if (card_->fKeepCard()) QuickBuyInfo::clearQuickBuyInfo();  // now there is one
    inform(LS("paymentchoice.PaymentForm.thank_you"), LS("paymentchoice.PaymentForm.purchase_complete", description_));
    onClose();
    PaymentHelper::finish();
}

void IRLCreditPipeline::onClose() {
    const Ref<IRLCreditPipeline> keep(this);
    card_->forgetCard();
    GenericPipeline::onClose();
    if (presentForm() == this) presentForm() = nullptr;
}

}  // namespace zantalia
