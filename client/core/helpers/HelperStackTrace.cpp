#include "client/core/helpers/HelperStackTrace.h"

#include <cxxabi.h>

#include <cstdlib>

#include "client/core/text/HelperString.h"
#include "runtime/Crash.h"

namespace zantalia {

std::string readableName(const char* mangled) {
    int status = 0;
    char* plain = abi::__cxa_demangle(mangled, nullptr, nullptr, &status);
    std::string name = plain ? plain : mangled;
    std::free(plain);
    // Cut the arguments off, which begin at the last bracket outside of others.
    if (name.ends_with(" const")) name.resize(name.size() - 6);
    if (name.ends_with(')')) {
        int depth = 0;
        for (std::size_t i = name.size(); i-- > 0;) {
            depth += name[i] == ')' ? 1 : name[i] == '(' ? -1 : 0;
            if (depth == 0) {
                if (i > 0) name.resize(i);
                break;
            }
        }
    }
    return name;
}

std::string_view shortName(std::string_view name) {
    std::size_t end = name.find_last_of(".:");
    return end == std::string_view::npos ? name : name.substr(end + 1);
}

[[gnu::noinline]] std::string HelperStackTrace::getStacktTrace() {
    constexpr int kMost = 64;
    std::string trace = "Error: Stacktrace";
    int named = 0;
    for (void* call : runtime::callers(kMost)) {
        const char* function = runtime::functionOf(call);
        if (!function) continue;
        trace += "\n\tat " + readableName(function) + "()";
        ++named;
    }
    return named ? trace : "";
}

std::string HelperStackTrace::getCallerLocation(std::string_view stackTrace, int offset) {
    std::string own;
    if (stackTrace.empty()) stackTrace = own = getStacktTrace();
    int start = HelperString::nIndexOf(stackTrace, "\n", 0, 3 + offset, true);
    if (start < 0) return "unknown";
    std::size_t end = stackTrace.find("()", start), at = stackTrace.find("at", start);
    if (end == std::string_view::npos || at == std::string_view::npos || at + 3 > end) return "unknown";
    return std::string(stackTrace.substr(at + 3, end - at - 3));
}

std::string HelperStackTrace::cleanup(std::string_view stacktrace, int clineToRemove) {
    if (clineToRemove > 0) {
        int end = HelperString::nIndexOf(stacktrace, "\n", 0, clineToRemove, true);
        stacktrace.remove_prefix(std::min(stacktrace.size(), std::size_t(end < 0 ? 1 : end + 2)));
    }
    std::string clean(stacktrace);
    for (std::string_view mark : {"\tat ", "at "}) {
        for (std::size_t at = 0; (at = clean.find(mark, at)) != std::string::npos;) clean.erase(at, mark.size());
    }
    return clean;
}

}  // namespace zantalia
