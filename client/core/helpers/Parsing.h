#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace zantalia {

class Parsing {
public:
    // "nest(10, 20)" as {"nest", "10", "20"}.
    static std::vector<std::string> parseVerbNoun(std::string_view st);
};

}  // namespace zantalia
