#pragma once
#include <optional>
#include <string>
#include <vector>

#include "client/rooms/Position.h"
#include "runtime/Xml.h"

namespace zantalia {

// What thrown things can meet in a room, besides people.
class RoomThrowSettings {
public:
    void readFromXML(const runtime::Xml& room);

    struct Target {
        std::string object;  // its name
        std::string opener;  // in the address of what does there as a tap does; empty: nothing
    };
    const std::vector<Target>& getTargets() const { return targets_; }
    // Where a step from one position to the next meets the back wall or the floor.
    std::optional<Position> getVerticalCollision(const Position& before, const Position& now) const;
    std::optional<Position> getHorizontalCollision(const Position& before, const Position& now) const;
    int getBackWallDepth() const { return back_; }
    int getFloorHeight() const { return floor_; }

private:
    std::vector<Target> targets_;
    int back_ = 0, floor_ = 0;
};

}  // namespace zantalia
