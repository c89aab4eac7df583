#pragma once
#include "client/model/Item.h"
#include "client/rooms/Position.h"
#include "runtime/Callback.h"

namespace zantalia {

class Room;
class RoomObject3D;
using runtime::Ref;

// Sweets that the seasons share, from first to last.
struct ItemRange {
    int first, last, step;
};
using PrizeItems = std::vector<int>;
PrizeItems itemsOf(std::initializer_list<ItemRange> ranges);
const PrizeItems& commonSweets();
const PrizeItems& biggerSweets();

// A thing that a season may give. Its picture is there before it is won.
class SeasonPrize : public runtime::Shared {
public:
    using Ready = runtime::Callback<void()>;

    // An unknown id leaves it without an item, and calls nobody.
    explicit SeasonPrize(int itemid, const Ready& onReady = nullptr);

    int itemid() const { return itemid_; }
    const Ref<Item>& item() const { return item_; }  // none until it is known
    // Comes up out of what held it, shines and is gone after four seconds.
    void riseFrom(Room& room, const Position& from) const;

private:
    int itemid_;
    Ref<Item> item_;
    Ref<RoomObject3D> picture_;
};

}  // namespace zantalia
