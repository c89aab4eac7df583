#include "runtime/painter/Coverage.h"

#include <numbers>

namespace runtime {

constexpr double kFlatness = 0.08;  // pixels between a curve and its lines

Coverage::Coverage(int width, int height)
    : width_(width), height_(height), top_(height), left_(width), steps_(std::size_t(width + 2) * height) {}

// Parts beside the area still count for all that lies right of them.
void Coverage::line(Point from, Point to) {
    if (from.y == to.y || !std::isfinite(from.x + from.y + to.x + to.y)) return;
    const double right = width_;
    for (double border : {0.0, right}) {
        if ((from.x < border) == (to.x < border) || from.x == border || to.x == border) continue;
        const Point middle{border, from.y + (to.y - from.y) * (border - from.x) / (to.x - from.x)};
        line(from, middle);
        return line(middle, to);
    }
    from.x = std::clamp(from.x, 0.0, right);
    to.x = std::clamp(to.x, 0.0, right);
    const double slope = (to.x - from.x) / (to.y - from.y), bottom = height_;
    auto within = [&](Point p) {
        const double y = std::clamp(p.y, 0.0, bottom);
        return Point{std::clamp(p.x + slope * (y - p.y), 0.0, right), y};
    };
    from = within(from);
    to = within(to);
    lineInside(float(from.x), float(from.y), float(to.x), float(to.y));
}

void Coverage::lineInside(float x, float y, float toX, float toY) {
    if (y == toY) return;
    float sign = 1;
    if (y > toY) {
        std::swap(x, toX);
        std::swap(y, toY);
        sign = -1;
    }
    const float slope = (toX - x) / (toY - y);
    const int first = int(y), end = std::min(int(std::ceil(toY)), height_);
    top_ = std::min(top_, first);
    bottom_ = std::max(bottom_, end);
    left_ = std::min(left_, int(std::min(x, toX)));
    right_ = std::max(right_, std::min(int(std::max(x, toX)) + 2, width_));
    for (int row = first; row < end; ++row) {
        float* out = steps_.data() + std::size_t(row) * (width_ + 2);
        const float high = std::min(float(row + 1), toY) - std::max(float(row), y);
        const float next = std::clamp(x + slope * high, 0.0f, float(width_));
        const float d = high * sign, x0 = std::min(x, next), x1 = std::max(x, next);
        const int left = int(x0), right = int(std::ceil(x1));
        if (right <= left + 1) {
            const float middle = 0.5f * (x + next) - float(left);
            out[left] += d - d * middle;
            out[left + 1] += d * middle;
        } else {  // it crosses several pixels of the row, and covers a triangle of the first and the last
            const float by = 1 / (x1 - x0), in0 = 1 - (x0 - float(left)), in1 = x1 - float(right - 1);
            float before = 0;
            for (int i = left; i < right; ++i) {
                const float upTo =
                    i == left        ? 0.5f * by * in0 * in0
                    : i == right - 1 ? 1 - 0.5f * by * in1 * in1
                                     : by * (float(i) + 0.5f - x0);
                out[i] += d * (upTo - before);
                before = upTo;
            }
            out[right] += d * (1 - before);
        }
        x = next;
    }
}

void Coverage::fill(const Path& path, const Matrix& matrix) {
    const Path flat = path.flattened(kFlatness / std::max(matrix.scale(), 1e-6));
    Point first, at;
    const Point* p = flat.points.data();
    for (Path::Verb verb : flat.verbs) {
        const Point to = matrix * *p++;
        if (verb == Path::Move) {
            line(at, first);  // an open outline is closed
            first = to;
        } else {
            line(at, to);
        }
        at = to;
    }
    line(at, first);
}

void Coverage::polygon(const Point* points, int count, const Matrix& matrix) {
    Point at = matrix * points[count - 1];
    for (int i = 0; i < count; ++i) {
        const Point to = matrix * points[i];
        line(at, to);
        at = to;
    }
}

// Lines are put together from boxes and corners, which all turn the same way: what two of them cover counts once.
void Coverage::stroke(const Path& path, const Stroke& stroke, const Matrix& matrix) {
    const double scale = std::max(matrix.scale(), 1e-6), radius = std::max(stroke.width, 1 / scale) / 2;
    const Path flat = path.flattened(kFlatness / scale);
    std::vector<Point> points;
    auto finish = [&] {
        if (points.empty()) return;
        const bool fClosed = points.size() > 2 && points.front() == points.back();
        points.erase(std::unique(points.begin(), points.end()), points.end());
        const int count = int(points.size());
        if (count == 1) {
            cap(points[0], {1, 0}, radius, stroke, matrix);
            cap(points[0], {-1, 0}, radius, stroke, matrix);
        }
        Point before;
        for (int i = 0; i + 1 < count; ++i) {
            const Point a = points[i], b = points[i + 1], along = (b - a) * (1 / (b - a).length());
            const Point side = Point{-along.y, along.x} * radius;
            const Point box[] = {a + side, b + side, b - side, a - side};
            polygon(box, 4, matrix);
            if (i > 0) join(a, before, along, radius, stroke, matrix);
            if (i == 0 && !fClosed) cap(a, along * -1, radius, stroke, matrix);
            before = along;
        }
        if (count > 1 && fClosed) {
            const Point start = points[1] - points[0];
            join(points[0], before, start * (1 / start.length()), radius, stroke, matrix);
        } else if (count > 1) {
            cap(points.back(), before, radius, stroke, matrix);
        }
        points.clear();
    };
    const Point* p = flat.points.data();
    for (Path::Verb verb : flat.verbs) {
        if (verb == Path::Move) finish();
        points.push_back(*p++);
    }
    finish();
}

void Coverage::join(Point at, Point before, Point after, double radius, const Stroke& stroke, const Matrix& matrix) {
    const double turn = before.x * after.y - before.y * after.x, straight = before.x * after.x + before.y * after.y;
    if (std::abs(turn) < 1e-6 && straight > 0) return;
    // The gap is on the outer side. From its one edge to the other, in the boxes' own sense of turning.
    const double out = turn > 0 ? -radius : radius;
    Point from = Point{-before.y, before.x} * out, to = Point{-after.y, after.x} * out;
    if (turn > 0) std::swap(from, to);
    if (stroke.join == Stroke::RoundJoin) return fan(at, from, to, radius, matrix);
    const double half = std::sqrt(std::max((1 + straight) / 2, 0.0));  // cosine of half the turn
    if (stroke.join == Stroke::MiterJoin && half * std::max(stroke.miterLimit, 1.0) >= 1) {
        const Point tip = (from + to) * (0.5 / (half * half));
        const Point corner[] = {at, at + from, at + tip, at + to};
        return polygon(corner, 4, matrix);
    }
    const Point corner[] = {at, at + from, at + to};
    polygon(corner, 3, matrix);
}

// A slice of the disc around the point, clockwise on paper where y grows upwards.
void Coverage::fan(Point at, Point from, Point to, double radius, const Matrix& matrix) {
    const double start = std::atan2(from.y, from.x);
    double angle = std::atan2(to.y, to.x) - start;
    if (angle > 1e-9) angle -= 2 * std::numbers::pi;
    const double pixels = std::max(radius * matrix.scale(), 0.1);
    const double step = 2 * std::acos(std::max(1 - kFlatness / pixels, 0.0));
    const int steps = std::clamp(int(std::ceil(-angle / step)), 1, 100);
    std::vector<Point> slice = {at, at + from};
    for (int i = 1; i < steps; ++i) {
        const double a = start + angle * i / steps;
        slice.push_back(at + Point{std::cos(a), std::sin(a)} * radius);
    }
    slice.push_back(at + to);
    polygon(slice.data(), int(slice.size()), matrix);
}

void Coverage::cap(Point at, Point outwards, double radius, const Stroke& stroke, const Matrix& matrix) {
    const Point side = Point{-outwards.y, outwards.x} * radius, out = outwards * radius;
    if (stroke.cap == Stroke::RoundCap) fan(at, side, side * -1, radius, matrix);
    if (stroke.cap == Stroke::SquareCap) {
        const Point box[] = {at + side, at + side + out, at - side + out, at - side};
        polygon(box, 4, matrix);
    }
}

static std::uint32_t faded(std::uint32_t pixel, std::uint32_t a) {
    std::uint32_t rb = (pixel & 0x00FF00FF) * a + 0x00800080, ag = (pixel >> 8 & 0x00FF00FF) * a + 0x00800080;
    rb = (rb + (rb >> 8 & 0x00FF00FF)) >> 8 & 0x00FF00FF;
    ag = (ag + (ag >> 8 & 0x00FF00FF)) & 0xFF00FF00;
    return rb | ag;
}

void Coverage::paint(Pixels& target, std::uint32_t argb, bool fEvenOdd) {
    const std::uint32_t color = premultiplied(argb);
    for (int y = top_; y < bottom_; ++y) {
        float* steps = steps_.data() + std::size_t(y) * (width_ + 2);
        std::uint32_t* row = target.row(y);
        float sum = 0;
        for (int x = left_, next; x < right_; x = next) {
            sum += steps[x];
            for (next = x + 1; next < right_ && steps[next] == 0;) ++next;  // as covered as this one
            float part = std::abs(sum);
            if (fEvenOdd && part > 1) {
                part -= 2 * float(int(part / 2));
                if (part > 1) part = 2 - part;
            }
            const std::uint32_t a = std::uint32_t(std::min(part, 1.0f) * 255 + 0.5f);
            if (a == 0) continue;
            const std::uint32_t upper = a == 255 ? color : faded(color, a), through = 255 - (upper >> 24);
            if (through == 0) {
                std::fill(row + x, row + next, upper);
            } else {
                for (int i = x; i < next; ++i) row[i] = upper + faded(row[i], through);
            }
        }
        std::fill(steps + left_, steps + std::min(right_ + 2, width_ + 2), 0.0f);
    }
    top_ = height_;
    left_ = width_;
    bottom_ = right_ = 0;
}

}  // namespace runtime
