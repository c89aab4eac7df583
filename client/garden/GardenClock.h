#pragma once
#include <limits>

#include "client/model/CacheSystemInfo.h"

namespace zantalia {

// Milliseconds since then, on the server's clock. Not a number before it has told the time.
inline double elapsedSince(double date) {
    const Ref<SystemInfo>& info = CacheSystemInfo::systeminfo();
    return info ? double(info->dateCurrentTime()) - date : std::numeric_limits<double>::quiet_NaN();
}

}  // namespace zantalia
