#include "runtime/Files.h"

#include <emscripten.h>

#include "runtime/FileCache.h"

EM_JS(bool, web_is_shared, (), { return Kept.fShared; });

namespace runtime {

std::string Files::ownPlace() { return "/own"; }

std::string Files::shippedPlace() { return "/data"; }

bool Files::isShared() { return web_is_shared(); }

extern "C" EMSCRIPTEN_KEEPALIVE void web_make_room() { make<FileCache>()->purge(); }

}  // namespace runtime
