#include "client/core/helpers/Kenum.h"

#include <map>
#include <stdexcept>

#include "client/boot/Future.h"
#include "client/core/helpers/HelperStackTrace.h"
#include "client/diag/Output.h"

namespace zantalia {

void Kenum::reportUnknown(const char* type, std::string_view value) {
    std::string text = "Unknown value for enum: " + std::string(value);
    if (Future::fEnabled()) throw std::invalid_argument(text);
    // A server gets them from anybody, each time another one.
    constexpr int kMost = 10;
    static std::map<std::string_view, int> told;
    if (++told[type] <= kMost) Output::warn(std::string(shortName(readableName(type))) + ": " + text, false, true);
}

}  // namespace zantalia
