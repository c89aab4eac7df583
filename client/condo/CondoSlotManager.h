#pragma once
#include <cstdint>
#include <vector>

namespace zantalia {

class SittableFurnitureObject;

// Who holds a seat of the room. Free, then reserved: he is on his way, then taken: he sits.
class SlotMutex {
public:
    void take(std::int32_t user) { hold(user, State::Taken); }
    void reserve(std::int32_t user) { hold(user, State::Reserved); }
    void release() { m_state = State::Available; }  // who held it last stays known
    void disable() { m_enabled = false; }           // its furniture is being moved
    void enable() { m_enabled = true; }
    std::int32_t getUserID() const { return m_user; }
    bool isAvailable() const { return m_state == State::Available; }
    bool isReserved() const { return m_state == State::Reserved; }
    bool isTaken() const { return m_state == State::Taken; }
    bool isEnabled() const { return m_enabled; }

private:
    enum class State { Available, Reserved, Taken };
    void hold(std::int32_t user, State state) {
        m_user = user;
        m_state = state;
    }

    std::int32_t m_user = 0;
    State m_state = State::Available;
    bool m_enabled = true;
};

// All seats of a room, by the server's numbers. A number that the room doesn't have is nobody's.
class CondoSlotManager {
public:
    void setSlotCount(int count);
    int getSlotCount() const { return int(m_slots.size()); }
    void setSlot(int slot, std::int32_t user, bool fTaken);
    void releaseSlot(int slot);
    void disableSlot(int slot);
    void enableSlot(int slot);
    void reserveSlot(int slot, std::int32_t user);
    void takeSlot(int slot, std::int32_t user);  // which he has reserved

    bool isSlotAvailable(int slot) const;
    bool isSlotTaken(int slot) const;
    bool isEnabled(int slot) const;
    bool isValidSlotIndex(int slot) const { return slot >= 0 && slot < getSlotCount(); }
    std::int32_t getSlotOwner(int slot, bool fTaken = false) const;  // -1: nobody
    std::vector<int> getSlotsOwned(std::int32_t user) const;
    bool hasAvailableSlot(const SittableFurnitureObject& piece) const;

private:
    std::vector<SlotMutex> m_slots;  // none before the server's first list
};

}  // namespace zantalia
