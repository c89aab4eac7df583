// Where things are in a room, and how people get there.
#include "client/assets/ArtLibrary.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomActions.h"
#include "client/rooms/RoomGridComplex.h"
#include "client/rooms/RoomLayers.h"
#include "client/rooms/RoomPerson.h"
#include "client/rooms/RoomWorld.h"
#include "client/world/WorldCamera.h"

namespace zantalia {

using runtime::Clip;
using runtime::Point;
using runtime::Xml;

// In units of the room: a person this close to a place counts as being there already.
static constexpr double kThere = 2;
// A place this near to the floor is walked to straight from where the way ends.
static constexpr double kBesideFloor = 12;
// Both in units of the stage: how far inside the visible part, and how far under the camera's
// focal point, a walk to the edge is aimed.
static constexpr double kFromEdge = 30, kBelowHorizon = 20;

// --- where things are ---

Position Room::stageToWorld(int x, int y, int c) const {
    // Stage points must be made local to the room first, since the camera only knows the room's
    // own coordinates.
    const Point at = SpriteStage2d::mapCoordToLocal(this, Point{double(x), double(y)});
    return screenToWorld(int(at.x), int(at.y), c);
}

Position Room::screenToWorld(int x, int y, int c) const {
    // The camera counts from its focal point, so that is taken off first. Here the height c is
    // given and the depth follows from it; screen2Dto3D takes the depth as given instead.
    const WorldCamera& camera = *WorldCamera::getCam();
    const Point focus = camera.getFocalPoint();
    return camera.get3DPositionForC(int(x - focus.x), int(y - focus.y), c);
}

Position Room::screen2Dto3D(int x, int y, int depth) const {
    const WorldCamera& camera = *WorldCamera::getCam();
    const Point focus = camera.getFocalPoint();
    return camera.get3DPosition(x - focus.x, y - focus.y, depth);
}

Point Room::worldToScreen(const Position& position) const { return WorldCamera::getCam()->getScreenCoords(position); }

// Somebody at the place counts as hidden when a visible thing in front covers him at the waist or
// at the head; one of the two is enough.
bool Room::hides(const Position& place) const {
    constexpr double kWaist = 200, kHead = 400;
    const auto isCovered = [&](double height) {
        const Point at = localToGlobal(worldToScreen({place.a, place.b, place.c + height}));
        return std::ranges::any_of(getItems(), [&](const RoomObject* thing) {
            // Direct children of the room are in front by their layer alone. Others are compared
            // by depth, where a smaller b is nearer to the viewer.
            const bool fBefore =
                thing->parent() == this ? thing->getLayer() > RoomObject::SORTED_LAYER : thing->getDepth() < place.b;
            return fBefore && thing->visible() && thing->hitTestPoint(at, true);
        });
    };
    return isCovered(kWaist) || isCovered(kHead);
}

// --- the floor ---

void Room::createGrid() {
    grid_ = runtime::make<RoomGridComplex>(*WorldCamera::getCam());
    // Declared outside the loop, so a layout without an Enter or Exit of its own goes in with
    // those of the layout before it.
    Position enter, exit;
    for (const Xml& layout : xml_.children("Layout")) {
        if (const Xml place = layout.child("Enter")) enter = readPosition(place);
        if (const Xml place = layout.child("Exit")) exit = readPosition(place);
        grid_->addGrid(RoomGrid(layout), enter, exit);
    }
    layers_->setGridDrawing(grid_->getDisplayObject());
    const auto distances = xml_.select("Layout[@max_mouseclick_distance]");
    // The limit counts only if exactly one layout names it. With none or several it is 0, and
    // movePersonTo then ignores taps beside the floor.
    maxWalkClickDistance_ = distances.size() == 1 ? distances[0].integer("max_mouseclick_distance") : 0;
}

RoomGrid* Room::getGrid(int c) const { return grid_->getGridForC(c); }

std::vector<Position> Room::getPerimeter(int grid) const {
    const RoomGrid* floor = grid_->getGrid(grid);
    return floor ? floor->getPerimeter() : std::vector<Position>();
}

void Room::setPerimeter(std::vector<Position> vertices, int grid) {
    RoomGrid* floor = grid_->getGrid(grid);
    if (!floor) return;
    floor->setPerimeter(std::move(vertices));
    // The grid is made from the perimeter, so it has to follow the new corners, and the drawing
    // has to follow the grid.
    floor->setGrid();
    grid_->drawGrid();
}

// Takes the middle of the box around the corners, not their average: corners with a from 0 to 400
// give 200, however many lie on one side. In a bent floor that point can be outside, so the
// closest legal place is taken then. Without corners the result is a default position.
Position Room::getMiddle() const {
    const std::vector<Position> corners = getPerimeter();
    if (corners.empty()) return {};
    Position near = corners[0], far = corners[0];
    for (const Position& p : corners) {
        near = {std::min(near.a, p.a), std::min(near.b, p.b), std::min(near.c, p.c)};
        far = {std::max(far.a, p.a), std::max(far.b, p.b), std::max(far.c, p.c)};
    }
    const Position middle((near.a + far.a) / 2, (near.b + far.b) / 2, (near.c + far.c) / 2);
    return grid_->canMoveTo(middle) ? middle : grid_->getClosestLegalPosition(middle, middle).value_or(middle);
}

void Room::toggleGridDraw() { grid_->toggleGridDraw(); }

bool Room::canMoveTo(const Position& position) const { return grid_->canMoveTo(position); }

bool Room::canMoveToPoint(Point stage) const {
    return grid_->canMoveToPoint(SpriteStage2d::mapCoordToLocal(this, stage));
}

// Follows the cursor only where walking is allowed and no action is under way.
bool Room::faceCursor() const { return characterSettings_.fWalk && !(roomActions_ && roomActions_->isDoingAction()); }

// --- walking ---

void Room::movePersonTo(RoomPerson& person, int stageX, int stageY, unsigned speed, const WalkDone& onDone,
                        bool fShowMarker) {
    const WorldCamera& camera = *WorldCamera::getCam();
    // Taps above the camera's focal point are dropped, as are all taps where the room does not let
    // people walk.
    if (!world_ || !characterSettings_.fWalk || stageY < camera.getFocalPoint().y) return;
    Point tap = SpriteStage2d::mapCoordToLocal(this, {double(stageX), double(stageY)});
    tap = {std::trunc(tap.x), std::trunc(tap.y)};
    Position target = grid_->getGridPosition(tap);
    // A tap beside the floor is moved to the closest legal place, provided that place is seen near
    // enough to the tap.
    if (!grid_->canMoveTo(target)) {
        if (maxWalkClickDistance_ <= 0) return;
        const auto legal = grid_->getClosestLegalPosition(target, person.getPosition());
        if (!legal) return;
        const Point seen = camera.getScreenCoords(*legal), off = seen - tap;
        // The distance is measured on the screen, with fractions cut off. With a limit of 50, an
        // offset of 30.7 and 40.9 becomes 30 and 40, which is a length of 50 and still allowed.
        if (Point{std::trunc(off.x), std::trunc(off.y)}.length() > maxWalkClickDistance_) return;
        target = *legal;
        // The marker shall show where the person really goes, not where the tap was.
        tap = seen;
    }
    // The order matters: the action must be left before the walk begins, and the marker appears
    // only for a walk that was accepted.
    if (stopAction(person) && movePerson(person, target, speed, onDone) && fShowMarker) showWalkMarker(tap);
}

void Room::movePersonToEdge(RoomPerson& person, Point stage) {
    if (!world_ || !characterSettings_.fWalk) return;
    const runtime::Rect room = getInSight();
    // A point left of the visible part goes to its left side, any other to the right. With 0 to
    // 800 in sight, -5 becomes 30 and 900 becomes 770.
    stage.x = stage.x < room.x ? room.x + kFromEdge : room.right() - kFromEdge;
    stage.y = std::max(stage.y, WorldCamera::getCam()->getFocalPoint().y + kBelowHorizon);
    const Position target = grid_->getGridPosition(SpriteStage2d::mapCoordToLocal(this, stage));
    // Unlike a tap in movePersonTo, this one has no limit on how far away the legal place may be.
    const auto floor = grid_->canMoveTo(target) ? target : grid_->getClosestLegalPosition(target, person.getPosition());
    if (floor && stopAction(person) && movePerson(person, *floor)) showWalkMarker(worldToScreen(*floor));
}

// False: what he does there can't be left.
bool Room::stopAction(RoomPerson& person) {
    // With no action there is nothing to leave, and the person is not stopped, so a walk under way
    // goes on until the new one is given.
    if (!roomActions_ || !roomActions_->hasCurrentAction()) return true;
    if (!roomActions_->cancelAction()) return false;
    person.stop();
    return true;
}

// A speed of 0 means the person's own. The result is true also when he is there already, and false
// when no way is found or a step is refused.
bool Room::movePerson(RoomPerson& person, const Position& to, unsigned speed, const WalkDone& onDone) {
    const Position from = person.getPosition();
    if (speed == 0) speed = person.getWalkSpeed();
    if (from.isNearTo(to, kThere)) {
        if (person.isMe()) {
            person.stop();  // he was about to leave
            person.arriveHere();
        }
        // No step is walked here, so the callback has to be called directly instead of going along
        // with the last step.
        onDone(person.getUserID());
        return true;
    }
    // A room without a perimeter has no floor to search, so the walk goes straight to the place.
    if (grid_->getPerimeter().empty()) return walkAlong(person, {to}, speed, onDone);
    const auto path = findWay(from, to);
    if (path) return walkAlong(person, *path, speed, onDone);
    person.pathBlocked();
    return false;
}

// Over the floor, with a first and a last step where somebody stands beside it or goes to a seat.
std::optional<std::vector<Position>> Room::findWay(const Position& from, const Position& to) const {
    // Either end may lie off the floor. The search runs between legal places only, and the real
    // ends are put around its result.
    const bool fFrom = grid_->canMoveTo(from), fTo = grid_->canMoveTo(to);
    const auto start = fFrom ? from : grid_->getClosestLegalPosition(from, to);
    if (!start) return {};
    // Measured from the start on the floor, which may differ from where the person is.
    const auto end = fTo ? to : grid_->getClosestLegalPosition(to, *start);
    if (!end) return {};
    auto path = grid_->getShortestPath(*start, *end);
    if (!path) return {};
    if (!fFrom) path->insert(path->begin(), from);
    if (fTo) return path;
    // If the last floor point is seen within 12 of the goal, it is dropped and the goal takes its
    // place, which spares a tiny extra step. At 30 away it stays, and the goal becomes one more
    // step.
    if ((worldToScreen(*end) - worldToScreen(to)).length() <= kBesideFloor && !path->empty()) path->pop_back();
    path->push_back(to);
    return path;
}

bool Room::walkAlong(RoomPerson& person, const std::vector<Position>& path, unsigned speed, const WalkDone& onDone) {
    grid_->drawPath(person.getPosition(), path);
    bool fFirst = true;
    for (std::size_t i = 0; i < path.size(); ++i) {
        // Where the person stands already is no step, unless there is no other.
        if (i + 1 < path.size() && path[i].isNearTo(person.getPosition(), kThere) && fFirst) continue;
        // The callback goes with the last step only, so it does not come at a corner on the way.
        const bool fLast = i + 1 == path.size();
        // The third argument is false for the first step given and true for those after it. If the
        // first of three points is where he stands, the second gets false and the third true.
        if (!person.walkTo(path[i], speed, !fFirst, fLast ? onDone : nullptr)) return false;
        fFirst = false;
    }
    return true;
}

// --- the mark where somebody tapped ---

void Room::showWalkMarker(Point at) {
    if (!walkMarker_) walkMarker_ = ArtLibrary::create<Clip>("Walk_Puddle");
    if (!walkMarker_) return;
    walkMarker_->setTouchable(false);
    walkMarker_->setPosition(at.x, at.y);
    walkMarker_->gotoAndPlay(1);
    addChild(walkMarker_);
    // A second tap while the mark still plays would otherwise add the listener again.
    EnterFrameHelper::removeListener({this, &Room::onWalkMarker}, false);
    EnterFrameHelper::addListener({this, &Room::onWalkMarker});
}

void Room::onWalkMarker() {
    // Waits for the last frame. After that the clip is taken out but kept, so that the next tap
    // can use it again.
    if (walkMarker_ && walkMarker_->currentFrame() < walkMarker_->totalFrames()) return;
    EnterFrameHelper::removeListener({this, &Room::onWalkMarker}, false);
    if (!walkMarker_) return;
    walkMarker_->gotoAndStop(1);
    walkMarker_->removeFromParent();
}

}  // namespace zantalia
