#include "runtime/Crash.h"

#include <emscripten.h>

EM_JS(void, web_watch_crashes, (const char* built), {
    Crash.built = UTF8ToString(built);
    Crash.watch();
});
EM_JS(void, web_tell_crashes_in, (int log), { Crash.log = FS.getStream(log).path; });

namespace runtime {

void tellCrashes(const std::string& built) { web_watch_crashes(built.c_str()); }

void tellCrashesIn(int log) { web_tell_crashes_in(log); }

// Only a crash's own error knows them.
std::vector<void*> callers(int) { return {}; }
std::string placeOf(void*) { return ""; }
const char* functionOf(void*) { return nullptr; }

}  // namespace runtime
