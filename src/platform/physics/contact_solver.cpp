/*
 * Moves a handful of bodies through one time step with Box2D and writes the results back into the
 * same structs. Each call makes a Box2D body for every entry, attaches the surfaces' shapes as
 * fixtures, steps, copies the motion out and destroys the bodies again. Indices into the caller's
 * spans tie it together: `made` runs parallel to the bodies, and each fixture carries the number
 * of its surface to the two callbacks.
 */
#include "platform/physics/contact_solver.h"

#include <box2d/box2d.h>

#include "platform/math/geometry.h"

namespace {

// Each of two surfaces wears one skin, so Box2D sees them touch when their outlines are 0.004 +
// 0.004 = 0.008 apart, which is kReach.
constexpr float kSkin = ContactSolver::kReach / 2;
static_assert(ContactSolver::kReach > 1.25f * b2_linearSlop, "Box2D drops impacts whose skins are thinner than this");

// Box2D slows down whatever would move further than b2_maxTranslation in a step, so a fast step is taken in parts.
constexpr float kLongestPart = 0.9f * b2_maxTranslation;
constexpr int kMostParts = 64;
constexpr int kVelocityIterations = 8;
constexpr int kPositionIterations = 3;

b2Vec2 ToBox2D(Vec2 vector) { return {vector.x, vector.y}; }
Vec2 FromBox2D(b2Vec2 vector) { return {vector.x, vector.y}; }
int SurfaceOf(b2Fixture* fixture) { return static_cast<int>(fixture->GetUserData().pointer); }

/// Filled in by hand, because `b2PolygonShape::Set` aborts on the slivers that a scale near zero makes.
b2PolygonShape PolygonOf(std::span<const Vec2> corners) {
  b2PolygonShape polygon;
  polygon.m_radius = kSkin;
  polygon.m_count = static_cast<int32>(corners.size());
  for (size_t i = 0; i < corners.size(); ++i) {
    const Vec2 along = Math::Normalized(corners[(i + 1) % corners.size()] - corners[i]);
    polygon.m_vertices[i] = ToBox2D(corners[i]);
    // Points outwards only if the corners run anticlockwise, the order that `ConvexShape::Polygon`
    // produces.
    polygon.m_normals[i] = {along.y, -along.x};
    polygon.m_centroid += ToBox2D(corners[i] / static_cast<float>(corners.size()));
  }
  return polygon;
}

// `CreateFixture` copies the shape, so the shapes here may be locals. The density stays 0, which
// keeps Box2D from replacing the mass that `Make` has set.
void AddFixtures(b2Body& body, b2FixtureDef fixture, const ConvexShape& shape) {
  const auto add = [&](const b2Shape& part) {
    fixture.shape = &part;
    body.CreateFixture(&fixture);
  };
  if (shape.count > 2) return add(PolygonOf(shape.Points()));

  const Vec2 from = shape.Points().front();
  const Vec2 to = shape.Points().back();
  if (shape.count == 2 && shape.radius < kSkin) {
    b2EdgeShape edge;
    edge.SetTwoSided(ToBox2D(from), ToBox2D(to));
    edge.m_radius = kSkin;
    return add(edge);
  }
  for (const Vec2& center : shape.Points()) {
    b2CircleShape circle;
    circle.m_p = ToBox2D(center);
    circle.m_radius = shape.radius + kSkin;
    add(circle);
  }
  if (shape.count == 2) {
    // A little narrower than the round ends, so that its corners do not catch on the seams of a wall.
    const Vec2 side = Math::Perpendicular(Math::Normalized(to - from)) * std::max(shape.radius - 2 * kSkin, kSkin);
    // With a radius of 0.5 the half width is 0.492, or 0.496 with the polygon's own skin, against
    // 0.504 for the round ends.
    add(PolygonOf(std::array{from - side, to - side, to + side, from + side}));
  }
}

}  // namespace

// Box2D keeps the filter and listener pointers that the constructor hands it, so a World must stay
// at one address.
class ContactSolver::World : b2ContactFilter, b2ContactListener {
 public:
  World() {
    world.SetAllowSleeping(false);
    world.SetContactFilter(this);
    world.SetContactListener(this);
  }

  void Solve(std::span<Body> bodies, std::span<const Surface> surfaces, float seconds, const CollisionRule& rule,
             const BumpReport& report) {
    // Both point at the caller's arguments and are read while `Step` runs, so they must be set
    // before it and mean nothing after this call.
    collide = &rule;
    bumped = &report;
    float topSpeed = 0;
    for (const Body& body : bodies) {
      made.push_back(Make(body));
      topSpeed = std::max(topSpeed, glm::length(body.velocity));
    }
    for (size_t i = 0; i < surfaces.size(); ++i) Attach(surfaces[i], i, bodies[surfaces[i].body]);

    // A top speed that covers 6 units in the step gives 6 / 1.8 = 3.33, so 4 parts of 1.5 units
    // each.
    const int parts = Math::Clamp(Math::CeilToInt(topSpeed * seconds / kLongestPart), 1, kMostParts);
    for (int part = 0; part < parts; ++part) {
      world.Step(seconds / static_cast<float>(parts), kVelocityIterations, kPositionIterations);
    }

    for (size_t i = 0; i < bodies.size(); ++i) {
      bodies[i].position = FromBox2D(made[i]->GetPosition());
      bodies[i].velocity = FromBox2D(made[i]->GetLinearVelocity());
      bodies[i].spin = made[i]->GetAngularVelocity();
      // Bodies are made at angle 0, so their angle now is the turn of this step alone.
      bodies[i].turn = made[i]->GetAngle();
      world.DestroyBody(made[i]);
    }
    made.clear();
  }

 private:
  b2Body* Make(const Body& body) {
    const bool moves = body.velocity != Vec2(0) || body.spin != 0;
    b2BodyDef definition;
    // Without mass a body cannot be pushed, but one that moves must be kinematic rather than
    // static to push others along.
    definition.type = body.mass > 0 ? b2_dynamicBody : moves ? b2_kinematicBody : b2_staticBody;
    definition.position = ToBox2D(body.position);
    definition.linearVelocity = ToBox2D(body.velocity);
    definition.angularVelocity = body.spin;
    definition.bullet = body.continuous;
    b2Body* result = world.CreateBody(&definition);
    const b2MassData mass{body.mass, b2Vec2_zero, body.inertia};
    result->SetMassData(&mass);
    return result;
  }

  void Attach(const Surface& surface, size_t index, const Body& body) {
    b2FixtureDef fixture;
    fixture.userData.pointer = index;
    fixture.friction = surface.friction;
    fixture.restitution = surface.bounciness;
    // Box2D takes the lower threshold of the two, and it is the falling body's that must count.
    fixture.restitutionThreshold = body.mass > 0 ? body.leastBounce : b2_maxFloat;
    // The shapes share the body's coordinate space, while fixtures are placed relative to their
    // body, hence the shift.
    for (const ConvexShape& shape : surface.shapes)
      AddFixtures(*made[surface.body], fixture, shape.Moved(-body.position));
  }

  bool ShouldCollide(b2Fixture* a, b2Fixture* b) override { return (*collide)(SurfaceOf(a), SurfaceOf(b)); }

  // Runs for each touching pair of fixtures in each part, so the same two surfaces can be reported
  // several times in one `Solve`, and either may come first.
  void PostSolve(b2Contact* contact, const b2ContactImpulse* impulse) override {
    (*bumped)(SurfaceOf(contact->GetFixtureA()), SurfaceOf(contact->GetFixtureB()));
  }

  b2World world{b2Vec2(0, 0)};
  std::vector<b2Body*> made;
  const CollisionRule* collide = nullptr;
  const BumpReport* bumped = nullptr;
};

ContactSolver::ContactSolver() : world(std::make_unique<World>()) {}
ContactSolver::~ContactSolver() = default;

void ContactSolver::Solve(std::span<Body> bodies, std::span<const Surface> surfaces, float seconds,
                          const CollisionRule& collide, const BumpReport& bumped) {
  if (!bodies.empty()) world->Solve(bodies, surfaces, seconds, collide, bumped);
}
