#include "runtime/NumberText.h"

#include <bit>
#include <cmath>

namespace runtime {

// The number nearest to so many digits times a power of ten.
static double scaled(std::uint64_t digits, int power) {
    static constexpr double kTens[] = {
        1, 10, 100, 1e3, 1e4, 1e5, 1e6, 1e7, 1e8, 1e9, 1e10, 1e11, 1e12, 1e13, 1e14, 1e15, 1e16, 1e17, 1e18, 1e19};
    const double ten = kTens[std::abs(power)];
    if (digits <= 1ull << 53) return power < 0 ? double(digits) / ten : double(digits) * ten;
    using Wide = unsigned __int128;
    if (power >= 0) return double(digits * Wide(ten));
    const int shift = 64 + std::countl_zero(digits);
    const Wide whole = Wide(digits) << shift, part = whole / Wide(ten);
    const bool fMore = part * Wide(ten) != whole;  // decides what seems to lie halfway between two numbers
    return std::ldexp(double(part | fMore), -shift);
}

std::from_chars_result fromChars(const char* from, const char* end, double& value) {
    std::uint64_t digits = 0;
    const char* at = from;
    const auto takeDigits = [&] {
        const char* first = at;
        while (at != end && *at >= '0' && *at <= '9') digits = digits * 10 + std::uint64_t(*at++ - '0');
        return int(at - first);
    };
    const bool fMinus = at != end && *at == '-';
    at += fMinus;
    int count = takeDigits(), power = 0;
    if (at != end && *at == '.') {
        ++at;
        power = -takeDigits();
        count -= power;
    }
    if (count == 0) return {from, std::errc::invalid_argument};
    if (at != end && (*at | 32) == 'e') {
        const char* exponent = at + 1;
        if (end - exponent > 1 && *exponent == '+' && exponent[1] != '-') ++exponent;
        int more = 0;
        const auto read = std::from_chars(exponent, end, more);
        if (read.ec == std::errc::result_out_of_range) more = *exponent == '-' ? -100'000 : 100'000;
        if (read.ec != std::errc::invalid_argument) at = read.ptr, power += more;
    }
    double size = 0;
    constexpr int kMost = 19;  // digits that have room
    if (count <= kMost && std::abs(power) <= kMost) {
        size = scaled(digits, power);
    } else {
        const std::string text(from + fMinus, at);
        size = std::strtod(text.c_str(), nullptr);
        const bool fZero = text.find_first_of("123456789eE") == text.find_first_of("eE");
        if (std::isinf(size) || (size == 0 && !fZero)) return {at, std::errc::result_out_of_range};
    }
    value = fMinus ? -size : size;
    return {at, std::errc()};
}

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
    auto read = fromChars(text.data(), end, value);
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
