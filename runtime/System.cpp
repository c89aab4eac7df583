#include "runtime/System.h"

#include <SDL.h>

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
    return SDL_OpenURL(address.c_str()) == 0;
}

}  // namespace runtime
