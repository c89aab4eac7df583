#include "runtime/NumberText.h"

#include <charconv>
#include <cmath>

namespace runtime {

std::optional<double> toNumber(std::string_view text) {
    auto isBlank = [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); };
    while (!text.empty() && isBlank(text.front())) text.remove_prefix(1);
    while (!text.empty() && isBlank(text.back())) text.remove_suffix(1);
    const char* end = text.data() + text.size();

    if (text.size() > 2 && text[0] == '0' && (text[1] | 32) == 'x') {
        std::uint64_t value = 0;
        auto read = std::from_chars(text.data() + 2, end, value, 16);
        if (read.ec != std::errc() || read.ptr != end) return {};
        return double(value);
    }
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    char first = text.empty() ? ' ' : text[text[0] == '-' && text.size() > 1];
    if ((first < '0' || first > '9') && first != '.') return {};  // "inf" and "nan" are words here
    double value = 0;
    auto read = std::from_chars(text.data(), end, value);
    if (read.ptr != end || read.ec == std::errc::invalid_argument) return {};
    if (read.ec == std::errc::result_out_of_range) {
        bool fSmall = text.find("e-") != text.npos || text.find("E-") != text.npos;
        value = fSmall ? 0 : text[0] == '-' ? -HUGE_VAL : HUGE_VAL;
    }
    return value;
}

std::string toText(double number) {
    if (std::isnan(number)) return "NaN";
    if (std::isinf(number)) return number < 0 ? "-Infinity" : "Infinity";
    if (number == 0) return "0";
    char buffer[32];
    double size = std::fabs(number);
    if (size >= 1e-6 && size < 1e21) {
        return {buffer, std::to_chars(buffer, std::end(buffer), number, std::chars_format::fixed).ptr};
    }
    std::string text(buffer, std::to_chars(buffer, std::end(buffer), number, std::chars_format::scientific).ptr);
    std::size_t exponent = text.find('e') + 2;
    if (text[exponent] == '0') text.erase(exponent, 1);
    return text;
}

}  // namespace runtime
