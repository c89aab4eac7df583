#include "client/condo/BoundingBox.h"

#include "client/core/helpers/Camera3D.h"
#include "client/rooms/Plane3D.h"
#include "client/rooms/RoomGrid.h"

namespace zantalia {

using runtime::make;
using runtime::Matrix;
using runtime::Rect;
using runtime::Xml;

BoundingBoxElement::BoundingBoxElement(const Position& min, const Position& max, double scale)
    : m_min(min), m_max(max), m_scale(scale) {
    setTouchable(false);
}

void BoundingBoxElement::setScale(double scale) { m_scale = scale; }

Rect BoundingBoxElement::getFootprintUnrotated() const {
    const Position lo = getMin(), hi = getMax();
    return Rect::fromEdges(lo.m_a, lo.m_b, hi.m_a, hi.m_b);
}

Poly BoundingBoxElement::getFootprint() const {
    Poly footprint = Poly::fromRect(getFootprintUnrotated());
    footprint.rotate(m_angle);
    return footprint;
}

void BoundingBoxElement::project(const Camera3D& camera) {
    const std::vector<Point> floor = getFootprint().getVertices();  // near left, near right, far right, far left
    const double low = getMin().m_c, high = getMax().m_c;
    const auto seen = [&](std::size_t corner, double c) {
        const Point p = floor[corner];
        return camera.getScreenCoords(m_position.m_a + p.x, m_position.m_b + p.y, m_position.m_c + c);
    };
    m_sides.clear();
    for (std::size_t i = 0; i < 4; ++i) {
        const std::size_t next = (i + 1) % 4;
        m_sides.push_back({seen(i, low), seen(next, low), seen(next, high), seen(i, high)});
    }
    m_sides.push_back({seen(0, low), seen(1, low), seen(2, low), seen(3, low)});
    changed();
}

void BoundingBoxElement::showSides(bool fShow) {
    graphics().clear();
    if (!fShow) return;
    for (const std::vector<Point>& side : m_sides) {
        graphics().beginFill(0xFF00FF, 0.15);
        graphics().lineStyle(1, 0xFF00FF);
        graphics().moveTo(side.back().x, side.back().y);
        for (Point p : side) graphics().lineTo(p.x, p.y);
        graphics().endFill();
    }
}

Rect BoundingBoxElement::ownBounds(const Matrix& to) const {
    Rect box;
    for (const std::vector<Point>& side : m_sides) box = box.united(boundsOf(side, to));
    return box;
}

bool BoundingBoxElement::ownHit(Point local) const {
    return std::ranges::any_of(
        m_sides, [&](const std::vector<Point>& side) { return RoomGrid::isPointInPoly(local.x, local.y, side); });
}

// --- the whole ---

BoundingBox::BoundingBox() { setMouseEnabled(false); }

void BoundingBox::readFromXML(const Xml& description, double scale) {
    for (const Xml& b : description.children("bounds")) {
        add(make<BoundingBoxElement>(Position(b.number("xmin", 0), b.number("ymin", 0), b.number("zmin", 0)),
                                     Position(b.number("xmax", 0), b.number("ymax", 0), b.number("zmax", 0)), scale));
    }
}

void BoundingBox::add(const Ref<BoundingBoxElement>& element) {
    m_elements.push_back(element);
    addChild(element);
}

void BoundingBox::clear() {
    m_elements.clear();
    removeChildren();
}

void BoundingBox::project(const Camera3D& camera) {
    for (const Ref<BoundingBoxElement>& element : m_elements) element->project(camera);
}
void BoundingBox::rotate(double angle) {
    for (const Ref<BoundingBoxElement>& element : m_elements) element->rotate(angle);
}
void BoundingBox::setScale(double scale) {
    for (const Ref<BoundingBoxElement>& element : m_elements) element->setScale(scale);
}

void BoundingBox::setPosition(const Position& position) {
    m_position = position;
    for (const Ref<BoundingBoxElement>& element : m_elements) element->setPosition(position);
}

Position BoundingBox::getMin() const {
    const auto least = std::ranges::min_element(m_elements, {}, [](const auto& e) { return e->getMin().m_a; });
    return least == m_elements.end() ? Position() : (*least)->getMin();
}
Position BoundingBox::getMax() const {
    const auto greatest = std::ranges::max_element(m_elements, {}, [](const auto& e) { return e->getMax().m_a; });
    return greatest == m_elements.end() ? Position() : (*greatest)->getMax();
}

}  // namespace zantalia
