#pragma once
#include <cstdint>

#include "client/ui/Colors.h"
#include "runtime/Bitmap.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

// Shapes on a drawing surface. Angles are in radians, clockwise. The draw... and path operations leave fill and line to
// the caller unless they take a colour.
class DrawUtils {
public:
    using Graphics = runtime::Graphics;

    static void fillRect(Graphics& g, double x, double y, double width, double height, std::uint32_t color,
                         double alpha = 1);
    static void fillCircle(Graphics& g, double x, double y, double radius, std::uint32_t color, double alpha = 1);
    static void drawRect(Graphics& g, double x, double y, double width, double height, std::uint32_t color,
                         double alpha = 1);
    static void drawLine(Graphics& g, double x, double y, double x2, double y2, std::uint32_t color, double alpha = 1,
                         int thickness = 1);
    static void fillRoundRect(Graphics& g, double x, double y, double width, double height, std::uint32_t color,
                              int radius, double alpha = 1);
    static void drawRoundRect(Graphics& g, double x, double y, double width, double height, std::uint32_t color,
                              int radius, double alpha = 1, double thickness = -1);
    static void fillMiteredRect(Graphics& g, double x, double y, double width, double height, double miter,
                                std::uint32_t color, double alpha = 1);
    static void drawMiteredRect(Graphics& g, double x, double y, double width, double height, double miter);
    static void drawRegularPolygon(Graphics& g, double x, double y, unsigned sides, double length, double rotation = 0);
    static void drawRoundRegularPolygon(Graphics& g, double x, double y, unsigned sides, double length, double radius,
                                        double rotation = 0);
    static void drawRoundRectComplex(Graphics& g, double x, double y, double width, double height, double topLeft,
                                     double topRight, double bottomLeft, double bottomRight);
    static void drawArc(Graphics& g, double x, double y, double radius, double arc, double startAngle = 0);
    static void drawPie(Graphics& g, double x, double y, double radius, double arc, double startAngle = 0);
    static void drawDashLine(Graphics& g, runtime::Point from, runtime::Point to, double stroke, double dashLength,
                             double gapLength, std::uint32_t color, double alpha = 1);

    // Everything takes this colour and keeps its own alpha.
    static void setColor(runtime::DisplayObject& dob, std::uint32_t color);
    // The shape, filled with the texture as a pattern.
    static Ref<runtime::Bitmap> makeBitmapFill(
        const runtime::DisplayObject& shape, const runtime::DisplayObject& texture, double scale = 1, double angle = 0);
    // As it looks now, its corner at (0, 0).
    static Ref<runtime::Bitmap> toBitmap(const runtime::DisplayObject& image,
                                         const runtime::ColorTransform& colorTransform = {});
    static Ref<runtime::Sprite> makeArrow(double rotation, std::uint32_t color = Colors::Ink, int length = 20,
                                          bool fHandCursor = true);
};

}  // namespace zantalia
