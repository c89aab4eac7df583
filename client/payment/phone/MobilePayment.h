#pragma once
#include "client/payment/phone/MessageHandlerCountry.h"
#include "client/payment/phone/SpriteCountryPicker.h"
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
    // What is paid by a password, with the button that has sent it and the window's end, as long as it shows that.
    struct Order {
        std::string id;
        int cents;
        runtime::Weak<SpriteButtonText> checkout;
        runtime::Callback<void()> end;
    };

    void queryMobileServlet(const std::string& country);
    void onProviders(const runtime::Xml& providers);
    void onPicked();
    void showSearching(bool fShow);
    void clearPanel();
    static void showGenericError();
    // `onReply` hears what can be read; all else is the general error. Without an answer it is asked again.
    void fetch(const std::string& address, const OnXml& onReply);
    void fail();
    runtime::Callback<void(runtime::Event&)> forThisChoice(const std::function<void(runtime::Event&)>& function);
    void openOrder(int pack, runtime::FormVariables variables, const OnXml& onOrder);

    void askBoku();
    void orderFromBoku();
    void prepareBoku(const std::string& order);
    void showWhereItGoesOn(const std::string& page);

    void orderText();
    void onTextOrder(const runtime::Xml& order);
    void showInstructions(const runtime::Xml& reply);
    void sendPassword();
    static void onTextPaid(const runtime::Xml& reply, const Order& order);

    Ref<MessageHandlerCountry> handler_;
    Ref<SpriteCountryPicker> picker_;
    Ref<runtime::Sprite> searching_, panel_;
    int choice_ = 0;  // of a country and its provider, counted
    std::string country_;
    PhoneProvider provider_ = PhoneProvider::Boku;

    std::string addressText_, orderText_;
    int billedCents_ = 0;
    Ref<LocaleTextField> password_;
    Ref<SpriteButtonText> checkout_;
};

}  // namespace zantalia
