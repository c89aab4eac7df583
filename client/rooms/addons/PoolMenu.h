#pragma once
#include "client/rooms/addons/RoomAddOn.h"

namespace zantalia {

// The games of the street's pool table on a small panel. Nobody has found the balls yet.
class PoolMenu : public RoomAddOn {
public:
    PoolMenu();
};

}  // namespace zantalia
