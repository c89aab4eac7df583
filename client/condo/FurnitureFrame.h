#pragma once
#include <string>

#include "runtime/DisplayObject.h"

namespace zantalia {

class SADLoader;
using runtime::Ref;

// One view of a piece of furniture, seen from one side.
struct FurnitureFrame {
    int view = -1;     // -1: the piece has no such view
    double angle = 0;  // radians, how far the piece is turned
    std::string urlImage, urlMask;
    Ref<runtime::DisplayObject> image;  // none until it has come, and once it was dropped
    Ref<SADLoader> mask;
};

}  // namespace zantalia
