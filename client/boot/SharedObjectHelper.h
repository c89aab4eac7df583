#pragma once
#include <string>
#include <string_view>

#include "runtime/Json.h"

namespace zantalia {

// Values that the device keeps, in registers by name. Unflushed ones are written when the program ends.
class SharedObjectHelper {
public:
    static constexpr char defaultRegister[] = "register";

    static void write(std::string_view key, runtime::Json value, bool flush = false,
                      std::string_view register_ = defaultRegister);
    // Null when there is none.
    static runtime::Json read(std::string_view key, std::string_view register_ = defaultRegister);
    static std::string readString(std::string_view key, std::string_view register_ = defaultRegister);
    static double readNumber(std::string_view key, std::string_view register_ = defaultRegister);
    static bool readBoolean(std::string_view key, std::string_view register_ = defaultRegister);
    static bool hasValue(std::string_view key, std::string_view register_ = defaultRegister);
    static void remove(std::string_view key, std::string_view register_ = defaultRegister);
    static void flush(std::string_view register_ = defaultRegister);
};

}  // namespace zantalia
