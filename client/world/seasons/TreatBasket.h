#pragma once
#include "client/rooms/Position.h"
#include "runtime/EventDispatcher.h"

namespace zantalia {

class HolidayTreats;
class Room;
class RoomObject3D;
class SeasonPrize;
struct BasketLocation;
using runtime::Ref;

// One of a season's baskets, in the room where it belongs.
class TreatBasket : public runtime::Shared {
public:
    TreatBasket(HolidayTreats& season, const BasketLocation& location) : season_(season), location_(location) {}
    ~TreatBasket() override;

    void addToRoom(Room& room);
    bool isEmpty() const { return fEmpty_; }
    void updateImage(const std::string& path);
    void refill();
    void onEarnedItem(bool fSuccess, const SeasonPrize& prize);
    void enableClick(bool fEnable);
    int getNPC() const;
    const Position& getPosition() const { return position_; }

private:
    void onClick(runtime::Event& event);

    HolidayTreats& season_;  // holds it
    const BasketLocation& location_;
    Position position_;
    runtime::Weak<Room> room_;
    Ref<RoomObject3D> basket_;  // none in other rooms
    std::string picture_;
    bool fEmpty_ = false;
};

}  // namespace zantalia
