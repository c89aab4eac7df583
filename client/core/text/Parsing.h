#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace zantalia {

class Parsing {
public:
    // "nest(10, 20)" as {"nest", "10", "20"}.
    static std::vector<std::string> parseVerbNoun(std::string_view st);
    // The whole number that a text begins with, also "0x1F"; 0 when it begins with none.
    static int leadingInteger(std::string_view st);
};

}  // namespace zantalia
