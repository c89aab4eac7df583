#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "client/slots/KposType.h"

namespace zantalia {

// What makes one machine with reels: its drawings, symbols, sounds, and what its pay table says.
struct SlotTheme {
    int gameID;
    std::string name;                    // in links and the content's folders
    std::string displayName, classIcon;  // in the hall's list
    std::string art;                     // what the names of its drawings begin with
    double width, height;
    std::vector<std::pair<std::string, std::string>> parts;  // on its background: a drawing, and the box where it goes

    std::string classReelBackground;
    int dxSymbol, dySymbol, gap;
    std::vector<std::pair<const KposType*, std::string>> symbols;
    std::array<std::uint32_t, 9> lineColors;
    std::optional<std::uint32_t> colorOutline = {};  // of what a line has won; none: the line's own

    std::string classDialogBackground;
    std::uint32_t colorDialogTitle;
    std::uint32_t colorTitle, colorText;  // of the pay table
    std::vector<int> jackpots;            // two to five, times the bet per line, as content/slots.json has it
    struct Words {
        const KposType* type;  // none: about all of them
        std::string title;     // keys of the program's texts
        std::vector<std::string> text;
        int number = 0;  // that the text names
    };
    std::vector<Words> words;
    bool fFreeSpins;

    double volume;
    // Below the image path. "" where it has none.
    std::string sndSpin, sndSpinning, sndMusic;
    std::string sndLockIn;
    std::vector<std::string> sndWin;
    std::vector<std::string> sndBonus = {};  // the first scatter of a spin, the second ...
    std::string sndRBMeter = {}, sndRBEarned = {};

    const std::string& picture(const KposType& kind) const;  // "" when it has none
};

}  // namespace zantalia
