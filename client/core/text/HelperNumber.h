#pragma once
#include <string>
#include <string_view>

namespace zantalia {

// Number operations that follow no locale.
class HelperNumber {
public:
    static int toInteger(double number);
    static double interpolate(double numberStart, double numberEnd, double pct);
    static double minmax(double value, double valueMin, double valueMax);
    static double toDecimalPrecision(double value, int decimalPlaces, bool fRound = false);
    static std::string format(double value, int decimalPlaces = 0, std::string_view separator = {});
    static std::string abbreviate(double value, int decimalPlaces = 1, bool fDontAbbrieviateThousands = false);

    // The shortest decimal text that reads back as the same number.
    static std::string toText(double value);
    // Cut toward zero, wrapped at 32 bits; 0 for what is no number.
    static int toInt32(double value);
};

class NumberUtils {
public:
    static double roundDP(double number, int decimalPlace);
    static int toInteger(double number) { return HelperNumber::toInteger(number); }
    static double interpolate(double numberStart, double numberEnd, double pct) {
        return HelperNumber::interpolate(numberStart, numberEnd, pct);
    }
    static double toFixed(double value, unsigned decPlaces, bool fRound = false);
};

}  // namespace zantalia
