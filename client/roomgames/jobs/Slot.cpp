#include "client/roomgames/jobs/Slot.h"

#include "client/world/RoomObject.h"

namespace zantalia {

using runtime::Xml;

// A seat has its own names for where one taps: for all others that is x and y.
Slot::Plan::Plan(const Xml& slot)
    : type(slot["type"]), angle(slot.number(slot.has("angle") ? "angle" : "sitangle", 0)), outline(slot) {
    const bool fSeat = slot.has("pt_x");
    tap = {slot.number(fSeat ? "pt_x" : "x", 0), slot.number(fSeat ? "pt_y" : "y", 0)};
    person = {
        slot.number(fSeat ? "x" : "wx", 0), slot.number(fSeat ? "y" : "wy", 0), slot.number(fSeat ? "z" : "wz", 0)};
    beside = {slot.number("wax", 0), slot.number("way", 0)};
}

Slot::Slot(const Plan& plan, int number)
    : slotNum_(number),
      personPosition_(plan.person),
      beside_(plan.beside),
      type_(plan.type),
      sittingAngle_(plan.angle) {
    setName(std::to_string(number));
    graphics().beginFill(0, 0);
    graphics().moveTo(0, 0);
    for (const Xml& coord : plan.outline.children("coord")) {
        graphics().curveTo(coord.number("cx", 0), coord.number("cy", 0), coord.number("x", 0), coord.number("y", 0));
    }
    graphics().endFill();
}

void Slot::setHolder(int userid, const std::string& name) {
    userID_ = userid;
    userName_ = userid ? name : "";
}

void Slot::enable(bool fEnable, const std::string& cursor) {
    setTouchable(fEnable);
    if (auto* object = dynamic_cast<RoomObject*>(parent())) object->setCursor(fEnable ? cursor : "");
}

}  // namespace zantalia
