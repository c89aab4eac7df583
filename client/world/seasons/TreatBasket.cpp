#include "client/world/seasons/TreatBasket.h"

#include "client/boot/Interface.h"
#include "client/rooms/Room.h"
#include "client/rooms/RoomPlaces.h"
#include "client/world/RoomObject3D.h"
#include "client/world/seasons/HolidayTreats.h"
#include "client/world/seasons/SeasonPlaces.h"

namespace zantalia {

TreatBasket::~TreatBasket() = default;

int TreatBasket::getNPC() const { return location_.npc; }

void TreatBasket::addToRoom(Room& room) {
    basket_ = nullptr;
    picture_.clear();
    if (room.name() != location_.room) return;
    room_ = &room;
    constexpr double kBenches = 300, kSize = 0.75;  // stand at the floor's edge
    const Position edge = nearestFloor(room, location_.position);
    position_ = nearestFloor(room, {edge.a, edge.b - kBenches, edge.c});
    basket_ = runtime::make<RoomObject3D>(position_, kSize * kRoomUnit);
    basket_->setName("treat_basket");
    basket_->setButtonMode(true);
    basket_->listen("click", this, &TreatBasket::onClick);
    enableClick(true);
    room.addItem(basket_, position_);
}

void TreatBasket::updateImage(const std::string& path) {
    if (!basket_ || picture_ == path) return;
    picture_ = path;
    basket_->removeChildren();
    basket_->loadAssets({Interface::imagePathOffset() + path + ".svg"});
}

void TreatBasket::refill() {
    fEmpty_ = false;
    updateImage(season_.season().full);
}

void TreatBasket::onClick(runtime::Event& event) {
    event.stopPropagation();  // no walk to it
    if (season_.collectTreat(*this)) enableClick(false);
}

void TreatBasket::enableClick(bool fEnable) {
    if (basket_) basket_->setMouseEnabled(fEnable);
}

void TreatBasket::onEarnedItem(bool, const SeasonPrize& prize) {
    constexpr double kRim = 150;
    fEmpty_ = true;
    enableClick(true);
    if (basket_ && room_) prize.riseFrom(*room_, {position_.a, position_.b, position_.c + kRim});
}

}  // namespace zantalia
