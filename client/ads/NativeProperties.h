#pragma once
#include <limits>

namespace zantalia {

// What the client properties file says.
struct NativeProperties {
    // The part of a gem price that is paid back on a trade-in; no number before the file is read.
    static inline double pctStoreGemSellbackRate = std::numeric_limits<double>::quiet_NaN();
};

}  // namespace zantalia
