#include "runtime/DeviceServices.h"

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
