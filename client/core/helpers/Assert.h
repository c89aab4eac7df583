#pragma once
#include <string_view>

namespace zantalia {

// What the GPU side expects of its callers. A failed assertion is reported; only in developer mode does it end the
// operation.
class Assert {
public:
    static bool fEnabled();
    static void check(bool fOkay, std::string_view stMessage);
};

}  // namespace zantalia
