#pragma once
#include "client/roomgames/jobs/diner/Plate.h"

namespace zantalia {

// Tansy's Diner. Guests order at their tables; up to two servers change behind the kitchen door, have the machines make
// the food, and carry it over.
class Rediv : public JobRoom {
public:
    Rediv();
    ~Rediv() override;

    bool isServer(int userid) const { return slotOf(userid, "server"); }
    bool isWorkedWith(const runtime::Rect& box, const DisplayObject& space) const override;

protected:
    void onStart() override;
    void onLoaded() override;
    void onMyExit() override;
    void onEntry(int userid) override;
    void onExit(int userid) override;
    bool maySit() const override { return !isServer(myId()); }
    void onReceivedStart(const WorkStarted& news) override;
    void onSlotMade(Slot& slot) override;
    void onTaken(Slot& slot, int userid) override;
    void onFreed(Slot& slot, int userid) override;
    void onControls() override;
    void onEchoMessage(int userid, const Words& words) override;
    void onMyMove(const Position&) override { closeMenu(); }
    void onJobTimerExpire(Job&) override { quit(); }
    void onReceivedEnd() override { quit(); }
    void endShift() override;
    void dress(int userid) override;

private:
    // --- the job, and the kitchen door ---
    bool onDoor();
    void changeClothes(int userid);
    void comeOut(int userid);
    void goBehindDoor();
    void moveDoor(bool fOpen);

    // --- orders: RedivOrders.cpp ---
    bool openMenu(const std::string& card);
    void closeMenu();
    void order(int food);
    void onOrderEcho(int userid, const Words& words);
    void timeMyOrder();
    void onArrivedOrder(Plate& plate, int server);
    void onPlate(Plate& plate);
    bool bringsFor(const Plate& plate) const;  // the player holds what is ordered there
    void serve(int seat);
    void tellMyOrder(int newcomer);
    void noteDelivery(int server);
    Plate* plateOf(const std::string& number) const;
    Plate* myPlate() const;
    const FoodItem* foodNamed(const std::string& name) const;
    bool isItemOrdered(const std::string& food) const;

    // --- machines and counter: RedivKitchen.cpp ---
    struct Machine {
        Ref<runtime::Sprite> lamp, dish;
        bool fWorks = false, fReady = false;
    };
    void onMachine(const std::string& food);
    void prepareFoodItem(const std::string& food);
    void showPreparedFoodItem(const std::string& food);
    void removePreparedFoodItem(const std::string& food);
    void updateKitchen();

    std::vector<FoodItem> foods_;
    std::vector<Ref<Plate>> plates_;
    std::map<std::string, Machine> machines_;
    Ref<JobSign> prompt_;
    Ref<runtime::Sprite> menu_;
    int delivered_ = 0, missed_ = 0, othersInARow_ = 0;
    Ref<Cancellable> lapse_, dismissal_, changing_;
    std::map<int, Ref<runtime::Timer>> serverTimers_;  // how long each server has let the player wait
    Ref<runtime::Timer> eating_;
};

}  // namespace zantalia
