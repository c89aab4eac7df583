#pragma once
#include "client/roomgames/jobs/JobRoom.h"
#include "client/roomgames/jobs/bar/DrinkAnimation.h"

namespace zantalia {

// The bar, Half Sunk. One at a time fills glasses behind it and sends them over the counter; whoever is thirsty comes
// and takes the one that stands there.
class Vuzideriv : public JobRoom {
public:
    Vuzideriv();
    ~Vuzideriv() override;

protected:
    void onStart() override;
    void onLoaded() override;
    void onMyExit() override;
    void onEntry(int userid) override;
    void onMessage(const Message& message) override;
    void onSlotMade(Slot& slot) override;
    void onTaken(Slot& slot, int userid) override;
    void onFreed(Slot& slot, int userid) override;
    void onControls() override;
    void onEchoMessage(int userid, const Words& words) override;
    void onMyMove(const Position& to) override;
    void onJobTimerExpire(Job&) override { leaveJob(); }
    void onReceivedEnd() override { leaveJob(); }
    void dress(int userid) override;

private:
    // --- Bartender: the job ---
    bool isBartender() const { return slotOf(myId(), "waiter"); }
    void onHelpWanted();
    void hireBartender(Slot& slot, int userid);
    void retireBartender(Slot& slot, int userid);
    void leaveJob();

    // --- the drink on the bar ---
    void makeDrink();
    void pourDrink();
    void broadcastDrinkOnBar(const Position& place, bool fAnimation);
    void addDrinkFromMessage(const DrinkPoured& drink);
    bool isDrinkOnBar() const { return drink_->visible(); }
    void removeDrinkFromBar();

    // --- Customer: who fetches it ---
    void requestPickUpDrink();
    bool hasDrink(int userid) const;
    void pickUpDrink(const Slot& slot);
    void carryDrink(int userid);
    void removeDrink(int userid);
    std::optional<Position> getCharacterPositionForDrink() const;

    Ref<JobSign> spriteHelpWanted_, spritePourDrink_, spriteLeaveJob_;
    bool isBehindBar_ = false;
    bool fKnowsBar_ = false;  // what stands there, since he came in or back
    Ref<RoomObject3D> drink_;
    Ref<DrinkAnimation> flight_;
    Ref<Cancellable> drinkTimer_;
};

}  // namespace zantalia
