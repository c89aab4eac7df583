#pragma once
#include <vector>

#include "client/condo/Poly.h"
#include "client/rooms/Position.h"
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
    Position getMin() const { return scaled(min_); }
    Position getMax() const { return scaled(max_); }
    const Position& getMinUnscaled() const { return min_; }
    const Position& getMaxUnscaled() const { return max_; }
    double getScale() const { return scale_; }
    double getAngle() const { return angle_; }
    runtime::Rect getFootprintUnrotated() const;
    Poly getFootprint() const;

    void rotate(double angle) { angle_ = angle; }
    void setPosition(const Position& position) { position_ = position; }
    void project(const Camera3D& camera);
    void showSides(bool fShow);

protected:
    runtime::Rect ownBounds(const runtime::Matrix& to) const override;
    bool ownHit(Point local) const override;

private:
    Position scaled(const Position& p) const { return {p.a * scale_, p.b * scale_, p.c * scale_}; }

    Position min_, max_;
    double scale_, angle_ = 0;
    Position position_;
    std::vector<std::vector<Point>> sides_;  // as they are seen
};

// The solid shape of a piece of furniture: where nobody walks, what it collides with, where a tap meets it.
class BoundingBox : public runtime::Sprite {
public:
    BoundingBox();
    void readFromXML(const runtime::Xml& description, double scale = 1);
    void add(const Ref<BoundingBoxElement>& element);
    void clear();
    const std::vector<Ref<BoundingBoxElement>>& getElements() const { return elements_; }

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
    std::vector<Ref<BoundingBoxElement>> elements_;
    Position position_;
};

}  // namespace zantalia
