#include "client/roomgames/jobs/diner/Plate.h"

namespace zantalia {

using runtime::make;

Plate::Plate(JobRoom& room, int slotNum) : room_(room), slotNum_(slotNum) {
    table_ = make<runtime::Sprite>();
    table_->setMouseChildren(false);
    table_->listen("click", this, [this] {
        const runtime::Callback<void()> tapped = onClick_;
        if (tapped) tapped();
    });
    room.put(table_, "plate" + std::to_string(slotNum + 1));
    arm(nullptr);
}

void Plate::arm(const runtime::Callback<void()>& onClick) {
    onClick_ = onClick;
    table_->setTouchable(bool(onClick));
    table_->setButtonMode(bool(onClick));
}

void Plate::enableThought(bool fEnable, bool fGlows) {
    if (!bubble_) return;
    bubble_->arm(fEnable ? onClick_ : nullptr);
    JobRoom::glow(bubble_.get(), fGlows);
}

void Plate::clear() {
    if (const Ref<OrderBubble> bubble = std::exchange(bubble_, nullptr)) bubble->remove();
    table_->removeChildren();
    arm(nullptr);
    food_.clear();
    userid_ = deliveredBy_ = 0;
}

void Plate::showOrder(const FoodItem& food, int userid) {
    constexpr int kShades = 2;  // at once
    clear();
    food_ = food.name;
    userid_ = userid;
    constexpr double kWidth = 70, kHeight = 48;
    table_->addChild(JobRoom::tapArea("place", kWidth, kHeight));  // the dish will stand there
    bubble_ = make<OrderBubble>(
        room_, userid, OrderBubble::Look{food.leftBubble, food.rightBubble, kShades * kReddensEvery, kShades});
    bubble_->show();
}

void Plate::startFading(double from) {
    if (bubble_) bubble_->startFading(from);
}

void Plate::showFoodDelivered(const FoodItem& food, int userid, int deliveredBy) {
    constexpr double kDishScale = 0.5;
    clear();
    food_ = food.name;
    userid_ = userid;
    deliveredBy_ = deliveredBy;
    room_.loadPicture(food.dish, {this, [this, name = food.name](const Ref<DisplayObject>& picture) {
                                      if (food_ == name) table_->addChild(picture)->setScale(kDishScale);
                                  }});
}

}  // namespace zantalia
