#pragma once

namespace zantalia {

// A point or offset in a room: across, in depth (growing away from the viewer, the order of drawing) and in height.
struct Position {
    double a = 0, b = 0, c = 0;

    Position() = default;
    Position(double a, double b = 0, double c = 0) : a(a), b(b), c(c) {}

    Position clone() const { return *this; }
    bool equals(const Position& other) const { return *this == other; }
    bool operator==(const Position&) const = default;
    bool isNearTo(const Position& other, double delta) const {
        const double da = a - other.a, db = b - other.b, dc = c - other.c;
        return da * da + db * db + dc * dc < delta * delta;
    }
    Position& translateC(double dc) {
        c += dc;
        return *this;
    }
    static const Position ORIGIN;
};
inline const Position Position::ORIGIN{};

}  // namespace zantalia
