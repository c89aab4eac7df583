#pragma once
#include <string_view>

#include "runtime/Log.h"

namespace runtime {

// Or on a browser's console, where warnings are no errors.
void writeToTerminal(LogLevel level, std::string_view line);

}  // namespace runtime
