/*
 * Flies one thrown thing through the room and settles what becomes of it. The constructor fixes
 * start, goal and arc; start puts it into the room, and from then on tick drives it. In flight
 * each tick tests the stretch since the last one for a person or a wall, while glide only smooths
 * the picture in between. Landing sets hitAt_, which ends the flight; after a short rest the thing
 * either vanishes or falls to the floor and passes to the manager.
 */
#include "client/rooms/ThrowableItem.h"

#include <cmath>

#include "client/assets/ArtLibrary.h"
#include "client/core/audio/Ksound.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomGridComplex.h"
#include "runtime/Clip.h"
#include "runtime/Clock.h"
#include "runtime/Loop.h"

namespace zantalia {

using namespace runtime;

static constexpr double kFlightTime = 600;
static constexpr double kHitTime = 400;
static constexpr double kHandHeight = 330;  // people are 560 high
static constexpr double kNearer = 15;       // than whom it hits, to be seen on him
static constexpr double kGravity = 3100;    // a second, each second
static constexpr double kLowestArc = 60, kHighestArc = 420;

static Ref<DisplayObject> makeThrownArt(const ThrowAnimation& animation, const std::string& url) {
    // What has no way of flying of its own may still have a picture: its name ends the address.
    const std::string own = "Throw_" + url.substr(url.rfind('/') + 1);
    // Only an animation with an empty key looks for art of its own, and takes it only if the
    // library has it: an address ending in "/pie" gives "Throw_pie".
    return ArtLibrary::create(*animation.key == 0 && ArtLibrary::has(own) ? own : animation.art);
}

// Only the thrower's id is kept, as he may leave during the flight. The art is chosen from url_,
// so url_ has to be declared before art_ in the class.
ThrowableItem::ThrowableItem(const ThrowAnimation& animation, RoomPerson& thrower, Point dest, std::string url,
                             ThrowManager& manager, double scale, Complete onComplete, bool fReturned)
    : RoomObject3D({}, scale),
      animation_(animation),
      manager_(&manager),
      throwerID_(thrower.getUserID()),
      url_(std::move(url)),
      complete_(std::move(onComplete)),
      fReturned_(fReturned),
      art_(makeThrownArt(animation, url_)),
      thrownAt_(Clock::now()) {
    setName("thrown");
    setTouchable(false);
    show("fly");
    auto drawn = make<Sprite>();
    drawn->addChild(art_)->setScale(kRoomUnit);
    add(drawn);
    const Position hand = thrower.getPosition();
    from_ = {hand.a, hand.b - kNearer, hand.c + kHandHeight};
    // The first collision test starts at the hand.
    tested_ = from_;
    to_ = destination(dest);
    const double distance = std::hypot(to_.a - from_.a, to_.b - from_.b);
    // A quarter of the way, within limits: 800 gives an arc of 200, while 100 would give 25 and is
    // raised to 60.
    if (animation_.flight != ThrowAnimation::kShot) arc_ = std::clamp(distance * 0.25, kLowestArc, kHighestArc);
    duration_ = kFlightTime;
}

// On what is seen there: a target, a person, the floor, else the back wall.
Position ThrowableItem::destination(Point dest) {
    Room& room = *manager_->getRoom();
    const Point at = SpriteStage2d::mapCoordToLocal(&room, dest);
    RoomObject* target = manager_->getTarget(dest);
    RoomPerson* person = target ? nullptr : manager_->getTargetPerson(dest);
    if (target && manager_->opens(url_, *target)) opened_ = target;
    if (target || person) {
        fHitSomebody_ = true;
        const double depth = target ? target->getDepth() : person->getDepth();
        // A little nearer than what is aimed at, so that the thing is drawn before it.
        return room.screen2Dto3D(int(at.x), int(at.y), int(depth - kNearer));
    }
    const Position ground = room.screenToWorld(int(at.x), int(at.y), manager_->getFloorHeight());
    const int back = manager_->getBackDepth();
    // A floor point beyond the back wall is not used. With a wall at 900, a b of 1000 lands on the
    // wall instead; a depth of 0 or less means no such limit.
    const bool fFloor = ground.b > 0 && (back <= 0 || ground.b < back);
    return fFloor ? ground : room.screen2Dto3D(int(at.x), int(at.y), back);
}

void ThrowableItem::start() {
    Ksound::mk("i/audio/world/throw.mp3")->play(this);
    manager_->getRoom()->addItem(this, from_);
    setTicking(true);
}

RoomPerson* ThrowableItem::getThrower() const {
    for (RoomPerson* person : manager_->getPeopleInRoom()) {
        if (person->getUserID() == throwerID_) return person;
    }
    return nullptr;
}

Position ThrowableItem::onTheWay(double part) const {
    // The sway fades to nothing at the end, so the thing still arrives exactly at its goal.
    const double sway = animation_.flight == ThrowAnimation::kFlutter ? 60 * std::sin(part * 9) * (1 - part) : 0;
    // The last term is 0 at both ends and the full arc half way: 4 * 0.5 * 0.5 is 1.
    return {std::lerp(from_.a, to_.a, part) + sway, std::lerp(from_.b, to_.b, part),
            std::lerp(from_.c, to_.c, part) + arc_ * 4 * part * (1 - part)};
}

void ThrowableItem::tick() {
    // The room may go away during a flight, and the thing then ends without staying.
    if (!manager_ || !manager_->getRoom() || !stage()) return end(false);
    const double now = Clock::now();
    if (hitAt_ == 0) {
        // Held at 1, so that a late tick still lands at the goal and not beyond it.
        fly(std::min(1.0, (now - thrownAt_) / duration_));
        if (hitAt_ == 0) Loop::get().glide({this, &ThrowableItem::glide});
        return;
    }
    if (now < hitAt_ + kHitTime) return;
    // What bursts on somebody is gone; everything else drops and lies there.
    if (fHitSomebody_ && animation_.landing != ThrowAnimation::kBounce) return end(false);
    fall((now - hitAt_ - kHitTime) / 1000);
}

void ThrowableItem::show(const char* frame) {
    if (auto* clip = dynamic_cast<Clip*>(art_.get())) clip->gotoAndStop(frame);
}

void ThrowableItem::turn(double part) { art_->setRotation(360 * animation_.turns * part * (to_.a < from_.a ? -1 : 1)); }

// Between two ticks. What it hits is found out on the next one.
void ThrowableItem::glide() {
    const double part = (Clock::now() - thrownAt_) / duration_;
    // Landing is left to fly. tested_ stays untouched here, or the next tick would miss part of
    // the way.
    if (hitAt_ != 0 || part >= 1 || !stage()) return;
    turn(part);
    setPosition(onTheWay(part));
}

void ThrowableItem::fly(double part) {
    const Position now = onTheWay(part), before = std::exchange(tested_, now);
    turn(part);
    // A person on the way comes before a wall, and the thrower himself is left out.
    if (RoomPerson* person = manager_->getCharacterCollision(before, now, getThrower())) {
        fHitSomebody_ = true;
        land(now);
        return hit(person);
    }
    if (const auto wall = manager_->getVerticalCollision(before, now); wall && part < 1) return land(*wall);
    if (part < 1) return setPosition(now);
    land(to_);
    if (const Ref<RoomObject> opened = opened_.lock()) {
        // end takes the thing out of the room, which may drop the last reference while this method
        // still needs it.
        const Ref<ThrowableItem> keep(this);
        end(false);
        return manager_->onOpened(*opened, getThrower());
    }
    // The person aimed at may have moved meanwhile, so whoever is there now is hit. Over a target
    // this can be nobody, which hit accepts.
    if (fHitSomebody_) hit(manager_->getTargetPerson(SpriteStage2d::mapCoordToGlobal(this, {})));
}

void ThrowableItem::land(const Position& at) {
    setPosition(at);
    hitAt_ = Clock::now();
    art_->setRotation(0);
    // fall starts from to_, which must therefore be where it really stopped.
    to_ = at;
    const bool fOnFloor = at.c <= manager_->getFloorHeight() + 1;
    show(fOnFloor || animation_.landing != ThrowAnimation::kBounce ? "land" : "fly");
    if (animation_.landing == ThrowAnimation::kSplat) Ksound::mk("i/audio/world/splat.mp3")->play(this);
    if (animation_.landing == ThrowAnimation::kSplash) Ksound::mk("i/audio/world/splash.mp3")->play(this);
    // Taken out before the call, so that end, which comes later, does not report the same flight
    // twice.
    std::exchange(complete_, nullptr)();
}

void ThrowableItem::hit(RoomPerson* person) {
    if (!person) return;
    RoomPerson* thrower = getThrower();
    if (!thrower || thrower == person) return;
    manager_->onHit(*person, *thrower);
    // What was returned is not returned once more.
    if (animation_.fReturns && !fReturned_) manager_->returnThrow(*person, *this, 1, {});
}

void ThrowableItem::fall(double seconds) {
    // Reckoned from the start of the fall each time, so the rate of ticks does not matter. From
    // 330 above a floor at 0 it is at 82 after 0.4 seconds, and on the floor before 0.5.
    const double floor = manager_->getFloorHeight(), height = to_.c - kGravity * seconds * seconds / 2;
    setPosition(Position(to_.a, to_.b, std::max(height, floor)));
    if (height > floor) return;
    show("land");
    end(true);
}

void ThrowableItem::end(bool fStays) {
    Ref<ThrowableItem> keep(this);
    setTicking(false);
    // Still set only if the thing ended without landing, so whoever waits hears of that too.
    std::exchange(complete_, nullptr)();
    if (fStays && manager_) {
        manager_->addItemToRoom(this, getPosition());
    } else {
        removeSelf();
    }
}

void ThrowableItem::removeSelf() {
    // Held until the end, since leaving the parent may release the last reference.
    Ref<ThrowableItem> keep(this);
    setTicking(false);
    destroy();
    removeFromParent();
}

}  // namespace zantalia
