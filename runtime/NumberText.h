#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace runtime {

// The number that a text spells, blanks around it aside: "12", "-1.5e3", "0xFF". None for anything else, "" included.
// The same in every language of the device.
std::optional<double> toNumber(std::string_view text);

// The shortest text that reads back as the same number: "5", "0.1", "1e+21", "NaN".
std::string toText(double number);

}  // namespace runtime
