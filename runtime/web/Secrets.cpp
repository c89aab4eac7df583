#include "runtime/Secrets.h"

#include <emscripten.h>

EM_JS(bool, web_has_own_files, (), { return !globalThis.document; });
EM_JS(bool, web_has_safe_line, (), { return Device.hasSafeLine(); });

namespace runtime {

bool Secrets::areSafeInFiles() { return web_has_own_files(); }
bool Secrets::areSafeOnTheLine() { return web_has_safe_line(); }

}  // namespace runtime
