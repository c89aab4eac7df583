#pragma once
#include <map>
#include <string>
#include <vector>

#include "runtime/Xml.h"

namespace zantalia {

// A cake as the room's description has it: its pictures, frosted in each colour, and what its eater wears.
struct CakeShape {
    explicit CakeShape(const runtime::Xml& shape);

    struct Frosted {
        std::string icon, leftBubble, rightBubble;
    };
    // None for a colour that it doesn't come in.
    const Frosted* inColor(const std::string& color) const;
    const std::string& CostumeURL(bool fFemale) const { return fFemale ? femaleURL : maleURL; }

    std::string name, icon, baking, femaleURL, maleURL;
    std::string menuColor;  // in which the menu has it
    std::map<std::string, Frosted> colors;
};

}  // namespace zantalia
