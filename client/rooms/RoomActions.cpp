#include "client/rooms/RoomActions.h"

#include <algorithm>
#include <cmath>

#include "client/core/web/SystemLink.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomPerson.h"
#include "client/rooms/RoomWorld.h"
#include "client/world/RoomActionEvent.h"
#include "client/world/RoomObject.h"
#include "runtime/Clock.h"

namespace zantalia {

using runtime::Clock;
using runtime::DisplayObject;
using runtime::make;
using runtime::Point;
using runtime::Xml;

static constexpr double kNear = 2;
// A walk that only turns a corner there is gone again by then.
static constexpr double kStays = 100;

static double& serverClockShift() {
    static double shift = 0;
    return shift;
}

void RoomActions::setServerTime(double milliseconds) { serverClockShift() = milliseconds - Clock::now(); }
double RoomActions::serverTime() { return Clock::now() + serverClockShift(); }

RoomActions::RoomActions(Room& room, const std::vector<Xml>& sections) : room_(&room), timedUntil_(serverTime()) {
    for (const Xml& section : sections) {
        for (const Xml& element : section.children("Action")) {
            auto action = make<RoomActionDefinition>(element);
            setAction(action);
            RoomObject* object = action->object.empty() ? nullptr : room.getItemByName(action->object);
            if (!object) continue;
            object->addAction(action);
            if (action->subTarget.empty()) object->setMouseChildren(false);
        }
    }
}

void RoomActions::setAction(const Action& action) { actions_[action->name] = action; }
void RoomActions::deleteAction(const std::string& name) { actions_.erase(name); }

static constexpr const char* kPointerTriggers[] = {"click", "mouseOut", "mouseOver", "mouseMove"};

void RoomActions::addActionsOf(const RoomObject& object) {
    for (const char* trigger : kPointerTriggers) {
        for (const Action& action : object.getActions(trigger)) setAction(action);
    }
}
void RoomActions::removeActionsOf(const RoomObject& object) {
    for (const char* trigger : kPointerTriggers) {
        for (const Action& action : object.getActions(trigger)) deleteAction(action->name);
    }
}

bool RoomActions::cancelAction() {
    if (current_ && !current_->fCancel) return false;
    current_ = nullptr;
    return true;
}

bool RoomActions::startAction(const std::string& name, bool fCancelCurrent) {
    auto found = actions_.find(name);
    if (found == actions_.end() || (current_ && !fCancelCurrent)) return false;
    return start(found->second);
}

// Whether the pointer is on the part of the thing that the action is about.
static bool isOnPart(const DisplayObject* target, const RoomObject& object, const std::string& part) {
    if (part.empty()) return true;
    for (; target && target != &object; target = target->parent()) {
        if (target->name() == part) return true;
    }
    return false;
}

bool RoomActions::trigger(const std::string& event, const DisplayObject* target, Point at) {
    for (const DisplayObject* dob = target; dob && dob != room_; dob = dob->parent()) {
        auto* object = dynamic_cast<const RoomObject*>(dob);
        if (!object || object->getActions(event).empty()) continue;
        bool fTaken = false;
        for (const Action& action : std::vector(object->getActions(event))) {
            if (!isOnPart(target, *object, action->subTarget)) continue;
            fTaken = true;
            if (action != current_) start(action, at);
        }
        return fTaken;
    }
    return false;
}

bool RoomActions::start(const Action& action, std::optional<Point> tap) {
    // What lights up below the pointer leaves him on his way.
    const bool fBeside = !action->position && action->trigger != "click";
    if (!room_ || (!fBeside && !cancelAction())) return false;
    if (!fBeside) tap_ = tap;
    if (!action->position || action->trigger == "destination") {
        perform(action);
        return true;
    }
    RoomPerson* me = room_->getWorld()->getMe();
    if (!me) return false;
    const double height = me->getPosition().c;
    if (action->ride && std::abs(height - action->ride->c) < std::abs(height - action->position->c)) {
        return room_->movePerson(*me, *action->position);  // on the floor where the ride ends: he comes from there
    }
    current_ = action;
    goal_ = tap ? *action->position : room_->getWorld()->freePlace(*action->position);  // two may ride there
    arrivedAt_ = 0;
    // It is the frame that sees the player arrive: a call at the walk's end would bind the player to the way.
    if (!room_->movePerson(*me, goal_)) current_ = nullptr;
    return bool(current_);
}

void RoomActions::perform(const Action& action) {
    Ref<RoomActions> keep(this);
    Ref<Room> room(room_);
    RoomWorld& world = *room->getWorld();
    RoomPerson* me = world.getMe();
    if (!action->slots.empty()) takeSlot(*action);
    if (!action->animation.empty() && me) me->playAnimation(action->animation);
    if (RoomObject* object = action->play.empty() ? nullptr : room->getItemByName(action->play)) {
        object->playAnimation();
    }
    if (!action->sound.empty()) room->playSound(action->sound);
    room->dispatchEvent(RoomActionEvent(RoomActionEvent::ACTION, action->getTarget()));
    if (!action->link.empty()) SystemLink::navigateTo(action->link);
    if (!action->place.empty() && room_) world.gotoPlace(action->place);
    if (!action->then.empty() || action->ride) ride(action);
}

void RoomActions::ride(const Action& action) {
    const auto arrive = [this, then = action->then] {
        if (room_) startAction(then, true);
    };
    RoomPerson* me = room_ && action->ride ? room_->getWorld()->getMe() : nullptr;
    if (!me) return arrive();
    const Position from = me->getPosition(), to = room_->getWorld()->freePlace(*action->ride);
    const double distance = std::hypot(to.a - from.a, to.b - from.b, to.c - from.c);
    // The speed of people: they need 10,000 / speed milliseconds for a length of 1.
    const double speed = action->duration > 0 ? 10000 * distance / action->duration : me->getWalkSpeed();
    const auto speedSent = unsigned(std::clamp(speed, 1.0, double(kInstantSpeed)));
    if (!me->walkTo(to, speedSent, false, {this, arrive})) arrive();
}

void RoomActions::takeSlot(const RoomActionDefinition& action) {
    RoomPerson* me = room_->getWorld()->getMe();
    if (!me) return;
    RoomSlots& slots = room_->getSlots();
    int best = -1;
    double bestDistance = INFINITY;
    for (int slot : action.slots) {
        if (slots.isSlotTaken(slot) && slots.getUserForSlot(slot) == me->getUserID()) return;  // sits there
        if (slots.isSlotTaken(slot)) continue;
        const double distance = tap_ ? (room_->worldToScreen(slots.getSlotPosition(slot)) - *tap_).length() : 0;
        if (distance >= bestDistance) continue;
        best = slot;
        bestDistance = distance;
    }
    if (best >= 0) me->requestSlot(best);
}

void RoomActions::startCharacterDestinationAction(const Position& destination) {
    if (current_ && current_->trigger == "destination") current_ = nullptr;
    if (current_) return;
    for (const auto& [name, action] : actions_) {
        if (action->trigger != "destination" || !action->contains(destination)) continue;
        current_ = action;
        goal_ = destination;
        arrivedAt_ = 0;
        tap_.reset();
        return;
    }
}

void RoomActions::slotChanged(int slot) {
    const int holder = room_ ? room_->getSlots().getUserForSlot(slot) : 0;
    // Whoever sat there before the connection was lost only goes on sitting.
    if (std::exchange(holders_[slot], holder) == holder || !holder) return;
    const bool fMine = holder == room_->getWorld()->getUserID();
    for (const auto& [name, action] : std::map(actions_)) {
        const auto& slots = action->slots;
        if (action->trigger != "slot" || std::find(slots.begin(), slots.end(), slot) == slots.end()) continue;
        auto reaction = make<RoomActionDefinition>(*action);
        reaction->slots.clear();  // it is taken already
        if (!fMine) {
            // All see and hear it, but one of them sits there.
            reaction->animation = reaction->link = reaction->place = reaction->then = {};
            reaction->ride.reset();
        }
        perform(reaction);
        if (!room_) return;
    }
}

void RoomActions::update() {
    if (!room_) return;
    runTimed();
    RoomPerson* me = current_ && room_ ? room_->getWorld()->getMe() : nullptr;
    if (!me || !me->getPosition().isNearTo(goal_, kNear)) {
        arrivedAt_ = 0;
        return;
    }
    if (arrivedAt_ == 0) arrivedAt_ = Clock::now();
    if (current_->trigger == "destination" && Clock::now() < arrivedAt_ + kStays) return;
    const Action action = std::exchange(current_, nullptr);
    perform(action);
}

void RoomActions::runTimed() {
    const double from = std::exchange(timedUntil_, serverTime());
    for (const auto& [name, action] : std::map(actions_)) {
        if (action->trigger != "time" || action->period <= 0) continue;
        if (std::floor(from / action->period) == std::floor(timedUntil_ / action->period)) continue;
        perform(action);
        if (!room_) return;
    }
}

void RoomActions::destroy() {
    room_ = nullptr;
    current_ = nullptr;
    actions_.clear();
}

}  // namespace zantalia
