// How somebody walks, turns and moves. The player's own avatar goes at once and tells the server; the others follow
// what the server says of them.
#include <algorithm>
#include <cmath>

#include "client/avatar/AfkBubble.h"
#include "client/avatar/Animation3D.h"
#include "client/avatar/AnimationManager.h"
#include "client/avatar/Person.h"
#include "client/avatar/PersonPartView.h"
#include "client/avatar/WorldPerson.h"
#include "client/avatar/WorldPersonImage.h"
#include "client/boot/Interface.h"
#include "client/boot/Plat.h"
#include "client/core/time/Delayer.h"
#include "client/diag/Output.h"
#include "client/model/RoomMessages.h"
#include "client/rooms/Room.h"
#include "client/world/WorldCamera.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldEvent.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace zantalia {

using namespace runtime;

static constexpr unsigned kStopSpeed = 20000;  // tells the server where he stopped
static constexpr double kTurnRate = 2 * std::numbers::pi;
static constexpr double kLongestTick = 50;
static constexpr double kSoundDistance = 600;  // room units after which the room sounds different
static constexpr char kSeat[] = "seat";

// --- steps ---

bool WorldPerson::canWalk() const { return fCanWalk_ && !levelUp_ && !dig_ && !fFrozen_ && walkSpeed_ > 0; }

Position WorldPerson::getDestination() const {
    const Ref<Motion>& last = motionQueue_.empty() ? motion_ : motionQueue_.back();
    return last ? last->getDestination() : getPosition();
}

bool WorldPerson::walkTo(const Position& destination, unsigned speed, bool fQueue, const WalkDone& onDone) {
    if (speed == 0) speed = RoomCharacterSettings().walkSpeed;
    if (!std::isfinite(destination.a + destination.b + destination.c)) {
        Output::warn("WorldPerson::walkTo() - tried walking to a null destination.", true);
        return false;
    }
    if (destination == getPosition() && steps_.empty() && !motion_) {
        onDone(userid_);
        return true;
    }
    if (!canWalk()) return false;
    if (!fQueue && !onDone) {  // who is waited for finishes his way first
        steps_.clear();
        stopMotion();
        stopTick_->reset();
    }
    steps_.push_back({destination, speed, onDone});
    if (onDone) fCanWalk_ = false;  // until he is there
    if (room_) {
        for (int slot : room_->getSlots().getSlotsForUser(userid_, kSeat)) releaseSlot(slot);
        if (animations_->isSitting()) settleBubbles();
        animations_->clearIdle("sit");
    }
    return true;
}

bool WorldPerson::walkMeTo(const Position& position, unsigned speed, const WalkDone& onDone) {
    const bool fByPath = room_ && speed != kInstantSpeed && (position.c == 0 || room_->canMoveTo(position));
    return fByPath ? room_->movePerson(*this, position, speed, onDone) : walkTo(position, speed, false, onDone);
}

void WorldPerson::requestSlot(int slot) {
    if (!fMe_ || !handler() || handler()->requestSlot(slot)) return;
    if (room_) room_->getSlots().setSlotStatus(slot, 0, false);
}

void WorldPerson::releaseSlot(int slot) {
    if (fMe_ && handler()) handler()->releaseSlot(slot);
    if (room_) room_->getSlots().setSlotStatus(slot, 0, false);
}

void WorldPerson::pathBlocked() { raise(WorldEvent(WorldEvent::PATH_BLOCKED, userid_)); }

void WorldPerson::setWalkSpeed(unsigned speed) {
    if (speed == walkSpeed_) return;
    walkSpeed_ = speed;
    if (motion_) motion_->changeSpeed(speed);
    for (const auto& motion : motionQueue_) motion->changeSpeed(speed);
    for (WalkStep& step : steps_) step.speed = speed;
    fCanWalk_ = speed > 0;
}

// --- on each frame ---

void WorldPerson::onFrame() {
    lookAfterLabel();
    const Ref<Motion> last = motion_;
    if (last) moveOn();
    if (!motion_) startNextMotion(last ? Clock::now() - last->getEndTime() : 0);
    if (!isUnderWay()) return placeUIContainer();  // the room may scroll
    if (last && last != motion_) place(motion_->getPosition(Clock::now()));
    Loop::get().glide({this, &WorldPerson::glide});
}

// With all that goes with him.
void WorldPerson::place(const Position& position) {
    image_->setPosition(position);
    placeContainer();
    chatBubble_->update();
    afkBubble_->update();
}

// Moves him between two ticks. Where one leg ends he goes on to the next, which begins on the tick.
void WorldPerson::glide() {
    if (!isUnderWay()) return;
    const double now = Clock::now();
    Position position = motion_->getPosition(now);
    if (motion_->isMoveComplete() && !motionQueue_.empty()) {
        position = motionQueue_.front()->getPosition(now);
    } else if (motion_->isMoveComplete() && !steps_.empty()) {
        Motion next(&position, &steps_.front().destination, int(steps_.front().speed));
        next.updateStartTime(motion_->getEndTime() - now);
        position = next.getPosition(now);
    }
    place(position);
}

void WorldPerson::moveOn() {
    if (!isUnderWay()) {
        chatBubble_->update();
        return afkBubble_->update();
    }
    const Position position = motion_->getPosition(Clock::now());
    const bool fThere = motion_->isMoveComplete();
    place(position);
    if (fThere) stopMotion();
    const bool fFar = !fSoundPosition_ || std::abs(position.a - lastSoundPosition_.a) > kSoundDistance;
    if (!fMe_ || !room_ || (!fThere && !fFar)) return;
    room_->updateSounds(position);
    lastSoundPosition_ = position;
    fSoundPosition_ = true;
}

// He was where the last leg ends so many milliseconds ago, and doesn't stop there.
void WorldPerson::startNextMotion(double late) {
    if (!motionQueue_.empty()) {
        const Ref<Motion> next = motionQueue_.front();
        motionQueue_.pop_front();
        startMotion(next);
    } else if (!steps_.empty()) {
        const WalkStep step = steps_.front();
        steps_.pop_front();
        walkDone_ = step.onDone;
        requestMove(step.destination, step.speed);
        if (isUnderWay()) motion_->updateStartTime(-std::clamp(late, 0.0, kLongestTick));
    }
}

void WorldPerson::requestMove(const Position& destination, unsigned speed) {
    const Position from = getPosition();
    auto motion = make<Motion>(&from, &destination, int(speed));
    if (fMe_ && handler()) {
        handler()->sendMoveRequest(motion->getDestX(), motion->getDestY(), motion->getDestZ(), speed);
    }
    if (!fReal_ || !motion_) startMotion(motion);
}

void WorldPerson::tellWhereHeIs() {
    if (!handler()) return;
    if (!motion_) return handler()->sendLastPosition();
    const Position at = getPosition();
    handler()->sendPosition(int(at.a), int(at.b), int(at.c));
    handler()->sendMoveRequest(
        motion_->getDestX(), motion_->getDestY(), motion_->getDestZ(), unsigned(motion_->getSpeed()));
}

// --- what the server says of others ---

void WorldPerson::readMotionFromMessage(const MoveNews& move) {
    // He has been put somewhere meanwhile, and his own program says only where he stopped for it.
    if (std::exchange(fStopping_, false) && move.to.speed == kStopSpeed) return;
    afkBubble_->setAFK(false);
    auto motion = make<Motion>();
    motion->readFromMessage(move, Clock::now());
    if (!room_ || room_->hasSeats() || fMe_) return;
    if (!motion_) return startMotion(motion);
    if (motion->getDestination() == motion_->getDestination()) return;
    (motionQueue_.empty() ? motion_ : motionQueue_.back())->adjustDestinationFromMessage(move);
    motionQueue_.push_back(motion);
}

// --- a motion begins ---

// On the screen, unless he goes up or down. 0 comes towards the viewer.
double WorldPerson::walkAngle(const Motion& motion) const {
    const Position from = motion.getStart(), to = motion.getDestination();
    double across = to.a - from.a, down = from.b - to.b;
    if (from.c == to.c) {
        const WorldCamera& camera = *WorldCamera::getCam();
        const Point start = camera.getScreenCoords(from), end = camera.getScreenCoords(to);
        across = end.x - start.x;
        down = end.y - start.y;
    }
    constexpr double degree = std::numbers::pi / 180;
    double angle = std::atan2(across, down);
    if (animations_->walksSideways()) {
        return PersonPartView::getAngleForView(angle >= 0 ? PersonPartView::kViewRight : PersonPartView::kViewLeft);
    }
    if (std::abs(angle) <= 35 * degree) {
        angle = 0;
    } else if (std::abs(angle) < 70 * degree) {
        angle = (angle < 0 ? 325 : 35) * degree;
    } else if (std::abs(angle) > 112.5 * degree) {
        angle = std::numbers::pi;
    }
    return person_->getViewAngle(angle);
}

void WorldPerson::startMotion(const Ref<Motion>& motion) {
    if (userid_ == 0) return Output::debug("a motion of nobody");
    if (!fMe_ && !isLoaded() && Plat::current().fSupportsComplexAnimations()) {
        walkFromPicture_ = nullptr;
        if (image_->isShowingPlaceholder() && motion->getDuration() > 0) {
            person_->setPosition(motion->getDestination());
        } else {
            setPosition(motion->getDestination());
        }
        return;
    }
    const Position from = getPosition();
    motion->setStartX(from.a);
    motion->setStartY(from.b);
    motion->setStartZ(from.c);
    const Position destination = motion->getDestination();
    if (room_ && fMe_ && (!motion_ || destination != motion_->getDestination())) {
        room_->startCharacterDestinationAction(destination);
    }
    motion_ = motion;
    if (motion->getDuration() == 0) {
        fMoving_ = true;
        if (fMe_ && room_) room_->scroll(destination);
        return;
    }
    const bool fWasMoving = fMoving_;
    stopTick_->reset();
    if (!person_->isHeadOnly()) {
        animations_->clearHoldAngle();
        walkAngle_ = walkAngle(*motion);
        const double turn = std::remainder(walkAngle_ - getAngle(), 2 * std::numbers::pi);
        if (std::abs(turn) > 0.001) {
            if (animations_->isSitting()) animations_->clearIdle("sit");
            person_->rotateTo(walkAngle_, kTurnRate);
            // Who walks already turns on the way.
            fDelayMotion_ = !fWasMoving;
            if (fDelayMotion_) {
                turnDelay_->reset();
                turnDelay_->setDelay(1000 * std::abs(turn) / kTurnRate);
                turnDelay_->start();
            }
        }
    }
    if (!fWasMoving) walkStart_ = motion->getStart();
    if (!fDelayMotion_) playMotion();
    if (fMe_ && room_) room_->scroll(destination);
    if (fWasMoving) return;
    WorldEvent event(WorldEvent::WALK_START, userid_);
    event.setStartStop(walkStart_, !steps_.empty()         ? steps_.back().destination
                                   : !motionQueue_.empty() ? motionQueue_.back()->getDestination()
                                                           : destination);
    raise(std::move(event));
}

void WorldPerson::playMotion() {
    fMoving_ = true;
    const Position from = motion_->getStart(), to = motion_->getDestination();
    if (std::abs(to.a - from.a) < 1 && std::abs(to.b - from.b) < 1) {
        animations_->setLastRequestedAngle(std::nullopt);
    } else {
        animations_->startWalk(unsigned(std::max(motion_->getSpeed(), 1)));
    }
}

void WorldPerson::onDelayedStart() {
    fDelayMotion_ = false;
    if (!motion_) return;
    motion_->updateStartTime();
    playMotion();
    if (std::abs(std::remainder(walkAngle_ - getAngle(), 2 * std::numbers::pi)) > 0.001) {
        person_->rotateTo(walkAngle_, 4 * kTurnRate);
    }
}

// --- and ends ---

void WorldPerson::stopMotion() {
    if (fMoving_ && motionQueue_.empty() && steps_.empty()) {
        stopTick_->reset();
        stopTick_->start();
    }
    motion_ = nullptr;
    fDelayMotion_ = false;
    turnDelay_->reset();
}

void WorldPerson::dropMotions() {
    motionQueue_.clear();
    steps_.clear();
    motion_ = nullptr;
    fDelayMotion_ = false;
    turnDelay_->reset();
    stopTick_->reset();
}

void WorldPerson::arriveHere() {
    if (fMoving_) return;
    walkStart_ = getPosition();
    fMoving_ = true;
    stopTick_->reset();
    stopTick_->start();
}

void WorldPerson::onStopTick() {
    if (!fMoving_ || motion_ || !motionQueue_.empty() || !steps_.empty()) return;
    const Ref<WorldPerson> keep(this);
    fMoving_ = false;
    sitDownOnMySlot();
    animations_->stopWalk();
    WorldEvent event(WorldEvent::WALK_STOP, userid_);
    event.setStartStop(walkStart_, getPosition());
    raise(std::move(event));
    fCanWalk_ = walkSpeed_ > 0;
    const WalkDone done = std::exchange(walkDone_, nullptr);
    done(userid_);
    if (!fMe_) return;
    broadcastIdleAnimation();
    animations_->setLastRequestedAngle(std::nullopt);
}

// The head is elsewhere once he has sat down or got up.
void WorldPerson::settleBubbles() {
    Delayer::call(350, {this, [this] {
                            chatBubble_->updatePosition();
                            afkBubble_->updatePosition();
                        }});
}

void WorldPerson::sitDownOnMySlot() {
    if (!room_ || person_->isHeadOnly()) return;
    RoomSlots& slots = room_->getSlots();
    for (int slot : slots.getSlotsForUser(userid_, kSeat)) {
        if (!getPosition().isNearTo(slots.getSlotPosition(slot), 2)) continue;
        animations_->setIdle({.name = "sit", .angle = slots.getSlotAngle(slot)}, true);
        settleBubbles();
        return animations_->enable(false);
    }
    animations_->clearIdle("sit");
    animations_->enable(true);
}

bool WorldPerson::stop() {
    if (!motion_ && steps_.empty() && motionQueue_.empty()) return true;
    const auto waits = [](const WalkStep& step) { return bool(step.onDone); };
    if (walkDone_ || std::any_of(steps_.begin(), steps_.end(), waits)) return false;
    fStopping_ = !fMe_;
    motionQueue_.clear();
    steps_.clear();
    stopMotion();
    if (fMe_) requestMove(getPosition(), kStopSpeed);
    return true;
}

void WorldPerson::pause(bool fPause) {
    if (fPause) {
        animations_->enable(false);
        person_->enableItemAnimationAll(false);
        return;
    }
    animations_->enable(!animations_->isSitting());
    person_->enableItemAnimationAll(true);
    const bool fDances = !animations_->getActiveName().empty();  // or plays the guitar
    if (!fMoving_ && !animations_->isSitting() && !fDances) animations_->startIdle();
}

void WorldPerson::freeze(bool fFrozen) {
    pause(fFrozen);
    person_->pauseAnimation(fFrozen);
    fFrozen_ = fFrozen;
}

// --- turning ---

double WorldPerson::getAngle() const { return person_->getCameraAngle(); }
bool WorldPerson::canRotate() const { return animations_->canRotate(); }
void WorldPerson::waveTo(const WorldPerson& other) {
    if (fMoving_) return;
    const Point there = other.getStagePosition();
    faceTowards(there.x, there.y);
    startAnimation(std::string("i/avatars/animation/") + (isFemale() ? "female" : "male") + "/wave");
}

void WorldPerson::rotateTo(double angle, bool fLock, double rate) { animations_->rotateTo(angle, fLock, rate); }
void WorldPerson::faceTowards(double stageX, double stageY) { animations_->faceTowards({stageX, stageY}); }

// The others see which way he looks.
void WorldPerson::onFacingTimer() {
    const double facing = animations_->getHoldAngle().value_or(person_->getViewAngle(getAngle()));
    if (!room_ || fMoving_ || sentFacing_ == facing) return;
    if (requestStartAnimation({.user = userid_, .angle = facing})) sentFacing_ = facing;
}

// --- animations ---

void WorldPerson::addAnimation(const std::string& url, bool fPrependPath, const std::string& name, int level,
                               bool fLoadNow) {
    Animation3D* animation =
        person_->addAnimation(fPrependPath ? Interface::imagePathOffset() + url : url, name, fLoadNow);
    animation->level_ = level;
}

void WorldPerson::addRoomAnimation(const std::string& url, const std::string& name, bool fSequence) {
    const std::string address = Interface::imagePathOffset() + url;
    if (fSequence) {
        person_->addAnimationSequence(address, name);
    } else {
        person_->addAnimation(address, name);
    }
}

bool WorldPerson::startAnimation(const std::string& name, bool fQueue, std::optional<double> angle, bool fLoop,
                                 bool fCommand) {
    if (name == "visible-on" || name == "visible-off") {
        setVisibility(name == "visible-on");
        return true;
    }
    // Movements that nobody has told of before come with their address.
    if (!person_->hasAnimation(name)) {
        if (name.starts_with(Interface::imagePathOffset())) person_->addAnimation(name);
        if (name.starts_with("i/")) person_->addAnimation(Interface::imagePathOffset() + name, name);
    }
    return animations_->start(name, fQueue, angle, fLoop, fCommand);
}

void WorldPerson::playAnimation(const std::string& name) {
    if (startAnimation(name) && fMe_) requestStartAnimation({.user = userid_, .animation = name, .fNoEcho = true});
}

void WorldPerson::startIdleAnimation(std::optional<double> angle, bool) { animations_->startIdleAfterwards(angle); }

void WorldPerson::setIdleAnimation(const std::string& name, std::optional<double> angle, int keep, bool fLoop,
                                   std::optional<double> offset) {
    const bool fNow = !fMoving_ && steps_.empty() && !motion_ && loadState_ == kCharacterLoadComplete;
    // He may hear of his idle movement before he is built. His clothes can bring another one in its place.
    const bool fUsual = name.empty() || name == "static" || name == AnimationManager::kBreathe;
    animations_->setIdle({fUsual && !person_->isHeadOnly() ? "" : name, angle, std::max(keep, 0), fLoop, offset}, fNow);
}

void WorldPerson::setIdleAnimationForAll(const std::string& name, std::optional<double> angle, int keep, bool fLoop,
                                         std::optional<double> offset) {
    setIdleAnimation(name, angle, keep, fLoop, offset);
    if (!fMe_ || keep < 0) return;
    requestStartAnimation(
        {.user = userid_,
         .animation = name,
         .angle = angle,
         .type = "idle" + std::to_string(keep),
         .fLoop = fLoop,
         .offset = offset,
         .fNoEcho = true});
}

void WorldPerson::setWalkAnimation(const std::string& name) { animations_->setWalkAnimation(name); }
void WorldPerson::setSitAnimation(const std::string& name) { animations_->setSitAnimation(name); }
void WorldPerson::setWalkFrameRate(double framesPerSecond) { animations_->setFrameRate(framesPerSecond); }
void WorldPerson::enableAnimation(bool fEnabled) { animations_->enable(fEnabled); }
bool WorldPerson::isAnimationEnabled() const { return animations_->isEnabled(); }
bool WorldPerson::isSitting() const { return animations_->isSitting(); }
std::string WorldPerson::getActiveAnimation() const { return animations_->getActiveName(); }
int WorldPerson::getAnimationLength(const std::string& name) const {
    const Animation3D* animation = person_->getAnimation(name);
    return animation ? int(animation->length()) : -1;
}

void WorldPerson::broadcastIdleAnimation() {
    if (!fMe_ || !room_ || room_->hasSeats()) return;
    const AnimationManager::Idle& idle = animations_->getIdle();
    const double angle = idle.angle.value_or(person_->getViewAngle(getAngle()));
    requestStartAnimation(
        {.user = userid_,
         .animation = idle.name.empty() ? person_->getDefaultPose() : idle.name,
         .angle = angle,
         .type = idle.keep > 0 ? "idle1" : "idle0",
         .fLoop = idle.fLoop,
         .offset = idle.offset,
         .fNoEcho = true});
    sentFacing_ = angle;
}

bool WorldPerson::requestStartAnimation(const WorldMessageHandler::Animation& animation) {
    return handler() && handler()->requestStartAnimation(animation);
}

}  // namespace zantalia
