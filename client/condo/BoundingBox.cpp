#include "client/condo/BoundingBox.h"

#include "client/rooms/Camera3D.h"
#include "client/rooms/Plane3D.h"
#include "client/rooms/RoomGrid.h"

namespace zantalia {

using runtime::make;
using runtime::Matrix;
using runtime::Rect;
using runtime::Xml;

BoundingBoxElement::BoundingBoxElement(const Position& min, const Position& max, double scale)
    : min_(min), max_(max), scale_(scale) {
    setTouchable(false);
}

void BoundingBoxElement::setScale(double scale) { scale_ = scale; }

Rect BoundingBoxElement::getFootprintUnrotated() const {
    const Position lo = getMin(), hi = getMax();
    return Rect::fromEdges(lo.a, lo.b, hi.a, hi.b);
}

Poly BoundingBoxElement::getFootprint() const {
    Poly footprint = Poly::fromRect(getFootprintUnrotated());
    footprint.rotate(angle_);
    return footprint;
}

void BoundingBoxElement::project(const Camera3D& camera) {
    const std::vector<Point> floor = getFootprint().getVertices();  // near left, near right, far right, far left
    const double low = getMin().c, high = getMax().c;
    const auto seen = [&](std::size_t corner, double c) {
        const Point p = floor[corner];
        return camera.getScreenCoords(position_.a + p.x, position_.b + p.y, position_.c + c);
    };
    sides_.clear();
    for (std::size_t i = 0; i < 4; ++i) {
        const std::size_t next = (i + 1) % 4;
        sides_.push_back({seen(i, low), seen(next, low), seen(next, high), seen(i, high)});
    }
    sides_.push_back({seen(0, low), seen(1, low), seen(2, low), seen(3, low)});
    changed();
}

void BoundingBoxElement::showSides(bool fShow) {
    graphics().clear();
    if (!fShow) return;
    for (const std::vector<Point>& side : sides_) {
        graphics().beginFill(0xFF00FF, 0.15);
        graphics().lineStyle(1, 0xFF00FF);
        graphics().moveTo(side.back().x, side.back().y);
        for (Point p : side) graphics().lineTo(p.x, p.y);
        graphics().endFill();
    }
}

Rect BoundingBoxElement::ownBounds(const Matrix& to) const {
    Rect box;
    for (const std::vector<Point>& side : sides_) box = box.united(boundsOf(side, to));
    return box;
}

bool BoundingBoxElement::ownHit(Point local) const {
    return std::ranges::any_of(
        sides_, [&](const std::vector<Point>& side) { return RoomGrid::isPointInPoly(local.x, local.y, side); });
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
    elements_.push_back(element);
    addChild(element);
}

void BoundingBox::clear() {
    elements_.clear();
    removeChildren();
}

void BoundingBox::project(const Camera3D& camera) {
    for (const Ref<BoundingBoxElement>& element : elements_) element->project(camera);
}
void BoundingBox::rotate(double angle) {
    for (const Ref<BoundingBoxElement>& element : elements_) element->rotate(angle);
}
void BoundingBox::setScale(double scale) {
    for (const Ref<BoundingBoxElement>& element : elements_) element->setScale(scale);
}

void BoundingBox::setPosition(const Position& position) {
    position_ = position;
    for (const Ref<BoundingBoxElement>& element : elements_) element->setPosition(position);
}

Position BoundingBox::getMin() const {
    const auto least = std::ranges::min_element(elements_, {}, [](const auto& e) { return e->getMin().a; });
    return least == elements_.end() ? Position() : (*least)->getMin();
}
Position BoundingBox::getMax() const {
    const auto greatest = std::ranges::max_element(elements_, {}, [](const auto& e) { return e->getMax().a; });
    return greatest == elements_.end() ? Position() : (*greatest)->getMax();
}

}  // namespace zantalia
