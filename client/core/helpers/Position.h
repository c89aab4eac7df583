#pragma once

namespace zantalia {

// A point or offset in a room: across, in depth (growing away from the viewer, the order of drawing) and in height.
struct Position {
    double m_a = 0, m_b = 0, m_c = 0;

    Position() = default;
    Position(double a, double b = 0, double c = 0) : m_a(a), m_b(b), m_c(c) {}

    Position clone() const { return *this; }
    bool equals(const Position& other) const { return *this == other; }
    bool operator==(const Position&) const = default;
    bool isNearTo(const Position& other, double delta) const {
        double a = m_a - other.m_a, b = m_b - other.m_b, c = m_c - other.m_c;
        return a * a + b * b + c * c < delta * delta;
    }
    Position& translateC(double dc) {
        m_c += dc;
        return *this;
    }
    static const Position ORIGIN;
};
inline const Position Position::ORIGIN{};

}  // namespace zantalia
