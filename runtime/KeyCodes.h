#pragma once
#include <optional>
#include <string_view>

#include "runtime/InputEvents.h"

namespace runtime {

// The code of the key that writes a character without Shift; 0 when it has none of its own.
int keyCodeOf(char32_t character);

// A key as people write it: "Enter", "a", "Ctrl+Shift+Left".
struct KeyStroke {
    int keyCode = 0;
    char32_t charCode = 0;
    Modifiers modifiers;
};
std::optional<KeyStroke> keyStroke(std::string_view name);
// The key that writes a character, as far as there is one of its own.
KeyStroke keyStrokeFor(char32_t character);

}  // namespace runtime
