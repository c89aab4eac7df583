#pragma once
#include <string>

namespace zantalia {

// 32 hexadecimal digits that tell this installation from others: random, made at the first start, never shown.
class Machineid {
public:
    static Machineid& getInstance();
    std::string id() const;
    // Stores it again where partner pages share the device's storage.
    void propagateFacebookMachineID();
    static void reset();

private:
    Machineid();
};

}  // namespace zantalia
