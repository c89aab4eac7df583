#pragma once
#include <atomic>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "runtime/Geometry.h"
#include "runtime/Pixels.h"

namespace runtime {

// A vector picture: paths with fills and lines, in the order in which they are drawn. Finished ones are never changed,
// so that workers may read them and the painter may keep what it rasterised.

struct Path {
    enum Verb : std::uint8_t { Move, Line, Quad, Cubic, Close };  // with 1, 1, 2, 3 and 0 points

    std::vector<Verb> verbs;
    std::vector<Point> points;

    void moveTo(Point p);
    void lineTo(Point p);
    void quadTo(Point control, Point p);
    void cubicTo(Point control1, Point control2, Point p);
    void close();
    void rect(const Rect& r);
    void roundRect(const Rect& r, double radiusX, double radiusY);
    void ellipse(Point center, double radiusX, double radiusY);
    void add(const Path& path, const Matrix& matrix = {});

    bool isEmpty() const { return verbs.empty(); }
    Rect bounds() const;  // of what is inside the curves, not of their control points
    // Curves as lines, no further from the curve than the tolerance.
    Path flattened(double tolerance) const;
    bool contains(Point p, bool fEvenOdd) const;
};

struct GradientStop {
    double offset;       // 0 to 1
    std::uint32_t argb;  // not premultiplied
};

struct Paint {
    enum Kind : std::uint8_t { Solid, Linear, Radial, Picture };
    enum Spread : std::uint8_t { Pad, Reflect, Repeat };

    Kind kind = Solid;
    Spread spread = Pad;  // for pictures: Pad shows the border pixels outside, Repeat tiles
    bool fSmooth = true;  // pictures
    std::uint32_t argb = 0xFF000000;
    // Paint space to drawing space. Linear gradients run from (0, 0) to (1, 0), radial ones fill the circle around
    // (0, 0) with radius 1 from the focus (`focal`, 0) outwards, pictures have one unit a pixel.
    Matrix matrix;
    double focal = 0;
    std::vector<GradientStop> stops;
    PixelsPtr picture;

    static Paint solid(std::uint32_t argb) {
        Paint paint;
        paint.argb = argb;
        return paint;
    }
};

struct Stroke {
    enum Cap : std::uint8_t { ButtCap, RoundCap, SquareCap };
    enum Join : std::uint8_t { MiterJoin, RoundJoin, BevelJoin };

    double width = 1;  // 0: one screen pixel at every scale
    Cap cap = RoundCap;
    Join join = RoundJoin;
    double miterLimit = 4;
    Paint paint;
};

class Drawing;

struct Figure {
    Path path;
    std::optional<Paint> fill;
    bool fEvenOdd = true;
    std::optional<Stroke> stroke;
    std::shared_ptr<const Path> clip;  // only what lies inside is drawn
    // Instead of a path: a drawing of its own that fades as one picture.
    std::shared_ptr<const Drawing> group = nullptr;
    double groupAlpha = 1;
    bool fHit = true;  // off: glows and shadows, which are drawn but never touched
};

class Drawing {
public:
    explicit Drawing(std::vector<Figure> figures);
    Drawing(const Drawing&) = delete;
    ~Drawing();

    const std::vector<Figure>& figures() const { return figures_; }
    // With line widths.
    const Rect& bounds() const { return bounds_; }
    // All that drawing can touch: the corners of lines reach beyond the bounds. One for the whole, one for each figure.
    const Rect& ink() const { return ink_; }
    const std::vector<Rect>& figureInk() const { return figureInk_; }
    // Set when all there is to see is one upright rectangle in one colour.
    struct PlainRect {
        Rect rect;
        std::uint32_t argb;
    };
    const std::optional<PlainRect>& plainRect() const { return plain_; }
    // Whether the point is on something drawn, transparent or not.
    bool contains(Point p) const;
    std::uint64_t id() const { return id_; }
    void setKept() const { fKept_ = true; }  // painters keep pictures of it

private:
    std::vector<Figure> figures_;
    std::vector<Rect> figureInk_;
    std::optional<PlainRect> plain_;
    Rect bounds_;
    Rect ink_;
    std::uint64_t id_;
    mutable std::atomic<bool> fKept_ = false;
};

using DrawingPtr = std::shared_ptr<const Drawing>;

// The same picture under a matrix.
DrawingPtr placed(const Drawing& drawing, const Matrix& matrix);

}  // namespace runtime
