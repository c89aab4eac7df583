#pragma once
#include <string>

namespace zantalia {

class WorldClient;

// When the world client lets the seasons' treats into its rooms.
class Seasons {
public:
    static void onWorldStart();
    static void onServerTime(WorldClient& world, double now);
    static void onRoomLoaded(WorldClient& world);
    static void onInRoom(WorldClient& world);  // the server says so

    // For developers: "treats christmas", "treats halloween" or "eggs", from now on. The player gets the basket for it.
    static bool begin(WorldClient& world, const std::string& season);
};

}  // namespace zantalia
