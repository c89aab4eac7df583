#pragma once
#include <string>
#include <string_view>

namespace zantalia {

// A trace is a line for the error that took it, then one line a function from the innermost out:
// a tab, "at ", the function's name and "()".
class HelperStackTrace {
public:
    // Empty where the system gives none.
    static std::string getStacktTrace();
    // The caller of the function that took the trace, or of the one `offset` further out; "unknown" without one.
    static std::string getCallerLocation(std::string_view stackTrace = {}, int offset = 0);
    static std::string cleanup(std::string_view stacktrace, int clineToRemove = 0);
};

// The name of a C++ class or function as the program writes it, without arguments.
std::string readableName(const char* mangled);
// What follows the last "." or ":" of a full name.
std::string_view shortName(std::string_view name);

}  // namespace zantalia
