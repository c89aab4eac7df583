#include "runtime/Clipboard.h"

#include <emscripten.h>

EM_JS(void, web_copy, (const char* text), {
    if (globalThis.document) Copied.write(UTF8ToString(text));
});

namespace runtime {

static std::string copiedText;

std::string Clipboard::text() { return copiedText; }

void Clipboard::setText(std::string_view text) {
    copiedText = text;
    web_copy(copiedText.c_str());
}

}  // namespace runtime
