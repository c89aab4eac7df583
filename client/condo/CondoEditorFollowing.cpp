// Where the piece in hand goes when the pointer moves: over the floor, along the walls, up onto tables.
#include <algorithm>
#include <cmath>

#include "client/boot/Interface.h"
#include "client/condo/CondoEditor.h"
#include "client/condo/DecalFurnitureObject.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/helpers/stageGlobal.h"
#include "client/rooms/PlaneObject3D.h"
#include "client/world/WorldCamera.h"
#include "client/world/WorldClientInterface.h"
#include "runtime/Stage.h"

namespace zantalia {

using namespace runtime;

int decalPlaneIndex(const std::string& name);

// So far beyond a corner a piece changes to the next wall.
static constexpr double kBeyondSide = 50;
static constexpr double kLowestOnWall = 30;

static Position atHeight(Point at, double c) { return WorldCamera::getCam()->get3DPositionForC(at.x, at.y, c); }
static Position atDepth(Point at, double b) { return WorldCamera::getCam()->get3DPosition(at.x, at.y, b); }
static Position atAcross(Point at, double a) { return WorldCamera::getCam()->get3DPositionForA(at.x, at.y, a); }
static bool isSomewhere(const Position& p) { return std::isfinite(p.a) && std::isfinite(p.b) && std::isfinite(p.c); }

void CondoEditor::updatePlacingPosition(bool fVertical) { movePlacingTo(stageGlobal()->pointer(), fVertical); }

// By something that stands before it; rugs lie below.
bool CondoEditor::isCovered(const FurnitureObject& piece) const {
    const Rect seen = piece.bounds(stage2d());
    return std::ranges::any_of(pieces(), [&](const Ref<FurnitureObject>& other) {
        const bool fBefore = other->parent() && other->getPosition().b < piece.getPosition().b;
        return fBefore && other.get() != piece.getStackedOn() && !as<DecalFurnitureObject>(other) &&
               other->bounds(stage2d()).intersects(seen);
    });
}

// The finger still rests on the list from which it took the piece: that shows in the middle of the room, where it fits
// and nothing covers it.
void CondoEditor::bringIntoSight() {
    const bool fWall = placingFurniture_->getPlacement() == FurnitureObject::kStackWall;
    const double rows[] = {fWall ? 240.0 : 430.0, 500, 360}, columns[] = {480, 400, 560, 320, 640, 240, 720};
    constexpr double kBesideMe = 90;
    const std::optional<Point> me = worldInterface_->getCharacterStageLocation(Interface::userID());
    const auto moveTo = [&](double x, double y) { movePlacingTo(stage2d()->localToGlobal({x, y})); };
    std::optional<Point> covered;
    for (double y : rows) {
        for (double x : columns) {
            if (me && std::abs(x - me->x) < kBesideMe) continue;
            moveTo(x, y);
            if (!canPlace(*placingFurniture_)) continue;
            if (!isCovered(*placingFurniture_)) return;
            if (!covered) covered = {x, y};
        }
    }
    const Point last = covered.value_or(Point{columns[0], rows[0]});
    moveTo(last.x, last.y);
    canPlace(*placingFurniture_);  // up onto a table again
}

// A small thing that a finger drops beside a table stands on it. Where it fits nowhere near, as before a wall or behind
// an armchair, hardly anybody would find it again: it shows in the room, still in hand.
bool CondoEditor::findPlaceNearFinger() {
    if (placingFurniture_->getPlacement() != FurnitureObject::kStackTop) return false;
    const Point finger = stageGlobal()->pointer();
    const double reach = stageGlobal()->fingerSize() / 2;
    for (double far : {reach / 2, reach}) {
        for (Point to : {Point{0, 1}, Point{1, 0}, Point{-1, 0}, Point{0, -1}, Point{1, 1}, Point{-1, 1}}) {
            movePlacingTo(finger + Point{to.x * far, to.y * far});
            if (canPlace(*placingFurniture_) && !isCovered(*placingFurniture_)) return true;
        }
    }
    bringIntoSight();
    return false;
}

void CondoEditor::movePlacingTo(Point pointer, bool fVertical) {
    FurnitureObject& piece = *placingFurniture_;
    if (!piece.parent()) return;
    const Point focus = WorldCamera::getCam()->getFocalPoint();
    Point at = piece.parent()->globalToLocal(pointer) - dragOffset_ - focus;
    at = {double(int(at.x)), double(int(at.y))};
    const double height = piece.getStackedOn() ? piece.getPosition().c : 0;
    Position p = fVertical ? atDepth(at, piece.getPosition().b) : atHeight(at, height);
    if (auto* decal = dynamic_cast<DecalFurnitureObject*>(&piece)) return followWithDecal(*decal, at, pointer);
    if (piece.getPlacement() == FurnitureObject::kStackWall) {
        p = onWall(piece, at);
    } else {
        const bool fTop = piece.getPlacement() == FurnitureObject::kStackTop && !piece.getStackedOn();
        if (fTop && climbAtEdge(piece, at, p)) return setPlacingTransform();
        if (!isFree_) p = heldInside(piece, p);
    }
    if (isSomewhere(p)) piece.setPosition(p);
    setPlacingTransform();
}

// The back limit wins over the front one for a piece that is larger than the room.
Position CondoEditor::heldInside(const FurnitureObject& piece, Position p) const {
    const Rect size = piece.getFootprintBounds();
    const double w = size.width / 2, d = size.height / 2;
    p.a = std::min(std::max(p.a, floor_.left + w), floor_.right - w);
    p.b = std::min(std::max(p.b, floor_.front + d), floor_.back - d);
    return p;
}

// Where the floor ends, a small thing looks for something higher to stand on.
bool CondoEditor::climbAtEdge(FurnitureObject& piece, Point at, const Position& p) {
    const Rect size = piece.getFootprintBounds();
    const double left = floor_.left + size.width / 2, right = floor_.right - size.width / 2;
    const double back = floor_.back - size.height / 2;
    if (p.b > back) {
        const Position q = atDepth(at, back);
        if (q.a >= left && q.a <= right) {
            if (q.c >= 0) piece.setPosition(q);
            return true;
        }
    }
    if (p.a >= left && p.a <= right) return false;
    const Position q = atAcross(at, p.a < left ? left : right);
    if (isSomewhere(q) && q.c > 0) piece.setPosition(q);
    return true;
}

// The piece turns to the wall that it comes to.
Position CondoEditor::onWall(FurnitureObject& piece, Point at) {
    const auto half = [&] { return piece.getFootprintBounds().width / 2; };
    Position p;
    if (piece.getNumViews() > 1) {
        const double left = floor_.left - kBeyondSide, right = floor_.right + kBeyondSide;
        int view = piece.getView();
        bool fAside = view == FurnitureObject::kViewRight || view == FurnitureObject::kViewLeft;
        if (fAside) {
            const bool fLeft = view == FurnitureObject::kViewRight;
            p = atAcross(at, fLeft ? left + half() : right - half());
            fAside = isSomewhere(p) && p.b < floor_.back;
            if (fAside) {
                p = atAcross(at, fLeft ? floor_.left : floor_.right);
            } else {
                piece.rotateTo(FurnitureObject::kViewFront);
                view = FurnitureObject::kViewFront;
            }
        }
        if (!fAside) {  // a quick hand may be at the wall across already
            p = atDepth(at, floor_.back);
            if (p.a <= left || view != FurnitureObject::kViewFront) {
                piece.rotateTo(FurnitureObject::kViewRight);
                p = atAcross(at, left + half());
            }
            if (p.a >= right || view != FurnitureObject::kViewFront) {
                piece.rotateTo(FurnitureObject::kViewLeft);
                p = atAcross(at, right - half());
            }
        }
    } else {
        p = atDepth(at, floor_.back);
        p.a = std::min(std::max(p.a, floor_.left + half()), floor_.right - half());
    }
    p.b = std::max(p.b, floor_.front);
    p.c = std::max(p.c, double(int(kLowestOnWall - piece.getBoundingBox()->getMin().c)));
    return p;
}

// It lies on the wall or floor that the pointer is on.
void CondoEditor::followWithDecal(DecalFurnitureObject& decal, Point at, Point pointer) {
    for (PlaneObject3D* plane : planes()) {
        const int index = decalPlaneIndex(plane->name());
        if (index < 0 || plane->name().starts_with("door") || !plane->hitTestPoint(pointer, true)) continue;
        const Position& there = plane->getPosition();
        const bool fFloor = plane->getPlaneAngle().a != 0, fBack = plane->getPlaneAngle().b == 0;
        const Position p = fFloor ? atHeight(at, there.c) : fBack ? atDepth(at, there.b) : atAcross(at, there.a);
        if (!isSomewhere(p)) continue;
        decal.setPosition(p);
        decal.setPlane(plane, index);
        break;
    }
    setPlacingTransform();
}

}  // namespace zantalia
