#pragma once
#include <array>
#include <string>
#include <vector>

#include "client/slots/KposType.h"

namespace zantalia {

// What makes one machine of the engine: its drawings, symbols and sounds.
struct SlotTheme {
    int gameID;
    std::string key;  // in links and the content's folders
    std::string title;
    std::string art;  // what the names of its drawings begin with
    double width, height;
    std::string reel;
    int dxSymbol, dySymbol, gap;
    std::vector<std::pair<const KposType*, std::string>> symbols;
    std::array<std::uint32_t, 9> lineColors;
    std::vector<int> jackpots;  // two to five, times the bet per line
    std::string dialog;
    std::uint32_t colorTitle, colorText;
    std::string sndPress, sndSpinning, sndLockIn, sndMusic;  // below the image path
    std::array<std::string, 3> sndWin;                       // small, medium, large

    static const SlotTheme &ZizirUraz(), &VodedudoJackpot();
    const std::string& picture(const KposType& kind) const;  // "" when it has none
    bool fHas(const KposType& kind) const { return !picture(kind).empty(); }
};

}  // namespace zantalia
