#pragma once
#include <optional>
#include <string>

#include "client/model/ItemList.h"
#include "client/model/RoomMessages.h"
#include "client/rooms/addons/RoomAddOn.h"
#include "client/ui/DialogBase2.h"
#include "runtime/Timer.h"

namespace zantalia {

class CacheInventory;
class ClothingRandomizer;
class RoomObject;
struct ParamsGetPlayerInfo;
class ToolTip;

// The surprise booth at Thread & Thimble, which dresses the player anew from his own wardrobe, for a fee. There is
// place for one.
class Randomizer : public RoomAddOn {
public:
    static constexpr std::int32_t kItemidFee = 3001503;  // its price is the fee

    Randomizer();
    ~Randomizer() override;

protected:
    void onStart() override;
    void onReturn() override;
    void onMyExit() override;
    void onMessage(const Message& message) override;

private:
    void receivedPayFee(const StatusReply& reply);
    void receivedEcho(const Echo& echo);
    void receivedChangedClothes(const AboutUser& news);
    void receivedSlots(const SlotList& list);
    void lookRound();
    void lookIntoPurse(ParamsGetPlayerInfo* info);
    void loseBooth();
    void receivedSlotChange(const SlotChange& change);
    void setOccupant(int userid);
    void onClickBooth();
    void enter();
    void onArrived();
    void walkOut();
    bool holdsBooth() const;
    void takeSlot(bool fTake);
    void giveBack();

    void requestInventory();
    void requestFee();
    void startRandomizer(const ItemList& things);
    void askForFee();
    void waitForAnswer(double patience);
    void onBuy();
    void onNobodyAnswered();
    void putOn();
    void dress();
    void onDressed();
    void openDoor();
    void closeDoor();
    void showError(const char* text, const char* title = "randomizer.title");

    Ref<Item> m_itemFee;
    int m_slotBooth = -1;
    Position m_positionBooth;
    std::int32_t m_useridBooth = 0;
    runtime::Weak<RoomObject> m_spriteBooth, m_roBoothDoor, m_roBoothAnimation;
    Ref<ToolTip> m_tooltip;
    bool m_fBoothDoorOpen = true;
    double m_timeStarted = 0;
    bool m_isInBooth = false, m_isPaying = false;
    double m_coinsBefore = 0;
    Ref<ClothingRandomizer> m_randomizer;
    Ref<CacheInventory> m_inventory;
    Ref<DialogBase2> m_dialog;
    Ref<runtime::Timer> m_dialogTimer;
};

}  // namespace zantalia
