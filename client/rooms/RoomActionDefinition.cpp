#include "client/rooms/RoomActionDefinition.h"

#include <sstream>

#include "client/rooms/RoomPlaces.h"

namespace zantalia {

RoomActionDefinition::RoomActionDefinition(const runtime::Xml& action)
    : name(action["name"]),
      object(action["object"]),
      subTarget(action["subtarget"]),
      trigger(action["trigger"]),
      target(action["target"]),
      animation(action["animation"]),
      play(action["play"]),
      sound(action["sound"]),
      link(action["link"]),
      place(action["goto"]),
      duration(action.number("duration", 0)),
      then(action["then"]),
      fCancel(action.flag("cancel", true)),
      period(action.number("period", 0)),
      width_(action.number("width", 0)),
      height_(action.number("height", 0)) {
    if (action.has("x") || action.has("y") || action.has("z")) position = readPosition(action);
    if (Position to; std::istringstream(action["ride"]) >> to.a >> to.b >> to.c) ride = to;
    std::istringstream numbers(action["slot"]);
    for (int slot; numbers >> slot;) slots.push_back(slot);
}

bool RoomActionDefinition::contains(const Position& p) const {
    return position && p.a >= position->a && p.a <= position->a + width_ && p.b >= position->b &&
           p.b <= position->b + height_;
}

}  // namespace zantalia
