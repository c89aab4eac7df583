#pragma once
#include <vector>

#include "client/condo/Poly.h"
#include "client/core/helpers/Position.h"
#include "runtime/Sprite.h"
#include "runtime/Xml.h"

namespace zantalia {

class Camera3D;
using runtime::Ref;

// One box of a piece's solid shape. On the screen it is where its five sides are seen (from above nobody looks inside).
class BoundingBoxElement : public runtime::Sprite {
public:
    BoundingBoxElement(const Position& min, const Position& max, double scale = 1);

    void setScale(double scale);
    Position getMin() const { return scaled(m_min); }
    Position getMax() const { return scaled(m_max); }
    const Position& getMinUnscaled() const { return m_min; }
    const Position& getMaxUnscaled() const { return m_max; }
    double getScale() const { return m_scale; }
    double getAngle() const { return m_angle; }
    runtime::Rect getFootprintUnrotated() const;
    Poly getFootprint() const;

    void rotate(double angle) { m_angle = angle; }
    void setPosition(const Position& position) { m_position = position; }
    void project(const Camera3D& camera);
    void showSides(bool fShow);

protected:
    runtime::Rect ownBounds(const runtime::Matrix& to) const override;
    bool ownHit(Point local) const override;

private:
    Position scaled(const Position& p) const { return {p.m_a * m_scale, p.m_b * m_scale, p.m_c * m_scale}; }

    Position m_min, m_max;
    double m_scale, m_angle = 0;
    Position m_position;
    std::vector<std::vector<Point>> m_sides;  // as they are seen
};

// The solid shape of a piece of furniture: where nobody walks, what it collides with, where a tap meets it.
class BoundingBox : public runtime::Sprite {
public:
    BoundingBox();
    void readFromXML(const runtime::Xml& description, double scale = 1);
    void add(const Ref<BoundingBoxElement>& element);
    void clear();
    const std::vector<Ref<BoundingBoxElement>>& getElements() const { return m_elements; }

    void project(const Camera3D& camera);
    void rotate(double angle);
    void setScale(double scale);
    using DisplayObject::setScale;
    void setPosition(const Position& position);
    using DisplayObject::setPosition;
    // The whole corner of the element that reaches farthest to that side.
    Position getMin() const;
    Position getMax() const;

private:
    std::vector<Ref<BoundingBoxElement>> m_elements;
    Position m_position;
};

}  // namespace zantalia
