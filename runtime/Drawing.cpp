/*
 * Builds vector paths as a list of verbs beside a flat list of points, and answers questions about
 * them: bounds, flattening, hit tests. walkLines and bounds read both lists in step, so a verb
 * must come with exactly the points it takes. walkLines cuts curves into short lines for
 * flattened, contains and onLine, while bounds solves the curves directly. The Drawing constructor
 * works out areas and the single-rectangle case once from its figures; placed therefore makes a
 * new Drawing instead of changing one.
 */
#include "runtime/Drawing.h"

#include "runtime/painter/Rasters.h"

namespace runtime {

void Path::moveTo(Point p) {
    verbs.push_back(Move);
    points.push_back(p);
}

void Path::lineTo(Point p) {
    verbs.push_back(Line);
    points.push_back(p);
}

void Path::quadTo(Point control, Point p) {
    verbs.push_back(Quad);
    points.insert(points.end(), {control, p});
}

void Path::cubicTo(Point control1, Point control2, Point p) {
    verbs.push_back(Cubic);
    points.insert(points.end(), {control1, control2, p});
}

void Path::close() { verbs.push_back(Close); }

void Path::rect(const Rect& r) {
    moveTo({r.x, r.y});
    lineTo({r.right(), r.y});
    lineTo({r.right(), r.bottom()});
    lineTo({r.x, r.bottom()});
    close();
}

constexpr double kArc = 0.5522847498;  // control points of a quarter circle

void Path::roundRect(const Rect& r, double radiusX, double radiusY) {
    // Radii are cut to half a side, so that two corners at most meet: 30 on a rectangle 40 wide
    // becomes 20. A side or radius of zero ends in the plain rectangle below.
    double rx = std::min(std::abs(radiusX), r.width / 2), ry = std::min(std::abs(radiusY), r.height / 2);
    if (rx <= 0 || ry <= 0) return rect(r);
    // kx and ky count from the rectangle's corner back to the control point. With rx = 10, kx is
    // about 4.48, which puts the control point 5.52 beyond the start of the arc.
    double kx = rx * (1 - kArc), ky = ry * (1 - kArc), right = r.right(), bottom = r.bottom();
    moveTo({r.x + rx, r.y});
    lineTo({right - rx, r.y});
    cubicTo({right - kx, r.y}, {right, r.y + ky}, {right, r.y + ry});
    lineTo({right, bottom - ry});
    cubicTo({right, bottom - ky}, {right - kx, bottom}, {right - rx, bottom});
    lineTo({r.x + rx, bottom});
    cubicTo({r.x + kx, bottom}, {r.x, bottom - ky}, {r.x, bottom - ry});
    lineTo({r.x, r.y + ry});
    cubicTo({r.x, r.y + ky}, {r.x + kx, r.y}, {r.x + rx, r.y});
    close();
}

void Path::ellipse(Point c, double rx, double ry) {
    // Here kx and ky count from the centre, unlike in roundRect.
    double kx = rx * kArc, ky = ry * kArc;
    moveTo({c.x + rx, c.y});
    cubicTo({c.x + rx, c.y + ky}, {c.x + kx, c.y + ry}, {c.x, c.y + ry});
    cubicTo({c.x - kx, c.y + ry}, {c.x - rx, c.y + ky}, {c.x - rx, c.y});
    cubicTo({c.x - rx, c.y - ky}, {c.x - kx, c.y - ry}, {c.x, c.y - ry});
    cubicTo({c.x + kx, c.y - ry}, {c.x + rx, c.y - ky}, {c.x + rx, c.y});
    close();
}

void Path::add(const Path& path, const Matrix& matrix) {
    verbs.insert(verbs.end(), path.verbs.begin(), path.verbs.end());
    // Taken before the resize: the moved points start at the old end.
    const std::size_t count = points.size();
    points.resize(count + path.points.size());  // exactly as many, when it is the first
    std::ranges::transform(path.points, points.begin() + std::ptrdiff_t(count), [&](Point p) { return matrix * p; });
}

// Walks curves as short lines: line(from, to).
template <class F>
static void walkLines(const Path& path, double tolerance, F&& line) {
    Point start, at;
    const Point* p = path.points.data();
    for (Path::Verb verb : path.verbs) {
        if (verb == Path::Move) {
            start = at = *p++;
        } else if (verb == Path::Close) {
            // A figure that is already back at its start gets no extra line of length zero. Lines
            // that follow without a Move go on from the start.
            if (!(at == start)) line(at, start);
            at = start;
        } else if (verb == Path::Line) {
            line(at, *p);
            at = *p++;
        } else {
            Point c1 = p[0], c2 = p[1], end = verb == Path::Quad ? p[1] : p[2];
            if (verb == Path::Quad) {
                // A quadratic curve is the cubic whose control points lie two thirds of the way
                // from each end to its one control point: 0, 3, 6 becomes 0, 2, 4, 6. The rest
                // needs to know cubics only.
                c1 = at + (p[0] - at) * (2.0 / 3);
                c2 = end + (p[0] - end) * (2.0 / 3);
            }
            // With n equal steps the lines stray from a cubic by at most 0.75 * bend / n², which
            // is solved for n here. A bend of 12 with a tolerance of 0.1 gives the root of 90, so
            // 10 steps. A straight curve takes 1; at the cap of 200 the tolerance may be exceeded.
            double bend = std::max((at - c1 * 2 + c2).length(), (c1 - c2 * 2 + end).length());
            int steps = int(std::clamp(std::ceil(std::sqrt(0.75 * bend / tolerance)), 1.0, 200.0));
            Point from = at;
            for (int i = 1; i <= steps; ++i) {
                double t = double(i) / steps, u = 1 - t;
                // In the last step t is exactly 1 and u is 0, so the piece ends on the end point
                // itself. flattened and contains compare points exactly to tell whether a figure
                // goes on.
                Point to = at * (u * u * u) + c1 * (3 * u * u * t) + c2 * (3 * u * t * t) + end * (t * t * t);
                line(from, to);
                from = to;
            }
            at = end;
            p += verb == Path::Quad ? 2 : 3;
        }
    }
}

// Where a cubic curve turns round, in one direction.
static void takeTurns(double p0, double p1, double p2, double p3, double& low, double& high) {
    // The caller has already put p0 into the range. A curve stays between the extremes of its four
    // values, so control values inside the range spare the solving.
    low = std::min(low, p3), high = std::max(high, p3);
    if (std::min(p1, p2) >= low && std::max(p1, p2) <= high) return;
    // The derivative, divided by 3, is a * t² + b * t + c. For 0, 4, 4, 0 it has a = 0, b = -8 and
    // c = 4, so the turn is at t = 0.5 with the value 3, less than the control points' 4.
    double a = p3 - p0 + 3 * (p1 - p2), b = 2 * (p0 - 2 * p1 + p2), c = p1 - p0;
    auto take = [&](double t) {
        // Written as a negation so that NaN is refused too, which -c / b gives when both are zero.
        if (!(t > 0 && t < 1)) return;
        double u = 1 - t, x = u * u * u * p0 + 3 * u * u * t * p1 + 3 * u * t * t * p2 + t * t * t * p3;
        low = std::min(low, x), high = std::max(high, x);
    };
    if (std::abs(a) < 1e-12) return take(-c / b);
    // Below zero there is no turn. Taking the root as 0 then only adds another point of the curve,
    // which can't make the range too large.
    double root = std::sqrt(std::max(b * b - 4 * a * c, 0.0));
    take((-b + root) / (2 * a));
    take((-b - root) / (2 * a));
}

Rect Path::bounds() const {
    double left = INFINITY, top = INFINITY, right = -INFINITY, bottom = -INFINITY;
    const Point* p = points.data();
    Point at;
    for (Verb verb : verbs) {
        if (verb == Close) continue;
        if (verb == Move) {
            // A start counts only once something is drawn from it, so a lone Move leaves the
            // bounds alone.
            at = *p++;
            continue;
        }
        left = std::min(left, at.x), right = std::max(right, at.x);
        top = std::min(top, at.y), bottom = std::max(bottom, at.y);
        int count = verb == Line ? 1 : verb == Quad ? 2 : 3;
        // For a Line both control points become the end point, and takeTurns returns early.
        Point end = p[count - 1], c1 = p[0], c2 = p[std::min(count - 1, 1)];
        if (verb == Quad) c1 = at + (p[0] - at) * (2.0 / 3), c2 = end + (p[0] - end) * (2.0 / 3);
        takeTurns(at.x, c1.x, c2.x, end.x, left, right);
        takeTurns(at.y, c1.y, c2.y, end.y, top, bottom);
        at = end;
        p += count;
    }
    // Without a line or curve, left is still above right, and the result is a default Rect.
    return left <= right ? Rect::fromEdges(left, top, right, bottom) : Rect();
}

Path Path::flattened(double tolerance) const {
    Path flat;
    // NaN equals nothing, so the first piece begins with a Move. Close verbs don't survive:
    // closing shows up as a line back to the start.
    Point at{NAN, NAN};
    walkLines(*this, tolerance, [&](Point from, Point to) {
        if (!(from == at)) flat.moveTo(from);
        flat.lineTo(at = to);
    });
    return flat;
}

bool Path::contains(Point p, bool fEvenOdd) const {
    int winding = 0, crossings = 0;
    auto edge = [&](Point from, Point to) {
        // Counts crossings of a ray from p to the right. An end at exactly p.y counts as above, so
        // a corner shared by two edges isn't counted twice. Level edges drop out here too, which
        // keeps the division below from dividing by zero.
        if ((from.y <= p.y) == (to.y <= p.y)) return;
        if (from.x + (p.y - from.y) * (to.x - from.x) / (to.y - from.y) <= p.x) return;
        winding += to.y > from.y ? 1 : -1;
        ++crossings;
    };
    // An open figure is filled as if closed.
    Point first{NAN, NAN}, last{NAN, NAN};
    walkLines(*this, 0.1, [&](Point from, Point to) {
        // A piece that doesn't start where the last one ended opens a new figure, so the one
        // before gets its closing edge first. The last figure gets its own after the walk.
        if (!(from == last)) {
            if (!std::isnan(first.x)) edge(last, first);
            first = from;
        }
        edge(from, to);
        last = to;
    });
    if (!std::isnan(first.x)) edge(last, first);
    return fEvenOdd ? crossings & 1 : winding != 0;
}

// The rectangle that the path is, if it is one.
static std::optional<Rect> asRect(const Path& path) {
    const std::vector<Point>& p = path.points;
    if (path.verbs.size() != 5 || p.size() != 4 || path.verbs[0] != Path::Move || path.verbs[4] != Path::Close)
        return {};
    if (std::count(path.verbs.begin(), path.verbs.end(), Path::Line) != 3) return {};
    // Asks for the corner order that Path::rect makes, with a level edge first. A rectangle that
    // starts with an upright edge isn't recognised.
    if (p[0].y != p[1].y || p[1].x != p[2].x || p[2].y != p[3].y || p[3].x != p[0].x) return {};
    return Rect::fromEdges(
        std::min(p[0].x, p[1].x), std::min(p[0].y, p[2].y), std::max(p[0].x, p[1].x), std::max(p[0].y, p[2].y));
}

static double lineReach(const Stroke& stroke) {
    double corner = stroke.join == Stroke::MiterJoin ? std::max(stroke.miterLimit, 1.0) : 1;
    return std::max(stroke.width, 0.1) / 2 * std::max(corner, stroke.cap == Stroke::SquareCap ? 1.5 : 1);
}

Drawing::Drawing(std::vector<Figure> figures) : figures_(std::move(figures)) {
    static std::atomic<std::uint64_t> last = 0;
    // Ids start at 1 and are counted atomically, so drawings made on different threads don't share
    // one.
    id_ = ++last;
    figures_.shrink_to_fit();
    figureInk_.reserve(figures_.size());
    for (const Figure& figure : figures_) {
        Rect area = figure.group ? figure.group->bounds() : figure.path.bounds();
        Rect ink = figure.group ? figure.group->ink() : area;
        if (figure.stroke) {
            // Must come before area grows, as both start from the bare path.
            ink = area.grown(lineReach(*figure.stroke));
            area = area.grown(std::max(figure.stroke->width, 0.1) / 2);
        }
        if (figure.clip) {
            Rect clip = figure.clip->bounds();
            area = area.intersected(clip);
            ink = ink.intersected(clip);
        }
        bounds_ = bounds_.united(area);
        ink_ = ink_.united(ink);
        figureInk_.push_back(ink);
    }
    if (figures_.size() != 1) return;
    const Figure& only = figures_.front();
    if (!only.fill || only.fill->kind != Paint::Solid || only.stroke || only.clip || only.group) return;
    if (auto rect = asRect(only.path)) plain_ = {*rect, only.fill->argb};
}

Drawing::~Drawing() {
    // Only a drawing marked by setKept has to report its end; the id tells which one it was.
    if (fKept_) keptPictures().ownerIsGone(id_);
}

static bool onLine(const Path& path, Point p, double reach) {
    bool fOn = false;
    walkLines(path, 0.1, [&](Point from, Point to) {
        Point along = to - from, off = p - from;
        double length = along.x * along.x + along.y * along.y;
        // The nearest place on the piece, from 0 at its start to 1 at its end. A piece of length
        // zero is measured from its start.
        double t = length > 0 ? std::clamp((off.x * along.x + off.y * along.y) / length, 0.0, 1.0) : 0;
        fOn = fOn || (off - along * t).length() <= reach;
    });
    return fOn;
}

bool Drawing::contains(Point p) const {
    if (!bounds_.contains(p)) return false;
    return std::any_of(figures_.begin(), figures_.end(), [&](const Figure& figure) {
        // The clip is tested by winding, whatever fEvenOdd says for the figure's own path.
        if (!figure.fHit || (figure.clip && !figure.clip->contains(p, false))) return false;
        if (figure.group) return figure.group->contains(p);
        return (figure.fill && figure.path.contains(p, figure.fEvenOdd)) ||
               (figure.stroke && onLine(figure.path, p, figure.stroke->width / 2));
    });
}

DrawingPtr placed(const Drawing& drawing, const Matrix& matrix) {
    auto place = [&](const Path& path) {
        Path moved;
        moved.add(path, matrix);
        return moved;
    };
    // A copy, so the given drawing stays as it is. Clips and groups are shared through pointers
    // and get new objects below.
    std::vector<Figure> figures = drawing.figures();
    for (Figure& figure : figures) {
        figure.path = place(figure.path);
        // The new matrix stands on the left: paint space goes to the old drawing first and is
        // moved from there. A gradient thus stays fixed to its shape.
        if (figure.fill) figure.fill->matrix = matrix * figure.fill->matrix;
        if (figure.stroke) {
            figure.stroke->width *= matrix.scale();
            figure.stroke->paint.matrix = matrix * figure.stroke->paint.matrix;
        }
        if (figure.clip) figure.clip = std::make_shared<Path>(place(*figure.clip));
        if (figure.group) figure.group = placed(*figure.group, matrix);
    }
    return std::make_shared<Drawing>(std::move(figures));
}

}  // namespace runtime
