#pragma once
#include <vector>

namespace zantalia {

class SittableFurnitureObject;

// Who holds a seat of the room. Free, then reserved: he is on his way, then taken: he sits.
class SlotMutex {
public:
    void take(int userid) { hold(userid, State::Taken); }
    void reserve(int userid) { hold(userid, State::Reserved); }
    void release() { state_ = State::Available; }  // who held it last stays known
    void disable() { enabled_ = false; }           // its furniture is being moved
    void enable() { enabled_ = true; }
    int getUserID() const { return user_; }
    bool isAvailable() const { return state_ == State::Available; }
    bool isReserved() const { return state_ == State::Reserved; }
    bool isTaken() const { return state_ == State::Taken; }
    bool isEnabled() const { return enabled_; }

private:
    enum class State { Available, Reserved, Taken };
    void hold(int userid, State state) {
        user_ = userid;
        state_ = state;
    }

    int user_ = 0;
    State state_ = State::Available;
    bool enabled_ = true;
};

// All seats of a room, by the server's numbers. A number that the room doesn't have is nobody's.
class CondoSlotManager {
public:
    void setSlotCount(int count);
    int getSlotCount() const { return int(slots_.size()); }
    void setSlot(int slot, int userid, bool fTaken);
    void releaseSlot(int slot);
    void disableSlot(int slot);
    void enableSlot(int slot);
    void reserveSlot(int slot, int userid);
    void takeSlot(int slot, int userid);  // which he has reserved

    bool isSlotAvailable(int slot) const;
    bool isSlotTaken(int slot) const;
    bool isEnabled(int slot) const;
    bool isValidSlotIndex(int slot) const { return slot >= 0 && slot < getSlotCount(); }
    int getSlotOwner(int slot, bool fTaken = false) const;  // -1: nobody
    std::vector<int> getSlotsOwned(int userid) const;
    bool hasAvailableSlot(const SittableFurnitureObject& piece) const;

private:
    std::vector<SlotMutex> slots_;  // none before the server's first list
};

}  // namespace zantalia
