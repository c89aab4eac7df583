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
    : m_corner(readPosition(person)),
      m_size(person.integer("width"), person.integer("height"), 0),
      m_from(person["from"].empty() ? "default" : person["from"]),
      m_action(person["action"]),
      m_angle(readAngle(person)),
      m_scrollX(person.integer("scrollX")),
      m_scrollY(person.integer("scrollY")) {
    for (const Xml& slot : person.children("Position")) {
        const Position p = readPosition(slot);
        m_slots.push_back(
            {{std::trunc(p.m_a), std::trunc(p.m_b), std::trunc(p.m_c)}, readAngle(slot), slot.integer("slot")});
    }
    m_landing = useSlots() ? INVALID : getRandomPosition();
}

Position RoomEntryLocation::getRandomPosition() const {
    return {m_corner.m_a + Chance::part() * m_size.m_a, m_corner.m_b + Chance::part() * m_size.m_b, m_corner.m_c};
}

const RoomPosition* RoomEntryLocation::getSlot(int slot) const {
    for (const RoomPosition& place : m_slots) {
        if (place.slot == slot) return &place;
    }
    return nullptr;
}

RoomSeat::RoomSeat(const Xml& seat)
    : m_position(readPosition(seat)), m_angle(readAngle(seat)), m_chatOffsetX(seat.integer("chatOffsetX")) {}

void RoomSlots::readFromXML(const Xml& slots) {
    m_slots.clear();
    for (const Xml& slot : slots.children("Slot")) {
        m_slots.push_back(
            {slot["type"], readPosition(slot), readAngle(slot, slot.has("angle") ? "angle" : "sitangle")});
    }
}

const RoomSlots::Slot& RoomSlots::at(int slot) const {
    static const Slot none;
    return slot >= 0 && slot < count() ? m_slots[slot] : none;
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
    if (slot >= 0 && slot < count()) m_slots[slot].position = position;
}

void RoomSlots::setSlotStatus(int slot, int userid, bool fTaken) {
    if (slot < 0 || slot >= count()) return;
    m_slots[slot].userid = fTaken ? userid : 0;
    m_slots[slot].fTaken = fTaken;
}

void RoomSlots::releaseSlotsForUser(int userid) {
    for (int slot = 0; slot < count(); ++slot) {
        if (m_slots[slot].userid == userid) setSlotStatus(slot, 0, false);
    }
}

std::vector<int> RoomSlots::getSlotsForUser(int userid, const std::string& type) const {
    std::vector<int> held;
    for (int slot = 0; slot < count(); ++slot) {
        if (m_slots[slot].fTaken && m_slots[slot].userid == userid && m_slots[slot].type == type) held.push_back(slot);
    }
    return held;
}

bool RoomSlots::doesUserHaveSlotType(int userid, const std::string& type) const {
    return !getSlotsForUser(userid, type).empty();
}

int RoomSlots::getNextAvailableSlot(const std::string& type, int previous) const {
    for (int slot = std::max(previous, -1) + 1; slot < count(); ++slot) {
        if (!m_slots[slot].fTaken && m_slots[slot].type == type) return slot;
    }
    return -1;
}

}  // namespace zantalia
