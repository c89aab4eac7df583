#pragma once
#include <string>
#include <string_view>

namespace runtime {

// The device's clipboard; without a window, one of the program's own.
class Clipboard {
public:
    static std::string text();
    static void setText(std::string_view text);
};

}  // namespace runtime
