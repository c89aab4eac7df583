#include "client/payment/phone/Boku.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "client/boot/Interface.h"
#include "client/boot/LaunchParameters.h"
#include "client/core/text/Utf.h"
#include "client/core/web/URLHelper.h"
#include "client/diag/Output.h"
#include "client/model/NativeProperties.h"
#include "runtime/Codec.h"

namespace zantalia {

using namespace runtime;

static constexpr char kMerchant[] = "korvane";

static std::string priceText(const Xml& pricing) {
    const int decimals = std::clamp(std::atoi(pricing["currency-decimal-places"].c_str()), 0, 6);
    std::array<char, 64> amount{};
    std::snprintf(amount.data(), amount.size(), "%.*f", decimals,
                  std::atof(pricing["price-inc-salestax"].c_str()) / std::pow(10, decimals));
    const std::string symbol = pricing["currency-symbol"];
    return pricing["currency-symbol-orientation"] == "l" ? symbol + amount.data() : amount.data() + symbol;
}

static Xml findService(const Xml& node, const std::string& id) {
    for (const Xml& child : node.children()) {
        if (child.name() == "service" && child["id"] == id) return child;
        if (const Xml found = findService(child, id)) return found;
    }
    return {};
}

std::optional<BokuData> BokuData::parse(const Xml& reply, const std::string& idService) {
    constexpr int kGems = 100;
    const Xml pricing = findService(reply, idService).child("pricing");
    if (!pricing) return {};
    return BokuData{
        .price = priceText(pricing), .cgem = kGems, .receivable = std::atoi(pricing["receivable-net"].c_str())};
}

std::string BokuRequest::signature(FormVariables query, const std::string& secret) {
    std::ranges::sort(query);
    std::string text;
    for (const auto& [name, value] : query) text += name + value;
    return md5(text + secret);
}

// Without a host of his own the provider stands behind the world's web server.
static std::string addressOf(FormVariables query) {
    const std::string secret = LaunchParameters::current()->text("billingSecret").value_or("");
    Output::hide(secret);
    query.emplace_back("sig", BokuRequest::signature(query, secret));
    const std::string& host = NativeProperties::kBokuHost;
    std::string address = (host.empty() ? Interface::hostPathOffset() : host) + "billing/request";
    char mark = '?';
    for (const auto& [name, value] : query) {
        address += std::exchange(mark, '&') + name + "=" + URLHelper::encode(value);
    }
    return address;
}

std::string BokuRequest::prices(const std::string& country, std::int64_t seconds) {
    return addressOf(
        {{"action", "service-prices"},
         {"country", upperCase(country)},
         {"merchant-id", kMerchant},
         {"row-ref", "0"},
         {"timestamp", std::to_string(seconds)}});
}

std::string BokuRequest::prepare(const std::string& country, std::int64_t seconds, int userid,
                                 const std::string& order) {
    return addressOf(
        {{"action", "prepare"},
         {"consumer-id", std::to_string(userid)},
         {"country", upperCase(country)},
         {"merchant-id", kMerchant},
         {"param", order},
         {"row-ref", "0"},
         {"service-id", NativeProperties::kBokuServiceId},
         {"timestamp", std::to_string(seconds)}});
}

}  // namespace zantalia
