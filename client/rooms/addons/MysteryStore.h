#pragma once
#include "client/rooms/addons/RoomAddOn.h"
#include "client/rooms/addons/ShopDoor.h"
#include "runtime/Clip.h"

namespace zantalia {

class WorldEvent;

// A shop that grows out of the ground when the player comes near, once a run of the program. The mole before it opens
// the door.
class MysteryStore : public runtime::Shared {
public:
    explicit MysteryStore(RoomAddOn& room);
    void close() { door_->close(); }

private:
    Ref<RoomObject> add(const Ref<DisplayObject>& picture, const runtime::Xml& asset) const;
    void onBuilding(const Ref<DisplayObject>& picture);
    void onMole(const Ref<DisplayObject>& picture);
    void onWalkStop(WorldEvent& event);
    bool isPlayerNear() const;
    void grow();
    void show();

    RoomAddOn& room_;  // owns it
    runtime::Xml mart_;
    Ref<ShopDoor> door_;
    Ref<runtime::Clip> growing_;
    runtime::Weak<RoomObject> building_, mole_;
    bool fOpen_ = false, fWaiting_ = false;
};

}  // namespace zantalia
