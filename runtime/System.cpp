#include "runtime/System.h"

#include <SDL.h>

#include <cctype>

#include "runtime/Log.h"

namespace runtime {

namespace {

bool fKeepAwake = false;

std::function<bool(const std::string&)>& addressOpener() {
    static std::function<bool(const std::string&)> opener;
    return opener;
}

}  // namespace

bool System::keepAwake() {
    return fKeepAwake;
}
void System::setKeepAwake(bool fAwake) {
    fKeepAwake = fAwake;
}

bool System::hasTouchScreen() {
    return SDL_GetNumTouchDevices() > 0;
}

bool System::openAddress(const std::string& address) {
    std::string scheme = address.substr(0, address.find(':'));
    for (char& c : scheme) c = char(std::tolower(static_cast<unsigned char>(c)));
    if (scheme != "http" && scheme != "https" && scheme != "mailto") {
        logWarning("Not opened: \"" + address + "\" is no web address");
        return false;
    }
    if (addressOpener()) return addressOpener()(address);
    return SDL_OpenURL(address.c_str()) == 0;
}

void System::setAddressOpener(std::function<bool(const std::string&)> opener) {
    addressOpener() = std::move(opener);
}

}  // namespace runtime
