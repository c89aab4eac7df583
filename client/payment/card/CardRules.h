#pragma once
#include <cstdint>
#include <string>

namespace zantalia {

// What can be told of a card without asking anybody.
struct CardRules {
    static std::string digits(std::string text);
    // 12 to 19 digits, the last of which checks the others.
    static bool isNumber(const std::string& digits);
    static std::pair<int, int> yearAndMonth(std::int64_t date);
    static bool isOver(int month, int year, std::int64_t now);
    static bool isCode(const std::string& code);  // 3 or 4 digits
};

}  // namespace zantalia
