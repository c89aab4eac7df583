#pragma once
#include "runtime/Drawing.h"

namespace runtime {

// Draws a vector picture step by step. Colours are 0xRRGGBB; a fill holds until endFill or the next one.
class Graphics {
public:
    void clear();
    void beginFill(std::uint32_t rgb, double alpha = 1);
    void beginFill(Paint paint);
    void endFill();
    // Width NAN ends the line style.
    void lineStyle(double width, std::uint32_t rgb = 0, double alpha = 1, Stroke::Cap cap = Stroke::RoundCap,
                   Stroke::Join join = Stroke::RoundJoin, double miterLimit = 3);
    void lineStyle(Stroke stroke);
    void noLine();

    void moveTo(double x, double y);
    void lineTo(double x, double y);
    void curveTo(double controlX, double controlY, double x, double y);
    void drawRect(double x, double y, double width, double height);
    // The corners are quarters of an ellipse of that width and height.
    void drawRoundRect(double x, double y, double width, double height, double ellipseWidth, double ellipseHeight);
    void drawCircle(double x, double y, double radius);
    void drawEllipse(double x, double y, double width, double height);
    void drawPath(const Path& path);
    // A finished picture, as it stands.
    void draw(DrawingPtr drawing);

    bool isEmpty() const;
    // All that was drawn until now; the same one until something is added.
    const DrawingPtr& drawing() const;

private:
    void finish();

    std::vector<Figure> figures_;
    Path path_;  // of the fill and line at work
    std::optional<Paint> fill_;
    std::optional<Stroke> stroke_;
    Point pen_;
    mutable DrawingPtr drawing_;
};

}  // namespace runtime
