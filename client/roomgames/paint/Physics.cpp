/*
 * Wraps a Box2D world and hands out numbers in place of its bodies. Boxes and balls both go
 * through add(), which enters them in a map, and the queries and pushes look them up there. An id
 * that is gone is ignored by remove(), but makes the other lookups throw std::out_of_range.
 * Lengths are those of the world, not pixels, so callers convert.
 */
#include "client/roomgames/paint/Physics.h"

#include <box2d/box2d.h>

namespace zantalia {

using runtime::Point;

// Without these two a ball rolls and hops on for minutes.
static constexpr float kSpinDamping = 0.5F, kSlowestBounce = 1.5F;

static b2Vec2 toVec(Point p) { return {float(p.x), float(p.y)}; }
static Point toPoint(const b2Vec2& v) { return {v.x, v.y}; }

Physics::Physics(Point gravity) : world_(std::make_unique<b2World>(toVec(gravity))) {}
// Stands here because the header merely declares b2World, and unique_ptr needs the whole type to
// delete it.
Physics::~Physics() = default;

Physics::Id Physics::add(Point center, double angle, b2FixtureDef& shape, const Material& material, double damping) {
    b2BodyDef definition;
    definition.type = material.density > 0 ? b2_dynamicBody : b2_staticBody;
    definition.position = toVec(center);
    definition.angle = float(angle);
    definition.angularDamping = float(damping);
    shape.density = float(material.density);
    shape.friction = float(material.friction);
    shape.restitution = float(material.restitution);
    shape.restitutionThreshold = kSlowestBounce;
    b2Body* body = world_->CreateBody(&definition);
    // CreateFixture copies the shape, so the callers may keep theirs on the stack.
    body->CreateFixture(&shape);
    // Counting starts at 1, which keeps 0 free for none, and a removed body's number is not given
    // out again.
    bodies_[++last_] = body;
    return last_;
}

Physics::Id Physics::addBox(Point center, Point half, double angle, const Material& material) {
    b2PolygonShape box;
    // SetAsBox takes half sizes: a half of {1, 0.1} makes a box 2 long and 0.2 thick.
    box.SetAsBox(float(half.x), float(half.y));
    b2FixtureDef shape;
    shape.shape = &box;
    return add(center, angle, shape, material, 0);
}

Physics::Id Physics::addBall(Point center, double radius, double angle, const Material& material) {
    b2CircleShape circle;
    circle.m_radius = float(radius);
    b2FixtureDef shape;
    shape.shape = &circle;
    return add(center, angle, shape, material, kSpinDamping);
}

void Physics::remove(Id id) {
    const auto found = bodies_.find(id);
    if (found == bodies_.end()) return;
    world_->DestroyBody(found->second);
    bodies_.erase(found);
}

void Physics::setGravity(Point gravity) { world_->SetGravity(toVec(gravity)); }

void Physics::step(double seconds, int iterations) { world_->Step(float(seconds), iterations, iterations); }

std::vector<Physics::Id> Physics::removeAsleep() {
    std::vector<Id> asleep;
    for (const auto& [id, body] : bodies_) {
        if (body->GetType() == b2_dynamicBody && !body->IsAwake()) asleep.push_back(id);
    }
    // Removed after the loop, since remove() erases from the map that the loop walks.
    for (Id id : asleep) remove(id);
    return asleep;
}

Point Physics::position(Id id) const { return toPoint(body(id).GetPosition()); }
double Physics::angle(Id id) const { return body(id).GetAngle(); }
Point Physics::velocity(Id id) const { return toPoint(body(id).GetLinearVelocity()); }
void Physics::setVelocity(Id id, Point velocity) { body(id).SetLinearVelocity(toVec(velocity)); }
void Physics::push(Id id, Point impulse) { body(id).ApplyLinearImpulseToCenter(toVec(impulse), true); }

std::vector<Point> Physics::corners(Id id) const {
    const b2Body& box = body(id);
    // The cast holds for bodies from addBox() alone; a ball has a circle here.
    const auto& shape = static_cast<const b2PolygonShape&>(*box.GetFixtureList()->GetShape());
    std::vector<Point> corners;
    for (int i = 0; i < shape.m_count; ++i) corners.push_back(toPoint(box.GetWorldPoint(shape.m_vertices[i])));
    return corners;
}

}  // namespace zantalia
