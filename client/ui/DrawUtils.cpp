#include "client/ui/DrawUtils.h"

#include <algorithm>
#include <numbers>

#include "client/ui/Colors.h"
#include "client/ui/Palette.h"
#include "runtime/PixelTools.h"

namespace zantalia {

using namespace runtime;

static Point atAngle(double x, double y, double angle, double distance) {
    return {x + std::cos(angle) * distance, y + std::sin(angle) * distance};
}

void DrawUtils::fillRect(Graphics& g, double x, double y, double width, double height, std::uint32_t color,
                         double alpha) {
    g.beginFill(Palette::here(color), alpha);
    g.drawRect(x, y, width, height);
    g.endFill();
}

void DrawUtils::fillCircle(Graphics& g, double x, double y, double radius, std::uint32_t color, double alpha) {
    g.beginFill(Palette::here(color), alpha);
    g.drawCircle(x, y, radius);
    g.endFill();
}

void DrawUtils::drawRect(Graphics& g, double x, double y, double width, double height, std::uint32_t color,
                         double alpha) {
    g.lineStyle(1, Palette::here(color), alpha);
    g.drawRect(x, y, width, height);
}

void DrawUtils::drawLine(Graphics& g, double x, double y, double x2, double y2, std::uint32_t color, double alpha,
                         int thickness) {
    g.lineStyle(thickness, Palette::here(color), alpha);
    g.moveTo(x, y);
    g.lineTo(x2, y2);
}

void DrawUtils::fillRoundRect(Graphics& g, double x, double y, double width, double height, std::uint32_t color,
                              int radius, double alpha) {
    g.beginFill(Palette::here(color), alpha);
    g.drawRoundRect(x, y, width, height, 2 * radius, 2 * radius);
    g.endFill();
}

void DrawUtils::drawRoundRect(Graphics& g, double x, double y, double width, double height, std::uint32_t color,
                              int radius, double alpha, double thickness) {
    g.lineStyle(thickness > 0 ? thickness : 1, Palette::here(color), alpha);
    g.drawRoundRect(x, y, width, height, 2 * radius, 2 * radius);
}

void DrawUtils::fillMiteredRect(Graphics& g, double x, double y, double width, double height, double miter,
                                std::uint32_t color, double alpha) {
    g.beginFill(Palette::here(color), alpha);
    drawMiteredRect(g, x, y, width, height, miter);
    g.endFill();
}

void DrawUtils::drawMiteredRect(Graphics& g, double x, double y, double w, double h, double m) {
    g.moveTo(x + m, y);
    for (Point p : {Point{w - m, 0}, {w, m}, {w, h - m}, {w - m, h}, {m, h}, {0, h - m}, {0, m}, {m, 0}}) {
        g.lineTo(x + p.x, y + p.y);
    }
}

void DrawUtils::drawRegularPolygon(Graphics& g, double x, double y, unsigned sides, double length, double rotation) {
    if (sides < 3) return;
    double angle = 2 * std::numbers::pi / sides, reach = length / 2 / std::sin(angle / 2);
    for (unsigned i = 0; i <= sides; ++i) {
        Point p = atAngle(x, y, angle * i + rotation, reach);
        i ? g.lineTo(p.x, p.y) : g.moveTo(p.x, p.y);
    }
}

void DrawUtils::drawRoundRegularPolygon(Graphics& g, double x, double y, unsigned sides, double length, double radius,
                                        double rotation) {
    if (sides < 3) return;
    double angle = 2 * std::numbers::pi / sides, reach = length / 2 / std::sin(angle / 2);
    double across = radius * std::sin(angle / 2), along = across * std::tan(angle / 2);
    double turn = std::atan(across / (reach - along)), bend = across / std::sin(turn);
    Point p = atAngle(x, y, turn + rotation, bend);
    g.moveTo(p.x, p.y);
    for (unsigned i = 1; i <= sides; ++i) {
        Point corner = atAngle(x, y, angle * i + rotation, reach);
        p = atAngle(x, y, angle * i - turn + rotation, bend);
        g.lineTo(p.x, p.y);
        p = atAngle(x, y, angle * i + turn + rotation, bend);
        g.curveTo(corner.x, corner.y, p.x, p.y);
    }
}

void DrawUtils::drawRoundRectComplex(Graphics& g, double x, double y, double width, double height, double topLeft,
                                     double topRight, double bottomLeft, double bottomRight) {
    constexpr double near = 0.292893218813453, control = 0.585786437626905;  // 1 - sin 45, and twice that
    const double most = 2 * std::min(width, height), right = x + width, bottom = y + height;
    // From the edge that comes in by (inX, inY) to the one that goes out, seen from the corner.
    auto corner = [&](double cornerX, double cornerY, double radius, Point in, Point out) {
        radius = std::min(radius, most);
        auto at = [&](double a, double b) {
            return Point{cornerX + (in.x * a + out.x * b) * radius, cornerY + (in.y * a + out.y * b) * radius};
        };
        Point c1 = at(control, 0), middle = at(near, near), c2 = at(0, control), end = at(0, 1);
        g.curveTo(c1.x, c1.y, middle.x, middle.y);
        g.curveTo(c2.x, c2.y, end.x, end.y);
    };
    g.moveTo(right, bottom - std::min(bottomRight, most));
    corner(right, bottom, bottomRight, {0, -1}, {-1, 0});
    g.lineTo(x + std::min(bottomLeft, most), bottom);
    corner(x, bottom, bottomLeft, {1, 0}, {0, -1});
    g.lineTo(x, y + std::min(topLeft, most));
    corner(x, y, topLeft, {0, 1}, {1, 0});
    g.lineTo(right - std::min(topRight, most), y);
    corner(right, y, topRight, {-1, 0}, {0, 1});
    g.lineTo(right, bottom - std::min(bottomRight, most));
}

static void drawArcCurves(Graphics& g, double x, double y, double radius, double arc, double angle) {
    double step = arc / 8;
    for (int i = 0; i < 8; ++i) {
        angle += step;
        Point control = atAngle(x, y, angle - step / 2, radius / std::cos(step / 2));
        Point end = atAngle(x, y, angle, radius);
        g.curveTo(control.x, control.y, end.x, end.y);
    }
}

void DrawUtils::drawArc(Graphics& g, double x, double y, double radius, double arc, double startAngle) {
    Point start = atAngle(x, y, startAngle, radius);
    g.moveTo(start.x, start.y);
    drawArcCurves(g, x, y, radius, arc, startAngle);
}

void DrawUtils::drawPie(Graphics& g, double x, double y, double radius, double arc, double startAngle) {
    Point start = atAngle(x, y, startAngle, radius);
    g.moveTo(x, y);
    g.lineTo(start.x, start.y);
    drawArcCurves(g, x, y, radius, arc, startAngle);
    g.lineTo(x, y);
}

void DrawUtils::drawDashLine(Graphics& g, Point from, Point to, double stroke, double dashLength, double gapLength,
                             std::uint32_t color, double alpha) {
    g.lineStyle(stroke, color, alpha, Stroke::ButtCap);
    double left = (to - from).length(), period = dashLength + gapLength;
    Point way = left > 0 ? (to - from) * (1 / left) : Point();
    for (; period > 0 && left > period; left -= period) {
        Point end = from + way * dashLength;
        g.moveTo(from.x, from.y);
        g.lineTo(end.x, end.y);
        from = from + way * period;
    }
    g.moveTo(from.x, from.y);
    g.lineTo(to.x, to.y);
}

void DrawUtils::setColor(DisplayObject& dob, std::uint32_t color) {
    dob.setColorTransform(ColorTransform::tint(color));
}

Ref<Bitmap> DrawUtils::makeBitmapFill(const DisplayObject& shape, const DisplayObject& texture, double scale,
                                      double angle) {
    Rect bounds = shape.localBounds();
    auto tile = std::make_shared<Pixels>(int(texture.width()), int(texture.height()));
    PixelTools::draw(*tile, texture);
    auto pattern = make<Sprite>();
    Paint paint;
    paint.kind = Paint::Picture;
    paint.spread = Paint::Repeat;
    paint.picture = tile;
    paint.matrix = {scale * std::cos(angle), std::sin(angle), -std::sin(angle), scale * std::cos(angle), 0, 0};
    pattern->graphics().beginFill(paint);
    pattern->graphics().drawRect(bounds.x, bounds.y, bounds.width, bounds.height);
    auto filled = std::make_shared<Pixels>(int(bounds.width), int(bounds.height));
    Matrix toCorner = Matrix::translation(-bounds.x, -bounds.y);
    PixelTools::draw(*filled, *pattern, toCorner);
    PixelTools::draw(*filled, shape, toCorner, {.blend = BlendMode::Alpha});
    return make<Bitmap>(filled);
}

Ref<Bitmap> DrawUtils::toBitmap(const DisplayObject& image, const ColorTransform& colorTransform) {
    Rect bounds = image.localBounds();
    auto pixels = std::make_shared<Pixels>(int(std::ceil(image.width())), int(std::ceil(image.height())));
    Matrix scale = Matrix::scaling(image.scaleX(), image.scaleY());
    PixelTools::draw(*pixels, image, scale * Matrix::translation(-bounds.x, -bounds.y), {.color = colorTransform});
    return make<Bitmap>(pixels, true);
}

Ref<Sprite> DrawUtils::makeArrow(double rotation, std::uint32_t color, int length, bool fHandCursor) {
    auto arrow = make<Sprite>();
    arrow->graphics().beginFill(Palette::here(color));
    drawRegularPolygon(arrow->graphics(), 0, 0, 3, length, rotation);
    arrow->graphics().endFill();
    arrow->setButtonMode(fHandCursor);
    return arrow;
}

}  // namespace zantalia
