#pragma once
#include <functional>
#include <string>
#include <vector>

#include "runtime/Callback.h"
#include "runtime/Json.h"

namespace runtime {

struct DeviceFacts {
    std::string os;         // "Linux"
    std::string osVersion;  // "6.1"
    std::string model;      // "desktop"
    std::string language;   // "en", "pt-BR"
    int screenWidth = 0;    // pixels; 0 without a screen
    int screenHeight = 0;
    int dpi = 96;
};

// What only some devices have.
enum class DeviceService { Push, Store, Attribution, OfferWall, Analytics };

// The device's own services. A call to one that this device does not have is noted, fails and says so, unless somebody
// provides it: the bridge to a phone's system, a test, or a world that plays the store.
class DeviceServices {
public:
    static DeviceFacts facts();
    static double memoryInUse();  // by this program, in megabytes

    struct Call {
        DeviceService service;
        std::string operation;
        Json arguments;
    };
    // `done` hears the result in a later turn; a failure is an object with "error".
    static void call(DeviceService service, std::string operation, Json arguments = {},
                     Callback<void(const Json&)> done = nullptr);
    static bool has(DeviceService service);

    using Answer = std::function<void(Json)>;
    using Provider = std::function<void(const Call&, const Answer& answer)>;
    static void provide(DeviceService service, Provider provider);
    // The latest calls, for the inspector and for tests.
    static const std::vector<Call>& calls();
};

}  // namespace runtime
