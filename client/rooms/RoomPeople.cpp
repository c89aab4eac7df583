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
    person.setWalkFrameRate(characterSettings_.frameRate);
    for (const CharacterAnimation& animation : animations_) {
        person.addRoomAnimation(
            person.isFemale() ? animation.femaleURL : animation.maleURL, animation.name, animation.fSequence);
    }
    DisplayObject& avatar = person.display();
    if (showPeople() && avatar.parent() != &getSorted()) {
        getSorted().addChild(&avatar);
        sort();
    }
    person.setBrightness(characterSettings_.brightness);
    if (shadow && showPeople() && !isCharacterHeadOnly() && shadow->parent() != &layers_->shadows()) {
        layers_->shadows().addChild(shadow);
    }
    RoomPerson* me = world_ ? world_->getMe() : nullptr;
    if (me && me != &person && customUniform_.isWornBy(*me)) customUniform_.wear(*me);
}

void Room::removePerson(RoomPerson& person, const Ref<DisplayObject>& shadow) {
    removeShadow(shadow);
    DisplayObject& avatar = person.display();
    if (avatar.parent() == &getSorted()) avatar.removeFromParent();
    // The same player may be here again already, while the old avatar still fades.
    const int userid = person.getUserID();
    RoomPerson* present = world_ ? world_->getPerson(userid) : nullptr;
    if (!present || present == &person) {
        releaseSeat(userid);
        slots_.releaseSlotsForUser(userid);
    }
    if (!customUniform_.isEmpty()) customUniform_.remove(person);
}

void Room::removeShadow(const Ref<DisplayObject>& shadow) {
    if (shadow && shadow->parent() == &layers_->shadows()) shadow->removeFromParent();
}

void Room::wearUniform() {
    RoomPerson* me = world_ ? world_->getMe() : nullptr;
    if (customUniform_.isEmpty()) {
        Output::warn("Tried to wear a uniform that was not defined in room.xml.");
    } else if (me) {
        customUniform_.wear(*me);
    }
}

void Room::removeUniform() {
    RoomPerson* me = world_ ? world_->getMe() : nullptr;
    if (customUniform_.isEmpty()) {
        Output::warn("Tried to remove a uniform that was not defined in room.xml.");
    } else if (me) {
        customUniform_.remove(*me);
    }
}

// --- entries ---

// The last one for that origin, else the first default one.
const RoomEntryLocation* Room::findEntry(const std::string& from) const {
    if (entries_.empty()) return nullptr;
    for (std::size_t i = entries_.size() - 1; i > 0; --i) {
        if (entries_[i].from() == from) return &entries_[i];
    }
    return &entries_.front();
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
    if (!entry_ || entry_->from() != from) entry_ = findEntry(from);
    const Position position = entry_ ? entry_->getPosition() : getMiddle();
    fNeedPositionSlot_ = entry_ && entry_->useSlots();
    if (me) {
        me->setPosition(position);
        me->rotateTo(entry_ ? entry_->getAngle() : 0, false, 0);
    }
    const int scrollX = entry_ ? entry_->getScrollX() : 0, scrollY = entry_ ? entry_->getScrollY() : 0;
    if (scrollX != 0) setScrollX(scrollX);
    if (scrollY != 0) setScrollY(scrollY);
    if (scrollX == 0 && scrollY == 0 && position != RoomEntryLocation::INVALID) setCameraViewport(position);
    if (entry_ && !entry_->getAction().empty()) startAction(entry_->getAction());
    return position;
}

// --- seats for those who watch ---

RoomSeat* Room::getSeat(int userid) {
    for (RoomSeat& seat : seats_) {
        if (seat.occupantID == userid) return &seat;
    }
    for (RoomSeat& seat : seats_) {
        if (seat.isTaken()) continue;
        seat.take(userid);
        return &seat;
    }
    return nullptr;
}

void Room::releaseSeat(int userid) {
    for (RoomSeat& seat : seats_) {
        if (seat.occupantID == userid) seat.release();
    }
}

// --- places that the server hands out ---

bool Room::setSlotStatus(int slot, int userid, bool fTaken) {
    const int before = slots_.getUserForSlot(slot);
    const bool fChanges = slots_.isSlotTaken(slot) != fTaken;
    const std::string type = slots_.getSlotType(slot);
    if (type == kPositionSlot) {
        changePositionSlot(slot, userid, fTaken, before);
    } else if (type == kSeatSlot && before && before != userid && before == world_->getUserID()) {
        loseSeat(slot, userid, fTaken);
    } else if (type == kSeatSlot) {
        if (!changeSeatSlot(slot, userid, fTaken, fChanges)) return false;
    } else {
        slots_.setSlotStatus(slot, userid, fTaken);
    }
    if (roomActions_) roomActions_->slotChanged(slot);
    return true;
}

void Room::changePositionSlot(int slot, int userid, bool fTaken, int before) {
    RoomPerson* me = world_->getMe();
    const bool fMine = userid == world_->getUserID();
    slots_.setSlotStatus(slot, userid, fTaken);
    if (fTaken) {
        const RoomPosition* place = entry_ ? entry_->getSlot(slot) : nullptr;
        RoomPerson* person = world_->getPerson(userid);
        if (place) slots_.setSlotPosition(slot, place->position);
        if (place && person) {
            person->setPosition(place->position);
            person->showCharacter();
        }
        if (place && fMine) {
            if (me) me->walkTo(place->position, kInstantSpeed);
            fNeedPositionSlot_ = false;
        }
    }
    // Somebody else has the one that the player had asked for, or the server forgot him while the connection was away.
    const bool fWasMine = before == world_->getUserID();
    if (fWasMine && !fMine) fNeedPositionSlot_ = true;
    // Whoever found none free waits until somebody goes.
    const bool fMayFind = !fTaken || (fWasMine && !fMine);
    if (fMayFind && fNeedPositionSlot_ && me) getPositionSlot(*me);
}

bool Room::changeSeatSlot(int slot, int userid, bool fTaken, bool fChanges) {
    RoomPerson* person = world_->getPerson(userid);
    const bool fGoes = fTaken && fChanges && person && person->isMe();
    if (fGoes) {
        for (int other : slots_.getSlotsForUser(userid, kSeatSlot)) {
            if (other == slot) continue;
            person->releaseSlot(other);
            slots_.setSlotStatus(other, userid, false);
        }
        if (!movePerson(*person, slots_.getSlotPosition(slot), characterSettings_.walkSpeed)) return false;
    }
    if (fTaken && person) person->enableAnimation(false);
    slots_.setSlotStatus(slot, userid, fTaken);
    if (person && !slots_.doesUserHaveSlotType(userid, kSeatSlot)) person->enableAnimation(true);
    return true;
}

// The seat was lost while the line was away. He gets up for whoever sits there now; else he goes on sitting, and asks.
void Room::loseSeat(int slot, int userid, bool fTaken) {
    RoomPerson* me = world_->getMe();
    if (fTaken || !me) slots_.setSlotStatus(slot, userid, fTaken);
    if (me) fTaken ? me->arriveHere() : me->requestSlot(slot);
}

int Room::getPositionSlot(RoomPerson& person) {
    const auto held = slots_.getSlotsForUser(person.getUserID(), kPositionSlot);
    if (!fNeedPositionSlot_ || !held.empty()) return held.empty() ? -1 : held[0];
    for (int slot = slots_.getFirstAvailableSlot(kPositionSlot); slot >= 0;
         slot = slots_.getNextAvailableSlot(kPositionSlot, slot)) {
        Output::debug("checking SLOT: " + std::to_string(slot));
        if (!entry_ || !entry_->hasSlot(slot)) continue;
        slots_.takeSlot(slot, person.getUserID());
        person.requestSlot(slot);
        return slot;
    }
    Output::warn("Error: position slot not found for user " + std::to_string(person.getUserID()));
    return -1;
}

void Room::updateServerTime(double milliseconds) { RoomActions::setServerTime(milliseconds); }

}  // namespace zantalia
