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
    static constexpr int kItemidFee = 3001503;  // its price is the fee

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

    Ref<Item> itemFee_;
    int slotBooth_ = -1;
    Position positionBooth_;
    int useridBooth_ = 0;
    runtime::Weak<RoomObject> spriteBooth_, roBoothDoor_, roBoothAnimation_;
    Ref<ToolTip> tooltip_;
    bool fBoothDoorOpen_ = true;
    double timeStarted_ = 0;
    bool isInBooth_ = false, isPaying_ = false;
    double coinsBefore_ = 0;
    Ref<ClothingRandomizer> randomizer_;
    Ref<CacheInventory> inventory_;
    Ref<DialogBase2> dialog_;
    Ref<runtime::Timer> dialogTimer_;
};

}  // namespace zantalia
