/*
 * Writes numbers with the locale's thousands separator and reads them back. The separator is one
 * value shared by the whole process: a comma until readThousandsSeparator takes it from the string
 * resources, and used from then on by each format call that names no other.
 */
#include "client/core/text/StringUtils.h"

#include <charconv>

#include "client/core/localization/GlobalStringResources.h"
#include "client/core/text/HelperNumber.h"
#include "client/core/text/Utf.h"

namespace zantalia {

static std::string localeSeparator = ",";

void StringUtils::readThousandsSeparator() {
    std::string text = GlobalStringResources::getString("thousands.separator");
    std::size_t end = 0;
    char32_t c = text.empty() ? 0 : nextCharacter(text, end);
    // The separator must be exactly one character and no letter, digit or hyphen, because
    // unformatInteger deletes it wherever it occurs and would otherwise damage the number. U+00A0
    // and U+202F lie outside the refused ranges and pass.
    bool fLetter = (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '-' ||
                   (c >= 0xC0 && c < 0x2000) || c == 0xFFFD;
    localeSeparator = c && end == text.size() && !fLetter ? text : ",";
}

std::string StringUtils::formatWhole(const std::string& digits, const std::optional<std::string>& separator) {
    bool fNegative = digits.starts_with('-');
    // The flag serves as the offset that skips the sign. Grouped along with the digits, "-123"
    // would become "-,123".
    return (fNegative ? "-" : "") + groupDigits(digits.substr(fNegative), separator.value_or(localeSeparator));
}

std::string StringUtils::formatInteger(double value, std::optional<std::string> separator) {
    double whole = std::trunc(value);
    // The test on zero also catches -0.4, which truncates to negative zero and would otherwise
    // print a sign.
    if (!std::isfinite(value) || whole == 0) return "0";
    // The largest double has 309 digits before the point, so the buffer is big enough for fixed
    // notation.
    char digits[512];
    auto end = std::to_chars(digits, digits + sizeof(digits), whole, std::chars_format::fixed).ptr;
    return formatWhole(std::string(digits, end), separator);
}

std::string StringUtils::formatNumber(double value) {
    std::string text = HelperNumber::toText(value), whole = formatInteger(value);
    std::size_t point = text.find('.');
    if (point == std::string::npos || !std::isfinite(value)) return whole;
    // Only the whole part is grouped: 1234.5 gives "1,234.5" with a comma as separator. For -0.5
    // the whole part is "0" and has lost its sign, so it is put back here.
    return (value < 0 && whole == "0" ? "-" : "") + whole + text.substr(point);
}

double StringUtils::unformatInteger(std::string_view text) {
    return toNumber(replaceAll(std::string(text), localeSeparator, "")).value_or(0);
}

}  // namespace zantalia
