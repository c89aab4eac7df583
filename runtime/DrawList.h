#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/Drawing.h"
#include "runtime/Geometry.h"
#include "runtime/Pixels.h"

namespace runtime {

enum class BlendMode : std::uint8_t { Normal, Multiply, Screen, Overlay, Add, Erase, Alpha, Layer };
// An unknown name is Normal.
BlendMode blendModeFromName(std::string_view name);

struct Filter {
    enum Kind : std::uint8_t { Glow, DropShadow, Blur, ColorMatrix };

    Kind kind = Blur;
    std::uint32_t color = 0x000000;
    double alpha = 1;
    double blurX = 4;
    double blurY = 4;
    double strength = 1;
    double distance = 4;  // drop shadow
    double angle = 45;    // drop shadow, in degrees
    int quality = 1;      // how often the blur runs
    bool fInner = false;
    bool fKnockout = false;
    bool fHideObject = false;
    std::array<double, 20> matrix = {};  // colour matrix: four rows of five, offsets 0 to 255

    static Filter glow(std::uint32_t color, double alpha = 1, double blurX = 6, double blurY = 6, double strength = 2,
                       int quality = 1, bool fInner = false, bool fKnockout = false);
    static Filter dropShadow(double distance = 4, double angle = 45, std::uint32_t color = 0, double alpha = 1,
                             double blurX = 4, double blurY = 4, double strength = 1, int quality = 1,
                             bool fInner = false, bool fKnockout = false);
    static Filter blur(double blurX = 4, double blurY = 4, int quality = 1);
    static Filter colorMatrix(const std::array<double, 20>& matrix);
    Filter scaled(double by) const;
    bool operator==(const Filter&) const = default;
};

struct Vertex {
    Point at;       // on the screen
    Point texture;  // pixels of the picture
    double q = 1;   // perspective: 1 / depth
};

// In half the room: all cores read the commands of a frame, and give them up again when the next one is written.
struct SmallMatrix {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    SmallMatrix() = default;
    SmallMatrix(const Matrix& m)
        : a(float(m.a)), b(float(m.b)), c(float(m.c)), d(float(m.d)), tx(float(m.tx)), ty(float(m.ty)) {}
    operator Matrix() const { return {a, b, c, d, tx, ty}; }
};
struct SmallRect {
    float x = 0, y = 0, width = 0, height = 0;

    SmallRect() = default;
    SmallRect(const Rect& r) : x(float(r.x)), y(float(r.y)), width(float(r.width)), height(float(r.height)) {}
    operator Rect() const { return {x, y, width, height}; }
};

// What one frame shows, as few, plain commands: each object records its own, a painter carries them out.
// Pictures and drawings are held by the objects that recorded them; a list is played before the tree changes.
struct alignas(64) DrawCommand {
    enum Kind : std::uint8_t {
        Picture,    // the part `source` of `pixels`, its corner at (0, 0), under the matrix
        Shape,      // `drawing` under the matrix
        Triangles,  // `pixels` on the vertices first .. first + count, three a triangle
        Clip,       // until its End, only what is inside `drawing` or, without one, `source`, under the matrix
        Mask,       // until MaskEnd: how much of what follows shows; then, until End, what is masked
        MaskEnd,
        Layer,  // until its End, drawn apart, then filtered, coloured and blended as one picture
        End,
    };

    Kind kind = Picture;
    BlendMode blend = BlendMode::Normal;
    bool fSmooth = true;
    bool fAlphaMask = false;  // Mask: by alpha; else by shape alone, transparent or not
    std::int32_t color = -1;  // index into DrawList::colors
    std::uint32_t first = 0;  // vertices, or filters of a layer
    std::uint32_t count = 0;
    union {
        const Pixels* pixels = nullptr;
        const Drawing* drawing;  // Shape, Clip
    };
    SmallMatrix matrix;  // to pixels of the target
    SmallRect source;    // of a Layer: its bounds on the target, without its filters' reach. Empty: not known
};

class DrawList {
public:
    std::vector<DrawCommand> commands;
    std::vector<ColorTransform> colors;
    std::vector<Filter> filters;
    std::vector<Vertex> vertices;
    std::vector<std::shared_ptr<const Pixels>> kept;  // pictures that nobody else holds for sure

    void clear();
};

}  // namespace runtime
