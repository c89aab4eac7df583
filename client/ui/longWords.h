#pragma once
#include <algorithm>
#include <cctype>

#include "client/ui/SpriteButton.h"
#include "runtime/TextField.h"
#include "runtime/Utf.h"

// Most languages need more letters than English. Where there is no room for them, they become smaller.
namespace zantalia {

inline constexpr double kSmallestLetters = 8;

// Whether a line ends within a word, as the field is too narrow for it.
inline bool isWordBroken(const runtime::TextField& field) {
    constexpr char32_t kAccented = 0xC0, kIdeographs = 0x2E80;  // between ideographs a line may end anywhere
    const auto isLetter = [&field](int at) {
        const std::u32string letter = runtime::toCharacters(field.text(at, at + 1));
        if (letter.size() != 1 || letter[0] >= kIdeographs) return false;
        return letter[0] >= kAccented || std::isalpha(int(letter[0]));
    };
    for (int line = 1; line < field.numLines(); ++line) {
        const int begin = field.lineOffset(line);
        if (isLetter(begin - 1) && isLetter(begin)) return true;
    }
    return false;
}

// What is no word, as a long row of letters that somebody typed, is broken as before.
inline void keepWordsWhole(runtime::TextField& field) {
    constexpr double kLeast = 0.6;
    const double full = field.textFormat().size.value_or(0);
    double size = full;
    while (size > std::max(kSmallestLetters, kLeast * full) && isWordBroken(field)) {
        field.setTextFormat({.size = --size});
    }
    if (size < full && isWordBroken(field)) field.setTextFormat({.size = full});
}

inline void fitHeight(double height, runtime::TextField& field) {
    double size = field.textFormat().size.value_or(0);
    while (size > kSmallestLetters && field.textHeight() > height) field.setTextFormat({.size = --size});
}

// A button grows with its words. This one may not become wider than that.
inline void narrowTo(double width, SpriteButtonText& button) {
    constexpr double kAir = 10;
    if (button.width() <= width) return;
    LocaleTextField& label = *button.getLabelTextField();
    double size = label.textFormat().size.value_or(0);
    while (size > kSmallestLetters && label.width() + kAir > width) label.setTextFormat({.size = --size});
    button.resize(width, -1);
    label.setXCenter(width / 2);
}

}  // namespace zantalia
