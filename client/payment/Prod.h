#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/payment/Kprod.h"
#include "runtime/Ref.h"

namespace runtime {
class Xml;
}

namespace zantalia {

using runtime::Ref;

// Something that is sold for money, and how it can be paid.
class Prod : public runtime::Shared {
public:
    static constexpr int idprodSpecialMailOffer = 7;

    // The products of a products-and-payment-methods reply, in its order.
    static std::vector<Ref<Prod>> parse(const runtime::Xml& xml);
    // One of the device's store. The number after the last "_" of its id is that of the web server.
    static Ref<Prod> fromIAP(const std::string& id, const std::string& title, const std::string& localizedPrice,
                             const std::string& sortPrice, const std::string& desc, int type);
    static std::vector<Ref<Prod>> gatherProd(const std::vector<Ref<Prod>>& rgprod, int kprod);

    bool isMembership() const { return kprod == Kprod::Membership || kprod == Kprod::Platinum; }
    Ref<Prod> clone() const { return runtime::make<Prod>(*this); }
    std::string toString() const;

    // What some partners want: worked out from the price when nobody has said it.
    std::string stPayCents();
    void setStPayCents(std::string cents) { payCents_ = std::move(cents); }
    // Under which an outside store or portal knows it.
    const std::string& stExternalProductId() const { return externalId_.empty() ? productID : externalId_; }
    void setStExternalProductId(std::string id) { externalId_ = std::move(id); }

    int idprod = 0;
    int kprod = Kprod::Membership;
    std::string bonusDescription, description, secondaryDescription, billingDescription;
    std::string price;                                    // "$5.99 USD Every Month"
    std::string shortPrice;                               // "$5.99 "
    std::string productID;                                // of the device's store
    std::string sortPrice;                                // "5.99"; empty when the price has no number
    std::string productMessage, secondaryProductMessage;  // a highlight (key of a text); an offer's words
    int gemsNow = 0, gemsMonthly = 0;
    bool isSubscription = false;
    std::string paymentModelLabel, paymentModelDescriptionLabel, productTitle, localizedPrice;
    std::vector<int> rgkpayid;
    std::vector<std::string> rgstPayidLabel;  // beside rgkpayid

private:
    void readPrice(const runtime::Xml& xml);
    void readKind(const runtime::Xml& xml);
    void readPaymentMethods(const runtime::Xml& xml);

    std::optional<std::string> payCents_;
    std::string externalId_;
};

}  // namespace zantalia
