#include "runtime/System.h"

#include <emscripten.h>

EM_JS(bool, web_has_touch_screen, (), { return Device.hasTouchScreen(); });
EM_JS(void, web_go, (const char* address), { Way.open(addressOf(UTF8ToString(address))); });

namespace runtime {

void System::prepare() {}

bool System::hasTouchScreen() { return web_has_touch_screen(); }

bool System::hasOpened(const std::string& address) {
    web_go(address.c_str());
    return true;
}

}  // namespace runtime
