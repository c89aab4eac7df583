#include "runtime/DeviceServices.h"

#include <SDL.h>
#include <sys/utsname.h>
#include <unistd.h>

#include "runtime/Files.h"
#include "runtime/Log.h"
#include "runtime/Loop.h"
#include "runtime/System.h"

namespace runtime {

static constexpr std::size_t kCallsKept = 200;

static std::map<DeviceService, DeviceServices::Provider>& deviceProviders() {
    static std::map<DeviceService, DeviceServices::Provider> providers;
    return providers;
}

static std::vector<DeviceServices::Call>& deviceCalls() {
    static std::vector<DeviceServices::Call> calls;
    return calls;
}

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

static const char* nameOf(DeviceService service) {
    static constexpr const char* names[] = {
        "push notifications", "app store", "install attribution", "offer wall", "analytics"};
    return names[int(service)];
}

void DeviceServices::call(DeviceService service, std::string operation, Json arguments,
                          Callback<void(const Json&)> done) {
    auto& calls = deviceCalls();
    if (calls.size() >= kCallsKept) calls.erase(calls.begin());
    calls.push_back({service, std::move(operation), std::move(arguments)});
    Call call = calls.back();
    log(LogLevel::Debug, std::string(nameOf(service)) + ": " + call.operation + " " + call.arguments.write());

    Answer answer = [done = std::move(done)](Json result) {
        Loop::get().post([done, result = std::move(result)] { done(result); });
    };
    auto provider = deviceProviders().find(service);
    if (provider != deviceProviders().end()) return provider->second(call, answer);
    answer(Json::object({{"error", std::string("This device has no ") + nameOf(service)}}));
}

bool DeviceServices::has(DeviceService service) { return deviceProviders().contains(service); }

void DeviceServices::provide(DeviceService service, Provider provider) {
    if (provider) {
        deviceProviders()[service] = std::move(provider);
    } else {
        deviceProviders().erase(service);
    }
}

const std::vector<DeviceServices::Call>& DeviceServices::calls() { return deviceCalls(); }

}  // namespace runtime
