#pragma once
#include <algorithm>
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

    // How many pixels a sharp display has in a row where a plain one has one: what is there to be read or hit takes as
    // many more. The window knows; a change raises "resize".
    static double sharpness() { return sharpness_; }
    static void setSharpness(double sharpness) { sharpness_ = std::max(1.0, sharpness); }

    // Opens a web or mail address in the program that the user has for it. False: any other kind of address, or no such
    // program.
    static bool openAddress(const std::string& address);

    // Some devices begin the program anew in place of itself, as a browser does whose page is loaded anew. What this
    // one leaves, that one finds. Elsewhere nobody does.
    static void leaveWord(const std::string& word);  // in place of the word before; empty: none
    static std::string wordLeft();

private:
    static bool hasOpened(const std::string& address);

    static inline bool fKeepAwake_ = false;
    static inline double sharpness_ = 1;
};

}  // namespace runtime
