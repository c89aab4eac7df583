#pragma once
#include "client/core/text/HelperString.h"

namespace zantalia {

// Text operations for display: those of HelperString, and numbers in the locale's form.
class StringUtils : public HelperString {
public:
    // The whole part, "0" for none and for what is no number.
    static std::string formatInteger(double value, std::optional<std::string> separator = std::nullopt);
    template <class T>
        requires std::is_integral_v<T>
    static std::string formatInteger(T value, std::optional<std::string> separator = std::nullopt) {
        return formatWhole(std::to_string(value), separator);
    }
    static std::string formatNumber(double value);
    // The number left without the locale's separators, 0 when there is none.
    static double unformatInteger(std::string_view text);
    static std::string addLeadingZeros(std::int64_t number, int length) { return padLeft(number, length); }

    // The texts changed.
    static void readThousandsSeparator();

private:
    static std::string formatWhole(const std::string& digits, const std::optional<std::string>& separator);
};

class HelperInt {
public:
    static int max(int a, int b) { return a > b ? a : b; }
    static int min(int a, int b) { return a < b ? a : b; }
    static std::string format(int value) { return StringUtils::formatInteger(value); }
};

}  // namespace zantalia
