#pragma once
#include <string_view>
#include <vector>

namespace runtime {

// What may happen at one place of a text.
struct TextBreak {
    bool fLine = false;   // a new line may begin here
    bool fBlank = false;  // a blank comes next: at the end of a line it may hang out
    bool fCaret = false;  // here no letter is parted from its marks, and no emoji
    bool fWordBegin = false, fWordEnd = false;
    bool fTypedApart = false;  // backspace takes back only the last mark, as it was typed by itself
};

// One before each character, and one behind the last.
std::vector<TextBreak> findBreaks(std::u32string_view text);

}  // namespace runtime
