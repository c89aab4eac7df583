/*
 * Turns pointer and key events into looking, walking, turning and zooming of the player's own
 * avatar. A press starts the timer follow_, which first waits and then walks him towards the
 * pointer again and again until the press ends, the pointer leaves or a click comes. Clicks and
 * the timer both end in walk(), which checks that he can move at all. enable() attaches and
 * detaches the input listeners, while those that end a hold stay on from the constructor.
 */
#include "client/world/WorldInput.h"

#include <algorithm>
#include <iterator>
#include <numbers>

#include "client/avatar/WorldPerson.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/rooms/Room.h"
#include "client/ui/SpriteButton.h"
#include "client/world/WorldClient.h"
#include "client/world/WorldCursor.h"
#include "runtime/Clock.h"
#include "runtime/StateButton.h"
#include "runtime/TextField.h"

namespace zantalia {

using runtime::MouseEvent;

static constexpr double kHoldBegins = 500, kHoldRepeats = 200;
// Compared with the squared distance divided by the time, not with a plain speed.
static constexpr int kQuickPointer = 50;
static constexpr double kZoomStep = 0.05;

static constexpr double radians(double degrees) { return degrees * std::numbers::pi / 180; }
// These must stay in ascending order, because turn() searches them by halves.
static constexpr double kViews[] = {radians(0), radians(35), radians(90), radians(180), radians(270), radians(325)};
static constexpr int kViewCount = int(std::size(kViews));

WorldInput::WorldInput(WorldClient& world)
    : world_(world),
      follow_(runtime::make<runtime::Timer>(kHoldBegins, 1, runtime::Listener(this, &WorldInput::onFollow))) {
    // Attached apart from enable(), so a hold that began before the input was switched off still
    // ends with the press.
    for (const char* end : {"pressEnd", "pressLost"}) world_.listen(end, this, &WorldInput::stopFollowing);
    world_.listen("rollOut", this, &WorldInput::onRollOut);
    world_.listen("rollOver", this, &WorldInput::onRollOver);
}

// The timer calls a method of this object and must not fire after it is gone.
WorldInput::~WorldInput() { follow_->stop(); }

void WorldInput::enable(bool fEnable) {
    // Keeps a repeated call from attaching the listeners twice.
    if (fEnabled_ == fEnable) return;
    fEnabled_ = fEnable;
    auto listen = [fEnable](runtime::EventDispatcher& source, const char* event, const runtime::Listener& listener) {
        if (fEnable) {
            source.addEventListener(event, listener);
        } else {
            source.removeEventListener(event, listener);
        }
    };
    listen(world_, "mouseMove", {this, &WorldInput::onMove});
    listen(world_, "mouseDown", {this, &WorldInput::onDown});
    listen(world_, "click", {this, &WorldInput::onClick});
    listen(*stage2d(), "keyDown", {this, &WorldInput::onKey});
}

bool WorldInput::isInRoom(const runtime::DisplayObject& object) {
    return dynamic_cast<const WorldClient*>(&object) || (object.parent() && isInRoom(*object.parent()));
}

// Those take the pointer themselves.
bool WorldInput::isOnControl(const MouseEvent& event) {
    for (auto* object = event.targetAs<runtime::DisplayObject>(); object; object = object->parent()) {
        if (dynamic_cast<runtime::StateButton*>(object) || dynamic_cast<runtime::TextField*>(object) ||
            dynamic_cast<SpriteButton*>(object)) {
            return true;
        }
    }
    return false;
}

// Cards and talks hang in the room.
bool WorldInput::isOnCard(const MouseEvent& event) {
    for (auto* object = event.targetAs<runtime::DisplayObject>(); object; object = object->parent()) {
        const auto* thing = dynamic_cast<RoomObject*>(object);
        if (thing && thing->getLayer() == WorldPerson::kCardLayer) return true;
    }
    return false;
}

// --- pointer ---

void WorldInput::onMove(MouseEvent& event) {
    runtime::Point now = stage2d()->globalToLocal(event.stagePosition());
    double scale = SpriteStage2d::stageWidth() / stage2d()->width();
    int dx = int((now.x - last_.x) * scale), dy = int((now.y - last_.y) * scale);
    double time = runtime::Clock::now();
    double elapsed = time - std::exchange(lastTime_, time);
    // Place and time are stored before any return below, so the next speed is measured from this
    // event even when he doesn't turn.
    last_ = now;
    // A move of 30 by 40 in a time of 16 gives 2500 / 16 = 156, too quick to turn him. One of 10
    // by 10 gives 12, and he looks. No elapsed time counts as standing still.
    int speed = elapsed > 0 ? int((dx * dx + dy * dy) / elapsed) : 0;

    WorldPerson* me = world_.getMe();
    if (!me || !world_.isRoomShown() || speed >= kQuickPointer || isOnCard(event)) return;
    if (me->hitTestPoint(event.stagePosition(), true) || !world_.getRoom()->faceCursor()) return;
    me->faceTowards(now.x, now.y);
}

void WorldInput::onDown(MouseEvent& event) {
    if (event.shiftKey() || !world_.getMe() || isOnControl(event)) return;
    follow_->reset();
    follow_->setDelay(kHoldBegins);
    follow_->start();
}

// The timer fires once per start, so each step arms it again, now with the shorter delay. When the
// avatar or the room isn't there, it is not armed and the hold is over.
void WorldInput::onFollow() {
    if (!world_.getMe() || !world_.isRoomShown()) return;
    walk({stage2d()->mouseX(), stage2d()->mouseY()}, false);
    follow_->reset();
    follow_->setDelay(kHoldRepeats);
    follow_->start();
}

void WorldInput::stopFollowing() { follow_->reset(); }

void WorldInput::onClick(MouseEvent& event) {
    if (event.shiftKey() || event.ctrlKey() || isOnControl(event)) return;
    // Comes before the walk, so a timer still pending from the press can't send him off a second
    // time.
    stopFollowing();
    walk(stage2d()->globalToLocal(event.stagePosition()), true);
}

void WorldInput::walk(runtime::Point stage, bool fShowMarker) {
    WorldPerson* me = world_.getMe();
    // During a change of room the avatar may still belong to another room than the one shown.
    if (!me || !world_.isRoomShown() || me->getRoom() != world_.getRoom()) return;
    if (!world_.getMessageHandler() || !world_.getMessageHandler()->canSend()) return;
    Room& room = *world_.getRoom();
    const runtime::Rect seen = room.getInSight();
    // A point left or right of the visible part leads to the edge instead of to a spot on the
    // floor. Height plays no part in this choice.
    if (stage.x < seen.x || stage.x > seen.right()) return room.movePersonToEdge(*me, stage);
    room.movePersonTo(*me, int(stage.x), int(stage.y), 0, nullptr, fShowMarker);
}

void WorldInput::onRollOut() {
    stopFollowing();
    if (WorldCursor* cursor = WorldCursor::getInstance()) cursor->hide();
}

void WorldInput::onRollOver() {
    if (WorldCursor* cursor = WorldCursor::getInstance()) cursor->show(WorldCursor::ST_CURSOR_POINTER);
}

// --- keys ---

void WorldInput::onKey(runtime::KeyboardEvent& event) {
    // Someone who types keeps the arrow keys for the text. With the control key held the event is
    // handled even there.
    if (event.targetAs<runtime::TextField>() && !event.ctrlKey()) return;
    switch (event.keyCode()) {
        case runtime::key::Left:
            return turn(-1);
        case runtime::key::Right:
            return turn(1);
        case runtime::key::Plus:
        case runtime::key::KeypadAdd:
        case runtime::key::Minus:
            if (!event.ctrlKey() || !world_.isRoomShown()) return;
            world_.getRoom()->adjustScale(event.keyCode() == runtime::key::Minus ? -kZoomStep : kZoomStep);
    }
}

// To the view before or after the one he shows.
void WorldInput::turn(int step) {
    WorldPerson* me = world_.getMe();
    if (!me || !me->canRotate()) return;
    double angle = me->getAngle();
    // From the view at 35 degrees, index 1, a step back finds 2 - 2 = 0 and a step on finds 1 + 1
    // = 2, which is 90 degrees. The two searches differ so that the present view itself is passed
    // over either way.
    long view = step < 0 ? std::upper_bound(kViews, kViews + kViewCount, angle) - kViews - 2
                         : std::lower_bound(kViews, kViews + kViewCount, angle) - kViews + 1;
    // From 0 degrees a step back gives 1 - 2 = -1 and goes round to 325. From 325 a step on gives
    // 6 and goes round to 0.
    if (view < 0) view = kViewCount - 1;
    if (view >= kViewCount) view = 0;
    me->rotateTo(kViews[view]);
}

}  // namespace zantalia
