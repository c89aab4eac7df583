#pragma once
#include <string>

namespace runtime {

// What the device does for the program besides showing it.
class System {
public:
    // Before all else that the program does.
    static void prepare();

    // Keeps the screen lit although nobody touches it.
    static bool keepAwake() { return fKeepAwake_; }
    static void setKeepAwake(bool fAwake) { fKeepAwake_ = fAwake; }

    static bool hasTouchScreen();

    // Opens a web or mail address in the program that the user has for it. False: any other kind of address, or no such
    // program.
    static bool openAddress(const std::string& address);

private:
    static bool hasOpened(const std::string& address);

    static inline bool fKeepAwake_ = false;
};

}  // namespace runtime
