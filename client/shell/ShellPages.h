#pragma once
#include <set>
#include <string>

namespace zantalia {

// Pages of the profile and the account centre that are there, by their links. A page enters itself, once; the rows that
// lead to it no longer say "soon".
//
//     static const ShellPages::Entry kThings("profile/inventory");
class ShellPages {
public:
    struct Entry {
        explicit Entry(const std::string& link) { add(link); }
    };

    static void add(const std::string& link);
    static bool has(const std::string& link);
    static const std::set<std::string>& links();
};

}  // namespace zantalia
