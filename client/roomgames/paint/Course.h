#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "runtime/Geometry.h"

namespace zantalia {

// What a ball rolls through: the picture file of the paint toy. It holds no paint, since the ball brings that again.
struct Course {
    struct Tool {
        std::string sDir;  // "inkwell2", "splatter" ...
        double x = 0, y = 0;
        double rotation = 0;  // degrees
        std::uint32_t color = 0;
    };
    struct Line {
        runtime::Point start, end;  // pixels
        runtime::Point extents;     // half its length and thickness, in the lengths of the physics world
    };
    struct LineParams {
        double density = 0, friction = 0, restitution = 0;
    };

    std::uint32_t backgroundColor = 0xFFFFFF;
    std::vector<Tool> tools;
    std::vector<Line> lines;
    LineParams lineParams;

    // What is no XML gives an empty course.
    static Course read(const std::string& text);
    std::string write() const;
};

}  // namespace zantalia
