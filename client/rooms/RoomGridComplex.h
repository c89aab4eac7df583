#pragma once
#include <memory>

#include "client/rooms/RoomGrid.h"
#include "runtime/Sprite.h"

namespace zantalia {

using runtime::Ref;

class Camera3D;

// All floors of a room. One leads to the next from its exit to that one's entry.
class RoomGridComplex : public runtime::Shared {
public:
    using Path = RoomGrid::Path;

    explicit RoomGridComplex(const Camera3D& camera);

    void addGrid(RoomGrid grid, const Position& enter, const Position& exit);
    RoomGrid* getGrid(int index) const;  // none out of range
    RoomGrid* getGridForC(double c) const;
    const Path& getPerimeter() const;

    // Of the ground that is seen at a point of the room.
    Position getGridPosition(Point screen) const;
    bool canMoveTo(const Position& p) const;
    bool canMoveToPoint(Point screen) const;
    std::optional<Position> getClosestLegalPosition(const Position& p, const Position& otherEnd) const;
    std::optional<Path> getShortestPath(const Position& start, const Position& end) const;

    const Ref<runtime::Sprite>& getDisplayObject() const { return display_; }
    void toggleGridDraw();
    void drawGrid();
    void drawPath(const Position& from, const Path& path);

private:
    struct Floor {
        RoomGrid grid;
        Position enter, exit;
    };
    int floorAt(const Position& p) const;

    const Camera3D& camera_;
    std::vector<std::unique_ptr<Floor>> floors_;
    Ref<runtime::Sprite> display_, path_;
    bool fDraw_ = false;
};

}  // namespace zantalia
