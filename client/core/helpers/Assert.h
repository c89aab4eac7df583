#pragma once
#include <string_view>

namespace zantalia {

// What the GPU side expects of its callers. A failed assertion is reported; only in developer mode does it end the
// operation.
class Assert {
public:
    static bool fEnabled();
    static void check(bool fOkay, std::string_view message);
    // Tells the GPU side's log of a fault in this class.
    static void report(std::string_view source, std::string_view text) { log(source, text); }
    // That log enters itself here.
    static inline void (*log)(std::string_view source, std::string_view text) = nullptr;
};

}  // namespace zantalia
