#include "client/core/helpers/Kenum.h"

#include <stdexcept>

#include "client/boot/Future.h"
#include "client/core/helpers/HelperStackTrace.h"
#include "client/diag/Output.h"

namespace zantalia {

void Kenum::reportUnknown(const char* type, std::string_view value) {
    std::string text = "Unknown value for enum: " + std::string(value);
    if (Future::fEnabled()) throw std::invalid_argument(text);
    Output::warn(std::string(shortName(readableName(type))) + ": " + text, false, true);
}

}  // namespace zantalia
