#include "runtime/FontFace.h"

#include <emscripten.h>

#include "runtime/Loop.h"

EM_JS(bool, web_fetch_letters, (const char* file), { return Letters.fetch(UTF8ToString(file)); });

namespace runtime {

bool FontFace::fetch(const std::string& file) { return web_fetch_letters(file.c_str()); }

extern "C" EMSCRIPTEN_KEEPALIVE void web_letters_came(const char* file) {
    Loop::get().post([file = std::string(file)] { FontFace::came(file); });
}

}  // namespace runtime
