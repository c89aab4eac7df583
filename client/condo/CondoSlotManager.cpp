#include "client/condo/CondoSlotManager.h"

#include "client/condo/SittableFurnitureObject.h"

namespace zantalia {

void CondoSlotManager::setSlotCount(int count) {
    if (count == getSlotCount()) return;
    slots_.assign(std::size_t(count), {});
    SittableFurnitureObject::maxSlotIndex_ = count - 1;
}

void CondoSlotManager::setSlot(int slot, int userid, bool fTaken) {
    if (!isValidSlotIndex(slot)) return;
    fTaken ? slots_[std::size_t(slot)].take(userid) : slots_[std::size_t(slot)].release();
}

void CondoSlotManager::releaseSlot(int slot) {
    if (isValidSlotIndex(slot)) slots_[std::size_t(slot)].release();
}
void CondoSlotManager::disableSlot(int slot) {
    if (isValidSlotIndex(slot)) slots_[std::size_t(slot)].disable();
}
void CondoSlotManager::enableSlot(int slot) {
    if (isValidSlotIndex(slot)) slots_[std::size_t(slot)].enable();
}
void CondoSlotManager::reserveSlot(int slot, int userid) {
    if (isEnabled(slot)) slots_[std::size_t(slot)].reserve(userid);
}

void CondoSlotManager::takeSlot(int slot, int userid) {
    if (!isValidSlotIndex(slot)) return;
    SlotMutex& holder = slots_[std::size_t(slot)];
    if (holder.isReserved() && holder.getUserID() == userid) holder.take(userid);
}

bool CondoSlotManager::isSlotAvailable(int slot) const {
    return isEnabled(slot) && slots_[std::size_t(slot)].isAvailable();
}
bool CondoSlotManager::isSlotTaken(int slot) const {
    return isValidSlotIndex(slot) && slots_[std::size_t(slot)].isTaken();
}
bool CondoSlotManager::isEnabled(int slot) const {
    return isValidSlotIndex(slot) && slots_[std::size_t(slot)].isEnabled();
}

int CondoSlotManager::getSlotOwner(int slot, bool fTaken) const {
    if (!isValidSlotIndex(slot) || (fTaken && !isSlotTaken(slot))) return -1;
    return slots_[std::size_t(slot)].getUserID();
}

std::vector<int> CondoSlotManager::getSlotsOwned(int userid) const {
    std::vector<int> owned;
    for (int slot = getSlotCount() - 1; slot >= 0; --slot) {
        const SlotMutex& holder = slots_[std::size_t(slot)];
        if (holder.getUserID() == userid && !holder.isAvailable()) owned.push_back(slot);
    }
    return owned;
}

bool CondoSlotManager::hasAvailableSlot(const SittableFurnitureObject& piece) const {
    if (piece.getNumSeats() == 0) return false;
    if (slots_.empty()) return true;
    for (int slot = 0; slot < getSlotCount(); ++slot) {
        if (piece.hasSlot(slot) && slots_[std::size_t(slot)].isAvailable()) return true;
    }
    return false;
}

}  // namespace zantalia
