#include "client/rooms/RoomPlaces.h"

#include <cmath>
#include <numbers>

#include "runtime/Chance.h"

namespace zantalia {

using runtime::Chance;
using runtime::Xml;

Position readPosition(const Xml& xml) { return {xml.number("x", 0), xml.number("y", 0), xml.number("z", 0)}; }

double readAngle(const Xml& xml, const char* attribute) {
    const double degrees = xml.number(attribute, 0);
    return std::isfinite(degrees) ? degrees * std::numbers::pi / 180 : 0;
}

RoomEntryLocation::RoomEntryLocation(const Xml& person)
    : corner_(readPosition(person)),
      size_(person.integer("width"), person.integer("height"), 0),
      from_(person["from"].empty() ? "default" : person["from"]),
      action_(person["action"]),
      angle_(readAngle(person)),
      scrollX_(person.integer("scrollX")),
      scrollY_(person.integer("scrollY")) {
    for (const Xml& slot : person.children("Position")) {
        const Position p = readPosition(slot);
        slots_.push_back({{std::trunc(p.a), std::trunc(p.b), std::trunc(p.c)}, readAngle(slot), slot.integer("slot")});
    }
    landing_ = useSlots() ? INVALID : getRandomPosition();
}

Position RoomEntryLocation::getRandomPosition() const {
    return {corner_.a + Chance::part() * size_.a, corner_.b + Chance::part() * size_.b, corner_.c};
}

const RoomPosition* RoomEntryLocation::getSlot(int slot) const {
    for (const RoomPosition& place : slots_) {
        if (place.slot == slot) return &place;
    }
    return nullptr;
}

RoomSeat::RoomSeat(const Xml& seat)
    : position(readPosition(seat)), angle(readAngle(seat)), chatOffsetX(seat.integer("chatOffsetX")) {}

void RoomSlots::readFromXML(const Xml& slots) {
    slots_.clear();
    for (const Xml& slot : slots.children("Slot")) {
        slots_.push_back({slot["type"], readPosition(slot), readAngle(slot, slot.has("angle") ? "angle" : "sitangle")});
    }
}

const RoomSlots::Slot& RoomSlots::at(int slot) const {
    static const Slot none;
    return slot >= 0 && slot < count() ? slots_[slot] : none;
}

const std::string& RoomSlots::getSlotType(int slot) const { return at(slot).type; }

bool RoomSlots::isJobSlot(int slot) const {
    for (const char* job :
         {"baker", "barista", "server", "waiter", "DJ", "redguitar", "whiteguitar", "drum", "keyboard"}) {
        if (getSlotType(slot) == job) return true;
    }
    return false;
}

void RoomSlots::setSlotPosition(int slot, const Position& position) {
    if (slot >= 0 && slot < count()) slots_[slot].position = position;
}

void RoomSlots::setSlotStatus(int slot, int userid, bool fTaken) {
    if (slot < 0 || slot >= count()) return;
    slots_[slot].userid = fTaken ? userid : 0;
    slots_[slot].fTaken = fTaken;
}

void RoomSlots::releaseSlotsForUser(int userid) {
    for (int slot = 0; slot < count(); ++slot) {
        if (slots_[slot].userid == userid) setSlotStatus(slot, 0, false);
    }
}

std::vector<int> RoomSlots::getSlotsForUser(int userid, const std::string& type) const {
    std::vector<int> held;
    for (int slot = 0; slot < count(); ++slot) {
        if (slots_[slot].fTaken && slots_[slot].userid == userid && slots_[slot].type == type) held.push_back(slot);
    }
    return held;
}

bool RoomSlots::doesUserHaveSlotType(int userid, const std::string& type) const {
    return !getSlotsForUser(userid, type).empty();
}

int RoomSlots::getNextAvailableSlot(const std::string& type, int previous) const {
    for (int slot = std::max(previous, -1) + 1; slot < count(); ++slot) {
        if (!slots_[slot].fTaken && slots_[slot].type == type) return slot;
    }
    return -1;
}

}  // namespace zantalia
