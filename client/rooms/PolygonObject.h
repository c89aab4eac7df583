#pragma once
#include <optional>

#include "client/world/RoomObject3D.h"

namespace zantalia {

// A flat piece of a room that can be tapped, such as a door. It shows only when it has a colour.
class PolygonObject : public RoomObject3D {
public:
    explicit PolygonObject(std::vector<Position> vertices = {});
    // name, cursor, layer, color, alpha and the corners.
    static Ref<PolygonObject> readFromXML(const runtime::Xml& xml);

    void translate(double da, double db, double dc);
    void rotate(double x, double y, double z);  // radians, about its middle
    void setColor(std::optional<std::uint32_t> color, double alpha = 1);
    std::vector<Position> getVertices() const;

    void project(const Camera3D& camera) override;

protected:
    runtime::Rect ownBounds(const runtime::Matrix& to) const override;
    bool ownHit(Point local) const override;

private:
    std::vector<Position> offsets_;  // of the corners from its position
    std::vector<Point> outline_;     // as it is seen
    std::optional<std::uint32_t> color_;
    double alpha_ = 1;
};

}  // namespace zantalia
