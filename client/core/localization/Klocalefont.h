#pragma once
#include <string_view>

namespace zantalia {

// The logical font names of the classic screens.
class Klocalefont {
public:
    static constexpr char NORMAL[] = "FFF_LT55";
    static constexpr char BOLD[] = "FFF_LT65Bold";
    static constexpr char BLACK[] = "FFF_LT75Black";
    static constexpr char BLACK_OBLIQUE[] = "FFF_LT75BlackOblique";

    // Names that art carries for the bold face.
    static bool fLT65Bold(std::string_view fontName) {
        return fontName == BOLD || fontName == "Univers LT Pro 45 Light" || fontName == "Univers LT Std 65 Bold";
    }
};

}  // namespace zantalia
