#include "client/payment/PaymentHelper.h"

#include "client/boot/Interface.h"
#include "client/boot/Kenv.h"
#include "client/boot/Plat.h"
#include "client/core/PlayerReset.h"
#include "client/core/localization/LString.h"
#include "client/core/text/Utf.h"
#include "client/diag/Output.h"
#include "client/model/NativeProperties.h"
#include "client/model/Pcache.h"
#include "client/payment/DialogPayment.h"
#include "client/payment/DialogQuickBuy.h"
#include "client/payment/DialogUpsell.h"
#include "client/payment/Kpayid.h"
#include "client/payment/Prod.h"
#include "client/protocol/JspPosts.h"
#include "client/protocol/UntilAnswered.h"
#include "client/shell/social/ZTFacebook.h"
#include "runtime/Codec.h"

namespace zantalia {

using namespace runtime;

static constexpr char kIoError[] = "IO Error", kSecurityError[] = "Security Error";

static std::optional<ProductCampaignData>& campaign() {
    static std::optional<ProductCampaignData> campaign;
    return campaign;
}

static const PlayerReset::Entry kForgetCampaign(&PaymentHelper::clearCampaignData);

static int useridLastGift = 0;  // who gets what was ordered last; 0: the player himself

// Callbacks need an object; what these hold belongs to nobody else.
static const Ref<QuickBuyInfo>& always() { return QuickBuyInfo::None(); }

// `onEnd` hears the reply's text, or why there is none.
static void ask(WebserverRequest& request, FormVariables variables,
                const std::function<void(const std::string& text, const char* failure)>& onEnd) {
    const auto failed = [&](const char* failure) {
        return WebserverRequest::Function(always(), [onEnd, failure](Event&) { onEnd("", failure); });
    };
    request.send(std::move(variables),
                 {always(), [onEnd](Event& event) { onEnd(event.targetAs<HttpRequest>()->text(), nullptr); }},
                 failed(kSecurityError), failed(kIoError));
}

// An order is paid once, however often that is asked for: so it is, until there is an answer.
static void askUntilAnswered(WebserverRequest& request, FormVariables variables,
                             const std::function<void(const std::string& text, const char* failure)>& onEnd) {
    sendUntilAnswered(request, std::move(variables),
                      {always(), [onEnd](Event& event) { onEnd(event.targetAs<HttpRequest>()->text(), nullptr); }},
                      {always(), [onEnd](Event&) { onEnd("", kIoError); }});
}

// The session is the player's whole credential.
static void dump(const char* heading, const FormVariables& variables) {
    std::string text = heading;
    for (const auto& [name, value] : variables) text += "\n" + name + (name == "sessionID" ? "" : " = " + value);
    Output::trace(text);
}

std::string ParamsInitiatePaymentResponse::toString() const {
    return "[ParamsInitiatePaymentResponse kresult=" + std::to_string(kresult) + " stRedirectUrl=" + redirectUrl +
           " orderid=" + std::to_string(orderid) + " merchantOrderID=" + merchantOrderID +
           " isSubscription=" + (isSubscription ? "true" : "false") + " stError=" + error + "]";
}

// --- products ---

void PaymentHelper::getProductsAndPaymentMethods(const OnProducts& onResult, int useridGiftPayment, Variables variables,
                                                 const Callback<void()>& onFailed) {
    if (useridGiftPayment) {
        variables.insert(variables.begin(), {"recipientUserID", std::to_string(useridGiftPayment)});
    }
    variables.emplace_back("env", Kenv::current().toString());
    const auto send = [onResult, onFailed](FormVariables all) {
        ask(WebserverRequest::kPaymentGetProductsAndPaymentMethods, std::move(all),
            [onResult, onFailed](const std::string& text, const char* failure) {
                if (failure) {
                    Output::trace(failure);
                    return onFailed();
                }
                Xml reply = Xml::parse(text);
                if (!reply) {
                    reply = Xml::parse("<response><status>3</status><statusMessage>Error</statusMessage></response>");
                }
                Output::trace(reply.write());
                onResult(reply);
            });
    };
    if (!Plat::current().fSupportsAppStorePayment()) return send(std::move(variables));
    Pcache::waitForPlayerMe({always(), [send, variables] {
                                 FormVariables all = variables;
                                 all.emplace_back("sessionID", Interface::sessionID());
                                 all.emplace_back("userID", std::to_string(Pcache::useridMe()));
                                 send(std::move(all));
                             }});
}

void PaymentHelper::getRedeemableProd(const Callback<void(const Ref<Prod>&)>& onRedeem) {
    getProductsAndPaymentMethods({always(), [onRedeem](const Xml& xml) {
                                      for (const Ref<Prod>& prod : Prod::parse(xml)) {
                                          if (prod->idprod == REDEEMABLE_PRODUCT_ID) return onRedeem(prod);
                                      }
                                  }});
}

void PaymentHelper::getNetworkCurrency(const Callback<void(const Variables&)>& callback) {
    if (!Kenv::current().fIsFacebookEnv()) return callback({});
    ZTFacebook::getInstance().getUsersCurrency({always(), [callback](const Json& currency) {
                                                    Variables variables;
                                                    for (const Json::Member& member : currency.members()) {
                                                        variables.emplace_back(member.name, member.value.text());
                                                    }
                                                    callback(variables);
                                                }});
}

// --- orders ---

ParamsInitiatePaymentResponse PaymentHelper::readOrder(const Xml& reply, const char* status) {
    using Response = ParamsInitiatePaymentResponse;
    if (!reply) return {.error = PaymentHelper::kUnknownOutcome};
    const std::string code = reply.child(status).text();
    if (code == "4") return {.kresult = Response::KresultOverLimit};
    if (code != "1") return {.error = reply.child("statusMessage").text()};
    return {.kresult = Response::KresultSuccess,
            .redirectUrl = reply.child("redirectURL").text(),
            .orderid = reply.child("orderID").integer(),
            .merchantOrderID = reply.child("merchantOrderID").text(),
            .isSubscription = lowerCase(reply.child("isSubscription").text()) == "true"};
}

void PaymentHelper::initiatePayment(int idprod, int kpayid, const OnOrder& onComplete, int useridGiftPayment,
                                    bool ignoreCountryOverride, const Variables& additionalParams) {
    setRecipient(useridGiftPayment);
    FormVariables variables = {{"productID", std::to_string(idprod)}, {"paymentMethodID", std::to_string(kpayid)}};
    if (useridGiftPayment) variables.emplace_back("recipientUserID", std::to_string(useridGiftPayment));
    if (ignoreCountryOverride) variables.emplace_back("ignoreCountryOverride", "true");
    for (const auto& [name, value] : additionalParams) {
        if (name != "env" && name != "userID" && name != "sessionID") variables.emplace_back(name, value);
    }
    const bool fStore = Plat::current().fSupportsAppStorePayment();
    if (fStore) variables.emplace_back("sessionID", Interface::sessionID());
    variables.emplace_back("userID", std::to_string(Interface::userID()));
    variables.emplace_back("env", Kenv::current().toString());
    dump(fStore ? "kPaymentInitiateStandalone params:" : "kPaymentInitiate params:", variables);
    const auto onEnd = [onComplete](const std::string& text, const char* failure) {
        if (failure) return onComplete({.error = failure});
        const Xml reply = Xml::parse(text);
        Output::trace("PaymentHelper.onInitiatePaymentResponse: " + reply.write());
        onComplete(readOrder(reply));
        if (!reply) Output::error("IN APP PURCHASE ERROR");  // may end this step
    };
    // An open order costs nothing. Here it is paid at once.
    const bool fPaidAtOnce = kpayid == Kpayid::TestServiceInline;
    auto& order = fStore ? WebserverRequest::kPaymentInitiateStandalone : WebserverRequest::kPaymentInitiate;
    fPaidAtOnce ? ask(order, std::move(variables), onEnd) : askUntilAnswered(order, std::move(variables), onEnd);
}

static void complete(WebserverRequest& request, const char* heading, const char* replyHeading, int orderID,
                     FormVariables variables, const PaymentHelper::OnOrder& onComplete) {
    variables.emplace_back("userID", std::to_string(Interface::userID()));
    variables.emplace_back("orderID", std::to_string(orderID));
    dump(heading, variables);
    const auto onEnd = [onComplete, replyHeading](const std::string& text, const char* failure) {
        if (failure) return onComplete({.error = failure});
        const Xml reply = Xml::parse(text);
        Output::trace(replyHeading + reply.write());
        ParamsInitiatePaymentResponse response = PaymentHelper::readOrder(reply, "status");
        response.merchantOrderID.clear();
        response.isSubscription = false;
        onComplete(response);
    };
    askUntilAnswered(request, std::move(variables), onEnd);
}

void PaymentHelper::completeiTunesPayment(const std::string& receipt, int orderID, const OnOrder& onComplete) {
    complete(WebserverRequest::kPaymentiTunes,
             "kPaymentiTunes params:", "PaymentHelper.completeiTunesPaymentResponse: ", orderID,
             {{"receipt", base64Encode(receipt)}}, onComplete);
}

void PaymentHelper::completeAmazonPayment(const std::string& receipt, const std::string& amazonUserID, int orderID,
                                          const OnOrder& onComplete) {
    complete(WebserverRequest::kPaymentAmazon,
             "kPaymentAmazon params:", "PaymentHelper.completeAmazonPaymentResponse: ", orderID,
             {{"amazonUserID", amazonUserID}, {"receipt", receipt}}, onComplete);
}

void PaymentHelper::completeGooglePlayPayment(const std::string& jsonData, const std::string& purchaseToken,
                                              const std::string& signature, int orderID, const OnOrder& onComplete) {
    complete(WebserverRequest::kPaymentGooglePlay,
             "kPaymentGooglePlay params:", "PaymentHelper.completeGooglePlayPaymentResponse: ", orderID,
             {{"jsonData", jsonData}, {"purchaseToken", purchaseToken}, {"signature", signature}}, onComplete);
}

void PaymentHelper::completePlayPhonePayment(const std::string& jsonData, int orderID, const std::string& appPackage,
                                             const std::string& playphonePlatform, const OnOrder& onComplete) {
    complete(WebserverRequest::kPaymentPlayPhone,
             "kPaymentPlayPhone params:", "PaymentHelper.completePlayphonePaymentResponse: ", orderID,
             {{"receipt", jsonData}, {"pkg", appPackage}, {"plat", playphonePlatform}}, onComplete);
}

void PaymentHelper::completeBlackhawkPayment(int orderid, const std::string& pin, const OnGiftCard& onDone) {
    const auto onEnd = [onDone](const std::string& text, const char* failure) {
        if (failure) return onDone({.error = failure});
        const Xml reply = Xml::parse(text);
        if (!reply) return onDone({.error = PaymentHelper::kUnknownOutcome});
        const bool fSuccess = reply.child("status").text() == "1";
        onDone({.fSuccess = fSuccess, .error = fSuccess ? "" : reply.child("statusMessage").text()});
    };
    askUntilAnswered(WebserverRequest::kPaymentBlackhawk, {{"orderID", std::to_string(orderid)}, {"PIN", pin}}, onEnd);
}

void PaymentHelper::setRecipient(int userid) { useridLastGift = userid; }

std::string PaymentHelper::wordsFor(const std::string& error, const char* unknown) {
    const bool fUnknown = error == kIoError || error == kSecurityError || error == PaymentHelper::kUnknownOutcome;
    if (!fUnknown) return error;
    const Player* to = Pcache::getPlayer(useridLastGift);
    if (!to) return LS(unknown).toString();
    return LS("paymentchoice.checkout_error.ask", to->getName()).toString();
}

std::string PaymentHelper::textNotFulfilled(int idOrder) {
    const std::string &telephone = NativeProperties::kSupportTelephone, &email = NativeProperties::kSupportEmail;
    std::string contact;
    if (!telephone.empty()) contact += telephone + (email.empty() ? "" : "\n");
    if (!email.empty()) contact += email + ".";
    return LS(contact.empty() ? "payment.not_fulfilled" : "payment.not_fulfilled.contact", idOrder, contact).toString();
}

// --- the stored card ---

void PaymentHelper::getQuickBuyInfo(const QuickBuyInfo::Function& callback) {
    ask(WebserverRequest::kQuickBuy, {{"method", "getProfile"}},
        [callback](const std::string& text, const char* failure) {
            if (failure) Output::trace(std::string("Quick Buy Info: ") + failure);
            std::string error;
            const Json reply = Json::parse(text, &error);
            if (!failure && !error.empty()) Output::trace("Quick Buy Info: caught parse error: " + error);
            if (!error.empty()) QuickBuyInfo::clearQuickBuyInfo();  // whoever wants to know it next asks again
            const Json& profile = reply["profile"];
            if (profile.isNull()) return callback(QuickBuyInfo::None());
            callback(make<QuickBuyInfo>(int(profile["paymentMethodID"].integer()), int(profile["quickBuyID"].integer()),
                                        profile["cardVariant"].text(), profile["cardLast4"].text()));
        });
}

// --- the gems' bonus ---

const ProductCampaignData* PaymentHelper::productCampaignData() { return campaign() ? &*campaign() : nullptr; }

void PaymentHelper::UpdateGemBonusOffers() { JspPosts::getGemOffer(&parseGemOffers, &onGetGemsOfferError); }

void PaymentHelper::parseGemOffers(Event& event) {
    std::string error;
    const std::string text = event.targetAs<HttpRequest>()->text();
    const Json reply = Json::parse(text, &error);
    if (!error.empty()) return Output::trace("ParseGemOffers Error: " + text);
    campaign().reset();
    if (!reply.isList() || reply.size() == 0) return;
    const Json& first = reply[0];
    campaign() = ProductCampaignData{
        .id = int(first["gem_campaign_id"].integer()),
        .endTime = first["end_time"].text(),
        .gemOffers = first["bonus_percentages"],
        .ending = int(first["ending"].integer()),
        .endingType = int(first["ending_type"].integer()),
        .usage_limit = int(first["usage_limit"].integer()),
        .internalDescription = first["description"].text()};
}

void PaymentHelper::onGetGemsOfferError(Event&) { Output::trace("Error calling GetEligibleGemCampaignsServlet."); }

void PaymentHelper::clearCampaignData() { campaign().reset(); }

// --- the purse ---

void PaymentHelper::updateGems() { Pcache::ensurePlayer({Pcache::useridMe()}, nullptr, true); }

void PaymentHelper::finish() {
    updateGems();
    DialogPayment::close();
    DialogPayment::notifyServerOfGemUpdate();
}

bool PaymentHelper::fGemUpsellCheck(int gemPrice, const Callback<void()>& onGemCentralLink) {
    const Player* me = Pcache::playerMe();
    if (me && int(me->getGems()) >= gemPrice) return true;
    QuickBuyInfo::getQuickBuyInfo(
        {always(), [onGemCentralLink](const Ref<QuickBuyInfo>& info) {
             if (info != QuickBuyInfo::None()) return DialogQuickBuy::show();
             make<DialogUpsell>(LS("store.upsell.gems.needed"), onGemCentralLink)->showModal();
         }});
    return false;
}

}  // namespace zantalia
