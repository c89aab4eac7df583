#pragma once
#include <functional>
#include <string>

namespace runtime {

// What the device does for the program besides showing it.
class System {
public:
    // Keeps the screen lit although nobody touches it.
    static bool keepAwake();
    static void setKeepAwake(bool fAwake);

    static bool hasTouchScreen();

    // Opens a web or mail address in the program that the user has for it. False: any other kind of address, or no such
    // program.
    static bool openAddress(const std::string& address);
    // In the place of the device, for tests and runs without a window.
    static void setAddressOpener(std::function<bool(const std::string& address)> opener);
};

}  // namespace runtime
