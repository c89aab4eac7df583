#include "runtime/System.h"

#include <SDL.h>
#include <unistd.h>

#include <cctype>

#include "runtime/Log.h"

namespace runtime {

static bool fKeepAwake = false;

bool System::keepAwake() { return fKeepAwake; }
void System::setKeepAwake(bool fAwake) { fKeepAwake = fAwake; }

bool System::hasTouchScreen() { return SDL_GetNumTouchDevices() > 0; }

bool System::openAddress(const std::string& address) {
    std::string scheme = address.substr(0, address.find(':'));
    for (char& c : scheme) c = char(std::tolower(static_cast<unsigned char>(c)));
    if (scheme != "http" && scheme != "https" && scheme != "mailto") {
        logWarning("Not opened: \"" + address + "\" is no web address");
        return false;
    }
#ifdef CLOSE_RANGE_CLOEXEC
    // A browser that begins by it would hold the lines to the servers open: friends went on seeing who had left.
    close_range(3, ~0u, CLOSE_RANGE_CLOEXEC);
#endif
    return SDL_OpenURL(address.c_str()) == 0;
}

}  // namespace runtime
