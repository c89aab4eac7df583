#pragma once
#include <map>
#include <memory>
#include <vector>

#include "runtime/Geometry.h"

class b2Body;
class b2World;
struct b2FixtureDef;

namespace zantalia {

// Rigid bodies in the plane, y downwards; angles are radians. Nobody else knows the library that moves them.
class Physics {
public:
    using Point = runtime::Point;
    using Id = int;  // of a body; 0: none

    struct Material {
        double density = 0;  // 0: it stays where it is
        double friction = 0.2;
        double restitution = 0;
    };

    explicit Physics(Point gravity);
    ~Physics();

    Id addBox(Point center, Point half, double angle, const Material& material);
    Id addBall(Point center, double radius, double angle, const Material& material);
    void remove(Id body);
    void setGravity(Point gravity);
    void step(double seconds, int iterations);
    // Takes away all that has come to rest, and says who it was.
    std::vector<Id> removeAsleep();

    Point position(Id body) const;
    double angle(Id body) const;
    Point velocity(Id body) const;
    void setVelocity(Id body, Point velocity);
    void push(Id body, Point impulse);
    std::vector<Point> corners(Id box) const;

private:
    Id add(Point center, double angle, b2FixtureDef& shape, const Material& material, double damping);
    b2Body& body(Id id) const { return *bodies_.at(id); }

    std::unique_ptr<b2World> world_;
    std::map<Id, b2Body*> bodies_;
    Id last_ = 0;
};

}  // namespace zantalia
