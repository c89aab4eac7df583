// Draws movies, or symbols of them, into PNG files as the program itself shows them. Each line of standard input says
// one, its parts separated by tabs:
//     movie  symbol or -  x y width height or fit  width in pixels  height in pixels  picture
#include <cstdio>
#include <iostream>
#include <sstream>

#include "runtime/Clip.h"
#include "runtime/Files.h"
#include "runtime/Movie.h"
#include "runtime/Painter.h"
#include "runtime/PixelTools.h"

using namespace runtime;

namespace {

constexpr double kFar = 4000;  // no drawing reaches further from its origin

std::shared_ptr<Pixels> drawPart(const DisplayObject& art, const Rect& box, int width, int height) {
    auto pixels = std::make_shared<Pixels>(width, height);
    PixelTools::draw(
        *pixels, art, Matrix::scaling(width / box.width, height / box.height) * Matrix::translation(-box.x, -box.y));
    return pixels;
}

// The box of what is visible, found roughly first.
Rect visibleBox(const DisplayObject& art) {
    Rect box = art.localBounds().grown(2).intersected({-kFar, -kFar, 2 * kFar, 2 * kFar});
    for (int round = 0; round < 2; ++round) {
        const double scale = std::min(4.0, 1600 / std::max(box.width, box.height));
        const int width = int(std::ceil(box.width * scale)), height = int(std::ceil(box.height * scale));
        const Rect seen =
            PixelTools::visibleArea(*drawPart(art, {box.x, box.y, width / scale, height / scale}, width, height));
        if (seen.isEmpty()) break;
        box = {box.x + seen.x / scale, box.y + seen.y / scale, seen.width / scale, seen.height / scale};
    }
    return box;
}

// Around the same middle, in the picture's proportions.
Rect widened(const Rect& box, double width, double height) {
    const double scale = std::min(width / box.width, height / box.height);
    const Point middle = box.center(), size = {width / scale, height / scale};
    return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
}

void drawLine(const std::string& line) {
    std::vector<std::string> parts;
    std::istringstream in(line);
    for (std::string part; std::getline(in, part, '\t');) parts.push_back(part);
    if (parts.size() != 6) throw std::runtime_error("Expected 6 parts: " + line);
    const MoviePtr movie = Movie::parse(Files::readAnywhere(parts[0]).value_or(""), parts[0]);
    const Ref<DisplayObject> art = parts[1] == "-" ? Ref<DisplayObject>(movie->create()) : movie->create(parts[1]);
    if (!art) throw std::runtime_error("There is no " + parts[1] + " in " + parts[0]);
    Rect box;
    if (parts[2] == "fit") {
        box = widened(visibleBox(*art), std::stoi(parts[3]), std::stoi(parts[4]));
    } else {
        std::istringstream(parts[2]) >> box.x >> box.y >> box.width >> box.height;
    }
    savePng(*drawPart(*art, box, std::stoi(parts[3]), std::stoi(parts[4])), parts[5]);
}

}  // namespace

int main() {
    try {
        for (std::string line; std::getline(std::cin, line);) drawLine(line);
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
