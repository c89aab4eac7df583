#pragma once
#include "client/payment/phone/MessageHandlerCountry.h"
#include "client/payment/phone/SpriteCountryPicker.h"
#include "client/protocol/Reconnector.h"
#include "runtime/HttpRequest.h"

namespace zantalia {

class SpriteButtonText;

// Sells gems that the phone company puts on the player's bill. One provider takes over with a page of its own; the
// other sends a password by text message, which is typed here.
class MobilePayment : public DialogBase2 {
public:
    MobilePayment();
    void close() override;

private:
    using OnXml = std::function<void(const runtime::Xml&)>;

    void queryMobileServlet(const std::string& country);
    void onProviders(const runtime::Xml& providers);
    void onPicked();
    void showSearching(bool fShow);
    void clearPanel();
    static void showGenericError();
    // `onReply` hears what can be read; all else is the general error. Without an answer it is asked again.
    void fetch(const std::string& address, const OnXml& onReply);
    void ask(const std::string& address, const OnXml& onReply);
    void openOrder(runtime::FormVariables variables, const OnXml& onOrder);

    void askBoku();
    void orderFromBoku();
    void prepareBoku(const std::string& order);
    void showWhereItGoesOn(const std::string& page);

    void orderText();
    void onTextOrder(const runtime::Xml& order);
    void showInstructions(const runtime::Xml& reply);
    void sendPassword();
    void onTextPaid(const runtime::Xml& reply);

    Ref<MessageHandlerCountry> handler_;
    Ref<SpriteCountryPicker> picker_;
    Ref<runtime::Sprite> searching_, panel_;
    Ref<runtime::HttpRequest> request_;  // to a provider
    Ref<Reconnector> patience_;
    std::string country_;
    PhoneProvider provider_ = PhoneProvider::Boku;

    std::string addressText_, orderText_;
    int billedCents_ = 0;
    Ref<LocaleTextField> password_;
    Ref<SpriteButtonText> checkout_;
};

}  // namespace zantalia
