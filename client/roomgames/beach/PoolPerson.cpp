/*
 * Keeps a swimmer's height, mask and ripple in step with what is under his feet, and runs a dive
 * from the jump to the surfacing. Two flags steer it: fInWater_ chooses what onEnterFrame does,
 * and fDiving_ makes it stand aside while the dive's own listener and timer are in charge. A walk
 * turns the frame updates on; they stay on for a swimmer at rest and end when he stops on dry
 * ground. A dive passes from onStartDiveAnimation to onEnterFrameDiving, then to onDiveTimer,
 * comeUp and endDive.
 */
#include "client/roomgames/beach/PoolPerson.h"

#include <algorithm>

#include "client/avatar/ClothingManager.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/core/time/Delayer.h"
#include "client/core/time/EnterFrameHelper.h"
#include "client/roomgames/beach/Beach.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomWorld.h"
#include "client/world/WorldCamera.h"
#include "client/world/WorldCharacter.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Clock;
using runtime::make;
using runtime::Point;
using runtime::Rect;
using runtime::Sprite;

static constexpr std::uint32_t kWaterColor = 0x0A82BE;

// --- what lies under the water ---

PoolPersonMask::PoolPersonMask(int userid, Beach& parent)
    : userID_(userid), parent_(parent), mask_(make<Sprite>()), diveMask_(make<Sprite>()) {
    mask_->setTouchable(false);
    diveMask_->setTouchable(false);
}

void PoolPersonMask::updateMask(bool fInWater, bool fFloats, const WorldCharacter& character) {
    const double feet = parent_.getCharacterScreenLocation(userID_).y, scale = character.getScale(),
                 wide = std::trunc(std::max(scale, 1.0));
    const int nearest = parent_.plan().surfaceMaxY, farthest = parent_.plan().surfaceMinY;
    int line = 0;
    // The line is measured from his feet, negative being higher. With the near edge at 500 and his
    // feet at 530 it is -30, so the water is cut off at the edge and not drawn over what lies
    // before it.
    if (fInWater && nearest > 0 && feet > nearest) {
        line = int(nearest - feet);
    } else if (fInWater && farthest > 0 && feet < farthest) {
        line = int(farthest - feet);
    }
    // Called every frame, so it redraws only when the line moves. An empty line_ never equals a
    // number, which forces the first drawing.
    if (line_ == line) return;
    line_ = line;
    const std::optional<Rect> bounds = character.getBounds_ZT();
    const double depth = bounds ? bounds->height / scale : 0;
    runtime::Graphics& g = mask_->graphics();
    g.clear();
    g.beginFill(kWaterColor);
    g.moveTo(-120 * wide, line);
    g.lineTo(-25 * scale, line);
    // The sagging curve around the body belongs only to someone standing in open water; at an edge
    // of the pool, or on a vehicle, the line stays straight.
    if (!fFloats && line == 0) g.curveTo(0, 11 * scale, 25 * scale, line);
    g.lineTo(120 * wide, line);
    g.lineTo(120 * wide, depth);
    g.lineTo(-120 * wide, depth);
    g.lineTo(-120 * wide, line);
    g.endFill();
}

void PoolPersonMask::setSwimmingMask() {
    fMasked_ = true;
    parent_.world().setCharacterMask(userID_, mask_, "erase");
}

void PoolPersonMask::setDiveMask() {
    fMasked_ = true;
    const Rect& area = parent_.plan().diveMask;
    runtime::Graphics& g = diveMask_->graphics();
    g.clear();
    g.beginFill(kWaterColor);
    g.drawRect(area.x, area.y, area.width, area.height);
    g.endFill();
    parent_.world().setCharacterMask(userID_, diveMask_, "erase");
}

void PoolPersonMask::removeMask() {
    // Does nothing unless a mask is set, so it may be called on every dry frame. Forgetting the
    // line makes the next updateMask draw afresh.
    if (!std::exchange(fMasked_, false)) return;
    parent_.world().setCharacterMask(userID_, nullptr, "erase");
    line_.reset();
}

// --- the swimmer ---

PoolPerson::PoolPerson(int userid, Beach& parent)
    : userID_(userid), parent_(parent), mask_(userid, parent), effects_(userid, parent) {}

// Whoever calls him last may still hold him when the beach has gone.
void PoolPerson::destroy() {
    // Both the owner and the destructor come here; the flag lets only the first call do the work.
    if (std::exchange(fGone_, true)) return;
    swim(false);
    EnterFrameHelper::removeListener({this, &PoolPerson::onEnterFrameDiving}, false);
    if (diveTimer_) diveTimer_->stop();
    if (parent_.isHere()) mask_.removeMask();
    effects_.destroy();
}

void PoolPerson::swim(bool fOn) {
    if (fOn) {
        EnterFrameHelper::addListener({this, &PoolPerson::onEnterFrame}, false);
    } else {
        EnterFrameHelper::removeListener({this, &PoolPerson::onEnterFrame}, false);
    }
}

int PoolPerson::isInWater() const {
    const std::optional<Point> feet = parent_.world().getCharacterStageLocation(userID_);
    const std::optional<Position> at = parent_.world().getCharacterLocation(userID_);
    // Judged by his feet on the stage alone, someone high over the pool would count as wet. Sunken
    // swimmers have a negative height and pass this test.
    const bool fAbove = at && at->c > 1;  // on the board, or on the ladder
    return feet && !fAbove ? parent_.isPointInWater(*feet) : Beach::kDry;
}

void PoolPerson::onEnterFrame() {
    constexpr double kTurnsGreen = 2500;
    const Ref<WorldCharacter> character = parent_.world().getCharacter(userID_);
    // During a dive the timer sets place and mask itself; an update here would take him for
    // someone on dry ground or wading in.
    if (!character || fDiving_) return;
    const bool fWet = isInWater() != Beach::kDry;
    // One call makes at most one change of state: the frame that finds him wet only calls
    // enterWater, and the next one takes this branch and starts the clock for the toxic water.
    if (fInWater_ && fWet) {
        mask_.updateMask(true, fFloats_, *character);
        if (!fExiting_) effects_.updateRipple();
        if (enteredWater_ == 0) enteredWater_ = Clock::now();
        const Position at = character->getLocation();
        const bool fAtDrain = parent_.hasSpot("drain") && parent_.spot("drain").contains(at);
        if (parent_.isMe(userID_) && !parent_.plan().fToxic && fAtDrain && !fExiting_) sinkIntoDrain();
    } else if (fInWater_) {
        leaveWater();
    } else if (fWet) {
        enterWater();
    } else {
        mask_.removeMask();
        effects_.hideRipple();
        enteredWater_ = 0;
    }
    // The time must be unbroken, since leaveWater clears the start. Entered at 10000, he is still
    // unchanged at 12500 and turns green at the first frame after it.
    const bool fSoaked = enteredWater_ > 0 && Clock::now() - enteredWater_ > kTurnsGreen;
    if (parent_.plan().fToxic && fSoaked && !fToxic_) {
        parent_.colorPerson(userID_);
        fToxic_ = true;
    }
}

void PoolPerson::enterWater() {
    constexpr int kSinking = 200;
    fInWater_ = true;
    effects_.updateRipple();
    effects_.playRipple();
    // The offset is worked out after fInWater_ is set and before he sinks. The caller must have
    // made sure that the character exists, as it is dereferenced below.
    const int offset = getInPoolOffset();
    parent_.world().setCharacterLocation(userID_, nullptr, offset, kSinking);
    mask_.updateMask(true, fFloats_, *parent_.world().getCharacter(userID_));
    mask_.setSwimmingMask();
}

void PoolPerson::leaveWater() {
    parent_.world().setCharacterLocation(userID_, nullptr, 0, 0);
    fInWater_ = false;
    enteredWater_ = 0;
    effects_.hideRipple();
    mask_.removeMask();
}

// 85 % of the body below the head, in the units of the room.
int PoolPerson::getInPoolOffset() {
    const WorldClientInterface& world = parent_.world();
    const std::optional<Rect> body = world.getCharacterBounds(userID_),
                              head = world.getCharacterBounds(userID_, nullptr, "head");
    const std::optional<Position> at = world.getCharacterLocation(userID_);
    // Without bounds or a location he isn't lowered at all; offset_ then keeps its former value.
    if (!body || !head || !at || body->height == 0) return 0;
    const double pixels =
        fFloats_         ? -10
        : fShapeShifter_ ? -0.5 * body->height
                         : -0.85 * (body->height - head->height - (head->y - body->y));
    // Pixels become room units by the camera's ratio at his depth. A body 100 high, with a head of
    // 20 that starts 5 below its top, gives -0.85 * 75 = -63.75, cut to -63; at a ratio of 0.5
    // that is -126.
    const double ratio = WorldCamera::getCam()->getDistanceRatio(at->b);
    offset_ = ratio == 0 ? 0 : int(std::trunc(pixels) / ratio);
    return offset_;
}

void PoolPerson::userVisible() {
    if (fCanWalk_) return;
    // Twice on purpose: the first call puts him into the water, the second updates his mask and
    // ripple and starts the clock. Once he has loaded, userLoaded and the walks see to this.
    onEnterFrame();
    onEnterFrame();
}

void PoolPerson::userLoaded() {
    fCanWalk_ = true;
    const Ref<WorldCharacter> character = parent_.world().getCharacter(userID_);
    if (!character) return;
    if (const ClothingManager* clothes = character->getClothingManager_ZT()) {
        constexpr const char* kVehicles[] = {"hove", "scoo", "vehi"};
        fFloats_ = std::ranges::any_of(
            kVehicles, [&](const char* where) { return clothes->getClothingItemWornAtLocation(where, true, false); });
    }
    fShapeShifter_ = character->isWearingAllItem();
    if (fInWater_) {
        // Pretending that he is dry sends the next update through enterWater again, which sinks
        // him by the depth that fits his new clothes or vehicle.
        fInWater_ = false;
        onEnterFrame();
        swim(true);
    }
    onEnterFrame();
}

// --- walks ---

void PoolPerson::onWalkStart(const WorldEvent& event) {
    if (!fCanWalk_) return;
    swim(true);
    if (fInWater_) effects_.playRipple();
    if (parent_.isMe(userID_) && event.getWalkDestination()) checkWalkDestination(*event.getWalkDestination());
}

void PoolPerson::onWalkStop(const WorldEvent& event) {
    // This must come before the test below, or someone who arrives wet without a frame in between
    // would be treated as dry and lose his updates.
    if (!fInWater_) onEnterFrame();  // whoever makes room for others as he arrives is in the water at once
    if (fInWater_) {
        effects_.resetRipple();
    } else if (!fDiving_) {
        swim(false);
        leaveWater();
    }
    if (parent_.isMe(userID_) && event.getWalkDestination()) checkWalkDestination(*event.getWalkDestination());
}

// Nobody stops where it is deep: he swims on to the line of the surface.
void PoolPerson::checkWalkDestination(const Position& position) {
    constexpr double kStep = 10;
    // Only walks on the ground are corrected; the walk down the drain has a height of its own and
    // must not be diverted.
    if (fExiting_ || fDiving_ || position.c != 0) return;
    Point at = parent_.world().worldToStageCoordinates(position);
    if (parent_.isPointInWater(at) != Beach::kDeep) return;
    const double line = SpriteStage2d::mapCoordToGlobal(&parent_, {0, double(parent_.plan().surfaceY)}).y;
    // Steps go towards the line from either side and end at it or less than one step beyond. With
    // the line at 300 and a target at 275, they try 285, 295 and 305 at most, and stop earlier
    // where it is no longer deep.
    const double step = at.y < line ? kStep : -kStep;
    while (parent_.isPointInWater(at) == Beach::kDeep && (line - at.y) * step > 0) at.y += step;
    const std::optional<Position> to = parent_.world().stageToWorldCoordinates(int(at.x), int(at.y), int(position.c));
    if (to) parent_.world().walkTo(userID_, *to);
}

void PoolPerson::sinkIntoDrain() {
    constexpr double kDown = -1200, kSinking = 1000, kNobodyCame = 6000;
    constexpr unsigned kSpeed = 20000;
    static constexpr char kBelow[] = "districts/boardwalk/beach_toxic";
    // Set first, so that the following frames neither start this again nor bring the ripple back.
    fExiting_ = true;
    effects_.hideRipple();
    WorldClientInterface& world = parent_.world();
    world.enableMouse(false);
    const Position at = world.getCharacterLocation(userID_).value_or(Position());
    world.walkTo(userID_, {at.a, at.b, kDown}, nullptr, kSpeed);
    // Both delays count from now, and he may have left the room before either ends, so each asks
    // isHere() before it touches the world.
    Delayer::call(kSinking, {this, [this] {
                                 if (parent_.isHere()) parent_.world().gotoPlace(kBelow);
                             }});
    // If the dive leads nowhere, he comes up again.
    Delayer::call(kNobodyCame, {this, [this] {
                                    if (!parent_.isHere()) return;
                                    parent_.world().enableMouse(true);
                                    parent_.world().setCharacterLocation(userID_, &parent_.plan().diveFinish);
                                    fExiting_ = false;
                                }});
}

// --- dives ---

void PoolPerson::onStartDiveAnimation() {
    parent_.world().enableUserAnimation(userID_, false);
    // The splash is made ready now, to be shown at once when he meets the water.
    effects_.loadSplash();
    mask_.setDiveMask();
    fDiving_ = true;
    diveStart_ = Clock::now();
    EnterFrameHelper::addListener({this, &PoolPerson::onEnterFrameDiving}, false);
}

// Until his head is in the water.
void PoolPerson::onEnterFrameDiving() {
    constexpr double kAbove = 20, kLongest = 4000, kTick = 300;
    constexpr int kTicks = 8;
    const double surface = parent_.plan().surfaceY;
    const std::optional<Rect> head = parent_.world().getCharacterBounds(userID_, &parent_, "head");
    const bool fInTime = Clock::now() < diveStart_ + kLongest;
    // y grows downwards: with the surface at 300 he dives on until the bottom of his head passes
    // 280. If the head can't be found, the time limit ends the wait, and the dive goes on without
    // a splash.
    if (fInTime && (!head || head->bottom() <= surface - kAbove)) return;
    EnterFrameHelper::removeListener({this, &PoolPerson::onEnterFrameDiving}, false);
    diveTimer_ = make<runtime::Timer>(kTick, kTicks, runtime::Listener(this, &PoolPerson::onDiveTimer));
    diveTimer_->start();
    if (!head) return;
    const WorldCamera& camera = *WorldCamera::getCam();
    effects_.addSplash(camera.get3DPosition(
        std::trunc(head->x + head->width / 2 + 10), surface - camera.getFocalPoint().y, parent_.plan().diveFinish.b));
}

void PoolPerson::onDiveTimer() {
    WorldClientInterface& world = parent_.world();
    if (!parent_.isHere() || !world.getCharacter(userID_)) return endDive();
    // Ticks are 300 apart: hidden at 300, moved below the finish at 1500, rising at 1800, done at
    // 2400. He is moved while invisible, so nobody sees the jump from the board to the finish.
    switch (diveTimer_->currentCount()) {
        case 1:
            return world.setCharacterVisible(userID_, false);
        case 5: {
            constexpr int kUnderWater = -500;
            world.setIdleAnimation(userID_, "", {}, 1);
            // Removing the dive mask also clears the remembered line, so updateMask surely draws
            // the swimming mask before it is set.
            mask_.removeMask();
            world.setCharacterLocation(userID_, &parent_.plan().diveFinish, kUnderWater, 0);
            mask_.updateMask(fInWater_, fFloats_, *world.getCharacter(userID_));
            return mask_.setSwimmingMask();
        }
        case 6:
            return comeUp();
        case 8:
            endDive();
            return effects_.loadSplash();
    }
}

void PoolPerson::comeUp() {
    constexpr int kRising = 300;
    // He gets into the water here without enterWater and without a walk, so the frame updates must
    // be turned on by hand.
    swim(true);
    fInWater_ = true;
    fDiving_ = false;
    parent_.world().setCharacterLocation(userID_, nullptr, getInPoolOffset(), kRising);
    effects_.addRipple();
    parent_.world().setCharacterVisible(userID_, true);
}

void PoolPerson::endDive() {
    // Stopped before anything else, as this also runs when he or the room is gone. Only the user's
    // own program goes on to free the mouse and swim aside.
    diveTimer_->stop();
    fDiving_ = false;
    if (!parent_.isHere()) return;
    parent_.world().enableUserAnimation(userID_, true);
    if (!parent_.isMe(userID_)) return;
    parent_.world().enableMouse(true);
    swimAside();
}

// All divers come up at one place. Until his first stroke, who comes in would see him on the board.
void PoolPerson::swimAside() {
    constexpr double kStroke = 10;
    WorldClientInterface& world = parent_.world();
    const Position& here = parent_.plan().diveFinish;
    Position free = world.getRoom()->getWorld()->freePlace(here);
    // A walk to the very same place would be no stroke at all, so he is moved by 10 when freePlace
    // gives back the finish itself.
    if (free == here) free.a += kStroke;
    world.walkTo(userID_, free);
}

}  // namespace zantalia
