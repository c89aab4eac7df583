#include "client/payment/phone/Boku.h"

#include <gtest/gtest.h>

#include "runtime/Codec.h"

namespace zantalia {
namespace {

TEST(Boku, RequestsAreSignedInTheOrderOfTheirNames) {
    EXPECT_EQ(BokuRequest::signature({{"timestamp", "7"}, {"action", "prepare"}, {"country", "US"}}, "key"),
              runtime::md5("actionpreparecountryUStimestamp7key"));
}

TEST(Boku, PricesAreWrittenAsTheCountryDoes) {
    const auto price = [](const std::string& pricing) {
        const auto data = BokuData::parse(
            runtime::Xml::parse(
                "<r><list><service id='a'/><service id='b'><pricing " + pricing + "/></service></list></r>"),
            "b");
        return data ? data->price : "none";
    };
    EXPECT_EQ(price("price-inc-salestax='150' currency-decimal-places='2' currency-symbol='$' "
                    "currency-symbol-orientation='l'"),
              "$1.50");
    EXPECT_EQ(price("price-inc-salestax='900' currency-decimal-places='0' currency-symbol=' Ft'"), "900 Ft");
    EXPECT_FALSE(BokuData::parse(runtime::Xml::parse("<r><service id='a'/></r>"), "a"));
}

}  // namespace
}  // namespace zantalia
