// Who sits where: a tap asks the server for a seat, the player walks there, and everybody is seen to sit.
#include "client/condo/Condo.h"
#include "client/condo/CondoEditor.h"
#include "client/condo/CondoTownMessageHandler.h"
#include "client/condo/SittableFurnitureObject.h"
#include "client/core/helpers/SpriteStage2d.h"
#include "client/world/WorldClientInterface.h"

namespace zantalia {

using runtime::MouseEvent;

// So near to a seat somebody sits down. Ways end on whole units, and furniture is kept so.
static constexpr double kThere = 4;

void Condo::onUserEnter(WorldEvent& event) {
    const int userid = event.getUserID();
    std::erase(users_, userid);  // he may have changed his clothes
    users_.push_back(userid);
    if (!townHandler_) return;
    for (int slot : townHandler_->slots().getSlotsOwned(userid)) sit(slot, userid);
}

void Condo::onUserExit(WorldEvent& event) {
    if (event.getUserID() == userID_ && userID_ != 0) onLeaveCondo();
    std::erase(users_, event.getUserID());
    if (townHandler_) townHandler_->enableSlotsOf(event.getUserID());
}

// Who is still on the way sits down once he is there.
void Condo::sit(int slot, int userid) {
    const CondoSlotManager& slots = townHandler_->slots();
    if (!slots.isEnabled(slot) || slots.getSlotOwner(slot) != userid || slots.isSlotAvailable(slot)) return;
    if (!isAtSeat(slot, userid)) return;
    townHandler_->takeSlot(slot, userid);
    editor_->getFurnitureObjectForSlot(slot)->sit(userid, slot, *world_);
}

bool Condo::isAtSeat(int slot, int userid) const {
    const auto* piece = editor_->getFurnitureObjectForSlot(slot);
    const auto place = piece ? floorBefore(*piece, slot) : std::nullopt;
    const auto at = world_->getCharacterLocation(userid);
    return place && at && at->isNearTo(*place, kThere);
}

std::optional<Position> Condo::floorBefore(const SittableFurnitureObject& piece, int slot) const {
    auto position = piece.getPositionForSeat(slot);
    if (position) position->c = piece.getPosition().c;
    return position;
}

// --- seats come and go with their furniture ---

void Condo::listenToSeat(SittableFurnitureObject& piece, bool fOn) {
    const std::pair<const char*, runtime::Listener> all[] = {
        {"click", {this, &Condo::onClickToSit}}, {"mouseDown", {this, &Condo::onMouseDownOnSeat}}};
    for (const auto& [type, listener] : all) {
        piece.removeEventListener(type, listener);
        if (fOn) piece.addEventListener(type, listener);
    }
}

void Condo::updateTaken(SittableFurnitureObject& piece) {
    const bool fTaken = !townHandler_->slots().hasAvailableSlot(piece);
    piece.setAllSlotsTaken(fTaken);
    editor_->updateFurnitureCursor(&piece);
}

void Condo::enableSlots(FurnitureObject& object) {
    auto* piece = dynamic_cast<SittableFurnitureObject*>(&object);
    if (!piece || piece->getNumSeats() == 0) return;
    const CondoSlotManager& slots = townHandler_->slots();
    for (int slot : piece->getAssignedSlots()) {
        townHandler_->enableSlot(slot);
        const int userid = slots.getSlotOwner(slot, true);
        if (userid > 0 && std::ranges::find(users_, userid) != users_.end()) sit(slot, userid);
    }
    listenToSeat(*piece, true);
    updateTaken(*piece);
}

void Condo::disableSlots(FurnitureObject& object) {
    auto* piece = dynamic_cast<SittableFurnitureObject*>(&object);
    if (!piece) return;
    listenToSeat(*piece, false);
    for (int slot : piece->getAssignedSlots()) {
        if (slot < 0) continue;
        const int userid = townHandler_->slots().getSlotOwner(slot);
        townHandler_->disableSlot(userID_, slot);
        if (userid > 0) piece->unsit(userid, slot, *world_);
    }
}

void Condo::letStandUp(SittableFurnitureObject& piece) {
    for (int slot : piece.getAssignedSlots()) {
        const int userid = townHandler_->slots().getSlotOwner(slot);
        if (userid > 0) piece.unsit(userid, slot, *world_);
    }
}

// --- a tap on a seat ---

bool Condo::isOnMyWay(const SittableFurnitureObject& piece) const {
    const CondoSlotManager& slots = townHandler_->slots();
    return std::ranges::any_of(
        slots.getSlotsOwned(userID_), [&](int slot) { return piece.hasSlot(slot) && !slots.isSlotTaken(slot); });
}

void Condo::onMouseDownOnSeat(MouseEvent& event) {
    const auto* piece = event.targetAs<SittableFurnitureObject>();
    if (event.shiftKey() || mode_ == kModeEdit || editor_->isEditing()) return;
    const bool fFree = piece && piece->getNumSeats() > 0 && !piece->isAllSlotsTaken();
    if (fFree || (piece && isOnMyWay(*piece))) event.stopPropagation();
}

void Condo::onClickToSit(MouseEvent& event) {
    removePopupDialogs();
    auto* piece = event.targetAs<SittableFurnitureObject>();
    if (mode_ != kModeNormal || editor_->isEditing() || event.ctrlKey() || event.shiftKey()) return;
    if (!piece || (!piece->canSit() && !isOnMyWay(*piece))) return;
    event.stopImmediatePropagation();
    // Where he sits he stays until the other seat is his: somebody may be quicker.
    townHandler_->requestSlot(userID_, piece->getClosestSeat(stage2d()->globalToLocal(event.stagePosition())));
}

// --- the server's answer ---

void Condo::updateSlot(int userid, int slot, bool fTaken) {
    auto* piece = editor_ ? editor_->getFurnitureObjectForSlot(slot) : nullptr;
    if (!piece) return;
    if (!fTaken) {
        piece->unsit(userid, slot, *world_);
        return updateTaken(*piece);
    }
    if (userid == userID_) {
        for (int other : townHandler_->slots().getSlotsOwned(userid)) {
            if (other != slot && !townHandler_->slots().isSlotTaken(other)) townHandler_->releaseSlot(other);
        }
        walkToSeat(*piece, slot);
    }
    updateTaken(*piece);
}

void Condo::walkToSeat(SittableFurnitureObject& piece, int slot) {
    const auto place = floorBefore(piece, slot);
    if (!place) return townHandler_->releaseSlot(slot);
    pathBlocked_ = false;
    world_->listen(WorldEvent::PATH_BLOCKED, this, &Condo::onPathBlocked);
    const bool fWalks = world_->walkTo(userID_, *place);
    world_->removeEventListener(WorldEvent::PATH_BLOCKED, {this, &Condo::onPathBlocked});
    if (fWalks) return;
    const Ref<FurnitureItem> item = editor_->getFurnitureItemForObject(&piece);
    if (pathBlocked_ && item) {
        showPopup(LS("condo.pathblockedtitle"), LS("condo.pathblocked", item->getName()), {500, 200});
    }
    townHandler_->releaseSlot(slot);
}

void Condo::onSlotWalkStop(WorldEvent& event) {
    if (!townHandler_) return;
    const int userid = event.getUserID();
    for (int slot : townHandler_->slots().getSlotsOwned(userid)) {
        if (isAtSeat(slot, userid)) return sit(slot, userid);
    }
    if (userid == userID_) townHandler_->releaseSlotForUser(userid);  // he has gone elsewhere
}

void Condo::onUserWalk(WorldEvent& event) {
    if (!townHandler_) return;
    const int userid = event.getUserID();
    for (int slot : townHandler_->slots().getSlotsOwned(userid)) {
        if (auto* piece = editor_->getFurnitureObjectForSlot(slot)) piece->unsit(userid, slot, *world_);
    }
    if (userid == userID_) townHandler_->releaseSlotForUser(userid, true);
}

}  // namespace zantalia
