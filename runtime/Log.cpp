#include "runtime/Log.h"

#include <exception>

#include "runtime/Terminal.h"

namespace runtime {

static std::function<void(LogLevel, std::string_view)>& sink() {
    static std::function<void(LogLevel, std::string_view)> function;
    return function;
}

void setLogSink(std::function<void(LogLevel, std::string_view)> function) { sink() = std::move(function); }

void log(LogLevel level, std::string_view text) {
    if (sink()) return sink()(level, text);
    if (level <= LogLevel::Warning) writeToTerminal(level, text);
}

bool guarded(std::string_view where, const std::function<void()>& function) {
    try {
        function();
        return true;
    } catch (const std::exception& error) {
        logError(std::string(where) + ": " + error.what());
        return false;
    }
}

}  // namespace runtime
