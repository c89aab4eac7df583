#pragma once
#include <map>
#include <set>

#include "client/condo/CondoSlotManager.h"
#include "client/condo/FurnitureItem.h"
#include "client/model/RoomMessages.h"
#include "client/protocol/Message.h"

namespace zantalia {

class Condo;
class WorldClientInterface;
class WorldEvent;

// What all who are in a home share: who sits where, and furniture that moves. It goes on the room's own connection.
class CondoTownMessageHandler : public runtime::Shared {
public:
    CondoTownMessageHandler(Condo& condo, Ref<WorldClientInterface> world);
    void close();

    // --- seats ---
    bool requestSlot(int userid, int slot);  // for the player himself; false: somebody has it
    void releaseSlot(int slot);              // somebody else's is given up by his own program
    void releaseSlotForUser(int userid, bool fOnlyTaken = false);
    void disableSlot(int userid, int slot);
    void enableSlot(int slot);       // told to those who heard that it is disabled
    void enableSlotsOf(int userid);  // he has gone, perhaps with their furniture in his hand
    bool takeSlot(int slot, int userid);
    const CondoSlotManager& slots() const { return slots_; }

    // --- furniture ---
    void broadcastFurnitureUpdate(int owner, const std::vector<Ref<FurnitureItem>>& items);
    void sendEcho(int userid, const std::string& text);

    void receivedMessage(const Message& message);

private:
    void onMessage(WorldEvent& event);
    void sendSlotChange(int userid, int slot, bool fTake);
    void receivedSlots(const std::vector<UserStatus>& list);
    void receivedSlotChange(const SlotChange& change);
    void receivedEcho(const FurnitureEcho& echo);
    void receivedFurnitureUpdate(const FurnitureEcho& echo);
    void receivedChat(const RoomChat& chat);
    bool isMine(int slot) const;

    Condo* condo_;
    Ref<WorldClientInterface> world_;
    CondoSlotManager slots_;
    std::set<int> pending_;        // asked for, and not answered yet
    std::set<int> disabled_;       // by this program
    std::set<int> movedByOthers_;  // ranks of furniture, since he himself has last moved it
    // Slots whose furniture somebody else has in hand.
    std::map<int, int> disabledBy_;
};

}  // namespace zantalia
