#pragma once
#include <string_view>

#include "runtime/Json.h"

namespace zantalia {

// What the shell remembers on the device for each player: where he was, the language, what he has been shown. Values
// are kept when the program ends, or at once with `flush`.
class ShellLocalStorage {
public:
    static constexpr int kDataStoreVersion = 1;
    enum class Of { Player, Everybody };

    static runtime::Json read(std::string_view key, Of whose = Of::Player);
    static bool write(std::string_view key, runtime::Json value, bool flush = false, Of whose = Of::Player);
    static void flush();
    // Writes everything, and forgets whose register it was: the next use opens that of the player signed in then.
    static void close();
    // The name under which other parts keep values there: "shell1001". Of whoever is signed in, if nobody is named.
    static std::string registerName();
    static std::string registerName(int userid);
};

}  // namespace zantalia
