#include "runtime/Terminal.h"

#include <emscripten.h>

EM_JS(void, web_say, (const char* line, bool fError), { say(UTF8ToString(line), fError); });

namespace runtime {

void writeToTerminal(LogLevel level, std::string_view line) {
    web_say(std::string(line).c_str(), level == LogLevel::Error);
}

}  // namespace runtime
