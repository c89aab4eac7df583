/*
 * Puts a golden key on the floor of a room and takes it away again. The place is read beforehand;
 * a click on the key goes to the room's world.
 */
#include "client/rooms/GoldenKeySettings.h"

#include "client/rooms/Room.h"
#include "client/rooms/RoomGridComplex.h"
#include "client/rooms/RoomPlaces.h"
#include "client/rooms/RoomWorld.h"

namespace zantalia {

void GoldenKeySettings::readFromXML(const runtime::Xml& room) {
    if (const runtime::Xml key = room.child("GoldenKey")) position_ = readPosition(key);
}

void GoldenKeySettings::addToRoom(Room& room, const std::string& imageURL) {
    // Takes an earlier key away first, so there is at most one.
    remove();
    key_ = runtime::make<RoomObject3D>(position_ ? *position_ : room.getMiddle(), kRoomUnit);
    key_->setName("golden_key");
    key_->loadAssets({imageURL});
    key_->setButtonMode(true);
    // The handler keeps a reference to the room, so the room must outlive the key's listener.
    key_->listen("click", key_.get(), [&room](runtime::Event& event) {
        event.stopPropagation();  // no walk to it
        if (room.getWorld()) room.getWorld()->grabGoldenKey();
    });
    room.addItem(key_, key_->getPosition());
}

void GoldenKeySettings::remove() {
    if (!key_) return;
    key_->destroy();
    key_->removeFromParent();
    key_ = nullptr;
}

}  // namespace zantalia
