// Who is in a room, where they arrive, sit and stand.
#include "client/diag/Output.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomActions.h"
#include "client/rooms/RoomLayers.h"
#include "client/rooms/RoomPerson.h"
#include "client/rooms/RoomWorld.h"

namespace zantalia {

static constexpr char kPositionSlot[] = "position";
static constexpr char kSeatSlot[] = "seat";

// --- coming and going ---

void Room::addPerson(RoomPerson& person, const Ref<DisplayObject>& shadow) {
    person.setWalkFrameRate(m_characterSettings.frameRate);
    for (const CharacterAnimation& animation : m_animations) {
        person.addRoomAnimation(
            person.isFemale() ? animation.femaleURL : animation.maleURL, animation.name, animation.fSequence);
    }
    DisplayObject& avatar = person.display();
    if (showPeople() && avatar.parent() != &getSorted()) {
        getSorted().addChild(&avatar);
        sort();
    }
    person.setBrightness(m_characterSettings.brightness);
    if (shadow && showPeople() && !isCharacterHeadOnly() && shadow->parent() != &m_layers->shadows()) {
        m_layers->shadows().addChild(shadow);
    }
    RoomPerson* me = m_world ? m_world->getMe() : nullptr;
    if (me && me != &person && m_customUniform.isWornBy(*me)) m_customUniform.wear(*me);
}

void Room::removePerson(RoomPerson& person, const Ref<DisplayObject>& shadow) {
    removeShadow(shadow);
    DisplayObject& avatar = person.display();
    if (avatar.parent() == &getSorted()) avatar.removeFromParent();
    // The same player may be here again already, while the old avatar still fades.
    const int userid = person.getUserID();
    RoomPerson* present = m_world ? m_world->getPerson(userid) : nullptr;
    if (!present || present == &person) {
        releaseSeat(userid);
        m_slots.releaseSlotsForUser(userid);
    }
    if (!m_customUniform.isEmpty()) m_customUniform.remove(person);
}

void Room::removeShadow(const Ref<DisplayObject>& shadow) {
    if (shadow && shadow->parent() == &m_layers->shadows()) shadow->removeFromParent();
}

void Room::wearUniform() {
    RoomPerson* me = m_world ? m_world->getMe() : nullptr;
    if (m_customUniform.isEmpty()) {
        Output::warn("Tried to wear a uniform that was not defined in room.xml.");
    } else if (me) {
        m_customUniform.wear(*me);
    }
}

void Room::removeUniform() {
    RoomPerson* me = m_world ? m_world->getMe() : nullptr;
    if (m_customUniform.isEmpty()) {
        Output::warn("Tried to remove a uniform that was not defined in room.xml.");
    } else if (me) {
        m_customUniform.remove(*me);
    }
}

// --- entries ---

// The last one for that origin, else the first default one.
const RoomEntryLocation* Room::findEntry(const std::string& from) const {
    if (m_entries.empty()) return nullptr;
    for (std::size_t i = m_entries.size() - 1; i > 0; --i) {
        if (m_entries[i].from() == from) return &m_entries[i];
    }
    return &m_entries.front();
}

Position Room::getEntryPosition(const std::string& from, bool fRandom) const {
    const RoomEntryLocation* entry = findEntry(from);
    if (!entry) return getMiddle();
    return fRandom ? entry->getRandomPosition() : entry->getPosition();
}

Position Room::setEntryPosition(RoomPerson* person, const std::string& from) {
    if (!person || person->isMe()) return enterMe(person, from.empty() ? "default" : from);
    const Position position = getEntryPosition(from);
    person->setPosition(position);
    return position;
}

Position Room::enterMe(RoomPerson* me, const std::string& from) {
    if (!m_entry || m_entry->from() != from) m_entry = findEntry(from);
    const Position position = m_entry ? m_entry->getPosition() : getMiddle();
    m_fNeedPositionSlot = m_entry && m_entry->useSlots();
    if (me) {
        me->setPosition(position);
        me->rotateTo(m_entry ? m_entry->getAngle() : 0, false, 0);
    }
    const int scrollX = m_entry ? m_entry->getScrollX() : 0, scrollY = m_entry ? m_entry->getScrollY() : 0;
    if (scrollX != 0) setScrollX(scrollX);
    if (scrollY != 0) setScrollY(scrollY);
    if (scrollX == 0 && scrollY == 0 && position != RoomEntryLocation::INVALID) setCameraViewport(position);
    if (m_entry && !m_entry->getAction().empty()) startAction(m_entry->getAction());
    return position;
}

// --- seats for those who watch ---

RoomSeat* Room::getSeat(int userid) {
    for (RoomSeat& seat : m_seats) {
        if (seat.m_occupantID == userid) return &seat;
    }
    for (RoomSeat& seat : m_seats) {
        if (seat.isTaken()) continue;
        seat.take(userid);
        return &seat;
    }
    return nullptr;
}

void Room::releaseSeat(int userid) {
    for (RoomSeat& seat : m_seats) {
        if (seat.m_occupantID == userid) seat.release();
    }
}

// --- places that the server hands out ---

bool Room::setSlotStatus(int slot, int userid, bool fTaken) {
    const int before = m_slots.getUserForSlot(slot);
    const bool fChanges = m_slots.isSlotTaken(slot) != fTaken;
    const std::string type = m_slots.getSlotType(slot);
    if (type == kPositionSlot) {
        changePositionSlot(slot, userid, fTaken, before);
    } else if (type == kSeatSlot && before && before != userid && before == m_world->getUserID()) {
        loseSeat(slot, userid, fTaken);
    } else if (type == kSeatSlot) {
        if (!changeSeatSlot(slot, userid, fTaken, fChanges)) return false;
    } else {
        m_slots.setSlotStatus(slot, userid, fTaken);
    }
    const bool fPerson = type == kSeatSlot || (type == kPositionSlot && fTaken);
    if (m_roomActions) m_roomActions->slotChanged(slot, fTaken, fPerson ? m_world->getPerson(userid) : nullptr);
    return true;
}

void Room::changePositionSlot(int slot, int userid, bool fTaken, int before) {
    RoomPerson* me = m_world->getMe();
    const bool fMine = userid == m_world->getUserID();
    m_slots.setSlotStatus(slot, userid, fTaken);
    if (fTaken) {
        const RoomPosition* place = m_entry ? m_entry->getSlot(slot) : nullptr;
        RoomPerson* person = m_world->getPerson(userid);
        if (place) m_slots.setSlotPosition(slot, place->position);
        if (place && person) {
            person->setPosition(place->position);
            person->showCharacter();
        }
        if (place && fMine) {
            if (me) me->walkTo(place->position, kInstantSpeed);
            m_fNeedPositionSlot = false;
        }
    }
    // Somebody else has the one that the player had asked for, or the server forgot him while the connection was away.
    const bool fWasMine = before == m_world->getUserID();
    if (fWasMine && !fMine) m_fNeedPositionSlot = true;
    // Whoever found none free waits until somebody goes.
    const bool fMayFind = !fTaken || (fWasMine && !fMine);
    if (fMayFind && m_fNeedPositionSlot && me) getPositionSlot(*me);
}

bool Room::changeSeatSlot(int slot, int userid, bool fTaken, bool fChanges) {
    RoomPerson* person = m_world->getPerson(userid);
    const bool fGoes = fTaken && fChanges && person && person->isMe();
    if (fGoes) {
        for (int other : m_slots.getSlotsForUser(userid, kSeatSlot)) {
            if (other == slot) continue;
            person->releaseSlot(other);
            m_slots.setSlotStatus(other, userid, false);
        }
        if (!movePerson(*person, m_slots.getSlotPosition(slot), m_characterSettings.walkSpeed)) return false;
    }
    if (fTaken && person) person->enableAnimation(false);
    m_slots.setSlotStatus(slot, userid, fTaken);
    if (person && !m_slots.doesUserHaveSlotType(userid, kSeatSlot)) person->enableAnimation(true);
    return true;
}

// While the connection was away. He gets up for whoever sits there now; else it may be his again.
void Room::loseSeat(int slot, int userid, bool fTaken) {
    RoomPerson* me = m_world->getMe();
    m_slots.setSlotStatus(slot, userid, fTaken);
    if (me) fTaken ? me->arriveHere() : me->requestSlot(slot);
}

int Room::getPositionSlot(RoomPerson& person) {
    const auto held = m_slots.getSlotsForUser(person.getUserID(), kPositionSlot);
    if (!m_fNeedPositionSlot || !held.empty()) return held.empty() ? -1 : held[0];
    for (int slot = m_slots.getFirstAvailableSlot(kPositionSlot); slot >= 0;
         slot = m_slots.getNextAvailableSlot(kPositionSlot, slot)) {
        Output::debug("checking SLOT: " + std::to_string(slot));
        if (!m_entry || !m_entry->hasSlot(slot)) continue;
        m_slots.takeSlot(slot, person.getUserID());
        person.requestSlot(slot);
        return slot;
    }
    Output::warn("Error: position slot not found for user " + std::to_string(person.getUserID()));
    return -1;
}

void Room::updateServerTime(double milliseconds) { RoomActions::setServerTime(milliseconds); }

}  // namespace zantalia
