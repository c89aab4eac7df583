#pragma once
#include <cmath>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/Json.h"

namespace zantalia {

// Typed readers of one key of a JSON object. What does not fit is a warning and gives the default.
class AssertJson {
public:
    struct TextRules {
        bool fRequired = false;
        std::string default_ = {};
        bool fLowerCase = false;
        std::vector<std::string> legal = {}, illegal = {};  // none: everything is
    };
    static std::string assertString(const runtime::Json& object, std::string_view key, const TextRules& rules);
    static std::string assertString(const runtime::Json& object, std::string_view key) {
        return assertString(object, key, TextRules());
    }
    static double assertNumber(const runtime::Json& object, std::string_view key, bool fRequired = false,
                               double default_ = NAN);
    static bool assertBoolean(const runtime::Json& object, std::string_view key, bool fRequired = false,
                              bool default_ = false);
    static runtime::Json assertArray(const runtime::Json& object, std::string_view key, bool fRequired = false,
                                     runtime::Json default_ = {});
};

}  // namespace zantalia
