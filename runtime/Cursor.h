#pragma once
#include <string>
#include <vector>

#include "runtime/Geometry.h"
#include "runtime/Pixels.h"

namespace runtime {

class Stage;

// What the pointer looks like. "auto" is an arrow, a hand over buttons and links, a bar over text.
class Cursor {
public:
    // "auto", "arrow", "hand", "button", "ibeam", or a registered name; an unknown one is "auto".
    static const std::string& name();
    static void setName(const std::string& name);
    static void setVisible(bool fVisible);

    // Own pictures, at most 32 x 32: several are shown in turn.
    struct Picture {
        std::vector<PixelsPtr> frames;
        Point hotSpot;
        double frameRate = 1;
        int version = 0;
    };
    static void registerPicture(const std::string& name, Picture picture);

    // What a window shows now.
    enum class Shape { Hidden, Arrow, Hand, Text, Picture };
    static Shape shapeOn(const Stage& stage);
    static const Picture* picture();  // of Shape::Picture
};

}  // namespace runtime
