#include "runtime/System.h"

#include <emscripten.h>

#include "runtime/web/Taken.h"

EM_JS(bool, web_has_touch_screen, (), { return Device.hasTouchScreen(); });
EM_JS(void, web_go, (const char* address), { Way.open(UTF8ToString(address)); });
EM_JS(void, web_leave_word, (const char* word), {
    if (globalThis.document) Tab.leave(UTF8ToString(word));
});
EM_JS(char*, web_word_left, (), { return stringToNewUTF8(globalThis.document ? Tab.left() : ""); });

namespace runtime {

void System::prepare() {}

bool System::hasTouchScreen() { return web_has_touch_screen(); }

bool System::hasOpened(const std::string& address) {
    web_go(address.c_str());
    return true;
}

void System::leaveWord(const std::string& word) { web_leave_word(word.c_str()); }

std::string System::wordLeft() { return taken(web_word_left()); }

}  // namespace runtime
