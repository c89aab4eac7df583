#pragma once
#include "client/rooms/Position.h"

namespace zantalia {

// Where a flat picture lies in a room: its points are (across, out of the picture, up), seen from its middle.
struct PVMatrix3D {
    double n11 = 1, n12 = 0, n13 = 0, n14 = 0;
    double n21 = 0, n22 = 1, n23 = 0, n24 = 0;
    double n31 = 0, n32 = 0, n33 = 1, n34 = 0;

    static PVMatrix3D clone(const PVMatrix3D& other) { return other; }
    // Turns the picture in its own plane, clockwise, by radians.
    static PVMatrix3D rotationY(double angle);
    // Becomes: first b, then a.
    void calculateMultiply(const PVMatrix3D& a, const PVMatrix3D& b);
    void setPosition(const Position& position);

    Position operator*(const Position& p) const {
        return {n11 * p.a + n12 * p.b + n13 * p.c + n14, n21 * p.a + n22 * p.b + n23 * p.c + n24,
                n31 * p.a + n32 * p.b + n33 * p.c + n34};
    }
};

}  // namespace zantalia
