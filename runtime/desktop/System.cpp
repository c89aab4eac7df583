#include "runtime/System.h"

#include <SDL.h>
#include <malloc.h>
#include <unistd.h>

namespace runtime {

void System::prepare() {
    mallopt(M_ARENA_MAX, 2);  // else each worker keeps the memory that it once needed
}

bool System::hasTouchScreen() { return SDL_GetNumTouchDevices() > 0; }

bool System::hasOpened(const std::string& address) {
#ifdef CLOSE_RANGE_CLOEXEC
    // A browser that begins by it would hold the lines to the servers open: friends went on seeing who had left.
    close_range(3, ~0u, CLOSE_RANGE_CLOEXEC);
#endif
    return SDL_OpenURL(address.c_str()) == 0;
}

void System::leaveWord(const std::string&) {}

std::string System::wordLeft() { return {}; }

}  // namespace runtime
