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
#include "client/core/helpers/Delayer.h"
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

bool WorldPerson::canWalk() const { return m_fCanWalk && !m_levelUp && !m_dig && !m_fFrozen && m_walkSpeed > 0; }

Position WorldPerson::getDestination() const {
    const Ref<Motion>& last = m_motionQueue.empty() ? m_motion : m_motionQueue.back();
    return last ? last->getDestination() : getPosition();
}

bool WorldPerson::walkTo(const Position& destination, unsigned speed, bool fQueue, const WalkDone& onDone) {
    if (speed == 0) speed = RoomCharacterSettings().walkSpeed;
    if (!std::isfinite(destination.m_a + destination.m_b + destination.m_c)) {
        Output::warn("WorldPerson::walkTo() - tried walking to a null destination.", true);
        return false;
    }
    if (destination == getPosition() && m_steps.empty() && !m_motion) {
        onDone(m_userid);
        return true;
    }
    if (!canWalk()) return false;
    if (!fQueue && !onDone) {  // who is waited for finishes his way first
        m_steps.clear();
        stopMotion();
        m_stopTick->reset();
    }
    m_steps.push_back({destination, speed, onDone});
    if (onDone) m_fCanWalk = false;  // until he is there
    if (m_room) {
        for (int slot : m_room->getSlots().getSlotsForUser(m_userid, kSeat)) releaseSlot(slot);
        if (m_animations->isSitting()) settleBubbles();
        m_animations->clearIdle("sit");
    }
    return true;
}

bool WorldPerson::walkMeTo(const Position& position, unsigned speed, const WalkDone& onDone) {
    const bool fByPath = m_room && speed != kInstantSpeed && (position.m_c == 0 || m_room->canMoveTo(position));
    return fByPath ? m_room->movePerson(*this, position, speed, onDone) : walkTo(position, speed, false, onDone);
}

void WorldPerson::requestSlot(int slot) {
    if (!m_fMe || !handler() || handler()->requestSlot(slot)) return;
    if (m_room) m_room->getSlots().setSlotStatus(slot, 0, false);
}

void WorldPerson::releaseSlot(int slot) {
    if (m_fMe && handler()) handler()->releaseSlot(slot);
    if (m_room) m_room->getSlots().setSlotStatus(slot, 0, false);
}

void WorldPerson::pathBlocked() { raise(WorldEvent(WorldEvent::PATH_BLOCKED, m_userid)); }

void WorldPerson::setWalkSpeed(unsigned speed) {
    if (speed == m_walkSpeed) return;
    m_walkSpeed = speed;
    if (m_motion) m_motion->changeSpeed(speed);
    for (const auto& motion : m_motionQueue) motion->changeSpeed(speed);
    for (WalkStep& step : m_steps) step.speed = speed;
    m_fCanWalk = speed > 0;
}

// --- on each frame ---

void WorldPerson::onFrame() {
    lookAfterLabel();
    const Ref<Motion> last = m_motion;
    if (last) moveOn();
    if (!m_motion) startNextMotion(last ? Clock::now() - last->getEndTime() : 0);
    if (!isUnderWay()) return placeUIContainer();  // the room may scroll
    if (last && last != m_motion) place(m_motion->getPosition(Clock::now()));
    Loop::get().glide({this, &WorldPerson::glide});
}

// With all that goes with him.
void WorldPerson::place(const Position& position) {
    m_image->setPosition(position);
    placeContainer();
    m_chatBubble->update();
    m_afkBubble->update();
}

// Between two ticks. Where one leg ends he goes on to the next, which begins on the tick.
void WorldPerson::glide() {
    if (!isUnderWay()) return;
    const double now = Clock::now();
    Position position = m_motion->getPosition(now);
    if (m_motion->isMoveComplete() && !m_motionQueue.empty()) {
        position = m_motionQueue.front()->getPosition(now);
    } else if (m_motion->isMoveComplete() && !m_steps.empty()) {
        Motion next(&position, &m_steps.front().destination, std::int32_t(m_steps.front().speed));
        next.updateStartTime(m_motion->getEndTime() - now);
        position = next.getPosition(now);
    }
    place(position);
}

void WorldPerson::moveOn() {
    if (!isUnderWay()) {
        m_chatBubble->update();
        return m_afkBubble->update();
    }
    const Position position = m_motion->getPosition(Clock::now());
    const bool fThere = m_motion->isMoveComplete();
    place(position);
    if (fThere) stopMotion();
    const bool fFar = !m_fSoundPosition || std::abs(position.m_a - m_lastSoundPosition.m_a) > kSoundDistance;
    if (!m_fMe || !m_room || (!fThere && !fFar)) return;
    m_room->updateSounds(position);
    m_lastSoundPosition = position;
    m_fSoundPosition = true;
}

// He was where the last leg ends so many milliseconds ago, and doesn't stop there.
void WorldPerson::startNextMotion(double late) {
    if (!m_motionQueue.empty()) {
        const Ref<Motion> next = m_motionQueue.front();
        m_motionQueue.pop_front();
        startMotion(next);
    } else if (!m_steps.empty()) {
        const WalkStep step = m_steps.front();
        m_steps.pop_front();
        m_walkDone = step.onDone;
        requestMove(step.destination, step.speed);
        if (isUnderWay()) m_motion->updateStartTime(-std::clamp(late, 0.0, kLongestTick));
    }
}

void WorldPerson::requestMove(const Position& destination, unsigned speed) {
    const Position from = getPosition();
    auto motion = make<Motion>(&from, &destination, std::int32_t(speed));
    if (m_fMe && handler()) {
        handler()->sendMoveRequest(motion->getDestX(), motion->getDestY(), motion->getDestZ(), speed);
    }
    if (!m_fReal || !m_motion) startMotion(motion);
}

void WorldPerson::tellWhereHeIs() {
    if (!handler()) return;
    if (!m_motion) return handler()->sendLastPosition();
    const Position at = getPosition();
    handler()->sendPosition(int(at.m_a), int(at.m_b), int(at.m_c));
    handler()->sendMoveRequest(
        m_motion->getDestX(), m_motion->getDestY(), m_motion->getDestZ(), unsigned(m_motion->getSpeed()));
}

// --- what the server says of others ---

void WorldPerson::readMotionFromMessage(const MoveNews& move) {
    // He has been put somewhere meanwhile, and his own program says only where he stopped for it.
    if (std::exchange(m_fStopping, false) && move.to.speed == kStopSpeed) return;
    m_afkBubble->setAFK(false);
    auto motion = make<Motion>();
    motion->readFromMessage(move, Clock::now());
    if (!m_room || m_room->hasSeats() || m_fMe) return;
    if (!m_motion) return startMotion(motion);
    if (motion->getDestination() == m_motion->getDestination()) return;
    (m_motionQueue.empty() ? m_motion : m_motionQueue.back())->adjustDestinationFromMessage(move);
    m_motionQueue.push_back(motion);
}

// --- a motion begins ---

// On the screen, unless he goes up or down. 0 comes towards the viewer.
double WorldPerson::walkAngle(const Motion& motion) const {
    const Position from = motion.getStart(), to = motion.getDestination();
    double across = to.m_a - from.m_a, down = from.m_b - to.m_b;
    if (from.m_c == to.m_c) {
        const WorldCamera& camera = *WorldCamera::getCam();
        const Point start = camera.getScreenCoords(from), end = camera.getScreenCoords(to);
        across = end.x - start.x;
        down = end.y - start.y;
    }
    constexpr double degree = std::numbers::pi / 180;
    double angle = std::atan2(across, down);
    if (m_animations->walksSideways()) {
        return PersonPartView::getAngleForView(angle >= 0 ? PersonPartView::kViewRight : PersonPartView::kViewLeft);
    }
    if (std::abs(angle) <= 35 * degree) {
        angle = 0;
    } else if (std::abs(angle) < 70 * degree) {
        angle = (angle < 0 ? 325 : 35) * degree;
    } else if (std::abs(angle) > 112.5 * degree) {
        angle = std::numbers::pi;
    }
    return m_person->getViewAngle(angle);
}

void WorldPerson::startMotion(const Ref<Motion>& motion) {
    if (m_userid == 0) return Output::debug("a motion of nobody");
    if (!m_fMe && !isLoaded() && Plat::current().fSupportsComplexAnimations()) {
        m_walkFromPicture = nullptr;
        if (m_image->isShowingPlaceholder() && motion->getDuration() > 0) {
            m_person->setPosition(motion->getDestination());
        } else {
            setPosition(motion->getDestination());
        }
        return;
    }
    const Position from = getPosition();
    motion->setStartX(from.m_a);
    motion->setStartY(from.m_b);
    motion->setStartZ(from.m_c);
    const Position destination = motion->getDestination();
    if (m_room && m_fMe && (!m_motion || destination != m_motion->getDestination())) {
        m_room->startCharacterDestinationAction(destination);
    }
    m_motion = motion;
    if (motion->getDuration() == 0) {
        m_fMoving = true;
        if (m_fMe && m_room) m_room->scroll(destination);
        return;
    }
    const bool fWasMoving = m_fMoving;
    m_stopTick->reset();
    if (!m_person->isHeadOnly()) {
        m_animations->clearHoldAngle();
        m_walkAngle = walkAngle(*motion);
        const double turn = std::remainder(m_walkAngle - getAngle(), 2 * std::numbers::pi);
        if (std::abs(turn) > 0.001) {
            if (m_animations->isSitting()) m_animations->clearIdle("sit");
            m_person->rotateTo(m_walkAngle, kTurnRate);
            // Who walks already turns on the way.
            m_fDelayMotion = !fWasMoving;
            if (m_fDelayMotion) {
                m_turnDelay->reset();
                m_turnDelay->setDelay(1000 * std::abs(turn) / kTurnRate);
                m_turnDelay->start();
            }
        }
    }
    if (!fWasMoving) m_walkStart = motion->getStart();
    if (!m_fDelayMotion) playMotion();
    if (m_fMe && m_room) m_room->scroll(destination);
    if (fWasMoving) return;
    WorldEvent event(WorldEvent::WALK_START, m_userid);
    event.setStartStop(m_walkStart, !m_steps.empty()         ? m_steps.back().destination
                                    : !m_motionQueue.empty() ? m_motionQueue.back()->getDestination()
                                                             : destination);
    raise(std::move(event));
}

void WorldPerson::playMotion() {
    m_fMoving = true;
    const Position from = m_motion->getStart(), to = m_motion->getDestination();
    if (std::abs(to.m_a - from.m_a) < 1 && std::abs(to.m_b - from.m_b) < 1) {
        m_animations->setLastRequestedAngle(std::nullopt);
    } else {
        m_animations->startWalk(unsigned(std::max(m_motion->getSpeed(), 1)));
    }
}

void WorldPerson::onDelayedStart() {
    m_fDelayMotion = false;
    if (!m_motion) return;
    m_motion->updateStartTime();
    playMotion();
    if (std::abs(std::remainder(m_walkAngle - getAngle(), 2 * std::numbers::pi)) > 0.001) {
        m_person->rotateTo(m_walkAngle, 4 * kTurnRate);
    }
}

// --- and ends ---

void WorldPerson::stopMotion() {
    if (m_fMoving && m_motionQueue.empty() && m_steps.empty()) {
        m_stopTick->reset();
        m_stopTick->start();
    }
    m_motion = nullptr;
    m_fDelayMotion = false;
    m_turnDelay->reset();
}

void WorldPerson::dropMotions() {
    m_motionQueue.clear();
    m_steps.clear();
    m_motion = nullptr;
    m_fDelayMotion = false;
    m_turnDelay->reset();
    m_stopTick->reset();
}

void WorldPerson::arriveHere() {
    if (m_fMoving) return;
    m_walkStart = getPosition();
    m_fMoving = true;
    m_stopTick->reset();
    m_stopTick->start();
}

void WorldPerson::onStopTick() {
    if (!m_fMoving || m_motion || !m_motionQueue.empty() || !m_steps.empty()) return;
    const Ref<WorldPerson> keep(this);
    m_fMoving = false;
    sitDownOnMySlot();
    m_animations->stopWalk();
    WorldEvent event(WorldEvent::WALK_STOP, m_userid);
    event.setStartStop(m_walkStart, getPosition());
    raise(std::move(event));
    m_fCanWalk = m_walkSpeed > 0;
    const WalkDone done = std::exchange(m_walkDone, nullptr);
    done(m_userid);
    if (!m_fMe) return;
    broadcastIdleAnimation();
    m_animations->setLastRequestedAngle(std::nullopt);
}

// The head is elsewhere once he has sat down or got up.
void WorldPerson::settleBubbles() {
    Delayer::call(350, {this, [this] {
                            m_chatBubble->updatePosition();
                            m_afkBubble->updatePosition();
                        }});
}

void WorldPerson::sitDownOnMySlot() {
    if (!m_room || m_person->isHeadOnly()) return;
    RoomSlots& slots = m_room->getSlots();
    for (int slot : slots.getSlotsForUser(m_userid, kSeat)) {
        if (!getPosition().isNearTo(slots.getSlotPosition(slot), 2)) continue;
        m_animations->setIdle({.name = "sit", .angle = slots.getSlotAngle(slot)}, true);
        settleBubbles();
        return m_animations->enable(false);
    }
    m_animations->clearIdle("sit");
    m_animations->enable(true);
}

bool WorldPerson::stop() {
    if (!m_motion && m_steps.empty() && m_motionQueue.empty()) return true;
    const auto waits = [](const WalkStep& step) { return bool(step.onDone); };
    if (m_walkDone || std::any_of(m_steps.begin(), m_steps.end(), waits)) return false;
    m_fStopping = !m_fMe;
    m_motionQueue.clear();
    m_steps.clear();
    stopMotion();
    if (m_fMe) requestMove(getPosition(), kStopSpeed);
    return true;
}

void WorldPerson::pause(bool fPause) {
    if (fPause) {
        m_animations->enable(false);
        m_person->enableItemAnimationAll(false);
        return;
    }
    m_animations->enable(!m_animations->isSitting());
    m_person->enableItemAnimationAll(true);
    const bool fDances = !m_animations->getActiveName().empty();  // or plays the guitar
    if (!m_fMoving && !m_animations->isSitting() && !fDances) m_animations->startIdle();
}

void WorldPerson::freeze(bool fFrozen) {
    pause(fFrozen);
    m_person->pauseAnimation(fFrozen);
    m_fFrozen = fFrozen;
}

// --- turning ---

double WorldPerson::getAngle() const { return m_person->getCameraAngle(); }
bool WorldPerson::canRotate() const { return m_animations->canRotate(); }
void WorldPerson::waveTo(const WorldPerson& other) {
    if (m_fMoving) return;
    const Point there = other.getStagePosition();
    faceTowards(there.x, there.y);
    startAnimation(std::string("i/avatars/animation/") + (isFemale() ? "female" : "male") + "/wave");
}

void WorldPerson::rotateTo(double angle, bool fLock, double rate) { m_animations->rotateTo(angle, fLock, rate); }
void WorldPerson::faceTowards(double stageX, double stageY) { m_animations->faceTowards({stageX, stageY}); }

// The others see which way he looks.
void WorldPerson::onFacingTimer() {
    const double facing = m_animations->getHoldAngle().value_or(m_person->getViewAngle(getAngle()));
    if (!m_room || m_fMoving || m_sentFacing == facing) return;
    if (requestStartAnimation({.user = m_userid, .angle = facing})) m_sentFacing = facing;
}

// --- animations ---

void WorldPerson::addAnimation(const std::string& url, bool fPrependPath, const std::string& name, int level,
                               bool fLoadNow) {
    Animation3D* animation =
        m_person->addAnimation(fPrependPath ? Interface::imagePathOffset() + url : url, name, fLoadNow);
    animation->m_level = level;
}

void WorldPerson::addRoomAnimation(const std::string& url, const std::string& name, bool fSequence) {
    const std::string address = Interface::imagePathOffset() + url;
    if (fSequence) {
        m_person->addAnimationSequence(address, name);
    } else {
        m_person->addAnimation(address, name);
    }
}

bool WorldPerson::startAnimation(const std::string& name, bool fQueue, std::optional<double> angle, bool fLoop,
                                 bool fCommand) {
    if (name == "visible-on" || name == "visible-off") {
        setVisibility(name == "visible-on");
        return true;
    }
    // Movements that nobody has told of before come with their address.
    if (!m_person->hasAnimation(name)) {
        if (name.starts_with(Interface::imagePathOffset())) m_person->addAnimation(name);
        if (name.starts_with("i/")) m_person->addAnimation(Interface::imagePathOffset() + name, name);
    }
    return m_animations->start(name, fQueue, angle, fLoop, fCommand);
}

void WorldPerson::startIdleAnimation(std::optional<double> angle, bool) { m_animations->startIdleAfterwards(angle); }

void WorldPerson::setIdleAnimation(const std::string& name, std::optional<double> angle, int keep, bool fLoop,
                                   std::optional<double> offset) {
    const bool fNow = !m_fMoving && m_steps.empty() && !m_motion && m_loadState == kCharacterLoadComplete;
    // He may hear of it before he is built. What he wears can have another one in its place.
    const bool fUsual = name.empty() || name == "static" || name == AnimationManager::kBreathe;
    m_animations->setIdle(
        {fUsual && !m_person->isHeadOnly() ? "" : name, angle, std::max(keep, 0), fLoop, offset}, fNow);
}

void WorldPerson::setIdleAnimationForAll(const std::string& name, std::optional<double> angle, int keep, bool fLoop,
                                         std::optional<double> offset) {
    setIdleAnimation(name, angle, keep, fLoop, offset);
    if (!m_fMe || keep < 0) return;
    requestStartAnimation(
        {.user = m_userid,
         .animation = name,
         .angle = angle,
         .type = "idle" + std::to_string(keep),
         .fLoop = fLoop,
         .offset = offset,
         .fNoEcho = true});
}

void WorldPerson::setWalkAnimation(const std::string& name) { m_animations->setWalkAnimation(name); }
void WorldPerson::setSitAnimation(const std::string& name) { m_animations->setSitAnimation(name); }
void WorldPerson::setWalkFrameRate(double framesPerSecond) { m_animations->setFrameRate(framesPerSecond); }
void WorldPerson::enableAnimation(bool fEnabled) { m_animations->enable(fEnabled); }
bool WorldPerson::isAnimationEnabled() const { return m_animations->isEnabled(); }
bool WorldPerson::isSitting() const { return m_animations->isSitting(); }
std::string WorldPerson::getActiveAnimation() const { return m_animations->getActiveName(); }
int WorldPerson::getAnimationLength(const std::string& name) const {
    const Animation3D* animation = m_person->getAnimation(name);
    return animation ? int(animation->length()) : -1;
}

void WorldPerson::broadcastIdleAnimation() {
    if (!m_fMe || !m_room || m_room->hasSeats()) return;
    const AnimationManager::Idle& idle = m_animations->getIdle();
    const double angle = idle.angle.value_or(m_person->getViewAngle(getAngle()));
    requestStartAnimation(
        {.user = m_userid,
         .animation = idle.name.empty() ? m_person->getDefaultPose() : idle.name,
         .angle = angle,
         .type = idle.keep > 0 ? "idle1" : "idle0",
         .fLoop = idle.fLoop,
         .offset = idle.offset,
         .fNoEcho = true});
    m_sentFacing = angle;
}

bool WorldPerson::requestStartAnimation(const WorldMessageHandler::Animation& animation) {
    return handler() && handler()->requestStartAnimation(animation);
}

}  // namespace zantalia
