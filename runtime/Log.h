#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace runtime {

enum class LogLevel { Error = 1, Warning, Info, Debug };

// Where the runtime says what went wrong. The program puts its own log behind it; until then it goes to standard error.
void log(LogLevel level, std::string_view text);
inline void logError(std::string_view text) { log(LogLevel::Error, text); }
inline void logWarning(std::string_view text) { log(LogLevel::Warning, text); }
void setLogSink(std::function<void(LogLevel, std::string_view)> sink);

// Calls the function; an error it throws is logged as "WHERE: text" and ends only that call.
bool guarded(std::string_view where, const std::function<void()>& function);

}  // namespace runtime
