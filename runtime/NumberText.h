#pragma once
#include <charconv>
#include <concepts>
#include <optional>
#include <string>
#include <string_view>

namespace runtime {

// The number that a text spells, blanks around it aside: "12", "-1.5e3", "0xFF". None for anything else, "" included.
// The same in every language of the device.
std::optional<double> toNumber(std::string_view text);

// The shortest text that reads back as the same number: "5", "0.1", "1e+21", "NaN".
std::string toText(double number);

// std::from_chars for any number: not every C++ library has it for fractions.
std::from_chars_result fromChars(const char* from, const char* end, double& value);
template <std::integral T>
std::from_chars_result fromChars(const char* from, const char* end, T& value) {
    return std::from_chars(from, end, value);
}

}  // namespace runtime
