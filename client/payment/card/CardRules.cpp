#include "client/payment/card/CardRules.h"

#include <cctype>
#include <chrono>

#include "client/core/text/HelperString.h"

namespace zantalia {

std::string CardRules::digits(std::string text) {
    std::erase_if(text, [](unsigned char c) { return !std::isdigit(c); });
    return text;
}

bool CardRules::isNumber(const std::string& digits) {
    if (digits.size() < 12 || digits.size() > 19) return false;
    int sum = 0;
    for (std::size_t i = 0; i < digits.size(); ++i) {
        const int digit = digits[digits.size() - 1 - i] - '0', twice = 2 * digit;
        sum += i % 2 == 0 ? digit : twice > 9 ? twice - 9 : twice;
    }
    return sum % 10 == 0;
}

std::pair<int, int> CardRules::yearAndMonth(std::int64_t date) {
    using namespace std::chrono;
    const year_month_day day = floor<days>(sys_time<milliseconds>(milliseconds(date)));
    return {int(day.year()), int(unsigned(day.month()))};
}

bool CardRules::isOver(int month, int year, std::int64_t now) { return std::pair(year, month) < yearAndMonth(now); }

bool CardRules::isCode(const std::string& code) {
    return (code.size() == 3 || code.size() == 4) && HelperString::isDigits(code);
}

}  // namespace zantalia
