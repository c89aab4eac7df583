#include "client/rooms/RoomGridComplex.h"

#include <algorithm>

#include "client/rooms/Camera3D.h"
#include "client/ui/Colors.h"

namespace zantalia {

using runtime::Graphics;
using runtime::make;
using runtime::Sprite;

static constexpr std::uint32_t kGridColor = Colors::Teal;
static constexpr std::uint32_t kPathColor = Colors::Coral;
// How far above the horizon a look still ends on the ground.
static constexpr double kFarAway = 1e5;

RoomGridComplex::RoomGridComplex(const Camera3D& camera)
    : camera_(camera), display_(make<Sprite>()), path_(make<Sprite>()) {
    display_->setName("grid");
    display_->setTouchable(false);
    display_->addChild(path_);
}

void RoomGridComplex::addGrid(RoomGrid grid, const Position& enter, const Position& exit) {
    floors_.push_back(std::make_unique<Floor>(Floor{std::move(grid), enter, exit}));
}

RoomGrid* RoomGridComplex::getGrid(int index) const {
    return index >= 0 && index < int(floors_.size()) ? &floors_[index]->grid : nullptr;
}

RoomGrid* RoomGridComplex::getGridForC(double c) const {
    RoomGrid* best = nullptr;
    double bestDistance = INFINITY;
    for (const auto& floor : floors_) {
        for (const Position& corner : floor->grid.getPerimeter()) {
            if (std::abs(corner.c - c) >= bestDistance) continue;
            bestDistance = std::abs(corner.c - c);
            best = &floor->grid;
        }
    }
    return best;
}

const RoomGridComplex::Path& RoomGridComplex::getPerimeter() const {
    static const Path none;
    return floors_.empty() ? none : floors_[0]->grid.getPerimeter();
}

// The free floor that is nearest in height; -1 when nobody may stand there.
int RoomGridComplex::floorAt(const Position& p) const {
    int best = -1;
    double bestDistance = INFINITY;
    for (int i = 0; i < int(floors_.size()); ++i) {
        const RoomGrid& grid = floors_[i]->grid;
        const double distance = std::abs(grid.heightAt(p.a, p.b) - p.c);
        if (distance >= bestDistance || !grid.canMoveTo(p)) continue;
        best = i;
        bestDistance = distance;
    }
    return best;
}

Position RoomGridComplex::getGridPosition(Point screen) const {
    const Point look = screen - camera_.getFocalPoint() + camera_.getViewport();
    const Position& eye = camera_.getPosition();
    std::optional<Position> ground;
    for (const auto& floor : floors_) {
        const RoomGrid& grid = floor->grid;
        const double rise = grid.heightAt(look.x, camera_.getFocalLength()) - grid.heightAt(0, 0);
        double k = (eye.c - grid.heightAt(eye.a, eye.b)) / (look.y + rise);
        if (!(k > 0)) k = kFarAway;
        const Position seen(eye.a + look.x * k, eye.b + camera_.getFocalLength() * k, eye.c - look.y * k);
        const bool fFree = grid.canMoveTo(seen);
        if (!ground || (fFree && (floorAt(*ground) < 0 || seen.b < ground->b))) ground = seen;
    }
    return ground ? *ground : camera_.get3DPositionForC(look.x, look.y, 0);
}

bool RoomGridComplex::canMoveTo(const Position& p) const { return floors_.empty() || floorAt(p) >= 0; }

bool RoomGridComplex::canMoveToPoint(Point screen) const { return canMoveTo(getGridPosition(screen)); }

std::optional<Position> RoomGridComplex::getClosestLegalPosition(const Position& p, const Position& otherEnd) const {
    std::optional<Position> best;
    double bestDistance = INFINITY;
    for (const auto& floor : floors_) {
        const auto found = floor->grid.getClosestLegalPosition(p, otherEnd);
        if (!found) continue;
        const double distance = std::hypot(found->a - p.a, found->b - p.b, found->c - p.c);
        if (distance >= bestDistance) continue;
        best = found;
        bestDistance = distance;
    }
    return best;
}

std::optional<RoomGridComplex::Path> RoomGridComplex::getShortestPath(
    const Position& start, const Position& end) const {
    const int first = floorAt(start), last = floorAt(end);
    if (first < 0 || last < 0) return {};
    const int step = first <= last ? 1 : -1;
    Path path;
    Position at = start;
    for (int i = first;; i += step) {
        const Floor& floor = *floors_[i];
        const Position joint = step > 0 ? floor.exit : floor.enter;
        const Position to = i == last ? end : floor.grid.getClosestLegalPosition(joint).value_or(joint);
        const auto part = floor.grid.getShortestPath(at, to);
        if (!part) return {};
        path.insert(path.end(), part->begin(), part->end());
        if (i == last) return path;
        const Floor& next = *floors_[i + step];
        const Position begin = step > 0 ? next.enter : next.exit;
        at = next.grid.getClosestLegalPosition(begin).value_or(begin);
    }
}

// --- drawing, for developers ---

void RoomGridComplex::toggleGridDraw() {
    fDraw_ = !fDraw_;
    path_->graphics().clear();
    drawGrid();
}

void RoomGridComplex::drawGrid() {
    Graphics& g = display_->graphics();
    g.clear();
    if (!fDraw_) return;
    g.lineStyle(0.5, kGridColor, 0.5);
    for (const auto& floor : floors_) {
        const auto corner = [&](double a, double b) {
            return camera_.getScreenCoords(a, b, floor->grid.heightAt(a, b));
        };
        for (const RoomGrid::Run& run : floor->grid.getRuns()) {
            const Point corners[] = {corner(run.begin.x, run.begin.y), corner(run.end.x, run.begin.y),
                                     corner(run.end.x, run.end.y), corner(run.begin.x, run.end.y)};
            g.beginFill(kGridColor, 0.2);
            g.moveTo(corners[3].x, corners[3].y);
            for (Point p : corners) g.lineTo(p.x, p.y);
            g.endFill();
        }
    }
}

void RoomGridComplex::drawPath(const Position& from, const Path& path) {
    if (!fDraw_) return;
    Graphics& g = path_->graphics();
    g.clear();
    g.lineStyle(3, kPathColor);
    const Point start = camera_.getScreenCoords(from);
    g.moveTo(start.x, start.y);
    for (const Position& p : path) {
        const Point to = camera_.getScreenCoords(p);
        g.lineTo(to.x, to.y);
        g.drawCircle(to.x, to.y, 3);
        g.moveTo(to.x, to.y);
    }
}

}  // namespace zantalia
