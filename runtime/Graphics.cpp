#include "runtime/Graphics.h"

namespace runtime {

static std::uint32_t withAlpha(std::uint32_t rgb, double alpha) {
    return (rgb & 0xFFFFFF) | std::uint32_t(std::lround(std::clamp(alpha, 0.0, 1.0) * 255)) << 24;
}

void Graphics::clear() { *this = Graphics(); }

void Graphics::beginFill(std::uint32_t rgb, double alpha) { beginFill(Paint::solid(withAlpha(rgb, alpha))); }

void Graphics::beginFill(Paint paint) {
    finish();
    fill_ = std::move(paint);
}

void Graphics::endFill() {
    finish();
    fill_.reset();
}

void Graphics::lineStyle(double width, std::uint32_t rgb, double alpha, Stroke::Cap cap, Stroke::Join join,
                         double miterLimit) {
    if (std::isnan(width)) return noLine();
    lineStyle({width, cap, join, miterLimit, Paint::solid(withAlpha(rgb, alpha))});
}

void Graphics::lineStyle(Stroke stroke) {
    finish();
    stroke_ = std::move(stroke);
}

void Graphics::noLine() {
    finish();
    stroke_.reset();
}

void Graphics::moveTo(double x, double y) {
    pen_ = {x, y};
    path_.moveTo(pen_);
    drawing_ = nullptr;
}

void Graphics::lineTo(double x, double y) {
    if (path_.isEmpty()) path_.moveTo(pen_);
    path_.lineTo(pen_ = {x, y});
    drawing_ = nullptr;
}

void Graphics::curveTo(double controlX, double controlY, double x, double y) {
    if (path_.isEmpty()) path_.moveTo(pen_);
    path_.quadTo({controlX, controlY}, pen_ = {x, y});
    drawing_ = nullptr;
}

void Graphics::drawPath(const Path& path) {
    path_.add(path);
    drawing_ = nullptr;
}

void Graphics::drawRect(double x, double y, double width, double height) {
    path_.rect({x, y, width, height});
    drawing_ = nullptr;
}

void Graphics::drawRoundRect(double x, double y, double width, double height, double ellipseWidth,
                             double ellipseHeight) {
    path_.roundRect({x, y, width, height}, ellipseWidth / 2, ellipseHeight / 2);
    drawing_ = nullptr;
}

void Graphics::drawCircle(double x, double y, double radius) {
    drawEllipse(x - radius, y - radius, 2 * radius, 2 * radius);
}

void Graphics::drawEllipse(double x, double y, double width, double height) {
    path_.ellipse({x + width / 2, y + height / 2}, width / 2, height / 2);
    drawing_ = nullptr;
}

void Graphics::draw(DrawingPtr drawing) {
    finish();
    if (figures_.empty()) {
        drawing_ = drawing;
        figures_ = drawing->figures();
        return;
    }
    figures_.insert(figures_.end(), drawing->figures().begin(), drawing->figures().end());
    drawing_ = nullptr;
}

bool Graphics::isEmpty() const { return figures_.empty() && (path_.isEmpty() || (!fill_ && !stroke_)); }

void Graphics::finish() {
    if (path_.isEmpty()) return;
    if (fill_ || stroke_) figures_.push_back({std::move(path_), fill_, true, stroke_, nullptr});
    path_ = {};
}

const DrawingPtr& Graphics::drawing() const {
    if (!drawing_) {
        std::vector<Figure> figures = figures_;
        if (!path_.isEmpty() && (fill_ || stroke_)) figures.push_back({path_, fill_, true, stroke_, nullptr});
        drawing_ = std::make_shared<Drawing>(std::move(figures));
    }
    return drawing_;
}

}  // namespace runtime
