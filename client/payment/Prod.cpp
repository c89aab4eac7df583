/*
 * Makes products out of two sources: the web server's XML reply, which parse reads entry by entry
 * with a reader each for price, kind and payment methods, and the plain values of a device's
 * store, from which fromIAP works out the gems and the server's id. Either way the result is a
 * shared Prod that lists can pass on. The price in cents is worked out on first demand from
 * sortPrice and then kept.
 */
#include "client/payment/Prod.h"

#include <cctype>

#include "client/boot/Plat.h"
#include "client/core/text/HelperNumber.h"
#include "client/core/text/HelperString.h"
#include "client/core/text/Parsing.h"
#include "client/core/text/Utf.h"
#include "runtime/Xml.h"

namespace zantalia {

using runtime::make;
using runtime::Xml;

// Gives the index of the first ASCII letter, or the text's length when there is none, so callers
// compare with size(). Bytes from 128 up don't count, which lets a currency sign in UTF-8 pass as
// part of the price.
static std::size_t firstLetter(const std::string& text) {
    const auto isLetter = [](unsigned char c) { return c < 128 && std::isalpha(c); };
    return std::size_t(std::find_if(text.begin(), text.end(), isLetter) - text.begin());
}

// "49.99" of "$49.99 USD"
static std::string firstNumber(const std::string& text) {
    const std::size_t from = text.find_first_of("0123456789.");
    return from == std::string::npos ? "" : text.substr(from, text.find_first_not_of("0123456789.", from) - from);
}

std::vector<Ref<Prod>> Prod::parse(const Xml& xml) {
    std::vector<Ref<Prod>> products;
    for (const Xml& entry : xml.children("product")) {
        const auto text = [&](const char* name) { return entry.child(name).text(); };
        auto prod = make<Prod>();
        prod->idprod = entry.child("id").integer();
        prod->productTitle = entry.child("productTitle") ? text("productTitle") : "Missing Title";
        prod->description = text("description");
        prod->gemsNow = entry.child("gemsNow").integer();
        prod->gemsMonthly = entry.child("gemsPerMonth").integer();
        prod->isSubscription = text("isSubscription") == "true";
        prod->bonusDescription = text("bonusDescription");
        prod->secondaryDescription = text("secondaryDescription");
        prod->billingDescription = text("billingDescription");
        prod->readPrice(entry);
        prod->readKind(entry);
        prod->readPaymentMethods(entry);
        products.push_back(prod);
    }
    return products;
}

void Prod::readPrice(const Xml& xml) {
    price = xml.child("price").text();
    const std::size_t letter = firstLetter(price);
    if (Plat::current().fSupportsAppStorePayment()) {
        shortPrice = price;
    } else if (letter < price.size()) {
        // In "$5.99 USD Every Month" the first letter is at 6, which leaves "$5.99 " with its
        // space.
        shortPrice = price.substr(0, letter);
    }
    productMessage = xml.child("productMessage").text();
    secondaryProductMessage = xml.child("secondaryProductMessage").text();
    payCents_ = xml.child("payCents").text();
    localizedPrice = xml.child("localizedPrice").text();
    // Comes after shortPrice is taken, so the placeholder can't end up there. It has neither digit
    // nor dot, so sortPrice becomes empty.
    if (price.empty()) price = "unknown price";
    sortPrice = firstNumber(price);
}

void Prod::readKind(const Xml& xml) {
    const std::string type = upperCase(xml.child("type").text());
    // Whatever is neither "GC" nor "MEMBERSHIP", a missing type included, counts as gems. The two
    // labels further down are read for memberships alone.
    kprod = type == "GC" ? Kprod::GiftCertificate : Kprod::Gems;
    if (type != "MEMBERSHIP") return;
    kprod = xml.child("residencyType").integer() == 2 ? Kprod::Platinum : Kprod::Membership;
    paymentModelLabel = xml.child("paymentModelLabel").text();
    paymentModelDescriptionLabel = xml.child("paymentModelDescription").text();
}

void Prod::readPaymentMethods(const Xml& xml) {
    for (const Xml& method : xml.children("paymentMethod")) {
        // Both lists grow in the same step, so an index means the same method in each.
        rgkpayid.push_back(method.child("id").integer());
        rgstPayidLabel.push_back(method.child("label").text());
    }
}

Ref<Prod> Prod::fromIAP(const std::string& id, const std::string& title, const std::string& localizedPrice,
                        const std::string& sortPrice, const std::string& desc, int type) {
    auto prod = make<Prod>();
    prod->productID = id;
    prod->description = prod->productTitle = title;
    prod->secondaryDescription = desc;
    const std::size_t letter = firstLetter(title);
    if (letter < title.size()) {
        // The gems are what stands before the first letter of the title; if that is no whole
        // number, there are 0.
        prod->gemsNow = int(HelperString::toWholeNumber(title.substr(0, letter)).value_or(0));
    }
    prod->price = prod->shortPrice = prod->localizedPrice = localizedPrice;
    prod->sortPrice = sortPrice;
    // "product.qv_21" gives "21" and so idprod 21. Without a "_", rfind gives npos, and adding 1
    // wraps to 0: the whole id is taken. An id that ends in "_" leaves an empty text, whose
    // number[0] is the terminating zero, no digit, so idprod is 0.
    const std::string number = id.substr(id.rfind('_') + 1);
    prod->idprod = std::isdigit(std::uint8_t(number[0])) ? Parsing::leadingInteger(number) : 0;
    prod->kprod = type;
    return prod;
}

std::vector<Ref<Prod>> Prod::gatherProd(const std::vector<Ref<Prod>>& rgprod, int kprod) {
    std::vector<Ref<Prod>> found;
    for (const Ref<Prod>& prod : rgprod) {
        // The list found shares its products with rgprod and keeps their order.
        if (prod->kprod == kprod) found.push_back(prod);
    }
    return found;
}

std::string Prod::stPayCents() {
    if (!payCents_) {
        // Without what binary fractions add: 199.99 are 19999 cents.
        const double cents = HelperString::toNumber(sortPrice).value_or(0) * 100;
        // Rounding to six decimals keeps real fractions of a cent. The text is stored, so a later
        // change of sortPrice no longer shows here.
        payCents_ = HelperNumber::toText(std::round(cents * 1e6) / 1e6);
    }
    return *payCents_;
}

std::string Prod::toString() const {
    return "[Prod stProductID=" + productID + " stPrice=" + price + " stExternalProductId=" + stExternalProductId() +
           "]";
}

}  // namespace zantalia
