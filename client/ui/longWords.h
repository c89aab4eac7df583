#pragma once
#include <algorithm>

#include "client/ui/SpriteButton.h"
#include "runtime/TextField.h"

// Most languages need more letters than English. Where there is no room for them, they become smaller.
namespace zantalia {

inline constexpr double kSmallestLetters = 8;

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
