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
    const std::int32_t user = event.getUserID();
    std::erase(m_users, user);  // he may have changed his clothes
    m_users.push_back(user);
    if (!m_townHandler) return;
    for (int slot : m_townHandler->slots().getSlotsOwned(user)) sit(slot, user);
}

void Condo::onUserExit(WorldEvent& event) {
    if (event.getUserID() == m_userID && m_userID != 0) onLeaveCondo();
    std::erase(m_users, event.getUserID());
    if (m_townHandler) m_townHandler->enableSlotsOf(event.getUserID());
}

// Who is still on the way sits down once he is there.
void Condo::sit(int slot, std::int32_t user) {
    const CondoSlotManager& slots = m_townHandler->slots();
    if (!slots.isEnabled(slot) || slots.getSlotOwner(slot) != user || slots.isSlotAvailable(slot)) return;
    if (!isAtSeat(slot, user)) return;
    m_townHandler->takeSlot(slot, user);
    m_editor->getFurnitureObjectForSlot(slot)->sit(user, slot, *m_world);
}

bool Condo::isAtSeat(int slot, std::int32_t user) const {
    const auto* piece = m_editor->getFurnitureObjectForSlot(slot);
    const auto place = piece ? floorBefore(*piece, slot) : std::nullopt;
    const auto at = m_world->getCharacterLocation(user);
    return place && at && at->isNearTo(*place, kThere);
}

std::optional<Position> Condo::floorBefore(const SittableFurnitureObject& piece, int slot) const {
    auto position = piece.getPositionForSeat(slot);
    if (position) position->m_c = piece.getPosition().m_c;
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
    const bool fTaken = !m_townHandler->slots().hasAvailableSlot(piece);
    piece.setAllSlotsTaken(fTaken);
    m_editor->updateFurnitureCursor(&piece);
}

void Condo::enableSlots(FurnitureObject& object) {
    auto* piece = dynamic_cast<SittableFurnitureObject*>(&object);
    if (!piece || piece->getNumSeats() == 0) return;
    const CondoSlotManager& slots = m_townHandler->slots();
    for (int slot : piece->getAssignedSlots()) {
        m_townHandler->enableSlot(slot);
        const std::int32_t user = slots.getSlotOwner(slot, true);
        if (user > 0 && std::ranges::find(m_users, user) != m_users.end()) sit(slot, user);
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
        const std::int32_t user = m_townHandler->slots().getSlotOwner(slot);
        m_townHandler->disableSlot(m_userID, slot);
        if (user > 0) piece->unsit(user, slot, *m_world);
    }
}

void Condo::letStandUp(SittableFurnitureObject& piece) {
    for (int slot : piece.getAssignedSlots()) {
        const std::int32_t user = m_townHandler->slots().getSlotOwner(slot);
        if (user > 0) piece.unsit(user, slot, *m_world);
    }
}

// --- a tap on a seat ---

bool Condo::isOnMyWay(const SittableFurnitureObject& piece) const {
    const CondoSlotManager& slots = m_townHandler->slots();
    return std::ranges::any_of(
        slots.getSlotsOwned(m_userID), [&](int slot) { return piece.hasSlot(slot) && !slots.isSlotTaken(slot); });
}

void Condo::onMouseDownOnSeat(MouseEvent& event) {
    const auto* piece = event.targetAs<SittableFurnitureObject>();
    if (event.shiftKey() || m_mode == kModeEdit || m_editor->isEditing()) return;
    const bool fFree = piece && piece->getNumSeats() > 0 && !piece->isAllSlotsTaken();
    if (fFree || (piece && isOnMyWay(*piece))) event.stopPropagation();
}

void Condo::onClickToSit(MouseEvent& event) {
    removePopupDialogs();
    auto* piece = event.targetAs<SittableFurnitureObject>();
    if (m_mode != kModeNormal || m_editor->isEditing() || event.ctrlKey() || event.shiftKey()) return;
    if (!piece || (!piece->canSit() && !isOnMyWay(*piece))) return;
    event.stopImmediatePropagation();
    // Where he sits he stays until the other seat is his: somebody may be quicker.
    m_townHandler->requestSlot(m_userID, piece->getClosestSeat(stage2d()->globalToLocal(event.stagePosition())));
}

// --- the server's answer ---

void Condo::updateSlot(std::int32_t user, int slot, bool fTaken) {
    auto* piece = m_editor ? m_editor->getFurnitureObjectForSlot(slot) : nullptr;
    if (!piece) return;
    if (!fTaken) {
        piece->unsit(user, slot, *m_world);
        return updateTaken(*piece);
    }
    if (user == m_userID) {
        for (int other : m_townHandler->slots().getSlotsOwned(user)) {
            if (other != slot && !m_townHandler->slots().isSlotTaken(other)) m_townHandler->releaseSlot(other);
        }
        walkToSeat(*piece, slot);
    }
    updateTaken(*piece);
}

void Condo::walkToSeat(SittableFurnitureObject& piece, int slot) {
    const auto place = floorBefore(piece, slot);
    if (!place) return m_townHandler->releaseSlot(slot);
    m_pathBlocked = false;
    m_world->listen(WorldEvent::PATH_BLOCKED, this, &Condo::onPathBlocked);
    const bool fWalks = m_world->walkTo(m_userID, *place);
    m_world->removeEventListener(WorldEvent::PATH_BLOCKED, {this, &Condo::onPathBlocked});
    if (fWalks) return;
    const Ref<FurnitureItem> item = m_editor->getFurnitureItemForObject(&piece);
    if (m_pathBlocked && item) {
        showPopup(LS("condo.pathblockedtitle"), LS("condo.pathblocked", item->getName()), {500, 200});
    }
    m_townHandler->releaseSlot(slot);
}

void Condo::onSlotWalkStop(WorldEvent& event) {
    if (!m_townHandler) return;
    const std::int32_t user = event.getUserID();
    for (int slot : m_townHandler->slots().getSlotsOwned(user)) {
        if (isAtSeat(slot, user)) return sit(slot, user);
    }
    if (user == m_userID) m_townHandler->releaseSlotForUser(user);  // he has gone elsewhere
}

void Condo::onUserWalk(WorldEvent& event) {
    if (!m_townHandler) return;
    const std::int32_t user = event.getUserID();
    for (int slot : m_townHandler->slots().getSlotsOwned(user)) {
        if (auto* piece = m_editor->getFurnitureObjectForSlot(slot)) piece->unsit(user, slot, *m_world);
    }
    if (user == m_userID) m_townHandler->releaseSlotForUser(user, true);
}

}  // namespace zantalia
