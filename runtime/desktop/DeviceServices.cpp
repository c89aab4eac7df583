#include "runtime/DeviceServices.h"

#include <SDL.h>
#include <sys/utsname.h>
#include <unistd.h>

#include "runtime/Files.h"

namespace runtime {

static std::string deviceLanguage() {
    std::string language = "en";
    if (SDL_Locale* locales = SDL_GetPreferredLocales()) {
        if (locales->language) {
            language = locales->language;
            if (locales->country) language += std::string("-") + locales->country;
        }
        SDL_free(locales);
    }
    return language;
}

DeviceFacts DeviceServices::facts() {
    DeviceFacts facts;
    utsname system{};
    uname(&system);
    facts.os = system.sysname;
    std::string_view release = system.release;
    facts.osVersion = release.substr(0, release.find_first_not_of("0123456789", release.find('.') + 1));
    facts.model = "desktop";
    facts.language = deviceLanguage();
    SDL_DisplayMode mode;
    if (!SDL_WasInit(SDL_INIT_VIDEO) || SDL_GetDesktopDisplayMode(0, &mode) != 0) return facts;
    facts.screenWidth = mode.w;
    facts.screenHeight = mode.h;
    float dpi = 0;
    if (SDL_GetDisplayDPI(0, &dpi, nullptr, nullptr) == 0 && dpi > 0) facts.dpi = int(dpi + 0.5f);
    return facts;
}

double DeviceServices::memoryInUse() {
    std::string pages = Files::readAnywhere("/proc/self/statm").value_or("");
    return std::strtod(pages.c_str() + std::min(pages.find(' '), pages.size()), nullptr) *
           double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

}  // namespace runtime
