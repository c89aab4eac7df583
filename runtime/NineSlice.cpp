#include "runtime/NineSlice.h"

namespace runtime {

namespace {

// One direction: lengths before and after the middle stay, the middle takes the rest.
class SlicedAxis {
public:
    SlicedAxis(double begin, double end, double gridBegin, double gridEnd, double scale)
        : begin_(begin), from_(gridBegin), to_(gridEnd), sign_(scale < 0 ? -1 : 1) {
        double factor = std::abs(scale), length = (end - begin) * factor;
        double before = std::max(gridBegin - begin, 0.0), after = std::max(end - gridEnd, 0.0);
        start_ = begin * factor;
        // Too small for its corners: all shrinks alike.
        border_ = before + after > length && before + after > 0 ? length / (before + after) : 1;
        double middle = gridEnd - gridBegin;
        middle_ = middle > 0 ? std::max(length - (before + after) * border_, 0.0) / middle : 0;
    }

    double operator()(double x) const {
        double before = std::min(x, from_) - begin_, middle = std::clamp(x, from_, to_) - from_;
        double after = std::max(x - to_, 0.0);
        return sign_ * (start_ + (before + after) * border_ + middle * middle_);
    }

private:
    double begin_, from_, to_, sign_, start_, border_, middle_;
};

struct Slicer {
    SlicedAxis x, y;

    Point operator()(Point p) const { return {x(p.x), y(p.y)}; }
    Path operator()(Path path) const {
        for (Point& p : path.points) p = (*this)(p);
        return path;
    }
    Paint operator()(Paint paint) const {
        if (paint.kind == Paint::Solid) return paint;
        Point zero = (*this)(paint.matrix * Point{0, 0});
        Point right = (*this)(paint.matrix * Point{1, 0}) - zero, down = (*this)(paint.matrix * Point{0, 1}) - zero;
        // A gradient across a side that has no length here keeps its own direction.
        if (right.x * down.y == right.y * down.x) return paint;
        paint.matrix = {right.x, right.y, down.x, down.y, zero.x, zero.y};
        return paint;
    }
    Figure operator()(Figure figure) const {
        figure.path = (*this)(std::move(figure.path));
        if (figure.fill) figure.fill = (*this)(std::move(*figure.fill));
        if (figure.stroke) figure.stroke->paint = (*this)(std::move(figure.stroke->paint));
        if (figure.clip) figure.clip = std::make_shared<Path>((*this)(*figure.clip));
        if (figure.group) figure.group = (*this)(*figure.group);
        return figure;
    }
    DrawingPtr operator()(const Drawing& drawing) const {
        std::vector<Figure> figures;
        for (const Figure& figure : drawing.figures()) figures.push_back((*this)(figure));
        return std::make_shared<Drawing>(std::move(figures));
    }
};

}  // namespace

DrawingPtr sliced(const Drawing& drawing, const Rect& grid, Point scale) {
    const Rect& b = drawing.bounds();
    return Slicer{
        {b.x, b.right(), grid.x, grid.right(), scale.x}, {b.y, b.bottom(), grid.y, grid.bottom(), scale.y}}(drawing);
}

}  // namespace runtime
