#pragma once
#include "client/model/Item.h"
#include "client/roomgames/races/RaceMessages.h"
#include "runtime/DisplayObject.h"

namespace zantalia {

// What the owner of the first or second lane wins: coins, or an item for his body.
class RacePrize : public runtime::Shared {
public:
    explicit RacePrize(int position) : position_(position) {}
    void readFromMessage(const RacePrizeNews& news);

    int position() const { return position_; }
    int count() const { return count_; }             // of coins
    const Ref<Item>& item() const { return item_; }  // none: coins
    std::string name() const;
    // So wide; coins so high. An item shows once its picture has come.
    Ref<runtime::DisplayObject> getImage(double width) const;

    // For a player with this body: 1 female, 2 male.
    bool fits(int body) const { return !item_ || int(item_->canWear_) == body; }
    static int myBody();

private:
    const int position_;
    int count_ = 0;
    Ref<Item> item_;
};

}  // namespace zantalia
