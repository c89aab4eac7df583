/*
 * Rounds, limits and writes numbers, with digits from std::to_chars, which ignores the locale.
 * format and abbreviate first cut the value to its decimals through toDecimalPrecision, so
 * displayed amounts are not rounded up.
 */
#include "client/core/text/HelperNumber.h"

#include <charconv>
#include <stdexcept>

#include "client/core/helpers/Assert.h"
#include "client/core/text/HelperString.h"

namespace zantalia {

std::string HelperNumber::toText(double value) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
    // Catches negative zero too, which would otherwise come out as "-0".
    if (value == 0) return "0";
    char digits[512];
    // Very large and very small values get an exponent: 1e21 becomes "1e+21".
    bool fPlain = std::abs(value) < 1e21 && std::abs(value) >= 1e-6;
    auto format = fPlain ? std::chars_format::fixed : std::chars_format::scientific;
    return std::string(digits, std::to_chars(digits, digits + sizeof(digits), value, format).ptr);
}

int HelperNumber::toInt32(double value) {
    if (!std::isfinite(value)) return 0;
    // The remainder fits 64 bits, so the casts are defined and wrap: 4294967295 gives -1.
    return std::int32_t(std::uint32_t(std::int64_t(std::fmod(std::trunc(value), 4294967296.0))));
}

int HelperNumber::toInteger(double number) {
    int whole = toInt32(number);
    // Forgives tiny errors of calculation just below a whole number: 2.9995 gives 3, but 2.99
    // gives 2.
    return number - whole > 0.999 ? whole + 1 : whole;
}

double HelperNumber::interpolate(double numberStart, double numberEnd, double pct) {
    if (pct <= 0) return numberStart;
    return pct >= 1 ? numberEnd : numberStart + (numberEnd - numberStart) * pct;
}

double HelperNumber::minmax(double value, double valueMin, double valueMax) {
    if (std::isnan(value)) throw std::invalid_argument("minmax does not support Nan for value");
    if (std::isnan(valueMin)) throw std::invalid_argument("minmax does not support Nan for valueMin");
    if (std::isnan(valueMax)) throw std::invalid_argument("minmax does not support Nan for valueMax");
    // If the limits are crossed, the lower one wins: 5 between 8 and 3 gives 8.
    return std::max(valueMin, std::min(value, valueMax));
}

static double toDecimals(double value, int decimalPlaces, bool fRound) {
    // Works without the sign, so both sides of zero behave alike: to one decimal -1.29 is cut to
    // -1.2, and with rounding -2.5 becomes -3 at none.
    double scale = std::pow(10, decimalPlaces), magnitude = std::abs(value) * scale;
    double kept = (fRound ? std::floor(magnitude + 0.5) : std::floor(magnitude)) / scale;
    return value < 0 ? -kept : kept;
}

double HelperNumber::toDecimalPrecision(double value, int decimalPlaces, bool fRound) {
    Assert::check(decimalPlaces >= 0, "Does not make sense to have < 0 for decimalPlaces");
    return toDecimals(value, decimalPlaces, fRound);
}

std::string HelperNumber::format(double value, int decimalPlaces, std::string_view separator) {
    if (std::isnan(value)) return "NaN";
    value = toDecimalPrecision(value, decimalPlaces);
    double magnitude = std::abs(value);
    char digits[512];
    std::string whole(
        digits, std::to_chars(digits, digits + sizeof(digits), std::floor(magnitude), std::chars_format::fixed).ptr);
    std::string shortest(
        digits, std::to_chars(digits, digits + sizeof(digits), magnitude, std::chars_format::fixed).ptr);
    std::size_t point = shortest.find('.');
    // No zeros are added: 2.5 at two places stays "2.5". The sign is taken after the cut, so -0.4
    // at none gives "0".
    return (value < 0 ? "-" : "") + HelperString::groupDigits(whole, separator.empty() ? "," : separator) +
           (point == std::string::npos ? "" : shortest.substr(point));
}

std::string HelperNumber::abbreviate(double value, int decimalPlaces, bool fDontAbbrieviateThousands) {
    double magnitude = std::abs(value), divisor = 1;
    const char* suffix = "";
    if (magnitude >= 1e9) {
        divisor = 1e9, suffix = "B";
    } else if (magnitude >= 1e6) {
        // The unit is chosen before the cut: 999999 is below a million and becomes "999.9K".
        divisor = 1e6, suffix = "M";
    } else if (magnitude >= (fDontAbbrieviateThousands ? 1e4 : 1e3)) {
        divisor = 1e3, suffix = "K";
    }
    return format(toDecimalPrecision(value / divisor, decimalPlaces), decimalPlaces, ",") + suffix;
}

double NumberUtils::roundDP(double number, int decimalPlace) {
    if (decimalPlace < 0) throw std::invalid_argument("Invalid decimal place");
    int whole = HelperNumber::toInt32(number);
    double scale = std::pow(10, decimalPlace);
    // Rounds the fraction alone, with halves going up: -2.5 at no places gives -2, where toFixed
    // with rounding gives -3.
    return whole + std::floor((number - whole) * scale + 0.5) / scale;
}

double NumberUtils::toFixed(double value, unsigned decPlaces, bool fRound) {
    return toDecimals(value, int(decPlaces), fRound);
}

}  // namespace zantalia
