#include "client/rooms/RoomPointer.h"

#include "client/core/helpers/SpriteStage2d.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomActions.h"
#include "client/world/RoomObject.h"
#include "client/world/WorldCursor.h"
#include "runtime/Stage.h"
#include "runtime/Timer.h"

namespace zantalia {

using runtime::DisplayObject;
using runtime::Event;
using runtime::MouseEvent;
using runtime::Point;

static constexpr double kWalkCursorDelay = 200;

RoomPointer::RoomPointer(Room& room, runtime::Container& ui)
    : room_(&room),
      ui_(ui),
      timer_(runtime::make<runtime::Timer>(
          kWalkCursorDelay, 1, runtime::Listener(this, &RoomPointer::updateWalkCursor))) {}

RoomPointer::~RoomPointer() = default;

void RoomPointer::start() {
    setListening(*room_, true);
    setListening(ui_, true);
}

void RoomPointer::setListening(runtime::EventDispatcher& to, bool fOn) {
    const std::pair<const char*, runtime::Listener> all[] = {
        {"mouseOver", {this, &RoomPointer::onOver}},
        {"mouseOut", {this, &RoomPointer::onOut}},
        {"mouseMove", {this, &RoomPointer::onMove}},
        {"click", {this, &RoomPointer::onClick}}};
    for (const auto& [type, listener] : all) {
        if (fOn) {
            to.addEventListener(type, listener);
        } else {
            to.removeEventListener(type, listener);
        }
    }
}

void RoomPointer::watch(RoomObject& object) {
    object.listen(RoomObject::CURSOR_UPDATE, this, &RoomPointer::onCursorUpdate);
}
void RoomPointer::unwatch(RoomObject& object) {
    object.removeEventListener(RoomObject::CURSOR_UPDATE, {this, &RoomPointer::onCursorUpdate});
}

// The thing that the pointer is on, whatever part of it that is.
RoomObject* RoomPointer::objectOf(DisplayObject* target) const {
    for (; target && target != room_ && target != &ui_; target = target->parent()) {
        if (auto* object = dynamic_cast<RoomObject*>(target)) return object;
    }
    return nullptr;
}

static Point pointInRoom(const Room& room, const MouseEvent& event) {
    return room.globalToLocal(event.stagePosition());
}

void RoomPointer::showCursor(const std::string& name) {
    WorldCursor* cursor = WorldCursor::getInstance();
    if (!cursor) return;
    fSet_ = !name.empty();
    if (fSet_) {
        cursor->show(name);
    } else {
        cursor->hide();
    }
}

void RoomPointer::onOver(MouseEvent& event) {
    DisplayObject* target = event.targetAs<DisplayObject>();
    if (RoomObject* object = objectOf(target)) {
        showCursor(object->getCursor(event.shiftKey()));
        room_->roomActions()->trigger("mouseOver", target, pointInRoom(*room_, event));
    } else if (target == room_) {
        if (!fSet_) showCursor(room_->getDefaultCursor());
        updateWalkCursor();
    } else if (fSet_) {
        showCursor({});
    }
}

void RoomPointer::onOut(MouseEvent& event) {
    DisplayObject* target = event.targetAs<DisplayObject>();
    if (objectOf(target)) room_->roomActions()->trigger("mouseOut", target, pointInRoom(*room_, event));
    if (fSet_) showCursor({});
}

void RoomPointer::onMove(MouseEvent& event) {
    DisplayObject* target = event.targetAs<DisplayObject>();
    if (target != room_) {
        room_->roomActions()->trigger("mouseMove", target, pointInRoom(*room_, event));
    } else if (!timer_->isRunning()) {
        timer_->reset();
        timer_->start();
    }
}

void RoomPointer::onClick(MouseEvent& event) {
    // Who walks to every tap hears nothing of one that did something.
    if (room_->clickAction(event)) event.stopPropagation();
}

void RoomPointer::updateWalkCursor() {
    WorldCursor* cursor = WorldCursor::getInstance();
    if (!room_ || !room_->stage() || !cursor) return;
    const std::string& now = cursor->getCurrentCursor();
    const bool fFloor = now == WorldCursor::ST_CURSOR_NO_WALK || now == room_->getDefaultCursor();
    if (!fFloor || room_->stage()->pointerTarget() != room_) return;
    const RoomCharacterSettings& people = room_->getCharacterSettings();
    const Point pointer = SpriteStage2d::mapCoordToGlobal(room_, room_->globalToLocal(room_->stage()->pointer()));
    const bool fBlocked = people.fWalk && people.fVisible && !room_->canMoveToPoint(pointer);
    cursor->show(fBlocked ? WorldCursor::ST_CURSOR_NO_WALK : room_->getDefaultCursor());
}

void RoomPointer::onCursorUpdate(Event& event) {
    auto* object = event.targetAs<RoomObject>();
    if (!object || !object->stage() || !room_) return;
    DisplayObject* under = object->stage()->pointerTarget();
    if (!under || !object->contains(under)) return;
    const std::string& own = object->getCursor();
    if (WorldCursor* cursor = WorldCursor::getInstance()) cursor->show(own.empty() ? room_->getDefaultCursor() : own);
}

void RoomPointer::destroy() {
    if (!room_) return;
    setListening(*room_, false);
    setListening(ui_, false);
    timer_->stop();
    if (fSet_) showCursor({});
    room_ = nullptr;
}

}  // namespace zantalia
