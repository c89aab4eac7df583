#pragma once
#include <string>
#include <vector>

namespace zantalia {

// Parts of the program by the keys of their texts.
class KeyFilter {
public:
    struct Part {
        const char* label;    // key of its name
        const char* pattern;  // none for all, "misc" for what no other part has
        bool fCase = false;   // capitals count
    };
    static const std::vector<Part> kFilters;
    static constexpr int kAllKeys = 0;
    static int indexOf(const char* pattern);
    static constexpr const char* kReservedWordFilter = "^reserved";
    static constexpr const char* kItems = "^item";
    static constexpr const char* kNetwork = "facebook";

    static bool matches(int part, const std::string& key);
};

}  // namespace zantalia
