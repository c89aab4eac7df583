#include "client/rooms/PolygonObject.h"

#include <cmath>

#include "client/rooms/Camera3D.h"
#include "client/rooms/Plane3D.h"
#include "client/rooms/RoomGrid.h"
#include "client/rooms/RoomPlaces.h"

namespace zantalia {

using runtime::Matrix;
using runtime::Rect;

static Position middleOf(const std::vector<Position>& vertices) {
    Position sum;
    for (const Position& v : vertices) sum = {sum.a + v.a, sum.b + v.b, sum.c + v.c};
    const double count = std::max<double>(1, vertices.size());
    return {sum.a / count, sum.b / count, sum.c / count};
}

PolygonObject::PolygonObject(std::vector<Position> vertices)
    : RoomObject3D(middleOf(vertices)), offsets_(std::move(vertices)) {
    const Position& middle = getPosition();
    for (Position& v : offsets_) v = {v.a - middle.a, v.b - middle.b, v.c - middle.c};
    enableScaling(false);
}

Ref<PolygonObject> PolygonObject::readFromXML(const runtime::Xml& xml) {
    std::vector<Position> vertices;
    for (const runtime::Xml& vertex : xml.children("Vertex")) vertices.push_back(readPosition(vertex));
    auto polygon = runtime::make<PolygonObject>(std::move(vertices));
    polygon->setName(xml["name"]);
    polygon->setCursor(xml["cursor"]);
    polygon->setLayer(xml.integer("layer"));
    if (xml.has("color")) polygon->setColor(std::uint32_t(xml.number("color", 0)), xml.number("alpha", 1));
    return polygon;
}

std::vector<Position> PolygonObject::getVertices() const {
    std::vector<Position> vertices;
    const Position& p = getPosition();
    for (const Position& v : offsets_) vertices.push_back({p.a + v.a, p.b + v.b, p.c + v.c});
    return vertices;
}

void PolygonObject::translate(double da, double db, double dc) {
    const Position& p = getPosition();
    setPosition(Position(p.a + da, p.b + db, p.c + dc));
}

static void turn(double& u, double& v, double angle) {
    const double c = std::cos(angle), s = std::sin(angle), before = u;
    u = before * c - v * s;
    v = before * s + v * c;
}

void PolygonObject::rotate(double x, double y, double z) {
    for (Position& v : offsets_) {
        turn(v.b, v.c, x);
        turn(v.a, v.c, y);
        turn(v.a, v.b, z);
    }
    update();
}

void PolygonObject::setColor(std::optional<std::uint32_t> color, double alpha) {
    color_ = color;
    alpha_ = alpha;
    update();
}

void PolygonObject::project(const Camera3D& camera) {
    RoomObject3D::project(camera);
    const Point origin = camera.getScreenCoords(getPosition());
    outline_.clear();
    for (const Position& v : getVertices()) outline_.push_back(camera.getScreenCoords(v) - origin);
    runtime::Graphics& g = graphics();
    g.clear();
    if (!color_ || outline_.size() < 3) return;
    g.beginFill(*color_, alpha_);
    g.moveTo(outline_.back().x, outline_.back().y);
    for (Point p : outline_) g.lineTo(p.x, p.y);
    g.endFill();
}

Rect PolygonObject::ownBounds(const Matrix& to) const { return boundsOf(outline_, to); }

bool PolygonObject::ownHit(Point local) const { return RoomGrid::isPointInPoly(local.x, local.y, outline_); }

}  // namespace zantalia
