#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <optional>

namespace runtime {

struct Point {
    double x = 0;
    double y = 0;

    Point operator+(Point p) const { return {x + p.x, y + p.y}; }
    Point operator-(Point p) const { return {x - p.x, y - p.y}; }
    Point operator*(double factor) const { return {x * factor, y * factor}; }
    double length() const { return std::hypot(x, y); }
    bool operator==(const Point&) const = default;
};

// Cosine and sine of an angle in degrees, to 13 digits and exact for right angles: what is turned by one stays upright.
// Several times as fast as the library's, for all that turns in each frame.
struct Direction {
    double cos;
    double sin;

    static Direction of(double degrees) {
        const std::int64_t right = std::int64_t(degrees / 90 + (degrees < 0 ? -0.5 : 0.5));
        const double a = (degrees - double(right) * 90) * 0.017453292519943295, q = a * a;
        const double sin =
            a *
            (1 +
             q * (-1.0 / 6 +
                  q * (1.0 / 120 + q * (-1.0 / 5040 + q * (1.0 / 362880 + q * (-1.0 / 39916800 + q / 6227020800.0))))));
        const double cos =
            1 + q * (-1.0 / 2 +
                     q * (1.0 / 24 + q * (-1.0 / 720 + q * (1.0 / 40320 + q * (-1.0 / 3628800 + q / 479001600.0)))));
        switch (right & 3) {
            case 0:
                return {cos, sin};
            case 1:
                return {-sin, cos};
            case 2:
                return {-cos, -sin};
            default:
                return {sin, -cos};
        }
    }
};

struct Rect {
    double x = 0;
    double y = 0;
    double width = 0;
    double height = 0;

    static Rect fromEdges(double left, double top, double right, double bottom) {
        return {left, top, right - left, bottom - top};
    }
    double right() const { return x + width; }
    double bottom() const { return y + height; }
    Point center() const { return {x + width / 2, y + height / 2}; }
    bool isEmpty() const { return width <= 0 || height <= 0; }
    bool contains(Point p) const { return p.x >= x && p.y >= y && p.x < right() && p.y < bottom(); }
    bool intersects(const Rect& r) const { return x < r.right() && r.x < right() && y < r.bottom() && r.y < bottom(); }
    // Empty rectangles take no part in a union.
    Rect united(const Rect& r) const {
        if (isEmpty()) return r;
        if (r.isEmpty()) return *this;
        return fromEdges(
            std::min(x, r.x), std::min(y, r.y), std::max(right(), r.right()), std::max(bottom(), r.bottom()));
    }
    Rect intersected(const Rect& r) const {
        Rect both =
            fromEdges(std::max(x, r.x), std::max(y, r.y), std::min(right(), r.right()), std::min(bottom(), r.bottom()));
        return both.isEmpty() ? Rect{both.x, both.y, 0, 0} : both;
    }
    Rect grown(double by) const { return {x - by, y - by, width + 2 * by, height + 2 * by}; }
    bool operator==(const Rect&) const = default;
};

// x' = a x + c y + tx, y' = b x + d y + ty.
struct Matrix {
    double a = 1;
    double b = 0;
    double c = 0;
    double d = 1;
    double tx = 0;
    double ty = 0;

    static Matrix translation(double x, double y) { return {1, 0, 0, 1, x, y}; }
    static Matrix scaling(double x, double y) { return {x, 0, 0, y, 0, 0}; }
    static Matrix rotation(double radians) {
        double c = std::cos(radians), s = std::sin(radians);
        return {c, s, -s, c, 0, 0};
    }
    Point operator*(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // First `m`, then this one.
    Matrix operator*(const Matrix& m) const {
        return {a * m.a + c * m.b, b * m.a + d * m.b,        a * m.c + c * m.d,
                b * m.c + d * m.d, a * m.tx + c * m.ty + tx, b * m.tx + d * m.ty + ty};
    }
    double determinant() const { return a * d - b * c; }
    // The zero matrix where there is no inverse.
    Matrix inverse() const {
        double det = determinant();
        if (det == 0 || !std::isfinite(det)) return {0, 0, 0, 0, 0, 0};
        return {d / det, -b / det, -c / det, a / det, (c * ty - d * tx) / det, (b * tx - a * ty) / det};
    }
    // The smallest upright rectangle around the transformed one.
    Rect operator*(const Rect& r) const {
        Point p = *this * Point{r.x, r.y};
        double w1 = a * r.width, w2 = c * r.height, h1 = b * r.width, h2 = d * r.height;
        return fromCorners(p, w1, w2, h1, h2);
    }
    // How much longer a length becomes, in the middle of both directions.
    double scale() const { return std::sqrt(std::abs(determinant())); }
    bool operator==(const Matrix&) const = default;

private:
    static Rect fromCorners(Point p, double w1, double w2, double h1, double h2) {
        return {p.x + std::min(w1, 0.0) + std::min(w2, 0.0), p.y + std::min(h1, 0.0) + std::min(h2, 0.0),
                std::abs(w1) + std::abs(w2), std::abs(h1) + std::abs(h2)};
    }
};

// Every channel becomes value * factor + offset; factors are fractions, offsets -255 to 255.
struct ColorTransform {
    double red = 1, green = 1, blue = 1, alpha = 1;
    double redOffset = 0, greenOffset = 0, blueOffset = 0, alphaOffset = 0;

    bool isIdentity() const { return *this == ColorTransform(); }
    // First `t`, then this one.
    ColorTransform operator*(const ColorTransform& t) const {
        return {red * t.red,
                green * t.green,
                blue * t.blue,
                alpha * t.alpha,
                red * t.redOffset + redOffset,
                green * t.greenOffset + greenOffset,
                blue * t.blueOffset + blueOffset,
                alpha * t.alphaOffset + alphaOffset};
    }
    // Turns everything into one colour (0xRRGGBB), alpha kept.
    static ColorTransform tint(std::uint32_t rgb) {
        return {0, 0, 0, 1, double(rgb >> 16 & 255), double(rgb >> 8 & 255), double(rgb & 255), 0};
    }
    bool operator==(const ColorTransform&) const = default;
};

}  // namespace runtime
