#pragma once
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
};

}  // namespace runtime
