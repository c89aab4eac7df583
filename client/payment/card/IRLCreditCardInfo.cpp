#include "client/payment/card/IRLCreditCardInfo.h"

#include "client/assets/ArtLibrary.h"
#include "client/boot/Kenv.h"
#include "client/boot/Kworld.h"
#include "client/core/localization/LocaleTextField.h"
#include "client/core/text/CountryData.h"
#include "client/core/text/HelperString.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "client/model/CacheSystemInfo.h"
#include "client/payment/PaymentHelper.h"
#include "client/payment/card/CardExpiry.h"
#include "client/payment/card/CardRules.h"
#include "client/payment/card/IRLCreditPipeline.h"
#include "client/protocol/UntilAnswered.h"
#include "client/ui/DialogBase2.h"
#include "client/ui/SpriteButton.h"
#include "client/ui/SpriteCombobox.h"
#include "client/ui/SpriteRadio.h"
#include "client/ui/Styles.h"
#include "client/ui/TextHelper.h"
#include "runtime/Inspector.h"

namespace zantalia {

using namespace runtime;

static constexpr double kLeft = 24, kRight = 476, kTop = 42, kRow = 50, kWide = 400, kLabelHeight = 18;
static constexpr int kFieldHeight = 25;

// Left who pays, right with what.
const IRLCreditCardInfo::Place IRLCreditCardInfo::kPlaces[] = {
    {"email", "email", kLeft, kTop, kWide},
    {"name", "name", kLeft, kTop + kRow, kWide},
    {"street", "street", kLeft, kTop + 2 * kRow, kWide},
    {"zipCode", "zip", kLeft, kTop + 3 * kRow, 120, 12},
    {"city", "city", kLeft + 130, kTop + 3 * kRow, kWide - 130},
    {"number", "number", kRight, kTop + kRow, kWide, 23, true},
    {"code", "code", kRight + 240, kTop + 2 * kRow, 100, 4, true}};

IRLCreditCardInfo::IRLCreditCardInfo(int orderid, Values defaultVals, std::string testCard)
    : orderid(orderid), testCard(std::move(testCard)), defaultVals_(std::move(defaultVals)) {}

void IRLCreditCardInfo::drawUI() {
    IRLCreditPipeline::commonBackground(*this, "paymentchoice.PaymentForm.card");
    for (const Place& place : kPlaces) addField(place);
    addCountries();
    addLabel(LS("paymentchoice.PaymentForm.expires"), kRight, kTop + 2 * kRow);
    expiry_ = addChild(make<CardExpiry>());
    expiry_->setPosition(kRight, kTop + 2 * kRow + kLabelHeight);
    auto picture = addChild(ArtLibrary::create(testCard.empty() ? "payment_other" : "payment_16"));
    picture->setScale(1.7);
    picture->setPosition(kRight + kWide - picture->width(), kTop + 3 * kRow + 8);
    if (!testCard.empty()) {
        auto note =
            TextHelper::buildWrappedText(Styles::textformatDialogHeading, LS("playmoney.note.card", testCard), kWide);
        note->setPosition(kRight, kTop + 4);
        note->setTextColor(Colors::RoseDark);
        addChild(note);
    }
    if (!Kworld::hasQuickBuyEnabled()) return;
    keep_ = addChild(make<SpriteCheckbox>(LS("paymentchoice.PaymentForm.keep"), false, std::nullopt, Colors::Ink));
    keep_->setPosition(kRight, kTop + 3 * kRow + kLabelHeight);
}

void IRLCreditCardInfo::addLabel(const FString& text, double x, double y) {
    auto label = TextHelper::buildDialogText(text);
    label->setPosition(x, y);
    addChild(label);
}

void IRLCreditCardInfo::addField(const Place& place) {
    addLabel(labelOf(place.field), place.x, place.y);
    auto field = addChild(DialogBase2::buildTextEntry(
        int(place.width), kFieldHeight, false, false, std::nullopt, Styles::textformatAccountCenterDialogText));
    field->setPosition(place.x, place.y + kLabelHeight);
    field->setName(std::string("card.") + place.field);
    if (place.fDigits) Inspector::hideTextOf(field->name());  // the card's number and code
    field->setMaxChars(place.maxChars);
    field->setTabIndex(int(fields_.size()) + 1);
    if (place.fDigits) field->setRestrict("0-9 ");
    if (const auto known = defaultVals_.find(place.field); known != defaultVals_.end()) field->setText(known->second);
    fields_[place.field] = field;
}

void IRLCreditCardInfo::addCountries() {
    addLabel(LS("paymentchoice.PaymentForm.country"), kLeft, kTop + 4 * kRow);
    country_ = make<SpriteCombobox>(220, SpriteCombobox::Options{.fListAbove = true, .heightMax = 300});
    for (const std::string& code : CountryData::getAlphaCountryCodes()) {
        country_->addTextItem(CountryData::getName(code), code);
    }
    const auto known = defaultVals_.find("country");
    country_->selectItemByValue(known == defaultVals_.end() || known->second.empty() ? "US" : known->second);
    country_->setPosition(kLeft, kTop + 4 * kRow + kLabelHeight);
    addChild(country_);
}

Ref<DisplayObject> IRLCreditCardInfo::submitButton(const Function& onClick) {
    return make<SpriteButtonText>(
        Kbutton::BigOrange(), LS("paymentchoice.PaymentForm.submit", IRLCreditPipeline::PRICESTR),
        Btncontrol::Function(this, [onClick] { onClick(); }), 150);
}

// --- entries ---

std::string IRLCreditCardInfo::value(const std::string& field) const {
    return HelperString::trim(fields_.at(field)->text());
}
std::string IRLCreditCardInfo::country() const { return country_->getSelectedValue().text().value_or(""); }
bool IRLCreditCardInfo::fKeepCard() const { return keep_ && keep_->fChecked(); }

FString IRLCreditCardInfo::labelOf(const std::string& field) const {
    const auto place =
        std::find_if(std::begin(kPlaces), std::end(kPlaces), [&](const Place& one) { return one.field == field; });
    return LS(std::string("paymentchoice.PaymentForm.") + place->label);
}

void IRLCreditCardInfo::forgetCard() {
    for (const char* field : {"number", "code"}) fields_.at(field)->setText("");
}

// --- the validator ---

std::optional<FString> IRLCreditCardInfoVal::faultOf(const IRLCreditCardInfo& card) {
    for (const char* field : {"email", "name", "street", "zipCode", "city", "number", "code"}) {
        if (card.value(field).empty()) return LS("paymentchoice.PaymentForm.error.missing", card.labelOf(field));
    }
    const std::string number = CardRules::digits(card.value("number"));
    if (!card.testCard.empty() && number != CardRules::digits(card.testCard)) {
        return LS("playmoney.note.card", card.testCard);
    }
    if (!CardRules::isNumber(number)) return LS("paymentchoice.PaymentForm.error.number");
    if (CardRules::isOver(card.expiry().month(), card.expiry().year(), CacheSystemInfo::now()))
        return LS("paymentchoice.PaymentForm.error.expired");
    if (!CardRules::isCode(card.value("code"))) return LS("paymentchoice.PaymentForm.error.code");
    if (!URLHelper::fKeepsSecrets(WebserverRequest::kPaymentCreditCard.url())) {
        return LS("paymentchoice.checkout_error.not_here");
    }
    return {};
}

void IRLCreditCardInfoVal::validate(PipeStep& step, const Good&, const Bad& bad) {
    auto& card = dynamic_cast<IRLCreditCardInfo&>(step);
    if (const auto fault = faultOf(card)) return bad(*fault, false);
    bad_ = bad;
    dispatchEvent(Event("change"));
    send(card);
}

// The number goes to the web server only, and is kept nowhere.
void IRLCreditCardInfoVal::send(IRLCreditCardInfo& card) {
    const std::string number = CardRules::digits(card.value("number"));
    Output::hide(number);
    Output::hide(card.value("number"));
    const WebserverRequest::Function failed(this, [this] { onReply(""); });
    FormVariables variables = card.expiry().variables();
    for (const auto& one : FormVariables{
             {"orderID", std::to_string(card.orderid)},
             {"env", Kenv::current().toString()},
             {"ccNumber", number},
             {"ccCVV2", card.value("code")},
             {"name", card.value("name")},
             {"email", card.value("email")},
             {"street", card.value("street")},
             {"city", card.value("city")},
             {"zipCode", card.value("zipCode")},
             {"country", card.country()},
             {"keepCard", card.fKeepCard() ? "true" : "false"}}) {
        variables.push_back(one);
    }
    sendUntilAnswered(WebserverRequest::kPaymentCreditCard, variables,
                      {this, [this](Event& event) { onReply(event.targetAs<HttpRequest>()->text()); }}, failed);
}

void IRLCreditCardInfoVal::onReply(const std::string& text) {
    const Xml reply = Xml::parse(text);
    if (reply.child("status").text() == "1") {
        dispatchEvent(Event("complete"));
        return;
    }
    if (!reply) PaymentHelper::updateGems();  // perhaps they have come all the same
    const std::string words = reply ? reply.child("statusMessage").text() : PaymentHelper::kUnknownOutcome;
    bad_(PaymentHelper::wordsFor(words), false);
    dispatchEvent(Event("Error"));  // a closed form ends by it
}

}  // namespace zantalia
