#pragma once
#include <optional>
#include <vector>

#include "client/rooms/Position.h"
#include "runtime/Geometry.h"
#include "runtime/Xml.h"

namespace zantalia {

using runtime::Point;

// One floor that people walk on: flat, or a ramp. Squares are free or blocked.
class RoomGrid {
public:
    using Path = std::vector<Position>;
    enum State { kFree = 0, kBlocked = 1 };

    RoomGrid() = default;
    explicit RoomGrid(const runtime::Xml& layout);

    const Path& getPerimeter() const { return perimeter_; }
    // Takes effect with setGrid.
    void setPerimeter(Path vertices) { perimeter_ = std::move(vertices); }
    void setGrid();

    void setGridSquareRectState(double a0, double b0, double a1, double b1, int state);
    void setGridSquarePolyState(const std::vector<Point>& vertices, int state);  // x across, y in depth
    static bool isPointInPoly(double a, double b, const std::vector<Point>& vertices);

    bool isEmpty() const { return squares_.empty(); }
    bool canMoveTo(const Position& p) const;
    double heightAt(double a, double b) const { return slopeA_ * a + slopeB_ * b + height_; }
    // Of equally near ones, the one nearer to the other end.
    std::optional<Position> getClosestLegalPosition(const Position& p,
                                                    const std::optional<Position>& otherEnd = {}) const;
    // From end to end, without the corners that can be left out. None: there is no way.
    std::optional<Path> getShortestPath(const Position& start, const Position& end) const;

    // A row's free squares that lie side by side, from the near left to the far right corner.
    struct Run {
        Point begin, end;
    };
    std::vector<Run> getRuns() const;

private:
    struct Square {
        int column, row;
        bool operator==(const Square&) const = default;
    };
    bool isFree(Square s) const;
    Square squareAt(double a, double b) const;
    int indexOf(Square s) const { return s.row * columns_ + s.column; }
    Square squareOf(int index) const { return {index % columns_, index / columns_}; }
    Position centerOf(Square s) const;
    bool isInSight(const Position& from, const Position& to) const;
    Path search(Square from, Square to) const;
    void block(const std::vector<Point>& area, bool fFree);

    Path perimeter_;
    std::vector<std::vector<Point>> holes_;
    double size_ = 40;
    double slopeA_ = 0, slopeB_ = 0, height_ = 0;
    Point corner_;  // near left
    int columns_ = 0, rows_ = 0;
    std::vector<bool> squares_;  // true: free
};

}  // namespace zantalia
