#include "client/rooms/RoomGrid.h"

#include <algorithm>
#include <queue>

#include "client/rooms/RoomPlaces.h"

namespace zantalia {

using runtime::Rect;
using runtime::Xml;

static constexpr double kMaxSquares = 1'000'000;

static RoomGrid::Path readVertices(const Xml& outline) {
    RoomGrid::Path vertices;
    for (const Xml& vertex : outline.children("Vertex")) vertices.push_back(readPosition(vertex));
    return vertices;
}

static std::vector<Point> groundOf(const RoomGrid::Path& vertices) {
    std::vector<Point> points;
    for (const Position& p : vertices) points.push_back({p.a, p.b});
    return points;
}

static Rect boxAround(const std::vector<Point>& points) {
    if (points.empty()) return {};
    Rect box = {points[0].x, points[0].y, 0, 0};
    for (Point p : points) {
        box = Rect::fromEdges(
            std::min(box.x, p.x), std::min(box.y, p.y), std::max(box.right(), p.x), std::max(box.bottom(), p.y));
    }
    return box;
}

RoomGrid::RoomGrid(const Xml& layout) : perimeter_(readVertices(layout.child("Perimeter"))) {
    if (double size = layout.number("gridsquare", 0); size > 0) size_ = size;
    for (const Xml& hole : layout.children("Hole")) holes_.push_back(groundOf(readVertices(hole)));
    setGrid();
}

// The plane through three corners that are not in line.
static bool planeThrough(const Position& p, const Position& q, const Position& r, double& slopeA, double& slopeB) {
    const double a1 = q.a - p.a, b1 = q.b - p.b, c1 = q.c - p.c;
    const double a2 = r.a - p.a, b2 = r.b - p.b, c2 = r.c - p.c;
    const double det = a1 * b2 - a2 * b1;
    if (std::abs(det) < 1e-6) return false;
    slopeA = (c1 * b2 - c2 * b1) / det;
    slopeB = (a1 * c2 - a2 * c1) / det;
    return true;
}

void RoomGrid::setGrid() {
    squares_.clear();
    columns_ = rows_ = 0;
    slopeA_ = slopeB_ = height_ = 0;
    if (perimeter_.size() < 3) return;
    for (std::size_t i = 2; i < perimeter_.size(); ++i) {
        if (planeThrough(perimeter_[0], perimeter_[1], perimeter_[i], slopeA_, slopeB_)) break;
    }
    const Position& first = perimeter_[0];
    height_ = first.c - slopeA_ * first.a - slopeB_ * first.b;

    const std::vector<Point> outline = groundOf(perimeter_);
    const Rect box = boxAround(outline);
    if (!std::isfinite(box.width) || !std::isfinite(box.height)) return;
    size_ = std::max(size_, std::sqrt(box.width * box.height / kMaxSquares) * 1.01);
    size_ = std::max(size_, std::max(box.width, box.height) / kMaxSquares);
    corner_ = {box.x, box.y};
    columns_ = int(std::ceil(box.width / size_));
    rows_ = int(std::ceil(box.height / size_));
    squares_.assign(std::size_t(columns_) * rows_, false);
    block(outline, true);
    for (const auto& hole : holes_) block(hole, false);
}

void RoomGrid::block(const std::vector<Point>& area, bool fFree) {
    if (isEmpty()) return;
    const Rect box = boxAround(area);
    const auto within = [](double value, int count) { return int(std::clamp(std::floor(value), 0.0, double(count))); };
    const int left = within((box.x - corner_.x) / size_, columns_),
              right = within((box.right() - corner_.x) / size_ + 1, columns_);
    const int near = within((box.y - corner_.y) / size_, rows_),
              far = within((box.bottom() - corner_.y) / size_ + 1, rows_);
    for (int row = near; row < far; ++row) {
        for (int column = left; column < right; ++column) {
            const Position center = centerOf({column, row});
            if (isPointInPoly(center.a, center.b, area)) squares_[indexOf({column, row})] = fFree;
        }
    }
}

void RoomGrid::setGridSquareRectState(double a0, double b0, double a1, double b1, int state) {
    if (a0 > a1) std::swap(a0, a1);
    if (b0 > b1) std::swap(b0, b1);
    block({{a0, b0}, {a1, b0}, {a1, b1}, {a0, b1}}, state == kFree);
}

void RoomGrid::setGridSquarePolyState(const std::vector<Point>& vertices, int state) {
    block(vertices, state == kFree);
}

bool RoomGrid::isPointInPoly(double a, double b, const std::vector<Point>& vertices) {
    bool fInside = false;
    for (std::size_t i = 0, last = vertices.size() - 1; i < vertices.size(); last = i++) {
        const Point p = vertices[i], q = vertices[last];
        if ((p.y > b) != (q.y > b) && a < (q.x - p.x) * (b - p.y) / (q.y - p.y) + p.x) fInside = !fInside;
    }
    return fInside;
}

bool RoomGrid::isFree(Square s) const {
    return s.column >= 0 && s.row >= 0 && s.column < columns_ && s.row < rows_ && squares_[indexOf(s)];
}

RoomGrid::Square RoomGrid::squareAt(double a, double b) const {
    const auto within = [](double value, int count) {
        return std::isfinite(value) ? int(std::clamp(std::floor(value), -1.0, double(count))) : -1;
    };
    return {within((a - corner_.x) / size_, columns_), within((b - corner_.y) / size_, rows_)};
}

Position RoomGrid::centerOf(Square s) const {
    const double a = corner_.x + (s.column + 0.5) * size_, b = corner_.y + (s.row + 0.5) * size_;
    return {a, b, heightAt(a, b)};
}

bool RoomGrid::canMoveTo(const Position& p) const { return isFree(squareAt(p.a, p.b)); }

std::vector<RoomGrid::Run> RoomGrid::getRuns() const {
    std::vector<Run> runs;
    for (int row = 0; row < rows_; ++row) {
        for (int column = 0; column < columns_; ++column) {
            const int first = column;
            while (isFree({column, row})) ++column;
            if (column == first) continue;
            runs.push_back({{corner_.x + first * size_, corner_.y + row * size_},
                            {corner_.x + column * size_, corner_.y + (row + 1) * size_}});
        }
    }
    return runs;
}

// Looks at rings of squares around the place until no farther one can be nearer.
std::optional<Position> RoomGrid::getClosestLegalPosition(
    const Position& p, const std::optional<Position>& otherEnd) const {
    if (isEmpty() || !std::isfinite(p.a) || !std::isfinite(p.b)) return {};
    Square at = squareAt(p.a, p.b);
    at = {std::clamp(at.column, 0, columns_ - 1), std::clamp(at.row, 0, rows_ - 1)};
    std::optional<Position> best;
    double bestDistance = INFINITY, bestOther = INFINITY;
    const auto look = [&](Square s) {
        if (!isFree(s)) return;
        const Position center = centerOf(s);
        const double distance = std::hypot(center.a - p.a, center.b - p.b);
        const double other = otherEnd ? std::hypot(center.a - otherEnd->a, center.b - otherEnd->b) : distance;
        if (distance > bestDistance + 1e-6 || (distance > bestDistance - 1e-6 && other >= bestOther)) return;
        best = center;
        bestDistance = distance;
        bestOther = other;
    };
    const double outside = std::hypot(centerOf(at).a - p.a, centerOf(at).b - p.b);
    for (int ring = 0; ring <= std::max(columns_, rows_); ++ring) {
        if (ring * size_ - outside > bestDistance) break;
        for (int i = -ring; i <= ring; ++i) {
            look({at.column + i, at.row - ring});
            if (ring == 0) break;
            look({at.column + i, at.row + ring});
            if (std::abs(i) == ring) continue;
            look({at.column - ring, at.row + i});
            look({at.column + ring, at.row + i});
        }
    }
    return best;
}

// Walks through every square that the line touches.
bool RoomGrid::isInSight(const Position& from, const Position& to) const {
    const double x = (from.a - corner_.x) / size_, y = (from.b - corner_.y) / size_;
    const double dx = (to.a - from.a) / size_, dy = (to.b - from.b) / size_;
    Square s = squareAt(from.a, from.b);
    const Square end = squareAt(to.a, to.b);
    const int stepX = dx > 0 ? 1 : -1, stepY = dy > 0 ? 1 : -1;
    double nextX = dx == 0 ? INFINITY : (s.column + (dx > 0) - x) / dx;
    double nextY = dy == 0 ? INFINITY : (s.row + (dy > 0) - y) / dy;
    for (int left = columns_ + rows_ + 2; left > 0; --left) {
        if (!isFree(s)) return false;
        if (s == end || std::min(nextX, nextY) > 1) return true;
        if (std::abs(nextX - nextY) < 1e-9) {  // through a corner: not between two things that touch there
            if (!isFree({s.column + stepX, s.row}) || !isFree({s.column, s.row + stepY})) return false;
            s = {s.column + stepX, s.row + stepY};
            nextX += 1 / std::abs(dx);
            nextY += 1 / std::abs(dy);
        } else if (nextX < nextY) {
            s.column += stepX;
            nextX += 1 / std::abs(dx);
        } else {
            s.row += stepY;
            nextY += 1 / std::abs(dy);
        }
    }
    return true;
}

// A* in which a square's way may begin at any corner that sees it (Lazy Theta*), so that people walk straight lines.
RoomGrid::Path RoomGrid::search(Square from, Square to) const {
    struct Node {
        double cost = INFINITY;
        int before = -1;
        bool fDone = false;
    };
    using Candidate = std::pair<double, int>;
    std::vector<Node> nodes(squares_.size());
    std::priority_queue<Candidate, std::vector<Candidate>, std::greater<>> open;
    const int start = indexOf(from), end = indexOf(to);
    const auto distance = [this](int one, int other) {
        const Square s = squareOf(one), t = squareOf(other);
        return std::hypot(s.column - t.column, s.row - t.row);
    };
    const auto eachNeighbour = [this](int index, auto&& visit) {
        const Square s = squareOf(index);
        for (int dx = -1; dx <= 1; ++dx) {
            for (int dy = -1; dy <= 1; ++dy) {
                const bool fOpen = (dx || dy) && isFree({s.column + dx, s.row + dy}) &&
                                   isFree({s.column + dx, s.row}) && isFree({s.column, s.row + dy});
                if (fOpen) visit(indexOf({s.column + dx, s.row + dy}));
            }
        }
    };
    nodes[start] = {0, start, false};
    open.push({distance(start, end), start});
    while (!open.empty()) {
        const int at = open.top().second;
        open.pop();
        Node& node = nodes[at];
        if (std::exchange(node.fDone, true)) continue;
        if (!isInSight(centerOf(squareOf(node.before)), centerOf(squareOf(at)))) {
            node.cost = INFINITY;
            eachNeighbour(at, [&](int beside) {
                const double cost = nodes[beside].cost + distance(beside, at);
                if (nodes[beside].fDone && cost < node.cost) node = {cost, beside, true};
            });
        }
        if (at == end) break;
        eachNeighbour(at, [&](int next) {
            const double cost = nodes[node.before].cost + distance(node.before, next);
            if (nodes[next].fDone || cost >= nodes[next].cost) return;
            nodes[next] = {cost, node.before, false};
            open.push({cost + distance(next, end), next});
        });
    }
    Path path;
    if (!nodes[end].fDone) return path;
    for (int at = end;; at = nodes[at].before) {
        path.push_back(centerOf(squareOf(at)));
        if (at == start) break;
    }
    std::reverse(path.begin(), path.end());
    return path;
}

std::optional<RoomGrid::Path> RoomGrid::getShortestPath(const Position& start, const Position& end) const {
    if (!canMoveTo(start) || !canMoveTo(end)) return {};
    if (isInSight(start, end)) return Path{start, end};
    Path path = search(squareAt(start.a, start.b), squareAt(end.a, end.b));
    if (path.empty()) return {};
    // The ends stand in for the centres of their squares where that hides no corner.
    if (path.size() > 1 && isInSight(start, path[1])) path.erase(path.begin());
    path.insert(path.begin(), start);
    if (path.size() > 2 && isInSight(path[path.size() - 2], end)) path.pop_back();
    path.push_back(end);
    return path;
}

}  // namespace zantalia
