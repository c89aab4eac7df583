#pragma once
#include "client/roomgames/jobs/OrderBubble.h"
#include "client/roomgames/jobs/diner/FoodItem.h"

namespace zantalia {

// The place before one seat: empty, waited for, or with a dish on it.
class Plate : public runtime::Shared {
public:
    Plate(JobRoom& room, int slotNum);

    void showOrder(const FoodItem& food, int userid);
    void startFading(double from = 0);
    void showFoodDelivered(const FoodItem& food, int userid, int deliveredBy);
    void clear();

    int SlotNum() const { return slotNum_; }
    const std::string& food() const { return food_; }  // empty: there is none
    bool IsOrderPending() const { return bool(bubble_); }
    bool isServed() const { return !food_.empty() && !bubble_; }
    int UserID() const { return userid_; }
    int DeliveredBy() const { return deliveredBy_; }
    double ColorOffSet() const { return bubble_ ? bubble_->ColorOffSet() : 0; }
    // A tap on the table, and on the thought while that is what somebody carries; none: nobody may.
    void arm(const runtime::Callback<void()>& onClick);
    void enableThought(bool fEnable, bool fGlows);

private:
    JobRoom& room_;
    const int slotNum_;
    int userid_ = 0, deliveredBy_ = 0;
    std::string food_;
    Ref<OrderBubble> bubble_;
    Ref<runtime::Sprite> table_;
    runtime::Callback<void()> onClick_;
};

}  // namespace zantalia
