#include "runtime/Terminal.h"

#include <cstdio>

namespace runtime {

void writeToTerminal(LogLevel, std::string_view line) { std::fprintf(stderr, "%.*s\n", int(line.size()), line.data()); }

}  // namespace runtime
