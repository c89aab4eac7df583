#include "client/rooms/RoomAhead.h"

#include "client/boot/Interface.h"
#include "client/rooms/RoomAssets.h"

namespace zantalia {

RoomAhead::RoomAhead(const std::string& room)
    : url_(Interface::imagePathOffset() + "i/world/" + room),
      description_(runtime::make<LoadHelper>(
          std::vector{url_ + "/room.xml"}, LoadHelper::Complete(this, &RoomAhead::onDescription), nullptr, true)) {}

void RoomAhead::onDescription(LoadHelper& file) {
    const runtime::Xml room = file.getXML(0);
    for (const runtime::Xml& asset : room.child("Assets").children("Asset")) {
        if (asset["file"].ends_with(".svg")) art_.push_back(ArtFile::get(RoomAssets::addressOf(url_, asset["file"])));
    }
}

}  // namespace zantalia
