#pragma once
#include <set>

#include "client/roomgames/jobs/bakery/CakeOrder.h"
#include "client/roomgames/jobs/bakery/CakeShape.h"
#include "client/roomgames/jobs/bakery/FrostingStation.h"
#include "client/roomgames/jobs/bakery/GameMenu.h"

namespace zantalia {

// The bakery in the mushroom, Vira Varur. Guests choose a cake from the card; the baker bakes its shape, frosts it in
// its colour and brings it. Whoever got his cake wears it.
class ViraVarur : public JobRoom {
public:
    ViraVarur();
    ~ViraVarur() override;

    bool isBaker() const { return isMe(holderOf("baker")); }
    bool isWorkedWith(const runtime::Rect& box, const DisplayObject& space) const override;
    const DisplayObject* tapsNext() const override { return frosting_ ? frosting_->glowing() : nullptr; }

protected:
    void onStart() override;
    void onLoaded() override;
    void onMyEntry() override;
    void onAction(const std::string& target) override;
    void onMyExit() override;
    void onEntry(int userid) override;
    void onExit(int userid) override;
    void onSlotMade(Slot& slot) override;
    void onTaken(Slot& slot, int userid) override;
    void onFreed(Slot& slot, int userid) override;
    void onControls() override;
    void onEchoMessage(int userid, const Words& words) override;
    void onReceivedStart(const WorkStarted& news) override;
    bool maySit() const override { return !isBaker(); }
    void onJobTimerExpire(Job&) override { quit(); }
    void onReceivedEnd() override { quit(); }
    void endShift() override;
    void dress(int userid) override;

private:
    // --- orders: ViraVarurOrders.cpp ---
    bool openMenu();
    void closeMenu();
    void order(int shape);
    void showOrder(int userid, const std::string& shape, const std::string& color, double offset = 0);
    void removeOrder(int userid);
    void answerOrderInfo(int requester);
    void onDelivered(int baker, int customer);
    void deliverTo(int customer);
    void takeOffAroundCake(int userid);
    void dressAfterCake(int userid);
    int armBubbles();  // how many wait for what the baker holds
    void disarmBubbles();
    const CakeShape* shapeNamed(const std::string& name) const;

    // --- the job and the counter ---
    void askForJob(bool fAgain);
    void prepareCake(const std::string& shape);
    void pickUpCake(int userid, const std::string& shape);
    void chooseFrosting(const std::string& color);
    void startFrosting(int userid, const std::string& color);
    void pickUpFrostedCake(int userid);
    void showCake(const Ref<runtime::Sprite>& place, const std::string& picture, const std::string& name,
                  const runtime::Callback<void()>& onTap);
    void clearCounter();

    std::vector<CakeShape> shapes_;
    std::map<int, CakeOrder> orders_;  // by who waits
    std::set<int> visible_;            // who is here
    Ref<GameMenu> games_;
    Ref<runtime::Sprite> bakerWanted_, leaveJob_, menu_, place_;
    std::vector<Ref<runtime::Sprite>> cakeButtons_;
    Ref<runtime::Sprite> oven_, table_, poof_;
    Ref<FrostingStation> frosting_;
    Ref<Cancellable> step_, orderInfo_;
    std::string baking_, carried_;  // shapes: in the oven, and taken from there
    std::string frosted_, color_;   // the cake that stands on the table, or stood there last
    bool fReady_ = false;           // the baker, here, holds a frosted cake
    int completed_ = 0, lost_ = 0;
};

}  // namespace zantalia
